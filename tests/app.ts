// Runs the app in the test's browser with a table of answers in place of the servers, and keeps what was asked.
import { createApp } from 'vue'
import { beforeEach, expect } from 'vitest'
import { closeNotify, closeToast } from 'vant'
import { page, userEvent } from 'vitest/browser'
import App from '../src/App.vue'
import { names } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import type { ServerAnswer } from '../src/lib/service/request'
import { login } from '../src/lib/service/session'
import { toast } from '../src/lib/ui/messages'
import { sheet } from '../src/lib/ui/sheet'
import { baseStorage } from '../src/platform/store'
import { openFirst, openNew, startWindows } from '../src/platform/windows'
import type { Screen } from '../src/platform/windows'
import { findScreen } from '../src/screens'
import '../src/style.css'

type Params = Record<string, any>
/** What a server says, as it stands or as a whole response; nothing at all: no answer arrives. */
type Told = ServerAnswer | Response | undefined
/** An answer, or what makes one of the request. */
type Answer = Told | ((params: Params) => Told | Promise<Told>)

let answers: Record<string, Answer> = {}
export let requests: { path: string; params: Params }[] = []

/** What was asked of one path, without the parameters that every call carries. */
export const asked = (path: string) =>
  requests
    .filter(request => request.path === path)
    .map(({ params: { userName, dbName, uuid, unitType, ...params } }) => {
      void [userName, dbName, uuid, unitType]
      return params
    })

/** What forms have saved there: the header, and the lines where there are any. */
export const sent = (path: string) =>
  asked(path).map(({ map, SubTable }) => ({ map, ...(SubTable && { lines: JSON.parse(SubTable).data }) }))

/** Adds answers, by path; what has none is answered with an empty success, or by a whole server. */
export const answer = (more: typeof answers) => Object.assign(answers, more)
const success = (): ServerAnswer => ({ code: 200, data: {}, rows: [], total: 0, pageCount: 1 })
let server: (path: string, params: Params) => ServerAnswer = success
export const serveBy = (whole: typeof server) => void (server = whole)

const realFetch = window.fetch
window.fetch = async (input, init) => {
  const url = String(input)
  if (url === 'config.json') return Response.json({ directory: 'http://directory/' })
  if (init?.method !== 'POST') return realFetch(input, init)
  const path = url.replace('http://erp', '')
  const params = JSON.parse(String(init.body))
  requests.push({ path, params })
  const made = path in answers ? answers[path] : server(path, params)
  const told = await (typeof made === 'function' ? made(params) : made)
  if (!told) throw new TypeError('Failed to fetch')
  return told instanceof Response ? told : Response.json(told)
}

/** An answer that arrives when the test says so. */
export function later() {
  let arrive!: (answer?: ServerAnswer) => void
  const arrived = new Promise<ServerAnswer | undefined>(resolve => (arrive = resolve))
  return { arrive, answer: () => arrived }
}

export const today = new Date().toLocaleDateString('sv')
export const person = { PersonName: '周明', PersonCode: 'P1', DeptName: '销售一部', DeptCode: 'D1' }

// ---- Records, by a list of their members

export const empty = (text: string) => Object.fromEntries(names(text).map(name => [name, '']))
/** Each member holds its own name, so that none can pass for another. */
export const own = (text: string) => Object.fromEntries(names(text).map(name => [name, name]))
export const some = (record: Row, text: string) => Object.fromEntries(names(text).map(name => [name, record[name]]))

/** Screens that only a test has, by name. */
export const screens: Record<string, Screen> = {}

/** Tests are faster than people: a tap on the spot of the one before would count as the second of a double tap. */
export const tapElsewhere = () => document.body.dispatchEvent(new MouseEvent('click', { clientX: -100 }))

let started = false
beforeEach(async () => {
  // What was said in the test before is no word of this one's.
  closeToast()
  closeNotify()
  sheet.answer()
  await expect.poll(() => texts('.van-toast, .van-notify')).toEqual([])
  answers = {}
  server = success
  baseStorage.clear()
  const none = { CompanyName: '', CompanyCode: '' }
  await login(
    { UId: '"phone"', UserName: 'U1', usercode: 'demo', dbName: 'A1', Name: '周明', ...person, ...none, unitType: 'X' },
    'http://erp',
    '',
  )
  if (started) await openFirst('login')
  else {
    started = true
    const place = document.body.appendChild(document.createElement('div'))
    createApp(App).mount(place)
    await startWindows('login', {
      findScreen: async name => screens[name] ?? findScreen(name),
      onLeaving: () => toast('再按一次会退出哦'),
      onFailure: error => console.error(error),
    })
  }
  // The first tap of this test is no second tap of the last one's.
  tapElsewhere()
  requests = []
})

/** Opens a screen over the login screen; resolves to what it tells when it closes. */
export const open = (page: string, params?: Params) => openNew(page, params)

export const button = (name: string) => page.getByRole('button', { name, exact: true })
export const element = (id: string) => document.getElementById(id) as HTMLInputElement
export const tap = (id: string) => element(id).click()
export const type = (id: string, text: string) => userEvent.fill(element(id), text)
export const said = (message: string) => expect.element(page.getByText(message, { exact: true })).toBeVisible()
/** A save is refused, and why. */
export async function refused(message: string) {
  await button('保存').click()
  await said(message)
}

/** As slowly as a thumb does: the first tap may have failed by then. */
export async function tapTwice(name: string) {
  const element = button(name).element() as HTMLElement
  element.focus()
  element.click()
  await new Promise(resolve => setTimeout(resolve, 100))
  element.click()
}

/** What stands in the elements that are drawn, each with its spaces joined. */
export const texts = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)]
    .filter(element => element.checkVisibility())
    .map(element => element.innerText.replace(/\s+/g, ' ').trim())

/** The lines of a form, by their headings. */
export const lines = () => texts('.record > header')

/** A finger on the rows of a list: up asks for more, down for all of it anew. */
export function pull(way: 'up' | 'down') {
  const target = document.getElementById('orderList')!
  const area = document.getElementById('pullrefresh')!
  if (way === 'up') area.scrollTop = area.scrollHeight
  const from = 400
  const to = way === 'up' ? 200 : 600
  const steps: [string, number][] = [
    ['touchstart', from],
    ['touchmove', (from + to) / 2],
    ['touchmove', to],
    ['touchend', to],
  ]
  for (const [type, clientY] of steps) {
    const touch = new Touch({ identifier: 1, target, clientX: 100, clientY })
    const touches = type === 'touchend' ? [] : [touch]
    target.dispatchEvent(new TouchEvent(type, { touches, changedTouches: [touch], bubbles: true, cancelable: true }))
  }
}

/** Takes a line of the wheel that is open. */
export async function take(line: string) {
  const wheel = page.getByRole('dialog').filter({ hasText: line })
  await wheel.getByText(line, { exact: true }).click()
  await wheel.getByRole('button', { name: '确认' }).click()
  await expect.element(wheel).not.toBeInTheDocument()
  tapElsewhere()
}
/** Opens the wheel of a field and takes a line of it. */
export async function turn(id: string, line: string) {
  tap(id)
  await take(line)
}

// Runs the app in the test's browser with a table of answers in place of the servers, and keeps what was asked.
import { createApp } from 'vue'
import { beforeEach } from 'vitest'
import App from '../src/App.vue'
import type { ServerAnswer } from '../src/lib/request'
import { login, saveUrl } from '../src/lib/session'
import { toast } from '../src/lib/ui'
import { baseStorage } from '../src/platform/store'
import { openFirst, openNew, startWindows } from '../src/platform/windows'
import { findScreen } from '../src/screens'
import '../src/style.css'

type Params = Record<string, any>
/** An answer, what makes one of the request, or nothing at all: no answer arrives. */
type Answer = ServerAnswer | undefined | ((params: Params) => ServerAnswer | undefined | Promise<ServerAnswer | undefined>)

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

/** Adds answers, by path; what has none is answered with an empty success. */
export const answer = (more: typeof answers) => Object.assign(answers, more)

const realFetch = window.fetch
window.fetch = async (input, init) => {
  const url = String(input)
  if (init?.method !== 'POST') return realFetch(input, init)
  const path = url.replace('http://erp', '')
  const params = JSON.parse(String(init.body))
  requests.push({ path, params })
  const made = path in answers ? answers[path] : { code: 200, data: {}, rows: [], total: 0, pageCount: 1 }
  const told = await (typeof made === 'function' ? made(params) : made)
  if (!told) throw new TypeError('Failed to fetch')
  return Response.json(told)
}

/** An answer that arrives when the test says so. */
export function later() {
  let arrive!: (answer?: ServerAnswer) => void
  const arrived = new Promise<ServerAnswer | undefined>(resolve => (arrive = resolve))
  return { arrive, answer: () => arrived }
}

export const person = { PersonName: '周明', PersonCode: 'P1', DeptName: '销售一部', DeptCode: 'D1' }

let started = false
beforeEach(async () => {
  answers = {}
  baseStorage.clear()
  saveUrl('http://erp')
  const none = { CompanyName: '', CompanyCode: '' }
  await login(
    { UId: '"phone"', UserName: 'U1', usercode: 'demo', dbName: 'A1', Name: '周明', ...person, ...none, unitType: 'X' },
    '',
  )
  if (started) await openFirst('login')
  else {
    started = true
    const place = document.body.appendChild(document.createElement('div'))
    createApp(App).mount(place)
    await startWindows('login', {
      findScreen,
      onLeaving: () => toast('再按一次会退出哦'),
      onFailure: error => console.error(error),
    })
  }
  requests = []
})

/** Opens a screen over the login screen; resolves to what it tells when it closes. */
export const open = (page: string, params?: Params) => openNew(page, params)

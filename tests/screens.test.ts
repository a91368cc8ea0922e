// Every screen that there is, opened against the practice company on a small phone.
import { afterAll, beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createCompany } from '../server/company'
import { screens } from '../server/screens'
import type { Row, Screen } from '../src/lib/document/definition'
import { sentBy } from '../src/lib/document/filter'
import { keyOf, listPathOf, openedBy } from '../src/lib/document/keys'
import { references } from '../src/lib/document/references'
import { login } from '../src/lib/service/session'
import { windows } from '../src/platform/windows'
import { button, open, person, serveBy } from './app'

/**
 * The double quotes are part of the uuid: the sign-in inside the test passes the same text as UId,
 * so change both together.
 */
const device = { uuid: '"phone"', unitType: 'X' }
const boss = { userName: '0004', dbName: 'ERP_2026', ...device }
/**
 * One company serves all the cases, so whatever it keeps from one screen is still there for the
 * next.
 */
const company = createCompany(screens)
// Signs the boss in while the module loads, ahead of the first list request.
company.answer('/doLogin', { ...boss, username: boss.userName, password: 'boss123' })

/** The first record that a list has under some tab. */
function firstOf(name: string): Row | undefined {
  const screen = screens[name]
  if (!screen || !('filter' in screen)) return undefined
  const { doc } = screen
  // A screen's own status wins; a missing or empty one falls back to the document's stem. With the
  // stem Abc, the request below carries AbcStatusCode.
  const status = ('status' in screen && screen.status) || doc?.stem
  // Sends each filter member as an empty string. The screen's own asks are spread later, so they
  // override these blanks.
  const unset = Object.fromEntries(sentBy(screen.filter).map(member => [member, '']))
  // Tries the codes '01' to '05' in turn and stops at the first tab with rows.
  for (let tab = 1; tab < 6; tab++) {
    const { rows } = company.answer(listPathOf(name, screen), {
      ...boss,
      ...unset,
      ...screen.asks,
      page: 1,
      [status + 'StatusCode']: '0' + tab,
    })
    if (rows?.length) return rows[0]
  }
  return undefined
}

/** The shell's own, with what their openers give them. */
const others: Record<string, Row> = {
  ...Object.fromEntries(Object.keys(references).map(name => [name, {}])),
  ProductNumberRef: { MatInCode: '1' },
  LocationRef: { WareHouseCode: '1' },
  ...{ material: {}, main: {}, setPwd: {}, twoHome: { MenuModuleID: 'XS', MenuModuleName: '销售' } },
  ...{ AddSubsidy: {}, AddEvection: {}, AddJourney: {} },
}

/** What its opener gives a document's screen; nothing when the company has no such record. */
function paramsOf(name: string, screen: Screen): Row | undefined {
  // These kinds need no record. The empty object still counts as truthy, so the test's check on
  // params lets them through.
  if (['list', 'query', 'source', 'create'].includes(screen.screen)) return {}
  const doc = screen.doc!
  if (screen.screen !== 'cite') {
    const key = firstOf(doc.name)?.[keyOf(doc)]
    // An absent or empty key is returned as it is, and the test then fails before opening
    // anything.
    return key && { id: key, [keyOf(doc)]: key }
  }
  // A citing screen is opened from a source list, so this looks for the sources that open it and
  // takes the first that has a row. A key of 'A,B' with the row { A: '1' } gives the id ['1,'],
  // because a missing member still keeps its place.
  for (const [source, it] of Object.entries(screens)) {
    if (it.screen !== 'source' || openedBy(it) !== name) continue
    const row = firstOf(source)
    if (row)
      return {
        id: [
          it.key
            .split(',')
            .map(member => row[member] ?? '')
            .join(),
        ],
        code: it.code,
      }
  }
  return undefined
}

/** Texts that the user would have to guess at, because they end beyond the screen or lie over one another. */
function outside(): string[] {
  /** What moves sideways shows everything in time, and what is cut says so. */
  const moves = (element: Element | null): boolean => {
    if (!element) return false
    const { overflowX, textOverflow } = getComputedStyle(element)
    // Asks the element first, then its ancestors up to the root, since a scrolling container
    // excuses everything inside it.
    return /auto|scroll/.test(overflowX) || textOverflow === 'ellipsis' || moves(element.parentElement)
  }
  return [...document.querySelectorAll<HTMLElement>('.page *')]
    .filter(element => element.childElementCount === 0 && element.textContent!.trim() && element.checkVisibility())
    .filter(element => element.getBoundingClientRect().right > innerWidth + 1 && !moves(element))
    .map(element => element.textContent!.trim())
}

const faults: string[] = []
/**
 * A rejection carries a reason; an error event may have a null error, and then its message is
 * noted.
 */
const note = (event: ErrorEvent | PromiseRejectionEvent) =>
  faults.push('reason' in event ? String(event.reason) : String(event.error ?? event.message))
/**
 * Taken before beforeAll replaces them, so that afterAll can put the originals back.
 */
const { warn, error } = console
beforeAll(async () => {
  await page.viewport(360, 640)
  addEventListener('error', note)
  addEventListener('unhandledrejection', note)
  console.warn = (...said: unknown[]) => void faults.push(said.join(' '))
  console.error = console.warn
})
afterAll(async () => {
  Object.assign(console, { warn, error })
  await page.viewport(390, 844)
})

test.each([...Object.keys(screens), ...Object.keys(others)])('%s opens whole', async name => {
  const none = { CompanyName: '', CompanyCode: '', unitType: 'X' }
  await login(
    { UId: '"phone"', UserName: boss.userName, usercode: 'boss', dbName: boss.dbName, Name: '', ...person, ...none },
    'http://erp',
    '',
  )
  const refused: string[] = []
  serveBy((path, params) => {
    const answer = company.answer(path, params)
    if (answer.code !== 200) refused.push(`${path}: ${answer.message}`)
    return answer
  })
  // Emptied in place, because the listeners and the console replacement push to this same array.
  // Doing it after login leaves out whatever was noted earlier.
  faults.length = 0
  const params = others[name] ?? paramsOf(name, screens[name]!)
  expect(params, 'the company has nothing to open it with').toBeTruthy()
  void open(name, params)
  await expect.poll(() => windows.at(-1)?.page).toBe(name)
  await expect.poll(() => document.querySelector('.busy')).toBeNull()
  // Faults may surface after the busy sign has gone, so they get another 30 ms before the lists
  // are compared.
  await new Promise(resolve => setTimeout(resolve, 30))

  // Compared as one object, so a failure shows all three lists together.
  expect({ refused, faults, outside: outside() }).toEqual({ refused: [], faults: [], outside: [] })
  if (name !== 'main') expect(document.querySelector('.page h1')!.textContent).toBeTruthy()
  expect(document.querySelector<HTMLElement>('main')!.innerText.trim()).toBeTruthy()
  await expect.element(button('重新加载')).not.toBeInTheDocument()
})

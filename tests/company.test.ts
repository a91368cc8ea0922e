/*
 * Puts requests to a company built in memory, along the paths the phone app uses, and checks the
 * messages, codes and rows in its answers. A person signs in through `as`; the function that comes
 * back carries the session into each request and exposes its company, so that several people and
 * the app's real forms can work on the same data. Most of the work follows one path: a row is
 * picked from a source screen, a form drafts a document of it, the payload goes to Insert, and the
 * result is read back from a list. Reading back relies on lists putting the newest document first.
 * State lives in the company, so the order of requests inside a test matters, while `as` without a
 * company begins with a new one.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { createCompany } from '../server/company'
import type { SourceScreen } from '../server/documents/kinds'
import { screens } from '../server/screens'
import { types } from '../server/types'
import { day } from '../server/world/days'
import { accounts } from '../server/world/people'
import { reference } from '../server/world/references'
import { controlsOf } from '../src/lib/card/cells'
import type { Card, Control, Form, List, Row, Screen, Source } from '../src/lib/document/definition'
import { sentBy } from '../src/lib/document/filter'
import { keyOf, listPathOf, openedBy, pathOf } from '../src/lib/document/keys'
import { useForm } from '../src/lib/form/form'
import type { FormDefinition } from '../src/lib/form/form'
import { outgoing } from '../src/lib/form/outgoing'
import { login } from '../src/lib/service/session'
import type { Window } from '../src/platform/windows'

/**
 * The inner double quotes are part of the uuid's value. A second phone is written the same way, as
 * '"another"', and the company refuses a uuid that nobody signed in on.
 */
const device = { uuid: '"phone"', unitType: 'test' }
/**
 * These members travel with the sign-in and with each later request; a dbName the company doesn't
 * know is refused before anything else is looked at in the test of refusals.
 */
const account = { dbName: 'ERP_2026', ...device }

/** The company as one of its people asks it, signed in. */
function as(userName: string, company = createCompany(screens), uuid = device.uuid) {
  // Looks people up by PersonCode, not by login name: '0001' works here, 'demo' doesn't. An
  // unknown code makes the destructuring throw.
  const { password } = accounts.find(({ person }) => person.PersonCode === userName)!
  const phone = { ...account, uuid }
  // The answer isn't looked at. A sign-in that failed would show up at the next request, as a
  // demand to sign in again.
  company.answer('/doLogin', { username: userName, password, ...phone })
  // `params` is spread last, so a test can replace userName, uuid or dbName for a single request.
  // The company hangs on the function itself, which lets a test pass `ask.company` on to a second
  // person or to `formsOf`.
  return Object.assign((path: string, params: Row = {}): Row => company.answer(path, { userName, ...phone, ...params }), {
    company,
  })
}
type Ask = ReturnType<typeof as>
/**
 * Both constants are PersonCodes. The boss can open what waits for approval; the same request from
 * demo is answered with 400.
 */
const demo = '0001'
const boss = '0004'

/** A filter panel that nothing was entered into. */
const unset = (filter: Record<string, Control>) => Object.fromEntries(sentBy(filter).map(member => [member, '']))
/**
 * The cast isn't checked at run time: a name that is no list gives a screen of another shape, or
 * undefined.
 */
const listOf = (name: string) => screens[name] as Extract<Screen, { screen: 'list' }>
const sourceOf = (name: string) => screens[name] as SourceScreen

/** How a form is told of a row that was ticked. */
const idOf = ({ key }: Source, row: Row) =>
  key
    .split(',')
    .map(member => row[member] ?? '')
    .join()

/** Whatever page it stands on. */
function rowsOf(ask: Ask, path: string, asked: Row): Row[] {
  // `page` is spread over the filter anew each time, because the company refuses a list request
  // that has no page.
  const page = (page: number) => ask(path, { ...asked, page })
  // The first page has to come first: its pageCount says how many more there are to ask for.
  const { rows, pageCount } = page(1)
  // With a pageCount of 3 the array has indexes 0 and 1, which ask for pages 2 and 3. With 1 the
  // length is 0 and no further request is made. The pages stay in order, so the first row is still
  // the first of the list.
  return [rows, ...Array.from({ length: pageCount - 1 }, (_, index) => page(index + 2).rows)].flat()
}

/** What stands under a tab of a list or of a source screen. */
function shown(ask: Ask, name: string, code = '01', filter: Row = {}): Row[] {
  const screen = screens[name] as ReturnType<typeof listOf> | SourceScreen
  // The member that selects the tab is named after the screen's status, or after the stem of its
  // document: XSQuote is asked by QuoteStatusCode. The other members go along empty, since one
  // left out is refused, and `filter` comes last so that it can replace any of them.
  const asked = { ...unset(screen.filter), [`${screen.status ?? screen.doc.stem}StatusCode`]: code, ...filter }
  return rowsOf(ask, listPathOf(name, screen), asked)
}

/** What a form sends, empty but for the given values. */
function saved(name: string, header: Row, lines: Row[]) {
  const form = screens[name] as Form
  // Members without a value, or with null, are sent as '' and not left out, because the company
  // tells an empty field from an absent one.
  const record = (members: string[], values: Row) => Object.fromEntries(members.map(member => [member, values[member] ?? '']))
  // A line keeps just the members its form declares; anything else a test puts into it is dropped
  // here without notice.
  const data = lines.map(line => record([...form.lines!.sends], line))
  // The header is spread first, so members the form doesn't declare still go along, unlike in
  // lines. The lines travel as a JSON string inside the request, not as nested objects.
  return { map: { ...header, ...record(form.sends, header) }, SubTable: JSON.stringify({ title: '', data }) }
}

/**
 * Codes that exist in the reference data, enough for a sales order to pass its checks. Other tests
 * spread them before or after a drafted header, depending on which of the two is to win.
 */
const terms = {
  BillDate: '2026-01-31',
  DeptCode: 'D1',
  PersonCode: demo,
  BaccCode: 'K001',
  SellTypeCode: '01',
  BillingTypeCode: '01',
  VoteSystemTypeCode: '01',
}

test('signs people in at the directory and at the ERP server, and says why not', () => {
  // Signing in is a detour here: what is wanted is a company of which both doors can be tried.
  const { company } = as(demo)
  // The directory takes the login name 'demo', whereas the ERP sign-in below takes the PersonCode
  // '0001', for the same person and password.
  const directory = (username: string, password: string) =>
    company.answer('/getUrl', { username, password, Current: '09', ...device })
  const erp = (password: string) => company.answer('/doLogin', { username: demo, password, ...account })

  expect(directory('demo', 'demo123').data).toMatchObject([{ UserCode: expect.stringContaining(demo) }])
  expect(directory('nobody', 'demo123')).toMatchObject({ code: 400, data: '用户不存在' })
  // The reason is expected twice, in `message` and in `data`; the directory's refusal above is
  // checked in `data`.
  expect(erp('wrong')).toMatchObject({ code: 400, message: '密码错误', data: '密码错误' })

  const change = { MobileID: device.uuid, VerifyPassword: 'new' }
  // This has to sign in before the password changes, because `as` takes the password from the
  // accounts.
  const ask = as(demo, company)
  expect(ask('/admin/updatePassword', { ...change, password: 'wrong' }).message).toBe('原密码错误')
  expect(ask('/admin/updatePassword', { ...change, password: 'demo123' }).code).toBe(200)
  // One change must count at both doors. The old password is tried last, and has to fail now.
  expect([directory('demo', 'new').code, erp('new').code, directory('demo', 'demo123').code]).toEqual([200, 200, 400])
})

// Each row spoils one member of a request that is otherwise complete, so the message can come from
// that member alone.
test.each([
  ['an unknown account set', { dbName: 'other' }, '账套不存在'],
  ['an unknown user', { userName: 'x' }, '请重新登录'],
  ['a phone that nobody signed in on', { uuid: '"another"' }, '请重新登录'],
  ['a filter value that was not sent', { BaccCode: undefined }, '缺少参数：BaccCode'],
  ['a page that was not sent', { page: undefined }, '缺少参数：page'],
])('refuses %s', (_, change, message) => {
  // `change` is spread last. An undefined value there overwrites the member that `unset` had
  // filled with '', and the company takes it as not sent.
  const asked = { ...unset(listOf('XSQuote').filter), QuoteStatusCode: '01', page: 1, ...change }
  expect(as(demo)('/XSQuote/getList', asked).message).toBe(message)
})

test('lists as much in every state as it counts, and opens each', () => {
  const ask = as(demo)
  // For lists, MenuEntranceID is the same as the name of the screen, which is what the lookup
  // below depends on.
  const reminders = new Map(ask('/getMobileMenuRemind').data.map((row: Row) => [row.MenuEntranceID, row.RemindNumber]))
  for (const [name, screen] of Object.entries(screens)) {
    // Lists of approvals are left out because demo isn't an approver and would be refused.
    if (screen.screen !== 'list' || screen.status === 'Approval') continue
    const status = screen.status ?? screen.doc.stem
    const path = (action: string) => pathOf(screen.doc, action)
    const key = keyOf(screen.doc)
    const counts: Row[] = ask(path('getStatusDetail')).data
    // The number at the menu entry is that of the first state alone, not the sum over all states.
    expect([name, reminders.get(name)]).toEqual([name, counts[0][status + 'StatusCount']])
    for (const counted of counts) {
      // Trimmed before it is sent back as a filter, so that blanks around a code can't keep it
      // from matching.
      const code = counted[status + 'StatusCode'].trim()
      const asked = { ...unset(screen.filter), [status + 'StatusCode']: code }
      const keys = rowsOf(ask, path('getList'), asked).map(row => row[key])
      // The count is one of rows, not of documents. Keys of [7, 7, 9] would have to be counted as
      // 3, though there are two documents to open below.
      expect([name, code, keys.length]).toEqual([name, code, counted[status + 'StatusCount']])
      // The set opens a document once even if several of its lines stand in the list.
      for (const id of new Set(keys)) {
        // Most documents are loaded by a member called `id`; `loadedBy` names another where the
        // document asks for one.
        expect(ask(path('getOne'), { [screen.doc.loadedBy ?? 'id']: id }).data.MainTable[0][key]).toBe(id)
      }
    }
  }
})

/** The app's own forms, on a phone that asks the company. */
async function formsOf(company: ReturnType<typeof createCompany>) {
  // Found by login name here, where `as` finds by PersonCode; both lead to the boss.
  const { person } = accounts.find(({ login }) => login === 'boss')!
  // The uuid and UserName are those under which `as(boss)` signed in. Callers do that first on the
  // same company; otherwise the forms' requests would come from a phone nobody signed in on.
  const user = { ...person, ...account, UId: device.uuid, UserName: boss, usercode: 'boss', Name: person.PersonName }
  await login({ ...user, CompanyName: '', CompanyCode: '' }, 'http://erp', '')
  const post = (url: string, { body }: RequestInit) =>
    Promise.resolve(Response.json(company.answer(url.replace('http://erp', ''), JSON.parse(String(body)))))
  vi.stubGlobal('fetch', post)
  // Undone when the running test finishes, so `formsOf` has to be called from within a test.
  // Without it the next test would still talk to this company.
  onTestFinished(() => void vi.unstubAllGlobals())

  /** What a form sends after somebody has filled in what it asks for. */
  return async (name: string, info: Row = {}, ...goods: Row[]) => {
    const screen = screens[name] as FormDefinition
    // The form loads its draft by itself, from the `id` and `code` in `info`, as if a window had
    // been opened with them.
    const form = useForm(screen, { info } as Window)
    // Waits until loading has ended one way or the other. Whether it ended well is checked further
    // down, where the state has to be 'ready'.
    await vi.waitUntil(() => form.state.value !== 'loading', { interval: 1 })
    // Goods are added after loading and before filling, so that their lines get required values
    // too.
    form.lines.push(...goods)
    // The default for `checks` covers forms that have no checks for their lines: nothing is filled
    // in then.
    const fill = (record: Row, checks: object = {}) => {
      for (const member of Object.keys(checks)) {
        const list = reference(member)
        // For members without a reference list. BillDate would become '2026-01-31', and a quantity
        // 1.
        const typed = member.endsWith('Date') ? '2026-01-31' : 1
        // `||=` leaves what the draft brought, but replaces '' and also 0. The two codes named
        // here win over the reference list; for other members the first row of the list is taken,
        // or the typed value if there is no list.
        record[member] ||= { MatInCode: 'M001', AimWareHouseCode: '02' }[member] ?? (list ? list.rows[0][list.code] : typed)
      }
    }
    fill(form.header, screen.checks)
    for (const line of form.lines) fill(line, screen.lines?.checks)
    // Runs the app's own checks. `failure()` has to be undefined before the payload is taken, so a
    // test never sends what the app itself would have held back.
    const { failure, payload } = outgoing(screen, form)
    expect([name, form.state.value, failure()]).toEqual([name, 'ready', undefined])
    return payload()
  }
}

/** Screens that offer the same things for the same purpose. */
const rivals = [
  ['XSDeliveryReferOrder', 'KFSellOutReferOrder'],
  ['XSRejectReferOrder', 'KFSellExitReferOrder'],
  ['CGRequisiteReferSellOrder', 'CGBuyOrderReferSellOrder', 'SCPRCOrderReferSellOrder'],
  ['CGPlanningReferRequisite', 'CGBuyOrderReferRequisite'],
  ['CGRewindingReferOrder', 'KFStockInReferOrder'],
  ['SCPRCTaskReferPRCOrder', 'SCSimplifyTaskReferPRCOrder'],
  ['CGPayingApplyReferStock', 'BXReimburseApplyReferStockIn'],
]

test('every source fills a form that can be saved and remembers it, and what was taken is offered to nobody else', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  // Reduces the counts of all states to plain arrays, so that two moments can be compared with one
  // toEqual.
  const made = (doc: Source['doc']) => ask(pathOf(doc, 'getStatusDetail')).data.map(Object.values)
  // All sources share one company, so what an earlier round used up is gone for the later ones. A
  // source with nothing left to offer fails in `idOf`, for want of a row.
  for (const [name, screen] of Object.entries(screens)) {
    if (screen.screen !== 'source') continue
    const { doc, code, key } = screen
    const [row] = shown(ask, name)
    const id = [idOf(screen, row)]
    // Taken before the form is opened: drafting must not create a document, and the counts are
    // compared again both after the draft and after the Insert.
    const before = made(doc)
    const sent = await formOf(openedBy(screen), { id, code })
    expect([name, made(doc)]).toEqual([name, before])
    expect([name, ask(pathOf(doc, 'Insert'), sent).message]).toEqual([name, ''])
    expect([name, made(doc)]).not.toEqual([name, before])

    // Reduces the key to what identifies the goods. Of a key like
    // 'OrderMainID,OrderSubID,ReferTimes' the two IDs would stay and the last would go.
    const known = key.split(',').filter(member => /ID$|^MatInCode$/.test(member))
    // The group includes the screen itself, so the row must have vanished there as well. A screen
    // outside the groups is checked against itself alone.
    for (const rival of rivals.find(names => names.includes(name)) ?? [name]) {
      // Rows are compared by the members both have: where the rival lacks one, `?? row[member]`
      // makes it count as equal. This errs towards finding a match, so a row that shares just part
      // of the key still counts as offered again.
      const again = shown(ask, rival).filter(other => known.every(member => (other[member] ?? row[member]) === row[member]))
      expect([name, rival, again]).toEqual([name, rival, []])
    }

    // Whoever works on it finds it by the task and the order that it is for.
    const [newest] = shown(ask, doc.name)
    for (const member of ['PRCTaskCode', 'PRCOrderCode', 'TrackingCode']) {
      // Skipped where the source row has no such code or the list doesn't show the member.
      if (row[member] && member in newest) expect([name, newest[member]]).toEqual([name, row[member]])
    }
  }
})

test('what was requisitioned and ordered at once needs no plan any more, and the order can still be changed', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  // Ids and not rows are compared, because an id is what the form below is given.
  const open = () => shown(ask, 'CGPlanningReferRequisite').map(row => idOf(sourceOf('CGPlanningReferRequisite'), row))
  // Kept as an array, since a form takes a list of ids.
  const id = open().slice(0, 1)
  // The id was read from the planning screen but goes to the form for an order. That works because
  // both cite the same requisition lines with keys of the same shape.
  expect(ask('/CGBuyOrder/Insert', await formOf('CGBuyOrderCiteCreate', { id, code: 4 })).message).toBe('')
  expect(open()).not.toContain(id[0])
  const [{ OrderMainID }] = shown(ask, 'CGBuyOrder')
  // The order's own demand is used up by now. Changing it must not count that against it a second
  // time.
  expect(ask('/CGBuyOrder/Update', await formOf('CGBuyOrderUpdate', { id: OrderMainID })).message).toBe('')
})

test('who pays lines of one order pays each of them, and none beyond what is left', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const open = () => shown(ask, 'CGPayingApplyReferOrder')
  // Some goods went back, and some a buyer paid for himself.
  for (const { OrderMoney, EApplyMoney, ReferMoney } of open()) expect(EApplyMoney + ReferMoney).toBeCloseTo(OrderMoney)
  // True for a row followed by one of the same order that has less money left. For the last row
  // `next` is undefined and the comparison is false.
  const isDearer = (row: Row, next?: Row) => row.OrderMainID === next?.OrderMainID && row.ReferMoney > next?.ReferMoney
  // Finds an order whose rows don't already stand from the least to the most, so that sorting them
  // below changes their order.
  const { OrderMainID } = open().find((row, index, all) => isDearer(row, all[index + 1]))!
  const own = () => open().filter(row => row.OrderMainID === OrderMainID)
  const { opens, info, insert } = citing('CGPayingApplyReferOrder', ask)
  // The ids go in ascending order of what is left, which differs from the order of the list. The
  // first line of the form is therefore the one with the least left, and a company that matched
  // lines by position would measure it against the wrong row.
  const { map, SubTable }: Row = await formOf(opens, info(own().sort((one, other) => one.ReferMoney - other.ReferMoney)))
  // `rest` keeps the other members of the table, such as its title, so that `pay` can exchange the
  // lines alone.
  const { data, ...rest } = JSON.parse(SubTable)
  const pay = (data: Row[]) => insert({ map, SubTable: JSON.stringify({ ...rest, data }) })
  // The others have more left.
  const tooMuch = { ...data[0], ApplyMoney: `${Number(data[0].ApplyMoney) + 1}` }
  // `with` returns a copy, so `data` still holds the acceptable amounts for the next call.
  expect(pay(data.with(0, tooMuch))).toMatch(/^第1条超出采购订单，只剩\d/)
  // Goes through with the full amounts, which also shows that the refused attempt took nothing
  // away.
  expect(pay(data)).toBe('')
  expect(own()).toEqual([])
})

test('a plan uses up the demand that was ticked for it, whatever is ticked for another product meanwhile', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const name = 'SCPRCOrderReferPlanOrder'
  const { rows, opens, info, draft, insert } = citing(name, ask)
  // The two have to be of different products; otherwise a mix-up of the drafts couldn't be seen in
  // what is used up.
  const [one, other] = pairsOf(rows).find(([{ MaterialName }, other]) => other.MaterialName !== MaterialName)!
  // The payload for `one` is complete before `other` is drafted, so that the later draft is the
  // latest the company knows of.
  const sent = await formOf(opens, info([one]))
  // The other product is drafted on a second phone first, then in the very session that saves. The
  // same payload is inserted in both rounds, and each time it must be `one` that is gone from the
  // offer, not what was drafted last.
  for (const meanwhile of [citing(name, as(boss, ask.company, '"another"')).draft, draft]) {
    meanwhile([other])
    expect([insert(sent), shown(ask, name)]).toEqual(['', rows.filter(row => row !== one)])
  }
})

test('a voucher names the sources of its lines, or what was typed instead', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const { rows, opens, info, draft, insert } = citing('KFStockExitReferReturnNotify', ask)
  const isOfTwo = ([one, other]: Row[]) => one.ReturnNotifyCode !== other.ReturnNotifyCode
  // Wants two different notices that the company is willing to put on one voucher; `draft` answers
  // that without saving anything.
  const pair = pairsOf(rows).find(pair => isOfTwo(pair) && draft(pair).message === '')!
  const [first, second] = pair.map(row => row.ReturnNotifyCode)
  const { map, SubTable }: Row = await formOf(opens, info(pair))
  const { data, title } = JSON.parse(SubTable)
  // The form proposes the codes of both notices, joined by a comma in the order they were ticked.
  expect(map.ReferBillCode).toBe(`${first},${second}`)
  // In the first round just the second line is kept while the header still names both notices, and
  // the voucher ends up naming the second alone. In the second round the header was typed over,
  // and that text has to survive as it is.
  for (const [line, ReferBillCode, named] of [
    [data[1], map.ReferBillCode, second],
    [data[0], first + ',二批', first + ',二批'],
  ]) {
    expect(insert({ map: { ...map, ReferBillCode }, SubTable: JSON.stringify({ title, data: [line] }) })).toBe('')
    // The voucher saved last stands first, so each round reads its own.
    const [{ InOutMainID: id }] = shown(ask, 'KFStockExit')
    expect(ask('/KFStockExit/getOne', { id }).data.MainTable[0].ReferBillCode).toBe(named)
  }
})

/** Somebody who makes one document of another, with a few values of their own, and sees it through. */
async function clerk() {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  // For steps that have to succeed. The path is compared along with the message so that a failure
  // tells which request was refused; the answer comes back without its message.
  const done = (path: string, params: Row) => {
    const { message, ...answer } = ask(path, params)
    expect([path, message]).toEqual([path, ''])
    return answer
  }
  // Returns all tables of a document by name, such as MainTable and SubTable, each as an array
  // even where there is one row.
  const one = (name: string, id: number): Record<string, Row[]> => {
    const { doc } = listOf(name)
    return done(pathOf(doc, 'getOne'), { [doc.loadedBy ?? 'id']: id }).data
  }
  // Goes the whole way from a source row to a saved draft and returns the draft's key. `row` needs
  // the members of the source's key; those it lacks are sent as ''. Values in `header` and `line`
  // replace what the form would have sent.
  async function make(source: string, row: Row, header: Row = {}, line: Row = {}): Promise<number> {
    const screen = sourceOf(source)
    const { doc, code } = screen
    const { map, SubTable, ...rest }: Row = await formOf(openedBy(screen), { id: [idOf(screen, row)], code })
    // Some forms have no lines and send no SubTable; the defaults then give an empty list.
    const { title, data = [] } = JSON.parse(SubTable ?? '{}')
    // The same values go onto each line, so a quantity given here applies to all of them.
    const lines = JSON.stringify({ title, data: data.map((sent: Row) => ({ ...sent, ...line })) })
    // SubTable is sent if the form had one, and otherwise left out altogether.
    done(pathOf(doc, 'Insert'), { ...rest, map: { ...map, ...header }, ...(SubTable && { SubTable: lines }) })
    // Read from the first tab right after the Insert, while the new draft still stands on top.
    return shown(ask, doc.name)[0][keyOf(doc)]
  }
  /** Submits it, and has it approved where somebody has to. */
  function submit(name: string, id: number) {
    const { doc } = listOf(name)
    // Actions and loading may name the key differently: `actedOnBy` or the key's own name here,
    // `loadedBy` or 'id' when a document is opened.
    done(pathOf(doc, 'Check'), { [doc.actedOnBy ?? keyOf(doc)]: id })
    // The approver's list has the same name with PH in place of the first two letters: CGInspect
    // becomes PHInspect, XSSellOrder becomes PHSellOrder.
    const inbox = screens['PH' + name.slice(2)]?.doc
    // Without such a list nobody has to approve, and the Check above was the whole of it.
    if (!inbox) return
    // The node and step must be read after the Check and sent back with the decision; a decision
    // that names an old step is refused.
    const [{ NodeID, StepID }] = done(pathOf(inbox, 'getOne'), { [inbox.loadedBy ?? 'id']: id }).data.MainTable
    done(pathOf(inbox, 'approval'), { [keyOf(inbox)]: id, NodeID, StepID, ApproveText: '', IsPass: 1 })
  }
  // `offered` is `shown` with this session already given, so it still takes a tab and a filter.
  return { ask, done, one, offered: shown.bind(undefined, ask), make, submit }
}

test('goods that an inspection refused are neither received nor done with', async () => {
  const { ask, one, offered, make, submit } = await clerk()
  const [arrived] = offered('CGInspectReferRewinding')
  const { RewindingMainID, RewindingSubID } = arrived
  // Splits the arrival into two parts that add up: of 10 pieces, 9.5 may be received and 0.5 must
  // go back.
  const CanReceiveQuantity = arrived.Quantity - 0.5
  const found = { CanReceiveQuantity, MustReturnQuantity: 0.5 }
  const InspectMainID = await make('CGInspectReferRewinding', arrived, {}, found)

  // A function and not a value, because the offer is asked again after each step.
  const receivable = () => offered('KFStockInReferRewinding').filter(row => row.RewindingMainID === RewindingMainID)
  // A draft of the inspection alone doesn't release the goods.
  expect(receivable()).toEqual([])
  submit('CGInspect', InspectMainID)
  // toMatchObject wants arrays of equal length, so this also says that the arrival offers one line
  // and no more.
  expect(receivable()).toMatchObject([{ RewindingSubID, MayReferQuantity: CanReceiveQuantity }])
  const { MainTable, SubTable } = one('CGRewinding', RewindingMainID)
  expect(MainTable[0].RewindingStatusName).toBe('待入库')
  // The refused half is recorded at the line of the arrival, although the document as a whole
  // waits to be received.
  expect(SubTable).toContainEqual(expect.objectContaining({ RewindingSubID, EMustReturnQuantity: 0.5 }))

  // Receives all that was accepted. From then on the inspection is cited by the stock-in, and
  // can't be recalled.
  await make('KFStockInReferRewinding', receivable()[0])
  expect(ask('/CGInspect/Abandon', { InspectMainID }).message).toContain('已被引用')
})

test('a loan is owed until it has really come back, and what somebody wants to bring only holds it back', async () => {
  const { done, one, offered, make, submit } = await clerk()
  // A loan of which nothing has been repaid, so the amounts below can be reckoned from HandleMoney
  // alone.
  const loan = offered('BXRepayApplyReferLoanHandle').find(row => row.HandleMoney === row.ERemainderMoney)!
  const { LoanHandleMainID, HandleMoney } = loan
  // Reads three things afresh: the money still owed, the name of the state, and whether the loan
  // is offered for another application.
  const owed = () => {
    const [{ ERemainderMoney, HandleStatusName }] = one('BXLoanHandle', LoanHandleMainID).MainTable
    const isOffered = offered('BXRepayApplyReferLoanHandle').some(row => row.LoanHandleMainID === LoanHandleMainID)
    return [ERemainderMoney, HandleStatusName, isOffered]
  }
  const application = await make('BXRepayApplyReferLoanHandle', loan)
  // The application is still a draft. It already takes the loan off the offer, but leaves debt and
  // state untouched.
  expect(owed()).toEqual([HandleMoney, '待还款', false])
  expect(one('BXRepayApply', application).SubTable).toMatchObject([{ ERemainderMoney: HandleMoney }])
  submit('BXRepayApply', application)

  // A loan of 5000 would go to 4900 after the first round and stay open, then to 0 and be settled
  // after the second.
  for (const [money, left, state] of [
    [100, HandleMoney - 100, '待还款'],
    [HandleMoney - 100, 0, '已还清'],
  ]) {
    // Looked up again in each round, because the same application must still be offered after the
    // partial repayment.
    const open = offered('BXRepayHandleReferApply').find(row => row.RepayApplyMainID === application)!
    const RepayHandleMainID = await make('BXRepayHandleReferApply', open, { HandleMoney: money })
    submit('BXRepayHandle', RepayHandleMainID)
    // The debt is compared after this closing step, which follows submission and approval. The
    // loan must stay off the offer in both rounds: first because the application holds it, then
    // because nothing is owed.
    done('/admin/BX_RepayHandle_Close', { RepayHandleMainID })
    expect(owed()).toEqual([left, state, false])
  }
})

test('a claim is paid once all of it is', async () => {
  const { done, one, offered, make, submit } = await clerk()
  const [{ ClaimingExpenseMainID }] = offered('BXReimburseHandleReferExpense')
  // The first round types an amount of its own; the second sends what the form proposes, and that
  // must be just the rest for the claim to count as paid.
  for (const [typed, state] of [
    [{ HandleMoney: '100' }, '待支付'],
    [{}, '已支付'],
  ] as const) {
    // Fetched anew, since the row changes once part of the claim has been paid.
    const claim = offered('BXReimburseHandleReferExpense').find(row => row.ClaimingExpenseMainID === ClaimingExpenseMainID)!
    const ReimburseHandleMainID = await make('BXReimburseHandleReferExpense', claim, typed)
    submit('BXReimburseHandle', ReimburseHandleMainID)
    done('/admin/BX_ReimburseHandle_Close', { ReimburseHandleMainID })
    expect(one('BXClaimingExpense', ClaimingExpenseMainID).MainTable[0].ExpenseStatusName).toBe(state)
  }
})

test('of a closed line, what was delivered can be paid for and returned', async () => {
  const { done, one, offered, make, submit } = await clerk()
  // More than 10, because 10 are received below and something has to be outstanding when the line
  // is closed.
  const wanted = offered('CGBuyOrderReferRequisite').find(row => row.MayReferQuantity > 10)!
  const OrderMainID = await make('CGBuyOrderReferRequisite', wanted)
  submit('CGBuyOrder', OrderMainID)
  // Narrows any source screen to the rows of this order.
  const of = (name: string) => offered(name).filter(row => row.OrderMainID === OrderMainID)
  const [line] = of('KFStockInReferOrder')
  const { OrderSubID, MayReferQuantity: Quantity } = line
  const [{ OrderMoney, ENoInvoiceMoney }] = of('CGPayingApplyReferOrder')
  // Before anything is applied for, the money without an invoice is all of the order's money.
  expect(ENoInvoiceMoney).toBe(OrderMoney)

  // However much of it is asked for, it is for all of the goods.
  const payment = await make('CGPayingApplyReferOrder', line, {}, { ApplyMoney: '1.23' })
  expect(one('CGPayingApply', payment).DetailTable).toMatchObject([{ Quantity, InTaxMoney: OrderMoney }])

  // Ten pieces come in before the order line is closed; they are what the checks below are
  // measured by.
  submit('KFStockIn', await make('KFStockInReferOrder', line, {}, { InQuantity: '10' }))
  done('/CGBuyOrder/Close', { OrderMainID, OrderSubID })
  // Nothing more can be received, while the 10 that came can be sent back. The empty array has to
  // match in length too.
  expect([of('KFStockInReferOrder'), of('KFStockExitReferOrder')]).toMatchObject([[], [{ MayReferQuantity: 10 }]])
  // The money shrinks in proportion: an order line of 50 pieces for 1000 would leave 1000 * 10 /
  // 50 = 200.
  expect(of('CGPayingApplyReferOrder')[0].OrderMoney).toBeCloseTo((OrderMoney * 10) / Quantity)
})

test('what is asked for of a bill counts at the very line that was ticked', async () => {
  const { offered, make } = await clerk()
  const rows = offered('CGPayingApplyReferStock')
  // Picks a line that has a cheaper neighbour on the same bill. If the amount were booked to the
  // bill's line with the least left, it would land on the neighbour and the check would fail.
  const isDearer = (row: Row) => rows.some(other => other.InOutMainID === row.InOutMainID && other.ReferMoney < row.ReferMoney)
  const { InOutMainID, InOutSubID } = rows.find(isDearer)!
  await make('CGPayingApplyReferStock', { InOutMainID, InOutSubID }, {}, { ApplyMoney: '0.5' })
  // The half is applied for but not paid, so it stands in one sum and not in the other, and the
  // line counts as cited once.
  const ticked = { InOutMainID, InOutSubID, ReferTimes: 1, EPayingApplyMoney: 0.5, EPayingPaymentMoney: 0 }
  expect(offered('CGPayingApplyReferStock')).toContainEqual(expect.objectContaining(ticked))
})

test('what arrives can be received at once where nobody has to inspect it', async () => {
  const { one, offered, make, submit } = await clerk()
  // Two rounds with the flag set and not set; the screens that must and must not offer the arrival
  // change places.
  for (const [IsInspect, state, screen, other] of [
    ['1', '质检中', 'CGInspectReferRewinding', 'KFStockInReferRewinding'],
    ['0', '待入库', 'KFStockInReferRewinding', 'CGInspectReferRewinding'],
  ]) {
    // The flag replaces what the form had on each line. The order row is taken afresh, as the
    // previous round has used some of the offer.
    const arrival = await make('CGRewindingReferOrder', offered('CGRewindingReferOrder')[0], {}, { IsInspect })
    submit('CGRewinding', arrival)
    const offers = (name: string) => offered(name).some(row => row.RewindingMainID === arrival)
    // Compared in one go so that a failure shows the state and both offers together.
    expect([one('CGRewinding', arrival).MainTable[0].RewindingStatusName, offers(screen), offers(other)]).toEqual([
      state,
      true,
      false,
    ])
  }
})

test('a task asks for more materials, and what inspectors find reaches whoever made it', async () => {
  const { ask, one, offered, make, submit } = await clerk()
  // Tab '02' holds tasks for which materials were already asked for, so this makes a further
  // request for the same task.
  const [{ PRCTaskID }] = offered('SCPickAppriseReferTask', '02')
  await make('SCPickAppriseReferTask', { PRCTaskID })

  const [process] = offered('SCTaskIndividReferAssign')
  const { TaskAssignMainID, TaskAssignSubID } = process
  const work = await make('SCTaskIndividReferAssign', process)
  // Asks a path of its own, with no status among the parameters. The assignment just made has to
  // come first and carry the name of the person on the new document.
  const [arranged] = rowsOf(ask, '/SCTaskIndivid/ReferAssigns', unset(sourceOf('SCTaskIndividReferAssign').filter))
  expect(arranged.PersonName).toBe(one('SCTaskIndivid', work).SubTable[0].PersonName)
  submit('SCTaskIndivid', work)
  // Each step cites the one before it, and each has to be submitted before the next screen offers
  // it: the work, then its output, then the inspection.
  const report = await make(
    'SCTaskOutputReferIndivid',
    offered('SCTaskOutputReferIndivid').find(row => row.TaskIndividMainID === work)!,
  )
  submit('SCTaskOutput', report)
  const made = offered('SCTaskVerifyReferOutput').find(row => row.TaskOutputMainID === report)!
  // One piece is found to be scrap and the rest good, so the two still add up: 20 delivered would
  // give 19 and 1.
  const found = { VerifyDeliveryQuantity: made.DeliveryQuantity - 1, VerifyScrapQuantity: 1 }
  submit('SCTaskVerify', await make('SCTaskVerifyReferOutput', made, found))
  // The inspector's name may be anything but empty; the scrap must be exact.
  const told = { EVerifyScrapQuantity: 1, EVerifyerName: expect.stringMatching(/./) }
  expect(one('SCTaskIndivid', work).SubTable).toMatchObject([told])
  // The finding travels back two steps, past the work to the assignment, and there to the line
  // that the work was made of.
  expect(one('SCTaskAssign', TaskAssignMainID).SubTable).toContainEqual(expect.objectContaining({ TaskAssignSubID, ...told }))
})

/** What a source screen offers, and the company's answer to who makes a new document of some of it. */
function citing(name: string, ask = as(boss)) {
  const screen = sourceOf(name)
  const { doc, code } = screen
  // The form that cites this source; its definition says which request makes the draft.
  const opens = openedBy(screen)
  const { drafts } = screens[opens] as Form
  // A form has one draft action, or several chosen by the source's code. Because of the
  // assertions, a source without a matching code fails in the request and not here.
  const action = typeof drafts === 'string' ? drafts : drafts![code!]
  const ids = (some: Row[]) => some.map(row => idOf(screen, row))
  // `rows` is a snapshot from the moment of the call. Whoever wants to see the offer after a save
  // has to call `shown` or `citing` again. `draft` returns the company's whole answer, `insert`
  // just its message, where '' means saved.
  return {
    rows: shown(ask, name),
    opens,
    info: (some: Row[]) => ({ id: ids(some), code }),
    draft: (some: Row[]) => ask(pathOf(doc, action), { id: ids(some) }),
    insert: (sent: Row) => ask(pathOf(doc, 'Insert'), sent).message,
  }
}

/**
 * Each pair once, in the order of the list: [a, b, c] gives [a, b], [a, c], [b, c]. Fewer than two
 * rows give none.
 */
const pairsOf = (rows: Row[]) => rows.flatMap((one, index) => rows.slice(index + 1).map(other => [one, other]))

test.each([
  ['BXReimburseHandleReferExpense', '申请人'],
  ['SCTaskOutputReferIndivid', '生产任务'],
  ['SCTaskAssignReferSection', '工作中心'],
  ['KFMoveOutReferApplyMove', '仓库'],
  ['KFStockExitReferStockIn', '供应商'],
])('%s takes what is of one %s', (name, whose) => {
  // Everything on offer is ticked at once, which needs rows that belong to more than one owner.
  const { rows, draft } = citing(name)
  expect(draft(rows).message).toBe(`请选择同一${whose}的单据`)
})

test.each([
  // Nobody has said yet which warehouse the goods come from, or the list doesn't show it.
  ['KFSellOutReferOrder', 'BaccName'],
  ['KFPickingBackReferIngoing', 'DeptName'],
  ['BXReimburseApplyReferStockIn', 'PersonName'],
])('%s takes together what shows the same %s', (name, member) => {
  const { rows, draft } = citing(name)
  // Groups the rows by what the list shows, as people would when they tick them. Each group has to
  // be accepted whole.
  for (const value of new Set(rows.map(row => row[member]))) {
    const { message, data } = draft(rows.filter(row => row[member] === value))
    // A refusal may bring no data, hence `data?.`: the test then fails on the message, with the
    // reason in view.
    expect([message, data?.MainTable[0][member]]).toEqual(['', value])
  }
})

test('what is made of several is made of all of them, and where there is room for one alone, people are told', async () => {
  const { ask, done, offered, make, submit } = await clerk()
  const formOf = await formsOf(ask.company)
  // Somebody gets what he asked for bit by bit, and owes several loans.
  const { LoanApplyMainID } = offered('BXLoanHandleReferApply')[0]
  for (let loans = 0; loans < 4; loans++) {
    // The application is looked up by its ID in each round, because every loan of 100 changes the
    // row that is offered.
    const rest = offered('BXLoanHandleReferApply').find(row => row.LoanApplyMainID === LoanApplyMainID)!
    // A small part of the sum each time, so that the application stays open for the next loan and
    // for the checks that follow.
    const LoanHandleMainID = await make('BXLoanHandleReferApply', rest, { HandleMoney: 100 })
    submit('BXLoanHandle', LoanHandleMainID)
    done('/admin/BX_LoanHandle_Close', { LoanHandleMainID })
  }
  const refused: Row = {}
  for (const [name, screen] of Object.entries(screens)) {
    // A source marked `single` takes one row by its own definition, so there are no pairs to try.
    if (screen.screen !== 'source' || screen.single) continue
    const { rows, opens, info, draft, insert } = citing(name, ask)
    // Read inside the loop, after the earlier sources were used. With fewer than two rows there
    // are no pairs, and the screen leaves nothing in `refused`.
    const pairs = pairsOf(rows)
    const pair = pairs.find(pair => draft(pair).message === '')
    // The pair is saved again and again for as long as the company still drafts it; one save
    // needn't use it up. The loop ends because some save at last does.
    if (pair) {
      // Some forms go on to the next.
      do expect([name, insert(await formOf(opens, info(pair)))]).toEqual([name, ''])
      while (draft(pair).message === '')
      // Asked one by one, since a pair would be refused even if just one of its rows were used up.
      for (const row of pair) expect([name, draft([row]).message]).toEqual([name, '所选单据已被引用'])
    } else if (pairs[0]) refused[name] = draft(pairs[0]).message
  }
  // The comparison is exact. A source that starts to refuse all its pairs, or one that stops doing
  // so, fails here.
  expect(refused).toEqual({
    SCSimplifyTaskReferPRCOrder: '每张组装任务只能引用一条生产计划',
    SCTaskVerifyReferOutput: '每张工序质检只能引用一条工序报工',
    BXClaimingExpenseReferApply: '每张费用报销只能引用一条报销申请',
    BXLoanHandleReferApply: '每张借款办理只能引用一条借款申请',
    BXRepayHandleReferApply: '每张还款办理只能引用一条还款申请',
    // These are two people's.
    BXReimburseHandleReferExpense: '请选择同一申请人的单据',
  })
})

test('nothing is made of what was recalled or deleted while the form was open', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const recalled: string[] = []
  for (const [name, screen] of Object.entries(screens)) {
    if (screen.screen !== 'source') continue
    // What follows 'Refer' in the screen's name is the key into the target's `from`:
    // KFSellOutReferDelivery leads to 'Delivery', and the entry there says which type is cited.
    const { type } = types[screen.doc.name as keyof typeof types]!.from![name.split('Refer')[1]]
    const source = screens[type]?.doc
    const { rows, opens, info, draft, insert } = citing(name, ask)
    // Skips sources whose documents have no screen of their own, and those with nothing on offer.
    if (!source || !rows[0]) continue
    // The payload is made while the source document still stands; what happens to it afterwards is
    // what the test is about.
    const sent = await formOf(opens, info(rows.slice(0, 1)))
    const act = (action: string) =>
      ask(pathOf(source, action), { [source.actedOnBy ?? keyOf(source)]: rows[0][keyOf(source)] }).message
    // Tries both ways to use the row, the finished form and a new draft. The last three characters
    // hold the state, as in '已撤回', whatever document the message names before them.
    const said = () => [insert(sent), draft(rows.slice(0, 1)).message].map(message => message.slice(-3))
    // Others were made of it, or an approver agreed to it.
    if (act('Abandon')) continue
    // The array is evaluated from left to right, and the test depends on it: the first pair of
    // messages is taken after the recall, then the document is deleted, then the second pair is
    // taken.
    expect([name, ...said(), act('Delete'), ...said()]).toEqual([name, '已撤回', '已撤回', '', '已删除', '已删除'])
    recalled.push(name)
  }
  // Most rounds could be skipped above without a failure, so one source is named that must have
  // gone all the way.
  expect(recalled).toContain('KFSellOutReferDelivery')
})

test('who approves an order, delivers it or submits what was made of it is told what has become of it', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  // Both headers are read before anything is decided. They keep the NodeID and StepID of that
  // moment, and serve as outdated views later on.
  const [first, other] = waiting('PHSellOrder', ask).map(({ MainTable }) => MainTable[0])
  const { OrderMainID } = first
  // A whole header can be passed as `params`; its own OrderMainID then replaces that of the first
  // order.
  const act = (path: string, params: Row = {}) => ask(path, { OrderMainID, ...params }).message
  const seen = (): Row => ask('/PHSellOrder/getOne', { id: OrderMainID }).data.MainTable[0]
  // The default reads the order anew at each call, so the node and step are current unless an
  // older header is passed in.
  const decide = (IsPass: 0 | 1, order = seen()) => act('/PHSellOrder/approval', { ...order, ApproveText: '', IsPass })
  expect(decide(1)).toBe('')
  const { opens, insert } = citing('XSDeliveryReferOrder', ask)
  // The key of the order's first line, written out by hand. The form is filled while the order is
  // approved; the same payload is then sent after each change of its state.
  const sent = await formOf(opens, { id: [[OrderMainID, 1, 0].join()], code: 1 })

  expect([act('/PHSellOrder/recall'), insert(sent)]).toEqual(['', expect.stringMatching(/^销售订单.+审批中$/)])
  expect([decide(0), insert(sent)]).toEqual(['', expect.stringMatching(/^销售订单.+未通过审批$/)])
  const changed = '审批节点已变化，请刷新后重试'
  // Once submitted again the order is at a new step. The decision made from the old header is
  // refused, the same decision from a fresh one passes, and the waiting payload can be saved at
  // last.
  expect([act('/XSSellOrder/Check'), decide(1, first), decide(1), insert(sent)]).toEqual(['', changed, '', ''])
  const [{ DeliveryMainID }] = shown(ask, 'XSDelivery')
  // Closes the cited line after the delivery has been saved as a draft, so the draft has to be
  // stopped when it is submitted.
  act('/XSSellOrder/Close', { RequisiteSubID: 1 })
  expect(ask('/XSDelivery/Check', { DeliveryMainID }).message).toMatch(/^销售订单.+第1条已关闭$/)

  const claims = citing('BXClaimingExpenseReferApply', ask)
  const claim = await formOf(claims.opens, claims.info(claims.rows.slice(0, 1)))
  // The same payload twice: the first save uses up the application, and the second is told so.
  expect([claims.insert(claim), claims.insert(claim)]).toEqual(['', '报销申请已被引用'])

  // The maker acts first, and then the approver decides from the header he had opened before.
  const late = (action: string) => [act('/XSSellOrder/' + action, other), decide(1, other)]
  expect([...late('Abandon'), ...late('Delete')]).toEqual(['', '单据已撤回', '', '单据已删除'])
})

test('a save that is refused leaves everything as it was', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const { rows, opens, info, draft, insert } = citing('SCTaskAssignReferSection', ask)
  const pair = pairsOf(rows).find(pair => draft(pair).message === '')!
  const { map, SubTable }: Row = await formOf(opens, info(pair))
  const { data, title } = JSON.parse(SubTable)
  // Just the second line varies. The first stays valid, so a save that went line by line would
  // already have written it when the second is refused.
  const typed = (AssignQuantity: number) => ({
    map,
    SubTable: JSON.stringify({ title, data: [data[0], { ...data[1], AssignQuantity }] }),
  })
  const tasks = () => ask('/SCTaskAssign/getStatusDetail').data[0].AssignStatusCount
  const before = tasks()
  // Array elements are evaluated in order, so the count is read after the refused save.
  expect([insert(typed(9999)), tasks()]).toEqual([expect.stringContaining('超出'), before])
  // A good save raises the count by two, for the two lines, which shows that the count would have
  // given away a half-done one.
  expect([insert(typed(1)), tasks()]).toEqual(['', before + 2])

  // One that was made of an order, so that its quantities are limited by what the order has left.
  const { DeliveryMainID: id } = shown(ask, 'XSDelivery').find(row => row.GenerationTypeNumber === 'OrderCreate')!
  const changed: Row = await formOf('XSDeliveryUpdate', { id })
  const lines = JSON.parse(changed.SubTable)
  for (const line of lines.data) line.Quantity = '99999'
  // Looks at both sides: the delivery itself, and what the orders still offer. An update that
  // first gave back the old quantities and then failed would show in the second.
  const state = () => [ask('/XSDelivery/getOne', { id }), citing('XSDeliveryReferOrder', ask).rows]
  const old = state()
  expect(ask('/XSDelivery/Update', { ...changed, SubTable: JSON.stringify(lines) }).message).toContain('超出')
  expect(state()).toEqual(old)
})

test('a task asks for what its product takes, once, and planners are told what is lacking', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const open = (code?: string) => shown(ask, 'SCPickAppriseReferTask', code)
  const [{ PRCTaskID, PRCTaskCode, TaskQuantity }] = open()
  // The source's key has three members, and for a task of its own all three are the same ID.
  const id = [[PRCTaskID, PRCTaskID, PRCTaskID].join()]
  const { FeedRequirementTable } = ask('/SCPRCTask/getOne', { id: PRCTaskID }).data
  const needed = FeedRequirementTable.map((row: Row) => [row.MatInCode, row.RequirementQuantity])
  // Drafted and not saved: the request has to propose the materials and quantities of the task's
  // own table, in the same order.
  const asked = ask('/SCPickApprise/TaskCreate', { id }).data.SubTable.map((row: Row) => [row.MatInCode, row.Quantity])
  expect(asked).toEqual(needed)
  // What is needed is a whole number for each piece. A task for 40 pieces that takes 4 bolts each
  // needs 160, and 160 % 40 is 0.
  expect(needed.every(([, quantity]: [string, number]) => quantity % TaskQuantity === 0)).toBe(true)
  ask('/SCPickApprise/Insert', await formOf('SCPickAppriseCreate', { id }))
  // After the request the task leaves the first tab and stands once in the second, with its
  // quantity unchanged.
  expect(open().filter(row => row.PRCTaskCode === PRCTaskCode)).toEqual([])
  expect(open('02').filter(row => row.PRCTaskCode === PRCTaskCode)).toMatchObject([{ TaskQuantity }])

  const { map }: Row = await formOf('SCPRCOrderCreate')
  const check = (OrderQuantity: string) => {
    // The rest of the form is reused; product and quantity alone differ. The order has no lines,
    // so no SubTable is sent.
    expect(ask('/SCPRCOrder/Insert', { map: { ...map, MatInCode: 'M061', OrderQuantity } }).message).toBe('')
    const [{ PRCOrderID }] = shown(ask, 'SCPRCOrder')
    return ask('/SCPRCOrder/CompletelyCheck', { PRCOrderID }).message
  }
  // The same product passes with 1 piece and falls short with 9999, and the message has to give a
  // number.
  expect([check('1'), check('9999')]).toEqual(['', expect.stringMatching(/缺\d+/)])
})

test('an output of two assembly tasks counts for both, and what was scrapped is no good', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const open = () => shown(ask, 'SCSimplifyOutReferTask')
  const { rows, draft } = citing('SCSimplifyOutReferTask', ask)
  const tasks = pairsOf(rows).find(pair => draft(pair).message === '')!
  // An assembly task is cited by its own ID three times, and both go into one form.
  const sent = await formOf('SCSimplifyOutCreate', { id: tasks.map(({ SimplifyMainID: id }) => [id, id, id].join()) })
  // The form proposes the sum of the two tasks as accepted; it may come as text, hence Number.
  const all = Number(sent.map.AcceptQuantity)
  // Adds up what both tasks count as delivered, since the split between them isn't what is tested.
  const good = () =>
    tasks
      .map(({ SimplifyMainID: id }) => ask('/SCSimplifyTask/getOne', { id }).data.MainTable[0].EDeliveryDeliveryQuantity)
      .reduce((sum, part) => sum + part, 0)
  const before = good()
  expect(ask('/SCSimplifyOut/Insert', { ...sent, map: { ...sent.map, VerifyScrapQuantity: '2' } }).message).toBe('')
  // The second task is the telling one: it is gone from the offer only if the output was spread
  // beyond the first.
  expect(open()).not.toContainEqual(expect.objectContaining({ SimplifyCode: tasks[1].SimplifyCode }))
  const [output] = shown(ask, 'SCSimplifyOut')
  // Of 30 accepted with 2 scrapped, 28 are good. The company works out that number; the test typed
  // the scrap alone.
  expect(output).toMatchObject({ AcceptQuantity: all, VerifyDeliveryQuantity: all - 2, VerifyScrapQuantity: 2 })
  expect(ask('/SCSimplifyOut/Check', { SimplifyOutMainID: output.SimplifyOutMainID }).message).toBe('')
  // The tasks are compared after the output was submitted, as a difference, because they may have
  // had deliveries before.
  expect(good() - before).toBe(all - 2)
})

test('every form that is filled in by hand can be saved', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  // Goods as the material picker of the app would return them, for forms that can't be saved
  // without lines.
  const { rows } = ask('/admin/getMaterial_Cg_JudgeReturn', { MatInCode: ['M001'] })
  for (const [name, screen] of Object.entries(screens)) {
    if (screen.screen !== 'create') continue
    // A form gets goods if its lines send a material or its property. Forms with lines of another
    // kind, or with none, are left to what `fill` enters.
    const ofGoods = screen.lines?.sends.some(member => ['MatInCode', 'MaterialPropertyCode'].includes(member))
    const sent = await formOf(name, {}, ...(ofGoods ? rows : []))
    expect([name, ask(pathOf(screen.doc, 'Insert'), sent).message]).toEqual([name, ''])
  }
})

test('every draft keeps what is typed into it, is submitted and recalled, and the stock is as before', async () => {
  const ask = as(boss)
  const formOf = await formsOf(ask.company)
  const { filter } = screens.KFInventory as Source
  // One total over the whole stock, which would move if any submission below weren't fully undone.
  const stock = () => ask('/KFInventory/getList', { ...unset(filter), page: 1 }).numberTotal
  const before = stock()
  for (const [name, screen] of Object.entries(screens)) {
    // Screens without a document look up '' and find nothing, so they are passed over below.
    const list = screens[screen.doc?.name ?? '']
    if (screen.screen !== 'update' || list?.screen !== 'list') continue
    const { doc } = screen
    const act = (action: string, params: Row) => ask(pathOf(doc, action), params).message
    // The ids are collected before the loop changes anything, and each document is taken once
    // however many rows it has.
    for (const id of new Set<number>(shown(ask, doc.name).map(row => row[keyOf(doc)]))) {
      const key = { [doc.actedOnBy ?? keyOf(doc)]: id }
      const read = (): Record<string, Row[]> => ask(pathOf(doc, 'getOne'), { [doc.loadedBy ?? 'id']: id }).data

      // Half of each number is left, so that nothing adds up; but what has arrived is sorted whole.
      const halved = (record: Row = {}, card: Card = []) => {
        // Takes the numbers that the card lets people enter and that the record really has.
        const numbers = controlsOf(card).filter(({ kind, name }) => kind === 'number' && name in record)
        // '200.0000' becomes 100. Empty, zero and unreadable values count as 1 and become 0.5, so
        // there is a new number to look for in any case.
        return Object.fromEntries(numbers.map(({ name }) => [name, (Number(record[name]) || 1) / 2]))
      }
      // Those that were made of others are made by hand once they are changed.
      const names = Object.entries(read().MainTable[0]).filter(([member]) => /(?<!GenerationType)(Code|Name)$/.test(member))
      const sent: Row = await formOf(name, { id })
      // Forms without a SubTable get an empty list, which leaves `line` undefined; no SubTable is
      // sent for them below.
      const [line, ...lines]: Row[] = JSON.parse(sent.SubTable ?? '{"data":[]}').data
      const typed = name === 'CGInspectUpdate' ? {} : halved(line, screen.lines?.card)
      const header = halved(sent.map, Object.values(screen.header))
      // The first line alone is changed; the others go back as they came.
      const SubTable = line && JSON.stringify({ title: '', data: [{ ...line, ...typed }, ...lines] })
      const changed = { ...sent, map: { ...sent.map, ...header }, SubTable }
      // The three requests run in this order. Check needs the update to have been accepted, and
      // Abandon needs the Check.
      const said = [act('Update', changed), act('Check', key), act('Abandon', key)]
      expect([name, id, ...said]).toEqual([name, id, '', '', ''])
      const now = read()
      // Codes and names must have come through the round unharmed. Names that have to do with
      // GenerationType are left out, since changing a document alters them.
      expect([name, id, now.MainTable[0]]).toMatchObject([name, id, { ...Object.fromEntries(names), ...header }])
      expect([name, id, now.SubTable[0] ?? {}]).toMatchObject([name, id, typed])
    }
  }
  // Compared once at the end, after each draft has been submitted and recalled.
  expect(stock()).toBe(before)
})

test('a payment without bills is asked for as its header says, and never less than nothing', async () => {
  const ask = as(boss)
  const { map, SubTable }: Row = await (await formsOf(ask.company))('CGPayingApplyCreate')
  // The lines stay as the empty form sent them; the amount is in the header alone.
  const pay = (ApplyMoney: string) => ask('/CGPayingApply/Insert', { map: { ...map, ApplyMoney }, SubTable }).message
  expect([pay('-5'), pay('1234.56')]).toEqual(['金额不能是负数：-5', ''])
  const [{ ApplyMainID: id }] = shown(ask, 'CGPayingApply')
  const { MainTable, SubTable: lines } = ask('/CGPayingApply/getOne', { id }).data
  // The company gives the payment one line that carries the whole amount, so header and lines
  // agree.
  expect([MainTable, lines]).toMatchObject([[{ ApplyMoney: 1234.56 }], [{ ApplyMoney: 1234.56 }]])
})

test('a fault in the past of a document stops the company, and names the document', () => {
  const { XSQuote } = types
  // `types` is shared by the whole module, so the entry is put back even if the expectation below
  // fails.
  onTestFinished(() => void (types.XSQuote = XSQuote))
  // The rest of the type stays as it is; the fault lies in its past alone, which is written while
  // the company is being created.
  types.XSQuote = { ...XSQuote, past: ({ tables }) => tables.NoTable.pop() }
  expect(() => createCompany(screens)).toThrow("The past of XSQuote can't be written")
})

test('everybody finds the menus of their job, with a count at every entry', () => {
  // Everybody signs in to this one company, so their sessions stand side by side on the same
  // phone.
  const { company } = as(demo)
  for (const { login, modules, person } of accounts) {
    const ask = as(person.PersonCode, company)
    const counts = new Map(ask('/getMobileMenuRemind').data.map((row: Row) => [row.MenuEntranceID, row.RemindNumber]))
    const tiles: string[] = ask('/getMenu').data.map((row: Row) => row.MenuModuleID)
    // Compared in order too: the tiles have to come as the account lists its modules.
    expect([login, tiles]).toEqual([login, modules])
    for (const MenuModuleID of tiles) {
      const entries: Row[] = ask('/getMenuList', { MenuModuleID }).data.flatMap((group: Row) => group.subData)
      // Keeps the entries that lead to no screen or have no count. Comparing with an empty array
      // makes a failure print the entries themselves.
      expect(entries.filter(({ MenuEntranceID, ScreenName }) => !screens[ScreenName] || !counts.has(MenuEntranceID))).toEqual([])
    }
  }
})

test('a filter leaves what fits it', () => {
  const ask = as(demo)
  const find = (filter: Row) => shown(ask, 'XSSellOrder', '04', filter)
  const [first] = find({})
  const { BaccCode, BillDate, OrderCode } = first
  // The first four characters are cut off, so this passes only if a part of the code is enough to
  // find it.
  expect(find({ OrderCode: OrderCode.slice(4) })).toEqual([first])
  expect(find({ BaccCode }).every(row => row.BaccCode === BaccCode)).toBe(true)
  expect(find({ billDateStart: BillDate, billDateEnd: BillDate }).every(row => row.BillDate === BillDate)).toBe(true)
  expect(find({ billDateStart: '2999-01-01' })).toEqual([])
})

test('every filter finds what its list shows, typed or picked', () => {
  const ask = as(boss)
  const lost: string[] = []
  for (const [name, screen] of Object.entries(screens)) {
    if (!('filter' in screen)) continue
    const { doc, filter, heading, card } = screen
    const find = (asked: Row) => rowsOf(ask, listPathOf(name, screen), asked)
    const { tabs = [''], status = doc?.stem } = screen as Partial<List>
    // Collects the rows of all tabs, each with the request that found it. The first tab is '01',
    // the second '02'; a screen without tabs is asked once.
    const rows = tabs.flatMap((_, index) => {
      const asked = { ...unset(filter), [status + 'StatusCode']: `0${index + 1}` }
      return find(asked).map(row => ({ row, asked }))
    })
    // Merges the heading and the cards into one table from label to member, to learn which member
    // a label shows.
    const shown: Row = Object.assign({}, heading, ...card)
    for (const [label, { kind, name: own, code = own, typed = kind === 'text' }] of Object.entries(filter)) {
      // A filter may ask by one member while the list shows another under the same label. Where
      // the label isn't shown, or is shown by something other than a plain member, the filter's
      // own name is used.
      const member = typeof shown[label] === 'string' ? shown[label] : own
      // Needs a row that has a value there; a filter of dates takes the first row.
      const first = rows.find(({ row }) => kind === 'dates' || row[member])
      // Balances are of no day.
      const { [member]: value, BillDate: day = '2026-01-31' } = first?.row ?? {}
      const known = reference(member)
      // People pick such a value by its name but the request needs the code, so the name has to be
      // translated back first.
      const isPicked = !typed && known?.part === 'Name'
      // Several codes may have the same name. All are tried, and it is enough if one of them finds
      // the row.
      const picks = isPicked ? known.rows.flatMap(it => (it[known.name] === value ? it[known.code] : [])) : [value]
      // A range from a day to the same day has to find what is of that day, so both ends count as
      // part of it.
      const asks = kind === 'dates' ? [{ [own + 'Start']: day, [own + 'End']: day }] : picks.map(pick => ({ [code]: pick }))
      // The row's own request goes first, so that it is looked for under the tab where it was
      // seen.
      const found = asks.flatMap(asked => find({ ...first?.asked, ...asked })).map(row => JSON.stringify(row))
      // Rows are compared as text, because each request returns new objects. If no row has a value
      // for the filter there is nothing to find, and that is reported as lost too.
      if (!found.includes(JSON.stringify(first?.row))) lost.push(`${name} ${label} ${value}`)
    }
  }
  expect(lost).toEqual([])
})

test('keeps what a form saves, with the names of its codes, and refuses what is incomplete', () => {
  const ask = as(demo)
  // Numbers are sent as text with fixed decimals, as in '200.0000', and have to come back as the
  // numbers 200 and 170.
  const line = { MatInCode: 'M001', Quantity: '200.0000', InTaxPrice: '0.8500', InTaxMoney: '170.00' }
  const order = saved('XSSellOrderCreate', terms, [line])

  // A blank counts as not filled in.
  expect(ask('/XSSellOrder/Insert', { ...order, map: { ...order.map, BaccCode: ' ' } }).message).toBe('请填写客户')
  // An absent member is another matter than an empty one: `saved` sends Email as '', which is
  // accepted further down.
  expect(ask('/XSSellOrder/Insert', { ...order, map: { ...order.map, Email: undefined } }).message).toBe('map 缺少字段：Email')
  expect(ask('/XSSellOrder/Insert', { ...order, map: { ...order.map, DeptCode: '销售一部' } }).message).toContain('编码不存在')
  expect(ask('/XSSellOrder/Insert', saved('XSSellOrderCreate', terms, [{ ...line, InTaxPrice: '13元' }])).message).toBe(
    '第1条InTaxPrice不是数字：13元',
  )
  expect(ask('/XSSellOrder/Insert', { ...order, map: { ...order.map, BillDate: {} } }).message).toContain('BillDate')
  expect(ask('/XSSellOrder/Insert', { ...order, SubTable: '{"title":"","data":[null]}' }).message).toContain('SubTable')
  // Arrays nested twenty thousand deep. The company has to answer with a message about `id`, where
  // a recursive walk over the value could exhaust the stack.
  const nested = JSON.parse('['.repeat(20_000) + ']'.repeat(20_000))
  expect(ask('/XSDelivery/OrderCreate', { id: nested }).message).toContain('id')
  // The unspoilt order is saved last, which shows that each refusal above was due to the one value
  // that was changed.
  expect(ask('/XSSellOrder/Insert', order).code).toBe(200)

  // The refused attempts must have left no rows, or the new order wouldn't be the one found here
  // with these values.
  const [row] = shown(ask, 'XSSellOrder')
  expect(row).toMatchObject({
    BaccName: '华东精密机械有限公司',
    PersonName: '周明',
    OrderMoney: 170,
    Checker: '',
    MakeDate: day(),
  })
  expect(ask('/XSSellOrder/getOne', { id: row.OrderMainID }).data.SubTable).toMatchObject([
    { MaterialName: '六角螺栓', Quantity: 200 },
  ])

  const { OrderMainID, OrderCode } = row
  // The line names its OrderSubID, so it refers to a line of the order and isn't simply a new one.
  const changed = saved('XSSellOrderUpdate', { ...terms, OrderMainID, BaccCode: 'K002' }, [
    { ...line, InTaxMoney: '340.00', OrderSubID: 1 },
  ])
  const header = () => ask('/XSSellOrder/getOne', { id: OrderMainID }).data.MainTable[0]
  const emptied = saved('XSSellOrderUpdate', { ...terms, OrderMainID }, [])
  // A draft may be saved without lines; it is the submission that is refused. The next update
  // brings the line back.
  expect(ask('/XSSellOrder/Update', emptied).code).toBe(200)
  expect(ask('/XSSellOrder/Check', { OrderMainID }).message).toBe('单据没有明细，不能提交')
  expect(ask('/XSSellOrder/Update', changed).code).toBe(200)
  // The code given at the first save survives the updates, while the customer's name and the total
  // follow from what was sent last: 340 from the single line.
  expect(header()).toMatchObject({ OrderCode, BaccName: '北方供应链股份有限公司', OrderMoney: 340 })
  ask('/XSSellOrder/Check', { OrderMainID })
  expect(ask('/XSSellOrder/Update', changed).message).toContain('已提交')
})

test('a cited line has less left until the document is deleted', () => {
  const ask = as(demo)
  const open = () => shown(ask, 'XSDeliveryReferOrder')
  const [before] = open()
  const same = (row: Row) => row.OrderMainID === before.OrderMainID && row.OrderSubID === before.OrderSubID
  const { draft } = citing('XSDeliveryReferOrder', ask)
  const { MainTable, SubTable } = draft([before]).data
  const [line] = SubTable
  // The draft proposes all that the order line has left, and takes its unit along.
  expect(line).toMatchObject({ ReferQuantity: before.MayReferQuantity, PSUnitName: before.UnitName })

  // `terms` is spread after the drafted header and wins over it.
  const save = (Quantity: number) =>
    ask('/XSDelivery/Insert', saved('XSDeliveryCreate', { ...MainTable[0], ...terms }, [{ ...line, Quantity }]))
  // Tries the limit from both sides: one more than is left, less than nothing, and then just what
  // is left.
  expect(save(line.ReferQuantity + 1).message).toContain('超出')
  expect(save(-1).message).toBe('第1条数量不能是负数：-1')
  expect(save(line.ReferQuantity).code).toBe(200)
  expect(open().some(same)).toBe(false)
  expect(draft([before]).message).toContain('已被引用')
  // The order itself is now held too, for as long as the delivery exists, even as a draft.
  expect(ask('/XSSellOrder/Abandon', { OrderMainID: before.OrderMainID }).message).toContain('已被引用')

  const [notice] = shown(ask, 'XSDelivery')
  expect(ask('/XSDelivery/Delete', { DeliveryMainID: notice.DeliveryMainID }).code).toBe(200)
  // The whole row is compared, so not just the quantity but everything else about the line has to
  // be as it was.
  expect(open().find(same)).toEqual(before)
})

test('whatever is offered for a return can be returned, from one customer at a time', () => {
  const ask = as(demo)
  const open = () => shown(ask, 'XSRejectReferDelivery')
  const { draft } = citing('XSRejectReferDelivery', ask)

  expect(draft(open()).message).toBe('请选择同一客户的单据')
  // Asks for the offer again after each save and ends when it is empty. That depends on each
  // return using up its row completely, which is why the full quantity is sent.
  for (let [row] = open(); row; [row] = open()) {
    const { MainTable, SubTable } = draft([row]).data
    const lines = SubTable.map((line: Row) => ({ ...line, Quantity: line.ReferQuantity }))
    expect(ask('/XSReject/Insert', saved('XSRejectCiteCreate', MainTable[0], lines)).message).toBe('')
  }
})

test('only drafts are changed and deleted, and a submitted one can be recalled', () => {
  const ask = as(demo)
  const [{ QuoteMainID }] = shown(ask, 'XSQuote')
  const header = () => ask('/XSQuote/getOne', { id: QuoteMainID }).data.MainTable[0]
  const act = (action: string) => ask(`/XSQuote/${action}`, { QuoteMainID }).code

  // A draft can't be recalled, can be submitted once, and can't be deleted after that. The four
  // requests run in this order on the same quote.
  expect([act('Abandon'), act('Check'), act('Check'), act('Delete')]).toEqual([400, 200, 400, 400])
  expect(header()).toMatchObject({ Checker: demo, CheckerName: '周明', QuoteStatusCode: '02' })
  // The recall clears the checker and makes the quote a draft again, which is why it can now be
  // deleted, though not twice.
  expect([act('Abandon'), header().Checker, act('Delete'), act('Delete')]).toEqual([200, '', 200, 400])
})

test('lines are closed while their order is open, each once', () => {
  const ask = as(demo)
  const close = (code: string) => {
    const [{ OrderMainID }] = shown(ask, 'XSSellOrder', code)
    // The same line is closed twice, so the second answer shows whether the first took effect.
    return [1, 2].map(() => ask('/XSSellOrder/Close', { OrderMainID, RequisiteSubID: 1 }).message)
  }
  const refused = (state: string) => Array(2).fill(`单据${state}，不能关闭货品行`)
  // Of the four states, just '03' lets a line be closed; the others refuse both attempts with the
  // name of the state.
  expect(['01', '02', '03', '04'].map(close)).toEqual([
    refused('待提交'),
    refused('审批中'),
    ['', '货品行已关闭'],
    refused('已完成'),
  ])
})

test('a submitted order goes to the approver, who sends it on or back, and can think again', () => {
  const maker = as(demo)
  // Shares the maker's company; with one of his own the approver would never see the order.
  const approver = as(boss, maker.company)
  const [{ OrderMainID, OrderCode }] = shown(maker, 'XSSellOrder')
  const order = () => maker('/XSSellOrder/getOne', { id: OrderMainID }).data.MainTable[0]
  // Filtered by the order's code, so the length is 1 if the order stands under that tab and 0 if
  // not.
  const found = (code: string) => shown(approver, 'PHSellOrder', code, { OrderCode }).length
  const decide = (IsPass: 0 | 1) => {
    // Read anew for each decision, since the step changes whenever the order moves.
    const { NodeID, StepID } = approver('/PHSellOrder/getOne', { id: OrderMainID }).data.MainTable[0]
    return approver('/PHSellOrder/approval', { ApproveText: '', OrderMainID, NodeID, StepID, IsPass }).code
  }

  maker('/XSSellOrder/Check', { OrderMainID })
  expect([found('01'), order().OrderStatusCode]).toEqual([1, '02'])
  expect(maker('/PHSellOrder/getOne', { id: OrderMainID }).code).toBe(400)

  // Sent back, the order is a draft without a checker for its maker, and stands under the
  // approver's tab '04'.
  expect([decide(0), found('04'), order().OrderStatusCode, order().Checker]).toEqual([200, 1, '01', ''])
  // The approver's recall undoes his decision on both sides: the order waits again and counts as
  // submitted.
  expect([approver('/PHSellOrder/recall', { OrderMainID }).code, found('01'), order().OrderStatusCode]).toEqual([200, 1, '02'])
  // Passed orders stand under '03'. The second decision is refused, because the order no longer
  // waits for one.
  expect([decide(1), found('03'), order().OrderStatusCode, decide(1)]).toEqual([200, 1, '03', 400])
  expect(maker('/XSSellOrder/Abandon', { OrderMainID }).code).toBe(400)
})

/** The first documents that wait for the approver, with their tables. */
function waiting(name: string, ask = as(boss)): Record<string, Row[]>[] {
  const { doc } = listOf(name)
  // The lists name the key after the document's stem, while it is opened by `id`.
  return shown(ask, name).map(row => ask(`/${name}/getOne`, { id: row[doc.stem + 'MainID'] }).data)
}

test('an approver finds documents of every type, and a name on each of their cards', () => {
  const ask = as(boss)
  for (const [name, screen] of Object.entries(screens)) {
    if (screen.screen !== 'approval') continue
    const documents = waiting(screen.doc.name, ask)
    // A section that is a string or an array has no cards with headings, and is passed over.
    const cards = Object.values(screen.sections).flatMap(section => {
      if (typeof section === 'string' || Array.isArray(section)) return []
      const { table = 'SubTable', heading = 'MaterialName' } = section
      // The heading is a member of the row, or a function that may also look at the other tables
      // of the document.
      return documents.flatMap(data => data[table].map(row => (typeof heading === 'string' ? row[heading] : heading(row, data))))
    })
    // The number of documents is checked as well, because without documents the list of nameless
    // cards would be empty anyway.
    expect([name, documents.length > 0, cards.filter(card => !card)]).toEqual([name, true, []])
    expect([name, documents.filter(({ MainTable }) => !MainTable[0].CheckerName)]).toEqual([name, []])
  }
})

const claimed = {
  SubsidyTable: 'SubsidyMoney',
  ExpenseTable: 'ExpenseMoney',
  JourneyTable: 'JourneyMoney',
  PurchaseTable: 'PurchaseMoney',
}
// Each object after the money's name is one way to add it up, and each must give the header's
// total by itself. Tables within one object are added together, as the four of a claim are.
test.each<[string, string, ...Record<string, string>[]]>([
  ['PHSellOrder', 'OrderMoney', { SubTable: 'InTaxMoney' }],
  ['PHPayingApply', 'ApplyMoney', { SubTable: 'ApplyMoney' }, { DetailTable: 'InTaxMoney' }],
  ['PHBuyContract', 'ContractMoney', { SubTable: 'InTaxMoney' }, { PlanTable: 'PlanMoney' }],
  ['PHReimburseApply', 'ClaimingMoney', claimed],
  ['PHRepayApply', 'RepayMoney', { SubTable: 'RepayMoney' }],
  ['PHParity', 'ParityMoney', { SubTable: 'InTaxMoney' }],
])('the money of %s is that of its parts', (name, money, ...ways) => {
  for (const data of waiting(name)) {
    for (const parts of ways) {
      const all = Object.entries(parts).flatMap(([table, member]) => data[table].map(row => row[member]))
      expect(all.reduce((sum, part) => sum + part, 0)).toBeCloseTo(data.MainTable[0][money])
      // Without this, a document with no parts and no money would pass, as 0 equals 0.
      expect(all.length).toBeGreaterThan(0)
    }
  }
})

test('a comparison chooses the lowest offer', () => {
  for (const { SubTable, ParitySourceTable } of waiting('PHParity')) {
    for (const { InquirySubID, BaccName, InTaxPrice } of SubTable) {
      // Offers are compared within one line of the inquiry, as each line may go to another
      // supplier.
      const offers = ParitySourceTable.filter(offer => offer.InquirySubID === InquirySubID)
      // `filter` has made a new array, so sorting it leaves the document's table in its order.
      const lowest = offers.sort((one, other) => one.InTaxPrice - other.InTaxPrice)[0]
      expect(lowest).toMatchObject({ BaccName, InTaxPrice })
    }
  }
})

test('what is received lies where it was put, and is gone when it is issued', () => {
  const ask = as(boss)
  const goods = { MatInCode: 'M052', UnitCode: 'U01' }
  // Shows just batch 'B1', so the goods that other tests' data or other batches add don't disturb
  // the comparison.
  const lies = (): Row[] =>
    ask('/admin/getAppriseWareHouses_Help', goods).rows.filter(({ ProductNumber }: Row) => ProductNumber === 'B1')
  const voucher = { ...terms, BaccCode: 'G007', PurchaseTypeCode: '01', OperationTypeCode: '11', CountermanCode: demo }
  // Saves a voucher and submits it. The save has to succeed; the message of the submission is
  // returned, because that is where the stock is checked.
  const move = (name: string, WareHouseCode: string, quantity: Row) => {
    // `quantity` comes last and can also empty the batch and the location.
    const line = { ...goods, ProductNumber: 'B1', LocationCode: '01-A1', ...quantity }
    expect(ask(`/${name}/Insert`, saved(name + 'Create', { ...voucher, WareHouseCode }, [line])).message).toBe('')
    // Takes the newest draft. One that was refused at submission stays behind as a draft, so the
    // order of the list matters here.
    const [{ InOutMainID }] = shown(ask, name)
    return ask(`/${name}/Check`, { InOutMainID }).message
  }

  expect(move('KFStockIn', '01', { InQuantity: 5 })).toBe('')
  expect(lies()).toMatchObject([{ WareHouseName: '成品仓', LocationName: 'A区1层', NowQuantity: 5 }])
  expect(ask('/admin/getProductNumber_Help', { ...goods, page: 1 }).rows).toContainEqual(
    expect.objectContaining({ ProductNumber: 'B1', NowQuantity: 5 }),
  )
  // What came of no batch at all doesn't leave as this one when it is recalled.
  expect(move('KFStockIn', '01', { InQuantity: 5, ProductNumber: '', LocationCode: '' })).toBe('')
  // Under '02' stands what was submitted; the newest of these is the receipt without a batch.
  const [{ InOutMainID }] = shown(ask, 'KFStockIn', '02')
  expect([ask('/KFStockIn/Abandon', { InOutMainID }).message, lies()]).toMatchObject(['', [{ NowQuantity: 5 }]])
  // Five are there, so six are refused and must leave the five in place for the next line.
  expect(move('KFPickingOut', '01', { OutQuantity: 6 })).toContain('库存不足')
  expect(move('KFPickingOut', '01', { OutQuantity: 5 })).toBe('')
  expect(lies()).toEqual([])
})

test('an order is finished by the last of its goods, unless their receipt is recalled', () => {
  const ask = as(boss)
  const { rows: open, draft } = citing('KFStockInReferOrder', ask)
  // One that nothing has come of yet.
  const isWhole = ({ OrderMainID: id }: Row) =>
    ask('/CGBuyOrder/getOne', { id }).data.SubTable.every(({ OrderSubID, Quantity }: Row) =>
      open.some(row => row.OrderMainID === id && row.OrderSubID === OrderSubID && row.MayReferQuantity === Quantity),
    )
  // Wants an order with every line on offer in its full quantity, so that one receipt can complete
  // it.
  const { OrderMainID } = open.find(isWhole)!
  const { MainTable, SubTable } = draft(open.filter(row => row.OrderMainID === OrderMainID)).data
  // Receives all that is left of each line; the drafted InQuantity serves where no ReferQuantity
  // is given.
  const lines = SubTable.map((line: Row) => ({ ...line, InQuantity: line.ReferQuantity ?? line.InQuantity }))
  // The drafted header wins over `terms`, and the warehouse wins over both.
  const header = { ...terms, PurchaseTypeCode: '01', ...MainTable[0], WareHouseCode: '01' }
  expect(ask('/KFStockIn/Insert', saved('KFStockInCiteCreate', header, lines)).message).toBe('')

  const [{ InOutMainID }] = shown(ask, 'KFStockIn')
  const state = () => ask('/CGBuyOrder/getOne', { id: OrderMainID }).data.MainTable[0].OrderStatusName
  // Runs Check and then Abandon on the same receipt and notes the order's state after each:
  // finished by the first, waiting for goods again after the second.
  const states = ['Check', 'Abandon'].map(action => {
    expect(ask('/KFStockIn/' + action, { InOutMainID }).message).toBe('')
    return state()
  })
  expect(states).toEqual(['已完成', '待收货'])
})

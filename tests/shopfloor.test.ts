/*
 * Drives the screens for shop floor tasks and stock vouchers and checks what they send when saved.
 * A table of documents pairs what the server hands out with what must travel back; loaded turns an
 * entry into a server answer, and sent takes the one saved request apart. The create, update and
 * refusal tests all run on that table. Answers and stored drafts have to be in place before a
 * screen is opened, and a test waits for the lines to show before it saves.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { names } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import { baseStorage } from '../src/platform/store'
import { answer, asked, button, element, open, said, take, texts, today, type } from './app'

/**
 * A table travels as JSON text with its rows under data, so it has to be parsed before its lines
 * can be compared.
 */
const dataOf = (table: string) => JSON.parse(table).data
const found = (MainTable: Row[], SubTable: Row[], more: Row = {}) => ({ code: 200, data: { MainTable, SubTable, ...more } })

/** Each member tells by its value which record it is from. */
const from = (record: string, members: string): Row => Object.fromEntries(names(members).map(name => [name, `${record}.${name}`]))

/**
 * The words in header and line become marked values such as header.Remark, which must come back
 * unchanged. The other members cover what is converted, left behind or replaced on the way.
 */
interface Travels {
  key: string
  lineKey: string
  /** What the header sends, as it is loaded. */
  header: string
  /** What else it sends. */
  also?: Row
  /** What a line sends as it is loaded, what else it holds, and what travels of that. */
  line: string
  /**
   * Laid over the marked values on loading. What is held but not named in sends must not travel,
   * because lines are compared whole.
   */
  holds: Row
  sends: Row
  /** How a new one differs from its draft. */
  fresh?: { header?: Row; line?: Row }
  /** What a changed one has in place of its own. */
  dated?: Row
}

/**
 * Header members that SCTaskIndivid and SCTaskOutput have in common; a member added here is
 * expected in the requests of both.
 */
const work = `DeptCode PersonCode ProductLineCode PartyEntryCode ProductTeamCode PRCTaskID PRCTaskCode TaskTypeCode RoutingID
  MatInCode BatchNumber UnitCode UnitBaseRate TaskQuantity Remark`
const process = `TaskAssignMainID TaskAssignSubID SequenceID ProductLineCode PartyEntryCode ROSTaskID RoutingID WorkCenterCode
  CapacityCode ResourceCode ProcessCode ProcessName WIPCode MeasureUnitCode DeliveryDate HandoverCode PersonCode RemarkSub`
/**
 * Loaded as true, sent as 1 or 0. SCTaskIndivid passes on just IsQualityVerify, so its test would
 * fail if IsRepareBucket travelled too.
 */
const switches = { IsQualityVerify: true, IsRepareBucket: true }
/**
 * Serves KFDeliveryIn and KFPickingBack alike. Quantities go out as text with fixed decimals: 1.5
 * becomes 1.5000, and an empty VisualUnitQuantity becomes .00 with no leading zero. IsBatchManage
 * and IsGuaranteePeriod are loaded and must stay behind. As dated is not given, a changed voucher
 * has to keep the BillDate it was loaded with.
 */
const voucher: Travels = {
  key: 'InOutMainID',
  lineKey: 'InOutSubID',
  header: `BillDate InOutCode GenerationTypeNumber DeptCode PersonCode CountermanCode WareHouseCode OperationTypeCode ProjectCode
    ReferBillCode Remark`,
  line: `MatInCode UnitCode UnitBaseRate RemarkSub VisualUnitBaseRate LocationCode ProductNumber ProductDate InvalidityDate
    IngoingMainID IngoingSubID IngoingCode VisualUnitCode ApplyDeptCode ApplyPersonCode ProjectCode`,
  holds: {
    ...{ InQuantity: 1.5, VisualUnitQuantity: '', IsExistVisualUnit: true, IsReferCreate: false },
    ...{ IsBatchManage: 1, IsGuaranteePeriod: 1 },
  },
  sends: {
    ...{ InQuantity: '1.5000', VisualUnitQuantity: '.00', IsExistVisualUnit: '1', IsReferCreate: '0' },
  },
}
/**
 * The key starts both paths and screen names: SCTaskOutput gives /SCTaskOutput/Insert and
 * SCTaskOutputUpdate. Hours are worked out anew: SCTaskIndivid loads a WorkDuration of 7, but 3
 * pieces at 0.1 must send 0.3, so the 0.30000000000000004 of floating point has to be rounded.
 * Switches that are on in the draft go out as 0 from a new task, but as 1 from a changed one.
 */
const documents: Record<string, Travels> = {
  SCTaskIndivid: {
    key: 'TaskIndividMainID',
    lineKey: 'TaskIndividSubID',
    header: 'TaskIndividCode BillDate ' + work,
    line: process,
    holds: { ...switches, IndividQuantity: '3', ProcessDuration: 0.1, WorkDuration: 7 },
    sends: { IndividQuantity: '3', WorkDuration: '0.3', IsQualityVerify: 1 },
    fresh: { line: { IsQualityVerify: 0 } },
    dated: { BillDate: today },
  },
  SCTaskOutput: {
    key: 'TaskOutputMainID',
    lineKey: 'TaskOutputSubID',
    header: 'TaskOutputCode BillDate ' + work,
    line: process + ' TaskIndividMainID TaskIndividSubID',
    holds: { ...switches, IndividQuantity: '3.5', VerifyDeliveryQuantity: 2, VerifyScrapQuantity: '4' },
    sends: {
      ...{ IndividQuantity: '3.5', DeliveryQuantity: '', VerifyDeliveryQuantity: '2', VerifyScrapQuantity: '4' },
      ...{ IsQualityVerify: 1, IsRepareBucket: 1 },
    },
    fresh: { line: { IsQualityVerify: 0, IsRepareBucket: 0 } },
    dated: { BillDate: today },
  },
  SCTaskVerify: {
    key: 'TaskVerifyID',
    lineKey: 'TaskVerifyResultID',
    header: `TaskVerifyCode BillDate DeptCode PersonCode PRCTaskID TaskTypeCode MatInCode BatchNumber RoutingID SequenceID
      WorkCenterCode CapacityCode ResourceCode ProcessCode ProcessName ProductLineCode PartyEntryCode WIPCode MeasureUnitCode
      DeliveryQuantity VerifyerCode VerifyDate VerifyDeliveryQuantity WorkDuration DeliveryDuration ScrapDuration TaskOutputMainID
      TaskOutputSubID ROSTaskID ROSDeliveryID ROSVerifyID Remark`,
    also: { VerifyScrapQuantity: '2.5' },
    line: 'ScrapVerifyTypeCode ScrapVerifyDescribe RemarkSub',
    holds: { ScrapVerifyQuantity: '2' },
    sends: { ScrapVerifyQuantity: '2' },
    fresh: { header: { VerifyDate: today }, line: { ScrapVerifyQuantity: '0' } },
    dated: { BillDate: today, VerifyDate: today },
  },
  KFDeliveryIn: voucher,
  KFPickingBack: voucher,
  KFPickingApply: {
    key: 'PickingApplyMainID',
    lineKey: 'PickingApplySubID',
    header: 'PickingApplyCode BillDate GenerationTypeNumber DeptCode PersonCode Remark',
    also: { WareHouseCode: 'W1' },
    line: 'MatInCode UnitCode UnitBaseRate RemarkSub LocationCode',
    holds: { WareHouseCode: 'W1', Quantity: 2 },
    sends: { WareHouseCode: 'W1', Quantity: '2.0000', ProductNumber: ' ', ProductDate: ' ', InvalidityDate: ' ' },
    dated: { BillDate: today },
  },
}
/**
 * Later spreads win, so headerHas can replace even the key M1, and lineHas applies to both lines.
 * With lines numbered 3 and 7, a kept number can be told from a fresh 1 or 2.
 */
const loaded = ({ key, lineKey, header, also, line, holds }: Travels, headerHas: Row = {}, lineHas: Row = {}) =>
  found(
    [{ ...from('header', header), ...also, [key]: 'M1', ...headerHas }],
    [3, 7].map(number => ({ ...from('line', line), ...holds, [lineKey]: number, ...lineHas })),
  )
/**
 * Insists on exactly one request: with none the destructuring throws, with a second one again is
 * not empty. So a double save fails as surely as a missing one. Whatever stands beside map and
 * SubTable, such as GradingTable, comes back in others still unparsed.
 */
const sent = (path: string) => {
  const [{ map, SubTable, ...others }, ...again] = asked(path) as [Row, ...Row[]]
  expect(again).toEqual([])
  return { map, lines: dataOf(SubTable), others }
}

// The second and third columns complete the screen name and the path of the draft: KFDeliveryIn
// opens KFDeliveryInCiteCreate and loads /KFDeliveryIn/IngoingCreate.
test.each([
  ['SCTaskIndivid', 'Create', 'AssignCreate'],
  ['SCTaskOutput', 'Create', 'IndividCreate'],
  ['SCTaskVerify', 'Create', 'OutputCreate'],
  ['KFDeliveryIn', 'CiteCreate', 'IngoingCreate'],
  ['KFPickingBack', 'CiteCreate', 'IngoingCreate'],
])('%s made from sources belongs to its maker and sends on what the draft says', async (name, screen, draft) => {
  const it = documents[name]!
  answer({ [`/${name}/${draft}`]: loaded(it) })
  const closed = open(name + screen, { id: ['1,2,2'], code: 1 })
  await expect.poll(() => texts('.SubT').length).toBe(2)
  // Two lines on show are the sign that the draft has arrived; saving must not come before that.
  await button('保存').click()
  await closed
  expect(asked(`/${name}/${draft}`)).toEqual([{ id: ['1,2,2'] }])

  const { map, lines } = sent(`/${name}/Insert`)
  const user = { BillDate: today, DeptCode: 'D1', PersonCode: 'P1' }
  // The order of the spreads matters: user replaces the marked date, department and person of the
  // draft, and fresh comes later still, which sets VerifyDate to today for SCTaskVerify.
  expect(map).toEqual({ ...from('header', it.header), ...it.also, ...user, ...it.fresh?.header, [it.key]: 'M1' })
  // For SCTaskOutput sends gives IsQualityVerify as 1 and fresh then turns it into 0, so fresh has
  // to follow. The key of the header is expected in the lines although they were loaded without
  // it.
  const line = { ...from('line', it.line), ...it.sends, ...it.fresh?.line, [it.key]: 'M1' }
  // Reasons for scrap are numbered by the server.
  const numbers = name === 'SCTaskVerify' ? ['3', '7'] : ['1', '2']
  expect(lines).toEqual(numbers.map(number => ({ ...line, [it.lineKey]: number })))
})

// A draft may hold null where nothing is known yet. The last column says what must be sent
// instead: empty text for an id or a quantity, 0 for a flag.
test.each([
  ['SCTaskOutput', 'Create', 'IndividCreate', { TaskOutputMainID: '', VerifyDeliveryQuantity: '' }],
  ['KFDeliveryIn', 'CiteCreate', 'IngoingCreate', { InOutMainID: '', IsExistVisualUnit: '0' }],
])('lines of a new %s say nothing of what it has not got yet', async (name, screen, draft, lines) => {
  const it = documents[name]!
  // Built from the keys of the expectation, so the lines are null in just the members that are
  // checked.
  const nothing = Object.fromEntries(Object.keys(lines).map(member => [member, null]))
  answer({ [`/${name}/${draft}`]: loaded(it, { [it.key]: null }, nothing) })
  const closed = open(name + screen, { id: ['1,2,2'], code: 1 })
  await expect.poll(() => texts('.SubT').length).toBe(2)
  await button('保存').click()
  await closed
  expect(sent(`/${name}/Insert`).lines).toMatchObject([lines, lines])
})

// Runs over the whole table, so a document added there is covered at once. Nothing is taken from
// the user here, and 3 and 7 must survive where most new documents count from 1.
test.each(Object.entries(documents))('%s that is changed keeps its people and the numbers of its lines', async (name, it) => {
  answer({ [`/${name}/getOne`]: loaded(it) })
  const closed = open(name + 'Update', { id: 'M1' })
  await expect.poll(() => texts('.SubT').length).toBe(2)
  await button('保存').click()
  await closed

  const { map, lines } = sent(`/${name}/Update`)
  // SCTaskVerify expects today in both BillDate and VerifyDate, while the two vouchers expect
  // header.BillDate back.
  expect(map).toEqual({ ...from('header', it.header), ...it.also, ...it.dated, [it.key]: 'M1' })
  const line = { ...from('line', it.line), ...it.sends, [it.key]: 'M1' }
  expect(lines).toEqual(['3', '7'].map(number => ({ ...line, [it.lineKey]: number })))
})

// Several rows leave more than one thing wrong to pin down what is reported first: with
// department, person and warehouse all missing, KFPickingApply asks for the department.
// KFPickingBack lacks its business type too, yet complains of the quantity, so the type is not
// required there. A line is named by its own number, hence 第3条 for the first one, and a process by
// its SequenceID, hence 工序10.
test.each([
  ['SCTaskIndivid', '请填写负责人', { PersonCode: '', PartyEntryCode: '' }, {}],
  ['SCTaskOutput', '请填写生产班次', { PartyEntryCode: '' }, { PersonCode: '' }],
  ['SCTaskOutput', '工序10的生产工未填写', {}, { PersonCode: '', SequenceID: 10 }],
  ['SCTaskVerify', '请填写质检人员', { VerifyerCode: '' }, { ScrapVerifyQuantity: '' }],
  ['SCTaskVerify', '报废信息第3条报废数量未填写', {}, { ScrapVerifyQuantity: '' }],
  ['KFDeliveryIn', '请填写业务类型', { OperationTypeCode: '' }, { InQuantity: 0 }],
  ['KFPickingBack', '第3条货品数量未填写', { OperationTypeCode: '' }, { InQuantity: 0 }],
  ['KFPickingApply', '请填写部门', { DeptCode: '', PersonCode: '' }, { WareHouseCode: '' }],
  ['KFPickingApply', '请填写仓库', {}, { WareHouseCode: '' }],
])('%s that is changed can’t be saved: %s', async (name, message, headerHas, lineHas) => {
  answer({ [`/${name}/getOne`]: loaded(documents[name]!, headerHas, lineHas) })
  // Not awaited, because a refused save leaves the screen open.
  void open(name + 'Update', { id: 'M1' })
  await expect.poll(() => texts('.SubT').length).toBe(2)
  await button('保存').click()
  await said(message)
  // The message alone would not prove that nothing was sent.
  expect(asked(`/${name}/Update`)).toEqual([])
})

/**
 * Keyed by the message that asks for something, so the test can look up how to provide it. A
 * message without an entry makes the call throw.
 */
const steps: Record<string, () => Promise<void>> = {
  async 请填写经办人() {
    element('Counterman').click()
    await page.getByText('孙浩').click()
    await button('完成(1)').click()
  },
  async 请填写仓库() {
    element('WareHouse').click()
    await take('成品仓')
  },
  async 请填写业务类型() {
    element('OperationType').click()
    await take('完工入库')
  },
}
/**
 * Holds both quantity members, so that one line can serve as a draft for KFDeliveryIn and for
 * KFPickingApply.
 */
const line = { MatInCode: 'G1', InQuantity: 1, Quantity: 1 }

// No lines can mean two things: KFDeliveryIn without goods is stopped, while KFPickingBack without
// goods is saved with an empty table. The closing message tells them apart.
test.each([
  ['KFDeliveryIn', '请填写经办人 请填写仓库 请填写业务类型', '请选择货品', [], []],
  ['KFDeliveryIn', '请填写经办人 请填写仓库 请填写业务类型', '创建成功!', [line], [{ MatInCode: 'G1', IsReferCreate: 0 }]],
  ['KFPickingBack', '请填写经办人 请填写仓库', '创建成功!', [], []],
  ['KFPickingApply', '请填写仓库', '创建成功!', [line], [{ MatInCode: 'G1', WareHouseCode: 'W1' }]],
])('%s by hand says %s, and once that is done %s', async (name, asks, end, rows, lines) => {
  answer({
    '/admin/getHelpPersonConditionfilter': { code: 200, rows: [{ PersonCode: 'P2', PersonName: '孙浩' }] },
    '/admin/getAppriseWareHouse_Help': { code: 200, rows: [{ WareHouseCode: 'W1', WareHouseName: '成品仓' }] },
    '/admin/getOperationType_DeliveryIn_Help': { code: 200, rows: [{ OperationTypeCode: '1', OperationTypeName: '完工入库' }] },
  })
  // The storage names follow no single pattern: KFDeliveryIn has DeliveryInlsshuju, but
  // KFPickingApply has Pickinglsshuju.
  const draft = name === 'KFPickingApply' ? 'Pickinglsshuju' : name.slice(2) + 'lsshuju'
  baseStorage.setItem(draft, undefined, { title: '', rows })
  void open(name + 'Create')
  // Each save has to bring up the next message in the list, so the order in which the form checks
  // its fields is tested as well.
  for (const message of names(asks)) {
    await button('保存').click()
    await said(message)
    await steps[message]!()
    // The next round clicks this button at once, so the form must be back first.
    await expect.element(button('保存')).toBeVisible()
  }
  await button('保存').click()
  await said(end)
  expect(asked(`/${name}/Insert`).flatMap(({ SubTable }) => dataOf(SubTable))).toMatchObject(lines)
})

// With ProcessDuration blank there is nothing to multiply the 3 pieces by, so the stored 15 must
// go out, as text.
test('a stored task keeps its hours where nobody knows how long one piece takes', async () => {
  answer({ '/SCTaskIndivid/getOne': loaded(documents.SCTaskIndivid!, {}, { ProcessDuration: '', WorkDuration: 15 }) })
  const closed = open('SCTaskIndividUpdate', { id: 'M1' })
  await expect.poll(() => texts('.SubT').length).toBe(2)
  await button('保存').click()
  await closed
  expect(sent('/SCTaskIndivid/Update').lines).toMatchObject([{ WorkDuration: '15' }, { WorkDuration: '15' }])
})

test.each(['SCTaskIndivid', 'SCTaskOutput'])('%s is done where its first process is', async name => {
  const { data } = loaded(documents[name]!, { WorkCenterName: '装配中心' })
  // Header and lines all name different work centres, so the expected 加工中心 can come from the first
  // line alone.
  data.SubTable.forEach((line, index) => (line.WorkCenterName = ['加工中心', '检测中心'][index]))
  answer({ [`/${name}/getOne`]: { code: 200, data } })
  void open(name + 'Update', { id: 'M1' })
  await expect.poll(() => texts('#WorkCenterName')).toEqual(['加工中心'])
})

// The loaded figures do not add up: 12 delivered less 2.5 scrap is 9.5, yet 11 is stored as good.
// The form must show the stored 11 until the scrap quantity itself is edited, and subtract from
// then on.
test('what is scrap is not good, and products of another grade stay with the inspection', async () => {
  const grading = { GradingID: 1, MaterialName: '法兰', PUUnitCode: '01 ', PUUnitBaseRate: 1, MatInCode: 'G1', Quantity: '2' }
  const { data } = loaded(documents.SCTaskVerify!, { DeliveryQuantity: '12.0000', VerifyDeliveryQuantity: '11' })
  answer({ '/SCTaskVerify/getOne': { code: 200, data: { ...data, GradingTable: [grading] } } })
  const closed = open('SCTaskVerifyUpdate', { id: 'M1' })
  await expect.poll(() => texts('.SubT').length).toBe(2)
  // A function, because the text has to be read afresh after each entry.
  const good = () => texts('.cell').find(text => text.startsWith('正品量'))
  expect(good()).toBe('正品量 11')
  // What reasons are given for is another matter.
  await type('3ScrapVerifyQuantity', '1')
  expect([element('VerifyScrapQuantity').value, good()]).toEqual(['2.5', '正品量 11'])
  // Blank scrap counts as none and leaves 12; 13 out of 12 gives -1, so the result is not held at
  // zero. The 2.5 comes last because the request checked below relies on its 9.5.
  for (const [scrap, left] of [
    ['', '12'],
    ['13', '-1'],
    ['2.5', '9.5'],
  ] as const) {
    await type('VerifyScrapQuantity', scrap)
    await userEvent.tab()
    expect(good()).toBe('正品量 ' + left)
  }
  await type('3ScrapVerifyQuantity', '2')
  await button('保存').click()
  await closed
  const { map, others } = sent('/SCTaskVerify/Update')
  expect(map).toMatchObject({ VerifyDeliveryQuantity: '9.5', VerifyScrapQuantity: '2.5' })
  // PUUnitCode and PUUnitBaseRate are sent as UnitCode and UnitBaseRate, and '01 ' loses its
  // trailing blank. MaterialName must stay behind, as toEqual admits no further members.
  expect(dataOf(others.GradingTable)).toEqual([
    {
      ...{ TaskVerifyID: 'M1', GradingID: '1', MatInCode: 'G1', ProductNumber: ' ', RemarkSub: '' },
      ...{ UnitCode: '01', UnitBaseRate: '1', Quantity: '2' },
    },
  ])
})

test('team tasks that were ticked stay so while one looks at what has been arranged', async () => {
  // The id expected for a ticked row is the main id followed by the sub id twice: sub id 3 of task
  // 5 gives 5,3,3.
  const row = (TaskAssignSubID: number) => ({ TaskAssignMainID: 5, TaskAssignSubID, TaskAssignCode: 'BZ' + TaskAssignSubID })
  answer({
    '/SCTaskIndivid/ReferAssign': { code: 200, rows: [row(1), row(2), row(3)], total: 3, pageCount: 1 },
    '/SCTaskIndivid/ReferAssigns': { code: 200, rows: [{ PersonName: '彭涛' }], total: 1, pageCount: 1 },
  })
  void open('SCTaskIndividReferAssign')
  for (const code of ['BZ1', 'BZ3']) await page.getByRole('checkbox', { name: code }).click()
  await button('已安排').click()
  await expect.element(page.getByText('彭涛')).toBeVisible()
  await button('创建(2)').click()
  await expect.poll(() => asked('/SCTaskIndivid/AssignCreate')).toEqual([{ id: ['5,1,1', '5,3,3'] }])
  const codes = from(
    '',
    'ProductLineCode WorkCenterCode ProductTeamCode MaterialCode MaterialSortCode PRCOrderCode PRCTaskCode BatchNumber',
  )
  // Just the keys of codes are used. A filter that nobody has set goes out as a single blank.
  const unfiltered = Object.fromEntries(Object.keys(codes).map(name => [name, ' ']))
  // One request in all: looking at the other list must not load this one again.
  expect(asked('/SCTaskIndivid/ReferAssign')).toEqual([{ page: 1, ...unfiltered }])
})

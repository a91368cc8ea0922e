/*
 * Runs the forms, detail screens and release list of production documents against scripted
 * replies, and checks the exact requests they send. `told` makes records whose members hold their
 * own names, `holding` wraps a header and its lines as a reply, and `open` shows the screen that
 * loads it. Tests then fill fields found by ID, press a button and read the payload through
 * `asked`. Fields of a line have its position in front, counted from 1, as in '1OutQuantity'.
 * Saving comes first, then computed targets and choices that depend on each other, then the
 * actions on a finished document.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { names } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import { answer, asked, button, element, later, open, said, take, texts, today, turn } from './app'

const value = (id: string) => element(id)?.value
const holding = (header: Row, SubTable: Row[] = []) => ({ code: 200, data: { MainTable: [header], SubTable } })
async function type(id: string, text: string) {
  // The field appears only after the screen has loaded its record, so its presence is awaited
  // before anything is typed.
  await expect.poll(() => element(id)).toBeTruthy()
  await userEvent.fill(element(id), text)
  // Tab leaves the field, so that handlers waiting for a change or blur have run before the result
  // is read.
  await userEvent.tab()
}

/** Every member holds its own name, so that none can stand for another. */
const told = (text: string): Row => Object.fromEntries(names(text).map(name => [name, `<${name}>`]))
const all = (text: string, value: string): Row => Object.fromEntries(names(text).map(name => [name, value]))

// ---- What travels

/** What a draft leaves alone, and a stored document brings along, but for its date. */
const others = { BillDate: '2020-01-01', DeptCode: 'D9', PersonCode: 'P9' }
/**
 * A new document has today's date and its own department and person, even where the draft it
 * starts from says D9 and P9.
 */
const made = { BillDate: today, DeptCode: 'D1', PersonCode: 'P1' }
/**
 * A stored document keeps D9 and P9, but its date becomes today's on saving.
 */
const kept = { ...others, BillDate: today }

/**
 * These lists are exact: the payload is compared as a whole, so a member too many fails the test
 * just as a missing one does.
 */
const order = `PRCOrderID PRCOrderCode GenerationTypeNumber PRCTypeCode CostObjectCode BaccCode MatInCode UnitCode ManufactureDate
  DeliveryDate BOMMainID RoutingID BatchNumber SellOrderMainID SellOrderSubID SellOrderCode Remark`
const task = `GenerationTypeNumber ProductLineCode PartyEntryCode BaccCode TaskTypeCode CostCenterCode CostObjectCode BatchNumber
  BOMMainID RoutingID PRCOrderCode PRCOrderID Remark MatInCode UnitCode ManufactureDate DeliveryDate`

// The columns are the screen, the action that fills it, the members of its header, the name of its
// quantity, the expected date, department and person, and whether figures travel with fixed
// decimals.
test.each([
  ['SCPRCOrderCiteCreate', 'SellOrderCreate', order, 'OrderQuantity', made, true],
  ['SCPRCOrderUpdate', 'getOne', `${order} MakeDate Maker`, 'OrderQuantity', kept, true],
  ['SCPRCTaskCreate', 'PRCOrderCreate', `${task} PRCTaskID PRCTaskCode`, 'TaskQuantity', made, true],
  ['SCPRCTaskUpdate', 'getOne', `${task} PRCTaskID PRCTaskCode MakeDate Maker`, 'TaskQuantity', kept, true],
  ['SCSimplifyTaskCreate', 'PRCOrderCreate', `${task} SimplifyMainID SimplifyCode`, 'TaskQuantity', made, false],
  ['SCSimplifyTaskUpdate', 'getOne', `${task} SimplifyMainID SimplifyCode`, 'TaskQuantity', kept, false],
])('%s saves a header alone', async (screen, action, members, quantity, own, decimals) => {
  // The name of the document is what remains without the ending. 'SCPRCOrderCiteCreate' gives
  // 'SCPRCOrder', since the lazy group stops before an optional 'Cite'.
  const [, doc] = /(.+?)(?:Cite)?(?:Create|Update)$/.exec(screen)!
  const figures = { [quantity]: 2, ScrapRate: 5, AimReceiptQuantity: '1.9' }
  // Later spreads win, so the figures and `others` replace the names from `told`. TrackingCode is
  // in none of the member lists and must not be sent back.
  answer({ [`/${doc}/${action}`]: holding({ ...told(members), ...figures, ...others, TrackingCode: 'unwanted' }) })
  // Code 2 makes the order screen take its draft from SellOrderCreate; with code 1, as in later
  // tests, it uses PlanOrderRelease.
  void open(screen, { id: ['7,7,7'], code: screen.includes('Cite') ? 2 : undefined })
  await button('保存').click()
  await said(action === 'getOne' ? '修改成功!' : '创建成功!')
  // Only the first request is compared, because the order screen may ask for a further draft after
  // saving.
  expect(asked(`/${doc}/${action}`)[0]).toEqual({ id: ['7,7,7'] })
  // With fixed decimals quantities have four places and the rate two: 2 becomes '2.0000', 5
  // becomes '5.00' and '1.9' becomes '1.9000'. Otherwise the figures are sent as plain text.
  const sent = decimals ? ['2.0000', '5.00', '1.9000'] : ['2', '5', '1.9']
  const map = { ...told(members), ...own, [quantity]: sent[0], ScrapRate: sent[1], AimReceiptQuantity: sent[2] }
  expect(asked(`/${doc}/${action === 'getOne' ? 'Update' : 'Insert'}`)).toEqual([{ map }])
})

const notice = `PickAppriseMainID PickAppriseCode PRCTaskID PRCTaskCode TaskTypeCode ProductLineCode PartyEntryCode MatInCode
  BatchNumber PickingTypeCode Remark`
/**
 * The second line of the reply has nothing but a quantity, and `bare` says what it sends. Its main
 * ID is still '<PickAppriseMainID>', which can only come from the header. Material, unit and place
 * become empty text, while batch and dates become one blank.
 */
const picked = {
  members: `PickAppriseMainID MatInCode UnitCode UnitBaseRate WareHouseCode LocationCode ProductNumber ProductDate InvalidityDate
    RemarkSub`,
  bare: { ...all('MatInCode UnitCode UnitBaseRate WareHouseCode LocationCode RemarkSub', ''), ...told('PickAppriseMainID') },
  number: 'PickAppriseSubID',
  quantity: 'Quantity',
  sent: ['2.0000', '3.0000'],
}
const request = 'IngoingMainID IngoingCode ShopStoreCode ReferBillCode ProductLineCode PartyEntryCode Remark'
/**
 * Here only the remark and the task become empty text on a bare line; the other missing members
 * become one blank, apart from the main ID taken from the header.
 */
const received = {
  members: 'IngoingMainID MatInCode UnitCode UnitBaseRate ProductNumber ProductDate InvalidityDate RemarkSub PRCTaskID',
  bare: { ...told('IngoingMainID'), RemarkSub: '', PRCTaskID: '' },
  number: 'IngoingSubID',
  quantity: 'OutQuantity',
  sent: ['2.0000', '3.0000'],
}
const output = `SimplifyOutMainID SimplifyOutCode SimplifyMainID ProductLineCode PartyEntryCode PRCTaskID PRCTaskCode ShopStoreCode
  MatInCode BatchNumber UnitCode UnitBaseRate AcceptQuantity VerifyDeliveryQuantity Remark`
/**
 * The two members under `always` are one blank on both lines, and the quantity travels without
 * fixed decimals.
 */
const assembled = {
  members: 'SimplifyOutMainID MatInCode UnitCode UnitBaseRate ProductNumber',
  bare: told('SimplifyOutMainID'),
  always: { PRCSimplifyOutSubID: ' ', RemarkSub: ' ' },
  number: 'GradingID',
  quantity: 'Quantity',
  sent: ['2', '3'],
}
/**
 * The answered scrap quantity is the number 1 and is sent as text. The header's remark is sent a
 * second time, as RemarkSub.
 */
const scrap = { VerifyScrapQuantity: '1', RemarkSub: '<Remark>' }
const team = 'ProductTeamCode ProductLineCode PartyEntryCode Remark'
/**
 * There is no `number` here, so a line made from a section must be sent without one.
 */
const section = {
  members: 'PRCTaskID RoutingID SectionID DeliveryDate RemarkSub',
  bare: { DeliveryDate: '', RemarkSub: '' },
  quantity: 'AssignQuantity',
  sent: ['2', '3'],
}
const step = {
  members: `TaskAssignMainID SequenceID ProductLineCode PartyEntryCode ROSTaskID RoutingID WorkCenterCode CapacityCode ResourceCode
    ProcessCode ProcessName WIPCode MeasureUnitCode WorkDuration AssignDate DeliveryDate RemarkSub`,
  bare: { ...told('TaskAssignMainID'), AssignDate: '', ResourceCode: '', DeliveryDate: '', RemarkSub: '' },
  number: 'TaskAssignSubID',
  quantity: 'TaskQuantity',
  sent: ['2', '3'],
}
const assignment = `${team} TaskAssignMainID TaskAssignCode PRCTaskID PRCTaskCode TaskTypeCode RoutingID MatInCode BatchNumber UnitCode
  UnitBaseRate TaskQuantity`

/**
 * Describes the two lines a save is expected to send. `members` are the names that travel,
 * `quantity` is the name of the amount, and `sent` holds the amounts of both lines in order.
 */
interface Records {
  members: string
  /** What a line without any of them sends, where it isn't one blank. */
  bare: Row
  /**
   * Values that both lines send, whatever was loaded; they win over `members` and `bare`.
   */
  always?: Row
  /**
   * The member that numbers the lines, left out where they carry no number.
   */
  number?: string
  quantity: string
  sent: string[]
}
// The last column holds the expected line numbers. Stored lines come with 4 and 7: deliveries and
// assignments keep these, while pick and assembly documents are counted anew from 1. New lines
// start at 1 as well.
test.each<[string, string, string, Row, Records, string[]]>([
  ['SCPickApprise', 'TaskCreate', notice, made, picked, ['1', '2']],
  ['SCPickApprise', 'getOne', notice, kept, picked, ['1', '2']],
  ['SCDeliveryOut', 'TaskCreate', request, made, received, ['1', '2']],
  ['SCDeliveryOut', 'getOne', request, kept, received, ['4', '7']],
  ['SCSimplifyOut', 'TaskCreate', output, { ...made, ...scrap }, assembled, ['1', '2']],
  [
    'SCSimplifyOut',
    'getOne',
    output,
    { ...kept, ...scrap },
    { ...assembled, members: assembled.members + ' SimplifyMainID', bare: { ...assembled.bare, SimplifyMainID: '' } },
    ['1', '2'],
  ],
  ['SCTaskAssign', 'SectionCreate', `${team} WorkCenterCode`, made, section, []],
  ['SCTaskAssign', 'getOne', assignment, kept, step, ['4', '7']],
])('%s from %s saves its lines as they are, and blanks for what they lack', async (doc, action, header, own, it, numbers) => {
  const updating = action === 'getOne'
  const { members, bare, always, number, quantity, sent } = it
  // The three flags come as 1, true and '1', and each has to count as set. None of them is among
  // the members, so none may travel.
  const full = { ...told(members), IsBatchManage: 1, IsGuaranteePeriod: true, IsExistLocation: '1', [quantity]: 2 }
  // A draft has other names for unit and quantity.
  const { UnitCode, UnitBaseRate, ...rest } = full as Row
  // The right unit stands under the PU names and the right quantity, 2, under ReferQuantity.
  // 'other' and 9 stand under the usual names, so reading the wrong member shows up in the
  // payload.
  const named = { PUUnitCode: UnitCode, PUUnitBaseRate: UnitBaseRate, UnitCode: 'other', ReferQuantity: 2, [quantity]: 9 }
  const renamed = !updating && /Out$/.test(doc)
  // The second line has its 3 under the usual name even in a draft, so that name must still be
  // read where ReferQuantity is missing.
  const lines = [renamed ? { ...rest, ...named } : full, { [quantity]: 3 }]
  // The gap between 4 and 7 makes a kept number distinguishable from a recounted one.
  const stored = lines.map((line, index) => (updating && number ? { ...line, [number]: [4, 7][index] } : line))
  answer({ [`/${doc}/${action}`]: holding({ ...told(header), ...others, VerifyScrapQuantity: 1 }, stored) })

  const closed = open(doc + (updating ? 'Update' : 'Create'), { id: 7 })
  await button('保存').click()
  // The screen closes after a successful save, so the request is sure to be recorded by then.
  await closed
  const [{ map, SubTable }] = asked(`/${doc}/${updating ? 'Update' : 'Insert'}`) as [Row]
  expect(map).toEqual({ ...told(header), ...own })
  // Spreading an undefined `number` adds nothing, so lines without numbers are expected to have no
  // such member at all.
  const numbered = (index: number) => ({ ...always, ...(number && { [number]: numbers[index] }), [quantity]: sent[index] })
  // The lines travel as JSON text inside the request and are parsed before comparing, so the order
  // of members doesn't matter.
  expect(JSON.parse(SubTable)).toEqual({
    title: '',
    data: [
      { ...told(members), ...numbered(0) },
      { ...all(members, ' '), ...bare, ...numbered(1) },
    ],
  })
})

test.each([
  ['SCTaskAssignCreate', 'SCTaskAssign/SectionCreate', 'AssignQuantity', '生产任务RW2的任务量未填写'],
  ['SCSimplifyOutCreate', 'SCSimplifyOut/TaskCreate', 'ReferQuantity', '产品数量未填写'],
  ['SCDeliveryOutUpdate', 'SCDeliveryOut/getOne', 'OutQuantity', '第7条货品数量未填写'],
])('%s names the line that lacks its quantity in its own way', async (screen, path, quantity, message) => {
  // A line has both a number and a task code, and each document picks its own: the assignment
  // names the task RW2, the delivery names number 7, and the assembly output names no line.
  const line = (number: number) => ({ IngoingSubID: number, PRCTaskCode: 'RW' + number })
  // The first line is filled, so the message must be about the second. '0.0' counts as not filled
  // in. In the stored delivery that line is called 7, its stored number, not 2, its position.
  const lines = [
    { ...line(1), [quantity]: 1 },
    { ...line(screen.endsWith('Update') ? 7 : 2), [quantity]: '0.0' },
  ]
  answer({ ['/' + path]: holding({ ...told(`${team} ShopStoreCode`), PersonCode: 'P9' }, lines) })
  void open(screen, { id: 7 })
  await button('保存').click()
  await said(message)
})

test('where nothing is left to make another order of, the form has done its work', async () => {
  // The first reply fills the form, the second answers its request for another draft after saving.
  // The refusal is then shown behind the success message, and the form closes instead of staying
  // empty.
  const drafts = [holding({ ...told(order), OrderQuantity: 1, AimReceiptQuantity: 1 }), { code: 500, message: '生产需求已下达' }]
  answer({ '/SCPRCOrder/PlanOrderRelease': () => drafts.shift() })
  const closed = open('SCPRCOrderCiteCreate', { id: ['7,7,7'], code: 1 })
  await button('保存').click()
  await said('创建成功! 生产需求已下达')
  await closed
})

// ---- Products and targets

test.each([
  ['SCPRCOrderCiteCreate', 'SCPRCOrder/PlanOrderRelease', 'OrderQuantity', '0.5', '99.5'],
  // There a rate of up to 1 is a yield.
  ['SCPRCTaskCreate', 'SCPRCTask/PRCOrderCreate', 'TaskQuantity', '0.95', '95'],
  ['SCSimplifyTaskCreate', 'SCSimplifyTask/PRCOrderCreate', 'TaskQuantity', '0.95', '95'],
])('%s aims at what is planned, less the scrap', async (screen, path, quantity, rate, target) => {
  answer({ ['/' + path]: holding({ MatInCode: 'G1', AimReceiptQuantity: 7 }) })
  void open(screen, { id: ['7,7,7'], code: 1 })
  // The target is an input on some screens and plain text on others, so the text is read where
  // there is no value.
  const aim = () => value('AimReceiptQuantity') ?? texts('#AimReceiptQuantity')[0]
  // The steps run on one form, each starting from what the last left. With 100 planned, a rate of
  // 5 gives 100 - 5 = 95; with 8 it gives 7.6. Clearing the quantity while a rate is set gives 0.
  // Clearing it when the rate is empty too computes nothing, so the 8 stays.
  for (const [id, text, result] of [
    // A rate alone aims at nothing.
    ['ScrapRate', '0', '7'],
    [quantity, '100', '100'],
    ['ScrapRate', '5', '95'],
    ['ScrapRate', '', '100'],
    ['ScrapRate', rate, target],
    [quantity, '', '0'],
    ['ScrapRate', '5', '0'],
    [quantity, '8', '7.6'],
    ['ScrapRate', '', '8'],
    [quantity, '', '8'],
  ] as const) {
    await type(id, text)
    expect(aim(), `${id} ${text}`).toBe(result)
  }
})

test.each([
  ['SCPRCTask', false, '<PartyEntryCode>'],
  // It was chosen for no line.
  ['SCSimplifyTask', true, ''],
])('a line is found for a %s whose order has none; that a shift was chosen is %s', async (name, chosen, shift) => {
  const draft = told(`${task} ${name === 'SCPRCTask' ? 'PRCTaskID' : 'SimplifyMainID'}`)
  // The draft has a shift but no line, so the first attempt to save must be stopped.
  answer({
    [`/${name}/PRCOrderCreate`]: holding({ ...draft, ProductLineCode: null, TaskQuantity: 8, AimReceiptQuantity: 8 }),
    '/admin/getProductLine_Help': { code: 200, rows: [{ ProductLineCode: 'L2', ProductLineName: '二号线' }] },
    '/admin/getPartyEntry_Help': { code: 200, rows: [{ PartyEntryCode: '2', PartyEntryName: '夜班' }] },
  })
  const closed = open(name + 'Create', { id: ['7,7,7'] })
  await button('保存').click()
  await said('请填写生产线')
  // The shift is chosen before the line. Choosing the line then drops it and '' is sent, whereas
  // the shift that came with the draft, and was not touched, stays.
  if (chosen) await turn('PartyEntry', '夜班')
  await turn('ProductLine', '二号线')
  // Shifts depend on the line, so they have to be asked for again with L2 before the form is
  // saved.
  await expect.poll(() => asked('/admin/getPartyEntry_Help').at(-1)).toEqual({ ProductLineCode: 'L2' })
  await button('保存').click()
  await closed
  expect(asked(`/${name}/Insert`)).toMatchObject([{ map: { ProductLineCode: 'L2', PartyEntryCode: shift } }])
})

const product = (MatInCode: string) => ({
  MatInCode,
  MaterialCode: 'N' + MatInCode,
  MaterialName: '支架' + MatInCode,
  UnitCode: '1',
})
const routing = 'BOMCode BOMMainID BOMDescribe RoutingDescribe RoutingCode RoutingID'
/**
 * Goes through the whole goods picker: tick, collect, open the collected goods, confirm. The save
 * button in view means that the form is back.
 */
async function choose(name: string) {
  element('Material').click()
  await page.getByRole('checkbox', { name }).click()
  for (const next of ['选择', '已选货品(1)', '确定']) await button(next).click()
  await expect.element(button('保存')).toBeVisible()
}

test('an order by hand shows what is planned once it has a product, and no product keeps the BOM of another', async () => {
  // Each BOM list for G2 is held back, while G1 gets its list at once. The variable is replaced
  // later, so the second choice of G2 waits for a new reply.
  let boms = later()
  answer({
    '/admin/getHelpMaterial_Multiple': { code: 200, rows: [product('G1'), product('G2')] },
    '/admin/getMaterial_Cg_JudgeReturn': ({ MatInCode }) => ({ code: 200, rows: [product(MatInCode[0])] }),
    '/admin/getBOM_Help': ({ MatInCode }) => (MatInCode === 'G1' ? { code: 200, rows: [told(routing)] } : boms.answer()),
  })
  void open('SCPRCOrderCreate')
  await expect.element(button('保存')).toBeVisible()
  // The quantity has no field until a product is chosen, and the date and type are there from the
  // start.
  expect([element('OrderQuantity'), texts('#GenerationTypeName, #BillDate')]).toEqual([null, [today, '手工创建']])
  // Without a product this click must send nothing: the requests compared below begin with G2.
  element('BOM').click()
  await said('暂无数据')
  await choose('支架G2')
  await expect.poll(() => asked('/admin/getBOM_Help')).toEqual([{ MatInCode: 'G2' }])
  await choose('支架G1')
  const bom = async () => {
    element('BOM').click()
    await take('BOM编号<BOMCode>;工艺编号<RoutingCode>')
  }
  // Both requests are out, and G2's is still unanswered while G1 is the current product.
  await expect.poll(() => asked('/admin/getBOM_Help')).toEqual([{ MatInCode: 'G2' }, { MatInCode: 'G1' }])
  // The list of the product before comes late.
  boms.arrive({ code: 200, rows: [] })
  // The late, empty list for G2 has just arrived. If it replaced that of G1, the next `bom` would
  // find nothing to take.
  boms = later()
  await type('OrderQuantity', '100')
  await bom()
  expect(texts('#BOMCode')).toEqual(['<BOMCode>'])

  await choose('支架G2')
  // Changing the product clears the BOM, but the quantity of 100 typed before is kept.
  await expect.poll(() => texts('#MaterialCode, #BOMCode')).toEqual(['NG2', ''])
  expect([value('OrderQuantity'), value('MatInCode')]).toEqual(['100', 'G2'])
  // What there is to choose for the one product is never offered for the other.
  element('BOM').click()
  // No wheel should open while the list is on its way, so the test waits a little and then checks
  // that there is none.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(texts('.van-picker')).toEqual([])
  boms.arrive({ code: 200 })
  // The arrival of the list can't be seen on the screen, so the click is repeated until the
  // message about an empty list appears. A reply without rows counts as empty.
  await expect
    .poll(() => {
      element('BOM').click()
      return texts('.van-toast')
    })
    .toEqual(['暂无数据!'])
})

test.each([
  ['SCDeliveryOut', 'OutQuantity'],
  ['SCSimplifyOut', 'Quantity'],
  ['KFDeliveryIn', 'InQuantity'],
])('what %s has just made may be of a new batch', async (name, quantity) => {
  const header = told('PersonCode PartyEntryCode ShopStoreCode DeptCode CountermanCode WareHouseCode OperationTypeCode')
  answer({ [`/${name}/getOne`]: holding(header, [{ IngoingSubID: 1, InOutSubID: 1, IsBatchManage: 1, [quantity]: 2 }]) })
  const closed = open(name + 'Update', { id: 7 })
  // The batch number is typed in here, not taken from a warehouse as in the next test.
  await type('1ProductNumber', 'P260301')
  await button('保存').click()
  await closed
  const [{ SubTable }] = asked(`/${name}/Update`) as [Row]
  expect(JSON.parse(SubTable).data).toMatchObject([{ ProductNumber: 'P260301' }])
})

test('goods come from one warehouse on all their lines, which keep what was typed or chosen on themselves', async () => {
  const line = (MatInCode: string, more?: Row) => ({ MatInCode, UnitCode: '02', Quantity: 1, IsBatchManage: 1, ...more })
  // The warehouse code ends in a blank, which must be gone when it is sent: 'W1 ' is expected as
  // 'W1'.
  const lot = (number: number) => ({
    ...{ WareHouseCode: `W${number} `, WareHouseName: '原料库' + number, IsExistLocation: 1 },
    ...{ LocationCode: 'A' + number, LocationName: number + '排', ProductNumber: 'P' + number, NowQuantity: 4 },
  })
  const stored = [line('G1'), line('G2'), line('G1'), line('G1', { WareHouseCode: 'W9', ProductNumber: 'P9' }), line('G1')]
  answer({
    '/SCPickApprise/getOne': holding(told('PickingTypeCode PersonCode PartyEntryCode'), stored),
    '/admin/getAppriseWareHouses_Help': {
      code: 200,
      rows: [{ ...lot(1), ProductNumber: 'P0' }, lot(1), lot(2), { ...lot(3), ProductNumber: '' }],
    },
  })
  const closed = open('SCPickAppriseUpdate', { id: 7 })
  await type('1OutQuantity', '5')
  // Opens the warehouse wheel of the line at this position and takes the entry with that text.
  const draw = async (number: number, from: string) => {
    element(number + 'WareHouse').click()
    await take(from)
  }
  await draw(3, '原料库1 1排 P0')
  await draw(3, '原料库2')
  expect(element('1WareHouseName').innerText).toBe('原料库2')
  await draw(1, '原料库1 1排 P1')
  // Opened again, the wheel starts at that very batch.
  element('1WareHouse').click()
  // Confirming without turning must keep P1. P0 lies in the same warehouse and place and comes
  // first, so matching by those alone would change the batch.
  await button('确认').click()
  await expect.element(button('确认')).not.toBeInTheDocument()
  // A warehouse that names no batch leaves the chosen one, but not that of the warehouse before.
  await draw(4, '原料库3')
  await draw(5, '原料库1 1排 P1')
  await draw(5, '原料库3')
  expect(element('5ProductNumber').innerText).toBe('')
  // `nth` counts from 0, so this removes the fifth line.
  await button('删除').nth(4).click()
  await button('是').click()
  await expect.poll(() => element('5OutQuantity')).toBeNull()
  await button('保存').click()
  await closed
  expect(asked('/admin/getAppriseWareHouses_Help')[0]).toEqual({ MatInCode: 'G1', UnitCode: '02' })
  const [{ SubTable }] = asked('/SCPickApprise/Update') as [Row]
  const sent = JSON.parse(SubTable).data.map((it: Row) => [it.Quantity, it.WareHouseCode, it.LocationCode, it.ProductNumber])
  expect(sent).toEqual([
    ['5.0000', 'W1', 'A1', 'P1'],
    ['1.0000', '', '', ''],
    ['1.0000', 'W2', 'A2', 'P2'],
    ['1.0000', 'W3', 'A3', 'P9'],
  ])
})

// ---- What a planner does

const offered = () => texts('#tanceng button')

test.each([
  ['Established ', '删除 修改 审核'],
  ['Confirmation', '弃审 下达'],
  ['Release', '收回'],
  ['Executive', '完工'],
  ['established', ''],
])('an order that is %j offers "%s", whoever submitted it', async (word, actions) => {
  // A blank behind the status word is ignored, but its case matters: 'established' offers no
  // action. The Checker is filled in and doesn't change what is offered.
  answer({ '/SCPRCOrder/getOne': holding({ OrderStatusCode: word, Checker: 'U1', PRCOrderCode: 'JH1' }) })
  void open('SCPRCOrderDetails', { PRCOrderID: 7 })
  await said('JH1')
  await button('操作').click()
  expect(offered().join(' ')).toBe(actions)
})

test.each([
  ['SCPRCOrder', 'Order', 'Established', '审核', 'Check', true],
  ['SCPRCOrder', 'Order', 'Confirmation', '弃审', 'Abandon', false],
  ['SCPRCTask', 'Task', 'Established', '审核', 'Check', false],
  ['SCPRCTask', 'Task', 'Confirmation', '弃审', 'Abandon', true],
])('%s (%s, %s): %s is done at once', async (doc, stem, word, action, path, stays) => {
  // The names are built from the stem: 'Order' gives OrderStatusCode here and PRCOrderID below.
  answer({ [`/${doc}/getOne`]: holding({ [stem + 'StatusCode']: word }) })
  const closed = open(doc + 'Details', { [`PRC${stem}ID`]: 7 })
  await button('操作').click()
  await button(action).click()
  await said(action + '完成!')
  expect(asked(`/${doc}/${path}`)).toEqual([{ [`PRC${stem}ID`]: 7 }])
  // Where the screen doesn't stay, its closing is the result. Where it stays, it must load the
  // record a second time to show the new status.
  if (!stays) return void (await closed)
  await expect.poll(() => asked(`/${doc}/getOne`)).toEqual([{ id: 7 }, { id: 7 }])
})

test('an assembly task is handed down and taken back', async () => {
  // This record has no status word; with an empty Checker the task can be deleted, changed and
  // handed down.
  answer({ '/SCSimplifyTask/getOne': holding({ SimplifyCode: 'ZZ1', Checker: '' }) })
  void open('SCSimplifyTaskDetails', { SimplifyMainID: 7 })
  await button('操作').click()
  expect(offered()).toEqual(['删除', '修改', '下达'])
  await button('下达').click()
  await said('确认要下达任务ZZ1吗？')
  await button('确定').click()
  await said('下单成功!')
  expect(asked('/SCSimplifyTask/Check')).toEqual([{ SimplifyMainID: 7 }])
})

test('orders are looked over and released one by one', async () => {
  // One reply for each click, in this order. Codes come as numbers and as text, and both must be
  // understood.
  const checks = [
    { code: 901, message: '没有BOM' },
    { code: '200' },
    { code: 300, message: '圆钢缺35千克' },
    { code: '901', message: '请稍后' },
  ]
  answer({
    '/SCPRCOrder/ReleaseQuery': {
      code: 200,
      total: 2,
      pageCount: 1,
      rows: [{ PRCOrderID: 7, PRCOrderCode: 'JH7' }, { PRCOrderID: 8 }],
    },
    '/SCPRCOrder/CompletelyCheck': () => checks.shift(),
  })
  void open('SCPRCOrderRelease')
  const check = () => button('齐套检查').first().click()
  await check()
  await said('没有BOM')
  // Code 901 means that the check gave no result: the message is shown briefly and nothing is
  // written on the row.
  expect(texts('.row-said')).toEqual([])
  // '200' writes that the material is complete, and 300 writes its message. The last reply is a
  // 901 again, so the row keeps the result it had.
  for (const result of ['原料齐全', '圆钢缺35千克', '圆钢缺35千克']) {
    await check()
    await expect.poll(() => texts('.row-said')).toEqual([result])
  }
  await said('请稍后')
  await button('下达').first().click()
  await said('确认要下达计划JH7吗？')
  await button('确定').click()
  await said('下达成功!')
  expect(asked('/SCPRCOrder/Release')).toEqual([{ PRCOrderID: 7 }])
  // The list is loaded again from page 1 after the release, so a released order doesn't stay on
  // the screen.
  await expect
    .poll(() => asked('/SCPRCOrder/ReleaseQuery'))
    .toMatchObject([{ billDateStart: null, billDateEnd: '' }, { page: 1 }])
})

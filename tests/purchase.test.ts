/*
 * Drives the purchase screens in a browser and compares the requests they send with what a save, a
 * filter or a ticked row should produce. A test first lays down answers by path, then opens a
 * screen by its name, works it through buttons and fields, and at last reads the requests back
 * with asked. The expected lines are built in layers: wanted holds what the three kinds of
 * document share, ordered and planned add to it, and serves stands for the second table that plans
 * send. Answers have to be in place before the screen is opened, since the screen asks for its
 * data on the way.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { names } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import { baseStorage } from '../src/platform/store'
import { answer, asked, button, empty, lines, open, pull, said, some, take, tap, texts, today, turn, type } from './app'

/**
 * Lines travel as a JSON text whose data member holds the rows. A request without such a text
 * gives undefined here, which is what orders and requisitions are expected to have as served.
 */
const table = (text?: string): Row[] => text && JSON.parse(text).data
const sent = (path: string) =>
  asked(path).map(({ map, SubTable, RequisiteTable }) => ({ map, lines: table(SubTable), served: table(RequisiteTable) }))
/**
 * Gives back a function instead of turning at once, so that a choice can stand in a table of cases
 * and be made when its turn comes.
 */
const wheel = (id: string, text: string) => () => turn(id, text)
/**
 * The code is '7' whatever the picker. The header below has '7' nowhere, so a '7' in a request can
 * only come from a choice made on the screen.
 */
const types = (stem: string, name: string) => ({ code: 200, rows: [{ [stem + 'Code']: '7', [stem + 'Name']: name }] })

const purchaseType = wheel('PurchaseType', '生产采购')
const billingType = wheel('BillingType', '普通发票')
const executionType = wheel('ExecutionType', '集中采购')
/**
 * Waits for the form's own button at the end, so that the next step doesn't start while the picker
 * still covers the form.
 */
async function supplier() {
  tap('Bacc')
  await page.getByText('永固紧固件').click()
  await button('完成(1)').click()
  await expect.element(button('保存')).toBeVisible()
}

beforeEach(() =>
  answer({
    '/admin/getPurchaseType_Help': types('PurchaseType', '生产采购'),
    '/admin/getBillingType_Help': types('BillingType', '普通发票'),
    '/admin/getExecutionType_Help': types('ExecutionType', '集中采购'),
    '/admin/getSupplierConditionfilter': types('Bacc', '永固紧固件'),
  }),
)

/** As much as a server may know of a document, of its lines, and of what a plan's line serves. */
const header: Row = {
  ...{ OrderMainID: 'M1', OrderCode: 'N1', RequisiteMainID: 'M1', PlanningMainID: 'M1', PlanningCode: 'N1' },
  ...{ BillDate: '2020-01-01', DeptCode: 'D9', PersonCode: 'P9', GenerationTypeNumber: 'Made', Remark: '急' },
  ...{ PurchaseTypeCode: '1', BillingTypeCode: '2', ExecutionTypeCode: '3', PaymentTermCode: '4', SettleCode: '5' },
  ...{ TransferWayCode: '6', BaccCode: 'G1', ProjectCode: 'X1', ContractMainID: 'C1', ContractCode: 'HT1', ExigenceFlag: 1 },
}
/**
 * The values come in the mixed forms that the save has to even out: 'G1 ' must lose its blank,
 * whereas ' 轻放' keeps the one in front. The two dates differ by a day to show which of them was
 * sent.
 */
const record: Row = {
  ...{ MatInCode: 'G1 ', MaterialName: 'G1', MaterialCode: 'G1', UnitCode: '02', UnitBaseRate: 1, RemarkSub: ' 轻放' },
  ...{ IsExistVisualUnit: true, VisualUnitQuantity: 0.5, Quantity: 5, InTaxPrice: 2, InTaxMoney: 10, TaxRate: 13 },
  ...{ OrderSubID: 4, RequisiteSubID: 4, PlanningSubID: 4, DeliveryDate: '2030-01-05', RequireDate: '2030-01-04' },
  ...{ SellOrderMainID: 'S1', SellOrderSubID: 2, SellOrderCode: 'XS1', VisualUnitCode: '' },
}
const served = { PlanningSubID: 4, RequisiteMainID: 'R1', RequisiteSubID: 3, MatInCode: 'G1 ', Quantity: '2.5 ', RemarkSub: '' }

/**
 * Numbers become text with fixed decimals: Quantity 5 is sent as '5.0000', VisualUnitQuantity 0.5
 * as '0.50', and the flag true as '1'.
 */
const wanted = {
  ...{ MatInCode: 'G1', UnitCode: '02', UnitBaseRate: '1', Quantity: '5.0000', VisualUnitQuantity: '0.50' },
  ...{ IsExistVisualUnit: '1', VisualUnitCode: '', VisualUnitBaseRate: '', RequireDate: '2030-01-04', RemarkSub: ' 轻放' },
  ...{ SellOrderMainID: 'S1', SellOrderSubID: '2', SellOrderCode: 'XS1' },
}
/**
 * Later spreads win over wanted. An order sends the record's DeliveryDate, 2030-01-05, as
 * RequireDate and leaves DeliveryDate blank. Some absent values are sent as one blank and others
 * as empty text; toEqual tells these apart, so the difference has to be kept.
 */
const ordered = {
  ...wanted,
  ...{ InTaxPrice: '2.0000', InTaxMoney: '10.00', TaxRate: '13.00', RequireDate: '2030-01-05', DeliveryDate: ' ' },
  ...{ VisualUnitBaseRate: ' ', ApplyDeptCode: ' ', ApplyPersonCode: ' ', ProjectCode: ' ' },
  ...{ RequisiteMainID: '', RequisiteSubID: '4', RequisiteCode: '', PlanningMainID: '', PlanningSubID: '4', PlanningCode: '' },
  ...empty('InquiryMainID InquirySubID InquiryCode ContractMainID ContractSubID ContractCode SequenceID ContractRowGUID'),
  ...empty('ContractTypeCode ContractModeCode'),
}
const planned = { ...wanted, VisualUnitBaseRate: ' ' }
/**
 * What the served row lacks is expected as one blank, except for the flag, which becomes '0'.
 * RemarkSub is present but empty, and stays empty.
 */
const serves = {
  ...Object.fromEntries(names('PlanningMainID RequisiteCode ProjectCode DeptCode PersonCode UnitCode').map(it => [it, ' '])),
  ...{ UnitBaseRate: ' ', IsExistVisualUnit: '0', VisualUnitCode: ' ', VisualUnitBaseRate: ' ', VisualUnitQuantity: ' ' },
  ...{ PlanningSubID: '4', RequisiteMainID: 'R1', RequisiteSubID: '3', MatInCode: 'G1', Quantity: '2.5', RemarkSub: '' },
}

const common = 'BillDate GenerationTypeNumber DeptCode PersonCode PurchaseTypeCode Remark'
const order = `${common} ProjectCode BaccCode TransferWayCode SettleCode PaymentTermCode ContractMainID ContractCode BillingTypeCode`
const requisition = `${common} ProjectCode ExigenceFlag`
const plan = `${common} ExecutionTypeCode`

/**
 * An order made of sources drops the contract named in the draft's header, and its billing type is
 * the '7' turned by hand instead of the header's '2'.
 */
const unpriced = { ...empty('ContractMainID ContractCode'), BillingTypeCode: '7' }
const planning = { ExecutionTypeCode: '7' }
// A row holds the document, the screen, the path of the draft, the code to open with, the header
// members sent, a choice to make before saving, what differs in the header, and the line. New
// orders and requisitions number their line '1' although the record says 4. A plan keeps '4', the
// number by which its served row refers to it.
test.each([
  ['CGBuyOrder', 'CiteCreate', 'ContractCreate', 5, order, billingType, unpriced, { ...ordered, OrderSubID: '1' }],
  ['CGRequisite', 'CiteCreate', 'SellOrderCreate', 1, requisition, undefined, {}, { ...wanted, RequisiteSubID: '1' }],
  ['CGPlanning', 'Create', 'RequisiteCreate', undefined, plan, executionType, planning, { ...planned, PlanningSubID: '4' }],
])('%s made of sources takes over what was agreed, not who asked and when', async (...row) => {
  const [name, screen, draft, code, members, mend, chosen, line] = row
  // Both pairs differ from the record's unit '02' and rate 1, so the expected '01' and '10' show
  // that the draft's own names were read.
  const unit = { UnitCode: '01', UnitBaseRate: 10 }
  const purchaseUnit = { PRUnitCode: '01', PRUnitBaseRate: 10 }
  // Requisitions and plans call the quantity by its own name, plans the unit, too, whatever else a draft holds.
  const own = {
    CGBuyOrder: { ...purchaseUnit, Quantity: 9, ReferQuantity: 5 },
    CGRequisite: { ...purchaseUnit, ReferQuantity: 9 },
    CGPlanning: { ...unit, PRUnitCode: '09', PRUnitBaseRate: 9, ReferQuantity: 9 },
  }[name]
  // The later spread overrides the record. An order's draft then has Quantity 9 and ReferQuantity
  // 5, and 5.0000 must be sent; the other two keep Quantity 5 and must pass over a ReferQuantity
  // of 9.
  const SubTable = [{ ...record, ...own }]
  answer({ [`/${name}/${draft}`]: { code: 200, data: { MainTable: [header], SubTable, RequisiteTable: [served] } } })
  void open(name + screen, { id: ['S1,7,50'], code })
  // The line shows that the draft has arrived. Saving before that would meet an empty form.
  await expect.poll(lines).toHaveLength(1)
  await mend?.()
  await button('保存').click()
  await said('创建成功!')
  // Date, department, person and remark of the header (2020-01-01, D9, P9, 急) give way to today,
  // the user's own D1 and P1, and nothing. The members in chosen are spread last and so override
  // what some took from the header.
  expect(sent(`/${name}/Insert`)).toEqual([
    {
      map: { ...some(header, members), BillDate: today, DeptCode: 'D1', PersonCode: 'P1', Remark: '', ...chosen },
      lines: [{ ...line, UnitCode: '01', UnitBaseRate: '10' }],
      served: name === 'CGPlanning' ? [serves] : undefined,
    },
  ])
})

/**
 * The header says 'Made'. A changed order or requisition must send this value instead, while a
 * changed plan sends 'Made' back.
 */
const byHand = { GenerationTypeNumber: 'ManuallyCreate' }
// The order keeps its stored BillDate of 2020-01-01; the requisition and the plan are dated today.
// DeptCode D9, PersonCode P9 and the remark remain in all three, unlike in a new document.
test.each([
  ['CGBuyOrder', order + ' OrderMainID OrderCode', byHand, { ...ordered, OrderSubID: '4', OrderMainID: 'M1', SequenceID: ' ' }],
  [
    'CGRequisite',
    requisition + ' RequisiteMainID',
    { ...byHand, BillDate: today },
    { ...wanted, RequisiteSubID: '4', RequisiteMainID: 'M1' },
  ],
  [
    'CGPlanning',
    plan + ' PlanningMainID PlanningCode',
    { BillDate: today },
    { ...planned, PlanningSubID: '4', PlanningMainID: 'M1' },
  ],
])('%s that is changed keeps its people, its numbers and what it came from', async (name, members, own, line) => {
  answer({ [`/${name}/getOne`]: { code: 200, data: { MainTable: [header], SubTable: [record], RequisiteTable: [served] } } })
  const closed = open(name + 'Update', { id: 'M1' })
  // The text begins with the stored line number. It must go back as '4' and not be counted anew
  // from 1.
  await expect.poll(lines).toEqual(['4 G1（G1）'])
  await button('保存').click()
  // The promise of open was kept for this: a successful save has to end the screen by itself.
  await closed
  expect(sent(`/${name}/Update`)).toEqual([
    { map: { ...some(header, members), ...own }, lines: [line], served: name === 'CGPlanning' ? [serves] : undefined },
  ])
})

/**
 * Only the year is taken, and the rest of the date depends on where the wheel stands. That is why
 * the expected value is a pattern that begins with 2030.
 */
const requireDate = async () => {
  tap('1Require')
  await take('2030')
}
test.each([
  [
    'CGBuyOrder',
    'Buylsshuju',
    {
      请填写采购类型: purchaseType,
      请填写开票类型: billingType,
      请填写供应商: supplier,
      第2条货品数量未填写: () => type('2Quantity', '3'),
      // 3 times 0.7 is slightly below 2.1 in binary arithmetic; the amount must still come out as
      // '2.10'.
      第1条货品单价未填写: () => type('1InTaxPrice', '0.7'),
    },
    [
      { Quantity: '3.0000', VisualUnitQuantity: '.00', InTaxPrice: '0.7000', InTaxMoney: '2.10', RequireDate: '' },
      { Quantity: '3.0000', VisualUnitQuantity: '0.30', InTaxPrice: '2.0000', InTaxMoney: '6.00', RequireDate: '2030-01-05' },
    ],
  ],
  [
    'CGRequisite',
    'lsshuju',
    {
      请填写采购类型: purchaseType,
      // Here the pieces are typed and the quantity follows: 0.3 times the rate 10 gives 3.0000. In
      // the order above the quantity 3 is typed and the pieces become 0.30.
      第2条货品数量未填写: () => type('2VisualUnitQuantity', '0.3'),
      第1条货品需求日期未填写: requireDate,
    },
    [
      { Quantity: '3.0000', VisualUnitQuantity: '.00', RequireDate: expect.stringMatching(/^2030-/) },
      { Quantity: '3.0000', VisualUnitQuantity: '0.30', RequireDate: '2030-01-04' },
    ],
  ],
])('%s by hand asks for one thing after another, each of all lines, and keeps its lines until then', async (...row) => {
  const [name, draft, steps, saved] = row
  const line = (number: number, more: Row) => ({ MatInCode: 'G' + number, UnitBaseRate: 10, OrderSubID: number, ...more })
  const rows = [line(1, { Quantity: 3 }), line(2, { InTaxPrice: 2, DeliveryDate: '2030-01-05', RequireDate: '2030-01-04' })].map(
    it => ({ ...it, RequisiteSubID: it.OrderSubID }),
  )
  // The form takes its lines from this stored draft, so it has to be written before the screen
  // opens. Orders and requisitions use different keys.
  baseStorage.setItem(draft, undefined, { title: '', rows })
  void open(name + 'Create')
  await expect.poll(lines).toHaveLength(2)
  // Object.entries keeps the order in which the messages are written above, so the steps also
  // prescribe the order of the checks.
  for (const [message, mend] of Object.entries(steps)) {
    await button('保存').click()
    await said(message)
    await mend()
  }
  await button('保存').click()
  await said('创建成功!')
  // The array must match in length, so this proves as well that none of the refused saves sent
  // anything.
  expect(sent(`/${name}/Insert`)).toMatchObject([{ map: { BillDate: today, ...byHand, PurchaseTypeCode: '7' }, lines: saved }])
  // A successful save empties the form and removes the draft; otherwise the same lines would be
  // offered again.
  expect([lines(), texts('#PurchaseTypeName'), baseStorage.getItem(draft)]).toEqual([[], [''], undefined])

  // The head is filled in again so that lines are the one thing lacking, and the message is about
  // them.
  await purchaseType()
  if (name === 'CGBuyOrder') await billingType().then(supplier)
  await button('保存').click()
  await said('请选择货品')
})

test('a plan asks for the pieces first, and forgets what a deleted line was to serve', async () => {
  const line = (PlanningSubID: number, Quantity: number, VisualUnitQuantity: number) => ({
    ...{ ...record, PlanningSubID, Quantity, VisualUnitQuantity },
  })
  const RequisiteTable = [4, '7 ', 4, 9].map((PlanningSubID, index) => ({ PlanningSubID, RequisiteSubID: index }))
  const data = { MainTable: [header], SubTable: [line(4, 0, 1), line(7, 5, 0), line(9, 1, 1)], RequisiteTable }
  answer({ '/CGPlanning/getOne': { code: 200, data } })
  const closed = open('CGPlanningUpdate', { id: 'M1' })
  await expect.poll(lines).toHaveLength(3)
  await button('保存').click()
  await said('第7条货品件数未填写')
  // Counting starts at 0, so this is the second line, number 7. Its served row 1 must be missing
  // from the update.
  await button('删除').nth(1).click()
  await button('是').click()
  await expect.poll(lines).toHaveLength(2)
  await button('保存').click()
  await said('第4条货品数量未填写')
  await type('4Quantity', '2')
  await button('保存').click()
  await closed
  const [saved] = sent('/CGPlanning/Update')
  expect(saved!.lines.map(it => it.PlanningSubID)).toEqual(['4', '9'])
  expect(saved!.served.map(it => it.RequisiteSubID)).toEqual(['0', '2', '3'])
})

/**
 * Ends in a blank so that further names can be appended.
 */
const usual = 'billDateStart billDateEnd DeptCode PersonCode MaterialCode MaterialSortCode '
// The last column is the key made of the ticked row, its values joined by commas. In 'C1,8,9' they
// are ContractMainID, ContractSubID and SequenceID. A trailing 30 is RabbetStockQuantity and a 20
// MayReferQuantity. The product's key keeps the blank of 'G1 ', unlike a saved line.
test.each([
  ['CGBuyOrder/ReferSellOrder', usual + 'SellOrderCode', 'CGBuyOrder/SellOrderCreate', 'M1,4,30'],
  ['CGBuyOrder/ReferInquiry', usual + 'BaccCode InquiryCode', 'CGBuyOrder/InquiryCreate', 'I1,6,M1,4,20,M1,4'],
  ['CGBuyOrder/ReferPlanning', usual + 'PlanningCode', 'CGBuyOrder/PlanningCreate', 'M1,4,M1,4,20'],
  ['CGBuyOrder/ReferRequisite', usual + 'BaccCode RequisiteCode', 'CGBuyOrder/RequisiteCreate', 'M1,4,20'],
  ['CGBuyOrder/ReferContract', usual + 'BaccCode ContractCode', 'CGBuyOrder/ContractCreate', 'C1,8,9'],
  ['CGRequisite/ReferSellOrder', usual + 'SellOrderCode', 'CGRequisite/SellOrderCreate', 'M1,4,30'],
  ['CGRequisite/ReferProduct', undefined, 'CGRequisite/ProductCreate', 'G1 ,02,30'],
  ['CGPlanning/ReferRequisite', usual + 'RequisiteCode', 'CGPlanning/RequisiteCreate', 'M1,4,20'],
])('what is ticked on %s makes a draft', async (path, filter, draft, key) => {
  const more = { RabbetStockQuantity: 30, MayReferQuantity: 20, InquiryMainID: 'I1', InquirySubID: 6, ContractSubID: 8 }
  answer({ ['/' + path]: { code: 200, rows: [{ ...header, ...record, ...more, SequenceID: 9 }] } })
  void open(path.replace('/', ''))
  await page.getByRole('checkbox').first().click()
  await button('创建(1)').click()
  await expect.poll(() => asked('/' + draft)).toEqual([{ id: [key] }])
  // The list is asked for once, with its filter members unset. The product list has no filter row
  // above and sends one blank for both of its members.
  expect(asked('/' + path)).toEqual([{ page: 1, ...(filter ? empty(filter) : { MaterialCode: ' ', MaterialSortCode: ' ' }) }])
})

test.each(['CGRewinding/getList', 'CGBuyOrder/ReferInquiry', 'CGBuyOrder/ReferRequisite', 'KFStockIn/ReferRewinding'])(
  '%s finds a supplier by a code that is typed, or that nobody has to know',
  async path => {
    void open(path.replace('/getList', '').replace('/', ''))
    await button('筛选').click()
    await type('BaccCode', 'G9')
    await button('确认').click()
    await button('筛选').click()
    tap('Bacc')
    await page.getByText('永固紧固件').click()
    await button('完成(1)').click()
    await button('确认').click()
    // Three requests in order: the unfiltered one on opening, the typed code, and the code '7' of
    // the supplier picked from the list, which replaces 'G9'.
    await expect.poll(() => asked('/' + path).map(({ BaccCode }) => BaccCode)).toEqual(['', 'G9', '7'])
  },
)

test('what production lacks is requisitioned once: after the save the list stands in the form’s place', async () => {
  answer({
    '/CGRequisite/ReferProduct': { code: 200, rows: [{ MatInCode: 'G1', MaterialName: '轴承' }] },
    '/CGRequisite/ProductCreate': { code: 200, data: { MainTable: [header], SubTable: [record] } },
  })
  void open('CGRequisiteReferProduct')
  await page.getByRole('checkbox', { name: '轴承' }).click()
  await button('创建(1)').click()
  await expect.poll(lines).toHaveLength(1)
  await button('保存').click()
  await expect.element(page.getByText('采购申请记录')).toBeVisible()
  // Going back from the list must lead to the choice of products. Were the form still beneath, the
  // same lines could be saved a second time.
  await button('返回').click()
  await expect.element(page.getByText('生产缺口创建')).toBeVisible()
  await expect.element(button('保存')).not.toBeInTheDocument()
  expect(asked('/CGRequisite/Insert')).toHaveLength(1)
})

test.each([
  ['CGBuyOrder', 'OrderMainID', 'OrderSubID'],
  ['CGRequisite', 'RequisiteMainID', 'RequisiteSubID'],
])('a line of %s that is closed says so', async (name, key, lineKey) => {
  answer({ [`/${name}/getOne`]: { code: 200, data: { MainTable: [header], SubTable: [record] } } })
  void open(name + 'Details', { [key]: 'M1' })
  await button('关闭').click()
  await button('确定').click()
  await said('关闭成功!')
  expect(asked(`/${name}/Close`)).toEqual([{ [key]: 'M1', [lineKey]: 4 }])
  // The document is loaded again after closing. The answer is the same record as before, so it
  // alone does not tell that the line is closed, and the button must be disabled nonetheless.
  await expect.poll(() => asked(`/${name}/getOne`).length).toBe(2)
  await expect.element(button('关闭')).toBeDisabled()
})

test('the stock that buyers see is added up over all rows shown', async () => {
  // One quantity is a number and the other a text: joined as texts they would give '2.10.2', and
  // the plain sum has a binary remainder. Expected is 2.3, and 4.6 once the second page has
  // brought the same rows again.
  const rows = [{ NowQuantity: 2.1 }, { NowQuantity: '0.2' }]
  answer({ '/CGInventory/getList': { code: 200, rows, total: 4, pageCount: 2 } })
  void open('CGInventory')
  await expect.poll(() => texts('.sums')).toEqual(['数量合计： 2.3'])
  pull('up')
  await expect.poll(() => texts('.sums')).toEqual(['数量合计： 4.6'])
})

test('a price leads to the orders in which it was paid', async () => {
  const paid = (OrderCode: string) => ({ OrderCode, BaccName: '永固紧固件', Quantity: 5, InTaxPrice: 0.8 })
  answer({
    '/CGBuyingPrice/getList': { code: 200, rows: [{ MatInCode: 'G1', MaterialName: '螺栓' }] },
    '/CGBuyingPrice/getOne': {
      code: 200,
      data: { MainTable: [{ MaterialName: '螺栓', MaterialCode: '01' }], SubTable: [paid('D1'), paid('D2')] },
    },
  })
  void open('CGBuyingPrice')
  await page.getByText('货品名称—螺栓').click()
  await expect.poll(lines).toEqual(['1 订单编号-D1', '2 订单编号-D2'])
  // The price list's MatInCode is what the details are asked by, under the name id.
  expect(asked('/CGBuyingPrice/getOne')).toEqual([{ id: 'G1' }])
  await expect.element(page.getByText('历史订货')).toBeVisible()
})

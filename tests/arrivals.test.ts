/*
 * Follows CGRewinding, CGInspect, CGPayingApply and KFStockExit from the lists they refer to,
 * through drafts and changes, to what is posted. Text members of the fixtures hold their own
 * names, so a value that lands in the wrong place shows at once. `header` and `record` are what
 * the server sends; `arrival`, `inspection`, `payment` and `giveBack` are what new and changed
 * documents alike send back, and the tables of the tests add what differs. The posted bodies are
 * read with `sent` and `asked`.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { names } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import { answer, asked, button, element, empty, lines, open, own, refused, said, sent, texts, today, turn, type } from './app'

const lookup = (stem: string, ...rows: [string, string][]) => ({
  code: 200,
  rows: rows.map(([code, name]) => ({ [stem + 'Code']: code, [stem + 'Name']: name })),
})

// The hook in ./app empties the answers before each test. It is registered on import and so runs
// before this one; in the other order these lookups would be lost.
beforeEach(() =>
  answer({
    '/admin/getAppriseWareHouse_Help': lookup('WareHouse', ['W1', '原料库']),
    '/admin/getBillingType_Help': lookup('BillingType', ['01', '普通发票']),
    '/admin/getPurchaseType_Help': lookup('PurchaseType', ['1', '生产采购']),
    '/admin/getInspectResult_Help': lookup('InspectResult', ['1', '合格'], ['2', '让步接收']),
  }),
)

// ---- What travels -------------------------------------------------------------------------------

/** A document as a server may send it, with more than any form wants. */
const header: Row = {
  ...own(`RewindingMainID RewindingCode InspectMainID InspectCode ApplyMainID ApplyCode InOutMainID InOutCode GenerationTypeNumber
    GenerationTypeName DeptCode DeptName PersonCode PersonName ApplyPersonCode BaccCode BaccName PurchaseTypeCode TransferWayCode
    SettleCode PaymentTermCode WareHouseCode BillingTypeCode OrderCode InspectMethodCode TradingAccountCode ExpenseSortCode
    ProjectCode ContractCode CountermanCode ReferBillCode ArriveAddress ContactPerson TelephoneCode MobileTeleCode PostCode
    PostAddress Fax Email Remark PayingDate MakeDate Maker`),
  ...{ BillDate: '2020-01-01', ApplyMoney: 99, ExigenceFlag: true, IsCashSettlement: 1 },
}
/**
 * 7 is what is stored and 3 what a draft refers to, so the quantity that is sent tells where it
 * came from.
 */
const quantities = { Quantity: 7, InQuantity: 7, VisualUnitQuantity: 0.5 }
/**
 * Numbers come bare and leave as text with fixed places: price 2 as '2.0000', money 14 as '14.00'.
 * Flags come as true or 1 and leave as '1'. The documents' own SubIDs are 5 and not 1, so that a
 * line numbered anew can be told from one that kept its number.
 */
const record: Row = {
  ...own(`MatInCode MaterialCode MaterialName UnitCode VisualUnitCode ProductNumber RemarkSub ApplyDeptCode ApplyPersonCode
    ProjectCode InspectResultCode RewindingMainID RewindingCode OrderMainID OrderCode InvoiceMainID InvoiceCode OriginalInvoice
    InOutCode SettleOutMainID SettleOutCode PayablesID PayablesCode PurchaseOrderMainID PurchaseOrderSubID PurchaseOrderCode
    ReturnNotifyMainID ReturnNotifySubID ReturnNotifyCode MentNotifyMainID MentNotifySubID MentNotifyCode AddInOutMainID
    AddInOutSubID AddInOutCode ContractMainID ContractSubID ContractCode LocationCode ProductDate InvalidityDate ApplyBillDate
    PayingDate`),
  ...{ UnitBaseRate: 10, VisualUnitBaseRate: 20, ...quantities, CanReceiveQuantity: 6, MustReturnQuantity: 1 },
  ...{ InTaxPrice: 2, InTaxMoney: 14, PurchasePrice: 2, PurchaseMoney: 14, TaxRate: 13, ApplyMoney: 100.5 },
  ...{ IsExistVisualUnit: true, IsReferCreate: true, IsInspect: 1, IsBatchManage: 1, IsGuaranteePeriod: 1 },
  // Codes may come as wide as their column.
  ...{ LocationCode: 'LocationCode  ', ApplyDeptCode: 'ApplyDeptCode  ', InspectResultCode: 'InspectResultCode  ' },
  ...{ RewindingSubID: 5, InspectSubID: 5, ApplySubID: 5, InOutSubID: 5, OrderSubID: 8 },
}
/**
 * The PR and PU members hold the same values, so one `draftedUnit` fits whichever pair a document
 * reads. A drafted line must come out with PUnitCode, 50 and 3, not with UnitCode, 10 and 7.
 */
const drafted = {
  ...record,
  ...{ PRUnitCode: 'PUnitCode', PRUnitBaseRate: 50, PUUnitCode: 'PUnitCode', PUUnitBaseRate: 50, ReferQuantity: 3 },
}
/** What a goods line says of its unit and pieces, stored or drafted. */
const unit = { MatInCode: 'MatInCode', VisualUnitCode: 'VisualUnitCode', VisualUnitBaseRate: '20', VisualUnitQuantity: '0.50' }
const storedUnit = { ...unit, UnitCode: 'UnitCode', UnitBaseRate: '10' }
const draftedUnit = { ...unit, UnitCode: 'PUnitCode', UnitBaseRate: '50' }

/**
 * Leaves out RewindingSubID, Quantity and the unit, which differ: 1 and 3 from a draft, 5 and 7
 * after a change.
 */
const arrival = {
  map: own('PurchaseTypeCode BaccCode TransferWayCode SettleCode PaymentTermCode'),
  line: {
    ...own('ProductNumber RemarkSub ApplyDeptCode ApplyPersonCode ProjectCode RewindingMainID OrderMainID OrderCode'),
    ...{ OrderSubID: '8', InTaxPrice: '2.0000', InTaxMoney: '14.00', TaxRate: '13.00' },
    ...{ IsExistVisualUnit: '1', IsInspect: '1', IsReferCreate: '1' },
  },
}
/**
 * InspectResultCode came with blanks behind it and must leave without them. InspectMainID is empty
 * in a new inspection; after a change it is the header's, since `record` has none.
 */
const inspection = {
  map: own('GenerationTypeNumber PurchaseTypeCode BaccCode WareHouseCode RewindingCode OrderCode'),
  line: {
    ...own('ProductNumber RemarkSub InspectResultCode RewindingMainID RewindingCode OrderMainID OrderCode'),
    ...{ RewindingSubID: '5', OrderSubID: '8', CanReceiveQuantity: '6.0000', MustReturnQuantity: '1.0000' },
    ...{ IsExistVisualUnit: '1', InspectMainID: '' },
  },
}
/**
 * The line is the same for new and changed requests: ApplySubID is '1' though the record says 5,
 * and ApplyMainID is a single blank, not an empty text. ExigenceFlag turns from true into the
 * number 1.
 */
const payment = {
  map: {
    ...own(`ApplyMainID ApplyCode GenerationTypeNumber ApplyPersonCode BaccCode TradingAccountCode SettleCode ExpenseSortCode
      ProjectCode ContractCode Remark`),
    ...{ PayingDate: '', ExigenceFlag: 1 },
  },
  line: {
    ...own(`ApplyDeptCode ApplyPersonCode ApplyBillDate PayablesID PayablesCode OrderMainID OrderCode InvoiceMainID InvoiceCode
      OriginalInvoice InOutCode SettleOutMainID SettleOutCode PayingDate RemarkSub`),
    ...{ ApplyMainID: ' ', ApplySubID: '1', InOutMainID: '', ApplyMoney: '100.50' },
  },
}
/**
 * `record` has no InOutMainID, so the one in the line is the header's.
 */
const giveBack = {
  map: {
    ...own(`InOutMainID InOutCode GenerationTypeNumber PurchaseTypeCode CountermanCode WareHouseCode BillingTypeCode PaymentTermCode
      TransferWayCode SettleCode BaccCode ProjectCode ReferBillCode ArriveAddress ContactPerson TelephoneCode MobileTeleCode PostCode
      PostAddress Fax Email Remark`),
    IsCashSettlement: 1,
  },
  line: {
    ...own(`RemarkSub LocationCode ProductNumber ProductDate InvalidityDate ApplyDeptCode ApplyPersonCode ProjectCode
      PurchaseOrderMainID PurchaseOrderSubID PurchaseOrderCode ReturnNotifyMainID ReturnNotifySubID ReturnNotifyCode MentNotifyMainID
      MentNotifySubID MentNotifyCode AddInOutMainID AddInOutSubID AddInOutCode ContractMainID ContractSubID ContractCode InOutMainID`),
    ...{ IsExistVisualUnit: '1', IsReferCreate: '1', PurchasePrice: '2.0000', PurchaseMoney: '14.00', TaxRate: '13.00' },
  },
}

/**
 * Today's date and the person who is logged in. If a draft overwrote them, the header's
 * 2020-01-01, 'DeptCode' and 'PersonCode' would show instead.
 */
const user = { BillDate: today, DeptCode: 'D1', PersonCode: 'P1' }
// Each row: screen, action that makes the draft, expected header and line. Later spreads win, so
// `empty` clears members that the server's header holds but a new document starts without. W1 and
// 01 are what the test itself picks for CGRewinding. The 100.5 of CGPayingApply is the amount of
// its one line, not the header's 99.
test.each([
  [
    'CGRewindingCiteCreate',
    'OrderCreate',
    {
      ...{ ...arrival.map, ...empty('RewindingMainID RewindingCode OrderCode Remark') },
      ...{ GenerationTypeNumber: 'GenerationTypeNumber', WareHouseCode: 'W1', BillingTypeCode: '01' },
    },
    { ...arrival.line, ...draftedUnit, RewindingSubID: '1', Quantity: '3.0000' },
  ],
  [
    'CGInspectCreate',
    'RewindingCreate',
    { ...inspection.map, ...empty('InspectMainID InspectCode InspectMethodCode Remark') },
    { ...inspection.line, ...draftedUnit, InspectSubID: '1', Quantity: '3.0000' },
  ],
  ['CGPayingApplyCiteCreate', 'StockCreate', { ...payment.map, ApplyMoney: '100.5' }, payment.line],
  [
    'KFStockExitCiteCreate',
    'StockInCreate',
    giveBack.map,
    { ...giveBack.line, ...draftedUnit, InOutSubID: '1', InQuantity: '3.0000' },
  ],
])('%s takes from its draft what is the document’s, and nothing that is the user’s', async (screen, draft, map, line) => {
  const name = screen.replace(/(Cite)?Create$/, '')
  answer({ [`/${name}/${draft}`]: { code: 200, data: { MainTable: [header], SubTable: [drafted] } } })
  void open(screen, { id: ['1,2'], code: 4 })
  await expect.poll(lines).toHaveLength(1)
  // Billing type and warehouse aren't taken from the draft, so the save is refused for one after
  // the other. Neither refusal may reach the server: a single Insert is expected below.
  if (name === 'CGRewinding') {
    await refused('请填写开票类型')
    await turn('BillingType', '普通发票')
    await refused('请填写仓库')
    await turn('WareHouse', '原料库')
  }
  await button('保存').click()
  await said('创建成功!')
  expect(sent(`/${name}/Insert`)).toEqual([{ map: { ...user, ...map }, lines: [line] }])
})

const stored = { BillDate: '2020-01-01', ...own('DeptCode PersonCode') }
// CGRewinding and CGPayingApply keep the date 2020-01-01, CGInspect and KFStockExit move to today,
// which therefore has to be spread after `stored`. RewindingSubID and InOutSubID stay 5, while
// InspectSubID and ApplySubID start again from 1. The payment request keeps its 99 although its
// line says 100.50, as no line was touched.
test.each([
  [
    'CGRewinding',
    {
      ...{ ...stored, ...arrival.map, ...own('RewindingMainID RewindingCode WareHouseCode BillingTypeCode OrderCode Remark') },
      GenerationTypeNumber: 'ManuallyCreate',
    },
    { ...arrival.line, ...storedUnit, RewindingSubID: '5', Quantity: '7.0000' },
  ],
  [
    'CGInspect',
    { ...stored, ...inspection.map, ...own('InspectMainID InspectCode InspectMethodCode Remark'), BillDate: today },
    { ...inspection.line, ...storedUnit, InspectMainID: 'InspectMainID', InspectSubID: '1', Quantity: '7.0000' },
  ],
  ['CGPayingApply', { ...stored, ...payment.map, ...own('PayingDate MakeDate Maker'), ApplyMoney: '99' }, payment.line],
  [
    'KFStockExit',
    { ...stored, ...giveBack.map, BillDate: today },
    { ...giveBack.line, ...storedUnit, InOutSubID: '5', InQuantity: '7.0000' },
  ],
])('%s that is changed sends back all that was stored', async (name, map, line) => {
  answer({ [`/${name}/getOne`]: { code: 200, data: { MainTable: [header], SubTable: [record] } } })
  void open(name + 'Update', { id: 'M1' })
  await expect.poll(lines).toHaveLength(1)
  await button('保存').click()
  await said('修改成功!')
  expect(sent(`/${name}/Update`)).toEqual([{ map, lines: [line] }])
})

// ---- What is asked, and what follows from it ----------------------------------------------------------

const dates = 'billDateStart billDateEnd'
const bought = `${dates} DeptCode MaterialCode MaterialSortCode BaccCode`
// Each row: screen, action of the draft it leads to, members of a row's key, and filters. The
// order within the key counts, since its members are joined into one text.
test.each([
  ['CGRewindingReferOrder', 'OrderCreate', 'OrderMainID,OrderSubID,MayReferQuantity', `${bought} PersonCode OrderCode`],
  [
    'CGInspectReferRewinding',
    'RewindingCreate',
    'RewindingMainID,RewindingSubID,MayReferQuantity',
    `${bought} WareHouseCode OrderCode RewindingCode`,
  ],
  ['CGPayingApplyReferOrder', 'OrderCreate', 'OrderMainID,OrderSubID', `${dates} DeptCode PersonCode BaccCode OrderCode`],
  ['CGPayingApplyReferInvoice', 'InvoiceCreate', 'InvoiceMainID,InvoiceSubID', `${dates} BaccCode OriginalInvoice InvoiceCode`],
  ['CGPayingApplyReferSettleOut', 'SettleOutCreate', 'SettleOutMainID,SettleOutSubID', `${dates} BaccCode SettleOutCode`],
  ['CGPayingApplyReferStock', 'StockCreate', 'InOutMainID,InOutSubID', `${dates} BaccCode InOutCode`],
  ['CGPayingApplyReferPayables', 'PayablesCreate', 'PayablesID,InOutCode', `${dates} BaccCode PayablesCode`],
  ['KFStockExitReferOrder', 'OrderCreate', 'OrderMainID,OrderSubID,MayReferQuantity', `${bought} OrderCode`],
  [
    'KFStockExitReferReturnNotify',
    'ReturnNotifyCreate',
    'ReturnNotifyMainID,ReturnNotifySubID,MayReferQuantity',
    `${bought} ReturnNotifyCode OrderCode`,
  ],
  [
    'KFStockExitReferMentNotify',
    'MentNotifyCreate',
    'MentNotifyMainID,MentNotifySubID,MayReferQuantity',
    `${bought} MentNotifyCode`,
  ],
  ['KFStockExitReferStockIn', 'StockInCreate', 'InOutMainID,InOutSubID,MayReferQuantity', `${bought} WareHouseCode InOutCode`],
])('%s leads to the draft of its own kind', async (screen, draft, key, filter) => {
  // 'CGRewindingReferOrder' is cut into 'CGRewinding' and 'ReferOrder'.
  const [name, action] = [screen.replace(/Refer.*/, ''), screen.replace(/.*(?=Refer)/, '')]
  // The row has just the members of the key, each with its own name as value. Joined by commas,
  // the values spell `key` itself, which is why `[key]` can be expected below.
  answer({ [`/${name}/${action}`]: { code: 200, rows: [own(key.replaceAll(',', ' '))], total: 1, pageCount: 1 } })
  void open(screen)
  await page.getByRole('checkbox').first().click()
  await button('创建(1)').click()
  await expect.poll(() => asked(`/${name}/${draft}`)).toEqual([{ id: [key] }])
  // Compared exactly: one request for page 1, with each filter present but empty. A filter that a
  // screen gains or loses must be changed in the table, too.
  expect(asked(`/${name}/${action}`)).toEqual([{ page: 1, ...empty(filter) }])
})

// The second column goes before 'StatusCode': CGPayingApply asks with ApplyStatusCode '01'.
test.each([
  ['CGRewinding', 'Rewinding', 'OrderCode DeptCode BaccCode WareHouseCode RewindingCode'],
  ['CGInspect', 'Inspect', 'InspectCode OrderCode DeptCode BaccCode WareHouseCode'],
  ['CGPayingApply', 'Apply', 'ApplyCode DeptCode BaccCode ApplyPersonCode ProjectCode'],
  ['KFStockExit', 'StockExit', 'PurchaseOrderCode InOutCode PersonCode DeptCode BaccCode WareHouseCode'],
])('the list of %s asks for its first state', async (name, status, filter) => {
  void open(name)
  await expect
    .poll(() => asked(`/${name}/getList`))
    .toEqual([{ [status + 'StatusCode']: '01', page: 1, ...empty(`${dates} ${filter}`) }])
})

// As members hold their own names, the question tells which one it quotes: CGInspect asks by
// OrderCode, not by InspectCode.
test.each([
  ['CGRewinding', '确认要提交到货单RewindingCode吗？', 'RewindingMainID'],
  ['CGInspect', '确认要提交订单OrderCode吗？', 'InspectMainID'],
  ['CGPayingApply', '确认要提交申请ApplyCode吗？', 'ApplyMainID'],
  ['KFStockExit', '确认要提交申请InOutCode吗？', 'InOutMainID'],
])('%s is submitted by the name that people know it by', async (name, question, key) => {
  answer({ [`/${name}/getOne`]: { code: 200, data: { MainTable: [{ ...header, Checker: '' }], SubTable: [record] } } })
  void open(name + 'Details', { [key]: 'M1' })
  await expect.poll(lines).toHaveLength(1)
  await button('操作').click()
  await button('提交').click()
  await said(question)
  await button('确定').click()
  // M1 was given on opening; the document that was read holds another value for this key, so that
  // one isn't what is sent.
  await expect.poll(() => asked(`/${name}/Check`)).toEqual([{ [key]: 'M1' }])
})

// ---- What only one of them does ---------------------------------------------------------------------

test.each(['CGRewinding', 'CGInspect', 'CGPayingApply', 'KFStockExit'])(
  'once a change of %s is saved, the details below say what is so now',
  async name => {
    const stored = (Remark: string) => ({
      code: 200,
      data: { MainTable: [{ ...header, Checker: '', Remark }], SubTable: [record] },
    })
    answer({ [`/${name}/getOne`]: stored('早') })
    void open(name + 'Details', { id: 'M1' })
    await said('早')
    for (const next of ['操作', '修改']) await button(next).click()
    // The form must have loaded 早 before the answer changes. It then saves 早, so 晚 can reach the
    // details only if they read the document again.
    await expect.element(button('保存')).toBeEnabled()
    answer({ [`/${name}/getOne`]: stored('晚') })
    await button('保存').click()
    // After this save another screen comes first, and has to be left before the details show.
    if (name === 'CGRewinding') {
      await said('采购到货记录')
      await button('返回').click()
    }
    await said('晚')
  },
)

test('an arrival by hand keeps its taxes, and is not saved without pieces', async () => {
  const goods = (MatInCode: string) => ({ MatInCode, MaterialName: MatInCode, VisualUnitBaseRate: 4, TaxRate: 13 })
  answer({
    '/admin/getHelpMaterial_Multiple': { code: 200, rows: [goods('G1'), goods('G2')] },
    '/admin/getMaterial_Cg_JudgeReturn': { code: 200, rows: [goods('G1'), goods('G2')] },
    '/admin/getSupplierConditionfilter': lookup('Bacc', ['S1', '力达电机']),
  })
  void open('CGRewindingCreate')
  await button('选择货品').click()
  for (const name of ['G1', 'G2']) await page.getByRole('checkbox', { name }).click()
  await button('选择').click()
  await button('已选货品(2)').click()
  await button('确定').click()
  await expect.poll(lines).toHaveLength(2)

  await turn('PurchaseType', '生产采购')
  // The lookup offers 普通发票 alone, so this choice is the form's own. The tax rate of 13 must
  // outlast it.
  await turn('BillingType', '无需发票')
  await turn('WareHouse', '原料库')
  element('Bacc').click()
  await page.getByText('力达电机').click()
  await button('完成(1)').click()
  await type('2InTaxPrice', '2')
  await type('2Quantity', '12')
  await refused('第1条货品件数未填写')
  await type('1VisualUnitQuantity', '0.5')
  await button('保存').click()
  await said('创建成功!')
  const figures = sent('/CGRewinding/Insert')[0]!.lines.map((line: Row) =>
    names('Quantity VisualUnitQuantity InTaxMoney TaxRate ProductNumber IsInspect').map(name => line[name]),
  )
  expect(figures).toEqual([
    ['2.0000', '0.50', '.00', '13.00', '', '0'],
    ['12.0000', '3.00', '24.00', '13.00', '', '0'],
  ])
})

test('each line of an inspection has a result of its own, and pieces only where they are counted', async () => {
  const line = { ...drafted, InspectResultCode: '', VisualUnitQuantity: '' }
  const SubTable = [{ ...line, IsExistVisualUnit: false }, line]
  answer({ '/CGInspect/RewindingCreate': { code: 200, data: { MainTable: [header], SubTable } } })
  void open('CGInspectCreate', { id: ['1,2,3'] })
  await expect.poll(lines).toHaveLength(2)
  await turn('2InspectResult', '让步接收')
  await refused('第2条货品件数未填写')
  await type('2VisualUnitQuantity', '1')
  await type('2MustReturnQuantity', '0')
  await button('保存').click()
  await said('创建成功!')
  expect(sent('/CGInspect/Insert')[0]!.lines.map((line: Row) => line.InspectResultCode)).toEqual(['', '2'])
})

test('an inspection without arrivals asks for them instead of a draft', async () => {
  void open('CGInspectCreate')
  await said('请先在“采购到货创建”里选择到货单')
  await expect.element(button('保存')).toBeDisabled()
  expect(asked('/CGInspect/RewindingCreate')).toEqual([])
})

test('what a payment request asks for is what its lines add up to, once one of them was changed', async () => {
  // The stored 99 stays until a line is typed in, though the lines don't add up to it. Then 0.1 +
  // 0.2 + 0 must read '0.3', where plain floating point gives 0.30000000000000004.
  const SubTable = [0.1, 0.2, null].map(ApplyMoney => ({ ...record, ApplyMoney }))
  const MainTable = [{ ...header, GenerationTypeNumber: 'PayingApply03 ' }]
  answer({ '/CGPayingApply/getOne': { code: 200, data: { MainTable, SubTable, DetailTable: [record] } } })
  void open('CGPayingApplyUpdate', { id: 'M1' })
  const bill = '发票单号-InvoiceCode 发票号-OriginalInvoice'
  // The fourth heading is the record of DetailTable, named by its goods. Its ApplyMoney of 100.5
  // must stay out of the sum.
  await expect.poll(lines).toEqual([`1 ${bill}`, `2 ${bill}`, `3 ${bill}`, expect.stringContaining('MaterialName-MaterialCode')])
  expect(texts('#ApplyMoneys')).toEqual(['99'])
  await type('3ApplyMoney', '0')
  expect(texts('#ApplyMoneys')).toEqual(['0.3'])
})

test('a payment request by hand is a header and one line that says nothing', async () => {
  answer({
    '/admin/getTradingAccount_Help': lookup('TradingAccount', ['A1', '基本户']),
    '/admin/getExpenseSort_Help': lookup('ExpenseSort', ['E1', '材料款']),
    '/admin/getHelpPersonConditionfilter': lookup('Person', ['P2', '孙浩']),
    '/admin/getSupplierConditionfilter': lookup('Bacc', ['S1', '力达电机']),
  })
  void open('CGPayingApplyCreate')
  const pick = async (id: string, name: string) => {
    element(id).click()
    await page.getByText(name).click()
    await button('完成(1)').click()
  }
  await refused('请填写申请人')
  await pick('ApplyPerson', '孙浩')
  await pick('Bacc', '力达电机')
  await turn('TradingAccount', '基本户')
  await turn('ExpenseSort', '材料款')
  await type('ApplyMoney', '一千')
  await refused('请填写申请金额')
  await type('ApplyMoney', '1200.5')
  element('ExigenceFlag').click()
  await button('保存').click()
  await said('创建成功!')
  // Even without anything to refer to, one line is sent, an empty object. ApplyPersonCode is the
  // P2 that was picked, while PersonCode stays the user's P1.
  expect(sent('/CGPayingApply/Insert')).toEqual([
    {
      map: {
        ...{ ...user, ...empty('ApplyMainID ApplyCode SettleCode PayingDate ProjectCode ContractCode Remark') },
        ...{ GenerationTypeNumber: 'ManuallyCreate', ApplyPersonCode: 'P2', BaccCode: 'S1', TradingAccountCode: 'A1' },
        ...{ ExpenseSortCode: 'E1', ApplyMoney: '1200.5', ExigenceFlag: 1 },
      },
      lines: [{}],
    },
  ])
  // Once saved, the form stands there blank, ready for another request.
  await expect.poll(() => [element('ApplyMoney').value, texts('#ApplyPersonName')]).toEqual(['', ['']])
})

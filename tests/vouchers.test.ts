/*
 * Drives the voucher screens in a real browser against canned server answers and checks what they
 * send back. The expected vouchers are derived at the top from one header and one record: fields
 * picked with `some` change on both sides at once, while converted ones are written out by hand.
 * Each test sets the answers it still needs, opens a screen, acts as a user would and then
 * compares the requests made. Three kinds of voucher share the steps, and the tables hold where
 * they differ.
 */
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { names } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import { baseStorage } from '../src/platform/store'
import { answer, asked, button, empty, lines, open, said, sent, some, tap, today, turn } from './app'

/**
 * Builds the answer of a lookup with a single row: named('SellType', '内销') gives SellTypeCode '7'
 * and SellTypeName '内销'. Lookups built here share the code '7', which a later test expects as
 * WareHouseCode and as LocationCode.
 */
const named = (stem: string, name: string, more: Row = {}) => ({
  code: 200,
  rows: [{ [stem + 'Code']: '7', [stem + 'Name']: name, ...more }],
})

beforeEach(() =>
  answer({
    '/admin/getAppriseWareHouse_Help': named('WareHouse', '立体库', { IsExistLocation: true }),
    '/admin/getBillingType_Help': named('BillingType', '普通发票'),
    '/admin/getPurchaseType_Help': named('PurchaseType', '生产采购'),
    '/admin/getSellType_Help': named('SellType', '内销'),
    '/admin/getSupplierConditionfilter': named('Bacc', '永固紧固件'),
    '/admin/getBaccConditionfilter': named('Bacc', '东方机械'),
    '/admin/getLocation_Help': named('Location', '一排二列'),
    '/admin/getProductNumber_Help': { code: 200, rows: [{ ProductNumber: 'B2' }] },
    '/admin/getHelpPersonConditionfilter': named('Person', '孙浩'),
  }),
)

/** As much as a server may know of a voucher, and of the lines that it is made from. */
const header: Row = {
  ...{ InOutMainID: 'M1', InOutCode: 'N1', BillDate: '2020-01-01', GenerationTypeNumber: 'Made', ReferBillCode: 'R1' },
  ...{ DeptCode: 'D9', PersonCode: 'P9', CountermanCode: 'P2', WareHouseCode: 'W1', BaccCode: 'K1', ProjectCode: 'X1' },
  ...{ PurchaseTypeCode: '1', SellTypeCode: '2', VoteSystemTypeCode: '3', BillingTypeCode: '03', PaymentTermCode: '4' },
  ...{ TransferWayCode: '5', SettleCode: '6', TrafficUnitCode: 'T1', TrafficNumber: 'YD1', IsCashSettlement: true },
  ...{ ArriveAddress: '1', ContactPerson: '2', TelephoneCode: '3', MobileTeleCode: '4', PostCode: '5', PostAddress: '6' },
  ...{ Fax: '7', Email: '8', Remark: ' 急' },
}
const links = (stem: string) => ({ [stem + 'MainID']: 'S1', [stem + 'SubID']: '4', [stem + 'Code']: 'C1' })
/**
 * Values are raw here: numbers, booleans and a goods code with a space at its end. What is sent
 * differs: 'G1 ' loses its space, true becomes '1' and 13 becomes '13.00', while the leading space
 * of the remark stays.
 */
const record: Row = {
  ...{ MatInCode: 'G1 ', MaterialName: 'G1', MaterialCode: 'G1', UnitCode: '02', UnitBaseRate: 1, RemarkSub: ' 轻放' },
  ...{ IsExistVisualUnit: true, VisualUnitCode: '03', VisualUnitBaseRate: 10, VisualUnitQuantity: 0.333, LocationCode: 'A1' },
  ...{ IsBatchManage: 1, ProductNumber: 'B1', IsGuaranteePeriod: 1, ProductDate: '2020-01-01', InvalidityDate: '2021-01-01' },
  ...{ ApplyDeptCode: 'D9', ApplyPersonCode: 'P9', ProjectCode: 'X9', IsReferCreate: true, TaxRate: 13 },
  ...{ PurchasePrice: 2, PurchaseMoney: 10, InTaxPrice: 2, InTaxMoney: 10, ...links('Contract') },
}

const contact = 'ArriveAddress ContactPerson TelephoneCode MobileTeleCode PostCode PostAddress Fax Email'
/**
 * The space at the end matters: names are appended directly, and without it Email and
 * PurchaseTypeCode would run together into one unknown name.
 */
const common = `BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode CountermanCode WareHouseCode BillingTypeCode
  PaymentTermCode TransferWayCode SettleCode BaccCode ProjectCode ReferBillCode Remark ${contact} `
const bought = { ...some(header, common + 'PurchaseTypeCode'), IsCashSettlement: 1 }
const sold = some(header, common + 'SellTypeCode VoteSystemTypeCode TrafficUnitCode TrafficNumber')

const line = {
  ...some(record, 'UnitCode RemarkSub VisualUnitCode LocationCode ProductNumber ProductDate InvalidityDate'),
  ...some(record, 'ApplyDeptCode ApplyPersonCode ProjectCode ContractMainID ContractSubID ContractCode'),
  ...{
    MatInCode: 'G1',
    UnitBaseRate: '1',
    IsExistVisualUnit: '1',
    VisualUnitBaseRate: '10',
    IsReferCreate: '1',
    TaxRate: '13.00',
  },
}
const unlinked = (stem: string) => empty(`${stem}MainID ${stem}SubID ${stem}Code`)
/**
 * Receipts round pieces to two decimals, so 0.333 becomes '0.33', where the other vouchers keep
 * '0.333'. Prices have four decimals and money two. The links are listed even where a line has no
 * such source.
 */
const received = {
  ...{ ...line, VisualUnitQuantity: '0.33', PurchasePrice: '2.0000', PurchaseMoney: '10.00' },
  ...{ ...unlinked('PurchaseOrder'), ...unlinked('Rewinding'), ...unlinked('BlueInvoice') },
}
const priced = { ...line, VisualUnitQuantity: '0.333', InTaxPrice: '2.0000', InTaxMoney: '10.00', ...unlinked('SellOrder') }
const issued = { ...priced, ...unlinked('Delivery') }
const returned = { ...priced, ...unlinked('Reject') }

// Columns: voucher, source as it stands in the address, the stem under which a line keeps that
// source, the field of its quantity, the expected header and the expected line. Address and stem
// can differ: Order means PurchaseOrder for a receipt and SellOrder for the others.
test.each([
  ['KFStockIn', 'Order', 'PurchaseOrder', 'InQuantity', bought, received],
  ['KFStockIn', 'Rewinding', 'Rewinding', 'InQuantity', bought, received],
  ['KFStockIn', 'Invoice', 'BlueInvoice', 'InQuantity', bought, received],
  ['KFSellOut', 'Order', 'SellOrder', 'OutQuantity', sold, issued],
  ['KFSellOut', 'Delivery', 'Delivery', 'OutQuantity', sold, issued],
  ['KFSellExit', 'Order', 'SellOrder', 'OutQuantity', sold, returned],
  ['KFSellExit', 'Reject', 'Reject', 'OutQuantity', sold, returned],
])('%s is made from ticked lines of %s, and says of each where it is from', async (...row) => {
  const [name, source, from, quantity, map, made] = row
  const unit = { PUUnitCode: '01', PUUnitBaseRate: 100, ReferQuantity: 50 }
  // The second line has nothing but goods and a negative quantity, so it shows what is sent for
  // absent fields. InOutSubID 7 must not survive in the first: new lines are numbered from 1.
  answer({
    [`/${name}/Refer${source}`]: { code: 200, rows: [{ ...links(source), MayReferQuantity: 50 }], total: 1, pageCount: 1 },
    [`/${name}/${source}Create`]: {
      code: 200,
      data: {
        MainTable: [{ ...header, ...empty('InOutMainID InOutCode') }],
        SubTable: [
          { ...record, ...unit, ...links(from), InOutSubID: 7 },
          { MatInCode: 'G1 ', ReferQuantity: -1 },
        ],
      },
    },
  })
  void open(`${name}Refer${source}`)
  await page.getByRole('checkbox').first().click()
  await button('创建(1)').click()
  await expect.poll(lines).toHaveLength(2)
  await button('保存').click()
  await said('创建成功!')
  // The ticked line is asked for by main id, sub id and quantity in one string: 'S1', '4' and 50.
  expect(asked(`/${name}/${source}Create`)).toEqual([{ id: ['S1,4,50'] }])
  // What was taken is no longer offered.
  await expect.poll(() => asked(`/${name}/Refer${source}`)).toHaveLength(2)

  const [saved] = sent(`/${name}/Insert`)
  // Apart from receipts, a new voucher doesn't take over the header's VoteSystemTypeCode '3',
  // whereas a changed one keeps it.
  const chosen = name === 'KFStockIn' ? {} : { VoteSystemTypeCode: '' }
  const user = { BillDate: today, DeptCode: 'D1', PersonCode: 'P1', ...empty('InOutMainID InOutCode') }
  expect(saved!.map).toEqual({ ...map, ...user, ...chosen })
  const own = { UnitCode: '01', UnitBaseRate: '100', [quantity]: '50.0000', InOutSubID: '1', InOutMainID: '' }
  expect(saved!.lines[0]).toEqual({ ...made, ...links(from), ...own })
  const blanks = names('UnitCode UnitBaseRate IsExistVisualUnit VisualUnitCode VisualUnitBaseRate')
  expect(saved!.lines[1]).toMatchObject({
    ...Object.fromEntries(blanks.map(name => [name, ' '])),
    ...empty('IsReferCreate RemarkSub LocationCode ProductNumber ProductDate ProjectCode ContractCode'),
    ...{ MatInCode: 'G1', InOutSubID: '2', [quantity]: '-1.0000', TaxRate: '.00' },
  })
})

// IsReferCreate is true in the stored record, yet a receipt sends the text '1' and the others the
// number 0.
test.each([
  ['KFStockIn', 'InQuantity', bought, { ...received, IsReferCreate: '1' }],
  ['KFSellOut', 'OutQuantity', sold, { ...issued, IsReferCreate: 0 }],
  ['KFSellExit', 'OutQuantity', sold, { ...returned, IsReferCreate: 0 }],
])('%s that is changed keeps its date, its people and the numbers of its lines', async (name, quantity, map, kept) => {
  // The numbers 3 and 7 leave a gap, which would be lost if lines were counted anew. The quantity
  // has five decimals to show rounding to four: 12.34567 becomes '12.3457'.
  const SubTable = [3, 7].map(InOutSubID => ({ ...record, InOutSubID, [quantity]: 12.34567 }))
  answer({ [`/${name}/getOne`]: { code: 200, data: { MainTable: [header], SubTable } } })
  const closed = open(name + 'Update', { id: 'M1' })
  await expect.poll(lines).toEqual(['3 G1（G1）', '7 G1（G1）'])
  await button('保存').click()
  await closed
  const stored = { ...kept, [quantity]: '12.3457', InOutMainID: 'M1' }
  expect(sent(`/${name}/Update`)).toEqual([
    {
      map,
      lines: [
        { ...stored, InOutSubID: '3' },
        { ...stored, InOutSubID: '7' },
      ],
    },
  ])
})

const wheel = (id: string, text: string) => () => turn(id, text)
async function choose(text: string) {
  await page.getByText(text).click()
  await button('完成(1)').click()
  await expect.element(button('保存')).toBeVisible()
}
const picker = (id: string, text: string) => () => {
  tap(id)
  return choose(text)
}
const terms = { 请填写开票类型: wheel('BillingType', '普通发票') }
const warehouse = wheel('WareHouse', '立体库')
/**
 * Each key is the message that saving brings, each value the step that settles it. The order is
 * that in which the screen asks, and Object.entries keeps it: customer, billing type, kind of
 * sale, warehouse.
 */
const sale = {
  ...{ 请填写客户: picker('Bacc', '东方机械'), ...terms },
  ...{ 请填写销售类型: wheel('SellType', '内销'), 请填写仓库: warehouse },
}
const purchase = {
  ...{ 请填写供应商: picker('Bacc', '永固紧固件'), ...terms },
  ...{ 请填写采购类型: wheel('PurchaseType', '生产采购'), 请填写仓库: warehouse },
}

test.each([
  ['KFStockIn', 'StockInlsshuju', 'InQuantity', purchase],
  ['KFSellOut', 'SellOutlsshuju', 'OutQuantity', sale],
  ['KFSellExit', 'SellExitlsshuju', 'OutQuantity', sale],
])('%s by hand asks for one thing after another; what is picked belongs to its line', async (name, draft, quantity, steps) => {
  // Both lines hold the same goods, so a pick can be put in its place by line number alone. Ids of
  // fields begin with that number, as in '2Location'.
  const same = { MatInCode: 'G1', MaterialName: 'G1', MaterialCode: 'G1', UnitBaseRate: 8, IsBatchManage: 'true' }
  const rows = [1, 2].map(InOutSubID => ({ ...same, InOutSubID, [quantity]: 1 }))
  baseStorage.setItem(draft, undefined, { title: '', rows })
  void open(name + 'Create')
  await expect.poll(lines).toHaveLength(2)
  await userEvent.fill(document.getElementById('1VisualUnitQuantity')!, '0.125')
  // Saving reports one thing at a time; each round settles it, so that the next round meets the
  // next message. After the last round the voucher isn't saved yet.
  for (const [message, mend] of Object.entries(steps)) {
    await button('保存').click()
    await said(message)
    await mend()
  }
  await userEvent.fill(document.getElementById('1ProductNumber')!, ' B1')
  await button('选择').nth(1).click()
  await choose('B2')
  // Needs the warehouse from the steps above: its code '7' goes along in the request for
  // locations.
  await picker('2Location', '一排二列')()
  expect([asked('/admin/getProductNumber_Help'), asked('/admin/getLocation_Help')]).toMatchObject([
    [{ MatInCode: 'G1' }],
    [{ WareHouseCode: '7' }],
  ])
  await button('保存').click()
  await said('创建成功!')
  const pieces = name === 'KFStockIn' ? '0.13' : '0.125'
  expect(sent(`/${name}/Insert`)[0]!.lines).toMatchObject([
    { InOutSubID: '1', ProductNumber: ' B1', LocationCode: '', IsReferCreate: 0, VisualUnitQuantity: pieces },
    { InOutSubID: '2', ProductNumber: 'B2', LocationCode: '7', IsReferCreate: 0 },
  ])
  expect([lines(), baseStorage.getItem(draft)]).toEqual([[], undefined])
})

test('a receipt by hand needs goods', async () => {
  void open('KFStockInCreate')
  await expect.element(button('保存')).toBeVisible()
  // No draft supplies lines here. The other steps are settled first, so that the missing goods are
  // what is left to complain of.
  for (const mend of Object.values(purchase)) await mend()
  await button('保存').click()
  await said('请选择货品')
})

test.each([
  ['KFStockIn', 'InOutMainID'],
  ['KFSellOut', 'InOutMainID'],
  ['KFSellExit', 'StockInMainID'],
])('what is done to %s names it by %s', async (name, key) => {
  answer({ [`/${name}/getOne`]: { code: 200, data: { MainTable: [{ ...header, Checker: '' }], SubTable: [record] } } })
  const closed = open(name + 'Details', { InOutMainID: 'M1' })
  for (const label of ['操作', '提交', '确定']) await button(label).click()
  await closed
  // Exactly one request is expected. KFSellExit is opened with InOutMainID like the others, but
  // sends the id as StockInMainID.
  expect(asked(`/${name}/Check`)).toEqual([{ [key]: 'M1' }])
})

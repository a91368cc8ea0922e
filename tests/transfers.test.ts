/*
 * Works the screens for issuing goods, moving them out and in, requesting transfers and listing
 * stock, and compares the requests they send. One header and one record, filled with more than a
 * single document passes on, supply most of the data, and some picks from them what a given
 * document should send. Expected lines are built by spreading: the common line first, then where
 * it is from, then unit and keys, so later parts replace earlier ones.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Row } from '../src/lib/document/definition'
import { baseStorage } from '../src/platform/store'
import { answer, asked, button, empty, lines, open, said, sent, some, take, tap, texts, today, turn } from './app'

const store = (WareHouseCode: string, WareHouseName: string, IsExistLocation: boolean) => ({
  WareHouseCode,
  WareHouseName,
  IsExistLocation,
})
const operations = { code: 200, rows: [{ OperationTypeCode: '1', OperationTypeName: '日常' }] }
// W1 has locations and W2 has none, which matters when goods are given a place. Tests that call
// answer again add to these lists: the stock test still picks 平库 from here.
beforeEach(() =>
  answer({
    '/admin/getAppriseWareHouse_Help': { code: 200, rows: [store('W1', '立体库', true), store('W2', '平库', false)] },
    '/admin/getOperationType_PickingOut_Help': operations,
    '/admin/getOperationType_MoveOut_Help': operations,
    '/admin/getHelpPersonConditionfilter': { code: 200, rows: [{ PersonCode: 'P2', PersonName: '孙浩' }] },
    '/admin/getLocation_Help': { code: 200, rows: [{ LocationCode: 'A2', LocationName: '一排二列' }] },
  }),
)

/**
 * Keys of vouchers and of transfer requests together, so that one header fits both.
 */
const keys = { InOutMainID: 'M1', InOutCode: 'N1', ApplyMoveMainID: 'M1', ApplyMoveCode: 'N1', ReferBillCode: 'R1' }
/**
 * Different from the user's D1 and P1, as the old BillDate is from today, so a test can see
 * whether they were kept or replaced.
 */
const people = { DeptCode: 'D9', PersonCode: 'P9', CountermanCode: 'P2' }
const stores = { WareHouseCode: 'W1', AimWareHouseCode: 'W2' }
const terms = { GenerationTypeNumber: 'Made', OperationTypeCode: '1', ProjectCode: 'X1', Remark: '急' }
const header: Row = { BillDate: '2020-01-01', ...keys, ...people, ...stores, ...terms }

// As much as a server may know of a line, the keys of what it was made from included.
const goods = { MatInCode: 'G1 ', MaterialCode: 'G1', MaterialName: 'G1', UnitCode: '02', UnitBaseRate: 1, RemarkSub: '轻放' }
/**
 * Loaded as a flag and numbers, sent as text: true becomes 1, 10 stays 10 and 0.5 becomes 0.50.
 */
const pieces = { IsExistVisualUnit: true, VisualUnitCode: '03', VisualUnitBaseRate: 10, VisualUnitQuantity: 0.5 }
const batch = { ProductNumber: 'B1', ProductDate: '2020-01-01', InvalidityDate: '2021-01-01', LocationCode: 'A1' }
const wanted = { ApplyDeptCode: 'D9', ApplyPersonCode: 'P9', ProjectCode: 'X9', IsReferCreate: true }
const receipt = { AddInOutMainID: 'S1', AddInOutSubID: '7', AddInOutCode: 'C1' }
const picking = { PickingApplyMainID: 'Q1', PickingApplySubID: '3', PickingApplyCode: 'C2' }
const request = { ApplyMoveMainID: 'T1', ApplyMoveSubID: '8' }
/**
 * The keys the line has where it was loaded from. A new voucher must not take them over and
 * numbers its lines from 1.
 */
const own = { InOutMainID: 'S1', InOutSubID: 7 }
const record: Row = { ...goods, ...pieces, ...batch, ...wanted, ...receipt, ...picking, ...request, ...own }

/** What a voucher says of it. Without their flags batch and dates have no field, and travel as they came. */
const line = {
  ...some(record, 'UnitCode RemarkSub LocationCode ProductNumber ProductDate InvalidityDate'),
  ...some(record, 'VisualUnitCode ApplyDeptCode ApplyPersonCode ProjectCode'),
  MatInCode: 'G1',
  UnitBaseRate: '1',
  IsExistVisualUnit: '1',
  VisualUnitBaseRate: '10',
  VisualUnitQuantity: '0.50',
  IsReferCreate: '1',
}

// The member that holds the quantity, what the header sends, and by what the line knows where it is from.
const common = `BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode CountermanCode WareHouseCode
  OperationTypeCode ReferBillCode Remark `
/**
 * The record has none of these three, yet an issue must send them, empty.
 */
const apprise = empty('PickAppriseMainID PickAppriseSubID PickAppriseCode')
/**
 * Spread into the rows of the tests as three columns; as const keeps it a tuple, so each column
 * has its own type. The blank at the end of common keeps the member added here from running into
 * Remark.
 */
const issue = ['OutQuantity', common + 'ProjectCode', { ...receipt, ...picking, ...apprise }] as const
/**
 * Goods that leave point to the request, goods that arrive to the receipt. The record holds both,
 * so a mix-up would show when lines are compared whole.
 */
const leaving = ['OutQuantity', common + 'AimWareHouseCode', request] as const
const arriving = ['InQuantity', common + 'AimWareHouseCode', receipt] as const

// The number chooses the draft: for KFPickingOut 2 loads StockInCreate and 3 loads
// PickAppriseCreate, while the id is handed on untouched.
test.each([
  ['KFPickingOut', 1, 'PickingApplyCreate', ...issue],
  ['KFPickingOut', 2, 'StockInCreate', ...issue],
  ['KFPickingOut', 3, 'PickAppriseCreate', ...issue],
  ['KFMoveOut', 1, 'ApplyMoveCreate', ...leaving],
  ['KFMoveIn', 1, 'MoveOutCreate', ...arriving],
])('%s made of sources of kind %i is the user’s, and says where each line is from', async (...row) => {
  const [name, code, draft, quantity, members, from] = row
  const MainTable = [{ ...header, ...empty('InOutMainID InOutCode') }]
  // The PU members go before the line's own unit: 02 at rate 1 gives way to 01 at rate 100, and
  // ReferQuantity 50 fills the quantity as 50.0000.
  const SubTable = [{ ...record, PUUnitCode: '01', PUUnitBaseRate: 100, ReferQuantity: 50 }]
  answer({ [`/${name}/${draft}`]: { code: 200, data: { MainTable, SubTable } } })
  const closed = open(name + 'CiteCreate', { id: ['S1,7,50'], code })
  await expect.poll(lines).toEqual(['1 G1（G1）'])
  await button('保存').click()
  await closed
  expect(asked(`/${name}/${draft}`)).toEqual([{ id: ['S1,7,50'] }])
  const user = { ...empty('InOutMainID InOutCode'), BillDate: today, DeptCode: 'D1', PersonCode: 'P1' }
  const unit = { UnitCode: '01', UnitBaseRate: '100', [quantity]: '50.0000' }
  expect(sent(`/${name}/Insert`)).toEqual([
    { map: { ...some(header, members), ...user }, lines: [{ ...line, ...from, ...unit, InOutSubID: '1', InOutMainID: '' }] },
  ])
})

/**
 * M1 is the key of the header and must win over the record's own S1, or the line would point to
 * the voucher it was loaded from.
 */
const voucher = { ...line, InOutSubID: '7', InOutMainID: 'M1' }
// KFApplyMove sends far less of a line: no dates, no VisualUnit members and nothing about its
// origin.
test.each([
  ['KFPickingOut', issue[0], issue[1], { ...voucher, ...issue[2] }],
  ['KFMoveOut', leaving[0], leaving[1], { ...voucher, ...leaving[2] }],
  ['KFMoveIn', arriving[0], arriving[1], { ...voucher, ...arriving[2] }],
  [
    'KFApplyMove',
    'ApplyQuantity',
    'ApplyMoveMainID ApplyMoveCode BillDate DeptCode PersonCode WareHouseCode AimWareHouseCode Remark',
    {
      ...some(line, 'MatInCode UnitCode UnitBaseRate RemarkSub LocationCode ProductNumber'),
      ApplyMoveSubID: '8',
      ApplyMoveMainID: 'M1',
    },
  ],
])('%s that is changed keeps its date, its people and the numbers of its lines', async (name, quantity, members, kept) => {
  answer({
    [`/${name}/getOne`]: { code: 200, data: { MainTable: [header], SubTable: [{ ...record, [quantity]: 12.34567 }] } },
  })
  const closed = open(name + 'Update', { id: 'M1' })
  await expect.poll(lines).toHaveLength(1)
  await button('保存').click()
  await closed
  // Quantities are rounded to four decimals: 12.34567 becomes 12.3457, where cutting off would
  // give 12.3456.
  expect(sent(`/${name}/Update`)).toEqual([{ map: some(header, members), lines: [{ ...kept, [quantity]: '12.3457' }] }])
})

const handler = async () => {
  tap('Counterman')
  await page.getByText('孙浩').click()
  await button('完成(1)').click()
  await expect.element(button('保存')).toBeVisible()
}
/**
 * Returns a function and turns nothing yet, since the choice must wait until its message has come
 * up.
 */
const wheel = (id: string, text: string) => () => turn(id, text)
const source = wheel('WareHouse', '立体库')
const target = wheel('AimWareHouse', '平库')
const operation = wheel('OperationType', '日常')

const byHand = ['InOutSubID', 'OutQuantity', { IsReferCreate: 0 }] as const

// The order of the steps is part of the test: Object.entries lists such keys as they are written,
// and each save must bring the next message.
test.each([
  ['KFPickingOut', 'PickingOutlsshuju', ...byHand, { 请填写领料员: handler, 请填写仓库: source, 请填写业务类型: operation }],
  [
    'KFMoveOut',
    'MoveOutlsshuju',
    ...byHand,
    { 请填写经办人: handler, 请填写调出仓库: source, 请填写调入仓库: target, 请填写业务类型: operation },
  ],
  ['KFApplyMove', 'Movelsshuju', 'ApplyMoveSubID', 'ApplyQuantity', {}, { 请填写调出仓库: source, 请填写调入仓库: target }],
])('%s by hand asks for one thing after another; goods lie where the warehouse they leave has places', async (...row) => {
  const [name, draft, key, quantity, made, steps] = row
  const { MatInCode, MaterialName } = record
  const rows = [1, 2].map(number => ({ MatInCode, MaterialName, [key]: number, [quantity]: number }))
  baseStorage.setItem(draft, undefined, { title: '', rows })
  void open(name + 'Create')
  await expect.poll(lines).toHaveLength(2)
  for (const [message, mend] of Object.entries(steps)) {
    await button('保存').click()
    await said(message)
    await mend()
  }
  // nth counts from 0, so this is the second line. Its places must be asked for in W1, which the
  // goods leave, and not in W2, where they go.
  await page.getByRole('button', { name: '货位' }).nth(1).click()
  await page.getByText('一排二列').click()
  await button('完成(1)').click()
  await button('保存').click()
  await said('创建成功!')
  expect(asked('/admin/getLocation_Help')).toMatchObject([{ WareHouseCode: 'W1' }])
  expect(sent(`/${name}/Insert`)[0]!.lines).toMatchObject([
    { [key]: '1', [quantity]: '1.0000', LocationCode: '', ...made },
    { [key]: '2', [quantity]: '2.0000', LocationCode: 'A2', ...made },
  ])
  // Once saved, the stored draft must be gone, or the same goods would still be waiting for the
  // next document.
  expect(baseStorage.getItem(draft)).toBeFalsy()
})

// The two screens judge the same gap differently: without a business type a new transfer-in is
// saved, but a changed one is refused. As SubTable is empty, having no lines does not stop it
// either.
test.each([
  ['CiteCreate', 'CountermanCode', '请填写经办人'],
  ['CiteCreate', 'OperationTypeCode', '创建成功!'],
  ['Update', 'PersonCode', '请填写库管员'],
  ['Update', 'OperationTypeCode', '请填写业务类型'],
])('a transfer-in, on %s without %s: %s', async (screen, member, message) => {
  const data = { MainTable: [{ ...header, [member]: '' }], SubTable: [] }
  answer({ '/KFMoveIn/getOne': { code: 200, data }, '/KFMoveIn/MoveOutCreate': { code: 200, data } })
  void open('KFMoveIn' + screen, { id: 'M1', code: 1 })
  // There are no lines to wait for, so the enabled button has to show that the form is ready.
  await expect.element(button('保存')).toBeEnabled()
  await button('保存').click()
  await said(message)
})

// Text, numbers and a null are added up: 10 + 5.5 = 15.5 asked for, 8 and nothing = 8 gone, 0.5 +
// 0.5 = 1 arrived.
test('a transfer request adds up what was asked for, what left and what arrived', async () => {
  const place = { LocationName: '一排二列', IsExistLocation: 1 }
  const SubTable = [
    { ...record, ...place, ApplyQuantity: '10.0000', EMoveQuantity: 8, EMoveInQuantity: 0.5 },
    { ...record, ...place, ApplyQuantity: '5.5000', EMoveQuantity: null, EMoveInQuantity: 0.5 },
  ]
  answer({ '/KFApplyMove/getOne': { code: 200, data: { MainTable: [header], SubTable } } })
  void open('KFApplyMoveDetails', { ApplyMoveMainID: 'M1' })
  await expect.poll(() => texts('.totals')).toEqual(['完成数量: 1 申请数量: 15.5 执行数量: 8'])
  await expect.element(page.getByText('货位')).not.toBeInTheDocument()
})

// Adding up the rows would give 3, so 120.5 can come from numberTotal alone. Once a search is
// confirmed, filters left alone change from a blank to empty text.
test('stock is asked for with blanks until something was looked for, and its total is the server’s', async () => {
  const stock = { code: 200, rows: [{ MaterialName: '螺栓', NowQuantity: 3 }], total: 9, numberTotal: '120.5' }
  answer({ '/KFInventory/getList': stock })
  void open('KFInventory')
  await expect.poll(() => texts('.sums')).toEqual(['数量合计： 120.5'])
  await button('筛选').click()
  tap('WareHouse')
  await take('平库')
  await button('确认').click()
  await expect
    .poll(() => asked('/KFInventory/getList'))
    .toEqual([
      { page: 1, WareHouseCode: ' ', MaterialSortCode: ' ', MaterialCode: ' ' },
      { page: 1, WareHouseCode: 'W2', MaterialSortCode: '', MaterialCode: '' },
    ])
})

import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { closeToast } from 'vant'
import type { Row } from '../src/lib/document/definition'
import { windows } from '../src/platform/windows'
import { AddEvection, AddSubsidy } from '../src/reimburse/AddLine'
import { answer, asked, button, element, empty, later, open, person, said, some, take, texts, today, type } from './app'

/** Hour and minute without leading zeros. */
const moment = expect.stringMatching(new RegExp(`^${today} \\d\\d?:\\d\\d?$`))
/**
 * Inputs give their value and other elements their text. An empty input stays '', because ??
 * passes over null and undefined only; an id that isn't there gives undefined.
 */
const shown = (...ids: string[]) => ids.map(id => element(id)?.value ?? element(id)?.innerText)
/** A finger takes its time from one button to another in the same place. */
const save = () => element('baocun').click()
/**
 * Three partial sums and then the total, as one text: '450.3 106 39.5 595.8' can be compared at a
 * glance.
 */
const sums = () => shown('SubsidyMoney', 'ExpenseMoney', 'JourneyMoney', 'ClaimingMoney').join(' ')
/**
 * The tables come as one JSON text in datas. They are spread beside map, so that one toEqual
 * covers the whole request, tables that should be empty included.
 */
const sent = (path: string) => asked(path).map(({ map, datas }) => ({ map, ...JSON.parse(datas) }))
/**
 * Codes are the stem's first letter and the place: ReimburseItem gives R1 and R2, City C1 and C2.
 * The expected lines below rely on this order.
 */
const named = (stem: string, ...rows: string[]) => ({
  code: 200,
  rows: rows.map((name, index) => ({ [stem + 'Code']: `${stem[0]}${index + 1}`, [stem + 'Name']: name })),
})

beforeEach(() =>
  answer({
    '/admin/getHelpReimburseItemConditionfilter': named('ReimburseItem', '出差补助', '住宿费'),
    '/admin/getHelpCityNameConditionfilter': named('City', '南京', '青岛'),
    '/admin/getHelpProjectConditionfilter': named('Project', '泵站大修'),
    '/admin/getHelpDepartmentConditionfilter': named('Dept', '销售一部'),
    '/admin/getHelpTrafficTypeConditionfilter': named('TrafficType', '火车'),
    '/admin/getTradingAccount_Help': {
      code: 200,
      rows: [{ TradingAccountCode: 'T1', TradingAccountName: '基本户', BankCode: 'B1', BankName: '工商银行' }],
    },
    '/admin/getExpenseSort_Help': named('ExpenseSort', '差旅费'),
  }),
)

/** Opens a field's picker and takes a row of it. */
async function choose(field: string, name: string) {
  // The label is only the beginning of the button's name, so the pattern leaves the rest open.
  await page.getByRole('button', { name: new RegExp(`^${field}`) }).click()
  await page.getByRole('radio', { name }).click()
  await button('完成(1)').click()
  // 确定 belongs to the form of the line. Waiting for it makes sure that the picker has gone before
  // the next field is tapped.
  await expect.element(button('确定')).toBeVisible()
}
const item = (name: string) => choose('报销项目', name)
async function bearer() {
  await choose('工程项目', '泵站大修')
  await choose('费用部门', '销售一部')
}

/**
 * D1 and P1 are the first rows that the pickers for department and project offer.
 */
const borne = { DutyDeptCode: 'D1', DutyDeptName: '销售一部', DutyProjectCode: 'P1', DutyProjectName: '泵站大修', RemarkSub: '' }
/**
 * The tax is contained in the amount: 106 at 6 percent holds 106 × 6 / 106 = 6.
 */
const expense = {
  ...{ ...borne, ReimburseItemCode: 'R2', ReimburseItemName: '住宿费', NumberBills: '1' },
  ...{ ExpenseMoney: '106', TaxRate: '6', TaxMoney: '6' },
}
/** Not today: what somebody enters is over. */
const day = `${Number(today.slice(0, 4)) - 1}${today.slice(4)}`
/**
 * TerminalPoint is left empty, which the line allows. A rate of 0 gives a tax of '0', not an empty
 * one.
 */
const journey = {
  ...{ ...borne, ReimburseItemCode: 'R2', ReimburseItemName: '住宿费', NumberBills: '1' },
  ...{ TrafficTypeCode: 'T1', TrafficTypeName: '火车', StartingTime: day, TerminalDate: day, StartingPoint: '上海' },
  ...{ TerminalPoint: '', JourneyMoney: '39.5', TaxRate: '0', TaxMoney: '0' },
}
const standard = { AreaLevelCode: 'A', PostLevelCode: 'B', ControlModeCode: 'Norm', LimitSubsidyPrice: 200 }
/**
 * The money is 3 days at 150.1. What came with the standard is kept in the line and sent along,
 * LimitSubsidyPrice still as a number.
 */
const subsidy = {
  ...{ ...borne, ReimburseItemCode: 'R1', ReimburseItemName: '出差补助', CityCode: 'C1', CityName: '南京', NumberBills: '0' },
  ...{ ...standard, SubsidyQuantity: '3', SubsidyPrice: '150.1', SubsidyMoney: '450.3' },
}
/**
 * Tables without rows are sent as empty lists. It is spread first in the expected objects, so that
 * tables with rows can override it.
 */
const nothing = { SubsidyTable: [], ExpenseTable: [], JourneyTable: [], PurchaseTable: [], ImageDocumentTable: [] }

test('an application by hand: lines from their own screens, sums that follow, and nothing lost when the save fails', async () => {
  const standards = { code: 200, data: [{ ...standard, SubsidyPrice: 150.1 }] }
  answer({ '/admin/BX_ReimburseApply_PriceOperation': standards })
  void open('BXReimburseApplyCreate')
  await button('保存').click()
  await said('报销费用明细不允许为空')

  await button('添加报销补助').click()
  await item('出差补助')
  await choose('出差城市', '南京')
  // The project completes what the price depends on: person, item, city and project. From then on
  // the price can be asked for.
  await bearer()
  await type('SubsidyQuantity', '3')
  // Nobody typed the price: it is the standard's 150.1, and the money follows from it as soon as
  // the days are typed.
  expect(shown('SubsidyPrice', 'SubsidyMoney')).toEqual(['150.1', '450.3'])
  await button('确定').click()
  await said('请仔细检查表单内容！')
  // Zero bills is a valid entry. A field left empty is refused, as the message before shows.
  await type('NumberBills', '0')
  await button('确定').click()
  await expect.poll(sums).toBe('450.3 0 0 450.3')

  await button('添加报销费用').click()
  await item('住宿费')
  await bearer()
  for (const [id, text] of Object.entries({ ExpenseMoney: '106', TaxRate: '6', NumberBills: '1' })) await type(id, text)
  await button('确定').click()

  await button('添加行程费用').click()
  await item('住宿费')
  await choose('交通工具', '火车')
  await bearer()
  const tap = (field: string) => page.getByRole('button', { name: new RegExp(`^${field}`) }).click()
  await tap('出发日期')
  await page.getByText(day.slice(0, 4), { exact: true }).click()
  await button('确认').click()
  // The next wheel starts at the same day.
  await tap('到达日期')
  await button('确认').click()
  await tap('出发地点')
  await said('输入')
  await userEvent.keyboard('上海')
  // The form has a 确定 of its own, so the button is looked for within the dialog that shows 输入.
  const sheet = page.getByRole('dialog').filter({ hasText: '输入' })
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect.element(sheet).not.toBeInTheDocument()
  const typed = { JourneyMoney: '39.5', TaxRate: '0', NumberBills: '1' }
  for (const [id, text] of Object.entries(typed)) await type(id, text)
  await button('确定').click()
  // 450.3, 106 and 39.5 make 595.8.
  await expect.poll(sums).toBe('450.3 106 39.5 595.8')

  await type('ReimburseDescribe', '南京调试')
  // The first failure is an answer with a message of its own, the second is no answer at all. In
  // the latter case the user is told to look into the records first, since the save may have
  // arrived.
  for (const failure of [{ code: 500, message: '预算不足' }, undefined]) {
    answer({ '/admin/BX_ReimburseApply_Insert': failure })
    // The click in save goes straight to the element: it doesn't wait, and on a disabled button it
    // does nothing. So the button has to be usable again first.
    await expect.element(button('保存')).toBeEnabled()
    save()
    await said(failure?.message ?? '网络连接失败，单据可能已经保存，请先到记录里查看')
    expect(sums()).toBe('450.3 106 39.5 595.8')
  }
  // The code comes as text here and must count as success like the number 200.
  answer({ '/admin/BX_ReimburseApply_Insert': { code: '200' } })
  await expect.element(button('保存')).toBeEnabled()
  save()
  await said('报销申请完成!')
  await expect.poll(() => windows.at(-1)!.page).toBe('login')

  // One request, although item, city and project are chosen one after another: nothing is asked
  // while one of them is missing.
  expect(asked('/admin/BX_ReimburseApply_PriceOperation')).toEqual([
    { PersonCode: 'P1', ReimburseItemCode: 'R1', CityCode: 'C1', DutyProjectCode: 'P1' },
  ])
  const saves = sent('/admin/BX_ReimburseApply_Insert')
  // The failed saves must have sent the same content, so a failure changes nothing in the form.
  // The third one is then compared in full.
  expect(saves[1]).toEqual(saves[0])
  // Lines are numbered anew in each table, so all three bear the number 1.
  expect(saves[2]).toEqual({
    map: {
      ...some(person, 'DeptCode PersonCode'),
      ...{ ReimburseApplyMainID: '', BillDate: moment, ReimburseDescribe: '南京调试', ApplyStatusCode: '01', Remark: '' },
    },
    title: '',
    SubsidyTable: [{ ...subsidy, ReimburseApplySubID: 1 }],
    ExpenseTable: [{ ...expense, ReimburseApplySubID: 1 }],
    JourneyTable: [{ ...journey, ReimburseApplySubID: 1 }],
    ...{ LoanTable: [], attachments: [], PurchaseTable: [], ImageDocumentTable: [] },
  })
})

/** An application as the server has it. */
const stored = {
  MainTable: [
    {
      ...{ ReimburseApplyMainID: 7, ReimburseApplyCode: 'BX7', BillDate: '2020-01-01 8:0', ApplyStatusCode: '02' },
      ...{ DeptCode: 'D9', DeptName: '采购部', PersonCode: 'P9', PersonName: '马丽娟', Remark: '急', ReimburseDescribe: null },
      ...{ SubsidyMoney: 0, ExpenseMoney: 30, JourneyMoney: '', ClaimingMoney: 130 },
    },
  ],
  ExpenseTable: [
    { ...expense, ExpenseMoney: 10, ReimburseApplySubID: 4, Extra: 'x' },
    { ...expense, ExpenseMoney: 20, ReimburseApplySubID: 9 },
  ],
  LoanTable: [{ LoanHandleMainID: 3, LoanHandleCode: 'JK3', HandleMoney: 500 }],
  PurchaseTable: [{ InOutMainID: 5, InOutCode: 'RK5', PurchaseMoney: 100, ReimburseApplySubID: 2 }],
}

test('a stored application is changed line by line; its loans and receipts go back with it', async () => {
  answer({ '/admin/BX_ReimburseApply_QueryOne': { code: 200, data: stored } })
  const closed = open('BXReimburseApplyUpdate', { id: 7 })
  await expect.element(page.getByText('报销费用(2)')).toBeVisible()
  // A line's button ends with its amount, so this is the second expense, the one with 20.
  await page.getByRole('button', { name: /20$/ }).click()
  await expect.element(button('确定')).toBeVisible()
  await type('ExpenseMoney', '53')
  // 53 × 6 / 106 = 3. The tax follows the new amount although the rate wasn't touched.
  expect(shown('TaxMoney')).toEqual(['3'])
  await button('确定').click()
  // 10 and 53 make 63. The total also holds the receipt of 100, which has no partial sum among
  // those shown.
  await expect.poll(sums).toBe('0 63 0 163')

  // Of two taps the second must not take another line.
  const remove = document.querySelector<HTMLElement>('[aria-label=删除]')!
  remove.click()
  remove.click()
  await said('是否要删除第1行信息？')
  await button('是').click()
  await expect.poll(sums).toBe('0 53 0 153')
  // The second tap has brought up its own question. Even when that is confirmed, one line must
  // remain.
  await button('是').click()
  await said('报销费用(1)')
  await button('保存').click()
  await said('修改完成!')
  await closed
  // The document keeps its department and person but gets the present moment, and its status '02'
  // becomes '01'. A description of null is sent as empty text. The expense left over is numbered 1
  // instead of 9 and the loan gets a number, whereas the receipt goes back just as it came, with
  // its 2.
  expect(sent('/admin/BX_ReimburseApply_Update')).toEqual([
    {
      map: {
        ...{ ReimburseApplyMainID: '7', ReimburseApplyCode: 'BX7', BillDate: moment, DeptCode: 'D9', PersonCode: 'P9' },
        ...{ ReimburseDescribe: '', ApplyStatusCode: '01', Remark: '急' },
      },
      title: '',
      ...nothing,
      attachments: [],
      ExpenseTable: [{ ...expense, ExpenseMoney: '53', TaxMoney: '3', ReimburseApplySubID: 1 }],
      LoanTable: [{ ...stored.LoanTable[0], ReimburseApplySubID: 1 }],
      PurchaseTable: stored.PurchaseTable,
    },
  ])
})

const maker = { DeptCode: 'D9', DeptName: '采购部', PersonCode: 'P9', PersonName: '马丽娟' }

test('an application is made of loans or of goods that came in, in the name of those whose they are', async () => {
  // The draft carries an old key and an amount of 7. Neither may pass into the new application:
  // its key is sent empty, and the amount is added up from the lines.
  const MainTable = [
    { ...maker, ReimburseApplyMainID: 'old', ReimburseDescribe: '出差', ClaimingMoney: 7, BillDate: '2020-01-01' },
  ]
  const goods = [
    { InOutMainID: 5, InOutCode: 'RK5', PurchaseMoney: 100, TaxMoney: '11.50', RemarkSub: ' 螺栓 ' },
    { InOutMainID: 6, InOutCode: 'RK6', PurchaseMoney: 50.5 },
  ]
  // Goods that came in arrive under the name LoanTable as well. The screen they are opened with
  // decides that they are sent as PurchaseTable.
  answer({
    '/admin/BX_ReimburseApply_LoanHandleCreate': { code: 200, data: { MainTable, LoanTable: stored.LoanTable } },
    '/admin/BX_ReimburseApply/StockInCreate': { code: 200, data: { MainTable, LoanTable: goods } },
  })
  void open('BXReimburseApplyCiteJKCreate', { id: ['3'], code: 1 })
  await expect.element(page.getByText('JK3')).toBeVisible()
  expect(shown('PersonName', 'DeptName')).toEqual(['马丽娟', '采购部'])
  // Loans alone are nothing to be paid for.
  save()
  await said('报销费用明细不允许为空')
  await button('返回').click()

  const closed = open('BXReimburseApplyCiteRKCreate', { id: ['5', '6'], code: 2 })
  // 100 and 50.5. These lines count in the total and leave the three partial sums at 0.
  await expect.poll(sums).toBe('0 0 0 150.5')
  save()
  await said('创建成功!')
  await closed
  // A single request, so the refused save of the loans sent nothing. Here BillDate is the day
  // without a time. Texts are trimmed but '11.50' keeps its zero, and what a receipt lacks is sent
  // as one blank.
  expect(sent('/admin/BX_ReimburseApply_Insert')).toEqual([
    {
      map: {
        ...some(maker, 'DeptCode PersonCode'),
        ...{ ReimburseApplyMainID: '', BillDate: today, ReimburseDescribe: '出差', Remark: '' },
      },
      title: '',
      ...nothing,
      PurchaseTable: [
        { ...{ InOutMainID: '5', PurchaseMoney: '100', TaxMoney: '11.50', RemarkSub: '螺栓' }, ...numbered(1) },
        { ...{ InOutMainID: '6', PurchaseMoney: '50.5', TaxMoney: ' ', RemarkSub: ' ' }, ...numbered(2) },
      ],
    },
  ])
})
/**
 * The test above uses this constant before it is declared. That works because the test's body runs
 * after the whole module has been evaluated.
 */
const numbered = (place: number) => ({ ReimburseApplyMainID: ' ', ReimburseApplySubID: String(place) })

// ---- Lines ----------------------------------------------------------------------------------------

test.each([
  // Amount and rate before, what is typed, and the tax then.
  [{ ExpenseMoney: '106', TaxRate: '' }, { TaxRate: '6' }, '6'],
  [{ ExpenseMoney: '', TaxRate: '13' }, { ExpenseMoney: '100' }, '11.5'],
  [{ ExpenseMoney: '1000', TaxRate: '6' }, { TaxRate: '3' }, '29.13'],
  [{ ExpenseMoney: '50', TaxRate: '' }, { TaxRate: '0' }, '0'],
  [{ ExpenseMoney: '50', TaxRate: '6' }, { TaxRate: '' }, ''],
  [{ ExpenseMoney: '50', TaxRate: '6' }, { ExpenseMoney: '0' }, ''],
  [{ ExpenseMoney: '50', TaxRate: '6' }, { ExpenseMoney: '-5' }, '1'],
  [{ ExpenseMoney: '50', TaxRate: '6' }, { TaxRate: '-5' }, '1', '请输入正确的税率'],
  [{ ExpenseMoney: '50', TaxRate: '' }, { ExpenseMoney: '60' }, '1'],
])('of an expense with %j, after %j the tax is %j', (before, typed, tax, message = '') => {
  // The tax starts as '1', so an expected '1' means that the handler left it alone, as it does for
  // a negative entry or while the rate is still missing. Otherwise it is amount × rate / (100 +
  // rate) to two decimals: 1000 at 3 gives 29.13, and 100 at 13 gives 11.5 without a closing zero.
  const line: Row = { ...before, ...typed, TaxMoney: '1' }
  let heard = ''
  // Each case types one member, and its name picks the handler. What the handler says is caught in
  // heard, which stays empty if nothing is said.
  AddEvection.changed[Object.keys(typed)[0]!]!(line, { ask: async () => undefined, say: text => (heard = text) })
  expect([line.TaxMoney, heard]).toEqual([tax, message])
})

test.each([
  ['SubsidyQuantity', '0', '0'],
  ['SubsidyPrice', '0', '0'],
  ['SubsidyPrice', '20.1', '60.3'],
  // Not typed yet.
  ['SubsidyQuantity', '', '450.3'],
])('an allowance whose %s becomes %j comes to %j', (member, typed, money) => {
  // The line starts with 3 days at 150.1. A price of 20.1 gives 60.3 and a zero gives '0', but an
  // emptied field leaves the 450.3 as it was.
  const line: Row = { ...subsidy, [member]: typed }
  AddSubsidy.changed[member]!(line, { ask: async () => undefined, say: () => {} })
  expect(line.SubsidyMoney).toBe(money)
})

test('the allowance follows the standard of the city chosen last', async () => {
  // The limit is 90 here and 200 in the line before, so it can be seen when an answer has been
  // taken in.
  const mode = (ControlModeCode: string, SubsidyPrice: unknown = '') => ({
    code: 200,
    data: [{ ControlModeCode, SubsidyPrice, LimitSubsidyPrice: 90, AreaLevelCode: '', PostLevelCode: '' }],
  })
  const path = '/admin/BX_ReimburseApply_PriceOperation'
  const before = { ...subsidy, LimitSubsidyPrice: 200 }
  void open('AddSubsidy', { PersonCode: 'P9', Subsidy: before })
  await expect.poll(() => shown('SubsidyPrice', 'SubsidyMoney')).toEqual(['150.1', '450.3'])

  // This answer is held back until arrive is called, which lets a later request overtake it.
  const overtaken = later()
  answer({ [path]: overtaken.answer })
  await choose('出差城市', '青岛')
  // Replaces the answer for requests to come; the one for 青岛 is still waiting for its own.
  answer({ [path]: mode('Norm', 200) })
  await choose('出差城市', '南京')
  await expect.poll(() => shown('SubsidyPrice', 'SubsidyMoney')).toEqual(['200', '600'])
  // The late answer belongs to a city no longer chosen. Its price of 1 must not replace the 200.
  overtaken.arrive(mode('Norm', 1))
  // Nothing visible tells that the late answer was ignored. Without the pause the check would pass
  // before the answer could do anything.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(shown('SubsidyPrice', 'SubsidyMoney')).toEqual(['200', '600'])

  // The price of the city before is none of the next one's.
  answer({ [path]: undefined })
  await choose('出差城市', '青岛')
  await expect.element(page.getByLabelText('补助标准')).toHaveValue('')
  expect(shown('SubsidyMoney')).toEqual([''])

  const slow = later()
  answer({ [path]: slow.answer })
  await choose('出差城市', '青岛')
  await expect.element(page.getByLabelText('补助标准')).toHaveValue('')
  // Typed while the answer is still out. What arrives may then bring the limit but not replace the
  // price.
  await type('SubsidyPrice', '0.7')
  slow.arrive(mode('Limit', 70))
  // The limit of 90 is the sign that the answer is in; only now does it mean something that the
  // money is still 3 × 0.7 = 2.1.
  await expect.poll(() => shown('LimitSubsidyPrice')).toEqual(['90'])
  expect(shown('SubsidyMoney')).toEqual(['2.1'])
  // A negative number of days is refused and the field emptied, while the money stays as last
  // worked out.
  await type('SubsidyQuantity', '-2')
  await said('出差天数格式不正确')
  expect(shown('SubsidyQuantity', 'SubsidyMoney')).toEqual(['', '2.1'])

  // An answer without a control mode means that no standard fits. Item, city and project are then
  // cleared so that they get chosen anew; the department has no part in it and stays.
  answer({ [path]: mode('') })
  await choose('出差城市', '南京')
  await said('未找到适合的报销标准，请重新填写')
  expect(shown('ReimburseItemCode', 'CityName', 'DutyProjectCode', 'DutyDeptCode')).toEqual(['', '', '', 'D1'])
})

test.each([
  ['no answer comes', {}],
  ['there is no standard', { code: 200, data: [] }],
  ['it was typed since, and may be anything', { code: 200, data: [{ ...standard, ControlModeCode: 'Fact' }] }],
])('a price that was typed holds where %s', async (_, told: Row) => {
  const line: Row = { ...subsidy, ControlModeCode: 'Fact' }
  const say = () => {}
  const ask = async () => {
    // Plays the user who types a price while the answer is on its way: the price handler runs
    // inside ask, before the answer is returned. In the other two cases there is no row, and
    // nothing is typed.
    if (told.data?.length) AddSubsidy.changed.SubsidyPrice!(line, { ask, say })
    return told
  }
  await AddSubsidy.changed.CityCode!(line, { ask, say })
  // The whole line is compared, so neither price nor money nor any value of the standard may have
  // changed.
  expect(line).toEqual({ ...subsidy, ControlModeCode: 'Fact' })
})

test('another standard counts, though the price is the same', async () => {
  // The price typed below equals the one stored, 150.1, so a comparison of prices alone would see
  // no change. Mode and limit do differ from those in the line, and they must reach the save.
  const now = { ...standard, ControlModeCode: 'Limit', LimitSubsidyPrice: 90 }
  answer({
    '/admin/BX_ReimburseApply_QueryOne': { code: 200, data: { ...stored, SubsidyTable: [subsidy] } },
    '/admin/BX_ReimburseApply_PriceOperation': { code: 200, data: [now] },
  })
  void open('BXReimburseApplyUpdate', { id: 7 })
  await page.getByRole('button', { name: /450.3$/ }).click()
  await choose('出差城市', '南京')
  await type('SubsidyPrice', '150.1')
  await button('确定').click()
  await expect.element(button('保存')).toBeVisible()
  save()
  await said('修改完成!')
  expect(sent('/admin/BX_ReimburseApply_Update')).toMatchObject([{ SubsidyTable: [{ ...subsidy, ...now }] }])
})

test('what was entered is dropped only when the user says so', async () => {
  const closed = open('BXReimburseApplyCreate')
  await button('添加报销费用').click()
  await type('ExpenseMoney', '5')
  // The phone's own way back must ask just as the 返回 button does further down.
  history.back()
  await said('还没有保存，确定要离开吗？')
  await button('继续填写').click()
  expect(shown('ExpenseMoney')).toEqual(['5'])
  await button('返回').click()
  await button('离开').click()
  await expect.element(button('添加报销费用')).toBeVisible()
  // The 5 typed in the line was never confirmed, so leaving drops it and the sums don't move.
  expect(sums()).toBe('0 0 0 0')
  // Nothing stands here yet.
  history.back()
  await closed
})

test('who has only looked at a line leaves without a question', async () => {
  answer({ '/admin/BX_ReimburseApply_QueryOne': { code: 200, data: stored } })
  const closed = open('BXReimburseApplyUpdate', { id: 7 })
  await page.getByRole('button', { name: /20$/ }).click()
  // Confirming an unchanged line must not mark the application as changed; otherwise 返回 would ask
  // first and the screen would stay open.
  await button('确定').click()
  await expect.element(button('保存')).toBeVisible()
  await button('返回').click()
  await closed
})

// ---- Pictures -------------------------------------------------------------------------------------

const photo = (name: string, width: number, height: number) =>
  new Promise<File>(resolve => {
    // Makes a real PNG of the given size, half of it painted, so that the screen has something to
    // decode and to scale.
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    canvas.getContext('2d')!.fillRect(0, 0, width / 2, height)
    canvas.toBlob(blob => resolve(new File([blob!], name, { type: 'image/png' })), 'image/png')
  })
async function add(way: string, ...files: File[]) {
  await button('添加照片').click()
  await button(way).click()
  const input = () => document.querySelector<HTMLInputElement>('input[type=file]')!
  await expect.poll(input).toBeTruthy()
  // Read before the upload and handed back, so that a test can tell the camera from the album: for
  // 拍照 it is 'environment'.
  const { capture } = input()
  await userEvent.upload(input(), files)
  return capture
}
const pictures = () => document.querySelectorAll<HTMLImageElement>('.picture img').length
/**
 * Decodes the picture to measure it. The prefix is put in front here, so FileData has to be plain
 * base64 without one.
 */
async function sizeOf(data: string) {
  const { width, height } = await createImageBitmap(await (await fetch('data:image/jpeg;base64,' + data)).blob())
  return [width, height]
}

test('receipts are sent small enough and readable, with those that the server has', async () => {
  // The phone's own dialog would close at once: there is nobody to choose.
  const dialog = vi.spyOn(HTMLInputElement.prototype, 'click').mockReturnValue()
  onTestFinished(() => dialog.mockRestore())
  answer({
    '/admin/BX_ReimburseApply_QueryOne': { code: 200, data: { ...stored, ImageNoMarkingTable: [{ FileName: 'old.png' }] } },
  })
  void open('BXReimburseApplyUpdate', { id: 7 })
  // A stored picture counts as soon as the server names it, whether or not its content can be
  // loaded.
  await expect.poll(pictures).toBe(1)
  // It doesn't come: saved now, the application would lose it.
  save()
  await said('第1张照片没有加载出来，请稍后再试，或者删除它')
  await button('删除第1张照片').click()
  await said('删除成功')

  // Of the three files the PDF is refused by name, and the two pictures chosen with it are kept.
  await add('从手机相册选择', await photo('发票 1.2.png', 3200, 800), await photo('b', 60, 40), new File(['%PDF'], 'c.pdf'))
  await said('照片 c.pdf 无法读取')
  await expect.poll(pictures).toBe(2)
  expect(await add('拍照', await photo('image.jpg', 800, 1700))).toBe('environment')
  await expect.poll(pictures).toBe(3)
  await button('查看第2张照片').click()
  await expect.element(page.getByText('2 / 3')).toBeVisible()
  // Going back closes the large view and not the form, which is saved right after.
  history.back()
  await expect.element(page.getByText('2 / 3')).not.toBeInTheDocument()
  save()
  await said('修改完成!')

  const [{ ImageDocumentTable: sentPictures, map }] = sent('/admin/BX_ReimburseApply_Update') as [Row]
  // The longer side is brought down to 1600 and the other in proportion: 3200 × 800 becomes 1600 ×
  // 400, and 800 × 1700 becomes 753 × 1600, rounded from 752.9. A picture that is small enough
  // keeps its size.
  expect(await Promise.all(sentPictures.map(({ FileData }: Row) => sizeOf(FileData)))).toEqual([
    [1600, 400],
    [60, 40],
    [753, 1600],
  ])
  // Just the last ending is replaced, so the dot in 1.2 survives, and a name without an ending
  // gets one. The photo called image.jpg is given a numbered name instead.
  expect(sentPictures.map(({ FileName, FileWithExtension }: Row) => FileName + FileWithExtension)).toEqual([
    '发票 1.2.jpg',
    'b.jpg',
    expect.stringMatching(/^IMG_\d+\.jpg$/),
  ])
  expect(new Set(sentPictures.map(({ AttachmentGuid }: Row) => AttachmentGuid)).size).toBe(3)
  expect(sentPictures[0]).toMatchObject({ UpdateTime: map.BillDate, ...empty('FullFileName FileSize FileTypeCode FileCaption') })
})

test('only pictures are sent back as pictures, whatever they are called', async () => {
  const ImageNoMarkingTable = ['发票#1?.jpg', 'receipt'].map(FileName => ({ FileName }))
  answer({ '/admin/BX_ReimburseApply_QueryOne': { code: 200, data: { ...stored, ImageNoMarkingTable } } })
  const real = window.fetch
  let told = () => new Response('<form>请登录</form>')
  // Requests with a body go to the former fetch; the others, which load the pictures, get whatever
  // told gives at that moment. As told is looked up on each call, setting it anew changes what the
  // next load receives.
  const fetched = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => (init?.body ? real(input, init) : told()))
  onTestFinished(() => fetched.mockRestore())
  void open('BXReimburseApplyUpdate', { id: 7 })
  await expect.poll(pictures).toBe(2)
  const lost = '第1张照片没有加载出来，请稍后再试，或者删除它'
  // A login page, a JSON message and an empty body all come with status 200. None is a picture, so
  // each of them must hold up the save, which tries to load the pictures again every time.
  for (const other of [told, () => Response.json({ code: 901 }), () => new Response()]) {
    told = other
    save()
    await said(lost)
    closeToast()
    // The message is the same in each round. If the old one were still visible, the next round
    // would be satisfied by it.
    await expect.element(page.getByText(lost)).not.toBeVisible()
  }
  expect(asked('/admin/BX_ReimburseApply_Update')).toEqual([])

  // Not every phone can draw what another one has photographed.
  told = () => new Response('heic', { headers: { 'Content-Type': 'image/heic' } })
  // The body can't be decoded but is declared as an image, so it is sent on unchanged. The name
  // keeps its own ending, and 'receipt' goes without one, since nothing was turned into a JPEG.
  save()
  await said('修改完成!')
  const [{ ImageDocumentTable }] = sent('/admin/BX_ReimburseApply_Update') as [Row]
  expect(ImageDocumentTable).toMatchObject([
    { FileName: '发票#1?', FileWithExtension: '.jpg', FileData: btoa('heic') },
    { FileName: 'receipt', FileWithExtension: '', FileData: btoa('heic') },
  ])
  // Unencoded, the # and the ? in the name would begin a fragment and a query, and the wrong
  // picture would be asked for.
  expect(fetched).toHaveBeenCalledWith('http://erp/public/IMAGE/' + encodeURIComponent('发票#1?.jpg'), expect.anything())
})

// ---- Claims and payments --------------------------------------------------------------------------

/** As much as a server may know of a claim or a payment, beside its key and number. */
const header: Row = {
  ...{ ...maker, BillDate: '2020-01-01', DutyDeptCode: 'D2', DutyPersonCode: 'P2', ReimburseDescribe: '出差', Remark: '急' },
  ...{ SettleCode: 'S1', BankCode: 'B9', TradingAccountCode: 'T9', TradingAccountName: '备用金', BranchBankName: '支行' },
  ...{ BankAccount: '6222', SubsidyMoney: 1, ExpenseMoney: 2.5, JourneyMoney: '3.00', ClaimingMoney: 6.5, HandleMoney: 9 },
  ...{ ReimburseApplyMainID: 7, ReimburseApplyCode: 'BX7', PayDraftNumber: 'N1', ExpenseSortCode: 'E1', ClosedownFlag: 0 },
}
/**
 * The members that claims and payments both take over from the header. The blank at the end lets
 * further names follow.
 */
const paid = 'DutyDeptCode DutyPersonCode SettleCode Remark BranchBankName BankAccount '
/**
 * BankCode and TradingAccountCode are those of the account chosen in the test, B1 and T1, and not
 * the header's B9 and T9. Amounts become text without being reformatted: 2.5 is sent as '2.5', and
 * '3.00' stays.
 */
const claim = {
  ...some(header, paid + 'ReimburseDescribe ReimburseApplyCode'),
  ...{ ClaimingExpenseMainID: '5', ClaimingExpenseCode: 'FY5', BankCode: 'B1', TradingAccountCode: 'T1', BillDate: today },
  ...{ SubsidyMoney: '1', ExpenseMoney: '2.5', JourneyMoney: '3.00', ClaimingMoney: '6.5', ReimburseApplyMainID: '7' },
}
const payment = {
  ...some(header, paid + 'PayDraftNumber ExpenseSortCode'),
  ...{ ReimburseHandleMainID: '5', ReimburseHandleCode: 'FY5', BankCode: 'B1', TradingAccountCode: 'T1', BillDate: today },
}
/**
 * The second claim lacks its number and its application, and alone has a line number, 9. Together
 * they show how gaps are filled and how numbers are kept.
 */
const claims = [
  { ClaimingExpenseMainID: 1, ClaimingExpenseCode: 'FY1', ReimburseApplyMainID: 7, ReimburseApplyCode: 'BX7', HandleMoney: 100 },
  { ClaimingExpenseMainID: 2, HandleMoney: '50.5', ReimburseHandleSubID: 9 },
]
/**
 * A missing ReimburseApplyMainID is sent as one blank, the missing codes as empty text.
 */
const paidClaims = [
  { ...{ ClaimingExpenseMainID: '1', ClaimingExpenseCode: 'FY1', ReimburseApplyMainID: '7', ReimburseApplyCode: 'BX7' } },
  { ...{ ClaimingExpenseMainID: '2', ClaimingExpenseCode: '', ReimburseApplyMainID: ' ', ReimburseApplyCode: '' } },
].map((line, index) => ({ ...line, ReimburseHandleMainID: '5', HandleMoney: ['100', '50.5'][index] }))
const keyed = (...keys: string[]) => paidClaims.map((line, index) => ({ ...line, ReimburseHandleSubID: keys[index] }))

const me = some(person, 'DeptCode PersonCode')
const other = some(maker, 'DeptCode PersonCode')
// A new document is sent in the user's name, a changed one in that of its maker. The amount of a
// new payment is the sum of its claims, 100 and 50.5; a changed payment keeps the header's 9.
test.each([
  ['BXClaimingExpenseCreate', 'ClaimingExpense', '/ApplyCreate', 'Insert', { ...claim, ...me }, undefined],
  ['BXClaimingExpenseUpdate', 'ClaimingExpense', '_QueryOne', 'Update', { ...claim, ...other }, undefined],
  [
    'BXReimburseHandleCreate',
    'ReimburseHandle',
    '/ExpenseCreate',
    'Insert',
    { ...payment, ...me, HandleMoney: '150.5' },
    keyed('1', '2'),
  ],
  [
    'BXReimburseHandleUpdate',
    'ReimburseHandle',
    '_QueryOne',
    'Update',
    { ...payment, ...other, HandleMoney: '9' },
    keyed('', '9'),
  ],
])('%s sends what it was given, with the account that was chosen', async (name, stem, load, save, map, lines) => {
  const path = '/admin/BX_' + stem
  const MainTable = [{ ...header, [stem + 'MainID']: 5, [stem + 'Code']: 'FY5' }]
  answer({ [path + load]: { code: 200, data: { MainTable, ...(lines && { SubTable: claims }) } } })
  const closed = open(name, { id: name.endsWith('Update') ? 5 : ['1', '2'] })
  // The header's own account has to be on the screen before another is chosen; only then is it
  // shown that the choice replaces it.
  await expect.element(page.getByText('备用金')).toBeVisible()
  await page.getByRole('button', { name: /^付款账号/ }).click()
  await take('基本户')
  // The bank comes along with the account and isn't chosen by itself.
  expect(shown('BankName')).toEqual(['工商银行'])
  await button('保存').click()
  await said(save === 'Insert' ? '创建成功!' : '修改成功!')
  await closed
  const [{ SubTable, ...saved }] = asked(`${path}_${save}`) as [Row]
  // SubTable was taken out above, so the comparison also fails if a request has anything else
  // beside map.
  expect(saved).toEqual({ map })
  expect(SubTable && JSON.parse(SubTable).data).toEqual(lines)
})

/** Somebody else gets the money. */
async function payTo(name: string) {
  // The label is 报销人 or 借款人, depending on the screen.
  await page.getByRole('button', { name: /^(报销|借款)人/ }).click()
  await page.getByRole('radio', { name }).click()
  await button('完成(1)').click()
}
test.each([
  ['BXClaimingExpense', 'ApplyCreate', '创建成功!'],
  ['BXReimburseHandle', 'ExpenseCreate', '创建成功!'],
  ['BXLoanHandle', 'ApplyCreate', '新增完成!'],
])('%s in the name of somebody else is paid into the account that is typed', async (name, draft, done) => {
  const path = '/admin/' + name.replace('BX', 'BX_')
  answer({
    [`${path}/${draft}`]: { code: 200, data: { MainTable: [{ ...header, RepayDate: today }] } },
    '/admin/getHelpBXPersonConditionfilter': named('Person', '许静'),
  })
  void open(name + 'Create', { id: ['1'] })
  await expect.poll(() => shown('BankAccount')).toEqual(['6222'])
  // It is somebody else's, though it was typed.
  await type('BankAccount', '6300')
  await payTo('许静')
  // Branch and account belong to the person before. With another payee they are emptied, even the
  // number typed a moment ago, or the money would go to the wrong account.
  await expect.poll(() => shown('DutyPersonName', 'BranchBankName', 'BankAccount')).toEqual(['许静', '', ''])
  await type('BankAccount', '6333')
  // It is hers already.
  await payTo('许静')
  await button('保存').click()
  await said(done)
  // Choosing the same person again was no change of payee, so the number typed for her is still
  // there.
  expect(asked(path + '_Insert')).toMatchObject([{ map: { DutyPersonCode: 'P1', BankAccount: '6333' } }])
})

test('an account that was typed before its owner was chosen stays', async () => {
  // Without an owner so far, a typed account can't belong to anybody else. The first choice of a
  // person therefore keeps it, unlike a change from one person to another.
  const nobody = { DutyPersonCode: '', DutyPersonName: '', BranchBankName: '', BankAccount: '' }
  answer({
    '/admin/BX_LoanHandle/ApplyCreate': { code: 200, data: { MainTable: [{ ...header, ...nobody }] } },
    '/admin/getHelpBXPersonConditionfilter': named('Person', '许静'),
  })
  void open('BXLoanHandleCreate', { id: ['1'] })
  await expect.poll(() => shown('BankAccount')).toEqual([''])
  await type('BankAccount', '6333')
  await payTo('许静')
  await expect.poll(() => shown('DutyPersonName', 'BankAccount')).toEqual(['许静', '6333'])
})

// The second value is the id of the element in which the screen shows the steps of approval; it
// differs between the screens.
test.each([
  ['ReimburseApply', 'zfxx'],
  ['ClaimingExpense', 'zfxx'],
  ['LoanApply', 'orderList'],
  ['RepayApply', 'zxxx'],
])('who made a %s learns why it was refused', async (stem, region) => {
  const steps = [{ ApprovalOrderID: 1, StepStatusName: '不同意', ApproveText: '缺少住宿发票' }]
  answer({ [`/admin/BX_${stem}_QueryOne`]: { code: 200, data: { ...stored, FlowApproveTable: steps } } })
  void open(`BX${stem}Details`, { id: 7 })
  await button('审批信息').click()
  await expect.poll(() => texts('#' + region)).toEqual([expect.stringContaining('缺少住宿发票')])
})

// Without a checker the payment can still be deleted, changed or checked. Once checked it can be
// withdrawn, and the second check is offered while the flag reads as zero: 0, '0', 'False' and
// '0E-8' all do. With null it isn't offered, just as with 1.
test.each([
  ['', 0, ['删除', '修改', '审核']],
  ['U1', 0, ['撤回', '复审']],
  ['U1', '0', ['撤回', '复审']],
  ['U1', 'False', ['撤回', '复审']],
  ['U1', '0E-8', ['撤回', '复审']],
  ['U1', 1, ['撤回']],
  ['U1', null, ['撤回']],
])('a payment checked by %j whose second check is %j offers %j', async (Checker, ClosedownFlag, offered) => {
  const MainTable = [{ ReimburseHandleCode: 'BL5', Checker, ClosedownFlag }]
  answer({ '/admin/BX_ReimburseHandle_QueryOne': { code: 200, data: { MainTable } } })
  const closed = open('BXReimburseHandleDetails', { id: 5 })
  await button('操作').click()
  await expect.poll(() => texts('#tanceng button')).toEqual(offered)
  // The last button offered is the next step for the payment. Where that is 撤回 there is no further
  // check to try, and the case ends here.
  const last = offered.at(-1)!
  if (last === '撤回') return
  await button(last).click()
  // Who checks once more isn't asked.
  if (last === '审核') {
    await said('确认要审核申请BL5吗？')
    await button('确定').click()
  }
  await closed
  await said(last === '审核' ? '审核成功!' : '复审完成!')
  // The first check goes to submit and the second to Close, both with nothing but the payment's
  // key, the number it was opened with.
  expect(asked(`/admin/BX_ReimburseHandle_${last === '审核' ? 'submit' : 'Close'}`)).toEqual([{ ReimburseHandleMainID: 5 }])
})

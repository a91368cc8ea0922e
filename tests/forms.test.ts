/*
 * Drives the document forms in a real browser, from opening and filling them to the request that a
 * save sends. Each test sets the server's answers and, where needed, the lines kept on the phone
 * before it opens a form, then works on it as a user would and compares fields, kept lines and
 * requests. Answers that are held back let a test act while a request is still open. Server
 * answers and kept lines have to be in place before the form opens, because it reads them on the
 * way in.
 */
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { create, number, pick, wheel, when } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import FormScreen from '../src/lib/form/FormScreen.vue'
import { baseStorage } from '../src/platform/store'
import {
  answer,
  asked,
  button,
  element,
  empty,
  later,
  lines,
  open,
  said,
  screens,
  sent,
  take,
  tapElsewhere,
  tapTwice,
  texts,
  today,
  turn,
  type,
} from './app'

/**
 * The stem is put before Code and Name, so named('Bacc', ['K1', '东方机械']) answers one row with
 * BaccCode K1 and BaccName 东方机械.
 */
const named = (stem: string, ...rows: [string, string][]) => ({
  code: 200,
  rows: rows.map(([code, name]) => ({ [stem + 'Code']: code, [stem + 'Name']: name })),
})
const goods = (MatInCode: string, more: Row = {}) => ({ MatInCode, MaterialCode: MatInCode, MaterialName: MatInCode, ...more })

/**
 * A field that isn't on the screen gives undefined, an empty one ''. Tests use the difference to
 * tell a missing line from a blank one.
 */
const values = (...ids: string[]) => ids.map(id => element(id)?.value)
const keep = (draft: string, rows: unknown) => baseStorage.setItem(draft, undefined, { title: '', rows })
const kept = (draft: string) => baseStorage.getItem(draft)?.rows
const addresses = empty(`ContactPerson TelephoneCode MobileTeleCode PostCode PostAddress Fax Email DeliveryContactPerson
  DeliveryTelephoneCode DeliveryMobileTeleCode DeliveryPostCode DeliveryPostAddress DeliveryFax DeliveryEmail DeliveryAddress`)

async function choose(label: string, line: string) {
  // The pattern spans the whole text, with an optional star after the label, so that longer texts
  // which merely contain the label aren't clicked.
  await page.getByText(new RegExp(`^${label}\\*?$`)).click()
  await take(line)
}
async function chooseCustomer(name: string) {
  await expect.poll(() => element('Bacc')).toBeTruthy()
  element('Bacc').click()
  await page.getByText(name).click()
  await button('完成(1)').click()
  await expect.element(button('保存')).toBeVisible()
}
async function chooseGoods(...names: string[]) {
  await button('选择货品').click()
  for (const name of names) await page.getByRole('checkbox', { name }).click()
  await button('选择').click()
  // The count is part of the button's name, so a choice that didn't register fails here.
  await button(`已选货品(${names.length})`).click()
  await button('确定').click()
  await expect.element(button('保存')).toBeVisible()
}

/** Drops what was entered. */
async function leave() {
  // This expects a form with unsaved changes, since an unchanged one closes without asking and 离开
  // would not be found. Lines kept on the phone survive it.
  await button('返回').click()
  await button('离开').click()
  await expect.element(button('登录')).toBeVisible()
}

// These answers stand for each test unless it sets the same address again. The last one returns a
// row for each code it was asked for, so chosen goods come back as themselves.
beforeEach(() =>
  answer({
    '/admin/getBaccConditionfilter': named('Bacc', ['K1', '东方机械'], ['K2', '南海船厂']),
    '/admin/getSellType_Help': named('SellType', ['1', '内销']),
    '/admin/getVoteSystemType_Help': named('VoteSystemType', ['2', '自提']),
    '/admin/getBillingType_Help': named('BillingType', ['01', '普通发票'], ['03 ', '不开发票']),
    '/admin/getHelpMaterial_Multiple': { code: 200, rows: [goods('G1'), goods('G2'), goods('G3')] },
    '/admin/getMaterial_Cg_JudgeReturn': ({ MatInCode }) => ({ code: 200, rows: MatInCode.map((code: string) => goods(code)) }),
  }),
)

test('a quotation by hand begins with the lines kept on the phone and leaves none when it is saved', async () => {
  // The blanks around the codes are there on purpose: G1 and 01 have to travel without them. The
  // quantity of -1 shows that negative amounts are allowed.
  keep('Quotelsshuju', [goods('G1 ', { QuoteSubID: 2, UnitCode: ' 01 ', UnitBaseRate: 1, Quantity: '-1', InTaxPrice: '1.005' })])
  void open('XSQuoteCreate')
  await expect.poll(lines).toEqual(['2 G1（G1）'])
  expect(texts('#BillDate, #DeptName, #PersonName')).toEqual([today, '销售一部', '周明'])
  // A number of days with its unit isn't a number and counts as not filled in. The save stops at
  // it until a plain 7 is typed.
  await type('2DeliveryDays', '7 天')
  await choose('销售类型', '内销')
  await chooseCustomer('东方机械')
  await choose('提货方式', '自提')
  await choose('有效期限', '2030')
  await button('保存').click()
  await said('第2条货品交货期未填写')
  await type('2DeliveryDays', '7')
  answer({ '/XSQuote/Insert': { code: 500, message: '价格太低' } })
  await button('保存').click()
  await said('价格太低')
  // The kept line may go only once the server has accepted the document. After a refusal it is
  // still the user's only copy.
  expect(kept('Quotelsshuju')).toHaveLength(1)

  // The code comes as text here and has to count as success just like the number 200.
  answer({ '/XSQuote/Insert': { code: '200' } })
  await button('保存').click()
  await said('创建成功!')
  // After the save the form starts afresh: lines, kept lines and customer are gone, while date and
  // department are filled in again.
  expect([lines(), kept('Quotelsshuju'), texts('#BillDate, #DeptName, #BaccName')]).toEqual([
    [],
    undefined,
    [today, '销售一部', ''],
  ])

  const [refused, saved] = sent('/XSQuote/Insert')
  // The refused attempt must not have altered the form, so the repeated save sends exactly the
  // same.
  expect(saved).toEqual(refused)
  // The comparison is exact, so a field too many fails as well as one too few. Figures that were
  // not given travel as .00 or .0000, without a leading zero.
  expect(saved).toEqual({
    map: {
      ...addresses,
      ...empty('QuoteCode PaymentTermCode TransferWayCode Remark'),
      BillDate: today,
      GenerationTypeNumber: 'ManuallyCreate',
      DeptCode: 'D1',
      PersonCode: 'P1',
      BaccCode: 'K1',
      BaccName: '东方机械',
      SellTypeCode: '1',
      VoteSystemTypeCode: '2',
      DeadlineDate: expect.stringMatching(/^2030-\d\d-\d\d$/),
    },
    lines: [
      {
        ...empty('SpeciModel MaterialCharacter UnitName RemarkSub PropertyCode AvailableStock'),
        MaterialCode: 'G1',
        MaterialName: 'G1',
        MaterialPropertyCode: 'G1',
        QuoteSubID: '2',
        UnitCode: '01',
        UnitBaseRate: '1',
        Quantity: '-1.0000',
        InTaxPrice: '1.0050',
        InTaxMoney: '.00',
        TaxRate: '.00',
        SellingPrice: '.0000',
        DiscountRate: 0,
        InPurchaseQuantity: '.0000',
        RecentQuotePrice: '.0000',
        RecentSellPrice: '.0000',
        DeliveryDays: '7',
      },
    ],
  })
})

// Text that breaks off and rows that are no list give an empty form. A null among the rows is
// dropped, and the readable line beside it stays.
test.each([
  ['{"rows":[', []],
  ['{"title":"","rows":"G1"}', []],
  ['{"rows":[null,{"QuoteSubID":1,"MaterialName":"螺母"}]}', ['1 螺母']],
])('of the kept lines %s what can be read is shown', async (text, read) => {
  // Written past the store on purpose, since the store would write valid JSON and the first case
  // could not arise.
  localStorage.setItem('store.Quotelsshuju', text)
  void open('XSQuoteCreate')
  await expect.element(button('保存')).toBeVisible()
  expect(lines()).toEqual(read)
})

test('goods join the lines as they stand, while the user types on', async () => {
  // The numbers 1 and 3 leave a gap, as a deleted line would. Adding goods closes it.
  keep('SellOrderlsshuju', [goods('G1', { OrderSubID: 1 }), goods('G2', { OrderSubID: 3 })])
  void open('XSSellOrderCreate')
  const found = later()
  answer({ '/admin/getMaterial_Cg_JudgeReturn': found.answer })
  await chooseGoods('G2', 'G3')
  // While the lookup is open, number 3 is still G2. When G3 arrives, G2 moves to number 2 and has
  // to take the typed 5 along.
  await type('3Quantity', '5')
  // Saved now, the document would lack them.
  await expect.element(button('保存')).toBeDisabled()
  found.arrive({ code: 200, rows: [goods('G3', { Quantity: 2 })] })
  await expect.poll(lines).toEqual(['1 G1（G1）', '2 G2（G2）', '3 G3（G3）'])
  expect([values('1Quantity', '2Quantity', '3Quantity'), texts('#slhj')]).toEqual([['', '5', '2'], ['7']])

  await chooseGoods('G3')
  await said('选择的货品已存在！')
  // G2 was on the form already, so the first choice asked for G3 alone, and the second choice, G3
  // again, asked for nothing.
  expect(asked('/admin/getMaterial_Cg_JudgeReturn')).toEqual([{ MatInCode: ['G3'] }])
})

test('a deleted line is gone for good, alone, and leaves the others as typed', async () => {
  // The three lines differ in nothing but their number, so a deletion that looked for the product
  // would hit the wrong line or several.
  const same = (OrderSubID: number) => goods('G1', { OrderSubID, Quantity: 1 })
  keep('SellOrderlsshuju', [same(1), same(2), same(3)])
  void open('XSSellOrderCreate')
  await expect.poll(lines).toHaveLength(3)
  await type('3Quantity', '0.3')
  const remove = async (sure: string) => {
    // Counted from 0, this is the button of the second line.
    await button('删除').nth(1).click()
    await said('是否要删除第2行货品？')
    await button(sure).click()
  }
  await remove('否')
  expect(lines()).toHaveLength(3)
  await remove('是')
  await expect.poll(() => values('1Quantity', '3Quantity')).toEqual(['1', '0.3'])
  // What is left is 1 + 0.3, so the total has followed the deletion.
  expect([lines().length, texts('#slhj')]).toEqual([2, ['1.3']])
  // Lines are stored with a delay. Leaving before that would bring the deleted line back on the
  // next opening.
  await expect.poll(() => kept('SellOrderlsshuju')).toHaveLength(2)
  await leave()
  void open('XSSellOrderCreate')
  // The remaining lines keep the numbers 1 and 3; a deletion alone doesn't renumber them.
  await expect.poll(() => values('1Quantity', '2Quantity', '3Quantity')).toEqual(['1', undefined, '0.3'])
})

test('quantity, pieces and amount of a line keep in step, and the totals follow every change', async () => {
  keep('SellOrderlsshuju', [
    goods('G1', { OrderSubID: 1, UnitBaseRate: 10, InTaxPrice: 1.1 }),
    goods('G2', { OrderSubID: 2, InTaxMoney: 0.2 }),
  ])
  void open('XSSellOrderCreate')
  await expect.poll(lines).toHaveLength(2)
  const line = (number: number) => values(number + 'Quantity', number + 'VisualUnitQuantity', number + 'InTaxMoney')
  for (const [id, text, held, totals] of [
    ['1Quantity', '3', ['3', '0.3', '3.3'], ['3', '0.3', '3.5']],
    ['1InTaxPrice', '0.7', ['3', '0.3', '2.1'], ['3', '0.3', '2.3']],
    ['1VisualUnitQuantity', '0.11', ['1.1', '0.11', '0.77'], ['1.1', '0.11', '0.97']],
    ['1InTaxMoney', '0.1', ['1.1', '0.11', '0.1'], ['1.1', '0.11', '0.3']],
    // What can't be computed is left as it stands, what was just emptied counts as 0.
    ['1VisualUnitQuantity', '', ['1.1', '', '0.1'], ['1.1', '0', '0.3']],
    ['1InTaxPrice', '', ['1.1', '', '0'], ['1.1', '0', '0.2']],
    ['1InTaxMoney', '0.1', ['1.1', '', '0.1'], ['1.1', '0', '0.3']],
    ['1Quantity', '', ['', '0', '0.1'], ['0', '0', '0.3']],
    ['1InTaxPrice', '0.7', ['', '0', '0.1'], ['0', '0', '0.3']],
    ['1Quantity', '2', ['2', '0.2', '1.4'], ['2', '0.2', '1.6']],
    ['1Quantity', '', ['', '0', '0'], ['0', '0', '0.2']],
    // Without price and rate.
    ['2Quantity', '4', ['4', '', '0.2'], ['4', '0', '0.2']],
    ['2VisualUnitQuantity', '1', ['4', '1', '0.2'], ['4', '1', '0.2']],
  ] as [string, string, string[], string[]][]) {
    await type(id, text)
    // The id and the text go along as a label, so that a failure tells which step it was.
    expect([line(Number(id[0])), texts('#slhj, #jshj, #jehj')], `${id} ${text}`).toEqual([held, totals])
  }
})

test('a draft from sources leaves user, date and billing type alone', async () => {
  const terms = { SellTypeCode: '1', VoteSystemTypeCode: '2', GenerationTypeNumber: 'ReferOrder' }
  const agreed = { OrderCode: 'XS1', BaccCode: 'K1', ContractMainID: 'C1', ...terms }
  // The source names another department, person and date. The new document has to carry those of
  // the signed-in user and today's date instead.
  const others = { DeptCode: 'D9', DeptName: '采购部', PersonCode: 'P9', PersonName: '别人', BillDate: '2020-01-01' }
  const unwanted = {
    BillingTypeCode: '01',
    BillingTypeName: '普通发票',
    DeliveryMainID: 'F9',
    Remark: null,
  }
  const ordered = { OrderMainID: 'O1', OrderSubID: 4, OrderCode: 'XS1', IsExistVisualUnit: true, VisualUnitQuantity: 0.5 }
  const unit = { PSUnitCode: '01', PSUnitName: '个', PSUnitBaseRate: 10, UnitCode: '02', UnitBaseRate: 1 }
  const price = { ReferQuantity: 5, Quantity: 9, InTaxPrice: 2, InTaxMoney: 10, TaxRate: 13 }
  const SubTable = [
    { ...goods('G1 '), ...ordered, ...unit, ...price },
    {
      ...goods('G1 '),
      ProjectCode: 'X1',
      DeliveryDate: '2020-01-02',
      UnitCode: '03',
      PSUnitCode: '',
      IsExistVisualUnit: 'False',
    },
  ]
  answer({ '/XSDelivery/OrderCreate': { code: 200, data: { MainTable: [{ ...agreed, ...others, ...unwanted }], SubTable } } })
  const closed = open('XSDeliveryCreate', { id: ['O1,4,5'], code: 1 })
  await expect.poll(lines).toEqual(['1 G1（G1）', '2 G1（G1）'])
  // The source's billing type was not taken over, so the save has to ask for one.
  await button('保存').click()
  await said('请填写开票类型')
  expect(texts('#DeptName, #PersonName, #BillingTypeName')).toEqual(['销售一部', '周明', ''])
  await choose('开票类型', '不开发票')
  // The rate is typed after 不开发票 was chosen. Confirming the same type once more has to clear it
  // again, which is why the request carries 0.00 and not 13.
  await type('1TaxRate', '13')
  // It stands there already.
  await turn('BillingType', '不开发票')
  // With a rate of 10 and a price of 2, 0.6 pieces make a quantity of 6 and an amount of 12.
  await type('1VisualUnitQuantity', '0.6')
  await type('2Quantity', '1')
  await button('保存').click()
  await closed

  // These are the values of a line with nothing else given. A missing delivery date travels as a
  // single blank, not as an empty text.
  const line = {
    ...empty('DeliveryMainID UnitCode UnitBaseRate VisualUnitCode VisualUnitBaseRate RemarkSub ProjectCode'),
    ...empty('OrderMainID OrderSubID OrderCode ContractCode ContractMainID ContractSubID'),
    MatInCode: 'G1',
    TaxRate: '0.00',
    DeliveryDate: ' ',
  }
  const first = { DeliverySubID: '1', OrderMainID: 'O1', OrderSubID: '4', OrderCode: 'XS1', UnitCode: '01', UnitBaseRate: '10' }
  const figures = { Quantity: '6.0000', VisualUnitQuantity: '0.60', InTaxPrice: '2.0000', InTaxMoney: '12.00' }
  const none = { Quantity: '1.0000', VisualUnitQuantity: '.00', InTaxPrice: '.0000', InTaxMoney: '.00' }
  // The billing type keeps its trailing blank here, although material codes are trimmed.
  expect(sent('/XSDelivery/Insert')).toEqual([
    {
      map: {
        ...addresses,
        ...agreed,
        ...empty('DeliveryCode WareHouseCode ContractCode SettleCode PaymentTermCode TransferWayCode Remark'),
        BillDate: today,
        DeptCode: 'D1',
        PersonCode: 'P1',
        BillingTypeCode: '03 ',
      },
      lines: [
        { ...line, ...first, ...figures, IsExistVisualUnit: '1' },
        {
          ...line,
          ...none,
          IsExistVisualUnit: '0',
          DeliverySubID: '2',
          ProjectCode: 'X1',
          DeliveryDate: '2020-01-02',
          UnitCode: '03',
        },
      ],
    },
  ])
})

/**
 * The stem names the keys: 'Quote' gives QuoteMainID M1 and QuoteCode N1. The dates and people
 * differ from today and the signed-in user, so a test can see which of them were sent.
 */
const stored = (stem: string, records: Row[]) => {
  const keys = { [stem + 'MainID']: 'M1', [stem + 'Code']: 'N1', ContractMainID: 'C1' }
  const dates = { BillDate: '2020-01-01', DeadlineDate: '2020-02-01' }
  const people = { DeptCode: 'D9', PersonCode: 'P9', BaccCode: 'K1' }
  const terms = { SellTypeCode: '1', BillingTypeCode: '01', VoteSystemTypeCode: '2' }
  return { code: 200, data: { MainTable: [{ ...keys, ...dates, ...people, ...terms }], SubTable: records } }
}

// Quotation and order keep the stored date, while delivery and reject send today's. The quotation
// sends no ContractMainID, although the stored document has one.
test.each([
  ['XSQuote', 'Quote', '2020-01-01', undefined],
  ['XSSellOrder', 'Order', '2020-01-01', 'C1'],
  ['XSDelivery', 'Delivery', today, 'C1'],
  ['XSReject', 'Reject', today, 'C1'],
])('an update of %s sends the stored keys and its own date', async (name, stem, BillDate, ContractMainID) => {
  const key = stem + 'MainID'
  const lineKey = stem + 'SubID'
  // A delivery time of 0 counts as filled in, so the quotation passes its check with it.
  const line = (number: number) => goods('G1', { [lineKey]: number, Quantity: 1, InTaxPrice: 1, DeliveryDays: 0 })
  answer({ [`/${name}/getOne`]: stored(stem, [line(3), line(7)]) })
  const closed = open(name + 'Update', { id: 'M1' })
  await expect.poll(lines).toEqual(['3 G1（G1）', '7 G1（G1）'])
  await button('保存').click()
  await closed
  expect(asked(`/${name}/getOne`)).toEqual([{ id: 'M1' }])
  const [{ map, lines: records }] = sent(`/${name}/Update`) as [{ map: Row; lines: Row[] }]
  expect(map).toMatchObject({ [key]: 'M1', [stem + 'Code']: 'N1', BillDate, DeptCode: 'D9', PersonCode: 'P9' })
  expect(map.ContractMainID).toBe(ContractMainID)
  // The lines keep their stored numbers 3 and 7, and each names the document it belongs to.
  expect(records.map(it => [it[key], it[lineKey]])).toEqual([
    ['M1', '3'],
    ['M1', '7'],
  ])
})

test('an order under another contract leaves the key of the one before', async () => {
  answer({ '/XSSellOrder/getOne': stored('Order', []) })
  const closed = open('XSSellOrderUpdate', { id: 'M1' })
  await expect.poll(() => values('ContractMainID')).toEqual(['C1'])
  // Typing another contract code has to empty the key C1, or the order would name one contract and
  // point to another.
  await type('ContractCode', 'HT-2')
  await button('保存').click()
  await closed
  expect(sent('/XSSellOrder/Update')).toMatchObject([{ map: { ContractCode: 'HT-2', ContractMainID: '' } }])
})

test('checks go one after another over all lines and name the number that stands on the line', async () => {
  const line = (QuoteSubID: number, more: Row) => goods('G' + QuoteSubID, { QuoteSubID, DeliveryDays: 0, ...more })
  answer({ '/XSQuote/getOne': stored('Quote', [line(2, { Quantity: 1 }), line(5, { InTaxPrice: 1, DeliveryDays: null })]) })
  void open('XSQuoteUpdate', { id: 'M1' })
  await expect.poll(lines).toHaveLength(2)
  // Each round saves, reads the message and then types what leads to the next one. 0.0 still
  // counts as no quantity, -1 counts as one. Once the customer's name is typed over, the header is
  // reported. The last name typed isn't followed by another save.
  for (const [message, id, text] of [
    ['第5条货品数量未填写', '5Quantity', '0.0'],
    ['第5条货品数量未填写', '5Quantity', '-1'],
    ['第2条货品单价未填写', '2InTaxPrice', '2'],
    ['第5条货品交货期未填写', 'BaccName', '东方'],
    ['请填写客户', 'BaccName', '东方机械'],
  ] as const) {
    await button('保存').click()
    await said(message)
    await type(id, text)
  }
  expect(asked('/XSQuote/Update')).toEqual([])
})

test('what a save waits for comes before the user’s eyes, ready to be typed over', async () => {
  // Nine lines are complete and the tenth has a price of 0, far enough down that it has to be
  // scrolled to.
  const line = (_: unknown, index: number) =>
    goods('G' + index, { QuoteSubID: index + 1, Quantity: 1, InTaxPrice: index < 9 ? 1 : 0 })
  answer({ '/XSQuote/getOne': stored('Quote', Array.from({ length: 10 }, line)) })
  void open('XSQuoteUpdate', { id: 'M1' })
  await expect.poll(lines).toHaveLength(10)
  await button('保存').click()
  await expect.element(element('10InTaxPrice')).toHaveFocus()
  await expect.element(element('10InTaxPrice')).toBeInViewport()
  // The 0 must be selected when the field gets the focus. Otherwise the keys would add to it
  // instead of replacing it.
  await userEvent.keyboard('2.5')
  expect(values('10InTaxPrice')).toEqual(['2.5'])

  await type('BaccName', '东方')
  // This folds the header away. The save that misses the customer has to unfold it again, since a
  // hidden field can't be scrolled to.
  await button('基本信息修改').click()
  await expect.element(element('BaccName')).not.toBeVisible()
  await type('10DeliveryDays', '3')
  await button('保存').click()
  await expect.element(element('BaccName')).toBeInViewport()
})

test('a wheel starts at what holds so far', async () => {
  // The stored code has a trailing blank and the offered one has none. If they weren't matched,
  // the wheel would start at 内销, and confirming it untouched would change the document.
  answer({
    '/admin/getSellType_Help': named('SellType', ['1', '内销'], ['2', '外销']),
    '/XSQuote/getOne': { code: 200, data: { MainTable: [{ SellTypeCode: '2 ', SellTypeName: '外销' }] } },
  })
  void open('XSQuoteUpdate', { id: 'M1' })
  await expect.poll(() => texts('#SellTypeName')).toEqual(['外销'])
  await page.getByText('销售类型').click()
  await button('确认').click()
  await expect.element(button('确认')).not.toBeInTheDocument()
  expect(texts('#SellTypeName')).toEqual(['外销'])
  // Nothing has changed that could be lost.
  await button('返回').click()
  // The form closes without asking, so confirming the same value didn't count as a change.
  await expect.element(button('登录')).toBeVisible()
})

test('a wheel is turned by keyboard, which is back at its field then, as it is after a picker', async () => {
  answer({ '/admin/getSellType_Help': named('SellType', ['1', '内销'], ['2', '外销']) })
  void open('XSQuoteCreate')
  // The wheel needs its options before it can be turned by keys.
  await expect.poll(() => asked('/admin/getSellType_Help').length).toBe(1)
  element('SellType').focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('dialog')).toHaveFocus()
  tapElsewhere()
  await userEvent.keyboard('{Tab}{Tab}{Tab}{Tab}{Enter}')
  expect(document.activeElement!.textContent).toBe('外销')
  button('确认').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => texts('#SellTypeName')).toEqual(['外销'])
  // Focus returns to the field that opened the wheel, so that the keyboard user goes on from there
  // and not from the top of the page.
  expect(document.activeElement).toBe(element('SellType'))
  const department = element('Dept')
  department.focus()
  tapElsewhere()
  await userEvent.keyboard('{Enter}')
  await expect.element(button('完成')).toBeVisible()
  // The picker is closed by the back key this time, without a choice, and the focus has to return
  // all the same.
  history.back()
  await expect.poll(() => document.activeElement).toBe(department)
  // The form stores its lines a moment later, and must not do so in the next test.
  await expect.poll(() => kept('Quotelsshuju')).toEqual([])
})

test('a form that was left changes nothing of the next one', async () => {
  keep('Quotelsshuju', [goods('G1', { QuoteSubID: 1, Quantity: 3 })])
  const late = later()
  answer({ '/XSQuote/RecentQuery': late.answer })
  void open('XSQuoteCreate')
  // Choosing the customer asks for recent prices. That answer is held back until the form has been
  // left and opened again.
  await chooseCustomer('东方机械')
  await leave()
  void open('XSQuoteCreate')
  await expect.poll(() => values('1Quantity')).toEqual(['3'])
  await type('1Quantity', '5')
  // The second form must have stored its 5 first; otherwise the check at the end could not tell a
  // late overwrite from a late first write.
  await expect.poll(() => kept('Quotelsshuju')).toMatchObject([{ Quantity: '5' }])
  late.arrive({ code: 200, data: { AvailableSellPriceTable: [{ MatInCode: 'G1', RecentSellPrice: 2 }] } })
  // Gives the first form time to store its lines, had it still been listening. Its quantity of 3
  // would then replace the 5.
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(kept('Quotelsshuju')).toMatchObject([{ Quantity: '5' }])
})

test('a save that was refused or lost can be repeated, and two taps save once', async () => {
  // An address whose answer is undefined fails like a lost connection.
  answer({ '/XSSellOrder/getOne': stored('Order', [goods('G1', { OrderSubID: 1 })]), '/XSSellOrder/Update': undefined })
  const closed = open('XSSellOrderUpdate', { id: 'M1' })
  await expect.poll(lines).toHaveLength(1)
  // The digit is full-width and has to travel as 5.0000.
  await type('1Quantity', '５')
  await tapTwice('保存')
  await expect.element(page.getByText('网络连接失败')).toBeVisible()
  answer({ '/XSSellOrder/Update': { code: 500, message: '订单已提交' } })
  await button('保存').click()
  await said('订单已提交')
  // A refusal without a message still has to tell the user something.
  answer({ '/XSSellOrder/Update': { code: 500 } })
  await button('保存').click()
  await said('服务器没有说明原因')

  const saved = later()
  answer({ '/XSSellOrder/Update': saved.answer })
  await button('保存').dblClick()
  saved.arrive({ code: 200 })
  await closed
  const [first, ...others] = sent('/XSSellOrder/Update')
  expect(first!.lines).toMatchObject([{ Quantity: '5.0000' }])
  // Four requests in all: one lost, two refused and one accepted. The first and the last came from
  // two taps each, so a second tap sent nothing, and the content stayed the same throughout.
  expect(others).toEqual([first, first, first])
})

test('recent prices are those of the customer chosen last, and leave alone what was typed', async () => {
  keep('Quotelsshuju', [goods('G1', { QuoteSubID: 1 }), goods('G2 ', { QuoteSubID: 3, RecentSellPrice: 4 })])
  // Each customer's prices can arrive when the test says so, here in the opposite order of the
  // choices. An empty customer code finds no entry and gets no answer.
  const answers = { K1: later(), K2: later() }
  answer({ '/XSQuote/RecentQuery': ({ BaccCode }) => answers[BaccCode as 'K1']?.answer() })
  void open('XSQuoteCreate')
  for (const name of ['东方机械', '南海船厂', '南海船厂']) await chooseCustomer(name)
  await type('1Quantity', '8')
  const prices = (...rows: Row[]) => ({ code: 200, data: { AvailableSellPriceTable: rows } })
  // G3 isn't on the form and is passed over. The blank before G1 must not keep the price from its
  // line.
  answers.K2.arrive(prices({ MatInCode: 'G3', RecentSellPrice: 1 }, { MatInCode: ' G1', RecentSellPrice: 2, AvailableStock: 9 }))
  await expect.poll(() => values('1RecentSellPrice')).toEqual(['2'])
  // These are the prices of the customer chosen first. They come after those of K2 and must not
  // replace them.
  answers.K1.arrive(prices({ MatInCode: 'G1', RecentSellPrice: 3 }))
  // Half a name is no chosen customer, so the next query goes out with an empty code.
  await type('BaccName', '南海')
  await userEvent.tab()
  await expect.poll(() => asked('/XSQuote/RecentQuery').map(it => it.BaccCode)).toEqual(['K1', 'K2', 'K2', ''])
  expect(values('1Quantity', '1AvailableStock', '1RecentSellPrice', '3RecentSellPrice')).toEqual(['8', '9', '2', '4'])
  expect(JSON.parse(asked('/XSQuote/RecentQuery')[0]!.MatInCode).data).toEqual([
    { iRowNumber: '1', MaterialPropertyCode: 'G1' },
    { iRowNumber: '3', MaterialPropertyCode: 'G2 ' },
  ])
})

test('a place goes to the line that it was picked for, stays in its warehouse, and only warehouses with places have them', async () => {
  const doc = { name: 'Voucher', title: '入库单', stem: 'Voucher', keptAs: 'voucher' }
  // The screen is made up for this test from the same building blocks, with place fields that
  // depend on the warehouse's IsExistLocation.
  const screen = create({
    doc,
    header: { 基本信息: { 仓库: wheel('WareHouse') } },
    lines: {
      card: [{ 数量: number('Quantity'), 货位: when('IsExistLocation', pick('Location')) }],
      sends: ['LocationCode'],
      required: '请选择货品',
    },
    sends: ['WareHouseCode'],
  })
  // Registered under a name, the screen can be opened like the others.
  screens.VoucherCreate = { view: FormScreen, props: { name: 'VoucherCreate', screen } }
  const store = (WareHouseCode: string, WareHouseName: string) => ({ WareHouseCode, WareHouseName, IsExistLocation: 1 })
  // The yard is a warehouse without places, so choosing it has to take the place fields away.
  const yard = { ...store('W3', '露天堆场'), IsExistLocation: 0 }
  answer({
    '/admin/getAppriseWareHouse_Help': { code: 200, rows: [store('W1', '立体库'), store('W2', '平面库'), yard] },
    '/admin/getLocation_Help': named('Location', ['A1', '一排一列']),
  })
  keep('voucher', [goods('G1', { VoucherSubID: 1 }), goods('G1', { VoucherSubID: 2 })])
  void open('VoucherCreate')
  const places = page.getByText('货位')
  const held = () => texts('[id$=LocationName]')
  async function draw(from: string) {
    element('WareHouse').click()
    await take(from)
  }
  async function put() {
    // Both lines hold the same product, and the place is picked on the second. Had it been matched
    // by product, the first would show it too.
    await places.nth(1).click()
    await page.getByText('一排一列').click()
    await button('完成(1)').click()
    await expect.poll(held).toEqual(['', '一排一列'])
  }
  await expect.poll(lines).toHaveLength(2)
  await expect.element(places).not.toBeInTheDocument()
  await draw('立体库')
  await put()
  // Leaves the form but not the kept lines, which now hold the place together with its warehouse.
  await leave()

  // Kept lines know for which warehouse their places were chosen.
  void open('VoucherCreate')
  await expect.poll(lines).toHaveLength(2)
  await expect.element(places).not.toBeInTheDocument()
  await draw('立体库')
  // The kept place shows again as soon as the same warehouse is chosen.
  await expect.poll(held).toEqual(['', '一排一列'])
  await leave()
  void open('VoucherCreate')
  await expect.poll(lines).toHaveLength(2)
  await draw('平面库')
  // A place in one warehouse means nothing in another, so the change empties it.
  await expect.poll(held).toEqual(['', ''])
  await draw('露天堆场')
  await expect.element(places).not.toBeInTheDocument()
  await draw('立体库')
  await put()
  await button('保存').click()
  await said('创建成功!')
  // The picker asks for places of the chosen warehouse alone.
  expect(asked('/admin/getLocation_Help')[0]).toEqual({ page: 1, WareHouseCode: 'W1' })
  expect(sent('/Voucher/Insert')).toEqual([
    { map: { WareHouseCode: 'W1' }, lines: [{ LocationCode: '' }, { LocationCode: 'A1' }] },
  ])

  await button('保存').click()
  await said('请选择货品')
  await chooseGoods('G3')
  await expect.poll(lines).toHaveLength(1)
  // The save has emptied the header as well. Without a warehouse the new line gets no place field.
  await expect.element(places).not.toBeInTheDocument()
})

test('goods that are added first don’t make the lines forget for which warehouse their places were chosen', async () => {
  answer({ '/admin/getAppriseWareHouse_Help': named('WareHouse', ['W2', '平面库']) })
  // The kept line was placed in W1. Its warehouse is still unknown to the header when goods are
  // added, and joining them must not wipe out W1.
  keep('Pickinglsshuju', [goods('G1', { PickingApplySubID: 1, Quantity: 1, WareHouseCode: 'W1', LocationCode: 'A1' })])
  void open('KFPickingApplyCreate')
  await expect.poll(lines).toHaveLength(1)
  await chooseGoods('G2')
  await type('2Quantity', '1')
  // W2 differs from the W1 that the first line remembers, so its place A1 has to go. Had the line
  // forgotten W1, A1 would be sent as a place in W2.
  await turn('WareHouse', '平面库')
  await button('保存').click()
  await said('创建成功!')
  const line = { LocationCode: '', WareHouseCode: 'W2' }
  // Both lines, the kept and the added one, travel with W2 and without a place.
  expect(sent('/KFPickingApply/Insert')).toMatchObject([{ lines: [line, line] }])
})

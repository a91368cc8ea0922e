/*
 * Drives list screens in a browser and checks both what they show and what they ask the server
 * for. A test sets answers by path, opens a screen, acts on it with taps and pulls, and then
 * compares the rows with the requests that asked has recorded. An answer set later for a path
 * replaces the earlier one, so the order of answer and action matters. Answers made with later are
 * held back until arrive is called, which lets a test decide what overtakes what. Two tests define
 * a list of their own instead of opening one of the app's.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { list } from '../src/lib/document/definition'
import ListScreen from '../src/lib/list/ListScreen.vue'
import { answer, asked, button, later, open, pull, screens, take, texts } from './app'

const path = '/XSQuote/getList'
/**
 * One text serves as code and ID, so a document asked for by ID can be answered with the code that
 * its row showed.
 */
const quote = (QuoteCode: string) => ({ QuoteCode, QuoteMainID: QuoteCode })
const rows = (codes: string[], pageCount = 1) => ({ code: 200, rows: codes.map(quote), total: codes.length, pageCount })
const shown = () => texts('.row h2').map(text => text.replace('报价单号—', ''))
const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name })
const back = () => button('返回').click()

test('only the user asks for more, and nobody beyond the last page', async () => {
  // The row is named after the page it came with, so the list tells which pages were joined and in
  // what order.
  answer({ [path]: ({ page }) => rows([`BJ${page}`], 3) })
  void open('XSQuote')
  await expect.poll(shown).toEqual(['BJ1'])
  for (const pages of [
    ['BJ1', 'BJ2'],
    ['BJ1', 'BJ2', 'BJ3'],
  ]) {
    pull('up')
    await expect.poll(shown).toEqual(pages)
  }
  await expect.element(page.getByText('没有更多了')).toBeVisible()
  // Three of three pages are shown, so this pull asks for nothing, and the pull down starts over.
  // That is why the requests are 1, 2, 3, 1, without a 4.
  pull('up')
  pull('down')
  await expect.poll(shown).toEqual(['BJ1'])
  expect(asked(path).map(it => it.page)).toEqual([1, 2, 3, 1])
})

test('what did not arrive is asked for again by the next pull', async () => {
  // Status and page in one text: '012' is page 2 of status 01.
  const asks = () => asked(path).map(it => it.QuoteStatusCode + it.page)
  // Expects request number `time` to have brought nothing, then sets an answer that works and
  // pulls again. A failure and its repetition make two requests, so the failures are the first,
  // third and fifth. The repetition has to ask for the same page, or a page would be missing from
  // the list.
  const fails = async (time: number) => {
    await expect.poll(() => asks().length).toBe(time)
    await expect.element(page.getByText('再拉一次试试')).toBeVisible()
    answer({ [path]: ({ page, QuoteStatusCode }) => rows([QuoteStatusCode + page], 3) })
    pull('up')
  }
  // Undefined plays an answer that gets lost on the way.
  answer({ [path]: undefined })
  void open('XSQuote')
  await fails(1)
  await expect.poll(shown).toEqual(['011'])

  answer({ [path]: undefined })
  pull('up')
  await fails(3)
  await expect.poll(shown).toEqual(['011', '012'])

  // Another tab's rows never join those of the tab before.
  answer({ [path]: undefined })
  await tab('已发布').click()
  await expect.poll(shown).toEqual([])
  await fails(5)
  await expect.poll(shown).toEqual(['021'])
  expect(asks()).toEqual(['011', '011', '012', '012', '021', '021'])
})

test('an overtaken answer is dropped, a refusal is said, and no records look like none', async () => {
  const slow = later()
  answer({ [path]: slow.answer })
  void open('XSQuote')
  // The first request must be out before the answer is replaced. Otherwise it would get the quick
  // rows itself, and nothing would be overtaken.
  await expect.poll(() => asked(path).length).toBe(1)
  answer({ [path]: ({ page }) => rows(['新' + page], 2) })
  document.querySelector<HTMLElement>('[data-type="2"]')!.click()
  await expect.poll(shown).toEqual(['新1'])
  // This belongs to the first tab, but the second one's rows are shown by now. The next pull must
  // still bring page 2 of the second tab, with no 旧 among its rows.
  slow.arrive(rows(['旧']))
  pull('up')
  await expect.poll(shown).toEqual(['新1', '新2'])

  answer({ [path]: { code: 500, message: '没有权限' } })
  await tab('已订购').click()
  await expect.element(page.getByText('没有权限')).toBeVisible()
  expect(shown()).toEqual([])
  // A refusal leaves the list empty too, but it must not be told as a lack of records; that is
  // kept for an answer that succeeds with no rows.
  await expect.element(page.getByText('暂无数据')).not.toBeVisible()

  answer({ [path]: rows([]) })
  await tab('已关闭').click()
  await expect.element(page.getByText('暂无数据')).toBeVisible()
})

test('counts stand under the tabs that their codes name', async () => {
  const count = (QuoteStatusCode: unknown, QuoteStatusCount: unknown) => ({ QuoteStatusCode, QuoteStatusCount })
  // The spaces around 02 don't keep its count from its tab, and 06 names none of the tabs, so its
  // 7 shows nowhere. A count of '0' is shown, whereas a tab without a count has no number at all.
  answer({ '/XSQuote/getStatusDetail': { code: 200, data: [count(' 02 ', 5), count('06', 7), count('04', '0')] } })
  void open('XSQuote')
  await expect.poll(() => texts('.pemNav button')).toEqual(['未提交', '已发布 5', '已订购', '已关闭 0'])
  // This tab is open already, so the tap asks for nothing: the list requests are 01 from the
  // opening and 03 from the next tap.
  await tab('未提交').click()
  await tab('已订购').click()
  await expect.poll(() => asked(path).map(it => it.QuoteStatusCode)).toEqual(['01', '03'])
  expect(asked('/XSQuote/getStatusDetail')).toEqual([{}])
})

test('a filter holds until the next confirmation, though its panel is empty again', async () => {
  answer({ '/admin/getHelpDepartmentConditionfilter': { code: 200, rows: [{ DeptCode: 'D2', DeptName: '销售二部' }] } })
  void open('XSQuote')
  const panel = page.getByText('报价日期')
  // Conditions without a value travel as empty texts, they are not left out.
  const unfiltered = { billDateStart: '', billDateEnd: '', DeptCode: '', PersonCode: '', BaccCode: '', QuoteCode: '' }
  await button('筛选').click()
  // The spaces are typed on purpose; the request must carry BJ7 without them.
  await page.getByLabelText('报价单号').fill(' BJ7 ')
  await page.getByText('销售部门').click()
  await page.getByText('销售二部').click()
  await button('完成(1)').click()
  await button('开始日期').click()
  await take('2024')
  await button('确认').click()
  await expect.element(panel).not.toBeVisible()

  await tab('已发布').click()
  // The panel comes up blank while its last conditions still apply, as the request for 02 shows.
  await button('筛选').click()
  expect([texts('.filter .value'), texts('.filter-dates button')]).toEqual([
    ['', '', ''],
    ['开始日期', '结束日期'],
  ])
  // Resetting applies nothing by itself. The pull after it still asks with the old conditions,
  // which is the fourth request; it takes the confirmation of the blank panel to ask without them,
  // which is the fifth.
  await button('重置').click()
  await button('筛选').click()
  pull('down')
  await button('筛选').click()
  await button('确认').click()

  // Just the year was chosen on the wheel, so for month and day the shape is checked.
  const filtered = { ...unfiltered, billDateStart: expect.stringMatching(/^2024-\d\d-\d\d$/), DeptCode: 'D2', QuoteCode: 'BJ7' }
  await expect
    .poll(() => asked(path))
    .toEqual([
      { QuoteStatusCode: '01', page: 1, ...unfiltered },
      { QuoteStatusCode: '01', page: 1, ...filtered },
      { QuoteStatusCode: '02', page: 1, ...filtered },
      { QuoteStatusCode: '02', page: 1, ...filtered },
      { QuoteStatusCode: '02', page: 1, ...unfiltered },
    ])
})

test('a list starts again after a change, and stays where it was without one', async () => {
  // Thirty rows make the list long enough to be scrolled down to 500.
  const codes = Array.from({ length: 30 }, (_, index) => `BJ${index}`)
  const area = () => document.getElementById('pullrefresh')!
  // Status of the latest list request, number of list requests so far, and scroll position:
  // together they tell a list that started again from one that was left alone.
  const state = () => [asked(path).at(-1)!.QuoteStatusCode, asked(path).length, area().scrollTop]
  const early = later()
  // The first request for counts pops the held answer; later ones find the array empty and get 9.
  // The held answer arrives at the very end, when it is out of date.
  const counts = [early.answer]
  const counted = (QuoteStatusCount: number) => ({ code: 200, data: [{ QuoteStatusCode: '01', QuoteStatusCount }] })
  // Without a Checker, BJ20 is the one document here that can be submitted; the others can be
  // recalled.
  answer({
    [path]: rows(codes),
    '/XSQuote/getStatusDetail': () => counts.pop()?.() ?? counted(9),
    '/XSQuote/getOne': ({ id }) => ({ code: 200, data: { MainTable: [{ ...quote(id), Checker: id === 'BJ20' ? '' : 'U1' }] } }),
  })
  void open('XSQuote')
  // Opens a document from the list, takes an action on it if one is given, and returns to the
  // list. A submission leads back by itself, so going back is left to the other cases.
  const visit = async (code: string, action?: string) => {
    await button(`报价单号—${code}`).click()
    await expect.element(button('操作')).toBeVisible()
    if (action) {
      await button('操作').click()
      await button(action).click()
      await button('确定').click()
    }
    if (action !== '提交') await back()
    await expect.element(tab('已发布')).toBeVisible()
  }
  await tab('已发布').click()
  await expect.poll(() => shown().length).toBe(30)
  area().scrollTop = 500

  await visit('BJ6')
  // Opening the screen and changing the tab made two requests. Looking at a document adds none and
  // keeps the scroll position.
  expect(state()).toEqual(['02', 2, 500])
  // What a recall leaves behind is taken once.
  await visit('BJ6', '撤回')
  await expect.poll(state).toEqual(['01', 3, 0])
  // Nothing is changed on this visit, so it must not ask again: the submission that follows makes
  // request 4, not 5.
  await visit('BJ1')
  await visit('BJ20', '提交')
  await expect.poll(state).toEqual(['01', 4, 0])

  // Some are back before the server has answered.
  const late = later()
  answer({ '/XSQuote/Check': late.answer })
  await button('报价单号—BJ20').click()
  for (const name of ['操作', '提交', '确定']) await button(name).click()
  // Leaves the document while its submission is under way. The tap on 已发布 is request 5 for status
  // 02; the success that comes late then starts the list over under 01, as request 6.
  history.back()
  await tab('已发布').click()
  late.arrive({ code: 200 })
  await expect.poll(state).toEqual(['01', 6, 0])

  early.arrive(counted(30))
  // Gives a wrong 30 time to appear, since a check right away would pass in any case.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(texts('.pemNav button')[0]).toBe('未提交 9')
})

test('who closes lines one by one goes on under the same tab and filter', async () => {
  const line = { QuoteSubID: 1, MaterialName: '轴承' }
  answer({
    [path]: rows(['BJ1']),
    '/XSQuote/getOne': { code: 200, data: { MainTable: [{ ...quote('BJ1'), Checker: 'U1' }], SubTable: [line] } },
  })
  void open('XSQuote')
  await tab('已发布').click()
  await button('筛选').click()
  await page.getByLabelText('报价单号').fill('BJ')
  await button('确认').click()
  // Compared in part with toMatchObject, as the request also carries the blank conditions.
  const filtered = { QuoteStatusCode: '02', QuoteCode: 'BJ', page: 1 }
  // The second answer gets lost.
  for (const [index, told] of [{ code: 200 }, undefined].entries()) {
    answer({ '/XSQuote/Close': told })
    await button('报价单号—BJ1').click()
    await button('关闭').click()
    await button('确定').click()
    // The document is asked for on opening and again after the closing, so two rounds make 2 and
    // then 4. That holds for the lost answer as well, when the line may have been closed without
    // the app hearing of it.
    await expect.poll(() => asked('/XSQuote/getOne').length).toBe(2 * index + 2)
    await back()
    // Opening, tab and filter made three list requests, and the return from each round adds one.
    // The counts were asked for once before and go up along with it.
    await expect.poll(() => asked(path).length).toBe(index + 4)
    expect(asked(path).at(-1)).toMatchObject(filtered)
    expect(asked('/XSQuote/getStatusDetail')).toHaveLength(index + 2)
  }
})

test('ticked lines make a new document in their order, and start again once it is saved', async () => {
  const line = (OrderMainID: string, OrderSubID: number) => ({ OrderCode: OrderMainID, OrderMainID, OrderSubID })
  // The last line alone has a quantity that may still be referred to. A ticked value joins both
  // IDs and that quantity with commas, so it reads '丁,2,0.5', while the others end in a bare
  // comma.
  const pages = [
    [line('甲', 1), line('乙', 1)],
    [line('丙', 1), { ...line('丁', 2), MayReferQuantity: 0.5 }],
  ]
  const terms = { BaccCode: 'K1', SellTypeCode: '1', VoteSystemTypeCode: '1' }
  answer({
    '/XSDelivery/ReferOrder': ({ page }) => ({ code: 200, rows: pages[page - 1], total: 4, pageCount: 2 }),
    '/XSDelivery/OrderCreate': { code: 200, data: { MainTable: [terms] } },
    '/admin/getBillingType_Help': { code: 200, rows: [{ BillingTypeCode: '01', BillingTypeName: '普通发票' }] },
  })
  const box = (name: string) => page.getByRole('checkbox', { name })
  const ticked = () => [...document.querySelectorAll<HTMLInputElement>('.list input:checked')].map(it => it.value)
  void open('XSDeliveryReferOrder')
  await expect.element(box('甲')).toBeVisible()
  await button('创建').click()
  await expect.element(page.getByText('请选择单据!')).toBeVisible()

  // A refresh drops the ticks, and with them the number on the button.
  await box('乙').click()
  pull('down')
  await expect.poll(ticked).toEqual([])
  await expect.element(button('创建')).toBeVisible()

  // Ticks what is loaded, which is 甲 and 乙. 丙 comes with the next page and stays unticked.
  await box('全选').click()
  pull('up')
  await box('丁').click()
  await box('甲').click()
  expect(ticked()).toEqual(['乙,1,', '丁,2,0.5'])
  // 甲 is ticked last and still comes first below: the order is that of the list, not of the taps.
  await box('甲').click()
  await button('创建(3)').click()
  await expect.element(page.getByText('发货通知『新建』')).toBeVisible()
  // Going back without saving keeps the ticks, so the same three lines can be sent for a second
  // draft. Saving that one empties them and loads page 1 again.
  await back()
  expect(ticked()).toEqual(['甲,1,', '乙,1,', '丁,2,0.5'])

  await button('创建(3)').click()
  await page.getByText('开票类型').click()
  await take('普通发票')
  await button('保存').click()
  await expect.element(button('创建')).toBeVisible()
  await expect.element(box('全选')).not.toBeChecked()
  expect(ticked()).toEqual([])
  expect(asked('/XSDelivery/OrderCreate')).toEqual(Array(2).fill({ id: ['甲,1,', '乙,1,', '丁,2,0.5'] }))
  expect(asked('/XSDelivery/ReferOrder').map(it => it.page)).toEqual([1, 1, 2, 1])
})

test('a source is ticked wherever it is tapped, but for what has a tap of its own', async () => {
  const line = (OrderMainID: string, MaterialName: string) => ({
    OrderCode: OrderMainID,
    OrderMainID,
    DeptName: '销售',
    MaterialName,
  })
  // Four times over, the name is too long for its place in the row, so a tap on it has something
  // to unfold.
  const rows = [line('甲', '螺栓'), line('乙', '不锈钢内六角圆柱头螺钉'.repeat(4))]
  answer({ '/XSDelivery/ReferOrder': { code: 200, rows, total: 2, pageCount: 1 } })
  // The value starts with the ID, so its first character names the ticked row.
  const ticked = () => [...document.querySelectorAll<HTMLInputElement>('.row input:checked')].map(it => it.value[0]).join('')
  void open('XSDeliveryReferOrder')
  await expect.poll(() => texts('.row')).toHaveLength(2)
  for (const [text, then] of [
    ['销售部门', '甲'],
    ['螺栓', ''],
    ['甲', '甲'],
    // Cut, then whole.
    ['不锈钢', '甲'],
    ['不锈钢', '甲'],
  ] as const) {
    // The steps build on one another: 甲 is ticked, unticked and ticked again by taps on different
    // parts of its row. The two taps on the long name unfold it and fold it back, and 乙 stays
    // unticked.
    await page.getByText(text).first().click()
    await expect.poll(ticked).toBe(then)
  }
})

test('where one source can be chosen, the last one that was tapped is', async () => {
  const rows = ['甲', '乙'].map(PRCOrderCode => ({ PRCOrderCode, PRCOrderID: PRCOrderCode, DeptName: PRCOrderCode + '车间' }))
  answer({ '/SCPRCTask/ReferPRCOrder': { code: 200, rows, total: 2, pageCount: 1 } })
  void open('SCPRCTaskReferPRCOrder')
  // The tap on 乙 takes the tick away from 甲, so the button counts one.
  for (const { DeptName } of rows) await page.getByText(DeptName).click()
  await expect.element(button('创建(1)')).toBeVisible()
  expect([...document.querySelectorAll<HTMLInputElement>('input:checked')].map(it => it.value[0])).toEqual(['乙'])
  await expect.element(page.getByText('全选')).not.toBeInTheDocument()
})

test('values stand below one another, however long some of them are', async () => {
  const loan = {
    BillDate: '2026-12-23',
    DutyDeptName: '财务部',
    DutyPersonName: '沈佩玲',
    HandleMoney: 1500,
    ERemainderMoney: 0.5,
  }
  const rows = [
    { ...loan, LoanApplyCode: 'JKSQ2612220187' },
    { ...loan, DutyDeptName: '华东精密机械有限公司第二销售部' },
  ]
  const notice = { RejectCode: 'THTZ2612230058', OrderCode: 'XSDD2611120005', ContractCode: 'HT-1' }
  answer({
    '/admin/BX_LoanHandle_QueryCondition': { code: 200, rows, total: 2, pageCount: 1 },
    '/XSReject/getOne': { code: 200, data: { MainTable: [notice] } },
  })
  // Counts the different left edges, in whole pixels, of the visible elements. Hidden ones are
  // left out, as they have no place on the screen.
  const starts = (selector: string) => {
    const seen = [...document.querySelectorAll(selector)].filter(it => it.checkVisibility())
    return new Set(seen.map(it => Math.round(it.getBoundingClientRect().left))).size
  }
  void open('BXLoanHandle')
  await expect.element(page.getByText('JKSQ2612220187')).toBeVisible()
  // The values stand in two columns. If the long department name pushed a neighbour aside, there
  // would be a third edge.
  expect(starts('.row .value')).toBe(2)
  // On a form, what is told begins where what can be changed does.
  void open('XSRejectUpdate', { id: 1 })
  await expect.element(page.getByText('HT-1')).toBeVisible()
  expect(starts('.fields .value, .fields input')).toBe(1)
})

test('a query shows the stock of a row, which no later row inherits', async () => {
  const goods = (MatInCode: string) => ({ code: 200, rows: [{ MatInCode, MaterialName: MatInCode }], total: 1, pageCount: 1 })
  answer({
    '/XSMaterialStatus/getList': goods('G1'),
    '/XSMaterialStatus/InventoryQuery': { code: 200, data: { InventorylTable: [{ WareHouseName: '成品仓', NowQuantity: 7 }] } },
  })
  void open('XSMaterialStatus')
  await button('显示库存').click()
  await expect.element(page.getByText('成品仓')).toBeVisible()
  expect(asked('/XSMaterialStatus/InventoryQuery')).toEqual([{ MatInCode: 'G1' }])

  // G2 takes the place that G1 had in the list, so stock remembered by position would turn up
  // under the wrong goods.
  answer({ '/XSMaterialStatus/getList': goods('G2') })
  pull('down')
  await expect.element(page.getByText('货品名称—G2')).toBeVisible()
  await expect.element(page.getByText('成品仓')).not.toBeInTheDocument()
})

test('rows fold out more, act for themselves and are added up; a tab may show records of another kind', async () => {
  const doc = { name: 'Ticket', title: '工票', stem: 'Ticket' }
  // 缺料 has a path and a card of its own, while the first tab uses the list's. 齐套检查 runs at the tap
  // because it is unasked; 派工 wants a confirmation first and has the list loaded again afterwards.
  const screen = list({
    doc,
    tabs: ['待派工', { label: '缺料', path: '/Ticket/Lack', card: [{ 缺少: 'MaterialName' }] }],
    filter: {},
    heading: { 工票: 'TicketCode' },
    card: [{ 数量: 'Quantity' }],
    fold: { 执行信息: [{ 已完工: 'Done' }] },
    sums: { 合计: 'Quantity' },
    actions: {
      齐套检查: { path: 'Test', unasked: true, done: '物料齐套' },
      派工: { path: 'Assign', done: '派工成功!', then: 'reload' },
    },
  })
  // Registers the list under a name, so that open finds it like a screen of the app.
  screens.Ticket = { view: ListScreen, props: { name: 'Ticket', screen } }
  const ticket = (TicketMainID: number, Quantity: unknown) => ({
    TicketMainID,
    TicketCode: 'GP' + TicketMainID,
    Quantity,
    Done: 5,
  })
  // Page 1 holds the tickets 1 and 3, with a number and a text as quantities. The check refuses
  // ticket 1 and passes ticket 3.
  answer({
    '/Ticket/getList': ({ page }) => ({ code: 200, pageCount: 2, rows: [ticket(page, 0.1), ticket(page + 2, '0.2')] }),
    '/Ticket/Lack': { code: 200, rows: [{ MaterialName: '螺母' }] },
    '/Ticket/Test': ({ TicketMainID }) => (TicketMainID === 1 ? { code: 500, message: '缺少螺母' } : { code: 200 }),
  })
  void open('Ticket')
  // 0.1 and '0.2' must make 0.3: the text counts as a number, and the 0.30000000000000004 of plain
  // addition must not show.
  await expect.poll(() => texts('.sums')).toEqual(['合计 0.3'])

  await button('执行信息').nth(1).click()
  expect(texts('.row').map(text => text.includes('已完工'))).toEqual([false, true])
  await button('齐套检查').nth(0).click()
  await button('齐套检查').nth(1).click()
  await expect.poll(() => texts('.row-said')).toEqual(['缺少螺母', '物料齐套'])

  await button('派工').nth(1).click()
  await expect.element(page.getByText('确认要派工申请GP3吗？')).toBeVisible()
  await button('确定').click()
  await expect.poll(() => asked('/Ticket/getList').length).toBe(2)
  expect(asked('/Ticket/Assign')).toEqual([{ TicketMainID: 3 }])
  // With the rows loaded anew, neither the messages nor the unfolded part may remain from before.
  await expect.poll(() => texts('.row-said, .row [aria-expanded=true]')).toEqual([])

  await tab('缺料').click()
  await expect.poll(() => texts('.row')).toEqual(['缺少 螺母'])
  expect(asked('/Ticket/Lack')).toEqual([{ page: 1 }])
})

test('the total is that of the rows shown, and of two answers to a button the newer question’s stands', async () => {
  const screen = list({
    doc: { name: 'Order', title: '工单', stem: 'Order' },
    tabs: ['待检查'],
    filter: {},
    heading: { 工单: 'OrderCode' },
    card: [{ 数量: 'Quantity' }],
    sums: { 合计: 'Quantity' },
    actions: { 齐套检查: { path: 'Check', done: '原料齐全' } },
  })
  screens.Order = { view: ListScreen, props: { name: 'Order', screen } }
  // Both taps go to the same button of the same row, and their answers come in reverse order.
  const [first, second] = [later(), later()]
  const answers = [first, second]
  answer({
    '/Order/getList': ({ page }) => ({ code: 200, pageCount: 2, rows: [{ OrderMainID: page, OrderCode: page, Quantity: page }] }),
    '/Order/Check': () => answers.shift()!.answer(),
  })
  void open('Order')
  await expect.poll(() => texts('.sums')).toEqual(['合计 1'])
  pull('up')
  await expect.poll(() => texts('.sums')).toEqual(['合计 3'])

  // Waits until a request has taken its answer before the next tap, so that first and second
  // surely belong to the first and second tap.
  for (const left of [1, 0]) {
    await button('齐套检查').nth(0).click()
    await expect.poll(() => answers.length).toBe(left)
  }
  second.arrive({ code: 200 })
  await expect.poll(() => texts('.row-said')).toEqual(['原料齐全'])
  first.arrive({ code: 500, message: '缺少螺母' })
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(texts('.row-said')).toEqual(['原料齐全'])
})

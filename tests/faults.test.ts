// When the network, the server or a finger fails, nothing is lost.
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { loginOut } from '../src/lib/service/session'
import { toast } from '../src/lib/ui/messages'
import { baseStorage } from '../src/platform/store'
import { answer, asked, button, element, later, open, pull, said, texts } from './app'

/**
 * The number becomes the prefix of the line's field ids and the 第n条 in messages, so goods(2) is
 * reached as 2Quantity and complained about as 第2条.
 */
const goods = (OrderSubID: number) => ({ OrderSubID, MatInCode: 'G1', MaterialName: '螺母', Quantity: 1 })
const filled = 'DeptCode PersonCode BaccCode SellTypeCode BillingTypeCode VoteSystemTypeCode'
/**
 * The header carries '1' in the six codes named above and the line has a quantity, so a save gets
 * as far as the check or request that a test is about.
 */
const order = {
  code: 200,
  data: {
    MainTable: [{ OrderMainID: 'O1', ...Object.fromEntries(filled.split(' ').map(name => [name, '1'])) }],
    SubTable: [goods(2)],
  },
}
const change = async () => {
  // The promise is handed back inside an object because an async function would otherwise wait for
  // it. `await change()` would then last until the form closes, and no test could work on the open
  // form.
  const closed = open('XSSellOrderUpdate', { id: 'O1' })
  await expect.poll(() => element('2Quantity')).toBeTruthy()
  return { closed }
}
/**
 * SubTable travels as JSON text, so it is parsed before its first line is taken. The result has
 * one entry per update request and is empty when nothing was sent, which is how the tests prove
 * that a save was stopped.
 */
const saved = () => asked('/XSSellOrder/Update').map(({ SubTable }) => JSON.parse(SubTable).data[0])
beforeEach(() => answer({ '/XSSellOrder/getOne': order }))

// Commas are accepted as thousands separators, so 1,000.5 becomes 1000.5000 while 1,5 is refused.
// Full-width digits and the Chinese full stop are read as ordinary ones. 1e3 and the sixteen
// digits are refused too, although JavaScript would read both as numbers.
test.each([
  ['1,000.5', '1000.5000'],
  ['5。5', '5.5000'],
  ['１２．５', '12.5000'],
  ['1,5', '第2条单价不是数字'],
  ['13元', '第2条单价不是数字'],
  ['1e3', '第2条单价不是数字'],
  ['6901234567892690', '第2条单价不是数字'],
])('a price typed as %s travels as %s, or stops the save with this message', async (typed, expected) => {
  await change()
  await userEvent.fill(element('2InTaxPrice'), typed)
  await button('保存').click()
  if (expected.startsWith('第')) await said(expected)
  // A message has to go with no request at all, a readable price with exactly one.
  expect(saved().map(line => line.InTaxPrice)).toEqual(expected.startsWith('第') ? [] : [expected])
})

const whole = { DeptCode: '1', PersonCode: '1', ExpenseSortCode: '1', TradingAccountCode: '1' }
/**
 * The amount of 5 stands in both SubTable and LoanTable, and the same answer is given to both
 * addresses, so that one fixture serves both screens.
 */
const owing = { code: 200, data: { MainTable: [whole], SubTable: [{ RepayMoney: 5 }], LoanTable: [{ RepayMoney: 5 }] } }
test.each(['BXRepayHandleUpdate', 'AddRepayApply'])('%s adds nothing up that is no money', async screen => {
  answer({ '/admin/BX_RepayHandle_QueryOne': owing, '/admin/BX_RepayApply_Initialize': owing })
  void open(screen, { id: 1 })
  await userEvent.fill(page.getByLabelText('还款金额'), '13元')
  await button('保存').click()
  await said('第1条还款金额不是数字')
})

test('a form stays until its save is answered, and with a refusal for good', async () => {
  const { closed } = await change()
  // The answer is held back until arrive is called, which leaves the save open while the user
  // tries to go.
  const answered = later()
  answer({ '/XSSellOrder/Update': answered.answer })
  await userEvent.fill(element('2Quantity'), '7')
  await button('保存').click()
  // Going back before the request is out would test leaving an unsaved form instead of one whose
  // save is still pending.
  await expect.poll(saved).toHaveLength(1)
  history.back()
  await button('返回').click()
  answered.arrive({ code: 500, message: '库存不足' })
  await said('库存不足')
  // The typed 7 is still there after two attempts to leave and the refusal, where the stored order
  // had 1.
  expect(element('2Quantity').value).toBe('7')
  // With the save answered, leaving works again, but it has to be confirmed because the 7 is still
  // unsaved.
  for (const next of ['返回', '离开']) await button(next).click()
  await closed
})

test('a product that was chosen is waited for', async () => {
  // This holds back the details of the chosen product, not the list it is chosen from.
  const chosen = later()
  answer({
    '/admin/getHelpMaterial_Multiple': { code: 200, rows: [goods(1)] },
    '/admin/getMaterial_Cg_JudgeReturn': chosen.answer,
  })
  void open('SCPRCOrderCreate')
  await page.getByRole('button', { name: /^产品编号/ }).click()
  await page.getByRole('checkbox', { name: '螺母' }).click()
  for (const next of ['选择', '已选货品(1)', '确定']) await button(next).click()
  // The details are still on their way here. A save at this moment would go out without the
  // product's fields, so the button has to wait for them.
  await expect.element(button('保存')).toBeDisabled()
  chosen.arrive({ code: 200, rows: [goods(1)] })
  await expect.element(button('保存')).toBeEnabled()
  expect(element('MatInCode').value).toBe('G1')
})

test('who leaves while photographs still have to come saves nothing', async () => {
  const photograph = later()
  // The real fetch is kept before it is replaced. Calling window.fetch inside the replacement
  // would call the replacement again.
  const fetched = window.fetch
  const comes = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    // Calls that name a method go through to the real fetch. Those without one are taken for
    // photographs and wait for the test.
    if (init?.method) return fetched(input, init)
    await photograph.answer()
    return new Response('JPEG', { headers: { 'Content-Type': 'image/jpeg' } })
  })
  // Registered as a cleanup, this also runs when an expectation fails, so the replaced fetch
  // doesn't reach the next test.
  onTestFinished(() => comes.mockRestore())
  const data = { MainTable: [{}], ExpenseTable: [{ ExpenseMoney: 5 }], ImageNoMarkingTable: [{ FileName: 'old.png' }] }
  answer({ '/admin/BX_ReimburseApply_QueryOne': { code: 200, data } })
  const closed = open('BXReimburseApplyUpdate', { id: 7 })
  // This save can't go out yet, as it waits for old.png. Leaving has to cancel it, not just hide
  // it.
  await button('保存').click()
  await said('正在加载照片')
  await button('返回').click()
  await closed
  photograph.arrive()
  // A save that had survived the closing would need a moment to send its request. Checked at once,
  // the empty list would prove nothing.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(asked('/admin/BX_ReimburseApply_Update')).toEqual([])
})

test('what is said once more stays its whole time again', async () => {
  const wait = (time: number) => new Promise(resolve => setTimeout(resolve, time))
  toast('库存不足')
  await wait(1500)
  toast('库存不足')
  await wait(1500)
  // By now 3000 ms have passed since the first call but 1500 ms since the second. The message must
  // still stand, and once, not as two messages on top of each other.
  expect(texts('.van-toast')).toEqual(['库存不足'])
  await expect.poll(() => texts('.van-toast')).toEqual([])
})

test('what was written on a sheet is taken over by the back key', async () => {
  await change()
  element('Remark').click()
  await userEvent.fill(page.getByRole('dialog').getByRole('textbox'), '分两批交货')
  // No button on the sheet is pressed. The back key closes the sheet but not the form, and the
  // text has to arrive in the field all the same.
  history.back()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(element('Remark').textContent).toBe('分两批交货')
})

const counted = { code: 200, pageCount: 2, total: 2 }
// A page can fail by a refusal, with or without rows, or by a success whose rows are empty
// although the total promises two. In each case the same page has to be fetched again and not be
// skipped or taken for the end of the list.
test.each([
  [1, 'was refused', { code: 500, message: '忙' }],
  [2, 'was refused', { code: 500, message: '忙' }],
  [2, 'was refused with no rows', { code: 500, message: '忙', rows: [] }],
  [1, 'came without rows', { ...counted, rows: [] }],
  [2, 'came without rows', { ...counted, rows: [] }],
])('page %i of a list that %s is asked for again', async (refused, _, refusal) => {
  const row = (page: number) => ({ QuoteMainID: page, QuoteCode: 'BJ' + page })
  let refuses = true
  answer({
    '/XSQuote/getList': ({ page }) => (refuses && page === refused ? refusal : { ...counted, rows: [row(page)] }),
  })
  void open('XSQuote')
  // Both cases come to 1 here. If page 1 is refused there are 0 rows and 1 is added; if page 2 is
  // refused, page 1 has already brought 1 row and nothing is added.
  await expect.poll(() => texts('.row h2').length + Number(refused === 1)).toBe(1)
  // Opening the list fetches page 1 by itself, while page 2 has to be pulled for.
  if (refused === 2) pull('up')
  await said('没有加载出来，再拉一次试试')
  refuses = false
  pull('up')
  // One row comes with each page, so the number of rows equals the page that failed: 1 after page
  // 1, 2 after page 2.
  await expect.poll(() => texts('.row h2')).toHaveLength(refused)
})

test('who leaves a list that hangs waits no longer', async () => {
  // Nothing calls arrive here, so the request stays open and the busy sign can only go because the
  // list was left.
  answer({ '/XSQuote/getList': later().answer })
  const closed = open('XSQuote')
  await expect.poll(() => document.querySelector('.busy')).toBeTruthy()
  await button('返回').click()
  await closed
  await expect.poll(() => document.querySelector('.busy')).toBeNull()
})

test('a source line that moved to the next page meanwhile is cited once', async () => {
  const line = (OrderSubID: number) => ({ OrderMainID: 1, OrderSubID, OrderCode: 'XS' + OrderSubID })
  answer({
    '/XSDelivery/ReferOrder': ({ page }) => ({ code: 200, pageCount: 2, rows: page === 1 ? [line(1), line(2)] : [line(2)] }),
  })
  void open('XSDeliveryReferOrder')
  await expect.poll(() => texts('.row')).toHaveLength(2)
  pull('up')
  // The list shows the repeated line twice, 2 + 1 rows, but the button counts 2 and the request
  // names each line once.
  await expect.poll(() => texts('.row')).toHaveLength(3)
  await page.getByRole('checkbox', { name: '全选' }).click()
  await button('创建(2)').click()
  await expect.poll(() => asked('/XSDelivery/OrderCreate')).toEqual([{ id: ['1,1,', '1,2,'] }])
})

test('once another user has signed in beside it, a window leaves alone what the phone keeps', async () => {
  const theirs = { title: '', rows: [goods(5)] }
  // This overwrites the stored user behind the running app's back, as a sign-in in another window
  // would. The lines kept next belong to that user.
  baseStorage.setItem('username', undefined, 'U2')
  baseStorage.setItem('SellOrderlsshuju', undefined, theirs)
  void open('XSSellOrderCreate')
  await expect.element(button('选择货品')).toBeVisible()
  await userEvent.fill(element('ContractCode'), 'HT1')
  await userEvent.tab()
  // By then it would be stored.
  await new Promise(resolve => setTimeout(resolve, 300))
  // The form neither shows the other user's line nor, after the wait, has stored its own empty
  // list over it.
  expect(texts('.record')).toEqual([])
  // Signing out in this window must not clear the other user's lines either.
  await loginOut()
  expect(baseStorage.getItem('SellOrderlsshuju')).toEqual(theirs)
})

test.each(['PHSellOrderDetails', 'XSSellOrderDetails', 'XSSellOrderUpdate'])(
  '%s without a document can be asked for again',
  async screen => {
    // The ending is cut off to get the address, so XSSellOrderDetails asks /XSSellOrder/getOne.
    const path = `/${screen.replace(/(Details|Update)$/, '')}/getOne`
    answer({ [path]: { code: 200, data: { MainTable: null, SubTable: null } } })
    // The key is given under both names so that one call can open all three screens.
    void open(screen, { OrderMainID: 'O1', id: 'O1' })
    await expect.element(button('重新加载')).toBeVisible()
    answer({ [path]: order })
    await button('重新加载').click()
    await expect.element(page.getByText('螺母')).toBeVisible()
  },
)

// A refusal is shown in the server's own words. A success without header and lines has no words to
// show, so the form gives its own reason.
test.each([
  [{ code: 500, message: '所选单据已被引用' }, '所选单据已被引用'],
  [{ code: 200, data: { MainTable: [], SubTable: null } }, '所选单据没有可以引用的内容'],
])('without a draft there is nothing to save: %j', async (draft, reason) => {
  answer({ '/XSDelivery/OrderCreate': draft })
  const closed = open('XSDeliveryCreate', { id: ['1,2,3'], code: 1 })
  await said(reason)
  await expect.element(button('保存')).toBeDisabled()
  await button('返回上一页').click()
  await closed
})

/*
 * Checks how documents are approved in the details screens. `flags` makes the document as the
 * server describes it, `show` puts it among the answers and opens the screen, and tests then swap
 * answers halfway to play a refusal, a lost reply or a document that has moved on. What counts is
 * what was posted, read back with `asked`, and whether the opinion typed so far is still there.
 * The last two tests look at what other details show.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { answer, asked, button, later, open, tapTwice, texts } from './app'

const flags = (IsCanApprove: unknown, IsCanUndoneApproval: unknown, StepID = 2) => ({
  code: 200,
  data: {
    MainTable: [
      {
        OrderMainID: 'O1',
        OrderCode: 'XS1',
        NodeID: 'N1',
        StepID,
        ApprovalStatusName: '待审批',
        IsCanApprove,
        IsCanUndoneApproval,
      },
    ],
  },
})
/**
 * Resolves when the screen closes, so tests that leave it open call it with `void`.
 */
const show = (...allowed: [unknown, unknown]) => {
  answer({ '/PHSellOrder/getOne': flags(...allowed) })
  return open('PHSellOrderDetails', { OrderMainID: 'O1', ApprovalStatusName: '审批中' })
}
const opinion = page.getByPlaceholder('可以写下您的意见')

// The flags count as JavaScript truth: the text '0' allows, while 0, '' and null don't. Where both
// are allowed, one bar of its own is expected, not the two others together.
test.each([
  [true, 1, 'shenpii'],
  ['0', '', 'shenp'],
  [0, 'x', 'cheh'],
  [null, false, undefined],
])('with the flags %j and %j the server allows %s', async (approve, undo, bar) => {
  void show(approve, undo)
  // This text comes with the answer, not with the parameters. Without the wait, the row that
  // expects no bar could pass before anything was drawn.
  await expect.element(page.getByText('待审批')).toBeVisible()
  expect(['shenpii', 'shenp', 'cheh'].filter(id => document.getElementById(id))).toEqual(bar ? [bar] : [])
})

test('two taps agree; a refusal keeps the opinion, and nothing is sent twice', async () => {
  void show(true, false)
  answer({ '/PHSellOrder/approval': { code: 500, message: '已被他人审批' } })
  await button('同意').click()
  await opinion.fill('价格合适')
  await tapTwice('确认')
  await expect.element(page.getByText('已被他人审批')).toBeVisible()
  await expect.poll(() => asked('/PHSellOrder/getOne').length).toBe(2)
  await expect.element(opinion).toHaveValue('价格合适')

  // The reply is held back, so that the second click falls while the first request is under way.
  // Two pairs of taps must leave two requests, one for each pair.
  const sent = later()
  answer({ '/PHSellOrder/approval': sent.answer, '/PHSellOrder/getOne': flags(false, true) })
  await button('确认').dblClick()
  sent.arrive({ code: 200 })
  await expect.element(button('撤回审批')).toBeVisible()
  const decision = { ApproveText: '价格合适', OrderMainID: 'O1', NodeID: 'N1', StepID: 2, IsPass: 1 }
  expect(asked('/PHSellOrder/approval')).toEqual([decision, decision])
})

const busy = { code: 500, message: '系统忙' }
const decided = { code: 500, message: '单据已审批，请刷新后重试' }
// Each row: what the decision gets, what the next read of the document gets, and whether the
// window stays. It closes when the read shows step 3 or the server says that it was decided; in
// the other rows the same decision for step 2 may be sent again.
test.each([
  ['got lost, and the document still stands there', undefined, flags(true, false), true],
  ['got lost, as does the document', undefined, undefined, true],
  ['got lost, and the document stands at the next step', undefined, flags(true, true, 3), false],
  ['got lost, and the document isn’t shown', undefined, { code: 500, message: '单据不在您的审批范围内' }, true],
  ['says that the server is busy, which shows no document, either', busy, busy, true],
  ['says that somebody else has decided', decided, flags(false, false), false],
])('an answer %s: only the step that was seen is decided', async (_, told, now, stays) => {
  void show(true, false)
  await button('同意').click()
  await opinion.fill('价格合适')
  // Swapped only now: the screen has read step 2 already, and just the read after the failure may
  // see `now`.
  answer({ '/PHSellOrder/approval': told, '/PHSellOrder/getOne': now })
  await button('确认').click()
  await expect.poll(() => asked('/PHSellOrder/getOne').length).toBe(2)
  if (stays) {
    await expect.element(opinion).toHaveValue('价格合适')
    await button('确认').click()
  } else await expect.element(opinion).not.toBeInTheDocument()
  const decision = { ApproveText: '价格合适', OrderMainID: 'O1', NodeID: 'N1', StepID: 2, IsPass: 1 }
  await expect.poll(() => asked('/PHSellOrder/approval')).toEqual(Array(stays ? 2 : 1).fill(decision))
  // Goes on only in the row where step 3 can be approved: the opinion written for step 2 must not
  // turn up there.
  if (stays || !button('同意').query()) return
  await button('同意').click()
  await expect.element(opinion).toHaveValue('')
})

test('two presses of Enter open the window once, and keys stay in it until it closes', async () => {
  const closed = show(true, false)
  await expect.element(button('同意')).toBeVisible()
  const agree = button('同意').element() as HTMLElement
  agree.focus()
  await userEvent.keyboard('{Enter}{Enter}')
  const window = page.getByRole('dialog', { name: '审批意见' })
  await expect.element(window).toHaveFocus()
  agree.focus()
  await expect.element(window).toHaveFocus()
  await userEvent.keyboard('{Escape}')
  await expect.element(window).not.toBeInTheDocument()
  expect(document.activeElement).toBe(agree)
  history.back()
  await closed
  expect(asked('/PHSellOrder/approval')).toEqual([])
})

test('whoever disagrees may say why, look once more, and stay on that side', async () => {
  void show(true, false)
  await button('不同意').click()
  await expect.element(opinion).toHaveValue('不同意')
  await opinion.fill('同意下周再议')
  // Closed without sending: the text has to last until the same side is opened again.
  await button('关闭').click()
  await button('不同意').click()
  await button('确认').click()
  await expect.poll(() => asked('/PHSellOrder/approval')).toMatchObject([{ ApproveText: '同意下周再议', IsPass: 0 }])
})

test('an approver sees the receipts, and nothing of what isn’t there', async () => {
  const data = { MainTable: [{ ClaimingExpenseCode: 'FY1' }], ImageNoMarkingTable: [{ FileName: '发票#1.jpg' }] }
  answer({ '/PHClaimingExpense/getOne': { code: 200, data } })
  void open('PHClaimingExpenseDetails', { ClaimingExpenseMainID: 1 })
  await button('查看第1张照片').click()
  await expect.element(page.getByText('1 / 1')).toBeVisible()
  history.back()
  await expect.element(page.getByText('1 / 1')).not.toBeInTheDocument()
  const addresses = [...document.querySelectorAll<HTMLImageElement>('#FZxinxi img')].map(({ src }) => decodeURIComponent(src))
  expect([texts('h2'), addresses]).toEqual([['票据照片'], ['http://erp/public/IMAGE/发票#1.jpg']])
})

test('offers stand under the line of their inquiry, whether its keys are numbers, texts or filled up', async () => {
  const line = (InquiryMainID: unknown, InquirySubID: unknown) => ({ InquiryMainID, InquirySubID, MaterialName: '轴承' })
  const offer = (BaccName: string, InquiryMainID: unknown, InquirySubID: unknown) => ({ BaccName, InquiryMainID, InquirySubID })
  answer({
    '/PHParity/getOne': {
      code: 200,
      data: {
        MainTable: [{ ParityCode: 'BJ1' }],
        SubTable: [line(5, 1), line('5  ', null), line('6', 1), line(5, '1')],
        ParitySourceTable: [offer('甲', '5', 1), offer('乙', 5, undefined), offer('丙', 7, 1), offer('丁', '5 ', '1')],
      },
    },
  })
  void open('PHParityDetails', { ParityMainID: 'P1' })
  const offers = () =>
    [...document.querySelectorAll('.record')].map(it => [...it.querySelectorAll('.under b')].map(b => b.textContent).join(''))
  await expect.poll(offers).toEqual(['甲丁', '乙', '', '甲丁'])

  await button('收起').click()
  expect(document.getElementById('BJCJ')!.checkVisibility()).toBe(false)
})

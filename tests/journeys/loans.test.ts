/*
 * Follows borrowed money through three phones: the borrower applies, the manager decides, the
 * cashier pays out and later takes money back. Numbers returned by one step pick the source of the
 * next, and `loan` carries the number of the payout from the first test into the second. The tests
 * therefore have to run in their order. The amounts run from 1000 lent, through 400 repaid, to 600
 * still owed.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { decide, enter, find, line, review, says, submit, tap, turn } from './walking'

let borrower: Page
let manager: Page
let cashier: Page
beforeAll(async () => {
  borrower = await usePhone('borrower')
  manager = await usePhone('manager')
  cashier = await usePhone('cashier')
  await signIn(borrower, 'demo')
  await signIn(manager, 'boss')
  await signIn(cashier, 'cashier')
})

/**
 * Takes the first article that holds the text, since Playwright refuses to act on a locator that
 * matches several.
 */
const row = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text }).first()

/** Submits the borrower's newest application; gives its number. */
async function apply(list: string): Promise<string> {
  await enter(borrower, '报销', list)
  return submit(borrower)
}

/** Opens the form that is made of what says `source`. */
async function make(page: Page, entry: string, source: string) {
  await enter(page, '报销', entry)
  await row(page, source).getByRole('checkbox').check()
  await tap(page, '创建(1)')
  // Until the draft is there, nothing can be saved.
  await expect.poll(() => page.getByRole('button', { name: '保存', exact: true }).isEnabled()).toBe(true)
}

/** The number of what was lent. */
let loan: string

test('a loan is applied for, agreed to and paid out', async () => {
  await enter(borrower, '报销', '新建借款申请')
  await borrower.getByLabel('借款金额').fill('1000')
  for (const field of ['费用类别', '借款日期', '还款日期']) await turn(borrower, field)
  await tap(borrower, '保存')
  await says(borrower, '新增完成!')
  const application = await apply('借款申请')
  await decide(manager, '借款申请', application)

  await make(cashier, '借款申请创建借款办理', application)
  await cashier.getByRole('button', { name: '借款人* 周明' }).waitFor()
  // The amount applied for comes over into the cashier's form without being typed again.
  expect(await cashier.getByLabel('支付金额').inputValue()).toBe('1000')
  await turn(cashier, '付款账户')
  await tap(cashier, '保存')
  await says(cashier, '新增完成!')
  // Kept outside the test because the repayments below are made from this payout.
  loan = await review(cashier, '借款办理')
  await find(borrower, '报销', '借款申请', '已支付', application)
})

test('what was lent comes back bit by bit', async () => {
  await make(borrower, '借款办理创建还款申请', loan)
  // Less than the whole is repaid, so that a remainder of 1000 - 400 = 600 is left to check.
  await line(borrower, 1).getByLabel('还款金额').fill('400')
  await tap(borrower, '保存')
  await says(borrower, '创建成功!')
  const repayment = await apply('还款申请')
  await decide(manager, '还款申请', repayment)

  await make(cashier, '还款申请创建还款办理', repayment)
  expect(await cashier.getByLabel('收款金额').inputValue()).toBe('400')
  for (const field of ['收款账号', '费用类别']) await turn(cashier, field)
  await tap(cashier, '保存')
  await says(cashier, '创建成功!')
  await review(cashier, '还款办理')
  await find(borrower, '报销', '还款申请', '已还款', repayment)

  // The rest is there without being looked for, and most of it comes at once.
  await enter(borrower, '报销', '新建还款申请')
  // The form may show records of other loans too, so the right one is picked by the loan's number.
  const rest = borrower.locator('.record').filter({ hasText: loan })
  expect(await rest.getByLabel('还款金额').inputValue()).toBe('600')
  await rest.getByLabel('减少').click()
  await tap(borrower, '保存并提交')
  await says(borrower, '还款申请保存提交完成!')

  // Until the cashier has it, it is owed.
  await enter(cashier, '报销', '借款支付')
  // The second repayment is submitted but has not been handled by the cashier, so 600 still counts
  // as owed. `\s*` lets label and figure stand on separate lines, and `\b` keeps a longer figure
  // such as 6000 from passing.
  expect(await row(cashier, loan).innerText()).toMatch(/支付金额\s*1000\s*未还金额\s*600\b/)
})

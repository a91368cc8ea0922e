/*
 * Covers selling from quotation to delivery notice, with a seller who makes documents and a
 * manager who agrees or refuses. The first test works on a quotation through all its changes; the
 * other two each call `order`, which makes a fresh order from open quotation lines. Both phones
 * stay signed in between the tests, and a page stays where the last step left it. Quantities are
 * checked by sums and differences, not against fixed stock data.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { act, decide, enter, line, newest, numberOf, quantity, says, submit, tap, turn } from './walking'

let seller: Page
let manager: Page
beforeAll(async () => {
  seller = await usePhone('seller')
  manager = await usePhone('manager')
  await signIn(seller, 'demo')
  await signIn(manager, 'boss')
})

test('a quotation is made, submitted, recalled, changed, and one of its lines is closed', async () => {
  await enter(seller, '销售', '销售报价')
  await tap(seller, '新建')
  await tap(seller, '选择')
  await seller.getByText('华东精密机械有限公司').click()
  await tap(seller, /^完成/)
  for (const field of ['销售类型', '提货方式', '有效期限']) await turn(seller, field)

  await tap(seller, '选择货品')
  for (const goods of [0, 1, 2]) await seller.locator('.goods').nth(goods).getByRole('checkbox').check()
  await tap(seller, '选择')
  await tap(seller, '已选货品(3)')
  await tap(seller, '确定')
  for (const number of [1, 2, 3]) {
    // A digit here shows that the line's latest quoted price has arrived, and only then are its
    // fields filled.
    await expect.poll(() => line(seller, number).getByLabel('最近报价').inputValue()).toMatch(/^\d/)
    await quantity(seller, number).fill('3')
    await line(seller, number).getByLabel('单价').fill('1.1')
    await line(seller, number).getByLabel('交货期').fill('7')
  }
  // Three lines of 3 pieces at 1.1 each: 3 × 3 × 1.1 = 9.9.
  expect(await seller.locator('#jehj').innerText()).toBe('9.9')
  await tap(seller, '保存')
  await says(seller, '创建成功!')

  await enter(seller, '销售', '销售报价')
  const code = await numberOf(seller)
  await newest(seller).click()
  // Submitting takes the quotation out of the list of drafts, so it is opened again under 已发布 for
  // the step that follows.
  const publish = async () => {
    await act(seller, '提交', '提交成功!')
    await tap(seller, /^已发布/)
    await seller.getByRole('heading', { name: code }).click()
  }
  await publish()
  await act(seller, '撤回', '撤回成功!')

  await tap(seller, '操作')
  await tap(seller, '修改')
  await quantity(seller, 2).fill('5')
  await tap(seller, '保存')
  await says(seller, '修改成功!')
  // The second line went from 3 to 5, so the total is 3 + 5 + 3 = 11.
  await expect.poll(() => seller.locator('#slhj').innerText()).toBe('11')
  await publish()
  await tap(seller, '关闭', 1)
  await tap(seller, '确定')
  await says(seller, '关闭成功!')
})

/** Makes an order of two open lines of one quotation and submits it; gives its number. */
async function order(): Promise<string> {
  await enter(seller, '销售', '销售报价创建订单')
  const sources = seller.getByRole('article')
  // Reading all headings does not wait for them, so the first article must be there beforehand.
  await sources.first().waitFor()
  const codes = await sources.getByRole('heading').allInnerTexts()
  // Picks a quotation that is listed at least twice: for A, B, B the second B stands at 2 while
  // its first place is 1, so B is chosen. The list must hold one quotation with two open lines.
  const quotation = codes.find((code, index) => codes.indexOf(code) < index)
  for (const source of [0, 1]) await sources.filter({ hasText: quotation }).nth(source).getByRole('checkbox').check()
  await tap(seller, '创建(2)')
  await line(seller, 2).waitFor()
  await turn(seller, '开票类型')
  await tap(seller, '保存')
  await says(seller, '创建成功!')

  await enter(seller, '销售', '销售订单')
  return submit(seller)
}

test('quoted goods are ordered, agreed to and sent, and each step leaves less to do', async () => {
  const code = await order()
  await decide(manager, '销售订单', code, '同意')

  await enter(seller, '销售', '销售订单创建发货通知')
  const sources = seller.getByRole('article').filter({ hasText: code })
  await expect.poll(() => sources.count()).toBe(2)
  // Reads the page anew at each call, so it serves both for the figure before and for polling
  // afterwards.
  const left = async () => Number(/下单数量\s*([\d.]+)/.exec(await sources.first().innerText())![1])
  const open = await left()
  await sources.first().getByRole('checkbox').check()
  await tap(seller, '创建(1)')
  // All but one are sent: of 3 open pieces 2 go into the notice, and the source must come down to
  // 1.
  await quantity(seller, 1).fill(String(open - 1))
  await turn(seller, '开票类型')
  await tap(seller, '保存')
  await says(seller, '创建成功!')
  await expect.poll(left).toBe(1)
})

test('a refused order returns to its maker, until the decision is recalled', async () => {
  const code = await order()
  await decide(manager, '销售订单', code, '不同意')
  const drafted = async () => {
    await enter(seller, '销售', '销售订单')
    // `isVisible` does not wait, so without this a list still loading would look as if the order
    // were missing.
    await newest(seller).waitFor()
    return seller.getByRole('heading', { name: code }).isVisible()
  }
  expect(await drafted()).toBe(true)
  // The manager's phone is still where `decide` left it, so the recall needs no search for the
  // order.
  await tap(manager, '撤回审批')
  await tap(manager, '确定')
  await says(manager, '撤回成功!')
  expect(await drafted()).toBe(false)
})

/*
 * Walks a buyer through two purchasing journeys: an order becomes an arrival that is inspected
 * until a keeper can pick it for stocking, and an order becomes a payment request that a manager
 * opens. The number of each document is read on the buyer's phone and looked for as text on the
 * other one. The buyer signs in once, so the second test goes on in the session of the first.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { enter, find, line, newest, numberOf, quantity, says, submit, tap, turn } from './walking'

let buyer: Page
beforeAll(async () => {
  buyer = await usePhone('buyer')
  await signIn(buyer, 'buyer')
})

test('ordered goods arrive, are inspected, and what is good can be received', async () => {
  await enter(buyer, '采购', '采购订单创建到货')
  await newest(buyer).getByRole('checkbox').check()
  await tap(buyer, '创建(1)')
  await turn(buyer, '仓库')
  await turn(buyer, '开票类型')
  await quantity(buyer, 1).fill('1')
  await tap(buyer, '保存')
  await says(buyer, '创建成功!')
  const arrival = await submit(buyer)

  await enter(buyer, '采购', '采购到货创建质检')
  await buyer.getByRole('article').filter({ hasText: arrival }).getByRole('checkbox').check()
  await tap(buyer, '创建(1)')
  // One piece was entered as arrived, so 1 is proposed as receivable; with 0 to send back, the
  // whole piece stays good.
  expect(await line(buyer, 1).getByLabel('可接收量').inputValue()).toBe('1')
  await line(buyer, 1).getByLabel('需退回量').fill('0')
  await tap(buyer, '保存')
  await says(buyer, '创建成功!')
  await enter(buyer, '采购', '采购质检')
  await submit(buyer)
  await find(buyer, '采购', '采购到货', '待入库', arrival)

  const keeper = await usePhone('keeper')
  await signIn(keeper, 'keeper')
  await enter(keeper, '仓库', '采购到货创建入库')
  await keeper.getByRole('heading', { name: arrival }).waitFor()
})

test('an order can be paid for once the manager has agreed', async () => {
  await enter(buyer, '采购', '采购订单创建付款申请')
  // Read before the form opens, because both the form's line and the manager's page are checked
  // against this number.
  const order = await numberOf(buyer)
  await newest(buyer).getByRole('checkbox').check()
  await tap(buyer, '创建(1)')
  await line(buyer, 1).getByText(`订单编号-${order}`).waitFor()
  await buyer.getByRole('button', { name: /^申请人/ }).click()
  await buyer.getByText('马丽娟').click()
  await tap(buyer, '完成(1)')
  await turn(buyer, '付款账号')
  await turn(buyer, '费用类别')
  await tap(buyer, '保存')
  await says(buyer, '创建成功!')
  await enter(buyer, '采购', '付款申请')
  const request = await submit(buyer)

  const manager = await usePhone('manager')
  await signIn(manager, 'boss')
  await enter(manager, '审批', '付款申请')
  await manager.getByRole('heading', { name: request }).click()
  await manager.getByText(`订单编号-${order}`).waitFor()
})

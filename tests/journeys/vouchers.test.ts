/*
 * Follows a quantity of five from receipt to issue and checks that the emptied batch is not
 * offered again. The helpers share one keeper's page: begin fills a voucher up to its quantity,
 * the test adds the batch, and finish saves and submits. A seller on a second phone then finds the
 * issue by the number that finish gave.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { enter, line, quantity, says, submit, tap, turn } from './walking'

/** Goods that come in batches. */
const resin = '07.054'
const batch = 'JY-0815'

let keeper: Page
beforeAll(async () => {
  keeper = await usePhone('keeper')
  await signIn(keeper, 'keeper')
})

const choose = async (text: string | RegExp) => {
  await keeper.getByRole('radio', { name: text }).first().check()
  await tap(keeper, /^完成/)
}

/** Begins a voucher by hand, with a line of resin that lies in a place. */
async function begin(entry: string, partner: string, wheels: string[]) {
  await enter(keeper, '仓库', entry)
  await tap(keeper, new RegExp(`^${partner}`))
  // Whichever partner comes first will do: the pattern fits any name, and choose takes the first
  // radio.
  await choose(/./)
  for (const wheel of ['仓库', '开票类型', ...wheels]) await turn(keeper, wheel)
  await tap(keeper, '选择货品')
  await keeper.getByRole('searchbox').fill(resin)
  await keeper.getByRole('checkbox', { name: resin }).check()
  await tap(keeper, '选择')
  await tap(keeper, '已选货品(1)')
  await tap(keeper, '确定')
  await line(keeper, 1).getByRole('button', { name: /^货位/ }).click()
  await choose('A区1层')
  await quantity(keeper, 1).fill('5')
}

/** Saves and submits it; gives its number. */
async function finish(list: string): Promise<string> {
  await tap(keeper, '保存')
  await says(keeper, '创建成功!')
  // submit acts on the first article of the open list, so the voucher's own list must be open by
  // then.
  await enter(keeper, '仓库', list)
  return submit(keeper)
}

const batches = () => tap(keeper, '选择')

test('goods are received by batch and place, and issued to a customer until none are left', async () => {
  await begin('新建采购入库', '供应商', ['采购类型'])
  await line(keeper, 1).getByLabel('批号').fill(batch)
  await finish('采购入库')

  await begin('新建销售出库', '客户', ['销售类型'])
  await batches()
  await choose(batch)
  const issue = await finish('销售出库')

  await begin('新建销售出库', '客户', ['销售类型'])
  await batches()
  // A count doesn't wait, so zero would also be found before the choices are there.
  await keeper.getByRole('radio').first().waitFor()
  expect(await keeper.getByRole('radio', { name: batch }).count()).toBe(0)

  const seller = await usePhone('seller')
  await signIn(seller, 'demo')
  await enter(seller, '销售', '销售出库')
  await seller.getByRole('button', { name: /^已发运/ }).click()
  await seller.getByRole('heading', { name: issue }).waitFor()
})

/*
 * Moves goods between two warehouses on one keeper's phone: a request, then an issue made from it,
 * then a receipt made from the issue. Goods and warehouse come from whatever lot the stock query
 * shows first, and the stock of both warehouses is read before and after each movement. The three
 * quantities, 5 asked for, 4 sent and 3 received, differ on purpose of telling them apart in the
 * final totals.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { enter, line, newest, says, submit, tap, turn } from './walking'

let keeper: Page
beforeAll(async () => {
  keeper = await usePhone('keeper')
  await signIn(keeper, 'keeper')
})

/** How much of some goods lies in a warehouse, as the stock query shows it. */
async function inStock(goods: string, warehouse: string) {
  await enter(keeper, '仓库', '货品库存')
  // Reading all articles does not wait, so without this a list still loading would count as no
  // stock.
  await newest(keeper).waitFor()
  const lots = await keeper.getByRole('article').filter({ hasText: goods }).filter({ hasText: warehouse }).allInnerTexts()
  // Adds up the lots: 7 and 2.5 give 9.5, and no lot at all gives 0.
  return lots.reduce((sum, lot) => sum + Number(/数量\s*([\d.]+)/.exec(lot)![1]), 0)
}

/**
 * Looks for the name inside the dialog only, so the same name elsewhere on the page is not tapped.
 */
async function turnTo(field: string, name: string) {
  await tap(keeper, new RegExp(`^${field}`))
  await keeper.getByRole('dialog').getByText(name, { exact: true }).click()
  await tap(keeper, '确认')
}

async function submitNewest(list: string) {
  await enter(keeper, '仓库', list)
  await submit(keeper)
}

/**
 * `complete` fills in what a form asks for beyond the quantity; by default there is nothing more
 * to fill.
 */
async function makeFrom(sources: string, goods: string, quantity: string, complete = async () => {}) {
  await enter(keeper, '仓库', sources)
  await keeper.getByRole('article').filter({ hasText: goods }).first().getByRole('checkbox').check()
  await tap(keeper, '创建(1)')
  await complete()
  await line(keeper, 1).getByLabel(/^数量/).fill(quantity)
  await tap(keeper, '保存')
  await says(keeper, '创建成功!')
}

test('goods that are asked for leave one warehouse and arrive at the other', async () => {
  await enter(keeper, '仓库', '货品库存')
  const lot = await newest(keeper).innerText()
  const goods = /货品编号\s*(\S+)/.exec(lot)![1]!
  // Takes the warehouse's name up to the full-width bracket: '仓库 原料仓（' gives '原料仓'.
  const from = /仓库\s*(\S+)（/.exec(lot)![1]!
  // The target must differ from the source, so the choice falls on whichever of the two names is
  // not `from`.
  const to = from === '辅料仓' ? '原料仓' : '辅料仓'
  // The queries run one after the other, which they must, as both steer the same page.
  const before = [await inStock(goods, from), await inStock(goods, to)] as const

  await enter(keeper, '仓库', '调拨申请')
  await tap(keeper, '新建')
  await turnTo('调出仓库', from)
  await turnTo('调入仓库', to)
  await tap(keeper, '选择货品')
  await keeper.getByRole('searchbox').fill(goods)
  await keeper.locator('.goods').filter({ hasText: goods }).getByRole('checkbox').check()
  await tap(keeper, '选择')
  await tap(keeper, '已选货品(1)')
  await tap(keeper, '确定')
  await line(keeper, 1).getByLabel('申请数量').fill('5')
  await tap(keeper, '保存')
  await says(keeper, '创建成功!')
  await submitNewest('调拨申请')

  await makeFrom('调拨申请创建调拨出库', goods, '4', async () => {
    await turn(keeper, '业务类型')
    await tap(keeper, /^经办人/)
    await keeper.getByRole('radio').first().check()
    await tap(keeper, /^完成/)
  })
  await submitNewest('调拨出库')
  // Goods on their way belong to neither warehouse: the first has lost 4, the second has gained
  // nothing yet.
  expect([await inStock(goods, from), await inStock(goods, to)]).toEqual([before[0] - 4, before[1]])

  await makeFrom('调拨出库创建调拨入库', goods, '3')
  await submitNewest('调拨入库')
  // Only the 3 received are added; the fourth piece sent stays out of both stocks.
  expect([await inStock(goods, from), await inStock(goods, to)]).toEqual([before[0] - 4, before[1] + 3])

  await enter(keeper, '仓库', '调拨申请')
  await tap(keeper, /^已审核/)
  await newest(keeper).click()
  await expect.poll(() => keeper.locator('.totals').innerText()).toMatch(/完成数量: 3\s+申请数量: 5\s+执行数量: 4/)
})

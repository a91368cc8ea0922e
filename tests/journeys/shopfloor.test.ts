/*
 * Covers the workshop and the stock behind it: a planner hands a team's task to workers, reports
 * it and has it inspected, then a keeper receives finished goods. The first test passes document
 * numbers from step to step and follows one quantity, from which a single scrapped piece is taken
 * off. The second compares stock before and after, so it holds whatever the stock was at first.
 * The two tests use separate phones and don't build on each other.
 */
import type { Locator, Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { enter, find, line, newest, quantity, says, submit, tap, turn } from './walking'

let planner: Page
let keeper: Page
beforeAll(async () => {
  planner = await usePhone('planner')
  keeper = await usePhone('keeper')
  await signIn(planner, 'planner')
  await signIn(keeper, 'keeper')
})

const save = async (page: Page) => {
  await tap(page, '保存')
  await says(page, '创建成功!')
}
/** Submits the document that was just made; gives its number. */
async function submitNew(page: Page, module: string, list: string) {
  await enter(page, module, list)
  return submit(page)
}
async function choosePerson(page: Page, field: Locator) {
  await field.click()
  await page.getByRole('radio').first().check()
  await tap(page, /^完成/)
}
/**
 * An empty code lets each source through, so the first is taken. It returns once the form has its
 * first line, which callers rely on when they read or fill fields straight away.
 */
async function makeFrom(page: Page, code = '') {
  const sources = page.getByRole('article').filter({ hasText: code })
  await sources.first().getByRole('checkbox').check()
  await tap(page, '创建(1)')
  await line(page, 1).waitFor()
}

test('a team’s task is given to a worker, reported and inspected', async () => {
  await enter(planner, '生产', '班组任务下达个人任务')
  await makeFrom(planner)
  // `all()` lists the buttons present at that moment without waiting; `makeFrom` has already seen
  // to it that the form is there.
  for (const worker of await planner.getByRole('button', { name: /^生产工/ }).all()) await choosePerson(planner, worker)
  await save(planner)
  const task = await submitNew(planner, '生产', '个人任务')

  await enter(planner, '生产', '个人任务创建工序报工')
  await makeFrom(planner, task)
  // Read before saving, since the inspected and the reported quantities are both measured against
  // it.
  const made = Number(await line(planner, 1).getByLabel('完工量').inputValue())
  await save(planner)
  const report = await submitNew(planner, '生产', '工序报工')

  await enter(planner, '生产', '工序报工创建工序质检')
  await makeFrom(planner, report)
  await choosePerson(planner, planner.getByRole('button', { name: /^质检员/ }))
  await planner.getByLabel('废品量').fill('1')
  await line(planner, 1).getByLabel('报废数量').fill('1')
  // One scrapped piece leaves the rest as good: 10 made would give 9.
  expect(await planner.locator('#VerifyDeliveryQuantity').innerText()).toBe(String(made - 1))
  await save(planner)

  await submitNew(planner, '生产', '工序质检')
  await find(planner, '生产', '工序报工', '已完工', report)
  const reported = planner.getByRole('article').filter({ hasText: report }).first()
  await reported.getByRole('button', { name: '显示执行信息' }).click()
  // The blank required after each figure keeps 1 from matching the beginning of 10, and `[^]*`
  // skips whatever lines lie between the two.
  expect(await reported.innerText()).toMatch(new RegExp(`完工量\\s+${made}\\s[^]*正品量\\s+${made - 1}\\s`))
})

/** How much there is of some goods. */
async function inStock(goods: string): Promise<number> {
  await enter(keeper, '仓库', '货品库存')
  await tap(keeper, '筛选')
  await keeper.getByRole('button', { name: /^货品编号/ }).click()
  await keeper.getByRole('searchbox').fill(goods)
  await keeper.getByRole('radio', { name: goods }).check()
  await tap(keeper, /^完成/)
  // Listening starts before the tap, so a quick answer is not missed. The total comes from that
  // answer and not from the screen, which could still show the unfiltered list.
  const answered = keeper.waitForResponse(/getList$/)
  await tap(keeper, '确认')
  return (await (await answered).json()).numberTotal
}

test('finished goods are received into stock', async () => {
  await enter(keeper, '仓库', '车间入库创建入库')
  // Takes what stands between the full-width brackets as the goods' number: '轴（A1）' gives 'A1'.
  const goods = /（(.+)）/.exec(await newest(keeper).innerText())![1]!
  const before = await inStock(goods)

  // `inStock` has moved the phone to the stock query, so the list of sources is entered again.
  await enter(keeper, '仓库', '车间入库创建入库')
  await makeFrom(keeper, goods)
  await choosePerson(keeper, keeper.getByRole('button', { name: /^经办人/ }))
  for (const field of ['仓库', '业务类型']) await turn(keeper, field)
  await quantity(keeper, 1).fill('3')
  await save(keeper)
  await submitNew(keeper, '仓库', '生产入库')
  expect(await inStock(goods)).toBe(before + 3)
})

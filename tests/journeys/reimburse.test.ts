/*
 * Takes a business trip from the seller's application to the cashier's payment, with the manager
 * deciding on the application and on the claim. The allowance is worked out from city and days,
 * and a photographed receipt has to survive a later change. Each document's number picks the
 * source of the next, and at the end both application and claim must count as paid.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { decide, enter, find, newest, review, says, submit, tap, turn } from './walking'

let seller: Page
let manager: Page
let cashier: Page
beforeAll(async () => {
  ;[seller, manager, cashier] = await Promise.all(['seller', 'manager', 'cashier'].map(usePhone))
  await signIn(seller, 'demo')
  await signIn(manager, 'boss')
  await signIn(cashier, 'cashier')
})

/**
 * The field is found by how its name begins, the choice by its whole text, so a longer entry that
 * contains the name is not hit.
 */
async function choose(field: string, name: string) {
  await seller.getByRole('button', { name: new RegExp(`^${field}`) }).click()
  await seller.getByText(name, { exact: true }).click()
  await tap(seller, '完成(1)')
}

async function make(entry: string, source: string) {
  await enter(cashier, '报销', entry)
  // There is no `first()` here: the tick fails if several articles hold the number, so the source
  // must be unique.
  await cashier.getByRole('article').filter({ hasText: source }).getByRole('checkbox').check()
  await tap(cashier, '创建(1)')
}

test('a trip is entered with its receipt, agreed to, claimed and paid', { timeout: 120_000 }, async () => {
  await enter(seller, '报销', '新建报销申请')
  await tap(seller, '添加报销补助')
  await choose('报销项目', '出差补助')
  await choose('出差城市', '无锡')
  await choose('工程项目', '泵站大修')
  await choose('费用部门', '销售一部')
  // The city has a fixed standard.
  await expect.poll(() => seller.locator('#SubsidyPrice').innerText()).toBe('120')
  await seller.getByLabel('出差天数').fill('3')
  await seller.getByLabel('单据数').fill('1')
  await tap(seller, '确定')

  // A screenshot of the current page serves as the receipt: a real PNG, tall enough for the check
  // on its height later.
  const receipt = { name: '发票.png', mimeType: 'image/png', buffer: await seller.screenshot() }
  await tap(seller, '添加照片')
  const chooser = seller.waitForEvent('filechooser')
  await tap(seller, '从手机相册选择')
  // The wait for the chooser began before the tap that opens it, as the event could otherwise pass
  // unseen.
  await (await chooser).setFiles(receipt)
  await seller.getByRole('button', { name: '查看第1张照片' }).waitFor()
  await tap(seller, '保存')
  await says(seller, '报销申请完成!')

  // The receipt comes back, and goes again with what is changed.
  await enter(seller, '报销', '报销申请')
  await newest(seller).click()
  await tap(seller, '操作')
  await tap(seller, '修改')
  const picture = seller.locator('.picture img')
  // An image that has not loaded has a natural height of 0, so a height above 100 shows that the
  // stored picture really came back.
  await expect.poll(() => picture.evaluate((it: HTMLImageElement) => it.naturalHeight)).toBeGreaterThan(100)
  await seller.getByLabel('报销说明').fill('无锡泵站调试')
  await tap(seller, '保存')
  await says(seller, '修改完成!')
  await enter(seller, '报销', '报销申请')
  const application = await submit(seller)
  await decide(manager, '报销申请', application)

  await make('报销申请创建费用报销', application)
  await turn(cashier, '付款账号')
  await tap(cashier, '保存')
  await says(cashier, '创建成功!')
  await enter(cashier, '报销', '费用报销')
  const claim = await submit(cashier)
  await decide(manager, '费用报销', claim)

  await make('费用报销创建报销办理', claim)
  // Three days at the city's standard of 120 make 360.
  await expect.poll(() => cashier.getByLabel('支付金额').inputValue()).toBe('360')
  await turn(cashier, '费用类别')
  await tap(cashier, '保存')
  await says(cashier, '创建成功!')
  const payment = await review(cashier, '报销办理')

  await enter(cashier, '报销', '报销支付')
  // `[^]*` also runs across line breaks, so the number and the amount may stand on different
  // lines, as long as the number comes first.
  await expect.poll(() => newest(cashier).innerText()).toMatch(new RegExp(`${payment}[^]*360`))
  await find(cashier, '报销', '费用报销', '已支付', claim)
  await find(seller, '报销', '报销申请', '已支付', application)
})

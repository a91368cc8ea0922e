// How people go through the app on their phones.
import type { Page } from 'playwright'

export const tap = (page: Page, name: string | RegExp, nth = 0) =>
  page.getByRole('button', { name, exact: true }).nth(nth).click()
const back = (page: Page) => tap(page, '返回')
export const says = async (page: Page, text: string) => {
  await page.getByText(text).waitFor()
  await page.getByText(text).waitFor({ state: 'hidden' })
}
/** From the first screen to an entry of a module's menu. */
export async function enter(page: Page, module: string, entry: string) {
  while (await page.getByRole('button', { name: '返回', exact: true }).isVisible()) await back(page)
  await tap(page, module)
  await page.getByRole('button', { name: new RegExp(`^${entry}( \\d+)?$`) }).click()
  // A tap on the same spot right after this one would count as its second.
  await page.waitForTimeout(300)
}
export async function turn(page: Page, field: string) {
  await page.getByRole('button', { name: new RegExp(`^${field}`) }).click()
  await tap(page, '确认')
  // So would one on what lay under the wheel, and for longer.
  await page.waitForTimeout(600)
}
export async function act(page: Page, action: string, done: string) {
  await tap(page, '操作')
  await tap(page, action)
  await tap(page, '确定')
  await says(page, done)
}
/** Finds a document under a tab of its list, by its number. */
export async function find(page: Page, module: string, list: string, tab: string, number: string) {
  await enter(page, module, list)
  await tap(page, new RegExp(`^${tab}`))
  await page.getByRole('article').filter({ hasText: number }).first().waitFor()
}
export const newest = (page: Page) => page.getByRole('article').first()
export const numberOf = async (page: Page) => /[A-Z]+\d+/.exec(await newest(page).getByRole('heading').innerText())![0]
/** Submits the newest document of the list that is open; gives its number. */
export async function submit(page: Page): Promise<string> {
  const number = await numberOf(page)
  await newest(page).click()
  await act(page, '提交', '提交成功!')
  return number
}
/** Checks the newest payment of a list, and then once more; gives its number. */
export async function review(page: Page, list: string): Promise<string> {
  await enter(page, '报销', list)
  const number = await numberOf(page)
  await newest(page).click()
  await act(page, '审核', '审核成功!')
  await tap(page, /^待复审/)
  await page.getByRole('heading', { name: number }).click()
  await tap(page, '操作')
  await tap(page, '复审')
  await says(page, '复审完成!')
  return number
}
/** Decides on a document that waits for it. */
export async function decide(page: Page, type: string, number: string, decision = '同意') {
  await enter(page, '审批', type)
  await page.getByRole('heading', { name: number }).click()
  await tap(page, decision)
  await tap(page, '确认')
  await says(page, '审批完成!')
}
export const line = (page: Page, number: number) => page.locator('.record').nth(number - 1)
export const quantity = (page: Page, number: number) => line(page, number).getByLabel(/^数量/)

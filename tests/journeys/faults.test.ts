/*
 * Tries the app under disturbance: the network goes away on a half-filled form, attachments bear
 * the names of pages, and a new package is announced while a form is open. Each test uses a phone
 * of its own name, hence with empty storage, and signs in for itself. Requests and a stored flag
 * tell the tests when the app has come far enough to go on.
 */
import { execFileSync } from 'node:child_process'
import { expect, test } from 'vitest'
import { packages, signIn, usePhone } from './company'
import { enter, tap, turn } from './walking'

test('whoever loses the network on a form can go on with it', async () => {
  const page = await usePhone('cellar')
  // All code comes after the sign-in, one file after another: before the last is asked for, every screen is there.
  const loaded = page.waitForRequest(/BXRepayHandle.*js/)
  // The wait for the request is already running here; begun after the sign-in, it could miss a
  // request that had gone out before.
  await signIn(page, 'demo')
  await loaded
  await enter(page, '销售', '销售订单')
  await tap(page, '新建')
  await page.context().setOffline(true)
  await turn(page, '订单日期')
  await page.getByRole('button', { name: /^备注/ }).click()
  await page.getByRole('dialog').getByRole('textbox').fill('分两批交货')
  await tap(page, '确定')
  await tap(page, '选择货品')
  await page.getByText('货品选择').waitFor()
  // The goods picker has opened without a network, and coming back from it must leave the remark
  // in the form.
  await tap(page, '返回')
  expect(await page.getByText('分两批交货').isVisible()).toBe(true)
})

test('a photograph takes the place of no page, and is none itself', async () => {
  const page = await usePhone('forger')
  const menu = page.waitForRequest(/getMenu$/)
  await signIn(page, 'demo')
  const files = ['/', 'page.html'].map(AttachmentGuid => ({
    AttachmentGuid,
    FileWithExtension: '',
    FileData: btoa('<h1>Hi</h1>'),
  }))
  const map = { ReimburseApplyMainID: '', BillDate: '', ReimburseDescribe: '', DeptCode: 'D1', PersonCode: '0001', Remark: '' }
  const datas = JSON.stringify({ title: '', ImageDocumentTable: files })
  // The body of the app's own menu request is taken over, so the insert carries the fields that
  // the app sends after sign-in.
  const data = { ...(await menu).postDataJSON(), map, datas }
  const at = (path: string) => new URL(path, page.url()).href
  const saved = await page.request.post(at('/erp/admin/BX_ReimburseApply_Insert'), { data })
  expect(await saved.json()).toMatchObject({ code: 200 })
  const answers = await Promise.all(['/', '/erp/public/IMAGE/page.html'].map(path => page.request.get(at(path))))
  // On a list, `toContain` compares whole entries, so this looks for an answer that equals the
  // uploaded HTML exactly.
  expect(await Promise.all(answers.map(answer => answer.text()))).not.toContain('<h1>Hi</h1>')
})

test('an update waits for an open form', async () => {
  execFileSync('node', ['scripts/package.mjs', '101'], { env: { ...process.env, PACKAGES: packages } })
  const page = await usePhone('typing')
  // Does nothing until the app asks for its version. The route then holds that request and stores
  // its release here, so the test chooses when the answer comes; the request must have gone out
  // before `announce()` is called.
  let announce = () => {}
  await page.route('**/getVersion', route => void (announce = () => void route.continue()))
  await signIn(page, 'demo')
  await enter(page, '销售', '销售订单')
  await tap(page, '新建')
  await page.getByLabel('合同编号').fill('HT-1')
  announce()
  await tap(page, '立即升级')
  // Installing is finished at this point, yet the field still reads HT-1; the page loads anew when
  // the form is left.
  await page.waitForFunction(() => localStorage.getItem('flag.installed'))
  expect(await page.getByLabel('合同编号').inputValue()).toBe('HT-1')
  await tap(page, '返回')
  await Promise.all([page.waitForEvent('load'), tap(page, '离开')])
})

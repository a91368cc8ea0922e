/*
 * Takes an app of version 100 through the offer of package 101: first with a damaged zip, which
 * must be refused, then with the good one, declined at first and later taken. The zip is packed
 * before the tests and shared by them on disk. So the first test writes the whole bytes back at
 * its end, and the second relies on that.
 */
import { execFileSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { packages, signIn, usePhone } from './company'

const file = join(packages, '101.zip')
beforeAll(() => void execFileSync('node', ['scripts/package.mjs', '101'], { env: { ...process.env, PACKAGES: packages } }))

const tap = (page: Page, name: string) => page.getByRole('button', { name }).click()
async function version(page: Page) {
  await tap(page, '我的')
  return page.getByText(/^版本/).innerText()
}

test('a package with a changed byte is refused, and the app stays as it is', async () => {
  const whole = readFileSync(file)
  const changed = Buffer.from(whole)
  // Flips one bit of the middle byte: the length stays, and just the content differs.
  changed[changed.length >> 1]! ^= 1
  writeFileSync(file, changed)
  const page = await usePhone('refusing')
  await signIn(page, 'demo')
  await tap(page, '立即升级')
  await page.getByText('更新资源失败[3]：更新包已损坏或签名无效').waitFor()
  await tap(page, '确定')
  expect(await version(page)).toBe('版本 100')
  writeFileSync(file, whole)
})

test('a declined update is offered again; a taken one runs from then on', async () => {
  let page = await usePhone('updating')
  await signIn(page, 'demo')
  await tap(page, '取消')
  expect(await version(page)).toBe('版本 100')

  await page.reload()
  await signIn(page, 'demo')
  // The wait begins before the tap, as a load that came sooner would be missed.
  await Promise.all([page.waitForEvent('load'), tap(page, '立即升级')])
  await signIn(page, 'demo')
  expect(await version(page)).toBe('版本 101')

  await page.context().close()
  page = await usePhone('updating')
  await signIn(page, 'demo')
  expect(await version(page)).toBe('版本 101')
})

// Serves the built app beside a practice company that is new for each test file, and lends phones to walk through it.
import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, devices } from 'playwright'
import type { BrowserContext, Page } from 'playwright'
import { afterAll, beforeAll } from 'vitest'
import { chromium as browser } from '../../scripts/chromium.mjs'
import { buildAndServe } from '../../scripts/serve.mjs'

const folder = mkdtempSync(join(tmpdir(), 'journey-'))
/** Where the company finds the resource packages that it announces. */
export const packages = join(folder, 'packages')

let server: Server
beforeAll(async () => void (server = await buildAndServe(0, folder)))

const phones: BrowserContext[] = []
afterAll(async () => {
  await Promise.all(phones.map(phone => phone.close()))
  server?.close()
  rmSync(folder, { recursive: true })
})

/** Switches on a phone and opens the app. By the same name it is the same phone, with all that it has stored. */
export async function usePhone(name: string): Promise<Page> {
  const memory = join(folder, name)
  const isNew = !existsSync(memory)
  const phone = await chromium.launchPersistentContext(memory, { ...devices['Pixel 7'], executablePath: await browser() })
  // A busy machine takes its time.
  phone.setDefaultTimeout(100_000)
  phones.push(phone)
  const page = phone.pages()[0]!
  await page.goto(`http://localhost:${(server.address() as AddressInfo).port}`)
  if (isNew) await page.getByRole('button', { name: '开始使用' }).click()
  return page
}

/** Signs in as one of the company's users. */
export async function signIn(page: Page, name: string) {
  await page.getByLabel('用户名').fill(name)
  await page.getByLabel('密码').fill(name + '123')
  await page.getByRole('button', { name: '登录' }).click()
  await page.getByRole('button', { name: '首页' }).waitFor()
}

/*
 * Checks how the app compares its version with the server's, offers an update and reports on the
 * download, with fetch replaced for the package alone. The tests go through check, which sets the
 * server's version first; download needs its reply before the dialog is confirmed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { checkUpdate } from '../src/login/update'
import { answer, button, texts } from './app'

const link = 'http://directory/101.zip'
const download = vi.fn<() => Response>()
beforeEach(() => {
  // Taken before the spy goes in; calling window.fetch from inside it would never end.
  const others = window.fetch
  vi.spyOn(window, 'fetch').mockImplementation(async (url, how) => (url === link ? download() : others(url, how)))
})
afterEach(() => void vi.restoreAllMocks())

function check(Version: unknown) {
  answer({ 'http://directory/getVersion': { code: '200', data: [{ Version, DownloadLink: link }] } })
  return checkUpdate({ directory: 'http://directory', packageKey: '' }, 'C1', { uuid: '"phone"', unitType: 'X' })
}

/** Reads what the app says and goes on. */
async function read(message: string | RegExp, name = '确定') {
  await expect.element(page.getByText(message)).toBeVisible()
  await button(name).click()
}

// Compared as numbers, so blanks and .0 make no difference.
test.each([100, '100', ' 100.0 '])('version %j is this one', async version => {
  await check(version)
  expect(texts('[role=dialog]')).toEqual([])
})

// An older version such as 99 is offered too, and so is one that is no number.
test.each([101, 99, '1.0.0', ''])('version %j is another one; that it can’t be fetched is said', async version => {
  download.mockReturnValue(new Response('PK', { status: 404 }))
  void check(version)
  await read('有新的更新可用,请立即升级', '立即升级')
  await read('下载升级文件失败！请检查网络再试！')
})

test('the download tells its progress, and what is no package is refused', async () => {
  const MiB = 1048576
  const body = new TransformStream<Uint8Array, Uint8Array>()
  const server = body.writable.getWriter()
  download.mockReturnValue(new Response(body.readable, { headers: { 'Content-Length': String(5 * MiB) } }))
  void check(101)
  await button('立即升级').click()
  const progress = () => texts('.busy p')
  await expect.poll(progress).toEqual(['开始下载'])
  void server.write(new Uint8Array(1.5 * MiB))
  await expect.poll(progress).toEqual(['已下载 1.5M /5M'])
  // Together 1.999 MiB, shown as 1.99: figures are cut off, not rounded up to 2.
  void server.write(new Uint8Array(0.499 * MiB))
  await expect.poll(progress).toEqual(['已下载 1.99M /5M'])
  void server.close()
  await read('更新资源失败[2]：未配置有效的更新公钥')
  expect(progress()).toEqual([])
})

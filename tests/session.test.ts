/*
 * Drives the sign-in form in a browser against prepared answers, then checks the calls sent, the
 * messages shown and what the stores hold. Each case starts with answers that admit the user and
 * overrides some of them where it needs a refusal or a delay. signIn fills in and submits the form
 * without waiting for the outcome, so cases follow it with atHome or an expected message before
 * they read results. The shared requests list keeps the calls in order, which is why some cases
 * pick the server's sign-in by its position.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { storageUser } from '../src/lib/service/session'
import { baseStorage, flagStorage } from '../src/platform/store'
import { openFirst } from '../src/platform/windows'
import { answer, asked, button, later, open, person, requests, said } from './app'

const getUrl = 'http://directory/getUrl'
const getVersion = 'http://directory/getVersion'

/**
 * The blanks show which values get trimmed: UserCode and CustomerCode are sent as U7 and C7, while
 * CountingRooms goes out unchanged as ' A7 '.
 */
const company = { RequestURL: 'http://erp/x', CountingRooms: ' A7 ', UserCode: ' U7 ', CustomerCode: ' C7 ' }
/**
 * The code is a string here and a number in admitted; both have to count as success.
 */
const found = { code: '200', data: [company] }
const admitted = { code: 200, data: { ReturnTable: [{ UserName: '小周' }], MobilePersonTable: [person] } }
afterEach(() => void vi.restoreAllMocks())
// The version call fails by default, so reaching home must not depend on it.
beforeEach(() => answer({ [getUrl]: found, '/x/doLogin': admitted, [getVersion]: { code: 500 } }))

/**
 * Tells an empty form from an absent one: ['', ''] when the fields are blank, [undefined,
 * undefined] when they are not on the page.
 */
const form = () => ['inpt_username', 'inpt_pwd'].map(id => (document.getElementById(id) as HTMLInputElement | null)?.value)

/**
 * The default name ends in an ideographic space, which has to be trimmed like an ordinary one. The
 * password's blanks are dropped for the directory but kept for the server.
 */
async function signIn(name = ' demo\u3000', password = ' s3cret ') {
  await userEvent.fill(page.getByLabelText('用户名'), name)
  await userEvent.fill(page.getByLabelText('密码'), password)
  await button('登录').click()
}
async function atHome() {
  await expect.element(button('首页')).toBeVisible()
}

test('the directory names the server, the server admits the person, and later calls carry who it is', async () => {
  await signIn()
  await atHome()
  const phone = { uuid: expect.stringMatching(/^"\w+"$/), unitType: expect.stringMatching(/./) }
  // The last calls may still be under way when home appears, so the full count is awaited before
  // the order is compared.
  await expect.poll(() => requests).toHaveLength(4)
  expect(requests).toEqual([
    { path: getUrl, params: { username: 'demo', password: 's3cret', Current: '09' } },
    { path: '/x/doLogin', params: { username: 'U7', password: ' s3cret ', dbName: ' A7 ', ...phone } },
    { path: getVersion, params: { code: 'C7', Current: '09', ...phone } },
    { path: '/x/getMenu', params: { userName: 'U7', dbName: ' A7 ', ...phone } },
  ])
  const { uuid } = requests[1]!.params
  expect(storageUser()).toMatchObject({ UId: uuid, UserName: 'U7', usercode: 'demo', dbName: ' A7 ', Name: '小周', ...person })
})

test('the next start knows the name and the password, which stands nowhere in the open', async () => {
  const logged = (['debug', 'log', 'info', 'warn', 'error'] as const).map(way => vi.spyOn(console, way))
  await signIn()
  await atHome()
  await openFirst('login')
  await expect.poll(form).toEqual(['demo', ' s3cret '])

  const open = [{ ...localStorage }, { ...sessionStorage }, document.cookie, location.href, history.state]
  const lines = logged.flatMap(spy => spy.mock.calls)
  // Proves that the spies did record the sign-in; with empty logs the next check would pass
  // without showing anything.
  expect(lines.join()).toContain('U7')
  // Searching for the password without its blanks finds both the trimmed and the untrimmed form.
  expect(JSON.stringify([open, lines])).not.toContain('s3cret')
})

// The last column counts the calls made: 0 when the form itself refuses, 1 when the directory ends
// the attempt, 2 when the server does. Tags in an answer are expected in the message letter by
// letter.
test.each([
  ['a name of blanks', ' \u3000', 'x', {}, ['请输入用户名'], 0],
  ['a password of blanks', 'x', ' ', {}, ['请输入密码'], 0],
  ['the directory', 'x', 'x', { [getUrl]: { code: 500, data: '<b>没有</b>此人' } }, ['<b>没有</b>此人'], 1],
  ['a directory without a server', 'x', 'x', { [getUrl]: { code: 200, data: [] } }, ['没有找到您公司的服务器'], 1],
  ['the server', 'x', 'x', { '/x/doLogin': { code: 500, data: '<i>密码</i>', message: '第3次' } }, ['<i>密码</i>', '第3次'], 2],
  ['a server that names nobody', 'x', 'x', { '/x/doLogin': { code: 200 } }, ['登录失败，请稍后再试'], 2],
])('refused by %s, a sign-in says why and changes nothing', async (_, name, password, answers, messages, sent) => {
  answer(answers)
  const before = { ...localStorage }
  await signIn(name, password)
  for (const message of messages) await said(message)
  await expect.element(button('登录')).toBeEnabled()
  expect(requests).toHaveLength(sent)
  // Entries present before must keep their values; additional ones would not fail this.
  expect({ ...localStorage }).toMatchObject(before)
})

// The 502 comes with a perfectly good body, so the status alone has to make it a failure.
test.each([
  ['no answer from the directory', getUrl, () => undefined],
  ['an error status from the directory', getUrl, () => Response.json(found, { status: 502 })],
  ['no answer from the server', '/x/doLogin', () => undefined],
  ['no JSON from the server', '/x/doLogin', () => new Response('<h1>Welcome</h1>')],
])('after %s the network is blamed, and the next try works', async (_, path, fail) => {
  answer({ [path]: fail })
  await signIn()
  await said('网络连接失败，请稍后再试')
  answer({ [getUrl]: found, '/x/doLogin': admitted })
  // Only the button is pressed, so the form must have kept the name and password through the
  // failure.
  await button('登录').click()
  await atHome()
})

test.each([
  ['no network', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['a page in their place', async () => new Response('<h1>Welcome</h1>')],
])('with %s for the settings nobody is told the password, and the next try works', async (_, fail) => {
  // Just the first fetch fails; later ones reach the real function again, which lets the second
  // try succeed.
  vi.spyOn(window, 'fetch').mockImplementationOnce(fail)
  await signIn()
  await said('网络连接失败，请稍后再试')
  // Not even the directory was called, so the password has not left the page.
  expect(requests).toEqual([])
  await button('登录').click()
  await atHome()
})

test('a window stays with its user, whoever signs in beside it', async () => {
  // Overwrites the stored user and server as a sign-in in another window would. This window must
  // still ask as U1 of A1, and not at the other address.
  for (const key of ['username', 'dbName']) baseStorage.setItem(key, undefined, 'other')
  baseStorage.setItem('url', 'u', 'http://other')
  await openFirst('main')
  await expect.poll(() => requests).toMatchObject([{ path: '/getMenu', params: { userName: 'U1', dbName: 'A1' } }])
})

// Saved lines survive only when both the user code and the counting room match: U1 in A2 loses
// them just as U2 in A1 does.
test.each([
  ['the same user', 'U1', 'A1', 'lines'],
  ['another user', 'U2', 'A1', undefined],
  ['their namesake elsewhere', 'U1', 'A2', undefined],
])('%s signs in as %s of %s and finds these lines: %s', async (_, UserCode, CountingRooms, found) => {
  baseStorage.setItem('Quotelsshuju', undefined, 'lines')
  answer({ [getUrl]: { code: 200, data: [{ ...company, UserCode, CountingRooms }] } })
  await signIn()
  await atHome()
  expect(baseStorage.getItem('Quotelsshuju')).toBe(found)
})

test('a double tap signs in once', async () => {
  // Holding back the directory's answer keeps the first sign-in pending while the second tap
  // lands.
  const lookup = later()
  answer({ [getUrl]: lookup.answer })
  // The name is left alone and must already be filled in, since a blank one would be refused.
  await userEvent.fill(page.getByLabelText('密码'), 'x')
  await button('登录').dblClick()
  await expect.element(button('正在登录…')).toBeDisabled()
  lookup.arrive(found)
  await atHome()
  // Version and menu calls are left out, leaving one directory call and one server sign-in.
  expect(requests.filter(({ path }) => /getUrl|doLogin/.test(path))).toHaveLength(2)
})

async function signOut() {
  await button('退出登录').click()
  await button('是').click()
}
async function changePassword() {
  // Read before the change goes through, because success ends the session and clears the stored
  // user.
  const { UId } = storageUser()
  await button('修改密码').click()
  const fill = async (old: string, next: string, again: string) => {
    await userEvent.fill(page.getByLabelText('原密码'), old)
    // Needs the exact match, as this label is also contained in that of the confirmation field.
    await userEvent.fill(page.getByLabelText('新密码', { exact: true }), next)
    await userEvent.fill(page.getByLabelText('确认新密码'), again)
    await button('确认修改').click()
  }
  // The two differ only by a trailing blank, so they must be compared untrimmed.
  await fill(' old', 'new', 'new ')
  await said('两次密码不相同请重新输入')
  await fill(' old', 'new ', 'new ')
  await said('密码首尾不能有空格')
  answer({ '/x/admin/updatePassword': { code: 500, message: '原密码错误' } })
  await fill(' old', 'new', 'new')
  await said('原密码错误')
  answer({ '/x/admin/updatePassword': { code: '200' } })
  // Pressed again without refilling: the fields survive the server's refusal.
  await button('确认修改').click()
  await said('修改成功请重新登录！')
  const sent = { MobileID: UId, password: ' old', VerifyPassword: 'new' }
  // Exactly two calls, so the mismatch and the trailing blank were both stopped before sending.
  // The old password keeps its leading blank.
  expect(asked('/x/admin/updatePassword')).toEqual([sent, sent])
}

test.each([
  ['signing out', signOut],
  ['a new password', changePassword],
])('%s forgets the person, not the phone', async (_, leave) => {
  await openFirst('hello')
  await button('开始使用').click()
  await signIn()
  await atHome()
  // Kept from the first sign-in, to compare with the one made after leaving.
  const { uuid } = requests[1]!.params
  baseStorage.setItem('Quotelsshuju', undefined, { rows: [] })
  await button('我的').click()
  await leave()

  await expect.poll(form).toEqual(['', ''])
  // Everything under the 'store.' prefix must go, including the lines saved above, while the guide
  // flag stays.
  expect(Object.keys(localStorage).filter(key => key.startsWith('store.'))).toEqual([])
  expect(flagStorage.getItem('guide')).toBe('yes')
  await openFirst('login')
  await signIn()
  await atHome()
  expect(form()).toEqual([undefined, undefined])
  // Takes the newest sign-in, since the list also holds the first one.
  expect(requests.findLast(({ path }) => path === '/x/doLogin')!.params.uuid).toBe(uuid)
})

// The first text is not JSON at all; the other two parse, but not to a plain object.
test.each(['{', 'null', '[1]'])('with %s in every place of the store the app still works', async text => {
  // Makes sure that at least one entry exists for the loop to overwrite.
  baseStorage.setItem('datas', undefined, {})
  for (const key of Object.keys(localStorage)) localStorage.setItem(key, text)
  await openFirst('main')
  void open('twoHome', { MenuModuleID: 'XS', MenuModuleName: '销售' })
  await expect.element(page.getByRole('heading', { name: '销售' })).toBeVisible()
  await openFirst('login')
  await signIn()
  await atHome()
})

/*
 * Drives the home screen, a module menu and the cache clearing in a browser with scripted replies,
 * and checks what is shown, requested and stored. Replies are set by path with `answer`, a screen
 * is shown with `open` or `openFirst`, and `asked` lists the parameters a path was called with.
 * Where the order of events matters, `later` holds a reply back until `arrive`, so a test can look
 * at the screen before and after it. The menu stored under 'datas' is the state shared with the
 * app: `keep` puts one there, and a loaded menu replaces it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { loginOut } from '../src/lib/service/session'
import { folder } from '../src/platform/files'
import { baseStorage } from '../src/platform/store'
import { openFirst } from '../src/platform/windows'
import { findScreen, MissingScreen } from '../src/screens'
import { answer, asked, button, later, open, texts } from './app'

/** A module menu: a record for each heading, an entry for each word. */
const menu = (ParentCode: string, records: Record<string, string>) => ({
  code: 200,
  data: Object.entries(records).map(([MenuModuleName, entries]) => ({
    ParentCode: ParentCode + ' ',
    MenuModuleName,
    subData: entries.split(' ').map(name => ({ MenuEntranceID: name + ' ', MenuEntranceName: name, ScreenName: 'XSQuote' })),
  })),
})
/**
 * The keys have no trailing blank, while `menu` adds one to each entry ID, so the count for '订单'
 * finds the entry '订单 ' only if blanks are ignored.
 */
const counts = (numbers: Record<string, number | string>) => ({
  code: 200,
  data: Object.entries(numbers).map(([MenuEntranceID, RemindNumber]) => ({ MenuEntranceID, RemindNumber })),
})
const keep = (answer: unknown) => baseStorage.setItem('datas', undefined, answer)
/**
 * The module code has its blank in front here and behind it in `menu`. A kept menu for ' XS' is
 * therefore recognised only if both codes are trimmed before they are compared.
 */
const openMenu = () => open('twoHome', { MenuModuleID: ' XS', MenuModuleName: '销售 ' })
const entries = () => texts('#twomenu button')

afterEach(() => void vi.useRealTimers())

test('a tile of the home screen opens the menu of its module, and an entry its screen', async () => {
  // One tile is complete, with blanks behind its screen name. The others lack a screen or a name,
  // or have a number for a name, and must not keep the home screen from working.
  const tiles = [
    { MenuModuleID: 'XS', MenuModuleName: '销售', ScreenName: 'twoHome   ' },
    { MenuModuleID: 'CG', MenuModuleName: '采购' },
    { MenuModuleID: 'KF' },
    { MenuModuleID: 'SC', MenuModuleName: 4 },
  ]
  answer({
    '/getMenu': { code: 200, data: tiles },
    '/getMenuList': menu('XS', { 单据: '报价' }),
    '/getMobileMenuRemind': undefined,
  })
  await openFirst('main')
  // This tile names no screen. The single request for 'XS' further down shows that clicking it
  // asked for no menu.
  await button('采购').click()
  await button('销售').click()
  await expect.element(page.getByRole('heading', { name: '销售' })).toBeVisible()
  expect(asked('/getMenuList')).toEqual([{ MenuModuleID: 'XS' }])
  await button('报价').click()
  await expect.element(page.getByRole('heading', { name: '销售报价' })).toBeVisible()
})

test.each(['XSForecast', 'ForecastRef'])('an entry for %s, which only a newer app has, is told from one that fails', name =>
  expect(findScreen(name)).rejects.toBeInstanceOf(MissingScreen),
)

test.each([
  ['XS', ['报价']],
  ['CG', []],
])('while the menu is loading, one kept for module %s shows %j', async (module, shown) => {
  // With the reply held back, the entries on the screen can only come from storage. The menu kept
  // for 'CG' must not appear under 'XS', not even for a moment.
  const loading = later()
  answer({ '/getMenuList': loading.answer, '/getMobileMenuRemind': undefined })
  keep(menu(module, { 单据: '报价' }))
  void openMenu()
  await expect.element(page.getByRole('heading', { name: '销售' })).toBeVisible()
  expect(entries()).toEqual(shown)
  const loaded = menu('XS', { 单据: '订单' })
  loading.arrive(loaded)
  await expect.poll(entries).toEqual(['订单'])
  expect(baseStorage.getItem('datas')).toEqual(loaded)
})

test('counts belong to the newest menu, and an entry without one is not the user’s', async () => {
  const loading = later()
  // The kept menu asks for counts first and gets `early`; the loaded menu asks second and gets
  // `late`. They are then answered in reverse order.
  const [early, late] = [later(), later()]
  const asking = [early, late]
  answer({ '/getMenuList': loading.answer, '/getMobileMenuRemind': () => asking.shift()!.answer() })
  keep(menu('XS', { 单据: '报价' }))
  void openMenu()
  await expect.poll(entries).toEqual(['报价'])
  loading.arrive(menu('XS', { 单据: '订单 退货', 查询: '库存 余额' }))
  await expect.poll(entries).toEqual(['订单', '退货', '库存', '余额'])
  // 订单 shows its 12, and 余额 stays without a number because its count is 0. 退货 and 库存 have no count
  // and disappear, and the count for 报价 finds no entry in this menu.
  late.arrive(counts({ 余额: 0, 订单: '12', 报价: 5 }))
  await expect.poll(entries).toEqual(['订单 12', '余额'])
  early.arrive(counts({ 报价: 5 }))
  // The outdated counts should change nothing, so there is no change to poll for; a short wait
  // gives a wrong update the time to show.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(entries()).toEqual(['订单 12', '余额'])
})

test('only several groups have headings', async () => {
  // The counts are refused here, and both entries still appear: entries are hidden for lack of a
  // count only when counts have arrived.
  answer({ '/getMenuList': menu('XS', { 单据: '订单', 查询: '余额' }), '/getMobileMenuRemind': { code: 500 } })
  void openMenu()
  await expect.poll(() => texts('#twomenu')).toEqual(['单据 订单 查询 余额'])
  await openFirst('login')
  answer({ '/getMenuList': menu('XS', { 单据: '订单' }) })
  void openMenu()
  await expect.poll(() => texts('#twomenu')).toEqual(['订单'])
})

test('a menu that did not arrive can be asked for again, and an empty one is called so', async () => {
  answer({ '/getMenuList': undefined })
  void openMenu()
  await expect.element(page.getByText('没有加载出来')).toBeVisible()
  answer({ '/getMenuList': { code: 200, data: [] } })
  await button('重新加载').click()
  await expect.element(page.getByText('暂无数据')).toBeVisible()
})

test('an open menu loads again every ten minutes', async () => {
  // Only intervals are faked. Timeouts stay real, because the waiting in `expect.element` needs
  // them.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  void openMenu()
  await expect.element(button('返回')).toBeVisible()
  // 590 seconds are ten short of the first reload. Another 610 make 1200, which is two reloads
  // and, with the first load, three requests.
  vi.advanceTimersByTime(590_000)
  expect(asked('/getMenuList')).toHaveLength(1)
  vi.advanceTimersByTime(610_000)
  expect(asked('/getMenuList')).toHaveLength(3)
  await button('返回').click()
  await expect.element(button('登录')).toBeVisible()
  // A further ten minutes bring no request, so leaving the menu must have ended its interval.
  vi.advanceTimersByTime(600_000)
  expect(asked('/getMenuList')).toHaveLength(3)
})

test('a menu that arrives after its user has signed out is not kept', async () => {
  const loading = later()
  answer({ '/getMenuList': loading.answer })
  void openMenu()
  await expect.element(button('返回')).toBeVisible()
  // The sign-out has to finish before the reply arrives; otherwise the menu would rightly be kept.
  await loginOut()
  loading.arrive(menu('XS', { 单据: '报价' }))
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(baseStorage.getItem('datas')).toBeUndefined()
  expect(asked('/getMobileMenuRemind')).toEqual([])
})

test('clearing the cache drops four drafts, the goods codes and the pictures, and nothing else', async () => {
  const cleared = ['Buylsshuju', 'lsshuju', 'Rewindinglsshuju', 'RewMatInCodes', 'Quotelsshuju', 'SellOrderlsshuju']
  // The last two keys must survive the clearing. Only the presence of a key is checked, so the
  // value 1 serves for each.
  for (const key of [...cleared, 'XSDeliverylsshuju', 'datas']) baseStorage.setItem(key, undefined, 1)
  const before = Object.keys(localStorage)
  const pictures = await folder('headimg')
  await pictures.getFileHandle('me.png', { create: true })

  await openFirst('main')
  await button('我的').click()
  await button('清理缓存').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('通知清理成功')
  await button('确定').click()
  // Keys lie in `localStorage` with 'store.' in front. Both lists are sorted because the order of
  // storage keys is not defined.
  expect(before.filter(key => !(key in localStorage)).sort()).toEqual(cleared.map(key => 'store.' + key).sort())
  await expect.poll(() => pictures.getFileHandle('me.png').catch(() => 'gone')).toBe('gone')
})

/*
 * Checks how screens, dialogs and sheets stack up over the browser's real history, where going
 * back closes what lies on top. One sample screen is registered once and opened under different
 * names; since a covered screen leaves the document, the headings tell which one is on top.
 * Travelling through history takes time, so the tests poll for a change, and pause before they
 * judge that nothing more has happened.
 */
import { closeToast } from 'vant'
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import { confirm } from '../src/lib/ui/messages'
import { openSheet } from '../src/lib/ui/openSheet'
import Page from '../src/lib/ui/Page.vue'
import RemarkSheet from '../src/lib/ui/RemarkSheet.vue'
import { goBack, openFirst, useWindow, windows } from '../src/platform/windows'
import { button, open, screens, texts } from './app'

/** A screen with a field, more than the phone's height, and its name to tell when it closes. */
const notice = vi.fn((name: string) => ({ event: 'closed', detail: { name } }))
const view = defineComponent(() => {
  const window = useWindow()
  const { name } = window.info
  // What this returns reaches the opener, whose promise from `open` resolves with it when the
  // screen closes.
  window.notice = () => notice(name)
  return () =>
    h(Page, { title: name }, () => [
      h('input'),
      h('button', { onClick: () => goBack(window) }, '完成'),
      h('div', { style: 'height: 3000px' }),
    ])
})
screens.Sample = { view }
beforeEach(() => void notice.mockClear())

const titles = () => texts('h1')
/** Opens a screen and waits until it is there; gives what it will tell. */
async function show(name: string) {
  // Handed out inside an object, because an async function that returned the promise itself would
  // wait until the screen closes.
  const told = open('Sample', { name })
  await expect.poll(titles).toEqual([name])
  return { told }
}

/** A thumb on one spot: taps what is there, so many milliseconds after the first tap. */
function tapping(element: Element) {
  // Measured once: later taps hit whatever has come to lie at that point, even if the element is
  // gone.
  const { x, y, width, height } = element.getBoundingClientRect()
  const spot = { clientX: x + width / 2, clientY: y + height / 2 }
  const start = performance.now()
  return (after: number) => {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, ...spot })
    // An event's timeStamp is read-only, so a property on the object itself hides it. That lets a
    // tap count as 200 ms later without waiting.
    Object.defineProperty(click, 'timeStamp', { value: start + after })
    document.elementFromPoint(spot.clientX, spot.clientY)!.dispatchEvent(click)
  }
}

/** Long enough for the browser to travel. */
const moment = () => new Promise(resolve => setTimeout(resolve, 100))
const key = () => history.back()
test.each([
  ['the header’s button', () => button('返回').click()],
  ['the phone’s back key', key],
])('a screen closed by %s tells its opener once', async (_, back) => {
  const first = await show('甲')
  const second = await show('乙')
  await back()
  expect(await second.told).toEqual({ event: 'closed', detail: { name: '乙' } })
  await expect.poll(titles).toEqual(['甲'])
  await new Promise(resolve => setTimeout(resolve, 300))
  await back()
  expect(await first.told).toEqual({ event: 'closed', detail: { name: '甲' } })
  expect(notice).toHaveBeenCalledTimes(2)
})

test('several steps back close several screens, and a step forward changes nothing', async () => {
  const first = await show('甲')
  const second = await show('乙')
  const third = await show('丙')
  history.go(-2)
  expect([await third.told, await second.told]).toMatchObject([{ detail: { name: '丙' } }, { detail: { name: '乙' } }])
  history.forward()
  await moment()
  expect(titles()).toEqual(['甲'])
  // A single press must still close 甲, so the step forward can't have left the history one entry
  // ahead.
  key()
  await first.told
})

test('a covered screen leaves the document and returns as it was', async () => {
  await show('甲')
  await userEvent.fill(page.getByRole('textbox'), '写了一半')
  const body = document.querySelector('main')!
  body.scrollTop = 700
  // The browser reports scrolling with the next frame; covering the screen sooner could hide the
  // new position from code that listens for it. An element taken out of the document loses its
  // scroll position, so 700 has to be set again on return.
  await new Promise(requestAnimationFrame)
  await show('乙')
  expect(body.isConnected).toBe(false)
  await expect.element(page.getByRole('textbox')).toHaveValue('')
  key()
  await expect.element(page.getByRole('textbox')).toHaveValue('写了一半')
  expect(document.querySelector('main')!.scrollTop).toBe(700)
})

test.each([
  ['a question', () => confirm('确定？'), false],
  ['a sheet', () => openSheet(RemarkSheet, { title: '备注' }), undefined],
])('the back key closes %s before the screen below', async (_, ask, answer) => {
  const { told } = await show('甲')
  const answered = ask()
  await expect.element(page.getByRole('dialog')).toBeVisible()
  key()
  expect(await answered).toBe(answer)
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(titles()).toEqual(['甲'])
  key()
  await told
})

test('two quick taps open one screen, and close one', async () => {
  await show('甲')
  await show('乙')
  // Neither is awaited, so the second request comes while the first is under way, and is dropped.
  void open('Sample', { name: '丙' })
  void open('Sample', { name: '丁' })
  await expect.poll(titles).toEqual(['丙'])
  const tap = tapping(button('返回').element())
  tap(0)
  await expect.poll(titles).toEqual(['乙'])
  tap(200)
  await moment()
  expect(titles()).toEqual(['乙'])
  // Whoever wants to go further back taps there, too.
  tap(400)
  await expect.poll(titles).toEqual(['甲'])
})

test.each([
  ['a screen', () => show('乙'), '完成'],
  ['a question', () => void confirm('确定？'), '确定'],
  ['a sheet', () => void openSheet(RemarkSheet, { title: '备注' }), '确定'],
  ['a filter', async () => (void open('XSQuote'), button('筛选').click()), '确认'],
])('what lies under %s gets only the taps that are meant for it', async (_, cover, done) => {
  await show('甲')
  await cover()
  await expect.element(button(done)).toBeVisible()
  const covering = button(done).element()
  // `tapping` takes the position once, so whatever slides in must have come to rest before.
  await expect.poll(() => document.getAnimations()).toEqual([])
  const tap = tapping(covering)
  tap(0)
  await new Promise(requestAnimationFrame)
  tap(200)
  await expect.poll(() => covering.checkVisibility()).toBe(false)
  // Hears clicks that bubble up to the body; those held back don't get there. The taps at 500,
  // 1000 and 1200 stay unheard, the one at 1600 gets through.
  const reached = vi.fn()
  document.body.addEventListener('click', reached, { once: true })
  // A slow thumb, and an impatient one, which is heard in the end.
  for (const after of [500, 1000, 1200]) tap(after)
  expect(reached).not.toHaveBeenCalled()
  tap(1600)
  expect(reached).toHaveBeenCalled()
})

test.each([
  ['before', (press: () => void, close: () => void) => (addEventListener('popstate', close, { once: true }), press())],
  ['after', (press: () => void, close: () => void) => (close(), press())],
])('a press of the back key right %s a screen closes by itself is meant for that screen', async (_, both) => {
  const { told } = await show('甲')
  await show('乙')
  const window = windows.at(-1)!
  window.stays = true
  // history.back() takes effect later. In the first case closing waits for the popstate of that
  // press; in the second it begins before the press. Either way the two together must close one
  // screen, not two.
  both(key, () => {
    window.stays = false
    goBack(window)
  })
  await expect.poll(titles).toEqual(['甲'])
  // A second step back would arrive late, when the poll above is already content.
  await new Promise(resolve => setTimeout(resolve, 400))
  expect(titles()).toEqual(['甲'])
  key()
  await told
})

test('a screen whose code comes late doesn’t open for someone who has left, and keeps no other from opening', async () => {
  const { told } = await show('甲')
  // Replaced at once, as a promise runs its executor immediately; calling it later delivers the
  // screen's code.
  let arrive = () => {}
  Object.assign(screens, { Late: new Promise(resolve => (arrive = () => resolve({ view }))) })
  const late = open('Late', { name: '乙' })
  key()
  await told
  await show('丙')
  arrive()
  expect(await late).toBeUndefined()
  expect(titles()).toEqual(['丙'])
})

test('a screen that can’t be loaded leaves the current one, from which others open', async () => {
  const { told } = await show('甲')
  // Both promises must settle though nothing opens, or the test would hang here.
  await open('Missing')
  await openFirst('Missing')
  expect(titles()).toEqual(['甲'])
  await show('乙')
  key()
  await expect.poll(titles).toEqual(['甲'])
  key()
  await told
})

test('on the first screen the back key warns before it leaves', async () => {
  const warning = () => texts('.van-toast')
  key()
  await expect.poll(warning).toEqual(['再按一次会退出哦'])
  // Whoever goes on instead has not left.
  const { told } = await show('甲')
  key()
  await told
  closeToast()
  await expect.poll(warning).toEqual([])
  // Were the first warning still in force, this press would leave; opening 甲 in between has to
  // cancel it.
  key()
  await expect.poll(warning).toEqual(['再按一次会退出哦'])
  // A second later the next press starts over.
  await expect.poll(() => history.state.depth, { timeout: 1500 }).toBe(1)
})

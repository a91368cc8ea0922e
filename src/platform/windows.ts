// The stack of windows. A screen opens over the one before it, which keeps its state, and each window is an entry of the
// browser's history, so that the phone's back key and the app's own back buttons take the same road.
import { inject, markRaw, shallowReactive } from 'vue'
import type { Component, InjectionKey } from 'vue'

/** What a closing screen tells the one that opened it. */
interface Notice {
  event: string
  detail?: Record<string, any>
}

export interface Screen {
  view: Component
  props?: Record<string, unknown>
}

export interface Window extends Screen {
  id: number
  page: string
  /** Opening parameters. */
  info: Record<string, any>
  /** Something is under way that its screen must see the end of: until then it can't be left. */
  stays?: boolean
  /** It holds what the user has entered, and nobody else has yet. */
  unsaved?: boolean
  /** Asked when the user wants to go back: whether what they entered may be dropped. */
  mayLeave?: () => Promise<boolean>
  /** Asked once, when the window closes. */
  notice?: () => Notice
  closed: (notice?: Notice) => void
}

export const windows = shallowReactive<Window[]>([])
export const windowKey: InjectionKey<Window> = Symbol('window')
/** The window that a component stands in. */
export const useWindow = () => inject(windowKey)!

interface App {
  findScreen: (page: string) => Promise<Screen>
  /** The next press of the back key leaves the app. */
  onLeaving: () => void
  /** A screen could not be loaded; `again` tries once more where there is no other to go on with. */
  onFailure: (error: unknown, again?: () => void) => void
}
let app: App
let ids = 0

async function make(page: string, info: Window['info'], closed: Window['closed'] = () => {}): Promise<Window> {
  const { view, props } = await app.findScreen(page)
  return { id: ++ids, page, info, view: markRaw(view), props, closed }
}

// ---- History: entry 0 lies below the app's first window, entry n holds window n -----------------

/** Where the browser stands. */
let at = 0

/** The browser travels in its own time: whoever opens a window waits until it has arrived. */
let arrived = Promise.resolve()
let travels = false
/** Sends it to the entry of the current window. */
function follow() {
  if (travels || at === windows.length) return
  travels = true
  arrived = new Promise<void>(resolve => {
    addEventListener('popstate', () => resolve(), { once: true })
    // Where it can't go it says nothing.
    setTimeout(resolve, 3000)
  }).then(() => void (travels = false))
  history.go(windows.length - at)
}

function enter(depth: number) {
  while (at < depth) history.pushState({ depth: ++at }, '')
}

/** What lies over a window, such as a wheel: the back key closes it before the window. */
let covers: (() => void)[] = []
export function coverWindow(close: () => void): () => void {
  covers.push(close)
  return () => void (covers = covers.filter(cover => cover !== close))
}

function closeDownTo(depth: number) {
  while (windows.length > depth) {
    const window = windows.pop()!
    window.closed(window.notice?.())
  }
}

function onHistory({ state }: PopStateEvent) {
  at = state?.depth ?? 0
  // Windows may have come or gone meanwhile.
  if (travels) return void arrived.then(follow)
  // Forward is no direction here: a closed window stays closed.
  if (at >= windows.length) return follow()
  const { stays, mayLeave } = windows.at(-1)!
  if (covers.length || stays || mayLeave) {
    if (covers.length) covers.at(-1)!()
    else void leave()
    follow()
  } else {
    closeDownTo(Math.max(at, 1))
    if (!at) {
      // Below the first window: a second press now leaves the app, later it starts over.
      app.onLeaving()
      setTimeout(follow, 1000)
    }
  }
}

// ---- Double taps ---------------------------------------------------------------------------------

/** The last tap that counted, and what there was when it came. `renewed` is when the last one came that was ignored since. */
let last = { x: 0, y: 0, time: 0, renewed: 0, target: null as EventTarget | null, windows: 0, covers: 0, goesBack: false }

/** The second tap of a double tap was not meant for what the first has just brought up. */
function onTap(event: MouseEvent) {
  // When the finger came down: a busy phone hears of it later.
  const { clientX: x, clientY: y, timeStamp: time, target } = event
  const more = windows.length - last.windows || covers.length - last.covers
  // Opening one thing after the other, or going back through several screens, may take quick taps on one spot. But a tap that has
  // closed something is often repeated, by slow thumbs and by impatient ones: none of these taps is meant for what lay below.
  const isOver = more < 0 && !last.goesBack
  const isSoon = time - last.renewed < (isOver ? 600 : 300) && time - last.time < 1500
  if (!more || !isSoon || Math.hypot(x - last.x, y - last.y) >= 30) {
    last = { x, y, time, renewed: time, target, windows: windows.length, covers: covers.length, goesBack: false }
    return
  }
  if (isOver) last.renewed = time
  // What is still there, such as the button that opened something, may close it.
  if (target === last.target) return
  event.preventDefault()
  event.stopPropagation()
}

// ---- What screens use ---------------------------------------------------------------------------

/** Opens the app with its first window. */
export async function startWindows(page: string, given: App) {
  app = given
  addEventListener('popstate', onHistory)
  addEventListener('click', onTap, true)
  at = history.state?.depth ?? 0
  if (!at) history.replaceState({ depth: 0 }, '')
  await openFirst(page)
}

/** Closes every window without a word to anyone and opens `page` as the only one. */
export async function openFirst(page: string) {
  try {
    const window = await make(page, {})
    await arrived
    windows.splice(0, windows.length, window)
    if (at > 1) follow()
    else enter(1)
  } catch (error) {
    app.onFailure(error, () => void openFirst(page))
  }
}

/** The window over which a screen is about to open. */
let opener: Window | undefined
/** Opens a screen over the current one; resolves to what it tells when it closes. Of two quick taps only the first opens. */
export async function openNew(page: string, params: Window['info'] = {}): Promise<Notice | undefined> {
  const below = windows.at(-1)
  if (opener === below) return undefined
  opener = below
  let closed!: Window['closed']
  const notice = new Promise<Notice | undefined>(resolve => (closed = resolve))
  try {
    const window = await make(page, params, closed)
    await arrived
    // Whoever has left meanwhile wants it no more.
    if (windows.at(-1) !== below) return undefined
    windows.push(window)
    enter(windows.length)
  } catch (error) {
    app.onFailure(error)
    return undefined
  } finally {
    if (opener === below) opener = undefined
  }
  return notice
}

/** Goes back because the user wants to, unless they think better of it. */
export async function leave() {
  last.goesBack = true
  const window = windows.at(-1)!
  if (window.stays || (window.mayLeave && !(await window.mayLeave()))) return
  goBack(window)
  follow()
}

/** Closes a window, if not the current one then with all that lies over it. */
export function goBack(window = windows.at(-1)!) {
  const place = windows.indexOf(window)
  if (place < 1 || windows.at(-1)!.stays) return
  for (const uncover of covers) uncover()
  closeDownTo(place)
  // Not at once: a press of the back key that was meant for the same window has nothing left to close.
  setTimeout(follow, 300)
}

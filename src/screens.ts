// Where each screen is, by the name that openNew is given. A module loads when a screen of its is first opened.
import type { Component } from 'vue'
import { documents } from './documents'
import type { Screen as Definition } from './lib/document/definition'
import { references } from './lib/document/references'
import type { Screen } from './platform/windows'

const own = import.meta.glob<{ default: Component }>('./{login,index,my,refer,reimburse}/*.vue')

/** The engine's screens. */
const engine: Record<Definition['screen'], () => Promise<{ default: Component }>> = {
  list: () => import('./lib/list/ListScreen.vue'),
  query: () => import('./lib/list/ListScreen.vue'),
  source: () => import('./lib/list/ListScreen.vue'),
  details: () => import('./lib/details/DetailsScreen.vue'),
  approval: () => import('./lib/details/ApprovalScreen.vue'),
  create: () => import('./lib/form/FormScreen.vue'),
  cite: () => import('./lib/form/FormScreen.vue'),
  update: () => import('./lib/form/FormScreen.vue'),
}

/** A newer server may name screens that this version of the app doesn't have. */
export class MissingScreen extends Error {}

const called = (path: string) => /([^/]+)\.\w+$/.exec(path)![1]!
const ownView = (name: string) => own[Object.keys(own).find(path => called(path) === name) ?? '']

/** How many letters two names begin with alike. */
function alike(one: string, other: string) {
  let length = 0
  while (length < one.length && one[length] === other[length]) length++
  return length
}

/** The file that exports it: one whose name begins like the screen's, most likely the one that does so the longest. */
async function definitionOf(name: string): Promise<Definition | undefined> {
  const files = Object.keys(documents)
    .map(path => ({ path, rank: alike(called(path), name) }))
    .filter(({ rank }) => rank >= 2)
    .sort((one, other) => other.rank - one.rank)
  for (const { path } of files) {
    const screen = (await documents[path]!())[name]
    if (screen) return screen
  }
  return undefined
}

/** Loads what screens may be opened later, bit by bit: the network may be gone by then, or the server hold a newer build. */
export async function loadAll() {
  const idle = () => new Promise<unknown>(resolve => (window.requestIdleCallback ?? setTimeout)(resolve))
  const picker = () => import('./refer/PickerScreen.vue')
  for (const load of [...Object.values(engine), picker, ...Object.values(own), ...Object.values(documents)]) {
    await idle()
    await load()
  }
}

/** Servers may fill the names in their menus up with blanks. */
export async function findScreen(page: string): Promise<Screen> {
  const name = page.trim()
  const view = ownView(name)
  if (view) return { view: (await view()).default }
  if (Object.hasOwn(references, name)) return { view: (await import('./refer/PickerScreen.vue')).default, props: { name } }

  const screen = await definitionOf(name)
  if (!screen) throw new MissingScreen(name)
  const drawn = screen.view ? ownView(screen.view)! : engine[screen.screen]
  return { view: (await drawn()).default, props: { name, screen } }
}

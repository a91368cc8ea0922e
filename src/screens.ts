// Where each screen is, by the name that openNew is given. A module loads when a screen of its is first opened.
import type { Component } from 'vue'
import type { Screen as Definition } from './lib/document/definition'
import type { Screen } from './platform/windows'

const own = import.meta.glob<{ default: Component }>('./{login,index,my,refer}/*.vue')
const documents = import.meta.glob<Record<string, Definition>>(['./{Sell,approve}/*.ts', '!./**/shared.ts'])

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

export async function findScreen(name: string): Promise<Screen> {
  const view = Object.keys(own).find(path => called(path) === name)
  if (view) return { view: (await own[view]!()).default }
  if (/Refs?$/.test(name)) return { view: (await import('./refer/PickerScreen.vue')).default, props: { name } }

  // A document's file is called by the stem of its screens' names: XSQuoteDetails stands in XSQuote.ts.
  const [file] = Object.keys(documents)
    .filter(path => name.startsWith(called(path)))
    .sort((a, b) => b.length - a.length)
  const screen = file && (await documents[file]!())[name]
  if (!screen) throw new MissingScreen(name)
  return { view: (await engine[screen.screen]()).default, props: { name, screen } }
}

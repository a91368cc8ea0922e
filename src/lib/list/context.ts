// What the rows of a list need of the screen they stand on.
import type { InjectionKey } from 'vue'
import type { Action, Row } from '../document/definition'

interface ListContext {
  /** Between a heading's label and its text. */
  joint: string
  /** What a row is known by: its document's key, or the keys that a new document is made from. */
  idOf: (row: Row) => string
  open?: (row: Row) => void
  ticks?: Set<string>
  tick: (row: Row) => void
  /** Only one of them can be ticked. */
  single?: true
  stockPath: string
  act: (row: Row, name: string, action: Action) => void
  /** What the server answered to a row's buttons. */
  said: Map<Row, string>
}
export const listKey: InjectionKey<ListContext> = Symbol('list')

// A definition's cards, made ready for drawing once.
import type { Card, Control, Fields, Row, Text, Thing } from '../document/definition'

export interface Cell {
  label: string
  /** Carries the red star. */
  starred?: boolean
  /** Shown only while this is true of the record. */
  holds?: (row: Row) => boolean
  /** What is shown where nothing can be changed. */
  text: (row: Row, data: Record<string, Row[]>) => unknown
  /** Cut to one line until it is tapped. */
  long?: boolean
  /** What the eye looks for in a document: the partner, the money, the quantity. */
  strong?: boolean
  control?: Control
  /** Typed into; any other control opens something to choose from. */
  typed?: boolean
  /** The id of its button, beside the ids of the members that it shows and holds. */
  button?: string
  /** By which a line's element is known, whichever line it stands in. */
  mark?: string
}

/** What a definition's text says of a record. */
export const textOf = (text: Text, row: Row, data: Record<string, Row[]> = {}) =>
  typeof text === 'function' ? text(row, data) : row[text]

const marks: Record<string, string> = { VisualUnitQuantity: 'jianshu', ProductDate: 'scriqi', InvalidityDate: 'sxriqi' }
function markOf({ kind, name }: Control) {
  if (kind === 'picker') return name
  return marks[name] ?? (name.endsWith('Quantity') ? 'shul' : { date: 'xuqiuriqi', remark: 'tc' }[kind as string])
}

const important = /^(BaccName|ProductNumber|(Out|In|Apply|MayRefer|Now)?Quantity)$|Money$/
const shows = (text: Text) => ({
  text: (row: Row, data: Record<string, Row[]>) => textOf(text, row, data),
  strong: typeof text === 'string' && important.test(text),
})

function cellOf(thing: Thing): Omit<Cell, 'label'> {
  if (typeof thing !== 'object') return shows(thing)
  if (thing.kind === 'long') return { ...shows(thing.text), long: true }
  if (thing.kind === 'when') return { ...cellOf(thing.thing), holds: thing.holds }
  const { kind, name, code, typed } = thing
  const button = (kind === 'goods' ? name : (code ?? name)).replace(/(Code|Date)$/, '')
  return {
    text: row => row[name],
    control: thing,
    typed: typed || kind === 'text' || kind === 'number',
    button: button === name ? undefined : button,
    mark: markOf(thing),
  }
}

const made = new WeakMap<Card, Cell[][]>()
export function cellsOf(card: Card): Cell[][] {
  let rows = made.get(card)
  if (!rows) {
    const row = (fields: Fields) =>
      Object.entries(fields).map(([label, thing]) => ({
        label: label.replace('*', ''),
        starred: label[0] === '*',
        ...cellOf(thing),
      }))
    made.set(card, (rows = card.map(row)))
  }
  return rows
}

export const controlsOf = (card: Card) =>
  cellsOf(card)
    .flat()
    .flatMap(({ control }) => control ?? [])

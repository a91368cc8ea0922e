// A definition's cards, made ready for drawing once.
import type { Card, Control, Fields, Row, Text, Thing } from '../document/definition'

interface Cell {
  label: string
  /** Carries the red star. */
  starred?: boolean
  /** Shown only while this is true of the record. */
  holds?: (row: Row) => boolean
  /** The member that is shown as it is. */
  name?: string
  /** What is shown where nothing can be changed. */
  text: (row: Row, data: Record<string, Row[]>) => unknown
  /** Cut to one line until it is tapped. */
  long?: boolean
  /** What the eye looks for in a document: the partner, the money, the quantity. */
  strong?: boolean
  control?: Control
  /** Needs half a row of a line's grid; only numbers with a short label stand three to a row. */
  wide?: boolean
  /** Typed into; any other control opens something to choose from. */
  typed?: boolean
  /** The keys that the phone shows, if not all. */
  keyboard?: 'decimal' | 'tel' | 'email'
  /** The id of what it shows; on lines their number comes first. */
  id?: string
  /** The id of its button, beside the ids of the members that it shows and holds. */
  button?: string
  /** The class of its element on lines, where ids differ from line to line. */
  mark?: string
}

/** What a definition's text says of a record. */
export const textOf = (text: Text, row: Row, data: Record<string, Row[]> = {}) =>
  typeof text === 'function' ? text(row, data) : row[text]

/** Not for `TelephoneCode`: an office number may have an extension, which people write in words. */
const keyboards: Record<string, Cell['keyboard']> = {
  MobileTeleCode: 'tel',
  DeliveryMobileTeleCode: 'tel',
  Email: 'email',
  DeliveryEmail: 'email',
}

const marks: Record<string, string> = {
  VisualUnitQuantity: 'jianshu',
  ProductDate: 'scriqi',
  InvalidityDate: 'sxriqi',
  RepayMoney: 'hkje',
}
function markOf({ kind, name }: Control) {
  if (kind === 'picker') return name
  return marks[name] ?? (name.endsWith('Quantity') ? 'shul' : { date: 'xuqiuriqi', remark: 'tc' }[kind as string])
}

/**
 * Whom it is about, which step, how much there is and how much is open; of money neither the tax nor what was done with it
 * already. Of goods what can still be sold, and for how much.
 */
const important = [
  /^(BaccName|(Begin|End)?ProcessName|ProductNumber)$/,
  /^(Out|In|Apply|MayRefer|Now|Rabbet|RabbetStock|Order|Task|Individ|Delivery|Remaining)?Quantity$/,
  /^(?!S?E(Apply|Invoice|Pay|Earning)|Start|Incept|Payment|Efface|Hedging|Estimate|Dyeing(Rec|Pay)|Tax).*Money$/,
  /^(FreedomInventoryQuantity|(Standard|Limit|HighPurchase)Price)$/,
]
const shows = (text: Text) => ({
  name: typeof text === 'string' ? text : undefined,
  text: (row: Row, data: Record<string, Row[]>) => textOf(text, row, data),
  strong: typeof text === 'string' && important.some(names => names.test(text)),
})

function cellOf(thing: Thing): Omit<Cell, 'label'> {
  if (typeof thing !== 'object') return shows(thing)
  if (thing.kind === 'long') return { ...shows(thing.text), long: true }
  if (thing.kind === 'when') return { ...cellOf(thing.thing), holds: thing.holds }
  const { kind, name, code, typed, shown = name } = thing
  const stem = (kind === 'goods' ? name : (code ?? name)).replace(/(Code|Date)$/, '')
  const button = thing.button ?? (name === 'BillDate' ? 'riqi' : stem)
  return {
    name,
    text: row => row[name],
    control: thing,
    typed: typed || kind === 'text' || kind === 'number',
    keyboard: kind === 'number' ? 'decimal' : keyboards[name],
    id: shown,
    button: button === shown ? undefined : button,
    mark: markOf(thing),
  }
}

function once<T>(make: (card: Card) => T) {
  const made = new WeakMap<Card, T>()
  return (card: Card) => {
    if (!made.has(card)) made.set(card, make(card))
    return made.get(card)!
  }
}

/** Where goods aren't what a card is headed by. */
const goods = /产品$|^(产品|货品)(名称|描述)$/

const rowOf = (fields: Fields) =>
  Object.entries(fields).map(([name, thing]): Cell => {
    const label = name.replace('*', '')
    const cell = cellOf(thing)
    // What is called done isn't open any more.
    cell.strong = (cell.strong || goods.test(label)) && label[0] !== '已'
    const wide = cell.control?.kind !== 'number' || label.length > 3 || cell.control.name.endsWith('Money')
    return { label, starred: name[0] === '*', wide, ...cell }
  })
export const cellsOf = once(card => card.map(rowOf))

/** Labels take the room of four characters, or all of a card's the room of its longest, so that the values stay in line. */
export const labelsOf = once(card => {
  const widthOf = ({ label }: Cell) => [...label].reduce((width, letter) => width + (letter > '~' ? 1 : 0.8), 0)
  const widest = Math.max(...cellsOf(card).flat().map(widthOf))
  return widest > 4 ? { '--label': `${widest}em` } : undefined
})

/** Cells that are drawn together, and how. */
interface Group {
  look: 'cells' | 'field' | 'facts' | 'grid'
  cells: Cell[]
}

/** Where nothing can be changed: row by row. */
const told = once((card): Group[] => cellsOf(card).map(cells => ({ look: 'cells', cells })))

/** The header of a form, or a filter: each field on a row of its own, the facts between two of them together. */
const header = once(card => {
  const groups: Group[] = []
  for (const cell of cellsOf(card).flat()) {
    const look = cell.control ? 'field' : 'cells'
    if (look === 'cells' && groups.at(-1)?.look === look) groups.at(-1)!.cells.push(cell)
    else groups.push({ look, cells: [cell] })
  }
  return groups
})

/** A line of a form: all facts above all fields. */
const line = once((card): Group[] => {
  const cells = cellsOf(card).flat()
  const grid = cells.filter(({ control }) => control)
  if (!grid.length) return told(card)
  return [
    { look: 'facts', cells: cells.filter(({ control }) => !control) },
    { look: 'grid', cells: grid },
  ]
})

export const groupsOf = { told, header, line }

export const controlsOf = (card: Card) =>
  cellsOf(card)
    .flat()
    .flatMap(({ control }) => control ?? [])

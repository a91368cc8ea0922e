// How what stands on a form travels.
import { cellsOf } from '../card/cells'
import { isSet } from '../document/definition'
import type { Card, Control, Row, Saved } from '../document/definition'
import { formatnumber } from '../document/figures'

/** The wrapper in which the server takes tables. */
export const TitledTable = (data: Row[]) => JSON.stringify({ title: '', data })

/** Decimals by what a member is, as its name tells. */
const usual = (name: string) =>
  /^VisualUnitQuantity$|Money$|(Tax|Discount|Scrap)Rate$/.test(name) ? 2 : /(Quantity|Price)$/.test(name) ? 4 : undefined

/** A header's members travel as the texts that the form shows, its switches as 1 or 0. */
export function headerRecord(header: Row, { sends, blank = [], format = {} }: Saved, controls: Control[]): Row {
  const switches = controls.flatMap(({ kind, name }) => (kind === 'switch' ? name : []))
  const value = (name: string) => {
    const as = format[name]
    if (typeof as === 'function') return as(header)
    if (typeof as === 'number') return formatnumber(header[name], as)
    if (as !== 'held' && switches.includes(name)) return Number(isSet(header[name]))
    return String(header[name] ?? (blank.includes(name) ? ' ' : ''))
  }
  return Object.fromEntries(sends.map(name => [name, value(name)]))
}

/** Makes the records of lines that are shown on `card`. */
export function lineRecorder({ sends, blank = [], format = {} }: Saved, card: Card) {
  const fields = cellsOf(card)
    .flat()
    .filter(({ control }) => control)

  const value = (name: string, line: Row) => {
    const as = format[name] ?? usual(name)
    if (typeof as === 'function') return as(line)
    const field = fields.find(({ control }) => control!.name === name || control!.code === name)
    const isShown = field && (!field.holds || field.holds(line))
    const held = line[name] ?? ''
    const isMissing = field ? held === '' : line[name] == null
    if (isMissing && !isShown && blank.includes(name)) return ' '
    if (typeof as === 'number') return formatnumber(held, as)
    if (as !== 'held' && name.startsWith('Is')) return isSet(held) ? '1' : '0'
    // What is shown in a field travels as it is; codes and carried texts are trimmed.
    return as === 'held' || field?.control!.name === name ? String(held) : String(held).trim()
  }
  return (line: Row): Row => Object.fromEntries(sends.map(name => [name, value(name, line)]))
}

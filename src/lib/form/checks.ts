// What must be filled in before a document is saved. The first failure is the only one that is told.
import { cellsOf } from '../card/cells'
import type { Card, Check, Row } from '../document/definition'
import { isNumber } from '../document/figures'

type Checks = Record<string, Check>

/** What stops a save, and the member of which record it is about. */
export interface Fault {
  message: string
  record?: Row
  name?: string
}
const faultOf = (record: Row, name: string, message?: string): Fault | undefined =>
  message ? { message, record, name } : undefined

/** What a check says of a record. `numbers` are the members that must not be 0 either, nor anything but a number. */
function said(record: Row, name: string, check: Check, numbers: string[], number?: unknown) {
  if (typeof check === 'function') return check(record, number)
  const missing = numbers.includes(name) ? !Number(record[name] ?? 0) : (record[name] ?? '') === ''
  return missing ? check.replace('第n', '第' + number) : undefined
}

export function missingInHeader(header: Row, checks: Checks = {}): Fault | undefined {
  const quantities = Object.keys(checks).filter(name => name.endsWith('Quantity'))
  for (const [name, check] of Object.entries(checks)) {
    const fault = faultOf(header, name, said(header, name, check, quantities))
    if (fault) return fault
  }
  return undefined
}

/** Each check looks at every line before the next begins. */
export function missingInLines(lines: Row[], checks: Checks = {}, card: Card, numberOf: (line: Row) => unknown) {
  const numbers = numberCells(card).map(({ control }) => control!.name)
  for (const [name, check] of Object.entries(checks)) {
    for (const line of lines) {
      const fault = faultOf(line, name, said(line, name, check, numbers, numberOf(line)))
      if (fault) return fault
    }
  }
  return undefined
}

const numberCells = (card: Card) =>
  cellsOf(card)
    .flat()
    .filter(({ control }) => control?.kind === 'number')

/** Typed where a number belongs, though it is none: the server would take it for 0. */
export function oddNumber(record: Row, card: Card, where = ''): Fault | undefined {
  const odd = numberCells(card).find(({ control }) => !isNumber(record[control!.name]))
  return odd && faultOf(record, odd.control!.name, `${where}${odd.label}不是数字`)
}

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

/** The first fault among the items. */
export function first<T>(items: T[], faultOf: (item: T) => Fault | undefined) {
  for (const item of items) {
    const fault = faultOf(item)
    if (fault) return fault
  }
  return undefined
}

/** What a check finds in a record. `numbers` are the members that must not be 0 either, nor anything but a number. */
function test(record: Row, name: string, check: Check, numbers: string[], number?: unknown): Fault | undefined {
  const isMissing = numbers.includes(name) ? !Number(record[name] ?? 0) : (record[name] ?? '') === ''
  const message = typeof check === 'function' ? check(record, number) : isMissing && check.replace('第n', '第' + number)
  return message ? { message, record, name } : undefined
}

export function missingInHeader(header: Row, checks: Checks = {}): Fault | undefined {
  const quantities = Object.keys(checks).filter(name => name.endsWith('Quantity'))
  return first(Object.entries(checks), ([name, check]) => test(header, name, check, quantities))
}

/** Each check looks at every line before the next begins. */
export function missingInLines(lines: Row[], checks: Checks = {}, card: Card, numberOf: (line: Row) => unknown) {
  const numbers = numberCells(card).map(({ control }) => control!.name)
  return first(Object.entries(checks), ([name, check]) => first(lines, line => test(line, name, check, numbers, numberOf(line))))
}

const numberCells = (card: Card) =>
  cellsOf(card)
    .flat()
    .filter(({ control }) => control?.kind === 'number')

/** Typed where a number belongs, though it is none: the server would take it for 0. */
export function oddNumber(record: Row, card: Card, where = ''): Fault | undefined {
  const odd = numberCells(card).find(({ control }) => !isNumber(record[control!.name]))
  return odd && { message: `${where}${odd.label}不是数字`, record, name: odd.control!.name }
}

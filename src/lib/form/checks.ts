// What must be filled in before a document is saved. The first failure is the only one that is told.
import { cellsOf } from '../card/cells'
import type { Card, Check, Row } from '../document/definition'
import { isNumber } from '../document/figures'

type Checks = Record<string, Check>

/** What a check says of a record. `numbers` are the members that must not be 0 either, nor anything but a number. */
function said(record: Row, name: string, check: Check, numbers: string[], number?: unknown) {
  if (typeof check === 'function') return check(record, number)
  const missing = numbers.includes(name) ? !Number(record[name] ?? 0) : (record[name] ?? '') === ''
  return missing ? check.replace('第n', '第' + number) : undefined
}

export function missingInHeader(header: Row, checks: Checks = {}): string | undefined {
  const quantities = Object.keys(checks).filter(name => name.endsWith('Quantity'))
  for (const [name, check] of Object.entries(checks)) {
    const message = said(header, name, check, quantities)
    if (message) return message
  }
  return undefined
}

/** Each check looks at every line before the next begins. */
export function missingInLines(lines: Row[], checks: Checks = {}, card: Card, numberOf: (line: Row) => unknown) {
  const numbers = numberCells(card).map(({ control }) => control!.name)
  for (const [name, check] of Object.entries(checks)) {
    for (const line of lines) {
      const message = said(line, name, check, numbers, numberOf(line))
      if (message) return message
    }
  }
  return undefined
}

const numberCells = (card: Card) =>
  cellsOf(card)
    .flat()
    .filter(({ control }) => control?.kind === 'number')

/** Typed where a number belongs, though it is none: the server would take it for 0. */
export function oddNumber(record: Row, card: Card, where = ''): string | undefined {
  const odd = numberCells(card).find(({ control }) => !isNumber(record[control!.name]))
  return odd && `${where}${odd.label}不是数字`
}

// Loads the server's short lists of values for the wheels that turn them.
import type { Row } from '../document/definition'
import { lookups } from '../document/lookups'
import { ask } from './request'

/** A loaded list, ready for a wheel. */
export interface Choices {
  /** Missing when the server gave none. */
  rows?: Row[]
  text: (row: Row, rows: Row[]) => string
  code: string
  name: string
  /** Written in place of code and name. */
  writes?: string[]
  /** Said when there is nothing to choose. */
  none?: string
}

const lookupOf = (stem: string) => lookups['get' + stem]!

export async function loadChoices(from: string, header: Row, line: Row, background: boolean): Promise<Choices> {
  const { path = `/admin/get${from}_Help`, stem = from, needs, ofLine = [], rows, text, writes, none } = lookupOf(from)
  const name = stem + 'Name'
  const params = Object.fromEntries([
    ...(needs ? [[needs, header[needs] ?? '']] : []),
    ...ofLine.map(member => [member, line[member] ?? '']),
  ])
  const answer = rows ? { rows } : await ask(path, params, { background })
  return {
    rows: answer?.rows,
    // An answer that got lost says nothing of what there is.
    none: answer && none,
    text: text ?? (row => String(row[name] ?? '')),
    code: stem + 'Code',
    name,
    writes,
  }
}

/** The member of the document that a list depends on, and whether it depends on the line that it is opened for. */
export const neededBy = (from: string) => ({ header: lookupOf(from).needs, line: !!lookupOf(from).ofLine })

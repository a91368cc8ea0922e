// Loads the server's short lists of values for the wheels that turn them.
import { trimmed } from '../document/definition'
import type { Control, Row } from '../document/definition'
import { lookups } from '../document/lookups'
import { askedWith } from '../document/needs'
import { ask, succeeded } from './request'

/** A loaded list, ready for a wheel. */
export interface Choices {
  /** Missing when the server gave none. */
  rows?: Row[]
  text: (row: Row, rows: Row[]) => string
  code: string
  name: string
  /** Said when there is nothing to choose. */
  none?: string
}

export async function loadChoices(control: Control, header: Row, line: Row, background: boolean): Promise<Choices> {
  const { from } = control
  const { path = `/admin/get${from}_Help`, stem = from, rows, text, none, strictly } = lookups['get' + from]!
  const name = stem + 'Name'
  const asked = askedWith(control, header, line)
  if (strictly && !Object.values(asked).some(trimmed)) return { rows: [], text: () => '', code: stem + 'Code', name }
  const answer = rows ? { rows } : await ask(path, asked, { background })
  return {
    rows: answer?.rows,
    // An answer that got lost says nothing of what there is, and a refusal says why.
    none: answer && ((!succeeded(answer) && answer.message) || none),
    text: text ?? (row => String(row[name] ?? '')),
    code: stem + 'Code',
    name,
  }
}

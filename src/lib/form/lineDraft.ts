// The lines of a document that is being made by hand, kept on the phone until it is saved.
import { baseStorage } from '../../platform/store'
import type { Doc, Row } from '../document/definition'

/** `Quotelsshuju` for quotations. */
const keyOf = ({ name, draft = name.slice(2) + 'lsshuju' }: Doc) => draft

export const bclssj = (doc: Doc, lines: Row[]) => baseStorage.setItem(keyOf(doc), undefined, { title: '', rows: lines })

/** What can't be read counts as nothing. */
export function keptLines(doc: Doc): Row[] {
  const rows = baseStorage.getItem(keyOf(doc))?.rows
  return Array.isArray(rows) ? rows.filter(row => row && typeof row === 'object') : []
}
export const forgetLines = (doc: Doc) => baseStorage.removeItem(keyOf(doc))

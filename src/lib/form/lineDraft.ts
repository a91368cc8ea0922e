// The lines of a document that is being made by hand, kept on the phone until it is saved.
import { baseStorage } from '../../platform/store'
import type { Doc, Row } from '../document/definition'
import { isStillSignedIn } from '../service/session'

/** `Quotelsshuju` for quotations. */
const keyOf = ({ name, draft = name.slice(2) + 'lsshuju' }: Doc) => draft

export function bclssj(doc: Doc, lines: Row[]) {
  if (isStillSignedIn()) baseStorage.setItem(keyOf(doc), undefined, { title: '', rows: lines })
}

/** What can't be read counts as nothing. */
export function keptLines(doc: Doc): Row[] {
  const rows = isStillSignedIn() && baseStorage.getItem(keyOf(doc))?.rows
  return Array.isArray(rows) ? rows.filter(row => row && typeof row === 'object') : []
}
export function forgetLines(doc: Doc) {
  if (isStillSignedIn()) baseStorage.removeItem(keyOf(doc))
}

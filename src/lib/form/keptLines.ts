// The lines of a document that is being made by hand, kept on the phone until it is saved.
import { baseStorage } from '../../platform/store'
import type { Doc, Row } from '../document/definition'
import { isStillSignedIn } from '../service/session'

/** `Quotelsshuju` for quotations. */
const storeKeyOf = ({ name, keptAs = name.slice(2) + 'lsshuju' }: Doc) => keptAs

/** Kept lines belong to the browser window that opened their form first, until it is closed: two would save them twice. */
const own = new Set<string>()
function claim(key: string): Promise<void> {
  // Browsers lend locks only to pages that came safely.
  if (!navigator.locks) own.add(key)
  return new Promise(resolve => {
    if (own.has(key)) return resolve()
    void navigator.locks.request(key, { ifAvailable: true }, lock => {
      if (lock) own.add(key)
      resolve()
      return lock && new Promise(() => {})
    })
  })
}

/** Keeps the lines of a new document. */
export function bclssj(doc: Doc, lines: Row[]) {
  const key = storeKeyOf(doc)
  if (own.has(key) && isStillSignedIn()) baseStorage.setItem(key, undefined, { title: '', rows: lines })
}

/** What can't be read counts as nothing. */
export async function keptLines(doc: Doc): Promise<Row[]> {
  const key = storeKeyOf(doc)
  await claim(key)
  const rows = own.has(key) && isStillSignedIn() && baseStorage.getItem(key)?.rows
  return Array.isArray(rows) ? rows.filter(row => row && typeof row === 'object') : []
}
export function forgetLines(doc: Doc) {
  const key = storeKeyOf(doc)
  if (own.has(key) && isStillSignedIn()) baseStorage.removeItem(key)
}

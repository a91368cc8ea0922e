// What there is to choose from may depend on another choice: the lookups and references tell on which.
import type { Control, Row } from './definition'
import { lookups } from './lookups'
import { references } from './references'

const sourceOf = ({ kind, from }: Control) => (kind === 'picker' ? references[from + 'Ref'] : lookups['get' + from]) ?? {}

/** The member of the header, and those of the line that it is chosen for. */
export function neededBy(control: Control): { header?: string; line: string[] } {
  const { needs, ofLine = [] } = sourceOf(control)
  return { header: control.needs ?? needs, line: ofLine }
}

/** What the server is asked with. */
export function askedWith(control: Control, header: Row, line: Row): Row {
  const { needs, ofLine = [] } = sourceOf(control)
  const ofHeader = needs ? [[needs, header[control.needs ?? needs] ?? '']] : []
  return Object.fromEntries([...ofHeader, ...ofLine.map(member => [member, line[member] ?? ''])])
}

/** The members that a choice writes. */
export const writtenBy = ({ name, code = name, also = [] }: Control) => [code, name, ...also]

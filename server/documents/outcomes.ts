// What became of documents: figures that later ones make, and how documents travel with them.
import type { Row } from '../../src/lib/document/definition'
import { sum } from '../../src/lib/document/figures'
import { round } from '../world/chance'
import { headerOf } from './archive'
import type { Document } from './archive'
import type { Kind } from './kinds'
import type { Lineage, Place } from './lineage'
import { said } from './records'

/** Figures with the hours that go with their pieces, where it is known how long `all` take. */
export function withHours(figures: Row, { TaskDuration }: Row, all: number): Row {
  if (!TaskDuration) return figures
  const pieces = Object.entries(figures).filter(([member]) => member.endsWith('Quantity'))
  const hours = pieces.map(([member, part]) => [member.replace('Quantity', 'Duration'), round((TaskDuration * part) / all)])
  return { ...figures, ...Object.fromEntries(hours) }
}

export function createOutcomes(kinds: Map<string, Kind>, lineage: Lineage) {
  /** What nobody has paid back or set off yet of money that was lent. */
  function remainder({ document, record }: Place): number {
    const { type, count } = document.kind
    if (!type.remainder) return Infinity
    return round((record[count.amount] ?? 0) - lineage.moneyTaken(record))
  }

  function of(document: Document, record: Row): Row {
    const { type } = document.kind
    const figures: Row = type.remainder ? { [type.remainder]: remainder({ document, record }) } : {}
    for (const [member, name] of Object.entries(type.followers ?? {})) {
      const follower = kinds.get(name)
      if (!follower) continue
      const taken = lineage.takenBy(record, follower, 'all', member.endsWith('Money') ? 'money' : 'quantity')
      // What was finished long ago says so itself.
      figures[member] = Math.max(taken, record[member] ?? 0)
    }
    return figures
  }

  const lines = (document: Document): Row[] =>
    (document.tables.SubTable ?? []).map(line => ({ ...line, [document.kind.key]: document.id, ...of(document, line) }))

  /** With what became of the whole document. */
  function header(document: Document): Row {
    const { type, tables, taking, count } = document.kind
    const own = lines(document)
    const whole = of(document, document.header)
    // Where the header was taken of something, each line is a step with all of its pieces.
    const steps = taking.includes('MainTable') ? own.length || 1 : 1
    const members = [...Object.keys(type.followers ?? {}), type.remainder ?? ''].filter(member => tables.MainTable.has(member))
    const figures: Row = Object.fromEntries(
      members.map(member => [member, Math.max(whole[member] ?? 0, round(sum(own, member) / steps, 4))]),
    )
    const all = document.header[count.quantity]
    for (const [left, taken] of Object.entries(type.rest ?? {})) figures[left] = round(all - figures[taken], 4)
    return { ...headerOf(document), ...withHours(figures, document.header, all) }
  }

  /** Tables of later documents. */
  function later({ kind, header: record }: Document): Record<string, Row[]> {
    const shown = Object.entries(kind.type.shown ?? {}).map(([table, name]) => {
      const later = kinds.get(name)
      return [table, later ? lineage.madeOf(record, later).map(headerOf) : []]
    })
    return Object.fromEntries(shown)
  }

  return {
    remainder,
    of,
    header,
    /** Everything else of a document, by the tables of the answer. */
    tables: (document: Document): Record<string, Row[]> => ({
      ...document.tables,
      ...later(document),
      SubTable: lines(document),
      FlowApproveTable: document.steps,
    }),
    /** What a list shows of it. What a line doesn't say, the header does. */
    rows(document: Document): Row[] {
      const it = header(document)
      if (!document.kind.type.byLine) return [it]
      return lines(document).map(line => ({ ...it, ...said(line) }))
    },
  }
}

export type Outcomes = ReturnType<typeof createOutcomes>

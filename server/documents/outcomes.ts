// What became of documents: figures that later ones make, and how documents travel with them.
import type { Row } from '../../src/lib/document/definition'
import { sum } from '../../src/lib/document/figures'
import { round } from '../world/chance'
import { headerOf } from './archive'
import type { Document } from './archive'
import type { Place } from './lineage'
import { add, figure, partOf, takenBy, takesOf } from './progress'
import { said } from './records'

/** Figures with the hours that go with their pieces, where it is known how long `all` take. */
export function withHours(figures: Row, { TaskDuration }: Row, all: number): Row {
  if (!TaskDuration) return figures
  const pieces = Object.entries(figures).filter(([member]) => member.endsWith('Quantity'))
  const hours = pieces.map(([member, part]) => [member.replace('Quantity', 'Duration'), round((TaskDuration * part) / all)])
  return { ...figures, ...Object.fromEntries(hours) }
}

export function createOutcomes() {
  /** What nobody has paid back or set off yet of money that was lent. */
  function remainder({ document, record }: Place): number {
    const { type, count } = document.kind
    if (!type.remainder) return Infinity
    const taken = takesOf(document, record).filter(({ direct }) => direct)
    return round((record[count.amount] ?? 0) - add(taken, 'money'))
  }

  function of(document: Document, record: Row): Row {
    const { followers = {}, remainder: left } = document.kind.type
    return {
      ...(left && { [left]: remainder({ document, record }) }),
      ...Object.fromEntries(Object.keys(followers).map(member => [member, figure(document, record, member)])),
    }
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
    const figures: Row = Object.fromEntries(
      Object.keys(whole)
        .filter(member => tables.MainTable.has(member))
        .map(member => [member, whole[member] || round(sum(own, member) / steps, 4)]),
    )
    const all = document.header[count.quantity]
    for (const [left, taken] of Object.entries(type.rest ?? {})) figures[left] = round(all - figures[taken], 4)
    return { ...headerOf(document), ...withHours(figures, document.header, all) }
  }

  /** Tables of later documents, and those of which these tell something. */
  function later(document: Document): Record<string, Row[]> {
    const { shown = {}, parts = {} } = document.kind.type
    const whole = Object.entries(shown).map(([table, name]) => [
      table,
      [...new Set(takenBy(document, document.header, name).map(({ taker }) => taker))].map(headerOf),
    ])
    const told = Object.entries(parts).map(([table, part]) => [
      table,
      (document.tables[table] ?? []).map(record => ({ ...record, ...partOf(document, record, part) })),
    ])
    return Object.fromEntries([...whole, ...told])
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

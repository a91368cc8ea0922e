// How documents travel: with the figures that later ones have made.
import type { Row } from '../../src/lib/document/definition'
import { minus, sum } from '../../src/lib/document/figures'
import { round } from '../world/chance'
import type { Document } from './archive'
import type { Place } from './lineage'
import { add, figure, good, happened, headerOf, moved, partOf, returned, takenBy, takesOf, worth } from './progress'
import { said } from './records'
import { history } from './steps'

/** Figures with the hours that go with their pieces, where it is known how long `all` take. */
export function withHours(figures: Row, { TaskDuration }: Row, all: number): Row {
  if (!TaskDuration) return figures
  const pieces = Object.entries(figures).filter(([member]) => member.endsWith('Quantity'))
  const hours = pieces.map(([member, part]) => [member.replace('Quantity', 'Duration'), round((TaskDuration * part) / all)])
  return { ...figures, ...Object.fromEntries(hours) }
}

/** What is still owed of money that was lent. Nothing else has such a limit. */
export function owed({ document, record }: Place, taken = moved): number {
  const { type, count } = document.kind
  if (!type.remainder) return Infinity
  return round((record[count.amount] ?? 0) - taken(takesOf(document, record).filter(({ direct }) => direct)))
}
/** What of it nobody offers or asks for yet. */
export const unclaimed = (place: Place) => owed(place, takes => add(takes, 'money'))

/** Figures of a record with what is left beside them. */
export function withRest(document: Document, record: Row, figures: Row): Row {
  const { type, count } = document.kind
  const left = Object.entries(type.rest ?? {}).flatMap(([member, taken]) => {
    const all = member.endsWith('Money')
      ? minus(worth(document, record), returned(document, record, 'money'))
      : record[count.quantity]
    // What was invoiced of goods that went back is credited.
    const part = Math.min(figures[taken] ?? 0, all)
    return [
      [taken, part],
      [member, round(all - part, 4)],
    ]
  })
  return { ...figures, ...Object.fromEntries(left) }
}

/** What became of a record. */
export function outcomeOf(document: Document, record: Row): Row {
  const { type, count, forms } = document.kind
  const { followers = {}, remainder: left, closed } = type
  // What was counted when it was made stands until somebody counts anew.
  const counted = happened(takesOf(document, record)).length ? [] : forms.Insert.flatMap(({ lines }) => lines?.sends ?? [])
  const told = Object.keys(followers).filter(member => !counted.includes(member))
  return {
    ...(left && { [left]: owed({ document, record }) }),
    ...(closed && { [closed]: record.IsClosed ? record[count.quantity] - good(document, record) : 0 }),
    ...Object.fromEntries(told.map(member => [member, figure(document, record, member)])),
  }
}

const linesOf = (document: Document): Row[] =>
  (document.tables.SubTable ?? []).map(line => ({
    ...line,
    [document.kind.key]: document.id,
    ...outcomeOf(document, line),
  }))

/** The header with what became of the whole document. */
export function wholeOf(document: Document): Row {
  const { type, tables, taking, count } = document.kind
  const own = linesOf(document)
  // Where the header was taken of something, each line is a step with all of its pieces.
  const steps = taking.includes('MainTable') ? own.length || 1 : 1
  const together = (member: string, value: number | string) =>
    typeof value === 'number' ? round(sum(own, member) / steps, 4) : (own.findLast(line => line[member])?.[member] ?? '')
  const told = Object.entries(outcomeOf(document, document.header)).map(([member, value]) => [
    member,
    value || together(member, value),
  ])
  const all = Object.entries(withRest(document, document.header, Object.fromEntries(told)))
  const figures = Object.fromEntries(all.filter(([member]) => tables.MainTable.has(member)))
  const header = { ...headerOf(document), ...withHours(figures, document.header, document.header[count.quantity]) }
  type.told?.({ header, tables: {} })
  return header
}

/** Everything else of a document, by the tables of the answer. */
export function tablesOf(document: Document): Record<string, Row[]> {
  const { shown = {}, parts = {}, told } = document.kind.type
  const tables: Record<string, Row[]> = { ...document.tables, SubTable: linesOf(document), FlowApproveTable: history(document) }
  for (const [table, name] of Object.entries(shown)) {
    tables[table] = [...new Set(happened(takenBy(document, document.header, name)).map(({ taker }) => taker))].map(headerOf)
  }
  for (const [table, part] of Object.entries(parts)) {
    tables[table] = (tables[table] ?? []).map(record => ({ ...record, ...partOf(document, record, part) }))
  }
  told?.({ header: wholeOf(document), tables })
  return tables
}

/** What a list shows of it. What a line doesn't say, the header does. */
export function rowsOf(document: Document): Row[] {
  const header = wholeOf(document)
  if (!document.kind.type.byLine) return [header]
  return linesOf(document).map(line => ({ ...header, ...said(line) }))
}

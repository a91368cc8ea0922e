// Documents made of other documents: what is open of these, and what the new one takes over.
import type { Row } from '../src/lib/document/definition'
import { sum } from '../src/lib/document/figures'
import { headerOf, phaseOf } from './archive'
import type { Archive, Document } from './archive'
import { round } from './chance'
import type { Demand } from './demand'
import { goodsOf } from './goods'
import type { Kind } from './kinds'
import type { Lineage, Place } from './lineage'
import type { Link } from './links'
import { contact, customers } from './partners'
import { isOutcome } from './records'
import type { Stock } from './stock'
import type { Phase, Writing } from './types/record'

/** How much of a record is open or wanted. */
export interface Open extends Place {
  quantity: number
}

/** What a later document keeps of a record: members that it has too, unless they say what became of this one. */
function lasting(record: Row, members: Iterable<string> = []): Row {
  const kept: Row = {}
  for (const member of members) if (member in record && !isOutcome(member)) kept[member] = record[member]
  return kept
}

/** Who sold it isn't who buys it. */
const nobody = Object.fromEntries(Object.keys(contact(customers[0])).map(member => [member, '']))

/** What of a source is used up: its quantity, its money, or the source itself. */
const measured = ({ by }: Link) => by ?? 'quantity'

export function createSources(
  kinds: Map<string, Kind>,
  links: Map<Kind, Link[]>,
  archive: Archive,
  stock: Stock,
  lineage: Lineage,
  demand: Demand,
) {
  const linksOf = (kind: Kind) => links.get(kind) ?? []

  const placesOf = (link: Link, document: Document): Place[] =>
    (link.whole ? [document.header] : (document.tables[link.table.name] ?? [])).map(record => ({ document, record }))

  function size(link: Link, { document, record }: Place): number {
    if (link.shortage) return demand.shortage(document, record)
    if (link.by === 'once') return 1
    return record[link.by === 'money' ? link.from.count.amount : link.from.count.quantity] ?? 0
  }

  /** What nobody has paid back or set off yet of money that was lent. */
  function remainder({ document, record }: Place): number {
    const { type, count } = document.kind
    if (!type.remainder) return Infinity
    return round((record[count.amount] ?? 0) - lineage.moneyTaken(record))
  }

  /** How much can still be taken of a record. */
  function rest(link: Link, place: Place): number {
    const { kind, back, shortage } = link
    // A notice stands for the goods that will be sent on it, whoever orders what is short takes it from the others.
    const takers = shortage ? demand.answers : [kind, ...linksOf(kind).map(({ from }) => from)]
    const taken = back
      ? lineage.takenBy(place.record, kind, 'all', measured(link))
      : [...new Set(takers)].reduce((sum, taker) => sum + lineage.takenBy(place.record, taker, 'near', measured(link)), 0)
    const owed = remainder(place)
    const own = link.by === 'once' ? Number(owed > 0) - taken : round(Math.min(size(link, place) - taken, owed), 4)
    if (!back) return own
    // What was returned of an order can't be returned of its notice again.
    const before = lineage.ancestors(place).flatMap(source => {
      const other = linksOf(kind).find(({ from, back }) => back && from === source.document.kind)
      return other ? [rest(other, source)] : []
    })
    return Math.min(own, ...before)
  }

  /** What can still be cited, newest first. */
  function open(link: Link, phase: Phase = link.back ? 'done' : 'open'): Open[] {
    const documents = link.from.type.gaps ? demand.gaps(link.from) : archive.of(link.from).filter(it => phaseOf(it) === phase)
    return documents
      .reverse()
      .flatMap(document => placesOf(link, document))
      .map(place => ({ ...place, quantity: rest(link, place) }))
      .filter(({ record, quantity }) => quantity > 0 && !record.IsClosed)
  }

  /** Figures that later documents make. */
  function followers(document: Document, record: Row): Row {
    const { kind } = document
    const figures: Row = {}
    if (kind.type.remainder) figures[kind.type.remainder] = remainder({ document, record })
    for (const [member, name] of Object.entries(kind.type.followers ?? {})) {
      const follower = kinds.get(name)
      if (!follower) continue
      const taken = lineage.takenBy(record, follower, 'all', member.endsWith('Money') ? 'money' : 'quantity')
      // What was finished long ago says so itself.
      figures[member] = Math.max(taken, record[member] ?? 0)
    }
    return figures
  }

  const linesOf = (document: Document): Row[] =>
    (document.tables.SubTable ?? []).map(line => ({ ...line, [document.kind.key]: document.id, ...followers(document, line) }))

  /** The header as it travels, with what became of the whole document. */
  function fullHeader(document: Document): Row {
    const { header, kind } = document
    const figures = [header, ...linesOf(document)].map((record, index) => (index ? record : followers(document, record)))
    const members = Object.keys({ ...kind.type.followers, [kind.type.remainder ?? '']: '' }).filter(member =>
      kind.tables.MainTable.has(member),
    )
    return { ...headerOf(document), ...Object.fromEntries(members.map(member => [member, sum(figures, member)])) }
  }

  /** Everything of a document but its header, as it travels. */
  const tablesOf = (document: Document): Record<string, Row[]> => ({
    ...document.tables,
    SubTable: linesOf(document),
    FlowApproveTable: document.steps,
  })

  /** As its list shows it. */
  function rowsOf(document: Document): Row[] {
    const header = fullHeader(document)
    return document.kind.type.byLine ? linesOf(document).map(line => ({ ...header, ...line })) : [header]
  }

  /** An open record as its screen lists it. */
  function listed(link: Link, place: Open): Row {
    const { document, record, quantity } = place
    const { from } = link
    const item = goodsOf(record.MatInCode)
    const NowQuantity = item ? stock.of(item.MatInCode) : 0
    const { all = '', taken = '', times = '', rest = 'MayReferQuantity' } = link.shows ?? {}
    const figures = {
      MayReferQuantity: quantity,
      RabbetStockQuantity: quantity,
      [all]: size(link, place),
      [taken]: round(size(link, place) - quantity, 4),
      [times]: lineage.takenBy(record, link.kind, 'all', 'once'),
      [rest]: quantity,
    }
    return {
      ...headerOf(document),
      ...record,
      [from.key]: document.id,
      [from.number]: document.header[from.number],
      ...followers(document, record),
      NowQuantity,
      RabbetQuantity: link.shortage || from.type.gaps ? quantity : Math.max(0, quantity - NowQuantity),
      ...(link.by !== 'once' && figures),
    }
  }

  /** Where a new record comes from, and where that came from, under the names by which it remembers them. */
  function origins(link: Link, place: Place): Row {
    const known = [place, ...lineage.ancestors(place)]
    return Object.assign(
      {},
      ...[...linksOf(link.kind).filter(other => other !== link), link].map(({ from, whole, table, main, sub, code }) => {
        const source = known.find(({ document }) => document.kind === from)
        if (!source) return {}
        const line = !whole && { [sub]: source.record[table.key] }
        return { [main]: source.document.id, [code]: source.document.header[from.number], ...line }
      }),
    )
  }

  /** What the new document takes over from one pick. */
  function taken(link: Link, { document, record, quantity }: Open): Row {
    const { kind, from, by, into } = link
    const { count } = kind
    const { MainTable, SubTable = MainTable } = kind.tables
    const members = kind.tables[into] ?? SubTable
    const price = record[from.count.price] ?? 0
    return {
      ...lasting(record, members === MainTable ? [...MainTable, ...SubTable] : members),
      ...(from.type.remainder && { [from.type.remainder]: remainder({ document, record }) }),
      ...(by === 'money' && { [count.amount]: quantity }),
      ...(!by && {
        [count.quantity]: quantity,
        [count.pieces]: round(quantity / (record.UnitBaseRate || 1)),
        [count.price]: price,
        [count.amount]: round(quantity * price),
      }),
      ...origins(link, { document, record }),
    }
  }

  /** A new document, as far as its sources know it. */
  function cite(link: Link, picks: Open[]): Writing {
    const { kind, from, name, title } = link
    const [{ document }] = picks
    const made = picks.map(pick => taken(link, pick))
    const header: Row = {
      ...lasting(document.header, kind.tables.MainTable),
      ...(link.into === 'MainTable' && made[0]),
      ...(kind.type.partner !== from.type.partner && nobody),
      [kind.key]: '',
      [kind.number]: '',
      GenerationTypeNumber: link.number,
      GenerationTypeName: title + '创建',
    }
    const lines = made.map((line, index) => ({ ...line, [kind.lineKey]: index + 1 }))
    const tables: Record<string, Row[]> = {}
    for (const table of Object.keys(kind.tables).filter(table => table !== 'MainTable')) {
      // Who takes a document as a whole takes its other tables, too.
      const others = link.whole && table !== 'SubTable' ? picks.flatMap(({ document }) => document.tables[table] ?? []) : []
      tables[table] = table === link.into || (table === 'SubTable' && link.into === 'MainTable') ? lines : others
    }
    const draft = { header, tables, seed: [kind.name, name, document.id, picks.length].join() }
    kind.type.draft?.(draft)
    return draft
  }

  /** How far a kind is from the beginning: orders come after quotations, notices after orders. */
  const depth = (kind: Kind, ...after: Kind[]): number =>
    after.includes(kind) ? 0 : 1 + Math.max(0, ...linksOf(kind).map(({ from }) => depth(from, kind, ...after)))

  return { linksOf, depth, open, rest, headerOf: fullHeader, rowsOf, tablesOf, listed, cite }
}

export type Sources = ReturnType<typeof createSources>

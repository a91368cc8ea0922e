// Documents made of other documents: what is open of these, and what the new one takes over.
import type { Row } from '../src/lib/document/definition'
import { headerOf, phaseOf, recordsOf } from './archive'
import type { Archive, Document } from './archive'
import { round } from './chance'
import type { Demand } from './demand'
import { goodsOf } from './goods'
import type { Kind } from './kinds'
import type { Lineage, Place } from './lineage'
import type { Link } from './links'
import { isOutcome } from './records'
import type { Stock } from './stock'
import type { Phase, Writing } from './types/record'

/** How much of a record is open or wanted. */
export interface Open extends Place {
  quantity: number
}

function lasting(record: Row): Row {
  const kept: Row = {}
  for (const member of Object.keys(record)) if (!isOutcome(member)) kept[member] = record[member]
  return kept
}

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
    (link.whole ? [document.header] : recordsOf(document)).map(record => ({ document, record }))

  function size(link: Link, { document, record }: Place): number {
    if (link.shortage) return demand.shortage(document, record)
    if (link.by === 'once') return 1
    return record[link.by === 'money' ? link.from.count.amount : link.from.count.quantity] ?? 0
  }

  /** How much can still be taken of a record. */
  function rest(link: Link, place: Place): number {
    const { kind, back, shortage } = link
    // A notice stands for the goods that will be sent on it, whoever orders what is short takes it from the others.
    const takers = shortage ? demand.answering : [kind, ...linksOf(kind).map(({ from }) => from)]
    const taken = back
      ? lineage.takenBy(place.record, kind, 'all', measured(link))
      : [...new Set(takers)].reduce((sum, taker) => sum + lineage.takenBy(place.record, taker, 'near', measured(link)), 0)
    const own = round(size(link, place) - taken, 4)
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
  function followers({ kind }: Document, record: Row): Row {
    const figures: Row = {}
    for (const [member, name] of Object.entries(kind.type.followers ?? {})) {
      const follower = kinds.get(name)
      if (follower) figures[member] = lineage.takenBy(record, follower, 'all', member.endsWith('Money') ? 'money' : 'quantity')
    }
    return figures
  }

  /** The header as it travels, with what became of it where there are no lines. */
  const fullHeader = (document: Document): Row => ({
    ...headerOf(document),
    ...(document.kind.tables.SubTable ? {} : followers(document, document.header)),
  })

  /** Everything of a document but its header, as it travels. */
  const tablesOf = (document: Document): Record<string, Row[]> => ({
    ...document.tables,
    SubTable: (document.tables.SubTable ?? []).map(line => ({
      ...line,
      [document.kind.key]: document.id,
      ...followers(document, line),
    })),
    FlowApproveTable: document.steps,
  })

  /** An open record as its screen lists it. */
  function listed(link: Link, { document, record, quantity }: Open): Row {
    const item = goodsOf(record.MatInCode)
    const NowQuantity = item ? stock.of(item) : 0
    const rests = ['MayReferQuantity', 'RabbetStockQuantity', link.rest ?? []].flat()
    return {
      ...record,
      ...headerOf(document),
      ...followers(document, record),
      NowQuantity,
      RabbetQuantity: link.shortage || link.from.type.gaps ? quantity : Math.max(0, quantity - NowQuantity),
      ...(link.by !== 'once' && Object.fromEntries(rests.map(member => [member, quantity]))),
    }
  }

  /** Where a new record comes from, and where that came from, under the names by which it remembers them. */
  function origins(link: Link, place: Place): Row {
    const known = [place, ...lineage.ancestors(place)]
    return Object.assign(
      {},
      ...[...linksOf(link.kind).filter(other => other !== link), link].map(({ from, whole, main, sub, code }) => {
        const source = known.find(({ document }) => document.kind === from)
        if (!source) return {}
        const line = !whole && from.tables.SubTable && { [sub]: source.record[from.lineKey] }
        return { [main]: source.document.id, [code]: source.document.header[from.number], ...line }
      }),
    )
  }

  /** The header and the tables of a new document, as far as its sources know them. */
  function cite(link: Link, picks: Open[]): Writing {
    const { kind, from } = link
    const { quantity, pieces, price, amount } = kind.count
    const made = picks.map((pick, index): Row => {
      const { record } = pick
      const each = record[from.count.price] ?? 0
      return {
        ...lasting(record),
        ...(link.by === 'money' && { [amount]: pick.quantity }),
        ...(!link.by && {
          [quantity]: pick.quantity,
          [pieces]: round(pick.quantity / (record.UnitBaseRate || 1)),
          [price]: each,
          [amount]: round(pick.quantity * each),
        }),
        ...origins(link, pick),
        ...(kind.tables.SubTable && { [kind.lineKey]: index + 1 }),
      }
    })
    const [{ document }] = picks
    const header: Row = {
      ...lasting(document.header),
      ...(kind.tables.SubTable ? {} : made[0]),
      [kind.key]: '',
      [kind.number]: '',
      GenerationTypeNumber: link.number,
      GenerationTypeName: link.title + '创建',
    }
    // Who sold it isn't who buys it.
    if (kind.type.partner !== from.type.partner)
      for (const member of Object.keys(header)) if (/^Bacc/.test(member)) header[member] = ''
    const tables: Record<string, Row[]> = {}
    for (const name of Object.keys(kind.tables)) {
      if (link.whole && name !== 'SubTable' && name !== 'MainTable')
        tables[name] = picks.flatMap(({ document }) => document.tables[name] ?? [])
    }
    if (kind.tables.SubTable) tables.SubTable = made
    const draft = { header, tables, seed: [kind.name, document.id, picks.length].join() }
    kind.type.draft?.(draft)
    return draft
  }

  /** How far a kind is from the beginning: orders come after quotations, notices after orders. */
  const depth = (kind: Kind, ...after: Kind[]): number =>
    after.includes(kind) ? 0 : 1 + Math.max(0, ...linksOf(kind).map(({ from }) => depth(from, kind, ...after)))

  return { linksOf, depth, open, rest, headerOf: fullHeader, tablesOf, listed, cite }
}

export type Sources = ReturnType<typeof createSources>

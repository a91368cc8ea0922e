// Documents that others are made of: how much of each can still be taken, and how it is listed.
import type { Row } from '../../src/lib/document/definition'
import type { Phase } from '../types/record'
import { round } from '../world/chance'
import { goodsOf } from '../world/goods'
import { headerOf, phaseOf } from './archive'
import type { Archive, Document } from './archive'
import type { Demand } from './demand'
import type { Kind } from './kinds'
import type { Lineage, Place } from './lineage'
import type { Link, Links } from './links'
import { withHours } from './outcomes'
import type { Outcomes } from './outcomes'
import { said } from './records'
import type { Stock } from './stock'

/** How much of a record is open or wanted. */
export interface Open extends Place {
  quantity: number
}

export function createSources(
  links: Links,
  archive: Archive,
  stock: Stock,
  lineage: Lineage,
  outcomes: Outcomes,
  demand: Demand,
) {
  const placesOf = (link: Link, document: Document): Place[] =>
    (link.whole ? [document.header] : (document.tables[link.table.name] ?? [])).map(record => ({ document, record }))

  function size(link: Link, { document, record }: Place): number {
    if (link.shortage) return demand.shortage(document, record)
    if (link.by === 'once') return 1
    return record[link.by === 'money' ? link.from.count.amount : link.from.count.quantity] ?? 0
  }

  /**
   * Who takes from a record what such a document could take. A notice stands for the goods that will be sent on it, what was
   * ordered at once needs no plan any more, and whoever orders what is short takes it from the others.
   */
  function takersFrom({ kind, from, by, shortage }: Link): Set<Kind> {
    if (shortage) return new Set(demand.answers)
    const before = links.of(kind).map(link => link.from)
    const others = links.all.filter(link => link.from === from && link.by === by && !link.back && !link.shortage)
    const after = others.map(link => link.kind).filter(later => links.of(later).some(link => link.from === kind))
    return new Set([kind, ...before, ...after])
  }
  const takers = new Map(links.all.map(link => [link, [...takersFrom(link)]]))

  /** How much can still be taken of a record. */
  function rest(link: Link, place: Place): number {
    const { kind, back, by = 'quantity' } = link
    const taken = back
      ? lineage.takenBy(place.record, kind, 'all', by)
      : takers.get(link)!.reduce((sum, taker) => sum + lineage.takenBy(place.record, taker, 'near', by), 0)
    const owed = outcomes.remainder(place)
    const own = by === 'once' ? Number(owed > 0) - taken : round(Math.min(size(link, place) - taken, owed), 4)
    if (!back) return own
    // What was returned of an order can't be returned of its notice again.
    const before = lineage.ancestors(place).flatMap(source => {
      const other = links.of(kind).find(({ from, back }) => back && from === source.document.kind)
      return other ? [rest(other, source)] : []
    })
    return Math.min(own, ...before)
  }

  /** Documents that something may be left of, the oldest first. */
  const documents = ({ from, back }: Link, phase: Phase = back ? 'done' : 'open') =>
    from.type.gaps ? demand.gaps(from) : archive.of(from).filter(document => phaseOf(document) === phase)

  const openOf = (link: Link, document: Document): Open[] =>
    placesOf(link, document)
      .map(place => ({ ...place, quantity: rest(link, place) }))
      .filter(({ record, quantity }) => quantity > 0 && !record.IsClosed)
      .filter(({ record }) => !(link.shortage || link.from.type.gaps) || demand.concerns(link.kind, record))

  return {
    rest,
    documents,
    openOf,

    /** What can still be taken, newest first. */
    open: (link: Link): Open[] =>
      documents(link)
        .reverse()
        .flatMap(document => openOf(link, document)),

    /** An open record as its screen lists it. */
    listed(link: Link, place: Open): Row {
      const { document, record, quantity } = place
      const { from, kind, by, shortage, shows } = link
      const item = goodsOf(record.MatInCode)
      const NowQuantity = item ? stock.of(item.MatInCode) : 0
      const { all = '', taken = '', times = '', rest = 'MayReferQuantity' } = shows ?? {}
      const figures = {
        MayReferQuantity: quantity,
        RabbetStockQuantity: quantity,
        [all]: size(link, place),
        [taken]: round(size(link, place) - quantity, 4),
        [times]: lineage.takenBy(record, kind, 'all', 'once'),
        [rest]: quantity,
      }
      return {
        ...headerOf(document),
        ...said(record),
        [from.key]: document.id,
        [from.number]: document.header[from.number],
        ...outcomes.of(document, record),
        NowQuantity,
        RabbetQuantity: shortage || from.type.gaps ? quantity : Math.max(0, quantity - NowQuantity),
        ...(by !== 'once' && withHours(figures, record, size(link, place))),
      }
    },
  }
}

export type Sources = ReturnType<typeof createSources>

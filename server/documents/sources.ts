// Documents that others are made of: how much of each can still be taken, and how it is listed.
import type { Row } from '../../src/lib/document/definition'
import { round } from '../world/chance'
import { goodsOf } from '../world/goods'
import { headerOf } from './archive'
import type { Archive, Document } from './archive'
import type { Demand } from './demand'
import type { Lineage, Place } from './lineage'
import type { Link, Links } from './links'
import { withHours } from './outcomes'
import type { Outcomes } from './outcomes'
import { add, good, isBinding, phaseOf, takenBy, takesOf } from './progress'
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

  /** How much there is to take, whoever did so. */
  function size({ after, by, from, looks, shortage }: Link, { document, record }: Place): number {
    if (shortage) return demand.shortage(document, record, shortage)
    if (by === 'once') return 1
    if (by === 'money') return record[from.count.amount] ?? 0
    if (after) return add(takenBy(document, record, after).filter(({ taker }) => isBinding(taker)))
    return looks ? (record[from.count.quantity] ?? 0) : good(document, record)
  }

  /** How much can still be taken of a record. */
  function rest(link: Link, place: Place): number {
    const { kind, back, by, way } = link
    const takes = takesOf(place.document, place.record)
    const taken = add(
      takes.filter(take => (back ? take.link.back : take.direct && take.link.way === way)),
      by,
    )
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

  /** Documents that something may be left of, the oldest first. What was finished can still come back. */
  const documents = ({ from, back }: Link) =>
    from.type.gaps
      ? demand.gaps(from)
      : archive.of(from).filter(document => ['open', ...(back ? ['done'] : [])].includes(phaseOf(document)))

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
        [times]: add(takenBy(document, record, kind.name), 'once'),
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

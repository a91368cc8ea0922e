// Documents that others are made of: how much of each can still be taken, and how it is listed.
import type { Row } from '../../src/lib/document/definition'
import { round } from '../world/chance'
import { goodsOf } from '../world/goods'
import { headerOf, recordsOf } from './archive'
import type { Archive, Document } from './archive'
import type { Demand } from './demand'
import type { Lineage, Place } from './lineage'
import type { Link, Links } from './links'
import { outcomeOf, remainder, withHours } from './outcomes'
import { add, good, isBinding, phaseOf, takenBy, takesOf } from './progress'
import { blank } from './records'
import type { Stock } from './stock'

/** How much of a record is open or wanted. */
export interface Open extends Place {
  quantity: number
}

export function createSources(links: Links, archive: Archive, stock: Stock, lineage: Lineage, demand: Demand) {
  const placesOf = (link: Link, document: Document): Place[] =>
    (link.whole ? [document.header] : (document.tables[link.table.name] ?? [])).map(record => ({ document, record }))

  /** How much there is to take, whoever did so. */
  function size({ after, back, by, from, shortage }: Link, { document, record }: Place): number {
    if (shortage) return demand.shortage(document, record, shortage)
    if (by === 'once') return 1
    if (after) return add(takenBy(document, record, after).filter(({ taker }) => isBinding(taker)))
    const whole = by === 'money' ? (record[from.count.amount] ?? 0) : good(document, record)
    // What came in and went back is neither issued nor paid for.
    const returns = from.type.stock && !back ? takesOf(document, record).filter(({ link }) => link.back) : []
    return round(whole - add(returns, by), 4)
  }

  /** How much can still be taken of a record. */
  function rest(link: Link, place: Place): number {
    const { kind, back, by, way } = link
    const { document, record } = place
    const owed = remainder(place)
    // Who bought goods with money of his own gets it back, and not the supplier.
    if (by && owed === Infinity && document.takes.some(take => take.direct && take.link.by && take.link.way !== way)) return 0
    // What was returned or paid of a notice or a receipt was so of its order, too.
    const isShared = back || by === 'money'
    const takes = takesOf(document, record).filter(take => take.link.way === way && (isShared || take.direct))
    const taken = add(takes, by)
    const own = by === 'once' ? Number(owed > 0) - taken : round(Math.min(size(link, place) - taken, owed), 4)
    if (!isShared) return own
    const before = lineage.ancestors(place).flatMap(source => {
      const other = links.of(kind).find(({ from, way }) => from === source.document.kind && way === link.way)
      const isTaken = takesOf(source.document, source.record).some(take => take.direct && take.link.way === way)
      return other && isTaken ? [rest(other, source)] : []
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

    /** Whether others took what was there to take by this document alone: what it brought, sent or found good. */
    isNeeded(document: Document): boolean {
      const places = recordsOf(document).flatMap(record => lineage.ancestors({ document, record }))
      const given = ({ document: source, record }: Place) =>
        add(takesOf(source, record).filter(({ taker }) => taker === document))
      return links.all
        .filter(({ after }) => after === document.kind.name)
        .some(link => places.some(place => place.document.kind === link.from && rest(link, place) < given(place)))
    },

    /** What can still be taken, newest first. */
    open: (link: Link): Open[] =>
      documents(link)
        .reverse()
        .flatMap(document => openOf(link, document)),

    /** What of an open record its screen lists. */
    listed(link: Link, place: Open, members: Iterable<string>): Row {
      const { document, record, quantity } = place
      const { from, kind, by, shortage, shows } = link
      const item = goodsOf(record.MatInCode)
      const NowQuantity = item ? stock.of(item.MatInCode) : 0
      const { all = '', taken = '', times = '', rest = 'MayReferQuantity' } = shows ?? {}
      const whole = size(link, place)
      const figures = {
        MayReferQuantity: quantity,
        RabbetStockQuantity: quantity,
        [all]: whole,
        [taken]: round(whole - quantity, 4),
        [times]: add(takenBy(document, record, kind.name), 'once'),
        [rest]: quantity,
      }
      const told: Row = {
        [from.key]: document.id,
        [from.number]: document.header[from.number],
        ...outcomeOf(document, record),
        NowQuantity,
        RabbetQuantity: shortage || from.type.gaps ? quantity : Math.max(0, quantity - NowQuantity),
        ...(by !== 'once' && withHours(figures, record, whole)),
      }
      // What the record doesn't say, the header does.
      const header = headerOf(document)
      // Who laid the money out is who bought the goods, not who keeps them.
      if (kind.type.whose && header.CountermanCode) {
        Object.assign(told, { PersonCode: header.CountermanCode, PersonName: header.CountermanName })
      }
      const value = (member: string) => told[member] ?? ((record[member] ?? '') === '' ? header : record)[member]
      return blank(Object.fromEntries([...members].map(member => [member, value(member)])), members)
    },
  }
}

export type Sources = ReturnType<typeof createSources>

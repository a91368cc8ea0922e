// Documents that others are made of: how much of each can still be taken, and how it is listed.
import type { Row } from '../../src/lib/document/definition'
import { Refusal } from '../wire'
import { round } from '../world/chance'
import { goodsOf } from '../world/goods'
import { recordsOf } from './archive'
import type { Archive, Document, Take } from './archive'
import type { Demand } from './demand'
import type { Lineage, Place } from './lineage'
import type { Link } from './kinds'
import type { Links } from './links'
import { outcomeOf, unclaimed, withHours, withRest } from './outcomes'
import { add, good, happened, headerOf, isBinding, isReady, phaseOf, returned, takenBy, takesOf, worth } from './progress'
import { blank, said } from './records'
import { state } from './steps'
import type { Stock } from './stock'

/** Nothing is made any more of what was recalled, refused, closed, changed or deleted since it was offered, however much is left. */
export function refuseLost({ from, whole, back, by, table }: Link, { document, record }: Place, made: Row = {}) {
  const closed = phaseOf(document) === 'closed' ? '已关闭' : record.IsClosed && `第${record[table.key]}条已关闭`
  const isOther = record === document.header || (made.MatInCode && record.MatInCode && made.MatInCode !== record.MatInCode)
  const fate =
    (!document.tab && '已删除') ||
    (phaseOf(document) === 'waiting' && from.tabs[document.tab - 1]) ||
    (!isBinding(document) && (state(document) === 4 ? '未通过审批' : '已撤回')) ||
    // What was delivered of it all the same still comes back and is paid for.
    (!back && by !== 'money' && closed) ||
    (!whole && isOther && '已修改')
  if (fate) throw new Refusal(from.doc.title + document.header[from.number] + fate)
}

/** How much of a record is open or wanted. */
export interface Open extends Place {
  quantity: number
}

export function createSources(links: Links, archive: Archive, stock: Stock, lineage: Lineage, demand: Demand) {
  const placesOf = (link: Link, document: Document): Place[] =>
    (link.whole ? [document.header] : (document.tables[link.table.name] ?? [])).map(record => ({ document, record }))

  /** Who bought goods with money of his own gets it back, and not the supplier. */
  const isPaidOtherwise = ({ takes }: Document, way: string) =>
    takes.some(({ direct, link }) => direct && link.by && link.way !== way)

  /** How much there is to take, whoever did so. */
  function size({ after, back, by, from, shortage }: Link, { document, record }: Place): number {
    if (shortage) return demand.shortage(document, record, shortage)
    if (by === 'once') return Number(!isReady(from, record))
    if (after && !isReady(from, record)) return add(happened(takenBy(document, record, after)))
    if (by !== 'money' && (back || !from.type.stock)) return good(document, record)
    // What came in and went back is neither issued nor paid for.
    const whole = by === 'money' ? worth(document, record) : good(document, record)
    return round(whole - returned(document, record, by), 4)
  }

  /** What was returned or paid of a notice or a receipt was so of its order, too. */
  const isShared = ({ back, by }: Link) => back || by === 'money'

  /** What others took of a record in this way. Of an order, that is also a receipt that was paid otherwise. */
  const takenOf = (link: Link, { document, record }: Place): Take[] =>
    takesOf(document, record).filter(({ link: { way }, direct, taker }) =>
      way === link.way
        ? isShared(link) || direct
        : link.by === 'money' && taker.kind.type.stock && isPaidOtherwise(taker, link.way),
    )

  /** How much can still be taken of a record. */
  function rest(link: Link, place: Place): number {
    const { kind, by, way } = link
    const free = unclaimed(place)
    if (by && free === Infinity && isPaidOtherwise(place.document, way)) return 0
    const taken = add(takenOf(link, place), by)
    const own = round(Math.min(size(link, place) - taken, by === 'once' ? Number(free > 0) : free), 4)
    if (!isShared(link)) return own
    const before = lineage.ancestors(place).flatMap(source => {
      const other = links.of(kind).find(({ from, way }) => from === source.document.kind && way === link.way)
      const isTaken = takesOf(source.document, source.record).some(take => take.direct && take.link.way === way)
      return other && isTaken ? [rest(other, source)] : []
    })
    return Math.min(own, ...before)
  }

  /** Documents that something may be left of, the oldest first. What was delivered can still come back, or be paid for. */
  const documents = ({ from, back, by }: Link) =>
    from.type.gaps
      ? demand.gaps(from)
      : archive.of(from).filter(document => (back || by === 'money' ? isBinding(document) : phaseOf(document) === 'open'))

  const openOf = (link: Link, document: Document): Open[] =>
    placesOf(link, document)
      .map(place => ({ ...place, quantity: rest(link, place) }))
      .filter(({ quantity }) => quantity > 0)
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
        [times]: add(takenOf(link, place), 'once'),
        [rest]: quantity,
      }
      const told: Row = {
        [from.key]: document.id,
        [from.number]: document.header[from.number],
        ...withRest(document, record, outcomeOf(document, record)),
        NowQuantity,
        RabbetQuantity: shortage || from.type.gaps ? quantity : Math.max(0, quantity - NowQuantity),
        ...(by !== 'once' && withHours(figures, record, whole)),
      }
      const header = headerOf(document)
      // Who laid the money out is who bought the goods, not who keeps them.
      if (kind.type.whose && header.CountermanCode) {
        Object.assign(told, { PersonCode: header.CountermanCode, PersonName: header.CountermanName })
      }
      // What the record doesn't say, the header does, or else the numbers of what came before.
      const before = lineage.ancestors(place).reverse()
      const numbers = before.map(({ document: { kind, header } }) => [kind.number, header[kind.number]])
      const known: Row = { ...Object.fromEntries(numbers), ...said(header), ...said(record), ...told }
      return blank(Object.fromEntries([...members].map(member => [member, known[member]])), members)
    },
  }
}

export type Sources = ReturnType<typeof createSources>

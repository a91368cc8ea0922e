// New documents, as far as their sources know them.
import type { Row } from '../../src/lib/document/definition'
import type { Writing } from '../types/record'
import { round } from '../world/chance'
import { contact, contactOf, customers } from '../world/partners'
import { operationTypes } from '../world/references'
import type { Document } from './archive'
import type { Kind, Link } from './kinds'
import type { Lineage, Place } from './lineage'
import type { Links } from './links'
import { owed, unclaimed } from './outcomes'
import { isOutcome, said } from './records'
import type { Open } from './sources'
import type { Stock } from './stock'

/** What a later document keeps of a record: members that it has too, unless they say what became of this one. */
function lasting(record: Row, members: Iterable<string>): Row {
  const kept: Row = {}
  for (const member of members) if (member in record && !isOutcome(member)) kept[member] = record[member]
  return kept
}

/** Whose wish and which project a line is for, unless it says so itself. */
const askedBy = ({ header: { DeptCode, DeptName, PersonCode, PersonName, ProjectCode, ProjectName } }: Document) => ({
  ...{ ApplyDeptCode: DeptCode, ApplyDeptName: DeptName, ApplyPersonCode: PersonCode, ApplyPersonName: PersonName },
  ...{ ProjectCode, ProjectName },
})

/** Who sold it isn't who buys it. */
const nobody = Object.fromEntries(Object.keys(contact(customers[0])).map(member => [member, '']))

/** Whether a source that names somebody names the other side of the new document. */
export const isOfPartner = ({ type }: Kind, from: Kind) => [undefined, type.partner].includes(from.type.partner)

/** What the header of a new document has from that of its source. */
export function handedOn({ kind, from }: Link, { header }: Document): Row {
  const { MainTable } = kind.tables
  const isDealt = kind.type.partner === 'whoever' || isOfPartner(kind, from)
  // Who sells calls the place that the goods go to one thing, the warehouse another.
  const ArriveAddress = from.tables.MainTable.has('DeliveryAddress') && header.DeliveryAddress
  return {
    ...(isDealt && lasting(contactOf(header.BaccCode), MainTable)),
    ...lasting({ ...header, ...(ArriveAddress && { ArriveAddress }) }, MainTable),
    ...(!isDealt && nobody),
  }
}

/** What money is for: the goods of a bill, or what is still owed of a loan. */
export function paidFor({ type, count }: Kind, place: Place): Row {
  const { MatInCode, [count.quantity]: Quantity, [count.price]: InTaxPrice, [count.amount]: InTaxMoney } = place.record
  return {
    ...(type.remainder && { [type.remainder]: owed(place) }),
    ...(MatInCode && { MatInCode, Quantity, InTaxPrice, InTaxMoney }),
  }
}

/** Makes a document of what was ticked. */
export type Cite = (link: Link, picks: Open[]) => Writing

export function createCiting(links: Links, lineage: Lineage, stock: Stock): Cite {
  /** Where a record comes from, and where that came from, under the names by which the new one remembers them. */
  function origins(link: Link, place: Place): Row {
    const known = [place, ...lineage.ancestors(place)]
    // Some call their sources the same: the one that is taken has the last word.
    const all = [...links.of(link.kind).filter(other => other !== link), link]
    const named = all.map(({ from, whole, table, main, sub, code }) => {
      const source = known.find(({ document }) => document.kind === from)
      // What the source calls the same is something else: a customer's contract isn't the supplier's.
      if (!source) return { [main]: '', [sub]: '' }
      const line = !whole && { [sub]: source.record[table.key] }
      return { [main]: source.document.id, [code]: source.document.header[from.number], ...line }
    })
    return Object.assign({}, ...named)
  }

  function taken(link: Link, { document, record, quantity }: Open): Row {
    const { kind, from, by, into } = link
    const { count } = kind
    const { MainTable, SubTable = MainTable } = kind.tables
    // The form shows by the line what will stand in the header.
    const members = new Set(into === 'MainTable' ? [...MainTable, ...SubTable] : kind.tables[into])
    // A place is known by its warehouse.
    if (members.has('LocationCode')) members.add('WareHouseCode')
    const price = record[from.count.price] ?? 0
    // Who sells calls the day one thing, who asks for the goods another.
    const day = record.RequireDate || record.DeliveryDate
    return {
      ...lasting({ ...askedBy(document), ...record, RequireDate: day, DeliveryDate: day }, members),
      // What is taken once is taken with all its money, but for what of a loan is on its way back.
      ...(by === 'once' && from.count.amount in record && { [count.amount]: record[from.count.amount] }),
      ...(by === 'once' && from.type.remainder && { [from.type.remainder]: unclaimed({ document, record }) }),
      ...(by === 'money' && { ...paidFor(from, { document, record }), [count.amount]: quantity }),
      ...(!by && {
        [count.quantity]: quantity,
        [count.pieces]: round(quantity / (record.UnitBaseRate || 1)),
        [count.price]: price,
        [count.amount]: round(quantity * price),
      }),
      ...origins(link, { document, record }),
    }
  }

  return (link, picks) => {
    const { kind, from, into, whole, name, title, number } = link
    const [{ document, record }] = picks
    const { MainTable } = kind.tables
    const numbers = new Set(picks.map(pick => pick.document.header[from.number]))
    const lines = picks.map((pick, index): Row => ({ ...taken(link, pick), [kind.lineKey]: index + 1 }))
    const header: Row = {
      ...handedOn(link, document),
      // What such a voucher is mostly for, whatever its source was for.
      ...operationTypes[kind.name.slice(2)]?.[0],
      ...(whole && lasting(origins(link, { document, record }), MainTable)),
      ...(into === 'MainTable' && said(lines[0])),
      [kind.key]: '',
      [kind.number]: '',
      ...(MainTable.has('ReferBillCode') && { ReferBillCode: [...numbers].join() }),
      GenerationTypeNumber: number,
      GenerationTypeName: title + '创建',
    }
    const tables: Record<string, Row[]> = {}
    for (const table of Object.keys(kind.tables).filter(table => table !== 'MainTable')) {
      // Who takes a document as a whole takes its tables, too.
      const others = whole ? picks.flatMap(pick => pick.document.tables[table] ?? []) : []
      const isTaken = table === into || (table === 'SubTable' && into === 'MainTable' && !others.length)
      tables[table] = isTaken ? lines : others
    }
    const draft = { header, tables, seed: [kind.name, name, document.id, picks.length].join() }
    kind.type.draft?.(draft, record)
    // Lines that name a warehouse name the one that has most of their goods.
    if (kind.tables.SubTable?.has('WareHouseCode') && !MainTable.has('WareHouseCode')) {
      for (const line of tables.SubTable) if (!line.WareHouseCode) Object.assign(line, stock.home(line.MatInCode))
    }
    return draft
  }
}

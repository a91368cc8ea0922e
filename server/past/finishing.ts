// Everything that the app's screens show of an older document, and that nobody wrote.
import type { Row } from '../../src/lib/document/definition'
import { sum } from '../../src/lib/document/figures'
import { total } from '../documents/archive'
import type { Document } from '../documents/archive'
import type { Kind } from '../documents/kinds'
import { complete, invent, isOutcome } from '../documents/records'
import { batch } from '../documents/stock'
import type { Stock } from '../documents/stock'
import type { Phase } from '../types/record'
import { oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { locations } from '../world/goods'
import { nameCodes } from '../world/references'
import { hasGoods } from './handmade'

/** Beside purchase orders, orders are called sales orders; who applies or pays is who writes the document. */
const another = /^(Sell(?=Order)|(Duty|Apply)(?=Dept|Person|Project))/
const againOf = (members: Set<string>) =>
  [...members].filter(member => another.test(member)).map(member => [member, member.replace(another, '')])

/** Batch and place of goods that came in, or that somebody asks for. */
function store(record: Row, members: Set<string>, { header, kind }: Document, stock: Stock, seed: string) {
  if (!record.MatInCode || !['WareHouseCode', 'ProductNumber', 'LocationCode'].some(member => members.has(member))) return
  const [lot] = stock.find({ MatInCode: record.MatInCode })
  // Where lines name the warehouse, it is one that has the goods.
  if (members.has('WareHouseCode') && !header.WareHouseCode && lot) Object.assign(record, { ...lot, NowQuantity: undefined })
  if (members.has('ProductNumber') && !record.ProductNumber) {
    const { ProductNumber, ProductDate, InvalidityDate } = lot ?? batch(5, record)
    Object.assign(record, { ProductNumber, ProductDate, InvalidityDate })
  }
  const warehouse = header[kind.type.stock ? Object.values(kind.type.stock)[0] : 'WareHouseCode']
  const places = members.has('LocationCode') ? locations.filter(place => place.WareHouseCode === warehouse) : []
  if (places.length) record.LocationCode ||= oneOf(places, seed, record.MatInCode).LocationCode
}

/** Of what is finished, all was delivered; of everything else, as far as no later document tells, nothing was. */
function become(record: Row, members: string[], { count }: Kind, done: boolean, lines = [record]) {
  for (const member of members) {
    const all = sum(lines, member.endsWith('Money') ? count.amount : count.quantity)
    // What is still to be done is said by the same figures.
    if (/^ENo.*(Quantity|Money)$/.test(member)) record[member] = done ? 0 : all
    // What still waits for its payment has brought a deposit.
    else if (member === 'EEarningInceptMoney') record[member] = done ? round(all * 0.3) : 0
    else if (/(Quantity|Money)$/.test(member))
      record[member] = done && !/Close|Contract|Scrap|Reject|Return/.test(member) ? all : 0
    else if (!done) record[member] = /Duration$/.test(member) ? 0 : ''
    // What has happened was as planned, and not after today.
    else if (/Date$/.test(member)) record[member] = [record[member.slice(1)] || record[member], day()].sort()[0]
  }
}

/** Adds what the definitions ask for and nobody wrote. */
export function finish(document: Document, stock: Stock, phase: Phase, seed: string) {
  const { kind, header, tables } = document
  const { MainTable, ...others } = kind.tables
  const date: string = header.BillDate
  // What nobody can bring any further has come as far as its last tab says.
  const done = phase === 'done' || (phase === 'open' && document.tab === kind.phases.length)
  // Nobody promises goods or money for a day that has passed.
  for (const record of [header, ...(tables.SubTable ?? [])]) {
    for (const member of ['DeliveryDate', 'RequireDate', 'PayingDate']) if (record[member] < date) delete record[member]
  }

  for (const [member, first] of againOf(MainTable)) header[member] ??= header[first]
  // What stands below is added up in the end.
  for (const member of MainTable) {
    if (member.endsWith('Money') && Object.values(others).some(members => members.has(member))) header[member] ??= 0
  }
  // People remark on goods.
  if (!hasGoods(others.SubTable)) header.Remark ??= ''
  // Goods are kept with their like.
  const [{ MatInCode } = {} as Row] = tables.SubTable ?? []
  if (MatInCode && MainTable.has('WareHouseCode')) header.WareHouseCode ??= stock.home(MatInCode).WareHouseCode
  nameCodes(invent(complete(header), MainTable, date, seed))
  kind.type.past?.({ header, tables, seed }, phase)
  for (const [table, members] of Object.entries(others)) {
    tables[table] ??= [{}, {}, {}]
    const again = againOf(members)
    const shared = [...members].filter(
      member => !/(Quantity|Money|Price|Rate|Duration|Remark|RemarkSub)$/.test(member) && !isOutcome(member),
    )
    const outcomes = [...members].filter(isOutcome)
    tables[table].forEach((record, index) => {
      if (table === 'SubTable') record[kind.lineKey] = index + 1
      else if (members.has(kind.lineKey)) record[kind.lineKey] ??= index + 1
      complete(record)
      for (const [member, first] of again) record[member] ??= record[first] ?? header[first]
      store(record, members, document, stock, seed)
      // Projects, contracts, dates and the like are the document's.
      for (const member of shared) record[member] ??= header[member]
      if (!hasGoods(members)) record.RemarkSub ??= ''
      nameCodes(invent(record, members, date, seed, table, index))
      if (header.BillingTypeName === '无需发票') record.TaxRate = 0
      delete record[kind.key]
      become(record, outcomes, kind, done)
    })
  }
  total(document)
  // Where the header was taken of something, it has the quantity, and the lines are steps.
  const counted = kind.taking.includes('MainTable') ? [header] : tables.SubTable
  become(header, [...MainTable].filter(isOutcome), kind, done, counted)
}

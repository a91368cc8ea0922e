// What people write without a source: goods of their choice, from and to whom they like.
import { handmade } from '../../src/lib/document/definition'
import type { Row } from '../../src/lib/document/definition'
import type { Kind } from '../documents/kinds'
import type { Stock } from '../documents/stock'
import type { Content } from '../types/record'
import { between, chance, oneOf } from '../world/chance'
import { goodsOf, rangeOf, usualQuantity, warehouses } from '../world/goods'
import { goodsLine, goodsLines } from '../world/goodsLines'
import { contact, customers, suppliers } from '../world/partners'

/** Who could be dealt with. Lines that were already written name goods that a supplier must have. */
export function partnersOf({ type }: Kind, lines: Row[] = []) {
  if (type.partner === 'customer' || type.partner === 'whoever') return customers
  const sorts = new Set(lines.flatMap(({ MatInCode }) => goodsOf(MatInCode)?.MaterialSortCode ?? []))
  if (sorts.size === 1) return suppliers.filter((_, index) => index === Number([...sorts][0]) - 1)
  // The last few have everything, as has whoever is asked for goods without being named.
  return sorts.size || !type.partner ? suppliers.slice(-4) : suppliers
}
export const hasGoods = (members: Set<string> = new Set()) => members.has('MatInCode') || members.has('MaterialName')

export function byHand(kind: Kind, seed: string): Content {
  const { SubTable, MainTable } = kind.tables
  const { partner, makes } = kind.type
  const other = oneOf(partnersOf(kind), seed, 'partner')
  const BaccCode = makes ? '' : other.BaccCode
  const header: Row = { ...handmade }
  // The prices are those of whom it names.
  if (partner && !makes) Object.assign(header, contact(other))
  if (MainTable.has('MatInCode') || (!SubTable && hasGoods(MainTable))) {
    const item = oneOf(rangeOf(BaccCode), seed)
    Object.assign(header, { MatInCode: item.MatInCode, [kind.count.quantity]: usualQuantity(item, seed) })
  }
  const count = SubTable ? between(1, 5, seed, 'lines') : 0
  const lines = hasGoods(SubTable) ? goodsLines(kind.count, BaccCode, count, seed) : Array.from({ length: count }, () => ({}))
  return { header, tables: SubTable ? { SubTable: lines } : {} }
}

/** What leaves a warehouse, or shall do so, lies there: lines of goods that don't are left out. */
export function fromStock(kind: Kind, { header, tables }: Content, stock: Stock, seed: string): Content {
  const { type, count } = kind
  const warehouse = type.stock && 'out' in type.stock ? type.stock.out : type.asks
  if (!warehouse) return { header, tables }
  const pack = (line: Row, WareHouseCode: string) => {
    const [lot] = stock.find({ MatInCode: line.MatInCode, WareHouseCode })
    const item = lot && goodsOf(lot.MatInCode)!
    if (!item) return []
    const { NowQuantity, ...place } = lot
    const quantity = Math.min(line[count.quantity], Math.max(1, Math.floor(NowQuantity / 10)))
    return [{ ...line, ...goodsLine(item, count, header.BaccCode, quantity), ...place }]
  }
  const packed = warehouses.map(({ WareHouseCode }) => ({
    WareHouseCode,
    lines: tables.SubTable.flatMap(line => pack(line, WareHouseCode)),
  }))
  const best = packed.sort((one, other) => other.lines.length - one.lines.length)[0]
  const other = () => {
    const { WareHouseCode } = oneOf(warehouses.slice(0, 3), seed)
    const lots = stock.find({ WareHouseCode }).filter((_, index) => chance(seed, index) < 0.1)
    return {
      WareHouseCode,
      lines: lots.slice(0, 4).flatMap(({ MatInCode }) => pack({ MatInCode, [count.quantity]: 10 }, WareHouseCode)),
    }
  }
  const { WareHouseCode, lines } = best.lines.length ? best : other()
  return { header: { ...header, [warehouse]: WareHouseCode }, tables: { ...tables, SubTable: lines } }
}

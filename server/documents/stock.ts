// What lies where: one ledger by goods, warehouse, place and batch. Vouchers move it when they are submitted.
import { trimmed } from '../../src/lib/document/definition'
import type { Row } from '../../src/lib/document/definition'
import { sum } from '../../src/lib/document/figures'
import { Refusal } from '../wire'
import { between, chance, oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { goods, isMade, locations, partsOf, products, usualQuantity, warehouses } from '../world/goods'
import { nameCodes } from '../world/references'
import type { Document } from './archive'

interface Lot {
  MatInCode: string
  WareHouseCode: string
  LocationCode: string
  /** The batch, where the goods have any. */
  ProductNumber: string
  ProductDate: string
  InvalidityDate: string
  NowQuantity: number
}

/** What was made so many days ago, and keeps for a year, where goods are kept in batches. */
export const batch = (age: number, { MatInCode, IsBatchManage }: Row) => ({
  ProductNumber: IsBatchManage ? day(-age).replaceAll('-', '') + oneOf(['A', 'B'], MatInCode, age) : '',
  ProductDate: IsBatchManage ? day(-age) : '',
  InvalidityDate: IsBatchManage ? day(365 - age) : '',
})

/** What there is on the company's first day. Some goods are out of stock everywhere, but not what workshops need for an order. */
function opening(): Lot[] {
  const [finished, raw, other] = warehouses
  const reserve = new Map<string, number>()
  for (const { MatInCode, Quantity } of products.flatMap(product => partsOf(product.MatInCode, 25))) {
    reserve.set(MatInCode, (reserve.get(MatInCode) ?? 0) + Quantity)
  }
  return goods.flatMap(item =>
    (isMade(item.MatInCode) ? [finished] : [finished, raw, other])
      .filter(
        place =>
          (place === raw && reserve.has(item.MatInCode)) ||
          chance(item.MatInCode, place.WareHouseCode) < (isMade(item.MatInCode) ? 0.7 : 0.4),
      )
      .flatMap(place => {
        const { WareHouseCode } = place
        const needed = place === raw ? (reserve.get(item.MatInCode) ?? 0) : 0
        const places = locations.filter(place => place.WareHouseCode === WareHouseCode)
        const lot = (age: number): Lot => ({
          MatInCode: item.MatInCode,
          WareHouseCode,
          LocationCode: places.length ? oneOf(places, item.MatInCode, age).LocationCode : '',
          ...batch(age, item),
          NowQuantity: usualQuantity(item, 'stock', WareHouseCode, age) * between(2, 4, item.MatInCode, age) + needed,
        })
        // The oldest first.
        return item.IsBatchManage ? [60, 35, 10].map(lot) : [lot(20)]
      }),
  )
}

export function createStock() {
  const shelves = new Map<string, Lot[]>(goods.map(({ MatInCode }) => [MatInCode, []]))
  for (const lot of opening()) shelves.get(lot.MatInCode)!.push(lot)

  const places = ['WareHouseCode', 'LocationCode', 'ProductNumber'] as const
  type Wanted = Partial<Record<'MatInCode' | (typeof places)[number], string>>

  /** Lots of some goods, or of all; a place or batch that is not given is any. */
  function find({ MatInCode, ...wanted }: Wanted): Lot[] {
    const asked = places.flatMap(member => (wanted[member]?.trim() ? [[member, wanted[member].trim()] as const] : []))
    const lots = MatInCode ? (shelves.get(MatInCode.trim()) ?? []) : [...shelves.values()].flat()
    return lots.filter(lot => lot.NowQuantity > 0 && asked.every(([member, value]) => lot[member] === value))
  }
  const count = (lots: Lot[]) => sum(lots, 'NowQuantity')

  /** As stock panels show it. */
  const byWarehouse = ({ MatInCode, UnitName }: Row) =>
    warehouses.flatMap(({ WareHouseCode, WareHouseName }) => {
      const NowQuantity = count(find({ MatInCode, WareHouseCode }))
      return NowQuantity ? [{ WareHouseCode, WareHouseName, NowQuantity, UnitName }] : []
    })

  /** Where a line's goods are put. */
  function lotFor(line: Row, WareHouseCode: string): Lot {
    const { MatInCode, LocationCode = '', ProductNumber = '', ProductDate = '', InvalidityDate = '' } = line
    const place = { WareHouseCode, LocationCode, ProductNumber }
    const lots = shelves.get(MatInCode)!
    const known = lots.find(lot => places.every(member => lot[member] === place[member]))
    if (known) return known
    const lot: Lot = { MatInCode, ...place, ProductDate, InvalidityDate, NowQuantity: 0 }
    lots.push(lot)
    return lot
  }

  /** Takes a line's goods from the oldest lots that fit it, beside what is `spoken` for by other lines; answers with what is missing. */
  function allot(line: Row, WareHouseCode: string, quantity: number, spoken: Map<Lot, number>) {
    const { MatInCode, LocationCode, ProductNumber } = line
    let rest = quantity
    for (const lot of find({ MatInCode, WareHouseCode, LocationCode, ProductNumber })) {
      const part = Math.min(rest, lot.NowQuantity - (spoken.get(lot) ?? 0))
      spoken.set(lot, (spoken.get(lot) ?? 0) + part)
      rest = round(rest - part, 4)
    }
    return rest
  }

  /** Where else a line's goods lie: on other places or in other batches of its warehouse, and in other warehouses. */
  function elsewhere(line: Row, WareHouseCode: string): string {
    const { MatInCode, LocationCode, ProductNumber, UnitName } = line
    const fitting = find({ MatInCode, WareHouseCode, LocationCode, ProductNumber })
    const here = find({ MatInCode, WareHouseCode }).filter(lot => !fitting.includes(lot))
    const tell = (place: string, quantity: number) => `，${place || '未指定货位'}有${quantity}${UnitName}`
    const around = here.map(lot => {
      const { LocationName = '', ProductNumber } = nameCodes({ ...lot })
      return tell(LocationName + (ProductNumber && `批号${ProductNumber}`), lot.NowQuantity)
    })
    const others = byWarehouse(line).filter(row => row.WareHouseCode !== WareHouseCode)
    return [...around, ...others.map(({ WareHouseName, NowQuantity }) => tell(WareHouseName, NowQuantity))].join('')
  }

  /** How much a voucher takes of each lot, and less than nothing of those that it fills. All of it is there, or nothing moves. */
  function shares({ kind, header, tables }: Document, back?: 'back') {
    const parts = new Map<Lot, number>()
    const [[direction, member]] = Object.entries(kind.type.stock!)
    const warehouse = trimmed(header[member])
    for (const line of tables.SubTable) {
      const quantity = Number(line[kind.count.quantity]) || 0
      if ((direction === 'in') !== !!back) {
        const lot = lotFor(line, warehouse)
        parts.set(lot, (parts.get(lot) ?? 0) - quantity)
        continue
      }
      const missing = allot(line, warehouse, quantity, parts)
      if (!missing) continue
      const said = `第${line[kind.lineKey]}条${line.MaterialName}库存不足，缺${missing}${line.UnitName}`
      throw new Refusal(said + elsewhere(line, warehouse))
    }
    return parts
  }

  const moved = new Map<Document, Map<Lot, number>>()

  /** Moves what a voucher says, or takes it `back`: out of the same lots and into them, as long as they hold it. */
  function move(document: Document, back?: 'back') {
    if (!document.kind.type.stock) return
    const before = [...((back && moved.get(document)) || [])].map(([lot, part]): [Lot, number] => [lot, -part])
    const isThere = before.length > 0 && before.every(([lot, part]) => lot.NowQuantity >= part)
    const parts = isThere ? new Map(before) : shares(document, back)
    for (const [lot, part] of parts) lot.NowQuantity = round(lot.NowQuantity - part, 4)
    moved.set(document, parts)
  }

  return {
    find,
    move,
    /** Goods that lie where a line says, whoever brought them there. */
    put(line: Row, WareHouseCode: string, quantity: number) {
      const lot = lotFor(line, WareHouseCode)
      lot.NowQuantity = round(lot.NowQuantity + quantity, 4)
    },
    /** Where most of some goods lie. */
    home(MatInCode: string): Row {
      const [lot] = find({ MatInCode }).sort((one, other) => other.NowQuantity - one.NowQuantity)
      if (!lot) return {}
      const { WareHouseCode, LocationCode, ProductNumber, ProductDate, InvalidityDate } = lot
      return nameCodes({ WareHouseCode, LocationCode, ProductNumber, ProductDate, InvalidityDate })
    },
    of: (MatInCode: string) => count(find({ MatInCode })),
    byWarehouse,
    /** As batch pickers show it: a batch may lie in several places. */
    batches(MatInCode: string): Row[] {
      const found = find({ MatInCode }).filter(({ ProductNumber }) => ProductNumber)
      return [...new Set(found.map(({ ProductNumber }) => ProductNumber))].map(ProductNumber => {
        const same = found.filter(lot => lot.ProductNumber === ProductNumber)
        const [{ ProductDate, InvalidityDate }] = same
        return { ProductNumber, ProductDate, InvalidityDate, NowQuantity: count(same) }
      })
    },
  }
}

export type Stock = ReturnType<typeof createStock>

// What the company lacks: goods that customers ordered or that should lie in reserve, and that are neither in stock nor on their
// way.
import type { Row } from '../../src/lib/document/definition'
import { plus, sum } from '../../src/lib/document/figures'
import type { Name } from '../types/names'
import { round } from '../world/chance'
import { goods, isMade, usualQuantity } from '../world/goods'
import type { Goods } from '../world/goods'
import { recordsOf } from './archive'
import type { Archive, Document } from './archive'
import type { Kind } from './kinds'
import { add, good, isBinding, phaseOf, takenBy } from './progress'
import type { Stock } from './stock'

/** What there is of goods, or should be, in the words of the screen that lists what is lacking. */
interface Figures {
  SellOrderQuantity: number
  SafetyStockQuantity: number
  /** In warehouses, and what was assembled and stays in the workshops. */
  InventoryQuantity: number
  ROCOrderQuantity: number
  PRCOrderQuantity: number
}

/** For each of these documents, those that end the waiting for it. */
const sold: Names = { XSSellOrder: ['KFSellOut'] }
const bought: Names = { CGRequisite: ['CGBuyOrder'], CGBuyOrder: ['KFStockIn'] }
const made: Names = { SCPRCOrder: ['KFDeliveryIn', 'SCSimplifyOut'] }
type Names = Partial<Record<Name, Name[]>>

export function createDemand(kinds: Map<string, Kind>, archive: Archive, stock: Stock) {
  /** How much of a record is still to come or to go. An order that was made of it has its own say. */
  function pending(document: Document, record: Row, enders: Name[]): number {
    const takes = takenBy(document, record, ...enders).filter(({ taker }) => taker.kind.name in bought || isBinding(taker))
    return Math.max(0, good(document, record) - add(takes))
  }

  /** Adds up, by goods, what is under way. */
  function sums(names: Names): (item: Row) => number {
    const found = new Map<string, number>()
    for (const [name, enders] of Object.entries(names)) {
      for (const document of archive.of(kinds.get(name)!)) {
        if (phaseOf(document) === 'done') continue
        for (const record of recordsOf(document)) {
          found.set(record.MatInCode, (found.get(record.MatInCode) ?? 0) + pending(document, record, enders))
        }
      }
    }
    return item => round(found.get(item.MatInCode) ?? 0, 4)
  }

  function assembled({ MatInCode }: Goods): number {
    const outputs = archive.of(kinds.get('SCSimplifyOut')!).filter(isBinding)
    const own = outputs.flatMap(({ header }) => (header.MatInCode === MatInCode ? header : []))
    return sum(own, 'VerifyDeliveryQuantity')
  }

  /** The same figures wherever goods are asked about. */
  function figures(): (item: Goods) => Figures {
    const [selling, buying, making] = [sold, bought, made].map(sums)
    return item => ({
      SellOrderQuantity: selling(item),
      SafetyStockQuantity: usualQuantity(item, 'safety') * 2,
      InventoryQuantity: plus(stock.of(item.MatInCode), assembled(item)),
      ROCOrderQuantity: buying(item),
      PRCOrderQuantity: making(item),
    })
  }

  return {
    figures,
    /** Whether such documents make up for goods like these: what we make ourselves isn't bought. */
    concerns: (kind: Kind, { MatInCode }: Row) => !!kind.type.makes === isMade(MatInCode),
    /** How much of an order's line stock doesn't cover. */
    shortage: (document: Document, line: Row, shipping: Name) =>
      Math.max(0, pending(document, line, [shipping]) - stock.of(line.MatInCode)),

    /** As documents that others can be made from, with what makes up the gap. */
    gaps(kind: Kind): Document[] {
      const of = figures()
      return goods.flatMap((item, index) => {
        const known = of(item)
        const gap = lacking(known)
        const header = { ...item, ...known, [kind.count.quantity]: gap }
        return gap > 0 ? [{ kind, id: index + 1, tab: 2, header, tables: {}, steps: [], takes: [] }] : []
      })
    },
  }
}

/** What neither stock nor what is on its way covers; less than nothing where there is more than that. */
export const lacking = (known: Figures) =>
  round(
    known.SellOrderQuantity +
      known.SafetyStockQuantity -
      known.InventoryQuantity -
      known.ROCOrderQuantity -
      known.PRCOrderQuantity,
    4,
  )

export type Demand = ReturnType<typeof createDemand>

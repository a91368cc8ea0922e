// What the company lacks: goods that customers ordered or that should lie in reserve, and that are neither in stock nor on their
// way.
import type { Row } from '../../src/lib/document/definition'
import type { Name } from '../types/names'
import { goods, isMade, usualQuantity } from '../world/goods'
import { phaseOf, recordsOf } from './archive'
import type { Archive, Document } from './archive'
import type { Kind } from './kinds'
import type { Lineage } from './lineage'
import type { Stock } from './stock'

const selling: Name[] = ['XSSellOrder']
const shipping: Name[] = ['KFSellOut']
/** What answers to a shortage. */
const buying: Name[] = ['CGRequisite', 'CGBuyOrder']
const making: Name[] = ['SCPRCOrder']

export function createDemand(kinds: Map<string, Kind>, archive: Archive, lineage: Lineage, stock: Stock) {
  const known = (names: Name[]) => names.flatMap(name => kinds.get(name) ?? [])
  const answers = known([...buying, ...making])

  /** What of a record none of these has taken yet. */
  const without =
    (takers: Kind[], how: 'near' | 'all') =>
    ({ kind }: Document, record: Row) =>
      (record[kind.count.quantity] ?? 0) - takers.reduce((sum, taker) => sum + lineage.takenBy(record, taker, how, 'quantity'), 0)
  const unsent = without(known(shipping), 'all')
  const unanswered = without(answers, 'near')

  /** Adds up, by goods, what is under way. */
  function sums(names: Name[], quantity: (document: Document, record: Row) => number) {
    const sums = new Map<string, number>()
    for (const document of known(names).flatMap(archive.of)) {
      if (['done', 'closed'].includes(phaseOf(document))) continue
      for (const record of recordsOf(document))
        sums.set(record.MatInCode, (sums.get(record.MatInCode) ?? 0) + Math.max(0, quantity(document, record)))
    }
    return (item: Row): number => sums.get(item.MatInCode) ?? 0
  }

  return {
    answers,
    /** Whether such documents make up for goods like these: what we make ourselves isn't bought. */
    concerns: (kind: Kind, { MatInCode }: Row) => !!kind.type.makes === isMade(MatInCode),
    /** How much of an order's line stock doesn't cover. */
    shortage: (document: Document, line: Row) => Math.max(0, unsent(document, line) - stock.of(line.MatInCode)),

    /** As documents that others can be made from, with what makes up the gap. */
    gaps(kind: Kind): Document[] {
      const [sold, bought, made] = [sums(selling, unsent), sums(buying, unanswered), sums(making, unanswered)]
      return goods.flatMap((item, index) => {
        const figures = {
          SellOrderQuantity: sold(item),
          SafetyStockQuantity: usualQuantity(item, 'safety') * 2,
          InventoryQuantity: stock.of(item.MatInCode),
          ROCOrderQuantity: bought(item),
          PRCOrderQuantity: made(item),
        }
        const gap =
          figures.SellOrderQuantity +
          figures.SafetyStockQuantity -
          figures.InventoryQuantity -
          figures.ROCOrderQuantity -
          figures.PRCOrderQuantity
        const header = { ...item, ...figures, [kind.count.quantity]: gap }
        return gap > 0 ? [{ kind, id: index + 1, tab: 2, header, tables: {}, steps: [] }] : []
      })
    },
  }
}

export type Demand = ReturnType<typeof createDemand>

// What the company lacks: goods that customers or the workshops need, and that neither lie in stock nor are on their way.
import type { Row } from '../src/lib/document/definition'
import { phaseOf, recordsOf } from './archive'
import type { Archive, Document } from './archive'
import { goods, usualQuantity } from './goods'
import type { Kind } from './kinds'
import type { Lineage } from './lineage'
import type { Stock } from './stock'

const underWay = ['draft', 'approving', 'open']

export function createDemand(kinds: Kind[], archive: Archive, lineage: Lineage, stock: Stock) {
  const shipping = kinds.filter(({ type }) => type.partner === 'customer' && type.stock && 'out' in type.stock)
  /** Requisitions, purchase orders and production orders answer to a shortage. */
  const answering = kinds.filter(({ type }) => Object.values(type.from ?? {}).some(({ shortage }) => shortage))

  /** What a line still has to be sent. */
  const unsent = ({ kind }: Document, line: Row) =>
    (line[kind.count.quantity] ?? 0) - shipping.reduce((sum, kind) => sum + lineage.takenBy(line, kind, 'all', 'quantity'), 0)

  /** Quantities by goods of all open documents of some kinds. */
  function sums(kinds: Kind[], quantity: (document: Document, record: Row) => number) {
    const sums = new Map<string, number>()
    for (const document of kinds.flatMap(archive.of)) {
      if (!underWay.includes(phaseOf(document))) continue
      for (const record of recordsOf(document))
        sums.set(record.MatInCode, (sums.get(record.MatInCode) ?? 0) + quantity(document, record))
    }
    return sums
  }

  return {
    answering,
    /** How much of an order's line stock doesn't cover. */
    shortage: (document: Document, line: Row) => Math.max(0, unsent(document, line) - stock.of(line as { MatInCode: string })),

    /** As documents that others can be made from. */
    gaps(kind: Kind): Document[] {
      const ordered = sums(answering, ({ kind }, record) => record[kind.count.quantity] ?? 0)
      return goods.flatMap((item, index) => {
        const need = usualQuantity(item, 'need') * 4
        const gap = need - stock.of(item) - (ordered.get(item.MatInCode) ?? 0)
        const header = { ...item, [kind.count.quantity]: gap }
        return gap > 0 ? [{ kind, id: index + 1, tab: 2, header, tables: {}, steps: [] }] : []
      })
    },
  }
}

export type Demand = ReturnType<typeof createDemand>

// What is bought: for whom, at which price, whether it is good, and what is to be paid for it.
import { plus } from '../../src/lib/document/figures'
import { Refusal, same } from '../wire'
import { between, round } from '../world/chance'
import { goodsOf, priceFor, rangeOf, usualQuantity } from '../world/goods'
import { goodsLine, usual } from '../world/goodsLines'
import { suppliers } from '../world/partners'
import { rowOf } from '../world/references'
import type { Content, Writing } from './record'

/** A plan says in a table of its own which requisitions it serves: at first each line the one that it was made of. */
export function serving({ tables }: Writing) {
  tables.RequisiteTable = tables.SubTable.map(line => ({ ...line }))
}
/** Its lines don't say it when it is saved. */
export function served({ tables }: Writing) {
  for (const line of tables.SubTable) {
    const record = tables.RequisiteTable.find(({ PlanningSubID }) => same(PlanningSubID, line.PlanningSubID))
    if (!record) continue
    const { RequisiteMainID, RequisiteSubID, RequisiteCode } = record
    Object.assign(line, { RequisiteMainID, RequisiteSubID, RequisiteCode })
  }
}

/** The goods that a request's bills are for. */
export function itemize({ tables }: Content) {
  const bought = (tables.SubTable ?? []).filter(({ MatInCode }) => MatInCode)
  tables.DetailTable = bought.map(({ MatInCode, Quantity, InTaxPrice, InTaxMoney }, index) => ({
    ...goodsOf(MatInCode),
    ...{ Quantity, InTaxPrice, InTaxMoney, OrderSubID: index + 1, InvoiceSubID: index + 1 },
  }))
}

/** Daily bills are for what the supplier mostly sells. */
export function due({ header, seed }: Writing) {
  const [item] = rangeOf(header.BaccCode)
  Object.assign(header, goodsLine(item, { ...usual, amount: 'PayablesMoney' }, header.BaccCode, usualQuantity(item, seed)))
}

/** What a request asks to pay of its bills. */
export function billed(draft: Writing) {
  itemize(draft)
  Object.assign(draft.header, rowOf('ExpenseSort', '材料款'))
  for (const line of draft.tables.SubTable) Object.assign(line, { ApplyBillDate: draft.header.BillDate, PayingDate: '' })
}

/** Whoever asked for the goods, they cost what the supplier takes for them, or the usual one while none is chosen. */
export function priced({ header, tables }: Writing) {
  for (const line of tables.SubTable) {
    const item = goodsOf(line.MatInCode)!
    line.InTaxPrice = priceFor(item, header.BaccCode || 'G0' + item.MaterialSortCode)
    line.InTaxMoney = round(line.Quantity * line.InTaxPrice)
  }
}

/** For each line its own trade and two others named a price; the lowest was chosen. */
export function comparison({ header, tables, seed }: Writing) {
  header.ParityDescribe = '三家供应商报价，均含税含运费，选定最低价'
  const InquiryMainID = between(1001, 1060, seed)
  tables.ParitySourceTable = tables.SubTable.flatMap((line, index) => {
    const inquiry = { InquiryMainID, InquirySubID: index + 1 }
    Object.assign(line, inquiry)
    const sort = Number(goodsOf(line.MatInCode)!.MaterialSortCode)
    return [sort - 1, 8 + (InquiryMainID % 4), 8 + ((InquiryMainID + 1) % 4)].map((place, offer) => {
      const { BaccName } = suppliers[place]
      const rank = (InquiryMainID + index + offer) % 3
      if (!rank) line.BaccName = BaccName
      return { ...inquiry, BaccName, InTaxPrice: round(line.InTaxPrice * [1, 1.04, 1.09][rank]) }
    })
  })
}

/** Goods are good until somebody finds that they aren't. */
export function inspected({ tables }: Writing) {
  const good = { InspectResultCode: '01', InspectResultName: '合格', MustReturnQuantity: 0 }
  for (const line of tables.SubTable) Object.assign(line, good, { CanReceiveQuantity: line.Quantity })
}

/** All that has arrived is taken or goes back. */
export function sorted({ tables }: Writing) {
  for (const { InspectSubID, Quantity, CanReceiveQuantity, MustReturnQuantity } of tables.SubTable) {
    if (plus(CanReceiveQuantity, MustReturnQuantity) === Quantity) continue
    throw new Refusal(`第${InspectSubID}条可接收量与需退回量之和应为收货数量${Quantity}`)
  }
}

// What was bought: how prices of several suppliers were compared, what inspections found, and what is to be paid.
import { Refusal } from '../wire'
import { between, oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { goodsOf, priceFor, rangeOf } from '../world/goods'
import { goodsLines, usual } from '../world/goodsLines'
import { numbered } from '../world/numbers'
import { suppliers } from '../world/partners'
import type { Phase, Writing } from './record'

/** How a request says what it pays for, and the member that holds the number of each bill. */
const bills = [
  ['PayingApply01', '应付单', 'PayablesCode'],
  ['PayingApply02', '采购入库', 'InOutCode'],
  ['PayingApply03', '采购发票', 'InvoiceCode'],
  ['PayingApply07', '采购订单', 'OrderCode'],
  ['PayingApply08', '合同结算', 'SettleOutCode'],
]

/** The goods that a request's bills are for. */
function itemize({ header, tables }: Writing) {
  tables.DetailTable = tables.SubTable.map(({ MatInCode, ApplyMoney }, index) => {
    // Who owes for no goods in particular owes for what the supplier mostly sells.
    const item = goodsOf(MatInCode) ?? rangeOf(header.BaccCode)[0]
    const InTaxPrice = priceFor(item, header.BaccCode)
    const figures = { Quantity: round(ApplyMoney / InTaxPrice), InTaxPrice, InTaxMoney: ApplyMoney }
    return { ...item, ...figures, OrderSubID: index + 1, InvoiceSubID: index + 1 }
  })
}

/** What a request asks to pay of its bills. */
export function billed(draft: Writing) {
  itemize(draft)
  for (const line of draft.tables.SubTable) Object.assign(line, { ApplyBillDate: draft.header.BillDate, PayingDate: '' })
}

/** Forms show the goods, but don't send them. */
export function requested(sent: Writing): Writing[] {
  if (sent.header.GenerationTypeNumber !== 'ManuallyCreate') itemize(sent)
  return [sent]
}

/** A request whose bills nobody remembers: one to three of a kind. */
export function payment({ header, tables, seed }: Writing) {
  if (header.GenerationTypeNumber !== 'ManuallyCreate') return
  const [GenerationTypeNumber, title, member] = oneOf(bills, seed)
  Object.assign(header, { GenerationTypeNumber, GenerationTypeName: title + '创建', ExpenseSortName: '材料款' })
  const paid = Array.from({ length: between(1, 3, seed, 'bills') }, (_, index) => {
    const ApplyBillDate = day(-between(5, 30, seed, index), header.BillDate)
    const bought = goodsLines(usual, header.BaccCode, 2, seed, index)
    const number = numbered(title, ApplyBillDate, between(100, 999, seed, index))
    const printed = member === 'InvoiceCode' && { OriginalInvoice: `${between(10000000, 99999999, seed, index)}` }
    const ApplyMoney = round(bought.reduce((sum, { InTaxMoney }) => sum + InTaxMoney, 0))
    return { bought, line: { [member]: number, ...printed, ApplyBillDate, ApplyMoney } }
  })
  tables.SubTable = paid.map(({ line }) => line)
  // Lists name all of them.
  for (const name of [member, 'OriginalInvoice']) header[name] = tables.SubTable.flatMap(line => line[name] ?? []).join()
  tables.DetailTable = paid.flatMap(({ bought }) => bought).map((row, index) => ({ ...row, InvoiceSubID: index + 1 }))
}

/** Whoever asked for the goods, they cost what the supplier takes for them, or the usual one while none is chosen. */
export function priced({ header, tables }: Writing) {
  for (const line of tables.SubTable) {
    const item = goodsOf(line.MatInCode)!
    line.InTaxPrice = priceFor(item, header.BaccCode || 'G0' + item.MaterialSortCode)
    line.InTaxMoney = round(line.Quantity * line.InTaxPrice)
    // Requisitions know of no taxes.
    line.TaxRate ??= 13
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

/** What is taken and what goes back has arrived before. */
export function sorted({ tables }: Writing) {
  for (const { InspectSubID, Quantity, CanReceiveQuantity, MustReturnQuantity } of tables.SubTable) {
    if (CanReceiveQuantity + MustReturnQuantity <= Quantity) continue
    throw new Refusal(`第${InspectSubID}条可接收量与需退回量之和不能超过收货数量${Quantity}`)
  }
}

/** Of what has arrived nobody knows more before it is in stock. */
export function arrived({ tables }: Writing, phase: Phase) {
  const known = phase === 'done'
  const found = { InspectStatusName: known ? '已审核' : '', InspectResultName: known ? '合格' : '' }
  for (const line of tables.SubTable) Object.assign(line, found)
}

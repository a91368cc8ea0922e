// Purchase returns: goods that go back to their supplier, from the lines of orders, notices or receipts, or by hand.
import { cite, create, date, dates, details, list, names, pick, source, text, update, wheel } from '../lib/document/definition'
import type { Control, Doc, Form } from '../lib/document/definition'
import {
  boughtCard,
  boughtFilter,
  buying,
  buyingCard,
  buyingFields,
  buyingLineCard,
  buyingLines,
  buyingRow,
  buyingSent,
  contact,
  contactFields,
  handmadeLine,
} from './shared'

/**
 * Only the name and the title are particular to returns. The rest comes from `buying`, so a change
 * there reaches this document too.
 */
const doc: Doc = { name: 'KFStockExit', title: '采购退货', ...buying }

export const KFStockExit = list({
  doc,
  status: 'StockExit',
  tabs: ['待入账', '已记账', '待开票', '待退款'],
  filter: {
    退货日期: dates,
    部门: pick('Dept'),
    库管员: pick('Person'),
    供应商: pick('Supplier', 'Bacc'),
    仓库: wheel('WareHouse'),
    订单编号: text('PurchaseOrderCode'),
    退货单号: text('InOutCode'),
  },
  heading: { 退货单号: 'InOutCode' },
  card: [{ 退货日期: 'BillDate' }, ...buyingRow],
})

/**
 * The number and the date have their own labels here; the remaining rows are shared ones, spread
 * after them.
 */
export const KFStockExitDetails = details({
  doc,
  header: [{ 退货单号: 'InOutCode', 退货日期: 'BillDate' }, ...buyingCard],
  sections: {
    货品信息: { card: buyingLineCard },
    联系信息: contact,
  },
})

/**
 * What all four sources can be filtered on. The supplier is picked from `Supplier` but kept under
 * `Bacc`, as in the list's filter above.
 */
const sourceFilter: Record<string, Control> = { ...boughtFilter, 供应商: pick('Supplier', 'Bacc') }

/**
 * First of four sources. The codes run from 1 to 4 and are the keys of `drafts` in
 * `KFStockExitCiteCreate`, so they must be unique and agree with it.
 */
export const KFStockExitReferOrder = source({
  doc,
  title: '采购订单创建',
  key: 'OrderMainID,OrderSubID,MayReferQuantity',
  code: 1,
  filter: { ...sourceFilter, 订单编号: text('OrderCode') },
  heading: { 采购订单: 'OrderCode' },
  card: boughtCard,
})

/**
 * Shows the order's number as well, as a notice has a number of its own in the heading. That is
 * also why the filter has two text fields.
 */
export const KFStockExitReferReturnNotify = source({
  doc,
  title: '退货通知创建',
  key: 'ReturnNotifyMainID,ReturnNotifySubID,MayReferQuantity',
  code: 2,
  filter: { ...sourceFilter, 退货通知: text('ReturnNotifyCode'), 订单编号: text('OrderCode') },
  heading: { 退货通知: 'ReturnNotifyCode' },
  card: [...boughtCard, { 订单编号: 'OrderCode' }],
})

export const KFStockExitReferMentNotify = source({
  doc,
  title: '补货通知创建',
  key: 'MentNotifyMainID,MentNotifySubID,MayReferQuantity',
  code: 3,
  filter: { ...sourceFilter, 补货通知: text('MentNotifyCode') },
  heading: { 补货通知: 'MentNotifyCode' },
  card: boughtCard,
})

/**
 * Receipts have the stem `InOut`, like the return itself, so the key here is `InOutMainID`, while
 * the return's lines keep the same reference as `AddInOutMainID`.
 */
export const KFStockExitReferStockIn = source({
  doc,
  title: '采购入库创建',
  key: 'InOutMainID,InOutSubID,MayReferQuantity',
  code: 4,
  filter: { ...sourceFilter, 仓库: wheel('WareHouse'), 入库单号: text('InOutCode') },
  heading: { 入库单号: 'InOutCode' },
  card: [...boughtCard, { 仓库: 'WareHouseName' }],
})

/**
 * Three members for each of the four sources: the document, its line and its number. A source that
 * is added above needs its three here as well, so that the return can tell what it was made from.
 */
const lines = buyingLines(
  names(`PurchaseOrderMainID PurchaseOrderSubID PurchaseOrderCode ReturnNotifyMainID ReturnNotifySubID ReturnNotifyCode
    MentNotifyMainID MentNotifySubID MentNotifyCode AddInOutMainID AddInOutSubID AddInOutCode`),
)

/**
 * `buyingSent` is spread last, so anything it holds under a name used above it would win.
 */
const form: Form = {
  doc,
  header: {
    基本信息: { 退货单号: 'InOutCode', '*退货日期': date('BillDate'), ...buyingFields },
    联系信息: contactFields,
  },
  lines,
  ...buyingSent,
}

/**
 * Sets `handmadeLine` as the whole format, without laying it over one that `buyingLines` might
 * bring. A format added there would therefore not reach this screen.
 */
export const KFStockExitCreate = create({ ...form, lines: { ...lines, format: handmadeLine } })

/**
 * Each number is the `code` of one source screen: 4, for instance, is a purchase receipt and asks
 * for StockInCreate. The lines are those of `form`, without the handmade formats.
 */
export const KFStockExitCiteCreate = cite({
  ...form,
  drafts: { 1: 'OrderCreate', 2: 'ReturnNotifyCreate', 3: 'MentNotifyCreate', 4: 'StockInCreate' },
})

/** What leaves the warehouse leaves it today. */
export const KFStockExitUpdate = update({ ...form, keeps: ['BillDate'] })

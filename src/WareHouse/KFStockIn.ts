// Purchase receipts: goods that a supplier has delivered, from the lines of orders, arrivals or invoices, or by hand.
import {
  cite,
  create,
  date,
  dates,
  details,
  list,
  names,
  pick,
  pickCode,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form } from '../lib/document/definition'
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
 * Declares the screens for receiving bought goods: a list, details, three pickers of source lines
 * and three forms. They share `doc`, whose stem and count members come from `buying`. The forms
 * all spread one `form`, and creating by hand or from sources changes only its lines.
 * `src/documents.ts` globs this folder and types each export as a Screen, so `doc`, `lines` and
 * `form` stay unexported.
 */
const doc: Doc = { name: 'KFStockIn', title: '采购入库', ...buying }

export const KFStockIn = list({
  doc,
  status: 'StockIn',
  tabs: ['待入账', '已记账', '待开票', '待付款'],
  filter: {
    入库日期: dates,
    部门: pick('Dept'),
    库管员: pick('Person'),
    供应商: pick('Bacc'),
    仓库: wheel('WareHouse'),
    订单编号: text('PurchaseOrderCode'),
    入库单号: text('InOutCode'),
  },
  heading: { 入库单号: 'InOutCode' },
  card: [{ 入库日期: 'BillDate' }, ...buyingRow],
})

export const KFStockInDetails = details({
  doc,
  header: [{ 入库单号: 'InOutCode', 入库日期: 'BillDate' }, ...buyingCard],
  sections: {
    货品信息: { card: buyingLineCard },
    联系信息: contact,
  },
})

/**
 * `code` 1 here, and 2 and 3 on the next two sources, are the keys of `drafts` in
 * KFStockInCiteCreate; change them together.
 */
export const KFStockInReferOrder = source({
  doc,
  title: '采购订单创建',
  key: 'OrderMainID,OrderSubID,MayReferQuantity',
  code: 1,
  filter: { ...boughtFilter, 供应商: pick('Supplier', 'Bacc'), 订单编号: text('OrderCode') },
  heading: { 采购订单: 'OrderCode' },
  card: boughtCard,
})

/**
 * The heading holds the arrival's number, so the order's is added to the card.
 */
export const KFStockInReferRewinding = source({
  doc,
  title: '采购到货创建',
  key: 'RewindingMainID,RewindingSubID,MayReferQuantity',
  code: 2,
  filter: {
    ...boughtFilter,
    供应商编号: pickCode('Supplier', 'Bacc'),
    到货单号: text('RewindingCode'),
    订单编号: text('OrderCode'),
  },
  heading: { 到货单号: 'RewindingCode' },
  card: [...boughtCard, { 订单编号: 'OrderCode' }],
})

export const KFStockInReferInvoice = source({
  doc,
  title: '采购发票创建',
  key: 'InvoiceMainID,InvoiceSubID,MayReferQuantity',
  code: 3,
  filter: {
    ...boughtFilter,
    供应商: pick('Supplier', 'Bacc'),
    发票编号: text('InvoiceCode'),
    发票号码: text('OriginalInvoice'),
  },
  heading: { 采购发票: 'InvoiceCode' },
  card: [...boughtCard, { 发票号码: 'OriginalInvoice' }],
})

/**
 * These go out with each line, beside the contract, price and tax members that `buyingLines` adds.
 */
const lines = buyingLines(
  names(`PurchaseOrderMainID PurchaseOrderSubID PurchaseOrderCode RewindingMainID RewindingSubID RewindingCode BlueInvoiceMainID
    BlueInvoiceSubID BlueInvoiceCode`),
)

const form: Form = {
  doc,
  header: {
    基本信息: { 入库单号: 'InOutCode', '*入库日期': date('BillDate'), ...buyingFields },
    联系信息: contactFields,
  },
  lines,
  ...buyingSent,
}

/**
 * `format` replaces the one from `linesWith` whole, so `IsReferCreate` goes out as 0 whatever the
 * line holds.
 */
export const KFStockInCreate = create({
  ...form,
  lines: { ...lines, format: handmadeLine, required: '请选择货品' },
})

export const KFStockInCiteCreate = cite({
  ...form,
  lines: { ...lines, region: 'orderList' },
  drafts: { 1: 'OrderCreate', 2: 'RewindingCreate', 3: 'InvoiceCreate' },
})

/**
 * Keeps the lines' own format: an empty `IsReferCreate` stays empty, and others become '1' or '0'.
 */
export const KFStockInUpdate = update(form)

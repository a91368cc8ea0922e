// Purchase receipts: goods that a supplier has delivered, from the lines of orders, arrivals or invoices, or by hand.
import {
  cite,
  coded,
  create,
  date,
  dates,
  details,
  list,
  long,
  names,
  pick,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Card, Control, Doc, Form } from '../lib/document/definition'
import {
  buying,
  buyingCard,
  buyingFields,
  buyingLines,
  buyingSent,
  contact,
  contactFields,
  handmadeLine,
  voucherCard,
} from './shared'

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
  card: [
    { 入库日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 仓库: 'WareHouseName', 库管员: 'PersonName' },
    { 部门: 'DeptName', 采购员: 'CountermanName' },
    { 采购类型: 'PurchaseTypeName', 创建方式: 'GenerationTypeName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

export const KFStockInDetails = details({
  doc,
  header: [{ 入库单号: 'InOutCode', 入库日期: 'BillDate' }, ...buyingCard],
  sections: {
    货品信息: {
      card: voucherCard(
        'InQuantity',
        { 单价: 'PurchasePrice', 金额: 'PurchaseMoney', 税率: 'TaxRate' },
        { 申请部门: 'ApplyDeptName', 申请人: 'ApplyPersonName' },
        { 工程项目: 'ProjectName' },
      ),
    },
    联系信息: contact,
  },
})

const sourceFilter: Record<string, Control> = {
  单据日期: dates,
  采购部门: pick('Dept'),
  货品编号: pick('Material'),
  货品分类: pick('MaterialSort'),
}
const sourceCard: Card = [
  { 单据日期: 'BillDate' },
  { 供应商: 'BaccName' },
  { 采购部门: 'DeptName', 业务员: 'PersonName' },
  { 产品名称: long(coded('Material')) },
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 数量: 'MayReferQuantity' },
]

export const KFStockInReferOrder = source({
  doc,
  title: '采购订单创建',
  key: 'OrderMainID,OrderSubID,MayReferQuantity',
  code: 1,
  filter: { ...sourceFilter, 供应商: pick('Supplier', 'Bacc'), 订单编号: text('OrderCode') },
  heading: { 采购订单: 'OrderCode' },
  card: sourceCard,
})

export const KFStockInReferRewinding = source({
  doc,
  title: '采购到货创建',
  key: 'RewindingMainID,RewindingSubID,MayReferQuantity',
  code: 2,
  filter: { ...sourceFilter, 供应商编号: text('BaccCode'), 到货单号: text('RewindingCode'), 订单编号: text('OrderCode') },
  heading: { 到货单号: 'RewindingCode' },
  card: [...sourceCard, { 订单编号: 'OrderCode' }],
})

export const KFStockInReferInvoice = source({
  doc,
  title: '采购发票创建',
  key: 'InvoiceMainID,InvoiceSubID,MayReferQuantity',
  code: 3,
  filter: {
    ...sourceFilter,
    供应商: pick('Supplier', 'Bacc'),
    发票编号: text('InvoiceCode'),
    发票号码: text('OriginalInvoice'),
  },
  heading: { 采购发票: 'InvoiceCode' },
  card: [...sourceCard, { 发票号码: 'OriginalInvoice' }],
})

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

export const KFStockInCreate = create({
  ...form,
  title: '手工创建入库',
  lines: { ...lines, format: handmadeLine, required: '请选择货品' },
})

export const KFStockInCiteCreate = cite({ ...form, drafts: { 1: 'OrderCreate', 2: 'RewindingCreate', 3: 'InvoiceCreate' } })

export const KFStockInUpdate = update(form)

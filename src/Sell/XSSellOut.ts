// The warehouse's sales issues, for sales staff to look at.
import { dates, details, list, long, pick, text, wheel } from '../lib/document/definition'
import type { Card, Control, Doc } from '../lib/document/definition'
import { contact, receipt } from './shared'

/**
 * Declares the list and the details of sales issues from the warehouse, with no form to create or
 * change them. The filters, header terms and goods rows are exported and also make up the sales
 * returns in XSSellExit, so an edit to them affects both documents.
 */
const doc: Doc = { name: 'XSSellOut', title: '销售出库', stem: 'InOut' }

/** Whose vouchers, and of which warehouse. */
export const parties: Record<string, Control> = {
  销售部门: pick('Dept'),
  销售员: pick('Person'),
  客户: pick('Bacc'),
  仓库: wheel('WareHouse'),
  订单编号: text('SellOrderCode'),
}

/**
 * The labels added around parties must differ from those inside it, since an equal label would
 * replace the earlier one in the spread.
 */
export const XSSellOut = list({
  doc,
  status: 'SellOut',
  tabs: ['待发运', '已发运', '待开票', '待收款'],
  filter: { 出库日期: dates, ...parties, 发货单号: text('DeliveryCode'), 出库单号: text('InOutCode') },
  heading: { 出库单号: 'InOutCode' },
  card: [
    { 出库日期: 'BillDate' },
    { 部门: 'DeptName', 销售员: 'CountermanName' },
    { 订单编号: 'SellOrderCode', 创建方式: 'GenerationTypeName' },
    { 仓库: 'WareHouseName' },
    { 客户: 'BaccName' },
    { 发货单号: 'DeliveryCode', 发运单位: 'TrafficUnitName' },
    { 发运单号: 'TrafficNumber', 收货人: 'ContactPerson' },
    { 收货地址: 'ArriveAddress' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

/**
 * PersonName is the storekeeper here and the salesperson is CountermanName, whereas orders,
 * deliveries and return notices show PersonName as the salesperson.
 */
export const terms: Card = [
  { 业务部门: 'DeptName', 销售员: 'CountermanName' },
  { 销售类型: 'SellTypeName', 创建方式: 'GenerationTypeName' },
  { 仓库: 'WareHouseName', 库管员: 'PersonName' },
  { 提货方式: 'VoteSystemTypeName', 开票类型: 'BillingTypeName' },
  { 付款条件: 'PaymentTermName', 运输方式: 'TransferWayName' },
]

/** Lines on details. */
export const issued: Card = [
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
  { 批号: 'ProductNumber', 数量: 'OutQuantity' },
  { 单价: 'InTaxPrice', 金额: 'InTaxMoney' },
  { 订单编号: 'SellOrderCode', 发货单号: 'DeliveryCode' },
  { 销售合同: 'ContractCode' },
  { 备注: long('RemarkSub') },
]

/**
 * The order and delivery numbers appear both in the header and on each goods line, because issued
 * carries them too. The invoicing row is added here and not in issued, as returns show no money
 * received.
 */
export const XSSellOutDetails = details({
  doc,
  header: [
    { 出库单号: 'InOutCode', 出库日期: 'BillDate' },
    ...terms,
    { 订单编号: 'SellOrderCode', 发货单号: 'DeliveryCode' },
    { 发运单号: 'TrafficNumber', 发运单位: 'TrafficUnitName' },
    { 结算方式: 'SettleName' },
    { 工程项目: 'ProjectName' },
    { 客户: long('BaccName') },
  ],
  sections: {
    货品信息: {
      card: [...issued, { 开票数量: 'SEInvoiceQuantity', 开票金额: 'SEInvoiceMoney', 回款金额: 'EEarningInceptMoney' }],
    },
    联系信息: contact,
    收货信息: receipt,
  },
  actions: {},
})

// The warehouse's sales returns, for sales staff to look at.
import { dates, details, list, long, text } from '../lib/document/definition'
import type { Doc } from '../lib/document/definition'
import { contact } from './shared'
import { issued, parties, terms } from './XSSellOut'

/**
 * Declares the list and the details of sales returns to the warehouse, with no form to create or
 * change them. Filters, header terms and goods rows come from XSSellOut, so a change there shows
 * here too. Both documents have the stem InOut, and their lists differ in status.
 */
const doc: Doc = { name: 'XSSellExit', title: '销售退库', stem: 'InOut' }

export const XSSellExit = list({
  doc,
  status: 'SellExit',
  tabs: ['待入账', '已记账', '待稽核'],
  filter: { 退库日期: dates, ...parties, 通知单号: text('RejectCode'), 退库单号: text('InOutCode') },
  heading: { 退库单号: 'InOutCode' },
  card: [
    { 退库日期: 'BillDate' },
    { 部门: 'DeptName', 销售员: 'CountermanName' },
    { 订单编号: 'SellOrderCode', 创建方式: 'GenerationTypeName' },
    { 仓库: 'WareHouseName' },
    { 客户: 'BaccName' },
    { 通知单号: 'RejectCode', 退货人: 'ContactPerson' },
    { 退货地址: 'ArriveAddress' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

/**
 * Unlike the details of sales issues, these have no section for the receiving address.
 */
export const XSSellExitDetails = details({
  doc,
  header: [
    { 退库单号: 'InOutCode', 退库日期: 'BillDate' },
    ...terms,
    { 结算方式: 'SettleName', 关联单号: 'ReferBillCode' },
    { 工程项目: 'ProjectName' },
    { 客户: long('BaccName') },
  ],
  sections: { 货品信息: { card: [...issued, { 开票数量: 'SEInvoiceQuantity', 开票金额: 'SEInvoiceMoney' }] }, 联系信息: contact },
  actions: {},
})

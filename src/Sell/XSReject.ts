// Return notices: goods that a customer sends back, made from the lines of sales orders or of delivery notices.
import { amounts, count, goods, quantities } from '../goods'
import {
  cite,
  coded,
  date,
  dates,
  details,
  list,
  long,
  names,
  pick,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Card, Doc, Fields, Form, Lines } from '../lib/document/definition'
import { addressed, addresses, checks, contact, keyless, receipt, sourceFilter } from './shared'

/**
 * Declares the return notice: its list, its details, two pickers of source lines and the forms
 * that create and update it. A new notice starts from sales order lines or from delivery lines,
 * and the code of the chosen picker, 1 or 2, has its counterpart in the drafts of
 * XSRejectCiteCreate. Both routes end in the same form and the same lines, which therefore carry
 * the ids of either source.
 */
const doc: Doc = { name: 'XSReject', title: '退货通知', noun: '通知', stem: 'Reject', count }

/**
 * The list has a title of its own, which differs from the one in doc.
 */
export const XSReject = list({
  doc,
  title: '退库通知记录',
  tabs: ['待审核', '待退库', '已退库'],
  filter: {
    通知日期: dates,
    销售部门: pick('Dept'),
    销售员: pick('Person'),
    客户: pick('Bacc'),
    订单编号: text('OrderCode'),
    通知单号: text('RejectCode'),
  },
  heading: { 通知单号: 'RejectCode' },
  card: [
    { 通知日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 部门: 'DeptName', 销售员: 'PersonName' },
    { 订单编号: 'OrderCode', 创建方式: 'GenerationTypeName' },
    { 合同编号: 'ContractCode', 销售类型: 'SellTypeName' },
    { 仓库: 'WareHouseName', 退货号码: 'ReturnSourceCode' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

/**
 * The slice takes the remarks off the end of the shared contact rows so that the return reason can
 * stand above them: five rows become four, then six. This relies on 备注 being the last row of
 * contact; a row added after it would be dropped here, and the remarks would appear twice.
 */
export const XSRejectDetails = details({
  doc,
  header: [
    { 通知单号: 'RejectCode', 通知日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 销售类型: 'SellTypeName', 创建方式: 'GenerationTypeName' },
    { 提货方式: 'VoteSystemTypeName', 开票类型: 'BillingTypeName' },
    { 订单编号: 'OrderCode', 退货单号: 'ReturnSourceCode' },
    { 合同编号: 'ContractCode', 发货单号: 'DeliveryCode' },
    { 仓库: 'WareHouseName' },
    { 客户: long('BaccName') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 数量: 'Quantity', 税率: 'TaxRate' },
        { 单价: 'InTaxPrice', 金额: 'InTaxMoney' },
        { 工程项目: 'ProjectName' },
        { 备注: long('RemarkSub') },
        { 退库数量: 'TReturnQuantity' },
      ],
    },
    联系信息: [...contact.slice(0, -1), { 退货原因: long('ReturnReason') }, { 备注: long('Remark') }],
    收货信息: receipt,
  },
})

/**
 * Both pickers show these rows, so only members that order lines and delivery lines have in common
 * belong here.
 */
const sourceCard: Card = [
  { 订单日期: 'BillDate' },
  { 客户: 'BaccName' },
  { 销售部门: 'DeptName', 销售员: 'PersonName' },
  { 生产产品: long(coded('Material')) },
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 已出库量: 'EStockQuantity' },
  { 已退货量: 'TRejectQuantity', 可退货量: 'MayReferQuantity' },
]

/**
 * Code 1 pairs with the OrderCreate draft below.
 */
export const XSRejectReferOrder = source({
  doc,
  title: '销售订单创建',
  key: 'OrderMainID,OrderSubID,MayReferQuantity',
  code: 1,
  filter: sourceFilter,
  heading: { 销售订单: 'OrderCode' },
  card: sourceCard,
})

/**
 * Code 2 pairs with the DeliveryCreate draft. The key holds the delivery's ids in place of the
 * order's, and the shared filter is extended by the delivery number in a copy, so the order picker
 * doesn't get it.
 */
export const XSRejectReferDelivery = source({
  doc,
  title: '发货通知创建',
  key: 'DeliveryMainID,DeliverySubID,MayReferQuantity',
  code: 2,
  filter: { ...sourceFilter, 发货单号: text('DeliveryCode') },
  heading: { 发货单号: 'DeliveryCode' },
  card: [...sourceCard, { 仓库: 'WareHouseName' }],
})

/**
 * Kept apart from the form because the update form rebuilds this group with one field changed.
 */
const basic: Fields = {
  通知单号: 'RejectCode',
  '*通知日期': date('BillDate'),
  创建方式: 'GenerationTypeName',
  '*部门': pick('Dept'),
  '*经办人': pick('Person'),
  '*客户': pick('Bacc'),
  '*销售类型': wheel('SellType'),
  '*提货方式': wheel('VoteSystemType'),
  仓库: wheel('WareHouse'),
  '*开票类型': wheel('BillingType'),
  退货单号: 'ReturnSourceCode',
  订单编号: 'OrderCode',
  合同编号: 'ContractCode',
  退货原因: remark('ReturnReason'),
  备注: remark('Remark'),
}

/**
 * OrderMainID and OrderSubID are sent along with DeliveryMainID and DeliverySubID, so one set of
 * lines serves both sources.
 */
const lines: Lines = {
  card: [...goods, { 工程项目: 'ProjectName' }, quantities, amounts, { 备注: remark('RemarkSub') }],
  sends: names(`RejectMainID RejectSubID MatInCode UnitCode UnitBaseRate Quantity InTaxMoney TaxRate InTaxPrice IsExistVisualUnit
      VisualUnitCode VisualUnitBaseRate VisualUnitQuantity DeliveryDate RemarkSub ProjectCode OrderMainID OrderSubID OrderCode
      ContractCode ContractMainID ContractSubID DeliveryMainID DeliverySubID DeliveryCode`),
  blank: ['DeliveryDate'],
  checks: { Quantity: '第n条货品数量未填写' },
}

const form: Form = {
  doc,
  header: { 基本信息: basic, ...addresses },
  lines,
  sends: [
    ...names(`RejectMainID RejectCode OrderCode ContractCode DeliveryCode ReturnSourceCode BillDate GenerationTypeNumber
      VoteSystemTypeCode DeptCode PersonCode BaccCode BillingTypeCode WareHouseCode ContractMainID SellTypeCode ReturnReason`),
    ...addressed,
  ],
  checks,
}

/**
 * The keys of drafts must agree with the codes of the two pickers. Only the lines' RejectMainID is
 * emptied; the ids of the source line still go out, which keeps the link to it.
 */
export const XSRejectCiteCreate = cite({
  ...form,
  drafts: { 1: 'OrderCreate', 2: 'DeliveryCreate' },
  lines: keyless(lines, 'RejectMainID'),
  keeps: ['BillingTypeCode'],
})

/**
 * This header replaces the form's whole header, so the addresses have to be spread in again. 退货单号
 * becomes a text field here, where creation has just the member's name. Overriding a key after a
 * spread keeps its position, so the field stays between 开票类型 and 订单编号.
 */
export const XSRejectUpdate = update({
  ...form,
  header: { 基本信息填写: { ...basic, 退货单号: text('ReturnSourceCode') }, ...addresses },
  keeps: ['BillDate'],
})

// Delivery notices: they tell the warehouse what to ship of the sales orders, and are made from order lines only.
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
  trimmed,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form, Hook, Lines } from '../lib/document/definition'
import { addressed, addresses, checks, contact, keyless, receipt, sourceFilter } from './shared'

/**
 * Declares the delivery notice from end to end: its list, its details, the picker of order lines
 * and the forms that create and update it. All of them share this doc, whose stem recurs in
 * DeliveryCode, DeliveryMainID and DeliverySubID. A new notice starts in XSDeliveryReferOrder,
 * which names XSDeliveryCreate as the form to open. Creating and updating both spread one form
 * constant, so a change there reaches both.
 */
const doc: Doc = { name: 'XSDelivery', title: '发货通知', stem: 'Delivery', count }

export const XSDelivery = list({
  doc,
  tabs: ['待审核', '待出库', '已出库'],
  filter: {
    发货日期: dates,
    销售部门: pick('Dept'),
    销售员: pick('Person'),
    客户: pick('Bacc'),
    订单编号: text('OrderCode'),
    发货单号: text('DeliveryCode'),
  },
  heading: { 发货单号: 'DeliveryCode' },
  card: [
    { 发货日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 部门: 'DeptName', 销售员: 'PersonName' },
    { 仓库: 'WareHouseName', 销售类型: 'SellTypeName' },
    { 订单编号: 'OrderCode', 合同编号: 'ContractCode' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

export const XSDeliveryDetails = details({
  doc,
  header: [
    { 发货单号: 'DeliveryCode', 发货日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 销售类型: 'SellTypeName', 创建方式: 'GenerationTypeName' },
    { 付款条件: 'PaymentTermName', 开票类型: 'BillingTypeName' },
    { 订单编号: 'OrderCode', 运输方式: 'TransferWayName' },
    { 合同编号: 'ContractCode', 提货方式: 'VoteSystemTypeName' },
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
        { 出库数量: 'EStockQuantity' },
      ],
    },
    联系信息: contact,
    收货信息: receipt,
  },
  stock: {},
})

/**
 * The key lists three members of an order line: its two ids and the quantity still open. The
 * target form is named in opens because it is called XSDeliveryCreate here, whereas the returns
 * and sales orders end theirs in CiteCreate and leave opens out.
 */
export const XSDeliveryReferOrder = source({
  doc,
  title: '销售订单创建',
  key: 'OrderMainID,OrderSubID,MayReferQuantity',
  opens: 'XSDeliveryCreate',
  code: 1,
  filter: sourceFilter,
  heading: { 销售订单: 'OrderCode' },
  card: [
    { 订单日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 销售部门: 'DeptName', 销售员: 'PersonName' },
    { 生产产品: long(coded('Material')) },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 下单数量: 'MayReferQuantity' },
    { 已发货量: 'EDeliveryQuantity', 当前库存: 'NowQuantity' },
    { 库存缺口: 'RabbetQuantity', 交货日期: 'DeliveryDate' },
  ],
})

/**
 * Each line sends the order and contract ids beside its own, so the notice stays tied to the lines
 * it was made from.
 */
const lines: Lines = {
  card: [...goods, { 工程项目: 'ProjectName' }, quantities, amounts, { 备注: remark('RemarkSub') }],
  sends: names(`DeliveryMainID DeliverySubID MatInCode UnitCode UnitBaseRate Quantity InTaxMoney TaxRate InTaxPrice
      IsExistVisualUnit VisualUnitCode VisualUnitBaseRate VisualUnitQuantity DeliveryDate RemarkSub ProjectCode OrderMainID
      OrderSubID OrderCode ContractCode ContractMainID ContractSubID`),
  blank: ['DeliveryDate'],
  checks: { Quantity: '第n条货品数量未填写' },
}

/**
 * Remark has a field here but isn't named in sends, because addressed already ends with it.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      发货单号: 'DeliveryCode',
      '*发货日期': date('BillDate'),
      创建方式: 'GenerationTypeName',
      '*部门': pick('Dept'),
      '*经办人': pick('Person'),
      '*客户': pick('Bacc'),
      '*销售类型': wheel('SellType'),
      '*提货方式': wheel('VoteSystemType'),
      仓库: wheel('WareHouse'),
      '*开票类型': wheel('BillingType'),
      付款条件: wheel('PaymentTerm'),
      运输方式: wheel('TransferWay'),
      结算方式: wheel('Settle'),
      订单编号: 'OrderCode',
      合同编号: 'ContractCode',
      备注: remark('Remark'),
    },
    ...addresses,
  },
  lines,
  sends: [
    ...names(`OrderCode DeliveryCode BillDate GenerationTypeNumber VoteSystemTypeCode DeptCode PersonCode BaccCode BillingTypeCode
      WareHouseCode ContractCode ContractMainID SettleCode PaymentTermCode TransferWayCode SellTypeCode`),
    ...addressed,
  ],
  checks,
}

/**
 * Lines are sent with an empty DeliveryMainID, since the one in the draft isn't this notice's own.
 * The update form uses the plain lines and so keeps the id.
 */
export const XSDeliveryCreate = cite({
  ...form,
  drafts: 'OrderCreate',
  lines: keyless(lines, 'DeliveryMainID'),
  keeps: ['BillingTypeCode'],
})

/** The notice belongs to the project of its first line, if that has one. */
const project: Hook = ({ header, lines }) => {
  // Only the first line counts: if it has no project, the header's own value stays, even when a
  // later line has one. With neither, the code becomes a single space, so it is never an empty
  // string. For example, a first line with 'P1 ' gives 'P1'.
  header.ProjectCode = trimmed(lines[0]?.ProjectCode) || header.ProjectCode || ' '
}

/**
 * ProjectCode has no field on the form, so it is added to sends here to carry what the loaded hook
 * has set. The array is a copy, which leaves the creating form's sends as they were.
 */
export const XSDeliveryUpdate = update({
  ...form,
  sends: [...form.sends, 'ProjectCode'],
  keeps: ['BillDate'],
  loaded: project,
})

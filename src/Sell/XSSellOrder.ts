// Sales orders: made by hand, or from the lines of quotations and contracts; submitted into approval.
import { amounts, count, goods, quantities } from '../goods'
import {
  cite,
  coded,
  create,
  date,
  dates,
  details,
  empties,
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
import type { Doc, Form, Lines } from '../lib/document/definition'
import { addressed, addresses, checks, contact, keyless, receipt } from './shared'

/**
 * Declares the sales order: its list, its details, the pickers for quotation and contract lines,
 * and three forms. An order is either entered by hand through XSSellOrderCreate or drafted from
 * picked lines through XSSellOrderCiteCreate, where the picker's code selects the draft. All three
 * forms derive from one form constant. The variants copy what they change, so that constant must
 * stay untouched for the others.
 */
const doc: Doc = { name: 'XSSellOrder', title: '销售订单', noun: '订单', stem: 'Order', count }

export const XSSellOrder = list({
  doc,
  tabs: ['待提交', '审批中', '待收货', '已完成', '已关闭'],
  filter: {
    订单日期: dates,
    订单部门: pick('Dept'),
    销售员: pick('Person'),
    销售类型: wheel('SellType'),
    客户: pick('Bacc'),
    订单编号: text('OrderCode'),
  },
  heading: { 销售订单: 'OrderCode' },
  card: [
    { 订单日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 部门: 'DeptName', 销售员: 'PersonName' },
    { 订货金额: 'OrderMoney', 销售类型: 'SellTypeName' },
    { 开票金额: 'EInvoiceMoney', 回款金额: 'EEarningInceptMoney' },
    { 合同编号: 'ContractCode' },
    { 工程项目: 'ProjectName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

/**
 * The goods section has its own rows rather than a shared card, because an order line also shows
 * how much of it was delivered and issued.
 */
export const XSSellOrderDetails = details({
  doc,
  header: [
    { 订单编号: 'OrderCode', 订单日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 销售类型: 'SellTypeName', 创建方式: 'GenerationTypeName' },
    { 付款条件: 'PaymentTermName', 开票类型: 'BillingTypeName' },
    { 结算方式: 'SettleName', 运输方式: 'TransferWayName' },
    { 合同编号: 'ContractCode', 提货方式: 'VoteSystemTypeName' },
    { 工程项目: 'ProjectName' },
    { 客户: long('BaccName') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 数量: 'Quantity', 税率: 'TaxRate' },
        { 单价: 'InTaxPrice', 金额: 'InTaxMoney' },
        { 交货日期: 'DeliveryDate' },
        { 备注: long('RemarkSub') },
        { 发货数量: 'EDeliveryQuantity', 出库数量: 'EStockQuantity' },
      ],
    },
    联系信息: contact,
    收货信息: receipt,
  },
  close: true,
  stock: { none: '暂无库存' },
})

/**
 * Code 1 pairs with the QuoteCreate draft. The shared source filter doesn't fit, as it searches by
 * order date and order number and has no salesperson.
 */
export const XSSellOrderReferQuote = source({
  doc,
  title: '销售报价创建',
  key: 'QuoteMainID,QuoteSubID,MayReferQuantity',
  code: 1,
  filter: {
    报价日期: dates,
    销售部门: pick('Dept'),
    销售员: pick('Person'),
    客户: pick('Bacc'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    报价单号: text('QuoteCode'),
  },
  heading: { 报价单号: 'QuoteCode' },
  card: [
    { 报价日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 销售部门: 'DeptName', 销售员: 'PersonName' },
    { 生产产品: long(coded('Material')) },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 数量: 'MayReferQuantity' },
  ],
})

/**
 * Code 2 pairs with the ContractCreate draft. The third part of the key is SequenceID, where the
 * quotation picker has MayReferQuantity, so the two keys can't be swapped although both have three
 * parts.
 */
export const XSSellOrderReferContract = source({
  doc,
  title: '销售合同创建',
  key: 'ContractMainID,ContractSubID,SequenceID',
  code: 2,
  filter: {
    合同日期: dates,
    合同部门: pick('Dept'),
    业务员: pick('Person'),
    客户: pick('Bacc'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    合同编号: text('ContractCode'),
  },
  heading: { 销售合同: 'ContractCode' },
  card: [
    { 合同日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 业务部门: 'DeptName', 业务员: 'PersonName' },
    { 生产产品: long(coded('Material')) },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 数量: 'MayReferQuantity' },
  ],
})

/**
 * The delivery date joins the row of amounts through a spread, which leaves the shared amounts as
 * they are for deliveries and returns. Quotation and contract ids are sent with each line, so an
 * order made from either keeps its link to the source.
 */
const lines: Lines = {
  region: 'Order',
  card: [...goods, quantities, { ...amounts, '*交货日期': date('DeliveryDate') }, { 备注: remark('RemarkSub') }],
  sends:
    names(`OrderMainID OrderSubID MatInCode UnitCode UnitBaseRate Quantity InTaxMoney TaxRate InTaxPrice DiscountRate SellingPrice
    IsExistVisualUnit VisualUnitCode VisualUnitBaseRate VisualUnitQuantity DeliveryDate WareHouseCode RemarkSub QuoteMainID
    QuoteSubID QuoteCode ContractCode ContractMainID ContractSubID ContractTypeCode ContractModeCode`),
  checks: { Quantity: '第n条货品数量未填写' },
}

/**
 * A changed contract number empties ContractMainID, because both are sent and the old id would
 * otherwise go out with a number it doesn't belong to. Remark is sent through addressed, which is
 * why it isn't named in sends.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      订单编号: 'OrderCode',
      '*订单日期': date('BillDate', 'Bill'),
      创建方式: 'GenerationTypeName',
      '*部门': pick('Dept'),
      '*经办人': pick('Person'),
      '*客户': pick('Bacc'),
      '*销售类型': wheel('SellType'),
      '*提货方式': wheel('VoteSystemType'),
      工程项目: pick('Project'),
      '*开票类型': wheel('BillingType'),
      付款条件: wheel('PaymentTerm'),
      运输方式: wheel('TransferWay'),
      结算方式: wheel('Settle'),
      合同编号: text('ContractCode'),
      备注: remark('Remark'),
    },
    ...addresses,
  },
  lines,
  sends: [
    ...names(`OrderCode BillDate GenerationTypeNumber VoteSystemTypeCode DeptCode PersonCode BaccCode BillingTypeCode ProjectCode
      ContractCode ContractMainID SettleCode PaymentTermCode TransferWayCode SellTypeCode`),
    ...addressed,
  ],
  checks,
  changed: { ContractCode: empties('ContractMainID') },
}

/**
 * Only manual entry asks for goods to be chosen. The requirement is put on a copy of the lines, so
 * the other two forms don't inherit it.
 */
export const XSSellOrderCreate = create({ ...form, lines: { ...lines, required: '请选择货品' } })

/**
 * The order date is declared again without the second argument that the shared form gives it. Both
 * the header and its 基本信息 group are spread first; without the inner spread the date would be the
 * only field left in that group. The key keeps its place, second after the order number. The
 * lines' OrderMainID is emptied, since the order doesn't have its own yet.
 */
export const XSSellOrderCiteCreate = cite({
  ...form,
  header: { ...form.header, 基本信息: { ...form.header.基本信息, '*订单日期': date('BillDate') } },
  lines: keyless(lines, 'OrderMainID'),
  drafts: { 1: 'QuoteCreate', 2: 'ContractCreate' },
  keeps: ['BillingTypeCode'],
})

/**
 * The shared form is used unchanged, so the lines send the OrderMainID they were loaded with.
 */
export const XSSellOrderUpdate = update(form)

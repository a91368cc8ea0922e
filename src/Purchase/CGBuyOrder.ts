// Purchase orders: goods ordered from one supplier, by hand or from whatever asked for them.
import { amounts, count, goods, quantities } from '../goods'
import {
  byHand,
  cite,
  create,
  date,
  dates,
  details,
  empties,
  list,
  long,
  names,
  pick,
  pickCode,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form, Lines } from '../lib/document/definition'
import { sourceFilter, sourceGoods } from './shared'

/**
 * Ten screens share this: list, details, five sources and three forms. Each source has a code from
 * 1 to 5, and the form for cited orders uses that code to choose its draft.
 */
const doc: Doc = { name: 'CGBuyOrder', title: '采购订单', noun: '订单', stem: 'Order', count, keptAs: 'Buylsshuju' }

/**
 * Orders can also be started from nothing, so this list sets `create`, and `CGBuyOrderCreate` is
 * the form for it. The supplier is picked as Supplier but kept under the Bacc names, as BaccName
 * on the card shows.
 */
export const CGBuyOrder = list({
  doc,
  tabs: ['待提交', '审批中', '待收货', '已完成', '已关闭'],
  filter: {
    订单日期: dates,
    部门: pick('Dept'),
    业务员: pick('Person'),
    采购类型: wheel('PurchaseType'),
    供应商: pick('Supplier', 'Bacc'),
    订单编号: text('OrderCode'),
  },
  heading: { 采购订单: 'OrderCode' },
  badge: 'OrderStatusName',
  card: [
    { 订单日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 部门: 'DeptName', 业务员: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 创建方式: 'GenerationTypeName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

/**
 * `closeAs` names the ID of a line, not of the order. The last row of the goods card sets what has
 * arrived beside what is in stock, apart from the ordered quantity above.
 */
export const CGBuyOrderDetails = details({
  doc,
  header: [
    { 订单编号: 'OrderCode', 订单日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 合同编号: 'ContractCode' },
    { 创建方式: 'GenerationTypeName', 工程项目: 'ProjectName' },
    { 开票类型: 'BillingTypeName', 付款条件: 'PaymentTermName' },
    { 运输方式: 'TransferWayName', 结算方式: 'SettleName' },
    { 供应商: long('BaccName') },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 交货日期: 'DeliveryDate', 数量: 'Quantity' },
        { 申请部门: 'ApplyDeptName', 单价: 'InTaxPrice' },
        { 申请人: 'ApplyPersonName', 金额: 'InTaxMoney' },
        { 备注: long('RemarkSub') },
        { 到货数量: 'EPlanningQuantity', 入库数量: 'EContractQuantity' },
      ],
    },
    审批信息: 'approvals',
  },
  close: true,
  closeAs: 'OrderSubID',
})

// ---- What orders are made from

export const CGBuyOrderReferSellOrder = source({
  doc,
  title: '销售缺口创建',
  key: 'OrderMainID,OrderSubID,RabbetStockQuantity',
  code: 1,
  filter: { ...sourceFilter('订货日期', '销售部门', '销售员'), 销售订单: text('SellOrderCode') },
  heading: { 销售订单: 'OrderCode' },
  card: [
    { 订货日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 销售部门: 'DeptName', 销售员: 'PersonName' },
    ...sourceGoods({ 数量: 'RabbetStockQuantity' }),
    { 交货日期: 'DeliveryDate' },
  ],
})

/**
 * Code 2 has to match 'InquiryCreate' in the drafts of `CGBuyOrderCiteCreate`. The key names its
 * fields by place: the inquiry's IDs come first, then the requisition's, the quantity fifth and
 * the plan's last, so they can't be taken for the order used by plans.
 */
export const CGBuyOrderReferInquiry = source({
  doc,
  title: '采购询价创建',
  key: 'InquiryMainID,InquirySubID,RequisiteMainID,RequisiteSubID,MayReferQuantity,PlanningMainID,PlanningSubID',
  code: 2,
  filter: {
    ...sourceFilter('询价日期', '询价部门', '业务员'),
    供应商: pickCode('Supplier', 'Bacc'),
    询价编号: text('InquiryCode'),
  },
  heading: { 采购询价: 'InquiryCode' },
  card: [
    { 询价日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 询价部门: 'DeptName', 业务员: 'PersonName' },
    ...sourceGoods({ 数量: 'MayReferQuantity' }),
    { 需求日期: 'RequireDate' },
  ],
})

/**
 * Carries the requisition's IDs behind the plan's own, so an order made from a plan can still name
 * the request it goes back to. The card shows that request's number for the same reason.
 */
export const CGBuyOrderReferPlanning = source({
  doc,
  title: '采购计划创建',
  key: 'PlanningMainID,PlanningSubID,RequisiteMainID,RequisiteSubID,MayReferQuantity',
  code: 3,
  filter: { ...sourceFilter('计划日期', '计划部门', '计划人'), 计划单号: text('PlanningCode') },
  heading: { 采购计划: 'PlanningCode' },
  card: [
    { 计划日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    { 采购申请: 'RequisiteCode', 需求日期: 'RequireDate' },
    ...sourceGoods({ 数量: 'MayReferQuantity' }),
  ],
})

/**
 * A requisition is where its own chain begins, so the key needs just its two IDs and the quantity
 * that may still be taken.
 */
export const CGBuyOrderReferRequisite = source({
  doc,
  title: '采购申请创建',
  key: 'RequisiteMainID,RequisiteSubID,MayReferQuantity',
  code: 4,
  filter: {
    ...sourceFilter('申请日期', '申请部门', '申请人'),
    供应商: pickCode('Supplier', 'Bacc'),
    申请单号: text('RequisiteCode'),
  },
  heading: { 采购申请: 'RequisiteCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    ...sourceGoods({ 数量: 'MayReferQuantity' }),
    { 需求日期: 'RequireDate' },
  ],
})

/**
 * The third place of this key is SequenceID, where the other sources carry a quantity;
 * MayReferQuantity is only shown. Lines send SequenceID along with both contract IDs.
 */
export const CGBuyOrderReferContract = source({
  doc,
  title: '采购合同创建',
  key: 'ContractMainID,ContractSubID,SequenceID',
  code: 5,
  filter: {
    ...sourceFilter('合同日期', '合同部门', '业务员'),
    供应商: pick('Supplier', 'Bacc'),
    合同编号: text('ContractCode'),
  },
  heading: { 采购合同: 'ContractCode' },
  card: [
    { 合同日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 合同部门: 'DeptName', 业务员: 'PersonName' },
    ...sourceGoods({ 数量: 'MayReferQuantity' }),
    { 需求日期: 'RequireDate' },
  ],
})

// ---- Forms

const lines: Lines = {
  card: [...goods, quantities, { ...amounts, '*交货日期': date('DeliveryDate') }, { 备注: remark('RemarkSub') }],
  sends: names(`OrderSubID MatInCode UnitCode UnitBaseRate Quantity InTaxMoney TaxRate InTaxPrice DeliveryDate RemarkSub
    ApplyDeptCode ApplyPersonCode ProjectCode IsExistVisualUnit VisualUnitCode VisualUnitBaseRate VisualUnitQuantity
    RequisiteMainID RequisiteSubID RequisiteCode ContractCode ContractMainID ContractSubID SequenceID ContractRowGUID
    ContractTypeCode ContractModeCode InquiryCode InquiryMainID InquirySubID PlanningCode PlanningMainID PlanningSubID
    SellOrderMainID SellOrderSubID SellOrderCode RequireDate`),
  blank: names('MatInCode UnitCode UnitBaseRate ApplyDeptCode ApplyPersonCode ProjectCode VisualUnitCode VisualUnitBaseRate'),
  format: {
    // The server keeps the day of delivery where requisitions have theirs.
    RequireDate: ({ DeliveryDate }) => String(DeliveryDate ?? ''),
    // The day the user enters leaves as RequireDate through the function above, and this field
    // carries only a space. The two belong together: dropping the other one would lose the date.
    // Neither changes the line, so the form goes on showing the entered day.
    DeliveryDate: () => ' ',
  },
  checks: { Quantity: '第n条货品数量未填写' },
}

/**
 * The base of all three forms. It doesn't send OrderCode, which updating adds. Changing the
 * contract's number by hand empties ContractMainID, since the old ID would otherwise go on
 * pointing to the former contract.
 */
const form: Form = {
  doc,
  header: {
    基本信息填写: {
      订单编号: 'OrderCode',
      '*订单日期': date('BillDate'),
      创建方式: 'GenerationTypeName',
      '*部门': pick('Dept'),
      '*经办人': pick('Person'),
      '*供应商': pick('Supplier', 'Bacc'),
      '*采购类型': wheel('PurchaseType'),
      '*开票类型': wheel('BillingType'),
      付款条件: wheel('PaymentTerm'),
      运输方式: wheel('TransferWay'),
      结算方式: wheel('Settle'),
      工程项目: pick('Project'),
      合同编号: text('ContractCode'),
      备注: remark('Remark'),
    },
  },
  lines,
  sends: names(`BillDate GenerationTypeNumber DeptCode PersonCode PurchaseTypeCode ProjectCode BaccCode TransferWayCode SettleCode
    PaymentTermCode ContractMainID ContractCode BillingTypeCode Remark`),
  checks: {
    PurchaseTypeCode: '请填写采购类型',
    BillingTypeCode: '请填写开票类型',
    DeptCode: '请填写部门',
    PersonCode: '请填写经办人',
    BaccCode: '请填写供应商',
  },
  changed: { ContractCode: empties('ContractMainID') },
}

/**
 * Only orders entered by hand insist on a price and on at least one product. The inner spread of
 * `lines.checks` keeps the check on quantity, which a bare `checks` would replace. `lines` itself
 * stays unchanged, so the other two forms don't get these rules.
 */
export const CGBuyOrderCreate = create({
  ...form,
  lines: { ...lines, required: '请选择货品', checks: { ...lines.checks, InTaxPrice: '第n条货品单价未填写' } },
})

/**
 * The numbers are the `code` values of the sources above, 1 for sales orders up to 5 for
 * contracts. A new source needs an entry here under its own code, or there is no draft to ask for.
 */
export const CGBuyOrderCiteCreate = cite({
  ...form,
  drafts: { 1: 'SellOrderCreate', 2: 'InquiryCreate', 3: 'PlanningCreate', 4: 'RequisiteCreate', 5: 'ContractCreate' },
  keeps: ['BillingTypeCode', 'ContractMainID', 'ContractCode', 'Remark'],
})

/**
 * An existing order has a number, so OrderCode is sent before the common fields. SequenceID joins
 * the blank names in a new array, leaving the shared `lines` alone. The `!` is there because the
 * type allows `blank` to be absent, though it is set above.
 */
export const CGBuyOrderUpdate = update({
  ...form,
  lines: { ...lines, blank: [...lines.blank!, 'SequenceID'] },
  sends: ['OrderCode', ...form.sends],
  loaded: byHand,
})

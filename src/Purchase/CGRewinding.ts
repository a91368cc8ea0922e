// Arrival notices: what suppliers have delivered on purchase orders, before it is inspected and received into stock.
import { amounts, count, goods, quantities } from '../goods'
import {
  byHand,
  cite,
  create,
  date,
  dates,
  details,
  flag,
  list,
  long,
  names,
  number,
  pick,
  pickCode,
  remark,
  source,
  text,
  toggle,
  update,
  wheel,
} from '../lib/document/definition'
import type { Card, Doc, Fields, Form, Lines, Row } from '../lib/document/definition'
import { sourceGoods } from './shared'

/**
 * Describes arrival notices through a list, details, a source page of order lines and three forms.
 * The forms differ mainly in what they insist on: known is asked for by all of them, drafting from
 * an order adds warehouse and quantity, writing by hand adds pieces as well, and changing a notice
 * falls back to known. Their line cards all come from delivered, which takes the rows of figures
 * as arguments. All three inherit the return to the list after saving.
 */
const doc: Doc = { name: 'CGRewinding', title: '采购到货', noun: '到货单', stem: 'Rewinding', count }

export const CGRewinding = list({
  doc,
  tabs: ['待审核', '质检中', '待入库', '已入库'],
  filter: {
    到货日期: dates,
    采购部门: pick('Dept'),
    仓库: wheel('WareHouse'),
    供应商: pickCode('Supplier', 'Bacc'),
    订单编号: text('OrderCode'),
    到货单号: text('RewindingCode'),
  },
  heading: { 到货单号: 'RewindingCode' },
  badge: 'RewindingStatusName',
  card: [
    { 到货日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 部门: 'DeptName', 业务员: 'PersonName' },
    { 仓库: 'WareHouseName', 创建方式: 'GenerationTypeName' },
    { 采购类型: 'PurchaseTypeName' },
    { 订单编号: long('OrderCode') },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

/** What the server says of it; a bare yes or no is put into words. */
const cited = (line: Row) => (typeof line.IsReferCreate === 'boolean' ? flag('IsReferCreate')(line) : line.IsReferCreate)

export const CGRewindingDetails = details({
  doc,
  header: [
    { 到货单号: 'RewindingCode', 到货日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 仓库: 'WareHouseName' },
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
        { 批号: 'ProductNumber', 数量: 'Quantity' },
        { 检验: flag('IsInspect'), 单价: 'InTaxPrice' },
        { 申请部门: 'ApplyDeptName', 金额: 'InTaxMoney' },
        { 申请人: 'ApplyPersonName', 税率: 'TaxRate' },
        { 引用: cited, 工程项目: 'ProjectName' },
        { 备注: long('RemarkSub') },
        { 可接收量: 'ECanReceiveQuantity', 入库数量: 'EReceiveQuantity' },
        { 需退回量: 'EMustReturnQuantity', 拒收数量: 'EReturnQuantity' },
        { 质检状态: 'InspectStatusName', 检验结果: 'InspectResultName' },
      ],
    },
    审批信息: 'approvals',
  },
})

/**
 * What is picked here goes on to the form named in opens. The quantity on the card is
 * MayReferQuantity, the same member as in the key, so a buyer sees what is left to refer to and
 * not the full order.
 */
export const CGRewindingReferOrder = source({
  doc,
  title: '采购订单创建',
  key: 'OrderMainID,OrderSubID,MayReferQuantity',
  opens: 'CGRewindingCiteCreate',
  filter: {
    订货日期: dates,
    采购部门: pick('Dept'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    供应商: pick('Supplier', 'Bacc'),
    订单编号: text('OrderCode'),
  },
  asks: { PersonCode: '' },
  heading: { 采购订单: 'OrderCode' },
  card: [
    { 订单日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 采购部门: 'DeptName', 业务员: 'PersonName' },
    ...sourceGoods({ 数量: 'MayReferQuantity' }),
    { 交货日期: 'DeliveryDate' },
  ],
})

/**
 * Used by all three forms. CGRewindingCreate replaces the controls for 供应商 and 开票类型 under the same
 * labels, so they keep their places; a label changed here has to be changed there too, or the
 * field would appear twice.
 */
const basic: Fields = {
  到货单号: 'RewindingCode',
  '*到货日期': date('BillDate'),
  创建方式: 'GenerationTypeName',
  '*部门': pick('Dept'),
  '*经办人': pick('Person'),
  '*供应商': pick('Bacc'),
  '*采购类型': wheel('PurchaseType'),
  '*仓库': wheel('WareHouse'),
  '*开票类型': wheel('BillingType'),
  付款条件: wheel('PaymentTerm'),
  运输方式: wheel('TransferWay'),
  结算方式: wheel('Settle'),
  备注: remark('Remark'),
}

/**
 * Puts the given rows between who asked for the goods and the batch number. It takes any number of
 * rows: unloaded passes two with fields to type in, the update passes quantities and amounts from
 * ../goods.
 */
const delivered = (...figures: Fields[]): Card => [
  { 申请部门: 'ApplyDeptName', 申请人: 'ApplyPersonName', 引用: flag('IsReferCreate') },
  ...figures,
  { '*批号': text('ProductNumber'), 检验: toggle('IsInspect') },
  { 备注: remark('RemarkSub') },
]
/** Whoever unloads has to say how much there is; what it costs may come later. */
const unloaded = delivered(
  { '*数量': number('Quantity'), '*件数': number('VisualUnitQuantity'), 单价: number('InTaxPrice') },
  { 金额: number('InTaxMoney'), 税率: number('TaxRate') },
)
/**
 * Has no checks on purpose of its use: form and CGRewindingCreate each add theirs, and
 * CGRewindingUpdate adds none. A check written here would reach the update too and hold back a
 * notice whose quantity isn't known yet.
 */
const lines: Lines = {
  card: [...goods, ...unloaded],
  sends:
    names(`RewindingMainID RewindingSubID MatInCode UnitCode UnitBaseRate Quantity InTaxMoney TaxRate InTaxPrice ProductNumber
    RemarkSub ApplyDeptCode ApplyPersonCode ProjectCode IsExistVisualUnit VisualUnitCode VisualUnitBaseRate VisualUnitQuantity
    IsInspect IsReferCreate OrderMainID OrderSubID OrderCode`),
  blank: names(`RewindingMainID MatInCode UnitCode UnitBaseRate ApplyDeptCode ApplyPersonCode ProjectCode VisualUnitCode
    VisualUnitBaseRate`),
}
const filled = { Quantity: '第n条货品数量未填写' }

/**
 * Anything added here is demanded by every form, the update included. The warehouse is therefore
 * added in form and not here.
 */
const known = {
  PurchaseTypeCode: '请填写采购类型',
  BillingTypeCode: '请填写开票类型',
  DeptCode: '请填写部门',
  PersonCode: '请填写经办人',
  BaccCode: '请填写供应商',
}

const form: Form = {
  doc,
  header: { 基本信息: basic },
  lines: { ...lines, checks: filled },
  sends: names(`BillDate RewindingMainID RewindingCode GenerationTypeNumber DeptCode PersonCode PurchaseTypeCode BaccCode
    TransferWayCode SettleCode PaymentTermCode WareHouseCode BillingTypeCode OrderCode Remark`),
  checks: { ...known, WareHouseCode: '请填写仓库' },
  saved: { then: 'list' },
}

/**
 * One source page leads here, so drafts is a single name and not a map by code. Card and checks
 * are those of form, which means a missing quantity stops it but missing pieces don't.
 */
export const CGRewindingCiteCreate = cite({
  ...form,
  drafts: 'OrderCreate',
  keeps: names('RewindingMainID RewindingCode WareHouseCode BillingTypeCode OrderCode Remark'),
})

/**
 * Copies doc to add a rate to count, so the list and the other forms keep the plain one; without
 * the inner ...count, the rate would be all that is left of it. The card is put together from
 * unloaded without goods, with specification, unit and character written out. The check on pieces
 * stands before the one on quantity.
 */
export const CGRewindingCreate = create({
  ...form,
  doc: { ...doc, count: { ...count, rate: 'VisualUnitBaseRate' } },
  header: {
    基本信息: { ...basic, '*供应商': pick('Supplier', 'Bacc'), '*开票类型': wheel('KnownBillingType', 'BillingType') },
  },
  lines: {
    ...lines,
    card: [{ 规格型号: 'SpeciModel', 单位: 'UnitName' }, { 属性: 'MaterialCharacter' }, ...unloaded],
    checks: { VisualUnitQuantity: '第n条货品件数未填写', ...filled },
  },
})

/** What has arrived may be written down before anybody knows where it will lie, or how much it is. */
export const CGRewindingUpdate = update({
  ...form,
  header: { 基本信息填写: basic },
  lines: { ...lines, card: [...goods, ...delivered(quantities, amounts)] },
  checks: known,
  loaded: byHand,
})

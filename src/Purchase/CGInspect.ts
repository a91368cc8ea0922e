// Incoming inspections: how much of what has arrived can be received, and how much goes back to the supplier.
import { goods } from '../goods'
import {
  cite,
  date,
  dates,
  details,
  isSet,
  list,
  long,
  names,
  number,
  pick,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form, Lines } from '../lib/document/definition'
import { sourceGoods } from './shared'

/**
 * Describes inspection sheets page by page: a list, the details, a source page of arrival lines
 * waiting to be inspected, and two forms. Both forms spread the same form and lines and then
 * override what differs, so a change to either constant reaches creating and updating alike. A new
 * sheet is drafted from arrivals, and RewindingMainID and RewindingSubID stay among the fields of
 * its lines to tie each to the arrival line it came from.
 */
const doc: Doc = {
  name: 'CGInspect',
  title: '采购质检',
  noun: '订单',
  named: 'OrderCode',
  stem: 'Inspect',
  count: { quantity: 'Quantity' },
}

export const CGInspect = list({
  doc,
  tabs: ['待审核', '已审核'],
  filter: {
    检验日期: dates,
    检验部门: pick('Dept'),
    仓库: wheel('WareHouse'),
    供应商: pick('Supplier', 'Bacc'),
    订单编号: text('OrderCode'),
    检验单号: text('InspectCode'),
  },
  heading: { 检验单号: 'InspectCode' },
  badge: 'InspectStatusName',
  card: [
    { 检验日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 到货单号: 'RewindingCode' },
    { 检验部门: 'DeptName', 订单编号: 'OrderCode' },
    { 经办人: 'PersonName', 检验方法: 'InspectMethodName' },
    { 采购类型: 'PurchaseTypeName', 仓库: 'WareHouseName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

export const CGInspectDetails = details({
  doc,
  header: [
    { 检验单号: 'InspectCode', 检验日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 创建方式: 'GenerationTypeName' },
    { 仓库: 'WareHouseName', 检验方法: 'InspectMethodName' },
    { 订单编号: 'OrderCode', 到货编号: 'RewindingCode' },
    { 供应商: long('BaccName') },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      number: 'OrderSubID',
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 批号: 'ProductNumber', 数量: 'Quantity' },
        { 可接收量: 'CanReceiveQuantity', 需退回量: 'MustReturnQuantity' },
        { 检验结果: 'InspectResultName' },
        { 备注: long('RemarkSub') },
      ],
    },
    审批信息: 'approvals',
  },
  totals: {},
})

/**
 * The key names three members in a fixed order: the two identifiers of the arrival line, then the
 * quantity that may still be referred to. The card shows Quantity, which is another member than
 * the MayReferQuantity in the key, so the two figures may differ.
 */
export const CGInspectReferRewinding = source({
  doc,
  title: '采购到货创建',
  key: 'RewindingMainID,RewindingSubID,MayReferQuantity',
  filter: {
    到货日期: dates,
    采购部门: pick('Dept'),
    仓库: wheel('WareHouse'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    供应商: pick('Supplier', 'Bacc'),
    订单编号: text('OrderCode'),
    到货单号: text('RewindingCode'),
  },
  heading: { 到货单号: 'RewindingCode' },
  card: [
    { 到货日期: 'BillDate' },
    { 供应商: 'BaccName' },
    { 部门: 'DeptName', 业务员: 'PersonName' },
    ...sourceGoods({ 数量: 'Quantity' }),
    { 订单编号: 'OrderCode', 仓库: 'WareHouseName' },
  ],
})

const lines: Lines = {
  card: [
    ...goods,
    { 收货数量: 'Quantity', 批号: 'ProductNumber' },
    { '*件数': number('VisualUnitQuantity'), '*检验结果': wheel('InspectResult') },
    { '*可接收量': number('CanReceiveQuantity'), '*需退回量': number('MustReturnQuantity') },
    { 备注: remark('RemarkSub') },
  ],
  sends: names(`InspectMainID InspectSubID MatInCode UnitCode UnitBaseRate Quantity CanReceiveQuantity MustReturnQuantity
    ProductNumber InspectResultCode RemarkSub IsExistVisualUnit VisualUnitCode VisualUnitBaseRate VisualUnitQuantity
    RewindingMainID RewindingSubID RewindingCode OrderMainID OrderSubID OrderCode`),
  checks: {
    // Only some goods are counted in pieces.
    VisualUnitQuantity: ({ IsExistVisualUnit, VisualUnitQuantity }, number) =>
      isSet(IsExistVisualUnit) && !Number(VisualUnitQuantity) ? `第${number}条货品件数未填写` : undefined,
  },
}

/**
 * The order and arrival numbers are plain member names here, not controls, so they can be read but
 * not entered. They are still listed in sends, beside the codes of what was picked.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      检验单号: 'InspectCode',
      '*到货日期': date('BillDate'),
      创建方式: 'GenerationTypeName',
      '*部门': pick('Dept'),
      '*经办人': pick('Person'),
      '*供应商': pick('Supplier', 'Bacc'),
      '*采购类型': wheel('PurchaseType'),
      '*仓库': wheel('WareHouse'),
      '*检验方法': wheel('InspectMethod'),
      订单编号: 'OrderCode',
      到货编号: 'RewindingCode',
      备注: remark('Remark'),
    },
  },
  lines,
  sends: names(`BillDate InspectMainID InspectCode GenerationTypeNumber DeptCode PersonCode PurchaseTypeCode BaccCode
    InspectMethodCode WareHouseCode RewindingCode OrderCode Remark`),
  checks: { PurchaseTypeCode: '请填写采购类型', DeptCode: '请填写部门', PersonCode: '请填写经办人' },
  totals: {},
}

/**
 * This lines replaces form.lines as a whole, since it comes after the spread. Spreading the
 * constant inside it is what keeps the card, sends and the check on pieces; only the message for a
 * sheet without lines is new.
 */
export const CGInspectCreate = cite({
  ...form,
  lines: { ...lines, required: '请先在“采购到货创建”里选择到货单' },
  drafts: 'RewindingCreate',
  keeps: names('InspectMainID InspectCode InspectMethodCode Remark'),
})

/** Whoever changes an inspection has looked at the goods again today. */
export const CGInspectUpdate = update({
  ...form,
  lines: { ...lines, renumber: true },
  keeps: ['BillDate'],
})

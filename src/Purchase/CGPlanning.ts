// Purchase plans: what was requisitioned, gathered to be bought together. Each remembers which requisitions it serves.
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
import type { Doc, Form, Format, Row } from '../lib/document/definition'
import { count, sourceFilter, sourceGoods, wanted } from './shared'

/**
 * Describes purchase plans from the list to two forms, one drafting a plan from picked requisition
 * lines and one changing it. Both forms carry two sets of records: the lines of the plan, which
 * are shown, and RequisiteTable, whose card is empty. PlanningSubID joins the two, so it has to
 * stay stable while the form is open, and removing a line means removing its records from the
 * table as well.
 */
const doc: Doc = { name: 'CGPlanning', title: '采购计划', stem: 'Planning', count }

export const CGPlanning = list({
  doc,
  tabs: ['未提交', '审批中', '执行中', '已到货'],
  filter: {
    计划日期: dates,
    计划部门: pick('Dept'),
    计划人: pick('Person'),
    执行方式: wheel('ExecutionType'),
    计划单号: text('PlanningCode'),
  },
  heading: { 计划单号: 'PlanningCode' },
  badge: 'PlanningStatusName',
  card: [
    { 计划日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 执行方式: 'ExecutionTypeName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

export const CGPlanningDetails = details({
  doc,
  header: [
    { 计划单号: 'PlanningCode', 计划日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 执行方式: 'ExecutionTypeName' },
    { 创建方式: 'GenerationTypeName' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 需求日期: 'RequireDate', 数量: 'Quantity' },
        { 备注: long('RemarkSub') },
        { 合同数量: 'EContractQuantity', 订购数量: 'EOrderQuantity', 入库数量: 'EInOutQuantity' },
      ],
    },
    审批信息: 'approvals',
  },
})

export const CGPlanningReferRequisite = source({
  doc,
  title: '采购申请创建',
  key: 'RequisiteMainID,RequisiteSubID,MayReferQuantity',
  filter: { ...sourceFilter('申请日期', '申请部门', '申请人'), 申请单号: text('RequisiteCode') },
  heading: { 采购申请: 'RequisiteCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    ...sourceGoods({ 数量: 'Quantity' }),
    { 需求日期: 'RequireDate' },
  ],
  stock: { none: '暂无库存', place: coded('WareHouse'), label: '库存' },
})

/** Which line of the plan serves which line of a requisition, and how much of it. Nobody sees that; it goes back as it came. */
const served = names(`PlanningMainID PlanningSubID RequisiteMainID RequisiteSubID RequisiteCode ProjectCode DeptCode PersonCode
  MatInCode UnitCode UnitBaseRate Quantity IsExistVisualUnit VisualUnitCode VisualUnitBaseRate VisualUnitQuantity RemarkSub`)
/**
 * Turns the number into trimmed text, so that 12, '12' and ' 12 ' all mean the same line. Records
 * are expected to have a PlanningSubID: without one, the text is 'undefined' for each of them, and
 * they would count as one line.
 */
const lineOf = ({ PlanningSubID }: Row) => String(PlanningSubID).trim()
/** As it came: its figures aren't cut to any decimals, nor is its plan the one on the form. */
const unchanged = names('PlanningMainID Quantity VisualUnitQuantity').map((name): [string, Format] => [
  name,
  record => (record[name] == null ? ' ' : String(record[name]).trim()),
])

/**
 * What follows ...wanted replaces what it brought. renumber is off because RequisiteTable points
 * at lines by PlanningSubID; numbered afresh, a line could end up with the records of another. In
 * that table, unchanged gives a Quantity of 12.34567 back as '12.34567', and a missing one as a
 * single space. IsExistVisualUnit is the one served member left out of blank.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      计划单号: 'PlanningCode',
      '*计划日期': date('BillDate'),
      创建方式: 'GenerationTypeName',
      '*部门': pick('Dept'),
      '*经办人': pick('Person'),
      '*执行方式': wheel('ExecutionType'),
      '*采购类型': wheel('PurchaseType'),
      备注: remark('Remark'),
    },
  },
  lines: {
    ...wanted,
    sends: ['PlanningSubID', ...wanted.sends],
    own: names('Quantity UnitCode UnitName UnitBaseRate'),
    blank: names(`MatInCode UnitCode UnitBaseRate SellOrderMainID SellOrderSubID SellOrderCode VisualUnitCode
      VisualUnitBaseRate`),
    checks: { VisualUnitQuantity: '第n条货品件数未填写', Quantity: '第n条货品数量未填写' },
    renumber: false,
  },
  tables: {
    申请明细: {
      table: 'RequisiteTable',
      card: [],
      sends: served,
      blank: served.filter(name => name !== 'IsExistVisualUnit'),
      format: Object.fromEntries(unchanged),
    },
  },
  sends: names('BillDate GenerationTypeNumber DeptCode PersonCode PurchaseTypeCode Remark ExecutionTypeCode'),
  checks: {
    PurchaseTypeCode: '请填写采购类型',
    ExecutionTypeCode: '请填写执行方式',
    DeptCode: '请填写部门',
    PersonCode: '请填写经办人',
  },
  /** What a line was to serve is free again when the line is gone. */
  deleted({ tables }, line) {
    tables.RequisiteTable = (tables.RequisiteTable ?? []).filter(record => lineOf(record) !== lineOf(line))
  },
}

export const CGPlanningCreate = cite({
  ...form,
  title: '采购计划[创建]',
  drafts: 'RequisiteCreate',
  keeps: ['ExecutionTypeCode', 'Remark'],
})

/**
 * PlanningCode is shown by both forms but sent only by this one. It is appended to a copy, so the
 * list of fields used for creating doesn't change.
 */
export const CGPlanningUpdate = update({ ...form, sends: [...form.sends, 'PlanningCode'], keeps: ['BillDate'] })

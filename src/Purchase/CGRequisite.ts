// Purchase requisitions: what a department wants bought, asked for by hand or for what sales orders and production lack.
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
  pick,
  remark,
  source,
  text,
  toggle,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form } from '../lib/document/definition'
import { count, sourceFilter, sourceGoods, wanted } from './shared'

/**
 * Describes requisitions through a list, details, two source pages for shortages and three forms.
 * The forms share one base, whose lines in turn build on wanted from ./shared. One form starts by
 * hand and checks its lines more strictly, one starts from a shortage, where the code of the
 * source page selects the draft, and one changes what is stored. Later spreads win throughout, so
 * an override has to stand after ...form or ...wanted to count.
 */
const doc: Doc = { name: 'CGRequisite', title: '采购申请', stem: 'Requisite', count, keptAs: 'lsshuju' }

export const CGRequisite = list({
  doc,
  tabs: ['未提交', '审批中', '订货中', '已到货', '已关闭'],
  filter: {
    申请日期: dates,
    申请部门: pick('Dept'),
    申请人: pick('Person'),
    采购类型: wheel('PurchaseType'),
    工程项目: pick('Project'),
    申请单号: text('RequisiteCode'),
  },
  heading: { 请购单号: 'RequisiteCode' },
  badge: 'RequisiteStatusName',
  card: [
    { 申请日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 创建方式: 'GenerationTypeName' },
    { 紧急采购: flag('ExigenceFlag'), 工程项目: 'ProjectName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

export const CGRequisiteDetails = details({
  doc,
  header: [
    { 请购单号: 'RequisiteCode', 申请日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 紧急采购: flag('ExigenceFlag'), 创建方式: 'GenerationTypeName' },
    { 采购类型: 'PurchaseTypeName', 工程项目: 'ProjectName' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 需求日期: 'RequireDate', 数量: 'Quantity' },
        { 销售订单: 'SellOrderCode' },
        { 备注: long('RemarkSub') },
        { 计划数量: 'EPlanningQuantity', 合同数量: 'EContractQuantity', 订购数量: 'EOrderQuantity' },
        { 订购关闭: 'EOrderCloseQuantity', 入库数量: 'EInOutQuantity', 关闭数量: 'ECloseQuantity' },
      ],
    },
    审批信息: 'approvals',
  },
  close: true,
  stock: { numbered: true },
})

/**
 * Code 1 is the key of SellOrderCreate in the drafts of CGRequisiteCiteCreate. The key takes
 * RabbetStockQuantity while the card shows RabbetQuantity, so the figure on the page isn't the one
 * in the key.
 */
export const CGRequisiteReferSellOrder = source({
  doc,
  title: '销售缺口创建',
  key: 'OrderMainID,OrderSubID,RabbetStockQuantity',
  code: 1,
  filter: { ...sourceFilter('订货日期', '销售部门', '销售员'), 销售订单: text('SellOrderCode') },
  heading: { 销售订单: 'OrderCode' },
  card: [
    { 订货日期: 'BillDate' },
    { 销售部门: 'DeptName', 销售员: 'PersonName' },
    ...sourceGoods({ 缺口量: 'RabbetQuantity' }),
    { 交货日期: 'DeliveryDate' },
  ],
})

/**
 * Such a shortage belongs to a good and not to a bill, so the key names the good and its unit
 * where the sales source names an order line. Code 2 leads to ProductCreate.
 */
export const CGRequisiteReferProduct = source({
  doc,
  title: '生产缺口创建',
  key: 'MatInCode,UnitCode,RabbetStockQuantity',
  code: 2,
  filter: { 货品编号: pick('Material'), 货品分类: pick('MaterialSort') },
  unfiltered: ' ',
  heading: { '': 'MaterialName' },
  card: [
    { 货品编码: 'MaterialCode' },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 缺口量: 'RabbetQuantity' },
    { 需求总量: 'SellOrderQuantity', 安全库存: 'SafetyStockQuantity' },
    { 现有库存: 'InventoryQuantity', 在采购量: 'ROCOrderQuantity' },
    { 在生产量: 'PRCOrderQuantity' },
  ],
})

/**
 * The checks here replace any that wanted may bring, which leaves Quantity as the one thing asked
 * of a line. RequisiteSubID is put in front of the fields wanted sends, and without it they would
 * go out with no number of their own.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      请购单号: 'RequisiteCode',
      '*申请日期': date('BillDate'),
      创建方式: 'GenerationTypeName',
      '*部门': pick('Dept'),
      '*经办人': pick('Person'),
      '*采购类型': wheel('PurchaseType'),
      工程项目: pick('Project'),
      紧急采购: toggle('ExigenceFlag'),
      备注: remark('Remark'),
    },
  },
  lines: {
    ...wanted,
    sends: ['RequisiteSubID', ...wanted.sends],
    checks: { Quantity: '第n条货品数量未填写' },
  },
  sends: names('BillDate GenerationTypeNumber DeptCode PersonCode PurchaseTypeCode ProjectCode ExigenceFlag Remark'),
  checks: { PurchaseTypeCode: '请填写采购类型', DeptCode: '请填写部门', PersonCode: '请填写经办人' },
}

/**
 * The exclamation marks tell TypeScript that form.lines is there, which its type leaves open; it
 * is set just above. Spreading its checks keeps the one on Quantity beside the new one on
 * RequireDate. Without that inner spread, a line with a date but no quantity would pass.
 */
export const CGRequisiteCreate = create({
  ...form,
  lines: {
    ...form.lines!,
    required: '请选择货品',
    checks: { ...form.lines!.checks, RequireDate: '第n条货品需求日期未填写' },
  },
})

/**
 * Takes the lines of form as they are, so neither a date for each line nor a message about missing
 * goods is added here. Both belong to CGRequisiteCreate alone.
 */
export const CGRequisiteCiteCreate = cite({
  ...form,
  drafts: { 1: 'SellOrderCreate', 2: 'ProductCreate' },
  keeps: ['Remark'],
  saved: { then: 'list' },
})

/**
 * A requisition can be changed without a RequireDate on its lines, since the check for it was
 * added to a copy and never to form.
 */
export const CGRequisiteUpdate = update({ ...form, keeps: ['BillDate'], loaded: byHand })

// Production tasks: what a workshop makes for one production order, with its materials and processes.
import { cite, coded, date, dates, details, flag, list, long, pick, remark, source, update } from '../lib/document/definition'
import type { Doc, Form, Records } from '../lib/document/definition'
import { bom, needed, ofOrders, byProcess, routing, stepsOf, taskFields, taskFilter, taskRules, taskSends, used } from './shared'

/**
 * Declares the screens of production tasks, from the production order they are made from to their
 * execution. Two record tables, processes and turnover, are defined once and shown both in the
 * details and, through the function tables, on the forms. Fields, sent members and rules common to
 * tasks come from shared and also serve the assembly tasks, so a change to them there reaches both
 * documents. SCPRCTaskReferPRCOrder offers the orders, SCPRCTaskCreate fills in the draft, and
 * SCPRCTaskUpdate edits the stored task.
 */
const doc: Doc = { name: 'SCPRCTask', title: '生产任务', noun: '计划', stem: 'PRCTask', key: 'PRCTaskID' }

export const SCPRCTask = list({
  doc,
  tabs: ['待审核', '待下达', '已下达', '已执行', '已完工'],
  status: 'Task',
  filter: { 安排日期: dates, ...taskFilter },
  heading: { 生产任务: 'PRCTaskCode' },
  badge: 'TaskStatusName',
  card: [
    { 计划日期: 'BillDate' },
    { 生产计划: 'PRCOrderCode', 生产车间: 'DeptName' },
    { 任务类型: 'TaskTypeName', 生产线: 'ProductLineName' },
    { 生产产品: coded('Material') },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 产品属性: 'MaterialCharacter', 任务数量: 'TaskQuantity' },
    { 生产批号: 'BatchNumber', 交货日期: 'DeliveryDate' },
    { 相关单位: 'BaccName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  fold: {
    显示执行信息: [
      { 产出总量: 'EDeliveryTaskQuantity', 产出正品: 'EDeliveryDeliveryQuantity' },
      { 产出废品: 'EDeliveryScrapQuantity', 完工日期: 'EDeliveryDate' },
    ],
  },
})

/**
 * Because card follows the spread, it replaces any card that byProcess might bring, while table
 * stands before it and would give way. The last three members are yes-or-no values and need flag
 * to be shown as such.
 */
const processes: Records = {
  table: 'ROSRequirementTable',
  ...byProcess,
  card: [
    { 单位: 'MeasureUnitName', 计划数量: 'TaskQuantity' },
    { 安排数量: 'AssignQuantity', 现存数量: 'ExtantQuantity' },
    { 正品量: 'VerifyDeliveryQuantity', 正品工时: 'DeliveryDuration' },
    { 废品量: 'VerifyScrapQuantity', 废品工时: 'ScrapDuration' },
    { 消耗耗量: 'FeedQuantity', 消耗工时: 'WorkDuration' },
    { 质检: flag('IsQualityVerify'), 委外: flag('IsExecCommission') },
    { 末道工序: flag('IsDestinationOutput') },
  ],
}
/**
 * Good and scrap amounts carry a leading E here, EVerifyDeliveryQuantity and EVerifyScrapQuantity,
 * unlike in processes, so the two cards can't swap lines.
 */
const turnover: Records = {
  table: 'ProcessTaskTable',
  ...byProcess,
  card: [
    { 单位: 'MeasureUnitName', 加工量: 'TaskQuantity' },
    { 正品量: 'EVerifyDeliveryQuantity', 废品量: 'EVerifyScrapQuantity' },
    { 生产工: 'EPersonName', 质检员: 'EVerifyerName' },
    { 完工日期: 'EDeliveryDate' },
  ],
}

/**
 * Materials are asked for without a label here, whereas the update form passes one. After 审核 the
 * step is back and after 弃审 reload, the reverse of the production order.
 */
export const SCPRCTaskDetails = details({
  doc,
  header: [
    { 生产任务: 'PRCTaskCode', 安排日期: 'BillDate' },
    { 生产车间: 'DeptName', 计划员: 'PersonName' },
    { 生产计划: 'PRCOrderCode', 任务类型: 'TaskTypeName' },
    { 成本中心: 'CostCenterName', 成本对象: 'CostObjectName' },
    { 生产线: 'ProductLineName', 班次: 'PartyEntryName' },
    { 生产批号: 'BatchNumber', BOM单号: 'BOMCode' },
    { 工艺编号: 'RoutingCode' },
    { 相关单位: long('BaccName') },
  ],
  sections: {
    执行信息: [
      { 产出总量: 'EDeliveryTaskQuantity', 状态: 'TaskStatusName' },
      { 产出正品: 'EDeliveryDeliveryQuantity', 生产工时: 'EWorkDuration' },
      { 产出废品: 'EDeliveryScrapQuantity', 有效工时: 'EValidityDuration' },
      { 开工日期: 'EManufactureDate', 完工日期: 'EDeliveryDate' },
      { BOM描述: long('BOMDescribe') },
      { 工艺描述: long('RoutingDescribe') },
      { 备注: long('Remark') },
    ],
    原料需求: needed(),
    原料消耗: used(),
    工序执行: processes,
    工序周转: turnover,
  },
  actions: stepsOf('TaskStatusCode', { 审核: 'back', 弃审: 'reload' }),
})

/**
 * A task is made for one order, hence single; SCSimplifyTaskReferPRCOrder spreads the same
 * ofOrders without it.
 */
export const SCPRCTaskReferPRCOrder = source({ ...ofOrders, doc, single: true })

/**
 * Creation leaves material undefined and update passes a label, which goes on to both material
 * tables. The consumption table also gets a unit line, which the requirement table isn't given.
 */
const tables = (material?: string): Form['tables'] => ({
  原料需求信息: needed(material),
  原料消耗信息: used(material, { 单位: 'UnitName' }),
  工序执行信息: processes,
  工序周转信息: turnover,
})

/**
 * The rules are spread last, so a key in taskRules replaces the same key above it, format
 * included.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      生产任务: 'PRCTaskCode',
      '*安排日期': date('BillDate'),
      '*生产车间': pick('Dept'),
      '*计划员': pick('Person'),
      任务类型: 'TaskTypeName',
      成本中心: pick('CostCenter'),
      ...taskFields,
      BOM单号: bom,
      ...routing,
      相关单位: pick('Supplier', 'Bacc'),
      备注: remark('Remark'),
    },
  },
  sends: ['PRCTaskID', 'PRCTaskCode', ...taskSends],
  format: { TaskQuantity: 4, ScrapRate: 2, AimReceiptQuantity: 4 },
  ...taskRules,
}

export const SCPRCTaskCreate = cite({ ...form, tables: tables(), drafts: 'PRCOrderCreate' })

/**
 * Sends two members more than creation does, MakeDate and Maker, in an array of its own.
 */
export const SCPRCTaskUpdate = update({
  ...form,
  tables: tables('材料名称(编号)'),
  sends: [...form.sends, 'MakeDate', 'Maker'],
  keeps: ['BillDate'],
})

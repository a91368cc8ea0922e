// Assembly tasks: what a production line puts together for one or more production orders.
import {
  actions,
  cite,
  coded,
  date,
  dates,
  details,
  list,
  long,
  pick,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form } from '../lib/document/definition'
import { needed, ofOrders, productFilter, routing, taskFields, taskRules, taskSends, used } from './shared'

/**
 * Declares the screens of assembly tasks. SCSimplifyTaskReferPRCOrder offers production orders,
 * and the form then takes over what was picked for creation and later for update. Its fields, sent
 * members, rules and material tables come largely from shared, where SCPRCTask gets them too, so
 * an edit there must suit both kinds of task. Unlike production tasks, these show no process
 * tables.
 */
const doc: Doc = { name: 'SCSimplifyTask', title: '组装任务', noun: '任务', stem: 'Simplify' }

export const SCSimplifyTask = list({
  doc,
  tabs: ['待下达', '已下达', '已执行', '已完工'],
  status: 'Task',
  filter: {
    安排日期: dates,
    生产车间: pick('Dept'),
    生产线: wheel('ProductLine'),
    ...productFilter,
    组装任务: text('SimplifyCode'),
    生产计划: text('PRCOrderCode'),
    生产批号: text('BatchNumber'),
  },
  heading: { 组装任务: 'SimplifyCode' },
  card: [
    { 计划日期: 'BillDate' },
    { 生产计划: 'PRCOrderCode', 生产车间: 'DeptName' },
    { 生产线: 'ProductLineName' },
    { 生产产品: coded('Material') },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 任务数量: 'TaskQuantity' },
    { 生产批号: 'BatchNumber', 交货日期: 'DeliveryDate' },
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
 * The stock actions are taken apart so that the details can reuse two as they are and reword the
 * other two.
 */
const { 删除, 修改, 提交, 撤回 } = actions
/**
 * 下达 and 收回 are the stock 提交 and 撤回 under other labels. The message must follow the spread, or the
 * stock one would win. Each spread makes a new object, so other documents that use these actions
 * keep their own wording.
 */
export const SCSimplifyTaskDetails = details({
  doc,
  header: [
    { 组装任务: 'SimplifyCode', 安排日期: 'BillDate' },
    { 生产车间: 'DeptName', 负责人: 'PersonName' },
    { 生产线: 'ProductLineName', 成本中心: 'CostCenterName' },
    { 成本对象: 'CostObjectName', 班次: 'PartyEntryName' },
    { BOM单号: 'BOMCode', 任务类型: 'TaskTypeName' },
    { 工艺编号: 'RoutingCode', 生产批号: 'BatchNumber' },
    { 生产计划: 'PRCOrderCode' },
    { 相关单位: long('BaccName') },
  ],
  sections: {
    执行信息: [
      { 产出总量: 'EDeliveryTaskQuantity', 开工日期: 'ManufactureDate' },
      { 产出正品: 'EDeliveryDeliveryQuantity', 完工日期: 'DeliveryDate' },
      { 产出废品: 'EDeliveryScrapQuantity' },
      { BOM描述: long('BOMDescribe') },
      { 工艺描述: long('RoutingDescribe') },
      { 备注: long('Remark') },
    ],
    原料需求: needed(),
    原料消耗: used(),
  },
  actions: { 删除, 修改, 下达: { ...提交, done: '下单成功!' }, 收回: { ...撤回, done: '收回成功!' } },
})

/**
 * Leaves out single, which SCPRCTaskReferPRCOrder sets, since one assembly task may serve several
 * orders.
 */
export const SCSimplifyTaskReferPRCOrder = source({ ...ofOrders, doc })

/**
 * The BOM is plain text here, while the form of SCPRCTask offers a control for it. Creation and
 * update use the same tables, both with the material label, so no function is needed to build
 * them.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      组装任务: 'SimplifyCode',
      '*安排日期': date('BillDate'),
      '*生产车间': pick('Dept'),
      '*计划员': pick('Person'),
      '*成本中心': pick('CostCenter'),
      ...taskFields,
      BOM单号: 'BOMCode',
      ...routing,
      相关单位: pick('Supplier', 'Bacc'),
      备注: remark('Remark'),
    },
  },
  tables: {
    原料需求信息: needed('材料名称(编号)'),
    原料消耗信息: used('材料名称(编号)', { 单位: 'UnitName' }),
  },
  sends: ['SimplifyMainID', 'SimplifyCode', ...taskSends],
  ...taskRules,
}

export const SCSimplifyTaskCreate = cite({ ...form, drafts: 'PRCOrderCreate' })

export const SCSimplifyTaskUpdate = update({ ...form, keeps: ['BillDate'] })

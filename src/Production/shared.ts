// What production documents have in common: how they call a product, what they are found by and made from, and which materials a
// task needs and has used.
import {
  coded,
  date,
  dates,
  isSet,
  long,
  names,
  number,
  ofFirstLine,
  pick,
  pickCode,
  remark,
  takeOfFirstLine,
  text,
  trimmed,
  wheel,
  withCode,
} from '../lib/document/definition'
import type { Actions, Card, Control, Fields, Form, Format, Hook, Records, Row, Source } from '../lib/document/definition'
import { minus, over, times, written } from '../lib/document/figures'

/** "不锈钢法兰 DN50（M0102）", where a document describes its product in one text. */
export const described = withCode('MaterialDescribe', 'MatInCode')

/** A header's product, where it is only shown. */
export const productTexts: Fields = {
  产品名称: 'MaterialName',
  规格型号: 'SpeciModel',
  产品属性: 'MaterialCharacter',
  单位: 'UnitName',
}
export const bom: Control = {
  ...wheel('BOM'),
  name: 'BOMCode',
  also: names('BOMMainID BOMDescribe RoutingDescribe RoutingCode RoutingID'),
}
/** What a BOM brings along. */
export const routing: Fields = { 工艺编号: 'RoutingCode', BOM描述: 'BOMDescribe', 工艺描述: 'RoutingDescribe' }

/**
 * The target follows the planned quantity, less the percentage that is scrapped, if any. Where `yields` can stand in its place, a
 * rate of up to 1 is what remains: 0.95 of it. An emptied quantity counts as 0 where there is a rate, and a rate alone
 * aims at nothing.
 */
export function aims(quantity: string, yields = false): Record<string, Hook> {
  function aim(header: Row) {
    const { [quantity]: planned, ScrapRate: rate } = header
    const share = !(rate > 0) ? 1 : yields && rate <= 1 ? rate : minus(1, over(rate, 100))
    header.AimReceiptQuantity = written(times(planned, share))
  }
  return {
    [quantity]({ header }) {
      if (header[quantity] !== '' || header.ScrapRate !== '') aim(header)
    },
    ScrapRate({ header }) {
      if (header[quantity] !== '') aim(header)
    },
  }
}

export const productFilter: Record<string, Control> = { 产品编号: pick('Material'), 产品分类: pick('MaterialSort') }
export const originFilter: Record<string, Control> = {
  生产任务: text('PRCTaskCode'),
  生产计划: text('PRCOrderCode'),
  生产批号: text('BatchNumber'),
}
/** Finds production tasks, whatever is made of them. */
export const taskFilter: Record<string, Control> = {
  生产车间: pick('Dept'),
  生产线: wheel('ProductLine'),
  任务类型: wheel('TaskType'),
  ...productFilter,
  ...originFilter,
}

/** Production orders that something is still to be made for. */
export const ofOrders: Omit<Source, 'doc'> = {
  title: '生产计划创建',
  key: 'PRCOrderID,PRCOrderID,PRCOrderID',
  filter: {
    计划日期: dates,
    生产车间: pick('Dept'),
    生产类型: wheel('PRCType'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    跟踪号: text('TrackingCode'),
    生产计划: text('PRCOrderCode'),
  },
  heading: { 生产计划: 'PRCOrderCode' },
  card: [
    { 计划日期: 'BillDate' },
    { 生产车间: 'DeptName', 生产类型: 'PRCTypeName' },
    { 生产产品: long(coded('Material')) },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 计划数量: 'OrderQuantity' },
    { 生产批号: 'BatchNumber', 未安排量: 'ENoAssignQuantity' },
    { 跟踪号: 'TrackingCode', 交货日期: 'DeliveryDate' },
    { 相关单位: 'BaccName' },
  ],
}

/** What a production or an assembly task sends beside its own key and number. */
export const taskSends =
  names(`GenerationTypeNumber BillDate DeptCode PersonCode ProductLineCode PartyEntryCode BaccCode TaskTypeCode
  CostCenterCode CostObjectCode BatchNumber BOMMainID RoutingID PRCOrderCode PRCOrderID Remark MatInCode UnitCode TaskQuantity
  ScrapRate AimReceiptQuantity ManufactureDate DeliveryDate`)
/** What it makes, where and when. */
export const taskFields: Fields = {
  '*成本对象': pick('CostObject'),
  '*生产线': wheel('ProductLine'),
  班次: wheel('PartyEntry'),
  '*生产批号': text('BatchNumber'),
  产品编号: 'MaterialCode',
  ...productTexts,
  '*计划量': number('TaskQuantity'),
  废品率: number('ScrapRate'),
  '*目标量': 'AimReceiptQuantity',
  '*开工日期': date('ManufactureDate'),
  '*交货日期': date('DeliveryDate'),
}
export const taskRules: Pick<Form, 'checks' | 'changed'> = {
  checks: {
    DeptCode: '请填生产车间',
    PersonCode: '请填写计划员',
    CostObjectCode: '请填写成本对象',
    ProductLineCode: '请填写生产线',
    TaskQuantity: '请填写计划量',
    AimReceiptQuantity: '请填写目标量',
  },
  changed: aims('TaskQuantity', true),
}

/** Processes are known by their place in the routing. */
export const byProcess = { number: 'SequenceID', heading: ({ ProcessName }: Row) => '工序-' + (ProcessName ?? '') }

/** Materials that a task needs; `label` is what they are called. */
export const needed = (label = '材料名称'): Records => ({
  table: 'FeedRequirementTable',
  heading: row => `${label} ${described(row)}`,
  card: [
    { 需求数量: 'RequirementQuantity', 单位: 'UnitName' },
    { 领取数量: 'PickingQuantity', 消耗数量: 'FeedQuantity' },
    { 退回数量: 'ReturnBackQuantity' },
  ],
})
/** Materials that it got, and what became of them. */
export const used = (label = '材料名称', ...more: Fields[]): Records => ({
  table: 'PickingTable',
  heading: row => `${label} ${coded('MatIn')(row)}`,
  card: [
    ...more,
    { 材料批号: 'ProductNumber', 领取数量: 'PickingQuantity' },
    { 退回数量: 'ReturnBackQuantity', 消耗数量: 'BackflushQuantity' },
    { 报废数量: 'ScrapQuantity', 剩余数量: 'RemainingQuantity' },
    { 供应商: 'SupplierName' },
  ],
})

/** What a planner does to an order or a task, by the word for its state. The two differ in where the user is afterwards. */
export function stepsOf(status: string, then: Record<'审核' | '弃审', 'back' | 'reload'>): Actions {
  const when = (word: string) => (header: Row) => trimmed(header[status]) === word
  const [made, confirmed] = [when('Established'), when('Confirmation')]
  return {
    删除: { when: made, path: 'Delete', done: '删除成功!', then: 'back' },
    修改: { when: made, opens: 'Update' },
    审核: { when: made, path: 'Check', unasked: true, done: '审核完成!', then: then.审核 },
    弃审: { when: confirmed, path: 'Abandon', unasked: true, done: '弃审完成!', then: then.弃审 },
    下达: { when: confirmed, path: 'Release', done: '下达成功!', then: 'back' },
    收回: { when: when('Release'), path: 'Retract', done: '收回完成!', then: 'back' },
    完工: { when: when('Executive'), path: 'Technology', unasked: true, done: '完工成功!', then: 'back' },
  }
}

// ---- What single workers do: their tasks, their reports, and the inspections of these -------------

/** Finds it; `who` are the people asked for before the worker. */
export const workFilter = (who: Record<string, Control> = { 生产班组: wheel('ProductTeam') }): Record<string, Control> => ({
  生产线: wheel('ProductLine'),
  工作中心: wheel('WorkCenter'),
  ...who,
  生产工: pick('Person'),
  ...productFilter,
  生产工序: pickCode('Process'),
  生产设备: { kind: 'picker', from: 'Resource', name: 'ResourceCode', code: 'ResourceCode' },
  ...originFilter,
})
/** A task or a report on lists, one row for each of its processes. */
export const workRow: Card = [
  { 产品描述: described },
  { 生产批号: 'BatchNumber', 生产设备: 'ResourceName' },
  { 生产工序: 'ProcessName', 工序序号: 'SequenceID' },
  { 生产工: 'PersonName', 任务数量: 'IndividQuantity' },
  { 生产线: 'ProductLineName', 工作中心: 'WorkCenterName' },
  { 生产任务: 'PRCTaskCode', 生产班组: 'ProductTeamName' },
  { 生产计划: 'PRCOrderCode', 生产班次: 'PartyEntryName' },
  { 交货日期: 'DeliveryDate' },
  { 制单人: 'MakerName', 提交人: 'CheckerName' },
]
/** Its header on details, after number and date. */
export const workCard: Card = [
  { 生产任务: 'PRCTaskCode', 生产计划: 'PRCOrderCode' },
  { 生产线: 'ProductLineName', 工作中心: ofFirstLine('WorkCenterName') },
  { 生产车间: 'DeptName', 负责人: 'PersonName' },
  { 生产班组: 'ProductTeamName', 生产班次: 'PartyEntryName' },
  { 任务数量: 'TaskQuantity', 计量单位: 'UnitName' },
  { 产品描述: described },
  { 工艺描述: withCode('RoutingDescribe', 'RoutingCode') },
  { 生产批号: 'BatchNumber' },
  { 备注: long('Remark') },
]
/** The task that work belongs to, and what is made, on forms. */
export const forTask: Fields = {
  生产任务: 'PRCTaskCode',
  生产计划: 'PRCOrderCode',
  产品编号: 'MatInCode',
  产品描述: 'MaterialDescribe',
  工艺图号: 'RoutingCode',
  生产批号: 'BatchNumber',
  单位: 'UnitName',
  任务量: 'TaskQuantity',
  工艺描述: 'RoutingDescribe',
  备注: remark('Remark'),
}
/** The header of a task or a report on forms. */
export const workFields: Fields = {
  生产线: 'ProductLineName',
  工作中心: 'WorkCenterName',
  生产班组: 'ProductTeamName',
  生产车间: 'DeptName',
  '*负责人': pick('Person'),
  '*生产班次': wheel('PartyEntry'),
  ...forTask,
}
/** Once a form is filled. */
export const workplace = takeOfFirstLine('WorkCenterName', 'WorkCenterCode')
export const workChecks = { PersonCode: '请填写负责人', PartyEntryCode: '请填写生产班次' }
/** Processes are named by their place in the routing. */
export const workerCheck = {
  PersonCode: ({ PersonCode, SequenceID }: Row) => (PersonCode ? undefined : `工序${SequenceID ?? ''}的生产工未填写`),
}
/** Switches of a line that travel as numbers. */
export const numeric = (...switches: string[]): Record<string, Format> =>
  Object.fromEntries(switches.map(name => [name, (line: Row) => Number(isSet(line[name]))]))

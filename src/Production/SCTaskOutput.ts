// Work reports: what a worker has finished of an individual task, and how much of it is scrap.
import {
  cite,
  date,
  dates,
  details,
  flag,
  list,
  long,
  names,
  number,
  pick,
  remark,
  source,
  toggle,
  update,
} from '../lib/document/definition'
import type { Doc, Form } from '../lib/document/definition'
import {
  byProcess,
  described,
  numeric,
  workCard,
  workChecks,
  workerCheck,
  workFields,
  workFilter,
  workplace,
  workRow,
} from './shared'

/**
 * Reports start from lines of individual tasks, found through the source below, and are filled in
 * on a form that creating and updating share. All five screens pass this same object.
 */
const doc: Doc = { name: 'SCTaskOutput', title: '工序报工', noun: '报工', stem: 'TaskOutput' }

/**
 * Filter and card reuse the parts that individual tasks use, so a change to `workFilter` or
 * `workRow` shows on both lists. The sums name fields that also stand in the fold.
 */
export const SCTaskOutput = list({
  doc,
  tabs: ['待确认', '待质检', '已完工'],
  status: 'Output',
  filter: { 报工日期: dates, ...workFilter() },
  heading: { 工序报工: 'TaskOutputCode' },
  card: [{ 报工日期: 'BillDate' }, ...workRow],
  fold: {
    显示执行信息: [
      { 完工量: 'DeliveryQuantity', 计量单位: 'MeasureUnitName' },
      { 正品量: 'VerifyDeliveryQuantity', 正品工时: 'DeliveryDuration' },
      { 废品量: 'VerifyScrapQuantity', 废品工时: 'ScrapDuration' },
      { 计件工资: 'ElementMoney', 任务工时: 'WorkDuration' },
      { 质检员: 'VerifyerName', 质检日期: 'VerifyDate' },
    ],
  },
  sums: { '正品量：': 'VerifyDeliveryQuantity', '正品工时：': 'DeliveryDuration', '计件工资：': 'ElementMoney' },
})

export const SCTaskOutputDetails = details({
  doc,
  header: [{ 工序报工: 'TaskOutputCode', 报工日期: 'BillDate' }, ...workCard],
  sections: {
    工序信息: {
      ...byProcess,
      card: [
        { 单位: 'MeasureUnitName', 任务量: 'IndividQuantity' },
        { 交接人: 'HandoverName', 生产工: 'PersonName' },
        { 完工量: 'DeliveryQuantity', 检验正品: 'VerifyDeliveryQuantity' },
        { 完工日期: 'DeliveryDate', 检验废品: 'VerifyScrapQuantity' },
        { 生产设备: 'ResourceName' },
        { 预备工序: flag('IsRepareBucket'), 工序质检: flag('IsQualityVerify') },
        { 备注: long('RemarkSub') },
      ],
    },
  },
})

/**
 * Finds individual tasks by the same controls as their own list: a range of dates and
 * `workFilter()` with its default, the team. The key holds main and line ID, so what is picked is
 * one process and not a whole task.
 */
export const SCTaskOutputReferIndivid = source({
  doc,
  title: '个人任务创建',
  key: 'TaskIndividMainID,TaskIndividSubID,TaskIndividSubID',
  filter: { 安排日期: dates, ...workFilter() },
  heading: { 个人任务: 'TaskIndividCode' },
  card: [
    { 安排日期: 'BillDate' },
    { 产品描述: long(described) },
    { 生产批号: 'BatchNumber', 计量单位: 'MeasureUnitName' },
    { 生产计划: 'PRCOrderCode', 生产设备: 'ResourceName' },
    { 生产工序: 'ProcessName', 工序序号: 'SequenceID' },
    { 生产工: 'PersonName', 任务工时: 'WorkDuration' },
    { 生产任务: 'PRCTaskCode', 任务数量: 'IndividQuantity' },
    { 生产线: 'ProductLineName', 工作中心: 'WorkCenterName' },
    { 生产班组: 'ProductTeamName', 生产班次: 'PartyEntryName' },
    { 交货日期: 'DeliveryDate' },
  ],
})

/**
 * Kept apart from the form because it is used twice, as what a line sends and as the base of
 * `blank`. A name added here also lands in `blank` unless the pattern there matches it. The
 * pattern takes out TaskOutputMainID, DeliveryQuantity, VerifyDeliveryQuantity and
 * VerifyScrapQuantity; IsQualityVerify stays, since the match is anchored at the start.
 */
const lineSends = names(`TaskOutputMainID TaskOutputSubID TaskIndividMainID TaskIndividSubID TaskAssignMainID TaskAssignSubID
  ProductLineCode PartyEntryCode ROSTaskID RoutingID SequenceID WorkCenterCode CapacityCode ResourceCode ProcessCode ProcessName
  WIPCode MeasureUnitCode IsQualityVerify IndividQuantity HandoverCode PersonCode DeliveryDate DeliveryQuantity
  VerifyDeliveryQuantity VerifyScrapQuantity IsRepareBucket RemarkSub`)

/**
 * The report's number is already in this header, so updating needs no header of its own. Finished
 * and scrapped quantities are entered, while the task's quantity and the good quantity are only
 * shown.
 */
const form: Form = {
  doc,
  header: { 基本信息: { 工序报工: 'TaskOutputCode', '*报工日期': date('BillDate'), ...workFields } },
  lines: {
    section: '工序信息填写',
    ...byProcess,
    first: true,
    card: [
      { 单位: 'MeasureUnitName', 任务量: 'IndividQuantity', 检验正品: 'VerifyDeliveryQuantity' },
      { '*完工量': number('DeliveryQuantity'), '*检验废品': number('VerifyScrapQuantity') },
      { '*生产工': pick('PersonSub', 'Person'), '*交接人': pick('DutyPerson', 'Handover') },
      { '*生产设备': pick('Resource'), '*完工日期': date('DeliveryDate') },
      { 预备: toggle('IsRepareBucket'), 质检: toggle('IsQualityVerify') },
      { 备注: remark('RemarkSub') },
    ],
    fixed: true,
    sends: lineSends,
    // What nobody has counted travels empty, and so does the report's own key until it has one.
    blank: lineSends.filter(name => !/^(TaskOutputMainID|DeliveryQuantity|Verify.*Quantity)$/.test(name)),
    format: {
      ...numeric('IsQualityVerify', 'IsRepareBucket'),
      IndividQuantity: 'held',
      DeliveryQuantity: 'held',
      VerifyDeliveryQuantity: 'held',
      VerifyScrapQuantity: 'held',
    },
    checks: workerCheck,
  },
  sends: names(`TaskOutputMainID TaskOutputCode BillDate DeptCode ProductLineCode PartyEntryCode ProductTeamCode PersonCode
    PRCTaskID PRCTaskCode TaskTypeCode RoutingID MatInCode BatchNumber UnitCode UnitBaseRate TaskQuantity Remark`),
  checks: workChecks,
}

export const SCTaskOutputCreate = cite({
  ...form,
  drafts: 'IndividCreate',
  loaded(it, header) {
    // Both switches start as the number 0 on each line, over anything the draft brought.
    // `Object.assign` changes the line in place and leaves its other fields alone.
    for (const line of it.lines) Object.assign(line, { IsQualityVerify: 0, IsRepareBucket: 0 })
    // Comes last and is returned, so that creating ends in the same step that updating uses alone.
    return workplace(it, header)
  },
})

/**
 * `workplace` is the whole hook here. The reset from creating must not be added, or opening a
 * stored report would switch off its inspection and preparation marks.
 */
export const SCTaskOutputUpdate = update({ ...form, keeps: ['BillDate'], loaded: workplace })

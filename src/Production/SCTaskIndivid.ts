// Individual tasks: who does which process of a team task, with whom to hand over to, on which equipment and by when.
import {
  cite,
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
  trimmed,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form, Hook } from '../lib/document/definition'
import { times } from '../lib/document/figures'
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
 * Five screens share this identity: the list, the details, the source of team tasks, and the two
 * forms spread from `form` below. A changed name or stem therefore reaches them together.
 */
const doc: Doc = { name: 'SCTaskIndivid', title: '个人任务', noun: '任务', stem: 'TaskIndivid' }

export const SCTaskIndivid = list({
  doc,
  tabs: ['待确认', '已确认', '已执行', '已完工'],
  status: 'Individ',
  filter: { 安排日期: dates, ...workFilter() },
  heading: { 个人任务: 'TaskIndividCode' },
  card: [{ 安排日期: 'BillDate' }, ...workRow],
  fold: {
    显示执行信息: [
      { 计量单位: 'MeasureUnitName', 完工量: 'DeliveryQuantity' },
      { 正品量: 'VerifyDeliveryQuantity', 废品量: 'VerifyScrapQuantity' },
      { 任务工时: 'WorkDuration', 正品工时: 'DeliveryDuration' },
      { 废品工时: 'ScrapDuration' },
    ],
  },
})

/**
 * `byProcess` brings only `number` and `heading`, so the card beside it is not overwritten. A
 * process named 车削 is headed "工序-车削", and one without a name just "工序-". The region 'Order' is the
 * one the form's lines name too.
 */
export const SCTaskIndividDetails = details({
  doc,
  header: [{ 个人任务: 'TaskIndividCode', 安排日期: 'BillDate' }, ...workCard],
  sections: {
    工序信息: {
      ...byProcess,
      card: [
        { 单位: 'MeasureUnitName', 任务量: 'IndividQuantity' },
        { 交接人: 'HandoverName', 总工时: 'WorkDuration' },
        { 生产工: 'PersonName', 生产设备: 'ResourceName' },
        { 完工日期: 'DeliveryDate', 质检: flag('IsQualityVerify') },
        { 备注: long('RemarkSub') },
        { 交货日期: 'EDeliveryDate', 检验日期: 'EVerifyDate' },
        { 交货数量: 'EDeliveryQuantity', 检验正品: 'EVerifyDeliveryQuantity' },
        { 检验人: 'EVerifyerName', 检验废品: 'EVerifyScrapQuantity' },
      ],
    },
  },
  regions: { 工序信息: 'Order' },
})

/**
 * The second tab has its own path and a shorter card, because what is already assigned has a
 * worker to show. The key has three places, and the line's ID fills the last two.
 */
export const SCTaskIndividReferAssign = source({
  doc,
  title: '班组任务下达',
  key: 'TaskAssignMainID,TaskAssignSubID,TaskAssignSubID',
  tabs: [
    '待安排',
    {
      label: '已安排',
      path: '/SCTaskIndivid/ReferAssigns',
      card: [
        { 生产班组: 'ProductTeamName', 员工: 'PersonName' },
        { 任务数量: 'TaskQuantity', 任务工时: 'TaskDuration' },
      ],
    },
  ],
  filter: {
    生产线: wheel('ProductLine'),
    工作中心: wheel('WorkCenter'),
    生产班组: wheel('ProductTeam'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    生产计划: text('PRCOrderCode'),
    生产任务: text('PRCTaskCode'),
    生产批号: text('BatchNumber'),
  },
  unfiltered: ' ',
  heading: { 班组任务: 'TaskAssignCode' },
  card: [
    { 安排日期: 'BillDate' },
    { 产品描述: long(described) },
    { 生产批号: 'BatchNumber', 计量单位: 'UnitName' },
    { 开始工序: 'BeginProcessName', 结束工序: 'EndProcessName' },
    { 任务数量: 'TaskQuantity', 任务工时: 'TaskDuration' },
    { 已安排量: 'EAssignQuantity', 已排工时: 'EAssignDuration' },
    { 待安排量: 'RemainingQuantity', 待排工时: 'RemainingDuration' },
    { 生产线: 'ProductLineName', 工作中心: 'WorkCenterName' },
    { 生产任务: 'PRCTaskCode', 生产班组: 'ProductTeamName' },
    { 生产计划: 'PRCOrderCode', 生产班次: 'PartyEntryName' },
    { 交货日期: 'DeliveryDate' },
  ],
})

/**
 * Creating and updating both spread this. PersonCode occurs twice: in the header it is the person
 * in charge, checked by `workChecks`, and on a line it is the worker, whose absence `workerCheck`
 * reports by process, as in "工序20的生产工未填写".
 */
const form: Form = {
  doc,
  header: { 基本信息: { '*安排日期': date('BillDate'), ...workFields } },
  lines: {
    section: '工序信息',
    region: 'Order',
    ...byProcess,
    first: true,
    card: [
      { 单位: 'MeasureUnitName', 任务量: 'IndividQuantity', 总工时: 'WorkDuration' },
      { '*生产工': pick('PersonSub', 'Person'), '*交接人': pick('DutyPerson', 'Handover') },
      { '*生产设备': pick('Resource'), '*完工日期': date('DeliveryDate') },
      { 质检: toggle('IsQualityVerify'), 备注: remark('RemarkSub') },
    ],
    fixed: true,
    sends: names(`TaskIndividMainID TaskIndividSubID TaskAssignMainID TaskAssignSubID SequenceID ProductLineCode PartyEntryCode
      ROSTaskID RoutingID WorkCenterCode CapacityCode ResourceCode ProcessCode ProcessName WIPCode MeasureUnitCode IsQualityVerify
      IndividQuantity WorkDuration DeliveryDate HandoverCode PersonCode RemarkSub`),
    format: { ...numeric('IsQualityVerify'), IndividQuantity: 'held' },
    checks: workerCheck,
  },
  sends: names(`TaskIndividMainID TaskIndividCode BillDate DeptCode PersonCode ProductLineCode PartyEntryCode ProductTeamCode
    PRCTaskID PRCTaskCode TaskTypeCode RoutingID MatInCode BatchNumber UnitCode UnitBaseRate TaskQuantity Remark`),
  checks: workChecks,
}

/**
 * Works out each line's hours from its quantity and the time for one piece: 40 pieces at 0.5 make
 * 20. WorkDuration itself is never an input, so a second run gives the same result.
 */
const loaded: Hook = (it, header) => {
  for (const line of it.lines) {
    // Stored lines that don't say how long one piece takes keep their hours.
    if (trimmed(line.ProcessDuration)) line.WorkDuration = times(line.IndividQuantity, line.ProcessDuration)
  }
  // The header form shows WorkCenterName, which `workplace` looks after; its result is passed on
  // to whoever called the hook.
  return workplace(it, header)
}

export const SCTaskIndividCreate = cite({
  ...form,
  drafts: 'AssignCreate',
  loaded(it, header) {
    // Inspection starts switched off whatever the draft says, and the user can toggle it
    // afterwards. Updating skips this step, so a stored switch survives there.
    for (const line of it.lines) line.IsQualityVerify = 0
    // This calls the hook declared above, not this method: a method's short form creates no
    // variable of its own name, so nothing recurses.
    return loaded(it, header)
  },
})

/**
 * The header here replaces the one from `form` as a whole, so it has to repeat the date and
 * `workFields` to add the task's number.
 */
export const SCTaskIndividUpdate = update({
  ...form,
  header: { 基本信息: { 个人任务: 'TaskIndividCode', '*报工日期': date('BillDate'), ...workFields } },
  keeps: ['BillDate'],
  loaded,
})

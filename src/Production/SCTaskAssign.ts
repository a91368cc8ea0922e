// Team tasks: a section of a production task's processes, handed to a team for a shift.
import {
  cite,
  date,
  dates,
  details,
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
  withCode,
} from '../lib/document/definition'
import type { Doc, Fields, Row } from '../lib/document/definition'
import { byProcess, described, forTask, originFilter, productFilter } from './shared'

/**
 * Declares the screens of team tasks, whose lines change their nature between creation and update.
 * SCTaskAssignReferSection offers sections by task, routing and section ID, and SCTaskAssignCreate
 * sends the same three IDs back on each line with the quantity assigned. Once stored, the task has
 * processes as its lines, so SCTaskAssignUpdate has a lines definition of its own, with equipment,
 * dates and TaskQuantity in place of AssignQuantity. The two forms therefore share just the fields
 * in people, and a change to the lines of one doesn't reach the other.
 */
const doc: Doc = { name: 'SCTaskAssign', title: '班组任务', noun: '任务', stem: 'TaskAssign' }

/**
 * Amounts and hours stand side by side in the fold, each as assigned, remaining and finished:
 * EIndividQuantity, RemainingQuantity and EDeliveryQuantity for the amounts, and the matching
 * members ending in Duration for the hours.
 */
export const SCTaskAssign = list({
  doc,
  tabs: ['待确认', '已确认', '已派工', '已完工'],
  status: 'Assign',
  filter: {
    安排日期: dates,
    生产线: wheel('ProductLine'),
    工作中心: wheel('WorkCenter'),
    生产班组: wheel('ProductTeam'),
    ...productFilter,
    ...originFilter,
  },
  heading: { 班组任务: 'TaskAssignCode' },
  card: [
    { 安排日期: 'BillDate' },
    { 产品描述: described },
    { 生产批号: 'BatchNumber', 生产班次: 'PartyEntryName' },
    { 生产线: 'ProductLineName', 计量单位: 'UnitName' },
    { 工作中心: 'WorkCenterName', 任务数量: 'TaskQuantity' },
    { 生产任务: 'PRCTaskCode', 生产班组: 'ProductTeamName' },
    { 生产计划: 'PRCOrderCode', 开始工序: 'BeginProcessName' },
    { 结束工序: 'EndProcessName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  fold: {
    显示执行信息: [
      { 已安排量: 'EIndividQuantity', 待安排量: 'RemainingQuantity' },
      { 完工数量: 'EDeliveryQuantity', 任务工时: 'TaskDuration' },
      { 已排工时: 'EIndividDuration', 待排工时: 'RemainingDuration' },
      { 完工工时: 'EDeliveryDuration', 交货日期: 'DeliveryDate' },
    ],
  },
})

/**
 * TaskQuantity occurs on two levels: in the header it is the amount for the whole team task, in a
 * section line the amount for one process. The card comes after the spread of byProcess, so it is
 * the one that counts. Members with a leading E report what was done and checked, next to the
 * planned AssignDate and DeliveryDate.
 */
export const SCTaskAssignDetails = details({
  doc,
  header: [
    { 班组任务: 'TaskAssignCode', 安排日期: 'BillDate' },
    { 生产任务: 'PRCTaskCode', 生产计划: 'PRCOrderCode' },
    { 生产线: 'ProductLineName', 工作中心: 'WorkCenterName' },
    { 生产车间: 'DeptName', 负责人: 'PersonName' },
    { 生产班组: 'ProductTeamName', 生产班次: 'PartyEntryName' },
    { 任务数量: 'TaskQuantity', 计量单位: 'UnitName' },
    { 产品描述: described },
    { 工艺描述: withCode('RoutingDescribe', 'RoutingCode') },
    { 生产批号: 'BatchNumber' },
    { 备注: long('Remark') },
  ],
  sections: {
    工序信息: {
      ...byProcess,
      card: [
        { 任务量: 'TaskQuantity', 总工时: 'WorkDuration' },
        { 生产设备: 'ResourceName', 开工日期: 'AssignDate' },
        { 完工日期: 'DeliveryDate' },
        { 备注: long('RemarkSub') },
        { 安排任务: 'EIndividQuantity', 生产工: 'EPersonName' },
        { 交货日期: 'EDeliveryDate', 交货数量: 'EDeliveryQuantity' },
        { 检验人: 'EVerifyerName', 检验日期: 'EVerifyDate' },
        { 检验正品: 'EVerifyDeliveryQuantity', 检验废品: 'EVerifyScrapQuantity' },
      ],
    },
  },
})

/**
 * The three key members are the ones that the lines of SCTaskAssignCreate send and list as blank,
 * so the names must stay the same in all three places. The first tab is a mere label and uses the
 * card below; the second brings a path and a card of its own, because it shows what teams have
 * already been given. There DeliveryQuantity and DeliveryDuration are the finished part,
 * RemainingQuantity and RemainingDuration what is left.
 */
export const SCTaskAssignReferSection = source({
  doc,
  title: '工段任务下达',
  key: 'PRCTaskID,RoutingID,SectionID',
  tabs: [
    '待安排',
    {
      label: '已安排',
      path: '/SCTaskAssign/ReferSections',
      card: [
        { 生产班组: 'ProductTeamName', 任务数量: 'TaskQuantity' },
        { 完工数量: 'DeliveryQuantity', 待生产量: 'RemainingQuantity' },
        { 任务工时: 'TaskDuration', 完工工时: 'DeliveryDuration' },
        { 待产工时: 'RemainingDuration' },
      ],
    },
  ],
  filter: {
    生产线: wheel('ProductLine'),
    工作中心: wheel('WorkCenter'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    客户: pick('Bacc'),
    生产计划: text('PRCOrderCode'),
    生产任务: text('PRCTaskCode'),
    生产批号: text('BatchNumber'),
  },
  heading: { 生产任务: 'PRCTaskCode' },
  card: [
    { 生产计划: 'PRCOrderCode' },
    { 客户: 'BaccName' },
    { 产品描述: long(described) },
    { 生产批号: 'BatchNumber', 计量单位: 'UnitName' },
    { 生产线: 'ProductLineName', 任务数量: 'TaskQuantity' },
    { 工作中心: 'WorkCenterName', 已安排量: 'EAssignQuantity' },
    { 生产班组: 'ProductTeamName', 待安排量: 'RemainingQuantity' },
    { 生产班次: 'PartyEntryName', 生产工时: 'TaskDuration' },
    { 开始工序: 'BeginProcessName', 已排工时: 'EAssignDuration' },
    { 结束工序: 'EndProcessName', 待排工时: 'RemainingDuration' },
    { 交货日期: 'DeliveryDate' },
  ],
})

/**
 * Spread into the headers of both forms, so an edit here changes the two. In creation the four
 * fields match the four header checks, DeptCode, PersonCode, ProductTeamCode and PartyEntryCode; a
 * field added here needs its code in the sends of both forms, or the choice is not sent.
 */
const people: Fields = {
  '*生产车间': pick('Dept'),
  '*负责人': pick('Person'),
  '*生产班组': wheel('ProductTeam'),
  '*生产班次': wheel('PartyEntry'),
}

/** One line for each section that was ticked. */
export const SCTaskAssignCreate = cite({
  doc,
  title: '工段任务[下达]',
  drafts: 'SectionCreate',
  header: {
    班组安排信息: {
      生产线: 'ProductLineName',
      工作中心: 'WorkCenterName',
      '*安排日期': date('BillDate'),
      ...people,
      备注: remark('Remark'),
    },
  },
  lines: {
    section: '班组安排明细信息',
    heading: described,
    card: [
      { 生产任务: 'PRCTaskCode', 生产批号: 'BatchNumber' },
      { 单位: 'UnitName' },
      { '*任务量': number('AssignQuantity'), '*完工日期': date('DeliveryDate') },
      { 备注: remark('RemarkSub') },
    ],
    fixed: true,
    sends: names('PRCTaskID RoutingID SectionID AssignQuantity DeliveryDate RemarkSub'),
    blank: names('PRCTaskID RoutingID SectionID'),
    own: ['UnitName'],
    format: { AssignQuantity: 'held' },
    checks: {
      // Amounts may be text or missing, so the value is turned into a number first: '12.5' passes,
      // while null, undefined, empty text, '0' and text that is no number all give the message. It
      // names the production task instead of a line number, since the lines may come from
      // different tasks; for T1 it reads 生产任务T1的任务量未填写. A missing task code leaves that part empty
      // rather than printing undefined.
      AssignQuantity: ({ AssignQuantity, PRCTaskCode }: Row) =>
        Number(AssignQuantity ?? 0) ? undefined : `生产任务${PRCTaskCode ?? ''}的任务量未填写`,
    },
  },
  sends: names('BillDate PersonCode DeptCode ProductTeamCode WorkCenterCode ProductLineCode PartyEntryCode Remark'),
  checks: {
    DeptCode: '请填写生产车间',
    PersonCode: '请填写负责人',
    ProductTeamCode: '请填写生产班组',
    PartyEntryCode: '请填写生产班次',
  },
})

/** By then the section has become its processes, each with its equipment and dates. */
export const SCTaskAssignUpdate = update({
  doc,
  keeps: ['BillDate'],
  header: {
    基本信息: {
      班组任务: 'TaskAssignCode',
      '*安排日期': date('BillDate'),
      生产线: 'ProductLineName',
      工作中心: 'WorkCenterName',
      ...people,
      ...forTask,
    },
  },
  lines: {
    section: '工序信息',
    ...byProcess,
    card: [
      { 任务量: 'TaskQuantity', 总工时: 'WorkDuration' },
      { '*生产设备': { ...pick('Resource'), also: ['CapacityCode'] } },
      { '*开工日期': date('AssignDate'), '*完工日期': date('DeliveryDate') },
      { 备注: remark('RemarkSub') },
    ],
    fixed: true,
    sends: names(`TaskAssignMainID TaskAssignSubID SequenceID ProductLineCode PartyEntryCode ROSTaskID RoutingID WorkCenterCode
      CapacityCode ResourceCode ProcessCode ProcessName WIPCode MeasureUnitCode TaskQuantity WorkDuration AssignDate DeliveryDate
      RemarkSub`),
    blank: names(`TaskAssignSubID SequenceID ProductLineCode PartyEntryCode ROSTaskID RoutingID WorkCenterCode CapacityCode
      ProcessCode ProcessName WIPCode MeasureUnitCode TaskQuantity WorkDuration`),
    format: { TaskQuantity: 'held' },
  },
  sends:
    names(`TaskAssignMainID TaskAssignCode BillDate DeptCode PersonCode ProductLineCode PartyEntryCode ProductTeamCode PRCTaskID
    PRCTaskCode TaskTypeCode RoutingID MatInCode BatchNumber UnitCode UnitBaseRate TaskQuantity Remark`),
})

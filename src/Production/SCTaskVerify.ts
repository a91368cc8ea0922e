// Process inspections: how much of what a work report says is good, and why the rest is scrap.
import { cite, date, dates, details, list, long, names, number, pick, remark, source, update } from '../lib/document/definition'
import type { Doc, Form, Records, Row, Saved } from '../lib/document/definition'
import { minus, written } from '../lib/document/figures'
import { byProcess, described, workFilter } from './shared'

/**
 * Both keys are spelled out because they don't follow the pattern of tasks and reports, whose IDs
 * end in MainID and SubID. The same two names stand in what the form and its lines send.
 */
const doc: Doc = {
  name: 'SCTaskVerify',
  title: '工序质检',
  noun: '质检',
  stem: 'TaskVerify',
  key: 'TaskVerifyID',
  lineKey: 'TaskVerifyResultID',
}

/**
 * The argument to `workFilter` replaces its default instead of adding to it: the inspector is
 * asked for before the worker, and the team is not asked for at all. The card is written out,
 * since `workRow` has no inspector.
 */
export const SCTaskVerify = list({
  doc,
  tabs: ['待确认', '已确认', '未工序'],
  status: 'Verify',
  filter: { 单据日期: dates, ...workFilter({ 质检员: pick('PersonSub', 'Verifyer') }) },
  heading: { 工序质检: 'TaskVerifyCode' },
  card: [
    { 单据日期: 'BillDate' },
    { 产品描述: described },
    { 生产批号: 'BatchNumber', 生产工: 'PersonName' },
    { 生产工序: 'ProcessName', 工序序号: 'SequenceID' },
    { 生产任务: 'PRCTaskCode', 质检员: 'VerifyerName' },
    { 生产计划: 'PRCOrderCode', 质检日期: 'VerifyDate' },
    { 生产线: 'ProductLineName', 工作中心: 'WorkCenterName' },
    { 生产班次: 'PartyEntryName', 生产设备: 'ResourceName' },
    { 制单人: 'MakerName', 确认人: 'CheckerName' },
  ],
  fold: {
    显示执行信息: [
      { 计量单位: 'MeasureUnitName', 完工量: 'DeliveryQuantity' },
      { 正品量: 'VerifyDeliveryQuantity', 废品量: 'VerifyScrapQuantity' },
    ],
  },
  sums: { '正品量：': 'VerifyDeliveryQuantity' },
})

/**
 * Heads a scrap line on details and on the form alike. A reason called 划伤 gives "报废原因-划伤"; without
 * a name the prefix stands alone, where plain joining would print "null" or "undefined".
 */
const reason = ({ ScrapVerifyTypeName }: Row) => '报废原因-' + (ScrapVerifyTypeName ?? '')

/**
 * An inspection covers a single process, so that process comes from the main table and not from
 * lines. The scrap reasons name no table, and products of another grade have one of their own.
 */
export const SCTaskVerifyDetails = details({
  doc,
  header: [
    { 工序质检: 'TaskVerifyCode', 质检日期: 'BillDate' },
    { 生产任务: 'PRCTaskCode', 生产计划: 'PRCOrderCode' },
    { 生产线: 'ProductLineName', 工作中心: 'WorkCenterName' },
    { 生产车间: 'DeptName', 生产班次: 'PartyEntryName' },
    { 工艺图号: 'RoutingCode', 生产批号: 'BatchNumber' },
    { 产品描述: long(described) },
  ],
  sections: {
    工序信息: {
      table: 'MainTable',
      ...byProcess,
      card: [
        { 生产工: 'PersonName', 计量单位: 'MeasureUnitName' },
        { 生产设备: 'ResourceName', 完工量: 'DeliveryQuantity' },
        { 质检员: 'VerifyerName', 正品量: 'VerifyDeliveryQuantity' },
        { 质检日期: 'VerifyDate', 废品量: 'VerifyScrapQuantity' },
        { 工艺描述: long('RoutingDescribe') },
        { 备注: long('Remark') },
      ],
    },
    质检信息: {
      heading: reason,
      card: [{ 报废数量: 'ScrapVerifyQuantity' }, { 报废描述: long('ScrapVerifyDescribe') }, { 备注: long('RemarkSub') }],
    },
    等级信息: {
      table: 'GradingTable',
      number: 'GradingID',
      card: [
        { 规格型号: 'SpeciModel', 单位: 'PUUnitName' },
        { 货品属性: 'MaterialCharacter', 数量: 'Quantity' },
        { 批号: 'ProductNumber' },
        { 备注: long('RemarkSub') },
      ],
    },
  },
})

/**
 * Picks one process of a work report. Its two IDs are among the header fields the form sends,
 * which ties the inspection to the reported line.
 */
export const SCTaskVerifyReferOutput = source({
  doc,
  title: '工序报工创建',
  key: 'TaskOutputMainID,TaskOutputSubID,TaskOutputSubID',
  filter: { 报工日期: dates, ...workFilter() },
  heading: { 工序报工: 'TaskOutputCode' },
  card: [
    { 报工日期: 'BillDate' },
    { 产品描述: long(described) },
    { 生产批号: 'BatchNumber', 生产设备: 'ResourceName' },
    { 生产工序: 'ProcessName', 工序序号: 'SequenceID' },
    { 计量单位: 'MeasureUnitName', 任务数量: 'IndividQuantity' },
    { 生产任务: 'PRCTaskCode', 完工数量: 'DeliveryQuantity' },
    { 生产线: 'ProductLineName', 工作中心: 'WorkCenterName' },
    { 生产计划: 'PRCOrderCode', 生产班组: 'ProductTeamName' },
    { 生产工: 'PersonName', 生产班次: 'PartyEntryName' },
    { 交货日期: 'DeliveryDate' },
  ],
})

/** Products of another grade. */
const gradings: Records & Saved = {
  table: 'GradingTable',
  number: 'GradingID',
  card: [
    { 规格型号: 'SpeciModel', 单位: 'PUUnitName' },
    { 货品属性: 'MaterialCharacter', 批号: 'ProductNumber' },
    { 数量: number('Quantity'), 备注: remark('RemarkSub') },
  ],
  sends: names('TaskVerifyID GradingID MatInCode ProductNumber UnitCode UnitBaseRate Quantity RemarkSub'),
  blank: names('TaskVerifyID GradingID MatInCode ProductNumber'),
  format: {
    // The unit is read from PUUnitCode, not from a UnitCode on the row. `String` comes before
    // `trim` because a number has no `trim`; a missing unit travels as one space.
    UnitCode: ({ PUUnitCode }) => (PUUnitCode == null ? ' ' : String(PUUnitCode).trim()),
    // The test is for null or undefined only, so a rate of 0 is sent as "0". Testing for truth
    // would turn it into a space.
    UnitBaseRate: ({ PUUnitBaseRate }) => (PUUnitBaseRate == null ? ' ' : String(PUUnitBaseRate)),
    Quantity: 'held',
  },
}

/**
 * The inspected process sits in the header, the lines hold the reasons for scrap, and the other
 * grades form a second table. 质检日期 stands in both header groups but fills different fields,
 * BillDate in the first and VerifyDate in the second.
 */
const form: Form = {
  doc,
  header: {
    基本信息填写: {
      '*质检日期': date('BillDate'),
      生产线: 'ProductLineName',
      工作中心: 'WorkCenterName',
      生产车间: 'DeptName',
      生产班次: 'PartyEntryName',
      生产任务: 'PRCTaskCode',
      生产计划: 'PRCOrderCode',
      产品编号: 'MatInCode',
      产品描述: 'MaterialDescribe',
      工艺图号: 'RoutingCode',
      生产批号: 'BatchNumber',
      工艺描述: 'RoutingDescribe',
      备注: remark('Remark'),
    },
    工序信息填写: {
      生产工: 'PersonName',
      序号: 'SequenceID',
      生产工序: 'ProcessName',
      生产设备: 'ResourceName',
      计量单位: 'MeasureUnitName',
      完工量: 'DeliveryQuantity',
      '*质检员': pick('Person', 'Verifyer'),
      '*质检日期': date('VerifyDate', 'zjriqi'),
      正品量: 'VerifyDeliveryQuantity',
      废品量: number('VerifyScrapQuantity'),
    },
  },
  lines: {
    section: '工序质检报废信息填写',
    heading: reason,
    card: [
      { '*报废数量': number('ScrapVerifyQuantity') },
      { 报废描述: remark('ScrapVerifyDescribe') },
      { 备注: remark('RemarkSub') },
    ],
    fixed: true,
    renumber: false,
    sends: names('TaskVerifyID TaskVerifyResultID ScrapVerifyTypeCode ScrapVerifyQuantity ScrapVerifyDescribe RemarkSub'),
    blank: names('TaskVerifyResultID ScrapVerifyTypeCode'),
    format: { ScrapVerifyQuantity: 'held' },
    checks: {
      // Only an empty or absent quantity is refused; '0' passes, which a reason that didn't occur
      // relies on. The second line would be reported as "报废信息第2条报废数量未填写". Inside this function
      // `number` is the line's position and hides the imported control.
      ScrapVerifyQuantity: ({ ScrapVerifyQuantity }, number) =>
        (ScrapVerifyQuantity ?? '') === '' ? `报废信息第${number}条报废数量未填写` : undefined,
    },
  },
  tables: { 工序质检等级产品信息填写: gradings },
  // Fills only the day of inspection. The document's own date, BillDate, is a separate field and
  // isn't set here.
  start: ({ today }) => ({ VerifyDate: today }),
  keeps: ['VerifyDate'],
  sends: names(`TaskVerifyID TaskVerifyCode BillDate DeptCode PersonCode PRCTaskID TaskTypeCode MatInCode BatchNumber RoutingID
    SequenceID WorkCenterCode CapacityCode ResourceCode ProcessCode ProcessName ProductLineCode PartyEntryCode WIPCode
    MeasureUnitCode DeliveryQuantity VerifyerCode VerifyDate VerifyDeliveryQuantity VerifyScrapQuantity WorkDuration
    DeliveryDuration ScrapDuration TaskOutputMainID TaskOutputSubID ROSTaskID ROSDeliveryID ROSVerifyID Remark`),
  checks: { VerifyerCode: '请填写质检人员' },
  changed: {
    // What isn't scrap is good.
    VerifyScrapQuantity({ header }) {
      // With 100 finished and 4 scrapped, 96 are good. Of the three quantities only the scrap can
      // be typed on this form, so a hook on that one field is enough to keep them in step.
      header.VerifyDeliveryQuantity = written(minus(header.DeliveryQuantity, header.VerifyScrapQuantity))
    },
  },
}

export const SCTaskVerifyCreate = cite({
  ...form,
  drafts: 'OutputCreate',
  loaded({ lines }) {
    // Each reason starts at '0', so the user fills in only those that apply and the check on lines
    // still passes. Updating has no such step, as it would wipe the stored quantities.
    for (const line of lines) line.ScrapVerifyQuantity = '0'
  },
})

/**
 * This list replaces the one from `form` and doesn't extend it, which is why VerifyDate is named
 * again.
 */
export const SCTaskVerifyUpdate = update({ ...form, keeps: ['BillDate', 'VerifyDate'] })

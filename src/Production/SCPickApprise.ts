// Picking notices: the materials that production asks the warehouse for, made from one production task.
import { durability, durabilityFields, goods } from '../goods'
import {
  batch,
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
  trimmed,
  update,
  wheel,
  when,
} from '../lib/document/definition'
import type { Control, Doc, Form, Hook, Lines, Row } from '../lib/document/definition'
import { described, originFilter, productFilter, taskFilter } from './shared'

/**
 * Declares the screens of picking requests and keeps warehouse, place and batch in step across the
 * lines of a form. Each line carries two marks: chosen says that its warehouse, batch or place was
 * settled on the line itself, named holds the batch that came with its warehouse. The loaded hooks
 * set the starting marks, in creation named and in update chosen, and the hooks in lines.changed
 * maintain them afterwards. sameGoods reads both marks to decide which lines follow a newly chosen
 * warehouse, so a new way of setting a batch or place must keep them up to date.
 */
const doc: Doc = {
  name: 'SCPickApprise',
  title: '领料申请',
  stem: 'PickApprise',
  count: { quantity: 'Quantity' },
  placesByLine: true,
}

export const SCPickApprise = list({
  doc,
  tabs: ['待提交', '待出库', '已执行', '已出库'],
  status: 'Apprise',
  filter: {
    申请日期: dates,
    生产车间: pick('Dept'),
    生产线: wheel('ProductLine'),
    任务类型: wheel('TaskType'),
    领料类型: wheel('PickingType'),
    ...productFilter,
    申请单号: text('PickAppriseCode'),
    ...originFilter,
  },
  heading: { 领料申请: 'PickAppriseCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 生产任务: 'PRCTaskCode', 生产线: 'ProductLineName' },
    { 生产计划: 'PRCOrderCode', 任务类型: 'TaskTypeName' },
    { 产品描述: described },
    { 生产批号: 'BatchNumber', 生产人: 'PersonName' },
    { 生产类型: 'PickingTypeName' },
    { 制单人: 'MakerName', 确认人: 'CheckerName' },
  ],
})

/**
 * Quantity is what was asked for; EPickQuantity and EOutQuantity tell what has been drawn and
 * issued against it.
 */
export const SCPickAppriseDetails = details({
  doc,
  header: [
    { 领料申请: 'PickAppriseCode', 申请日期: 'BillDate' },
    { 生产任务: 'PRCTaskCode', 生产计划: 'PRCOrderCode' },
    { 任务类型: 'TaskTypeName', 生产线: 'ProductLineName' },
    { 生产车间: 'DeptName', 生产班次: 'PartyEntryName' },
    { 申请类型: 'PickingTypeName', 申请人: 'PersonName' },
    { 产品描述: long(described) },
    { 生产批号: 'BatchNumber' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 货品属性: 'MaterialCharacter' },
        { 单位: 'UnitName', 批号: when('IsBatchManage', 'ProductNumber') },
        { 数量: 'Quantity', 货位: when('IsExistLocation', 'LocationName') },
        durability,
        { 备注: long('RemarkSub') },
        { 领取数量: 'EPickQuantity', 领出数量: 'EOutQuantity' },
        { 领取时间: 'EOutDrawTime' },
        { 仓库: 'WareHouseName', 库位: 'LocationName' },
      ],
    },
  },
  totals: {},
})

/**
 * One task fills all three places of the key, and single fits the form, whose header holds one
 * PRCTaskID for the whole request.
 */
export const SCPickAppriseReferTask = source({
  doc,
  title: '生产任务创建',
  key: 'PRCTaskID,PRCTaskID,PRCTaskID',
  single: true,
  tabs: ['未领料', '已执行', '已领料'],
  status: 'Picking',
  counts: '/SCPickApprise/TaskStatus',
  filter: taskFilter,
  heading: { 生产任务: 'PRCTaskCode' },
  badge: 'TaskStatusName',
  card: [
    { 计划日期: 'BillDate' },
    { 生产计划: 'PRCOrderCode', 生产车间: 'DeptName' },
    { 任务类型: 'TaskTypeName', 生产线: 'ProductLineName' },
    { 产品描述: long(described) },
    { 生产批号: 'BatchNumber', 交货日期: 'DeliveryDate' },
    { 单位: 'UnitName', 任务数量: 'TaskQuantity' },
    { 开工日期: 'ManufactureDate', 完工日期: 'DeliveryDate' },
    { 相关单位: 'BaccName' },
  ],
})

/** What the warehouse wheel knows of where the goods lie. */
const place = names('IsExistLocation LocationCode LocationName')
/**
 * The members in place come along with the chosen warehouse. sameGoods copies the same list, and
 * IsExistLocation among them decides whether the 货位 field is shown, so a member added to place
 * reaches both.
 */
const warehouse: Control = { ...wheel('WareHouses', 'WareHouse'), also: place }
/**
 * Goods come from one warehouse, on however many lines they stand, but what was chosen on a line itself stays. So does a batch, if
 * the warehouse names none; one that the warehouse before has `named` goes with it.
 */
const sameGoods: Hook = ({ lines }, changed, { ProductNumber } = {}) => {
  // Suppose two unchosen lines of goods A and one of goods B. A warehouse with batch P7 chosen on
  // the first A line gives both A lines warehouse, place and P7, and leaves B alone. If the next
  // warehouse names no batch, P7 still equals named and is emptied, while a batch entered by hand
  // differs from named and stays.
  for (const line of lines) {
    if (line !== changed && (line.chosen || line.MatInCode !== changed.MatInCode)) continue
    for (const member of ['WareHouseCode', 'WareHouseName', ...place]) line[member] = changed[member]
    if (trimmed(ProductNumber) || line.ProductNumber === line.named) line.ProductNumber = line.named = ProductNumber ?? ''
  }
  // Later choices on other lines now pass this one by, though its own next choice still takes
  // effect, as the loop lets the changed line through first. Lines that merely followed remain
  // unmarked and go on following.
  changed.chosen = true
}
/**
 * Used for both the sent value and the check, so that the two judge the same trimmed code.
 */
const shift = ({ PartyEntryCode }: Row) => trimmed(PartyEntryCode)

const lines: Lines = {
  card: [
    ...goods,
    { '*数量': { ...number('Quantity'), shown: 'OutQuantity' }, '*仓库': warehouse },
    { 货位: when('IsExistLocation', 'LocationName') },
    { '*批号': when('IsBatchManage', batch), ...durabilityFields },
    { 备注: remark('RemarkSub') },
  ],
  sends: names(`PickAppriseMainID PickAppriseSubID WareHouseCode MatInCode ProductNumber LocationCode ProductDate InvalidityDate
    UnitCode UnitBaseRate Quantity RemarkSub`),
  blank: names('ProductNumber ProductDate InvalidityDate'),
  own: names('Quantity UnitCode UnitName UnitBaseRate'),
  format: { WareHouseCode: line => trimmed(line.WareHouseCode) },
  checks: { Quantity: '第n条货品数量未填写' },
  changed: {
    WareHouseCode: sameGoods,
    // A batch entered on the line protects it from warehouses chosen elsewhere. Clearing named
    // keeps that batch when this line later gets a warehouse that names none; one that names a
    // batch still replaces it. The void drops the result of assign, so the hook returns nothing.
    ProductNumber: (_, line) => void Object.assign(line, { chosen: true, named: undefined }),
  },
}

const form: Form = {
  doc,
  header: {
    基本信息: {
      领料申请: 'PickAppriseCode',
      '*申请日期': date('BillDate'),
      生产线: 'ProductLineName',
      生产车间: 'DeptName',
      '*申请类型': wheel('PickingType'),
      '*申请人': pick('Person'),
      '*生产班次': wheel('PartyEntry'),
      生产任务: 'PRCTaskCode',
      生产计划: 'PRCOrderCode',
      产品编号: 'MatInCode',
      产品描述: 'MaterialDescribe',
      生产批号: 'BatchNumber',
      任务类型: 'TaskTypeName',
      备注: remark('Remark'),
    },
  },
  lines,
  sends: names(`PickAppriseMainID PickAppriseCode BillDate DeptCode PersonCode PRCTaskID PRCTaskCode TaskTypeCode ProductLineCode
    PartyEntryCode MatInCode BatchNumber PickingTypeCode Remark`),
  format: { PartyEntryCode: shift },
  checks: {
    PickingTypeCode: '请填写申请类型',
    PersonCode: '请填写申请人',
    // A function rather than a plain message, since the code has to be trimmed before it is
    // judged; undefined means that the check is passed.
    PartyEntryCode: header => (shift(header) ? undefined : '请填写生产班次'),
  },
}

export const SCPickAppriseCreate = cite({
  ...form,
  drafts: 'TaskCreate',
  // A batch drafted together with a warehouse counts as named by it and leaves with it. Without a
  // warehouse named stays unset, so a drafted batch P3 survives the choice of a warehouse that has
  // no batch.
  loaded({ lines }) {
    for (const line of lines) if (trimmed(line.WareHouseCode)) line.named = line.ProductNumber
  },
})

export const SCPickAppriseUpdate = update({
  ...form,
  lines: { ...lines, renumber: true },
  keeps: ['BillDate'],
  // Stored batches and places were chosen, too.
  loaded({ lines }) {
    // A line with neither batch nor place gets false and still follows its fellows. As named isn't
    // set here, a stored batch stays unless a new warehouse brings another.
    for (const line of lines) line.chosen = !!(trimmed(line.ProductNumber) || trimmed(line.LocationCode))
  },
})

// Assembly outputs: what came of assembly tasks, good and scrap.
import {
  cite,
  coded,
  date,
  dates,
  details,
  list,
  long,
  names,
  newBatch,
  number,
  pick,
  remark,
  source,
  text,
  update,
  wheel,
  when,
} from '../lib/document/definition'
import type { Doc, Form, Lines } from '../lib/document/definition'
import { described, productFilter } from './shared'

/**
 * Declares the screens of assembly outputs, from the assembly task they are drawn from to the
 * confirmed document. SCSimplifyOutReferTask picks the task, and creation and update then share
 * one form and one lines definition. Each line holds a quantity of one product, told apart by
 * GradingID, which doc names as the line key. The header carries the totals for output, good and
 * scrap beside the lines. Remarks are written once in the header, and the formats fill in the
 * other remark members that are sent.
 */
const doc: Doc = {
  name: 'SCSimplifyOut',
  title: '组装产出',
  noun: '产出',
  stem: 'SimplifyOut',
  lineKey: 'GradingID',
  count: { quantity: 'Quantity' },
}

export const SCSimplifyOut = list({
  doc,
  tabs: ['待确认', '已确认'],
  status: 'Simplify',
  filter: {
    产出日期: dates,
    生产线: wheel('ProductLine'),
    ...productFilter,
    生产任务: text('PRCTaskCode'),
    生产计划: text('PRCOrderCode'),
    产出单号: text('SimplifyOutCode'),
  },
  heading: { 组装产出: 'SimplifyOutCode' },
  card: [
    { 产出日期: 'BillDate' },
    { 生产车间: 'DeptName', 生产线: 'ProductLineName' },
    { 产品描述: described },
    { 生产批号: 'BatchNumber', 经办人: 'PersonName' },
    { 生产任务: 'PRCTaskCode', 产出数量: 'AcceptQuantity' },
    { 生产计划: 'PRCOrderCode', 正品数量: 'VerifyDeliveryQuantity' },
    { 生产班次: 'PartyEntryName', 报废数量: 'VerifyScrapQuantity' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

/**
 * The task is labelled 组装任务 here and 生产任务 in the list, yet both read PRCTaskCode. The task source
 * below uses SimplifyCode instead.
 */
export const SCSimplifyOutDetails = details({
  doc,
  header: [
    { 组装产出: 'SimplifyOutCode', 产出日期: 'BillDate' },
    { 生产车间: 'DeptName', 经办人: 'PersonName' },
    { 生产线: 'ProductLineName', 产出数量: 'AcceptQuantity' },
    { 生产班次: 'PartyEntryName', 正品数量: 'VerifyDeliveryQuantity' },
    { 组装任务: 'PRCTaskCode', 废品数量: 'VerifyScrapQuantity' },
    { 产品描述: described },
    { 生产批号: 'BatchNumber' },
    { 存放位置: 'ShopStoreName' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 数量: 'Quantity' },
        { 批号: when('IsBatchManage', 'ProductNumber') },
        { 备注: long('RemarkSub') },
      ],
    },
  },
  totals: {},
})

/**
 * An assembly task is known by SimplifyMainID alone, so that ID fills all three places of the key.
 */
export const SCSimplifyOutReferTask = source({
  doc,
  title: '组装任务创建',
  key: 'SimplifyMainID,SimplifyMainID,SimplifyMainID',
  filter: {
    生产车间: pick('Dept'),
    生产线: wheel('ProductLine'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    组装任务: text('SimplifyCode'),
    生产计划: text('PRCOrderCode'),
    生产批号: text('BatchNumber'),
  },
  heading: { 组装任务: 'SimplifyCode' },
  card: [
    { 任务日期: 'BillDate' },
    { 生产车间: 'DeptName', 生产线: 'ProductLineName' },
    { 生产产品: long(coded('Material')) },
    { 生产批号: 'BatchNumber', 单位: 'UnitName' },
    { 任务数量: 'TaskQuantity', 已产出量: 'EDeliveryTaskQuantity' },
    { 生产计划: 'PRCOrderCode' },
  ],
})

/**
 * The two functions in format ignore the line and send a single space, whatever it holds; a value
 * loaded for PRCSimplifyOutSubID or RemarkSub never goes out from a line. GradingID is in both
 * sends and blank, as it is the key by which doc tells lines apart. The batch can be entered just
 * for goods managed by batch.
 */
const lines: Lines = {
  section: '产品信息填写',
  heading: 'MaterialName',
  card: [
    { 编号: 'MaterialCode', 型号: 'SpeciModel' },
    { 属性: 'MaterialCharacter', 单位: 'UnitName' },
    { 数量: number('Quantity'), 批号: when('IsBatchManage', newBatch) },
  ],
  fixed: true,
  sends: names(
    `SimplifyOutMainID PRCSimplifyOutSubID GradingID MatInCode ProductNumber UnitCode UnitBaseRate Quantity RemarkSub`,
  ),
  blank: names('GradingID MatInCode ProductNumber UnitCode UnitBaseRate'),
  // The server tells lines by their goods, and remarks belong to the whole.
  format: { PRCSimplifyOutSubID: () => ' ', Quantity: 'held', RemarkSub: () => ' ' },
  checks: { Quantity: '产品数量未填写' },
}

/**
 * Of the three amounts in the header, scrap alone can be typed; output and good are shown as text
 * but sent all the same. The format sends the remark a second time as RemarkSub: with 'ok' in
 * Remark both members are 'ok', and a null or undefined Remark gives empty text instead of the
 * word null or undefined.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      组装产出: 'SimplifyOutCode',
      '*产出日期': date('BillDate'),
      组装任务: 'PRCTaskCode',
      生产车间: 'DeptName',
      生产线: 'ProductLineName',
      '*经办人': pick('Person'),
      '*生产班次': wheel('PartyEntry'),
      '*存放位置': wheel('ShopStore'),
      产品编号: 'MatInCode',
      产品描述: 'MaterialDescribe',
      生产批号: 'BatchNumber',
      产出数量: 'AcceptQuantity',
      正品数量: 'VerifyDeliveryQuantity',
      废品数量: number('VerifyScrapQuantity'),
      备注: remark('Remark'),
    },
  },
  lines,
  totals: {},
  sends:
    names(`SimplifyOutMainID SimplifyOutCode SimplifyMainID BillDate DeptCode PersonCode ProductLineCode PartyEntryCode PRCTaskID
    PRCTaskCode ShopStoreCode MatInCode BatchNumber UnitCode UnitBaseRate AcceptQuantity VerifyDeliveryQuantity
    VerifyScrapQuantity Remark RemarkSub`),
  format: { RemarkSub: ({ Remark }) => String(Remark ?? '') },
  checks: { PersonCode: '请填写经办人', PartyEntryCode: '请填写生产班次', ShopStoreCode: '请填写存放位置' },
}

export const SCSimplifyOutCreate = cite({ ...form, drafts: 'TaskCreate' })

/**
 * On update each line also sends SimplifyMainID, which creation sends in the header alone. Both
 * the lines object and its sends array are new, so SCSimplifyOutCreate keeps the shorter list and
 * goes without renumber.
 */
export const SCSimplifyOutUpdate = update({
  ...form,
  lines: { ...lines, sends: [...lines.sends, 'SimplifyMainID'], renumber: true },
  keeps: ['BillDate'],
})

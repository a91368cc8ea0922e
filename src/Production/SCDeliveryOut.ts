// Production-receipt requests: finished output of production tasks that the warehouse is to take in.
import { durability, durabilityFields, goods } from '../goods'
import {
  cite,
  dashed,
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
import type { Doc, Form } from '../lib/document/definition'
import { described, originFilter, productFilter, taskFilter } from './shared'

/**
 * Declares the screens of a receipt request as data for list, details, source, cite and update,
 * with doc naming the document for each. A request begins with a row of SCDeliveryOutReferTask,
 * whose key carries task, goods, batch and quantity, and is then filled in through form. Creation
 * and update both spread that form, so a field, check or sent member added there reaches the two
 * at once. No quantity is computed here: amounts arrive as members of the rows and leave under the
 * names in sends.
 */
const doc: Doc = { name: 'SCDeliveryOut', title: '产入申请', stem: 'Ingoing', count: { quantity: 'OutQuantity' } }

export const SCDeliveryOut = list({
  doc,
  tabs: ['待提交', '待入库', '已执行', '已入库'],
  status: 'Delivery',
  filter: {
    申请日期: dates,
    生产车间: pick('Dept'),
    生产线: wheel('ProductLine'),
    ...productFilter,
    申请单号: text('IngoingCode'),
    ...originFilter,
  },
  heading: { 产入申请: 'IngoingCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 生产任务: 'PRCTaskCode', 生产车间: 'DeptName' },
    { 生产计划: 'PRCOrderCode', 经办人: 'PersonName' },
    { 生产线: 'ProductLineName', 生产班次: 'PartyEntryName' },
    { 产品描述: described },
    { 生产批号: 'BatchNumber' },
    { 已入库量: 'EMoveInQuantity', 完工数量: 'OutQuantity' },
    { 制单人: 'MakerName', 确认人: 'CheckerName' },
  ],
})

/**
 * The task is read from ReferBillCode here and in the form, but from PRCTaskCode in the list and
 * the task source, so a field moved between them needs its member changed.
 */
export const SCDeliveryOutDetails = details({
  doc,
  header: [
    { 产入申请: 'IngoingCode', 申请日期: 'BillDate' },
    { 生产车间: 'DeptName', 经办人: 'PersonName' },
    { 生产线: 'ProductLineName', 生产班次: 'PartyEntryName' },
    { 生产任务: long('ReferBillCode') },
    { 存放位置: 'ShopStoreName' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      heading: dashed('MaterialName', 'MaterialCode'),
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 数量: 'OutQuantity' },
        { 批号: when('IsBatchManage', 'ProductNumber') },
        durability,
        { 备注: long('RemarkSub') },
        { 已入库量: 'EMoveInQuantity' },
      ],
    },
  },
})

/**
 * Mind the members: in these task rows OutQuantity is what has been taken in and Quantity what was
 * finished, while in the list OutQuantity is the finished amount. MayReferQuantity is both shown
 * and part of the key.
 */
export const SCDeliveryOutReferTask = source({
  doc,
  title: '完工通知创建',
  key: 'PRCTaskID,MatInCode,ProductNumber,MayReferQuantity',
  filter: taskFilter,
  heading: { 生产任务: 'PRCTaskCode' },
  card: [
    { 产品描述: long(described) },
    { 生产批号: 'BatchNumber', 单位: 'UnitName' },
    { 生产计划: 'PRCOrderCode', 生产车间: 'DeptName' },
    { 生产线: 'ProductLineName', 任务类型: 'TaskTypeName' },
    { 完工数量: 'Quantity', 已申请量: 'ApplyQuantity' },
    { 直接消耗: 'DirectQuantity', 已入库量: 'OutQuantity' },
    { 剩余数量: 'SurplusQuantity', 待入库量: 'MayReferQuantity' },
    { 存放位置: 'ShopStoreName' },
    { 相关单位: 'BaccName' },
  ],
})

/**
 * The two name lists of the lines go together: blank repeats the members of sends except
 * OutQuantity, RemarkSub and PRCTaskID. A check is keyed by the member that is sent, such as
 * PersonCode, not by the label of its field.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      产入申请: 'IngoingCode',
      '*申请日期': date('BillDate'),
      生产线: 'ProductLineName',
      生产车间: 'DeptName',
      生产任务: 'ReferBillCode',
      '*经办人': pick('Person'),
      '*生产班次': wheel('PartyEntry'),
      '*存放位置': wheel('ShopStore'),
      备注: remark('Remark'),
    },
  },
  lines: {
    card: [
      ...goods,
      { '*批号': when('IsBatchManage', newBatch), '*数量': number('OutQuantity') },
      durabilityFields,
      { 备注: remark('RemarkSub') },
    ],
    fixed: true,
    sends: names(`IngoingMainID IngoingSubID MatInCode ProductNumber ProductDate InvalidityDate UnitCode UnitBaseRate OutQuantity
      RemarkSub PRCTaskID`),
    blank: names('IngoingMainID IngoingSubID MatInCode ProductNumber ProductDate InvalidityDate UnitCode UnitBaseRate'),
    checks: { OutQuantity: '第n条货品数量未填写' },
  },
  sends: names(`IngoingMainID IngoingCode BillDate DeptCode PersonCode ShopStoreCode ReferBillCode ProductLineCode PartyEntryCode
    Remark`),
  checks: { PersonCode: '请填写经办人', PartyEntryCode: '请填写生产班次', ShopStoreCode: '请填写存放位置' },
}

export const SCDeliveryOutCreate = cite({ ...form, drafts: 'TaskCreate' })

/**
 * The spread is shallow, so header and lines are the same objects as in SCDeliveryOutCreate;
 * changing them in place would alter both screens.
 */
export const SCDeliveryOutUpdate = update({ ...form, keeps: ['BillDate'] })

// Transfer requests: a department asks for goods to be moved from one warehouse to another.
import { goods } from '../goods'
import {
  batch,
  create,
  date,
  dates,
  details,
  list,
  long,
  names,
  number,
  pick,
  remark,
  text,
  update,
  wheel,
  when,
} from '../lib/document/definition'
import type { Doc, Form } from '../lib/document/definition'

/**
 * One descriptor serves all four screens: the list, the details and, through `form`, the create
 * and update screens. A changed stem or counted member therefore reaches all of them at once.
 * `ApplyQuantity` under `count` is the same member that the form's lines edit, check and total.
 */
const doc: Doc = {
  name: 'KFApplyMove',
  title: '调拨申请',
  stem: 'ApplyMove',
  count: { quantity: 'ApplyQuantity' },
  keptAs: 'Movelsshuju',
}

export const KFApplyMove = list({
  doc,
  tabs: ['未提交', '已审核', '已执行', '已关闭'],
  filter: {
    申请日期: dates,
    申请部门: pick('Dept'),
    申请人: pick('Person'),
    调出仓库: wheel('WareHouse'),
    申请单号: text('ApplyMoveCode'),
  },
  heading: { 申请单号: 'ApplyMoveCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    { 调出仓库: 'WareHouseName', 调入仓库: 'AimWareHouseName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

/**
 * `totals` and `regions` carry the same three labels, so a label that is renamed, added or dropped
 * in one has to change in the other too.
 */
export const KFApplyMoveDetails = details({
  doc,
  header: [
    { 申请单号: 'ApplyMoveCode', 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    { 调出仓库: 'WareHouseName', 调入仓库: 'AimWareHouseName' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 申请数量: 'ApplyQuantity' },
        { 批号: 'ProductNumber', 执行数量: 'EMoveQuantity' },
        { 完成数量: 'EMoveInQuantity', 货位: when('IsExistLocation', 'LocationName') },
        { 备注: long('RemarkSub') },
      ],
    },
  },
  totals: { 完成数量: 'EMoveInQuantity', 申请数量: 'ApplyQuantity', 执行数量: 'EMoveQuantity' },
  regions: { 完成数量: 'wchj', 申请数量: 'sqhj', 执行数量: 'zxhj' },
})

/**
 * Create and update both start from this. Both warehouses are chosen from the same `WareHouse`
 * wheel, and the second argument of the lower one moves its choice to the `AimWareHouse` members,
 * which is why `sends` and `checks` name `AimWareHouseCode` beside `WareHouseCode`. Without that
 * argument the two fields would share one member.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      申请单号: 'ApplyMoveCode',
      '*申请日期': date('BillDate'),
      '*申请部门': pick('Dept'),
      '*申请人': pick('Person'),
      '*调出仓库': wheel('WareHouse'),
      '*调入仓库': wheel('WareHouse', 'AimWareHouse'),
      备注: remark('Remark'),
    },
  },
  lines: {
    card: [
      ...goods,
      { 批号: when('IsBatchManage', batch), 货位: when('IsExistLocation', pick('Location')) },
      { 申请数量: number('ApplyQuantity') },
      { 备注: remark('RemarkSub') },
    ],
    sends: names(`ApplyMoveSubID ApplyMoveMainID MatInCode UnitCode UnitBaseRate ApplyQuantity RemarkSub ProductNumber
      LocationCode`),
    blank: names('ApplyMoveSubID MatInCode UnitCode UnitBaseRate ProductNumber'),
    checks: { ApplyQuantity: '第n条货品数量未填写' },
  },
  sends: names('ApplyMoveMainID ApplyMoveCode BillDate DeptCode PersonCode WareHouseCode AimWareHouseCode Remark'),
  checks: {
    DeptCode: '请填写申请部门',
    PersonCode: '请填写申请人',
    WareHouseCode: '请填写调出仓库',
    AimWareHouseCode: '请填写调入仓库',
  },
  totals: { 申请数量: 'ApplyQuantity' },
}

/**
 * The spread makes a copy, so the title set here stays out of `form`, and the update screen gets
 * the form without it.
 */
export const KFApplyMoveCreate = create({ ...form, title: '手工创建申请' })

export const KFApplyMoveUpdate = update(form)

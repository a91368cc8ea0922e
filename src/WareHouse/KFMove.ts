// Transfers between warehouses: goods leave one by a transfer-out, and arrive at the other by a transfer-in that is made of it.
import {
  cite,
  create,
  date,
  dates,
  details,
  list,
  long,
  names,
  pick,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Card, Doc, Fields, Form } from '../lib/document/definition'
import { arrivingLines, goodsCard, goodsFilter, handmadeLine, inHouse, voucherCard, voucherLines } from './shared'

/**
 * Both halves of a transfer have the stem `InOut`, so the name, the title and the counted quantity
 * are what tells them apart. This half counts `OutQuantity`.
 */
const leaving: Doc = {
  name: 'KFMoveOut',
  title: '调拨出库',
  stem: 'InOut',
  count: { quantity: 'OutQuantity', pieces: 'VisualUnitQuantity' },
}
/**
 * Counts `InQuantity`, the same member that the lines of `into` and the details of a transfer-in
 * are built with.
 */
const arriving: Doc = {
  name: 'KFMoveIn',
  title: '调拨入库',
  stem: 'InOut',
  count: { quantity: 'InQuantity', pieces: 'VisualUnitQuantity' },
}

/**
 * Chosen from the same wheel as the warehouse that the goods leave, but kept under `AimWareHouse`,
 * so the two choices don't overwrite each other. Filters and forms share this one control.
 */
const target = wheel('WareHouse', 'AimWareHouse')

export const KFMoveOut = list({
  doc: leaving,
  status: 'MoveOut',
  tabs: ['未提交', '已审核', '已执行', '已关闭'],
  filter: {
    出库日期: dates,
    部门: pick('Dept'),
    经办人: pick('Person'),
    调出仓库: wheel('WareHouse'),
    调入仓库: target,
    出库单号: text('InOutCode'),
  },
  heading: { 出库单号: 'InOutCode' },
  card: [
    { 出库日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'CountermanName' },
    { 调出仓库: 'WareHouseName', 业务类型: 'OperationTypeName' },
    { 调入仓库: 'AimWareHouseName', 创建方式: 'GenerationTypeName' },
    { 关联单号: 'ReferBillCode' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

/**
 * Unlike the list of transfers-out, this one doesn't set `create`: a transfer-in is made by citing
 * a transfer-out, and there is no handmade form for it below.
 */
export const KFMoveIn = list({
  doc: arriving,
  status: 'MoveIn',
  tabs: ['待审核', '已审核'],
  filter: {
    入库日期: dates,
    部门: pick('Dept'),
    经办人: pick('Person'),
    仓库: wheel('WareHouse'),
    入库单号: text('InOutCode'),
  },
  heading: { 入库单号: 'InOutCode' },
  card: [
    { 入库日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'CountermanName' },
    { 调出仓库: 'WareHouseName', 创建方式: 'GenerationTypeName' },
    { 关联单号: 'ReferBillCode', 业务类型: 'OperationTypeName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
})

/**
 * Two closing rows for the details of both halves. Being an array of rows, it has to be spread
 * into a header.
 */
const notes: Card = [{ 引用单号: long('ReferBillCode') }, { 备注: long('Remark') }]

export const KFMoveOutDetails = details({
  doc: leaving,
  header: [
    { 出库单号: 'InOutCode', 出库日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'CountermanName' },
    { 调出仓库: 'WareHouseName', 业务类型: 'OperationTypeName' },
    { 调入仓库: 'AimWareHouseName', 创建方式: 'GenerationTypeName' },
    { 库管员: 'PersonName' },
    ...notes,
  ],
  sections: { 货品信息: { card: voucherCard('OutQuantity') } },
})

export const KFMoveInDetails = details({
  doc: arriving,
  header: [
    { 入库单号: 'InOutCode', 入库日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'CountermanName' },
    { 调出仓库: 'WareHouseName', 调入仓库: 'AimWareHouseName' },
    { 业务类型: 'OperationTypeName', 创建方式: 'GenerationTypeName' },
    { 库管员: 'PersonName' },
    ...notes,
  ],
  sections: { 货品信息: { card: voucherCard('InQuantity') } },
})

/**
 * A single row, so the source cards take it as it is, while `goodsCard` beside it is a list of
 * rows and is spread.
 */
const way: Fields = { 调出仓库: 'WareHouseName', 调入仓库: 'AimWareHouseName' }

/**
 * Lists the request lines that a transfer-out can be made from. The first two members of `key` are
 * the ones that `outLines` carries as its reference, and `code: 1` pairs with the key 1 in the
 * `drafts` of the citing screen. Change either on both sides.
 */
export const KFMoveOutReferApplyMove = source({
  doc: leaving,
  title: '调拨申请创建',
  key: 'ApplyMoveMainID,ApplyMoveSubID,MayReferQuantity',
  code: 1,
  filter: {
    申请日期: dates,
    申请部门: pick('Dept'),
    调出仓库: wheel('WareHouse'),
    ...goodsFilter,
    申请单号: text('ApplyMoveCode'),
  },
  heading: { 申请单号: 'ApplyMoveCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    way,
    ...goodsCard,
    { 货品属性: 'MaterialCharacter', 申请数量: 'ApplyQuantity' },
    { 已调拨量: 'EMoveQuantity', 待调拨量: 'MayReferQuantity' },
  ],
})

/**
 * The rows are lines of transfers-out, so their key is `InOutMainID` and `InOutSubID`. A
 * transfer-in has an `InOutMainID` of its own among the members it sends, which is why its lines
 * hold the reference under `AddInOutMainID` and `AddInOutSubID` instead.
 */
export const KFMoveInReferMoveOut = source({
  doc: arriving,
  title: '调拨出库创建',
  key: 'InOutMainID,InOutSubID,MayReferQuantity',
  code: 1,
  filter: {
    出库日期: dates,
    部门: pick('Dept'),
    调出仓库: wheel('WareHouse'),
    调入仓库: target,
    ...goodsFilter,
    出库单号: text('InOutCode'),
  },
  heading: { 出库单号: 'InOutCode' },
  card: [
    { 出库日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    way,
    ...goodsCard,
    { 货品属性: 'MaterialCharacter', 出库数量: 'OutQuantity' },
    { 已调拨量: 'EMoveInQuantity', 待调拨量: 'MayReferQuantity' },
  ],
})

/**
 * Makes the header for either half. `number` supplies the fields for the voucher's number and date
 * and comes first; `operation` supplies the business type and lands between the keeper and the
 * remark. Spreading keeps that order. The labels are keys, so a label passed in that matches a
 * fixed one would collide with it.
 */
const header = (number: Fields, operation: Fields): Form['header'] => ({
  基本信息: {
    ...number,
    创建方式: 'GenerationTypeName',
    '*部门': pick('Dept'),
    '*经办人': pick('Counterman'),
    '*调出仓库': wheel('WareHouse'),
    '*调入仓库': target,
    '*库管员': pick('Person'),
    ...operation,
    备注: remark('Remark'),
  },
})
/**
 * One list for both halves, since their headers hold the same members. A field added to `header`
 * must be named here as well, by its code where it is picked, or it is shown but not sent.
 */
const sends = names(`BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode CountermanCode WareHouseCode
  AimWareHouseCode OperationTypeCode ReferBillCode Remark`)

/**
 * The checks are cut into pieces because the screens need different mixes. A transfer-out uses the
 * same four on all its screens, while a transfer-in checks one set when it is cited and another
 * when it is updated. Each key is a member from `sends`.
 */
const department = { DeptCode: '请填写部门' }
const handler = { CountermanCode: '请填写经办人' }
const keeper = { PersonCode: '请填写库管员' }
const warehouses = { WareHouseCode: '请填写调出仓库', AimWareHouseCode: '请填写调入仓库' }
const operation = { OperationTypeCode: '请填写业务类型' }

/**
 * Stands apart from `out` because the create screen spreads it again with another format. `blank`
 * and `format` come after the spread, so they replace what `voucherLines` may set under those
 * names.
 */
const outLines = {
  ...voucherLines('OutQuantity', ['ApplyMoveMainID', 'ApplyMoveSubID']),
  blank: ['VisualUnitCode'],
  format: inHouse,
}
/**
 * Shared by the create, cite and update screens of a transfer-out. It has its checks built in, so
 * those screens need not add any.
 */
const out: Form = {
  doc: leaving,
  header: header(
    { 出库单号: 'InOutCode', '*出库日期': date('BillDate') },
    { '*业务类型': wheel('OperationType_MoveOut', 'OperationType') },
  ),
  lines: outLines,
  sends,
  checks: { ...department, ...handler, ...warehouses, ...operation },
}

/**
 * The whole `lines` object is replaced, so it has to start from `outLines` again. Passing just a
 * format would lose the card and the members to send. `handmadeLine` comes last and wins over
 * `inHouse`.
 */
export const KFMoveOutCreate = create({
  ...out,
  title: '手工创建出库',
  lines: { ...outLines, format: { ...inHouse, ...handmadeLine } },
})

/**
 * The key 1 is the `code` of `KFMoveOutReferApplyMove`. A second kind of source would need its own
 * code there and a draft under the same number here.
 */
export const KFMoveOutCiteCreate = cite({
  ...out,
  drafts: { 1: 'ApplyMoveCreate' },
  locked: ['Remark'],
})

export const KFMoveOutUpdate = update(out)

/**
 * Has no checks on purpose of use: the cite and update screens below each add their own set, and a
 * new screen made straight from `into` would run none.
 */
const into: Form = {
  doc: arriving,
  header: header(
    { 入库单号: 'InOutCode', '*入库日期': date('BillDate') },
    { 业务类型: wheel('OperationType_MoveIn', 'OperationType') },
  ),
  lines: { ...arrivingLines('InQuantity', ['AddInOutMainID', 'AddInOutSubID', 'AddInOutCode']), format: inHouse },
  sends,
}

/**
 * Checks the handler but not the business type, whose label has no star in this form.
 */
export const KFMoveInCiteCreate = cite({
  ...into,
  drafts: { 1: 'MoveOutCreate' },
  locked: ['Remark'],
  checks: { ...department, ...handler, ...keeper, ...warehouses },
})

/**
 * Here the business type is checked and the handler isn't, the reverse of the citing screen. The
 * department, the keeper and both warehouses are checked in both.
 */
export const KFMoveInUpdate = update({ ...into, checks: { ...department, ...keeper, ...warehouses, ...operation } })

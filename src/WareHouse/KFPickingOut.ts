// Material issues: what a warehouse hands out to production, by hand or for picking notices, picking requests and purchase
// receipts.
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
import type { Doc, Form } from '../lib/document/definition'
import { goodsCard, goodsFilter, handmadeLine, inHouse, voucherCard, voucherLines } from './shared'

/**
 * Every screen below is built on this, including the three source screens, which list other
 * documents but serve to make this one.
 */
const doc: Doc = {
  name: 'KFPickingOut',
  title: '领料出库',
  stem: 'InOut',
  count: { quantity: 'OutQuantity', pieces: 'VisualUnitQuantity' },
}
/**
 * One control for the list's filter and the form. Its choices come from the types for material
 * issues, while the chosen one is kept under the `OperationType` members that `sends` and `checks`
 * name.
 */
const operation = wheel('OperationType_PickingOut', 'OperationType')

export const KFPickingOut = list({
  doc,
  status: 'PickingOut',
  tabs: ['待审核', '已审核', '已确认'],
  filter: {
    出库日期: dates,
    领料部门: pick('Dept'),
    领料员: pick('Person'),
    仓库: wheel('WareHouse'),
    业务类型: operation,
    出库单号: text('InOutCode'),
  },
  heading: { 出库单号: 'InOutCode' },
  card: [
    { 出库日期: 'BillDate' },
    { 领料部门: 'DeptName', 领料员: 'CountermanName' },
    { 关联单号: 'ReferBillCode', 创建方式: 'GenerationTypeName' },
    { 仓库: 'WareHouseName', 业务类型: 'OperationTypeName' },
    { 工程项目: 'ProjectName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

/**
 * `voucherCard` gets `OutQuantity`, the member that `doc` counts and that the form's lines are
 * built with. The three belong together.
 */
export const KFPickingOutDetails = details({
  doc,
  header: [
    { 出库单号: 'InOutCode', 出库日期: 'BillDate' },
    { 领料部门: 'DeptName', 领料员: 'CountermanName' },
    { 业务类型: 'OperationTypeName', 创建方式: 'GenerationTypeName' },
    { 仓库: 'WareHouseName', 库管员: 'PersonName' },
    { 引用单号: 'ReferBillCode' },
    { 工程项目: 'ProjectName' },
    { 备注: long('Remark') },
  ],
  sections: { 货品信息: { card: voucherCard('OutQuantity') } },
})

/** Which goods to look for among the sources, and where. */
const wanted = { 仓库: wheel('WareHouse'), ...goodsFilter }

/**
 * The first of three sources. Its `code` is the number under which `KFPickingOutCiteCreate` finds
 * the draft to ask for, so 1 stands for PickingApplyCreate. The first two members of `key` also
 * appear among the references in `lines`.
 */
export const KFPickingOutReferPickingApply = source({
  doc,
  title: '领料申请创建',
  key: 'PickingApplyMainID,PickingApplySubID,MayReferQuantity',
  code: 1,
  filter: { 申请日期: dates, 申请部门: pick('Dept'), ...wanted, 申请单号: text('PickingApplyCode') },
  heading: { 领料申请: 'PickingApplyCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 仓库: 'WareHouseName' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    ...goodsCard,
    { 货品属性: 'MaterialCharacter', 申请数量: 'Quantity' },
    { 已出库量: 'EPickQuantity', 可出库量: 'MayReferQuantity' },
  ],
})

/**
 * The rows are receipt lines, which have the stem `InOut` just like the issue that is made from
 * them. The issue's lines therefore hold this reference as `AddInOutMainID` and `AddInOutSubID`.
 * The department filter goes by `ApplyDept`, since the card shows the department that applied and
 * not one under `Dept`.
 */
export const KFPickingOutReferStockIn = source({
  doc,
  title: '采购入库创建',
  key: 'InOutMainID,InOutSubID,MayReferQuantity',
  code: 2,
  filter: { 入库日期: dates, 申请部门: pick('Dept', 'ApplyDept'), ...wanted, 入库单号: text('InOutCode') },
  heading: { 采购入库: 'InOutCode' },
  card: [
    { 入库日期: 'BillDate' },
    { 申请部门: 'ApplyDeptName', 申请人: 'ApplyPersonName' },
    { 仓库: 'WareHouseName', 采购员: 'CountermanName' },
    ...goodsCard,
    { 货品属性: 'MaterialCharacter', 入库数量: 'InQuantity' },
    { 已领数量: 'EPickingOutQuantity', 可出库量: 'MayReferQuantity' },
  ],
})

/**
 * The only source of the three with a filter on the type of request and on the production task,
 * both of which its card shows as well. Its rows are told apart by the `PickApprise` members, and
 * its number is 3.
 */
export const KFPickingOutReferPickApprise = source({
  doc,
  title: '车间申请创建',
  key: 'PickAppriseMainID,PickAppriseSubID,MayReferQuantity',
  code: 3,
  filter: {
    申请日期: dates,
    生产车间: pick('Dept'),
    申请类型: wheel('PickingType'),
    ...wanted,
    生产任务: text('PRCTaskCode'),
    申请单号: text('PickAppriseCode'),
  },
  heading: { 车间申请: 'PickAppriseCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 生产车间: 'DeptName', 申请人: 'PersonName' },
    { 生产任务: 'PRCTaskCode', 申请类型: 'PickingTypeName' },
    { 仓库: 'WareHouseName' },
    ...goodsCard,
    { 货品属性: 'MaterialCharacter', 申请数量: 'Quantity' },
    { 已领数量: 'EPickQuantity', 可出库量: 'MayReferQuantity' },
  ],
})

/**
 * The references come in threes, a main ID, a line ID and a code, one set for each source:
 * receipts, workshop requests and picking requests. A new source needs its own three here, or an
 * issue made from it would not send where its lines came from.
 */
const lines = {
  ...voucherLines(
    'OutQuantity',
    names(`AddInOutMainID AddInOutSubID AddInOutCode PickAppriseMainID PickAppriseSubID PickAppriseCode
      PickingApplyMainID PickingApplySubID PickingApplyCode`),
  ),
  format: inHouse,
}

/**
 * The base of the create, cite and update screens. `Counterman` holds the person who picks up the
 * goods and `Person` the keeper, so `CountermanCode` is the one with a check. The keeper and the
 * project may stay empty.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      出库单号: 'InOutCode',
      '*出库日期': date('BillDate'),
      创建方式: 'GenerationTypeName',
      '*领料部门': pick('Dept'),
      '*领料员': pick('Counterman'),
      '*仓库': wheel('WareHouse'),
      库管员: pick('Person'),
      '*业务类型': operation,
      工程项目: pick('Project'),
      备注: remark('Remark'),
    },
  },
  lines,
  sends: names(`BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode CountermanCode WareHouseCode
    OperationTypeCode ProjectCode ReferBillCode Remark`),
  checks: {
    DeptCode: '请填写领料部门',
    CountermanCode: '请填写领料员',
    WareHouseCode: '请填写仓库',
    OperationTypeCode: '请填写业务类型',
  },
}

/**
 * Starts from `lines` again because `lines` is replaced as a whole. `handmadeLine` is spread after
 * `inHouse` and so wins where both format the same member. The `required` message is set for this
 * screen alone.
 */
export const KFPickingOutCreate = create({
  ...form,
  title: '手工创建出库',
  lines: { ...lines, format: { ...inHouse, ...handmadeLine }, required: '请选择货品' },
})

/**
 * The keys 1, 2 and 3 match the `code` of the three source screens; a number swapped on one side
 * would ask for the draft of another document. `blank` is added here only, so the handmade and
 * update forms keep what `voucherLines` gives.
 */
export const KFPickingOutCiteCreate = cite({
  ...form,
  drafts: { 1: 'PickingApplyCreate', 2: 'StockInCreate', 3: 'PickAppriseCreate' },
  lines: { ...lines, blank: ['VisualUnitCode'] },
})

/**
 * Takes `form` unchanged: the formats are those of `inHouse`, without the ones for handmade lines.
 */
export const KFPickingOutUpdate = update(form)

// Picking requests: a department asks the warehouse for goods. A request has one warehouse, which the server keeps on its lines.
import { durability, durabilityFields, goods } from '../goods'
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
  ofFirstLine,
  pick,
  remark,
  takeOfFirstLine,
  text,
  update,
  wheel,
  when,
} from '../lib/document/definition'
import type { Doc, Form, Hook } from '../lib/document/definition'

/**
 * Shared by the list, the details and both forms. The counted member is plain `Quantity`, as in
 * `totals` and in the check on the lines.
 */
const doc: Doc = {
  name: 'KFPickingApply',
  title: '领料申请',
  stem: 'PickingApply',
  count: { quantity: 'Quantity' },
  keptAs: 'Pickinglsshuju',
}
/**
 * Used by the details and by the form, so that both add up the same member under the same label.
 */
const totals = { 申请数量: 'Quantity' }

export const KFPickingApply = list({
  doc,
  tabs: ['未提交', '已审核', '已出库'],
  filter: { 申请日期: dates, 申请部门: pick('Dept'), 申请人: pick('Person'), 申请单号: text('PickingApplyCode') },
  heading: { 申请单号: 'PickingApplyCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    { 创建方式: 'GenerationTypeName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

/**
 * The warehouse is read from the first line, because the request itself doesn't carry it. The
 * first line can speak for the rest as long as all lines have the same warehouse, which
 * `sameWarehouse` sees to in the forms.
 */
export const KFPickingApplyDetails = details({
  doc,
  header: [
    { 申请单号: 'PickingApplyCode', 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    { 仓库: ofFirstLine('WareHouseName'), 创建方式: 'GenerationTypeName' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 申请数量: 'Quantity' },
        { 批号: 'ProductNumber', 领取数量: 'EPickQuantity' },
        durability,
        { 货位: when('IsExistLocation', 'LocationName') },
        { 备注: long('RemarkSub') },
      ],
    },
  },
  totals,
})

/**
 * Gives every line the warehouse of the header. It changes the lines in place and does nothing
 * when there are none.
 */
const sameWarehouse: Hook = ({ header, lines }) => {
  // An empty code in the header leaves the lines as they are. With W1 in the header, lines that
  // hold A and nothing both become W1; with an empty header they stay A and nothing.
  for (const line of lines) line.WareHouseCode = header.WareHouseCode || line.WareHouseCode
}

/**
 * The lines send `WareHouseCode` though their card has no field for it, so the hook is what fills
 * it. It is needed at two moments: when the header's warehouse changes, for the lines already
 * there, and when lines are added, since those come after the choice was made.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      申请单号: 'PickingApplyCode',
      '*申请日期': date('BillDate'),
      创建方式: 'GenerationTypeName',
      '*申请部门': pick('Dept'),
      '*申请人': pick('Person'),
      '*仓库': wheel('WareHouse'),
      备注: remark('Remark'),
    },
  },
  lines: {
    card: [
      ...goods,
      { '*批号': when('IsBatchManage', batch), '*申请数量': number('Quantity') },
      durabilityFields,
      { '*货位': when('IsExistLocation', pick('Location')) },
      { 备注: remark('RemarkSub') },
    ],
    sends: names(`PickingApplySubID MatInCode UnitCode UnitBaseRate Quantity WareHouseCode RemarkSub ProductNumber LocationCode
      ProductDate InvalidityDate`),
    blank: names('PickingApplySubID MatInCode UnitCode UnitBaseRate ProductNumber ProductDate InvalidityDate'),
    checks: { Quantity: '第n条货品数量未填写' },
  },
  totals,
  sends: names('BillDate GenerationTypeNumber DeptCode PersonCode WareHouseCode Remark'),
  checks: { DeptCode: '请填写部门', PersonCode: '请填写经办人', WareHouseCode: '请填写仓库' },
  changed: { WareHouseCode: sameWarehouse },
  added: sameWarehouse,
}

export const KFPickingApplyCreate = create({ ...form, title: '手工创建申请' })

/**
 * An existing request has to be identified, so this list replaces the one in `form` and adds
 * `PickingApplyMainID` and `PickingApplyCode`. The list isn't merged: a member added to the
 * header's `sends` in `form` must be added here too.
 */
export const KFPickingApplyUpdate = update({
  ...form,
  sends: names('BillDate PickingApplyMainID PickingApplyCode GenerationTypeNumber DeptCode PersonCode WareHouseCode Remark'),
  keeps: ['BillDate'],
  // The order matters: the header first takes its warehouse from the first line, then hands it to
  // all lines. Were it the other way round, the header would have no code to pass on. If the lines
  // held A and B, the header would get A, and both lines would end up with A.
  loaded(it, header) {
    // The code and the name are taken together, so that the field can show a name for the code
    // that will be sent. `void` drops the result, as only that of the second hook is returned.
    void takeOfFirstLine('WareHouseCode', 'WareHouseName')(it, header)
    return sameWarehouse(it, header)
  },
})

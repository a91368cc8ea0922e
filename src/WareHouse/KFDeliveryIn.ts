// Production receipts and material returns: finished goods that come into stock, and material that a workshop gives back. The two
// are twins: what differs stands in `receipt` and `giveback`, and every screen is made for both.
import {
  cite,
  coded,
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
import type { Control, Doc, Fields, Form } from '../lib/document/definition'
import { handmadeLine, inHouse, newGoodsLines, voucherCard, voucherLines } from './shared'

interface Twin {
  doc: Doc
  status: string
  /** What happens to the goods; labels and titles are made of it. */
  way: string
  operation: Control
  /** What it is made from, and what its date and its number are called among the filters. */
  from: string
  asked: string
  askedNumber: string
  lines: typeof voucherLines
  /** The label of the keeper on forms that aren't made by hand. */
  keeper: string
  checks: Form['checks']
  required?: string
}

const common: Pick<Doc, 'stem' | 'count'> = {
  stem: 'InOut',
  count: { quantity: 'InQuantity', pieces: 'VisualUnitQuantity' },
}
const checks = { DeptCode: '请填写生产车间', CountermanCode: '请填写经办人', WareHouseCode: '请填写仓库' }

const receipt: Twin = {
  doc: { ...common, name: 'KFDeliveryIn', title: '生产入库' },
  status: 'DeliveryIn',
  way: '入库',
  operation: wheel('OperationType_DeliveryIn', 'OperationType'),
  from: '产入申请',
  asked: '申请日期',
  askedNumber: '产入申请',
  lines: newGoodsLines,
  keeper: '*库管员',
  checks: { ...checks, OperationTypeCode: '请填写业务类型' },
  required: '请选择货品',
}
const giveback: Twin = {
  doc: { ...common, name: 'KFPickingBack', title: '领料退回' },
  status: 'PickingBack',
  way: '退回',
  operation: wheel('OperationType_PickingBack', 'OperationType'),
  from: '车间退回',
  asked: '退回日期',
  askedNumber: '退回单号',
  lines: voucherLines,
  keeper: '库管员',
  checks,
}
const both = <Screen>(made: (it: Twin) => Screen): [Screen, Screen] => [made(receipt), made(giveback)]

export const [KFDeliveryIn, KFPickingBack] = both(({ doc, status, way, operation }) =>
  list({
    doc,
    status,
    tabs: ['待审核', '已审核'],
    filter: {
      [way + '日期']: dates,
      生产车间: pick('Dept'),
      经办人: pick('Person'),
      仓库: wheel('WareHouse'),
      业务类型: operation,
      [way + '单号']: text('InOutCode'),
    },
    heading: { [way + '单号']: 'InOutCode' },
    card: [
      { [way + '日期']: 'BillDate' },
      { 生产车间: 'DeptName', 经办人: 'CountermanName' },
      { 关联单号: 'ReferBillCode', 创建方式: 'GenerationTypeName' },
      { 仓库: 'WareHouseName', 业务类型: 'OperationTypeName' },
      { 工程项目: 'ProjectName' },
      { 制单人: 'MakerName', 提交人: 'CheckerName' },
    ],
    create: true,
  }),
)

export const [KFDeliveryInDetails, KFPickingBackDetails] = both(({ doc, way }) =>
  details({
    doc,
    header: [
      { [way + '单号']: 'InOutCode', [way + '日期']: 'BillDate' },
      { 生产车间: 'DeptName', 经办人: 'CountermanName' },
      { 业务类型: 'OperationTypeName', 创建方式: 'GenerationTypeName' },
      { 仓库: 'WareHouseName', 库管员: 'PersonName' },
      { 引用单号: 'ReferBillCode' },
      { 工程项目: 'ProjectName' },
      { 备注: long('Remark') },
    ],
    sections: { 货品信息: { card: voucherCard('InQuantity') } },
  }),
)

export const [KFDeliveryInReferIngoing, KFPickingBackReferIngoing] = both(({ doc, way, from, asked, askedNumber }) =>
  source({
    doc,
    title: `车间${way}创建`,
    key: 'IngoingMainID,IngoingSubID,MayReferQuantity',
    code: 1,
    filter: {
      [asked]: dates,
      生产车间: pick('Dept'),
      货品编号: pick('Material'),
      货品分类: pick('MaterialSort'),
      生产任务: text('PRCTaskCode'),
      [askedNumber]: text('IngoingCode'),
    },
    heading: { [from]: 'IngoingCode' },
    card: [
      { [asked]: 'BillDate' },
      { 生产车间: 'DeptName', 经办人: 'PersonName' },
      { 生产产品: long(coded('Material')) },
      { 规格型号: 'SpeciModel', 单位: 'UnitName' },
      { 货品属性: 'MaterialCharacter', [way + '数量']: 'OutQuantity' },
      { [`已${way}量`]: 'EMoveInQuantity', [`可${way}量`]: 'MayReferQuantity' },
      { 生产任务: 'PRCTaskCode' },
    ],
  }),
)

const basic = ({ way, operation }: Twin, keeper = '库管员'): Fields => ({
  [way + '单号']: 'InOutCode',
  [`*${way}日期`]: date('BillDate'),
  创建方式: 'GenerationTypeName',
  '*生产车间': pick('Dept'),
  '*经办人': pick('Counterman'),
  '*仓库': wheel('WareHouse'),
  [keeper]: pick('Person'),
  '*业务类型': operation,
  工程项目: pick('Project'),
  备注: remark('Remark'),
})

const formOf = (it: Twin) => ({
  doc: it.doc,
  header: { 基本信息: basic(it, it.keeper) },
  lines: {
    ...it.lines('InQuantity', ['IngoingMainID', 'IngoingSubID', 'IngoingCode']),
    format: inHouse,
    required: it.required,
  },
  sends: names(`BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode CountermanCode WareHouseCode
    OperationTypeCode ProjectCode ReferBillCode Remark`),
  checks: it.checks,
})

export const [KFDeliveryInCreate, KFPickingBackCreate] = both(it => {
  const form = formOf(it)
  return create({
    ...form,
    title: '手工创建' + it.way,
    header: { 基本信息: basic(it) },
    lines: { ...form.lines, format: { ...inHouse, ...handmadeLine } },
  })
})

export const [KFDeliveryInCiteCreate, KFPickingBackCiteCreate] = both(it =>
  cite({ ...formOf(it), drafts: { 1: 'IngoingCreate' }, locked: ['Remark'] }),
)

export const [KFDeliveryInUpdate, KFPickingBackUpdate] = both(it => update(formOf(it)))

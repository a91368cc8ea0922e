// Production receipts: finished goods that come into stock from a workshop. Material returns are their twins, and have the same
// screens.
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
import type { Control, Doc, Fields, Form } from '../lib/document/definition'
import { goodsCard, goodsFilter, handmadeLine, inHouse, newGoodsLines, voucherCard } from './shared'
import type { voucherLines } from './shared'

/** What differs between the two. */
interface Twin extends Pick<Doc, 'name' | 'title'> {
  /** What happens to the goods; labels and titles are made of it. */
  way: string
  /**
   * Stands in the list's filter as well as in the form, so both offer the same choices. The second
   * argument of the wheel gives the stem of the member: `OperationType` there leads to
   * `OperationTypeCode` in `sends`.
   */
  operation: Control
  /** What it is made from, and what its date and its number are called among the filters. */
  from: string
  /**
   * Used twice on the source screen: as the key of the date filter and as the label of `BillDate`
   * on the card.
   */
  asked: string
  /**
   * Labels the filter on `IngoingCode` only. The heading of a row takes `from` instead, and the
   * two may be the same text, as they are for receipts.
   */
  askedNumber: string
  /**
   * The function itself and not its result: `fromWorkshop` calls it with `InQuantity` and the
   * three `Ingoing` members. Whatever is given here must accept the arguments of `voucherLines`.
   */
  lines: typeof voucherLines
  /** The label of the keeper on forms that aren't made by hand. */
  keeper: string
  /** Besides the usual. */
  checks?: Form['checks']
  /**
   * Handed on as `required` of the lines. Material returns leave it out, so it is undefined for
   * them.
   */
  required?: string
}

/**
 * Builds the main section of the form. Labels are keys here, so no two may come out alike, or the
 * later field would replace the earlier. With `way` as 入库 the first two become 入库单号 and *入库日期. The
 * default keeper label has no star, and the handmade form relies on that default.
 */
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
  备注: { ...remark('Remark'), button: 'commentBtn' },
})

/** Every screen of what comes from a workshop. */
export function fromWorkshop(it: Twin) {
  const { name, title, way, operation, from, asked, askedNumber } = it
  // `name` does double duty: it identifies the document, and the list cuts its status from it.
  const doc: Doc = { name, title, stem: 'InOut', count: { quantity: 'InQuantity', pieces: 'VisualUnitQuantity' } }
  // The base of the create, cite and update screens. `it.checks` is spread last, so a twin can add
  // a check or replace the message of one: receipts end up with four checks, returns with the
  // three written here.
  const form = {
    doc,
    header: { 基本信息: basic(it, it.keeper) },
    lines: {
      ...it.lines('InQuantity', ['IngoingMainID', 'IngoingSubID', 'IngoingCode']),
      format: inHouse,
      required: it.required,
    },
    sends: names(`BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode CountermanCode WareHouseCode
      OperationTypeCode ProjectCode ReferBillCode Remark`),
    checks: { DeptCode: '请填写生产车间', CountermanCode: '请填写经办人', WareHouseCode: '请填写仓库', ...it.checks },
  }
  // The six keys are what the callers destructure, so renaming one breaks both. `slice(2)` drops
  // the two leading letters, turning KFDeliveryIn into DeliveryIn, so a name without such a
  // two-letter prefix would give a wrong status. The source's `code: 1` pairs with the key 1 in
  // the `drafts` of `cite`. The create screen rebuilds its header without `it.keeper`, and lays
  // `handmadeLine` over `inHouse`, so that the former wins where both set a format.
  return {
    list: list({
      doc,
      status: name.slice(2),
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
    details: details({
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
    source: source({
      doc,
      title: `车间${way}创建`,
      key: 'IngoingMainID,IngoingSubID,MayReferQuantity',
      code: 1,
      filter: {
        [asked]: dates,
        生产车间: pick('Dept'),
        ...goodsFilter,
        生产任务: text('PRCTaskCode'),
        [askedNumber]: text('IngoingCode'),
      },
      heading: { [from]: 'IngoingCode' },
      card: [
        { [asked]: 'BillDate' },
        { 生产车间: 'DeptName', 经办人: 'PersonName' },
        ...goodsCard,
        { 货品属性: 'MaterialCharacter', [way + '数量']: 'OutQuantity' },
        { [`已${way}量`]: 'EMoveInQuantity', [`可${way}量`]: 'MayReferQuantity' },
        { 生产任务: 'PRCTaskCode' },
      ],
    }),
    create: create({
      ...form,
      title: '手工创建' + way,
      header: { 基本信息: basic(it) },
      lines: { ...form.lines, format: { ...inHouse, ...handmadeLine } },
    }),
    cite: cite({ ...form, drafts: { 1: 'IngoingCreate' }, locked: ['Remark'] }),
    update: update(form),
  }
}

/**
 * Takes the six screens apart by key and gives each its exported name. The order of the lines
 * doesn't matter, but the keys must be those that `fromWorkshop` returns.
 */
export const {
  list: KFDeliveryIn,
  details: KFDeliveryInDetails,
  source: KFDeliveryInReferIngoing,
  create: KFDeliveryInCreate,
  cite: KFDeliveryInCiteCreate,
  update: KFDeliveryInUpdate,
} = fromWorkshop({
  name: 'KFDeliveryIn',
  title: '生产入库',
  way: '入库',
  operation: wheel('OperationType_DeliveryIn', 'OperationType'),
  from: '产入申请',
  asked: '申请日期',
  askedNumber: '产入申请',
  lines: newGoodsLines,
  keeper: '*库管员',
  checks: { OperationTypeCode: '请填写业务类型' },
  required: '请选择货品',
})

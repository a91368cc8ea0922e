// What stock vouchers have in common: lines whose goods may have a batch and dates, and whose warehouse may have places.
import { durability, durabilityFields, goods } from '../goods'
import {
  batch,
  coded,
  dates,
  flag,
  isSet,
  long,
  names,
  newBatch,
  number,
  pick,
  remark,
  text,
  toggle,
  wheel,
  when,
} from '../lib/document/definition'
import type { Card, Control, Doc, Fields, Format, Form, Lines } from '../lib/document/definition'

/**
 * Lines on forms. `quantity` is the member that holds it, `sources` are those that say what a line was made from and what else it
 * sends, `money` is what a partner pays or is paid for it, `more` are further rows.
 */
const linesWith =
  (batch: Control, place = pick('Location')) =>
  (quantity: string, sources: string[], money?: Fields, ...more: Fields[]): Lines => ({
    card: [
      ...goods,
      // Which of the goods, and where they lie: what the keeper looks for between the shelves.
      { '*批号': when('IsBatchManage', batch), '*货位': when('IsExistLocation', place) },
      { '*数量': number(quantity), '*件数': number('VisualUnitQuantity') },
      ...(money ? [money] : []),
      durabilityFields,
      ...more,
      { 备注: remark('RemarkSub') },
    ],
    sends: [
      ...names(`InOutSubID MatInCode UnitCode UnitBaseRate ${quantity} RemarkSub IsExistVisualUnit VisualUnitCode
      VisualUnitBaseRate VisualUnitQuantity LocationCode ProductNumber ProductDate InvalidityDate ApplyDeptCode ApplyPersonCode
      ProjectCode IsReferCreate`),
      ...sources,
      'InOutMainID',
    ],
    blank: names('InOutSubID MatInCode UnitCode UnitBaseRate IsExistVisualUnit VisualUnitCode VisualUnitBaseRate'),
    format: { IsReferCreate: ({ IsReferCreate: made }) => ((made ?? '') === '' ? '' : isSet(made) ? '1' : '0') },
    checks: { [quantity]: '第n条货品数量未填写' },
  })
/** Of goods that the house knows, of those that partners or the workshops bring, and of those that come from another warehouse. */
export const voucherLines = linesWith(batch)
export const newGoodsLines = linesWith(newBatch)
export const arrivingLines = linesWith(batch, { ...pick('Location'), needs: 'AimWareHouseCode' })
/** Lines that were made by hand say so by a number. */
export const handmadeLine: Record<string, Format> = { IsReferCreate: () => 0 }
/** Lines of vouchers inside the house, production's and transfers, always say whether there are pieces. */
export const inHouse: Record<string, Format> = {
  IsExistVisualUnit: ({ IsExistVisualUnit }) => (isSet(IsExistVisualUnit) ? '1' : '0'),
}

/** Lines on details. */
export const voucherCard = (quantity: string, ...money: Fields[]): Card => [
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
  { 批号: 'ProductNumber', 数量: quantity },
  { 货位: when('IsExistLocation', 'LocationName') },
  ...money,
  durability,
  { 备注: long('RemarkSub') },
]

/** Finds the lines that a voucher is made from by their goods, and shows these. */
export const goodsFilter: Record<string, Control> = { 货品编号: pick('Material'), 货品分类: pick('MaterialSort') }
export const goodsCard: Card = [{ 生产产品: long(coded('Material')) }, { 规格型号: 'SpeciModel', 单位: 'UnitName' }]

// ---- Vouchers that have a partner ---------------------------------------------------------------

/** Whom to talk to, on details and on forms. */
export const contact: Card = [
  { 联系人: 'ContactPerson', 电话: 'TelephoneCode' },
  { 手机号码: 'MobileTeleCode', 邮寄号码: 'PostCode' },
  { 传真: 'Fax', Email: 'Email' },
  { 收货地址: long('ArriveAddress') },
  { 邮寄地址: long('PostAddress') },
]
export const contactFields: Fields = {
  收货地址: text('ArriveAddress'),
  联系人: text('ContactPerson'),
  电话: text('TelephoneCode'),
  手机号码: text('MobileTeleCode'),
  邮寄号码: text('PostCode'),
  邮寄地址: text('PostAddress'),
  传真: text('Fax'),
  Email: text('Email'),
}
export const contactSent = names('ArriveAddress ContactPerson TelephoneCode MobileTeleCode PostCode PostAddress Fax Email')

// ---- Bought goods: received, or sent back to the supplier -----------------------------------------

export const buying: Pick<Doc, 'stem' | 'count'> = {
  stem: 'InOut',
  count: { quantity: 'InQuantity', pieces: 'VisualUnitQuantity', price: 'PurchasePrice', amount: 'PurchaseMoney' },
}

/** What a row of the list says, after the date. */
export const buyingRow: Card = [
  { 供应商: 'BaccName' },
  { 仓库: 'WareHouseName', 库管员: 'PersonName' },
  { 部门: 'DeptName', 采购员: 'CountermanName' },
  { 采购类型: 'PurchaseTypeName', 创建方式: 'GenerationTypeName' },
  { 制单人: 'MakerName', 提交人: 'CheckerName' },
]

/** Finds the lines that such a voucher is made from, and shows them. */
export const boughtFilter: Record<string, Control> = {
  单据日期: dates,
  采购部门: pick('Dept'),
  ...goodsFilter,
}
export const boughtCard: Card = [
  { 单据日期: 'BillDate' },
  { 供应商: 'BaccName' },
  { 采购部门: 'DeptName', 业务员: 'PersonName' },
  { 产品名称: long(coded('Material')) },
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 数量: 'MayReferQuantity' },
]

/** The header on details, after number and date. */
export const buyingCard: Card = [
  { 部门: 'DeptName', 采购员: 'CountermanName' },
  { 采购类型: 'PurchaseTypeName', 创建方式: 'GenerationTypeName' },
  { 仓库: 'WareHouseName', 库管员: 'PersonName' },
  { 开票类型: 'BillingTypeName', 付款条件: 'PaymentTermName' },
  { 运输方式: 'TransferWayName', 结算方式: 'SettleName' },
  { 引用单号: 'ReferBillCode', 现金结算: flag('IsCashSettlement') },
  { 工程项目: 'ProjectName' },
  { 供应商: long('BaccName') },
  { 备注: long('Remark') },
]
/** The same on forms. */
export const buyingFields: Fields = {
  创建方式: 'GenerationTypeName',
  '*部门': pick('Dept'),
  '*供应商': pick('Supplier', 'Bacc'),
  '*仓库': wheel('WareHouse'),
  '*采购类型': wheel('PurchaseType'),
  '*开票类型': wheel('BillingType'),
  采购员: pick('Counterman'),
  库管员: pick('Person'),
  付款条件: wheel('PaymentTerm'),
  运输方式: wheel('TransferWay'),
  结算方式: wheel('Settle'),
  现金结算: toggle('IsCashSettlement', 'jxcg'),
  工程项目: pick('Project'),
  引用单号: text('ReferBillCode'),
  备注: remark('Remark'),
}
/** What forms send of it, and what must be filled in. */
export const buyingSent: Pick<Form, 'sends' | 'checks'> = {
  sends: [
    ...names(`BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode PurchaseTypeCode CountermanCode WareHouseCode
      BillingTypeCode PaymentTermCode TransferWayCode SettleCode BaccCode ProjectCode ReferBillCode`),
    ...contactSent,
    ...names('IsCashSettlement Remark'),
  ],
  checks: {
    DeptCode: '请填写部门',
    BaccCode: '请填写供应商',
    BillingTypeCode: '请填写开票类型',
    PurchaseTypeCode: '请填写采购类型',
    WareHouseCode: '请填写仓库',
  },
}
/** Their lines also say for whom the goods are. */
export const buyingLines = (sources: string[]) =>
  newGoodsLines(
    'InQuantity',
    [...sources, ...names('ContractMainID ContractSubID ContractCode PurchasePrice PurchaseMoney TaxRate')],
    { '*单价': number('PurchasePrice'), '*金额': number('PurchaseMoney'), '*税率': number('TaxRate') },
    { 申请部门: pick('ApplyDept'), 申请人: pick('ApplyPerson') },
    { 工程项目: pick('ProjectSub', 'Project') },
  )
/** The same on details. */
export const buyingLineCard = voucherCard(
  'InQuantity',
  { 单价: 'PurchasePrice', 金额: 'PurchaseMoney' },
  { 税率: 'TaxRate' },
  { 申请部门: 'ApplyDeptName', 申请人: 'ApplyPersonName' },
  { 工程项目: 'ProjectName' },
)

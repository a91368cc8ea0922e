// Sales issues and sales returns: goods that go out to a customer, and those that come back. The two are twins: what differs stands
// in `out` and `back`, and every screen is made for both.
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
  number,
  pick,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Card, Control, Doc, Fields, Form, Format } from '../lib/document/definition'
import { contact, contactFields, contactSent, goodsFilter, handmadeLine, newGoodsLines, voucherCard } from './shared'

/**
 * All that a screen needs to know to be made for one of the two. A difference that isn't listed
 * here can't be made inside `both`, so it should become a member of this type first.
 */
interface Twin {
  doc: Doc
  status: string
  tabs: string[]
  /** What its date and its number are called. */
  date: string
  /**
   * Only a label. The member behind it is `InOutCode` for both twins.
   */
  number: string
  /** The notice that it follows: the stem of its members, and its name. */
  notice: string
  /**
   * Label of the filter, the card entry and the heading, and the beginning of the source screen's
   * title.
   */
  noticeName: string
  /** Whom a row of the list names. */
  partner: Card
}

/**
 * Returns count `OutQuantity` too, though the goods come in, so both twins can share the cards and
 * the lines that are built on that member.
 */
const common: Pick<Doc, 'stem' | 'count'> = {
  stem: 'InOut',
  count: { quantity: 'OutQuantity', pieces: 'VisualUnitQuantity', price: 'InTaxPrice', amount: 'InTaxMoney' },
}
const out: Twin = {
  doc: { ...common, name: 'KFSellOut', title: '销售出库' },
  status: 'SellOut',
  tabs: ['待发运', '已发运', '待开票', '待收款'],
  date: '出库日期',
  number: '出库单号',
  notice: 'Delivery',
  noticeName: '发货通知',
  partner: [{ 客户: 'BaccName' }],
}
/**
 * Differs from `out` in more than labels: its `doc` also sets `actedOnBy`, and with an empty
 * `partner` its list rows have no line for the customer. The customer can still be filtered on and
 * is shown in the details.
 */
const back: Twin = {
  doc: { ...common, name: 'KFSellExit', title: '销售退库', actedOnBy: 'StockInMainID' },
  status: 'SellExit',
  tabs: ['待入账', '已记账', '待稽核'],
  date: '退库日期',
  number: '退库单号',
  notice: 'Reject',
  noticeName: '退货通知',
  partner: [],
}
/**
 * Makes a screen for each twin, sales issue first. The return type is a pair and not an array, so
 * both names are known to be present when it is taken apart. Since both have the same type, the
 * compiler won't notice if the two names are swapped at a call.
 */
const both = <Screen>(made: (it: Twin) => Screen): [Screen, Screen] => [made(out), made(back)]

/**
 * Keys in brackets are labels taken from the twin. Members are made by joining: `it.notice +
 * 'Code'` gives DeliveryCode for an issue and RejectCode for a return.
 */
export const [KFSellOut, KFSellExit] = both(it =>
  list({
    doc: it.doc,
    status: it.status,
    tabs: it.tabs,
    filter: {
      [it.date]: dates,
      销售部门: pick('Dept'),
      销售员: pick('Person'),
      客户: pick('Bacc'),
      仓库: wheel('WareHouse'),
      订单编号: text('SellOrderCode'),
      [it.noticeName]: text(it.notice + 'Code'),
      [it.number]: text('InOutCode'),
    },
    heading: { [it.number]: 'InOutCode' },
    card: [
      { [it.date]: 'BillDate' },
      ...it.partner,
      { 部门: 'DeptName', 销售员: 'CountermanName' },
      { 仓库: 'WareHouseName', 创建方式: 'GenerationTypeName' },
      { [it.noticeName]: it.notice + 'Code', 订单编号: 'SellOrderCode' },
      { 发运单号: 'TrafficNumber', 收货人: 'ContactPerson' },
      { 发运单位: 'TrafficUnitName' },
      { 收货地址: 'ArriveAddress' },
      { 制单人: 'MakerName', 提交人: 'CheckerName' },
    ],
  }),
)

export const [KFSellOutDetails, KFSellExitDetails] = both(it =>
  details({
    doc: it.doc,
    header: [
      { [it.number]: 'InOutCode', [it.date]: 'BillDate' },
      { 销售部门: 'DeptName', 销售员: 'CountermanName' },
      { 销售类型: 'SellTypeName', 创建方式: 'GenerationTypeName' },
      { 仓库: 'WareHouseName', 库管员: 'PersonName' },
      { 提货方式: 'VoteSystemTypeName', 开票类型: 'BillingTypeName' },
      { 付款条件: 'PaymentTermName', 运输方式: 'TransferWayName' },
      { 结算方式: 'SettleName', 引用单号: 'ReferBillCode' },
      { 发运单位: 'TrafficUnitName', 发运单号: 'TrafficNumber' },
      { 工程项目: 'ProjectName' },
      { 客户: long('BaccName') },
      { 备注: long('Remark') },
    ],
    sections: {
      货品信息: { card: voucherCard('OutQuantity', { 单价: 'InTaxPrice', 金额: 'InTaxMoney' }, { 税率: 'TaxRate' }) },
      联系信息: contact,
    },
  }),
)

/**
 * Shared by the order and the notice sources. The latter spreads it and adds its own filter, so
 * this object itself stays the same for both.
 */
const sourceFilter: Record<string, Control> = {
  单据日期: dates,
  销售部门: pick('Dept'),
  客户: pick('Bacc'),
  ...goodsFilter,
  订单编号: text('OrderCode'),
}
/**
 * The quantity shown is what may still be referred to, `MayReferQuantity`, the same member that
 * closes the `key` of both kinds of source.
 */
const sourceCard: Card = [
  { 单据日期: 'BillDate' },
  { 客户: 'BaccName' },
  { 销售部门: 'DeptName', 销售员: 'PersonName' },
  { 产品名称: long(coded('Material')) },
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 数量: 'MayReferQuantity' },
]

/**
 * Only `doc` differs between the two: both list the same sales orders, but one leads to an issue
 * and the other to a return.
 */
export const [KFSellOutReferOrder, KFSellExitReferOrder] = both(({ doc }) =>
  source({
    doc,
    title: '销售订单创建',
    key: 'OrderMainID,OrderSubID,MayReferQuantity',
    code: 1,
    filter: sourceFilter,
    heading: { 销售订单: 'OrderCode' },
    card: sourceCard,
  }),
)

/**
 * The notice's stem makes the key: for a return it reads
 * RejectMainID,RejectSubID,MayReferQuantity. `code: 2` sets it apart from the orders, which have
 * 1, and picks the second draft on the citing screens.
 */
const referNotice = ({ doc, notice, noticeName }: Twin) =>
  source({
    doc,
    title: noticeName + '创建',
    key: `${notice}MainID,${notice}SubID,MayReferQuantity`,
    code: 2,
    filter: { ...sourceFilter, [noticeName]: text(notice + 'Code') },
    heading: { [noticeName]: notice + 'Code' },
    card: [...sourceCard, { 订单编号: 'OrderCode', 仓库: 'WareHouseName' }],
  })
export const KFSellOutReferDelivery = referNotice(out)
export const KFSellExitReferReject = referNotice(back)

/**
 * The fields that are the same for both. The number and the date are missing because their labels
 * differ; `formOf` puts them in front.
 */
const basic: Fields = {
  创建方式: 'GenerationTypeName',
  '*销售部门': pick('Dept'),
  '*客户': pick('Bacc'),
  '*仓库': wheel('WareHouse'),
  '*销售类型': wheel('SellType'),
  '*提货方式': wheel('VoteSystemType'),
  '*开票类型': wheel('BillingType'),
  销售员: pick('Counterman'),
  库管员: pick('Person'),
  付款条件: wheel('PaymentTerm'),
  运输方式: wheel('TransferWay'),
  结算方式: wheel('Settle'),
  发运单位: pick('TrafficUnit'),
  发运单号: text('TrafficNumber'),
  工程项目: pick('Project'),
  备注: remark('Remark'),
}

/**
 * Makes a fresh form at each call. `format` is optional, and spreading it when it is undefined
 * adds nothing, which is how the citing screens use it.
 */
const formOf = (it: Twin, format?: Record<string, Format>): Form => {
  // The references cover the sales order, the notice and the contract, three members each. The
  // notice's are made from its stem, so an issue sends DeliveryMainID where a return sends
  // RejectMainID. Price, amount and tax rate stand both in the list of names and among the fields:
  // the one has them sent, the other lets them be edited.
  const lines = newGoodsLines(
    'OutQuantity',
    names(`SellOrderMainID SellOrderSubID SellOrderCode ${it.notice}MainID ${it.notice}SubID ${it.notice}Code ContractMainID
      ContractSubID ContractCode InTaxPrice InTaxMoney TaxRate`),
    { '*单价': number('InTaxPrice'), '*金额': number('InTaxMoney'), '*税率': number('TaxRate') },
  )
  // Formats are laid over each other in three steps: those of `newGoodsLines`, then `held` for
  // `VisualUnitQuantity`, then the caller's. A later one wins, so a caller's format for
  // `VisualUnitQuantity` would replace `held`. The contact members go between the header's own and
  // the remark.
  return {
    doc: it.doc,
    header: { 基本信息: { [it.number]: 'InOutCode', ['*' + it.date]: date('BillDate'), ...basic }, 联系信息: contactFields },
    lines: { ...lines, format: { ...lines.format, VisualUnitQuantity: 'held', ...format } },
    sends: [
      ...names(`BillDate InOutMainID InOutCode GenerationTypeNumber DeptCode PersonCode SellTypeCode VoteSystemTypeCode
        CountermanCode WareHouseCode BillingTypeCode PaymentTermCode TransferWayCode SettleCode TrafficUnitCode TrafficNumber
        BaccCode ProjectCode ReferBillCode`),
      ...contactSent,
      'Remark',
    ],
    checks: {
      DeptCode: '请填写销售部门',
      BaccCode: '请填写客户',
      BillingTypeCode: '请填写开票类型',
      SellTypeCode: '请填写销售类型',
      WareHouseCode: '请填写仓库',
    },
  }
}

/**
 * The handmade formats go in as an argument, so that `formOf` can lay them over the others and not
 * replace them.
 */
export const [KFSellOutCreate, KFSellExitCreate] = both(it => create(formOf(it, handmadeLine)))

/**
 * Works on a copy of the twin, so `back` keeps its own date label elsewhere. In this form a return
 * shows *出库日期 instead of *退库日期, while its number is still called 退库单号.
 */
export const [KFSellOutCiteCreate, KFSellExitCiteCreate] = both(it => {
  // Here the date of both has one name.
  const form = formOf({ ...it, date: out.date })
  // The `!` is needed because `lines` is optional in a `Form`; `formOf` fills it in every case.
  // The draft numbers follow the sources: 1 for an order, 2 for a notice, which gives
  // DeliveryCreate or RejectCreate.
  return cite({
    ...form,
    lines: { ...form.lines!, region: 'orderList' },
    drafts: { 1: 'OrderCreate', 2: it.notice + 'Create' },
    keeps: ['VoteSystemTypeCode'],
    locked: ['Remark'],
  })
})

/** Lines that were changed count as made by hand. */
export const [KFSellOutUpdate, KFSellExitUpdate] = both(it => update(formOf(it, handmadeLine)))

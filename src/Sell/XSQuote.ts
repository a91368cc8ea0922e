// Quotations: made by hand only, with the prices that the customer got last.
import { goods } from '../goods'
import {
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
  trimmed,
  update,
  wheel,
} from '../lib/document/definition'
import type { Doc, Form, FormState, Lines, Row } from '../lib/document/definition'
import { addressed, addresses, contact, receipt } from './shared'

/**
 * Declares the quotation: its list, its details and the forms that create and update it. There is
 * no source picker, so the list offers creation directly. The creating form calls recentPrices
 * when goods are added or the customer changes, and that writes stock and the latest prices into
 * the form's lines. The updating form shares the same fields but has neither hook, so its lines
 * keep the figures they were loaded with.
 */
const doc: Doc = {
  name: 'XSQuote',
  title: '销售报价',
  noun: '报价',
  stem: 'Quote',
  count: { quantity: 'Quantity', price: 'InTaxPrice', amount: 'InTaxMoney' },
}

export const XSQuote = list({
  doc,
  tabs: ['未提交', '已发布', '已订购', '已关闭'],
  filter: { 报价日期: dates, 销售部门: pick('Dept'), 销售员: pick('Person'), 客户: pick('Bacc'), 报价单号: text('QuoteCode') },
  heading: { 报价单号: 'QuoteCode' },
  card: [
    { 报价日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 联系人: 'ContactPerson', 提货方式: 'VoteSystemTypeName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

export const XSQuoteDetails = details({
  doc,
  header: [
    { 报价单号: 'QuoteCode', 报价日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 销售类型: 'SellTypeName', 创建方式: 'GenerationTypeName' },
    { 付款条件: 'PaymentTermName', 运输方式: 'TransferWayName' },
    { 提货方式: 'VoteSystemTypeName', 有效期限: 'DeadlineDate' },
    { 客户: long('BaccName') },
  ],
  sections: {
    货品信息: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 货品属性: 'MaterialCharacter', 数量: 'Quantity' },
        { 单价: 'InTaxPrice', 金额: 'InTaxMoney' },
        { 标注售价: 'SellingPrice', '优惠%': 'DiscountRate' },
        { 税率: 'TaxRate', 交货期: 'DeliveryDays' },
        { 备注: long('RemarkSub') },
        { 可用库存: 'AvailableStock', 在购数量: 'InPurchaseQuantity' },
        { 最近报价: 'RecentQuotePrice', 最近售价: 'RecentSellPrice' },
      ],
    },
    联系信息: contact,
    收货信息: receipt,
  },
  close: true,
})

/**
 * Both forms start from these lines. Creation overrides the format of DiscountRate, and updating
 * overrides the check of DeliveryDays, so a change to either entry here reaches only the other
 * form.
 */
const lines: Lines = {
  card: [
    ...goods,
    { '*数量': number('Quantity'), '*售价': number('SellingPrice'), '*优惠%': number('DiscountRate') },
    { '*单价': number('InTaxPrice'), '*金额': number('InTaxMoney'), '*税率': number('TaxRate') },
    { '*可用库存': number('AvailableStock'), '*在购数量': number('InPurchaseQuantity') },
    { '*最近报价': number('RecentQuotePrice'), '*最近售价': number('RecentSellPrice'), '*交货期': number('DeliveryDays') },
    { 备注: remark('RemarkSub') },
  ],
  sends:
    names(`MaterialCode SpeciModel MaterialCharacter UnitName QuoteSubID MaterialName MaterialPropertyCode UnitCode UnitBaseRate
    Quantity RemarkSub PropertyCode SellingPrice DiscountRate InTaxPrice InTaxMoney TaxRate AvailableStock InPurchaseQuantity
    RecentQuotePrice RecentSellPrice DeliveryDays`),
  format: { DiscountRate: 'held', AvailableStock: 'held', DeliveryDays: 'held' },
  checks: { Quantity: '第n条货品数量未填写', InTaxPrice: '第n条货品单价未填写', DeliveryDays: '第n条货品交货期未填写' },
}

/**
 * BaccName is sent beside BaccCode, which the other sales forms don't do; the customer field here
 * is also marked typed. The checks are written out instead of taken from the shared set, because
 * that set demands a billing type and this form has no field for one.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      报价单号: 'QuoteCode',
      '*申请日期': date('BillDate', 'Bill'),
      创建方式: 'GenerationTypeName',
      '*部门': pick('Dept'),
      '*经办人': pick('Person'),
      '*销售类型': wheel('SellType'),
      '*客户': { ...pick('Bacc'), typed: true },
      付款条件: wheel('PaymentTerm'),
      运输方式: wheel('TransferWay'),
      '*提货方式': wheel('VoteSystemType'),
      '*有效期限': date('DeadlineDate'),
      备注: remark('Remark'),
    },
    ...addresses,
  },
  lines,
  sends: [
    ...names(`QuoteCode BillDate GenerationTypeNumber VoteSystemTypeCode DeptCode PersonCode BaccCode BaccName DeadlineDate
      PaymentTermCode TransferWayCode SellTypeCode`),
    ...addressed,
  ],
  checks: {
    DeptCode: '请填写部门',
    PersonCode: '请填写经办人',
    BaccCode: '请填写客户',
    SellTypeCode: '请填写销售类型',
    VoteSystemTypeCode: '请填写提货方式',
    DeadlineDate: '请填写有效期限',
  },
}

/** Stock of the goods, and what they were last quoted and sold at to this customer. */
async function recentPrices({ header, lines, ask }: FormState, numberOf: (line: Row) => unknown) {
  // One entry goes out per line. The goods' MatInCode travels as MaterialPropertyCode inside the
  // entry, while the request member called MatInCode holds the whole list as JSON text.
  const data = lines.map(line => ({ iRowNumber: numberOf(line), MaterialPropertyCode: line.MatInCode }))
  const answer = await ask('/XSQuote/RecentQuery', {
    MatInCode: JSON.stringify({ title: '', data }),
    BaccCode: header.BaccCode,
    PersonCode: header.PersonCode,
  })
  // An answer without the table counts as no rows, so the lines keep the figures they had.
  for (const row of answer?.data?.AvailableSellPriceTable ?? []) {
    const { AvailableStock, InPurchaseQuantity, RecentQuotePrice, RecentSellPrice } = row
    const recent = { AvailableStock, InPurchaseQuantity, RecentQuotePrice, RecentSellPrice }
    // Rows are matched by goods and not by the row number that was sent, so two lines of the same
    // goods both get the figures. If several rows name the same goods, the last one wins. Both
    // codes are trimmed, because padding on one side would otherwise prevent a match. The
    // assignment changes the form's own line objects and overwrites all four members.
    for (const line of lines) if (trimmed(line.MatInCode) === trimmed(row.MatInCode)) Object.assign(line, recent)
  }
}

/**
 * The shared formats are spread first, so that the two below are added to them or replace them; in
 * the other order 'held' would win for DiscountRate.
 */
export const XSQuoteCreate = create({
  ...form,
  lines: {
    ...lines,
    required: '请选择货品',
    format: {
      ...lines.format,
      // MatInCode isn't among the members sent, so the goods' code goes out under this name, as it
      // does in recentPrices.
      MaterialPropertyCode: line => trimmed(line.MatInCode),
      // A missing or empty discount becomes the number 0, while anything else goes as text: 95
      // gives '95', and an entered 0 gives '0', which is not empty and so stays text.
      DiscountRate: line => String(line.DiscountRate ?? '') || 0,
    },
  },
  // Here the line number goes as the line holds it, unlike in the change of customer below.
  added: form => recentPrices(form, line => line.QuoteSubID),
  changed: {
    // Here the server expects the numbers as texts.
    BaccCode: form => recentPrices(form, line => String(line.QuoteSubID)),
  },
})

export const XSQuoteUpdate = update({
  ...form,
  keeps: ['GenerationTypeName'],
  lines: {
    ...lines,
    checks: {
      ...lines.checks,
      // Only null, undefined and empty text count as missing, so 0 days is accepted. For an empty
      // second line the message reads 第2条货品交货期未填写.
      DeliveryDays: (line, n) => ((line.DeliveryDays ?? '') === '' ? `第${n}条货品交货期未填写` : undefined),
    },
  },
})

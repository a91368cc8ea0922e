// What the purchasing documents have in common: which source lines to look for, and what is wanted of them.
import { goods } from '../goods'
import { coded, date, dates, flag, long, names, number, pick, remark, trimmed } from '../lib/document/definition'
import type { Card, Control, Facts, Fields, Row } from '../lib/document/definition'

/** Finds the lines of source documents, which call their date, department and person each in their own way. */
export const sourceFilter = (date: string, dept: string, person: string): Record<string, Control> => ({
  [date]: dates,
  [dept]: pick('Dept'),
  [person]: pick('Person'),
  货品编号: pick('Material'),
  货品分类: pick('MaterialSort'),
})
/** The goods of a source line, and how much of them is open. */
export const sourceGoods = (open: Fields): Card => [
  { 产品名称: long(coded('Material')) },
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', ...open },
]

/** A line without a price: so much of the goods is wanted by that day. */
export const wanted = {
  card: [
    ...goods,
    { '*数量': number('Quantity'), '*件数': number('VisualUnitQuantity'), '*需求日期': date('RequireDate') },
    { 备注: remark('RemarkSub') },
  ] satisfies Card,
  sends: names(`MatInCode UnitCode UnitBaseRate Quantity RequireDate RemarkSub SellOrderMainID SellOrderSubID SellOrderCode
    IsExistVisualUnit VisualUnitCode VisualUnitBaseRate VisualUnitQuantity`),
  own: ['Quantity'],
}
export const count = { quantity: 'Quantity', pieces: 'VisualUnitQuantity' }

/** What a payment request pays, by how it was made: what the bill's number is called, and the member that holds it. */
const bills: Record<string, [label: string, member: string]> = {
  PayingApply01: ['应付单号', 'PayablesCode'],
  PayingApply02: ['入库单号', 'InOutCode'],
  PayingApply03: ['发票单号', 'InvoiceCode'],
  PayingApply07: ['订单编号', 'OrderCode'],
  PayingApply08: ['结算单号', 'SettleOutCode'],
  PayingApply09: ['结算单号', 'SettleOutCode'],
}
const billOf = (request?: Row) => bills[String(request?.GenerationTypeNumber).trim()]
/** Whether a request pays bills whose number this member holds. */
export const pays = (member: string) => (request: Row) => billOf(request)?.[1] === member
/** The bill that a line of the request pays. */
export function paidBill(line: Row, { MainTable }: Record<string, Row[]>) {
  const bill = billOf(MainTable?.[0])
  if (!bill) return ''
  const invoice = trimmed(line.OriginalInvoice) ? `　发票号-${line.OriginalInvoice}` : ''
  return `${bill[0]}-${line[bill[1]] ?? ''}${invoice}`
}
export const paidGoods: Card = [
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 数量: 'Quantity' },
  { 单价: 'InTaxPrice', 金额: 'InTaxMoney' },
]

export const payingApply: Facts = {
  header: [
    { 申请单号: 'ApplyCode', 申请日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 申请人: 'ApplyPersonName', 申请金额: 'ApplyMoney' },
    { 合同编号: 'ContractCode', 创建方式: 'GenerationTypeName' },
    { 结算方式: 'SettleName', 紧急: flag('ExigenceFlag') },
    { 付款账号: 'TradingAccountName', 费用类别: 'ExpenseSortName' },
    { 工程项目: 'ProjectName' },
    { 供应商: long('BaccName') },
    { 备注: long('Remark') },
  ],
  sections: {
    申请信息: {
      // Counted, whatever the server calls them.
      number: '',
      heading: paidBill,
      card: [
        { 单据日期: 'ApplyBillDate', 付款日期: 'PayingDate' },
        { 申请部门: 'ApplyDeptName', 申请人: 'ApplyPersonName' },
        { 申请金额: 'ApplyMoney' },
        { 备注: long('RemarkSub') },
      ],
    },
    货品信息: {
      table: 'DetailTable',
      number: 'InvoiceSubID',
      card: paidGoods,
    },
    审批信息: 'approvals',
  },
}

// What there is to know of purchasing documents, for their own details and for those who approve them.
import { flag, long } from '../lib/document/definition'
import type { Card, Facts } from '../lib/document/definition'

const goods: Card = [{ 规格型号: 'SpeciModel', 单位: 'UnitName' }]

export const buyOrder: Facts = {
  header: [
    { 订单编号: 'OrderCode', 订单日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 采购类型: 'PurchaseTypeName', 合同编号: 'ContractCode' },
    { 创建方式: 'GenerationTypeName', 工程项目: 'ProjectName' },
    { 开票类型: 'BillingTypeName', 付款条件: 'PaymentTermName' },
    { 运输方式: 'TransferWayName', 结算方式: 'SettleName' },
    { 供应商: long('BaccName') },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        ...goods,
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 交货日期: 'DeliveryDate', 数量: 'Quantity' },
        { 申请部门: 'ApplyDeptName', 单价: 'InTaxPrice' },
        { 申请人: 'ApplyPersonName', 金额: 'InTaxMoney' },
        { 备注: long('RemarkSub') },
        { 到货数量: 'EPlanningQuantity', 入库数量: 'EContractQuantity' },
      ],
    },
    审批信息: 'approvals',
  },
}

export const requisite: Facts = {
  header: [
    { 请购单号: 'RequisiteCode', 申请日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 紧急采购: flag('ExigenceFlag'), 创建方式: 'GenerationTypeName' },
    { 采购类型: 'PurchaseTypeName', 工程项目: 'ProjectName' },
    { 备注: long('Remark') },
  ],
  sections: {
    货品信息: {
      card: [
        ...goods,
        { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
        { 需求日期: 'RequireDate', 数量: 'Quantity' },
        { 销售订单: 'SellOrderCode' },
        { 备注: long('RemarkSub') },
        { 计划数量: 'EPlanningQuantity', 合同数量: 'EContractQuantity', 订购数量: 'EOrderQuantity' },
        { 订购关闭: 'EOrderCloseQuantity', 入库数量: 'EInOutQuantity', 关闭数量: 'ECloseQuantity' },
      ],
    },
    审批信息: 'approvals',
  },
}

/** What a line of a payment request asks to pay, by how the request was made. */
const bills: Record<string, [label: string, member: string]> = {
  PayingApply01: ['应付单号-', 'PayablesCode'],
  PayingApply02: ['入库单号-', 'InOutCode'],
  PayingApply03: ['发票单号-', 'InvoiceCode'],
  PayingApply07: ['订单编号-', 'OrderCode'],
  PayingApply08: ['结算单号-', 'SettleOutCode'],
  PayingApply09: ['结算单号-', 'SettleOutCode'],
}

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
      heading(row, { MainTable }) {
        const [label, member] = bills[String(MainTable?.[0]?.GenerationTypeNumber).trim()] ?? ['', '']
        const invoice = row.OriginalInvoice ? `　发票号-${row.OriginalInvoice}` : ''
        return label + (row[member] ?? '') + invoice
      },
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
      card: [...goods, { 货品属性: 'MaterialCharacter', 数量: 'Quantity' }, { 单价: 'InTaxPrice', 金额: 'InTaxMoney' }],
    },
    审批信息: 'approvals',
  },
}

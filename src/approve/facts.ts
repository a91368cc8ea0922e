// Documents that only the server keeps, and that are seen nowhere but by their approvers.
import { long } from '../lib/document/definition'
import type { Facts } from '../lib/document/definition'
import { contact } from '../Sell/shared'

/** Contracts of all four kinds; `partner` is what the other side is called. */
export const contract = (partner: string): Facts => ({
  header: [
    { 合同编号: 'ContractCode', 签订日期: 'BillDate' },
    { 合同名称: long('ContractName') },
    { [partner]: long('BaccName') },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 工程项目: 'ProjectName', 结算方式: 'SettleName' },
    { 付款条件: 'PaymentTermName', 开票类型: 'BillingTypeName' },
  ],
  sections: {
    合同明细: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 数量: 'Quantity', 单价: 'InTaxPrice' },
        { 金额: 'InTaxMoney', 税率: 'TaxRate' },
        { 交货日期: 'DeliveryDate' },
        { 备注: long('RemarkSub') },
      ],
    },
    联系信息: contact,
    收付计划: {
      table: 'PlanTable',
      heading: 'PaymentTermName',
      card: [{ 计划日期: 'PlanDate', 计划金额: 'PlanMoney' }, { 备注: long('RemarkSub') }],
    },
    合同条款: { table: 'ClauseTable', heading: 'ClauseName', card: [{ 内容: long('ClauseDescribe') }] },
  },
})

/** Which supplier offers what for the lines of an inquiry. */
export const parity: Facts = {
  header: [
    { 比价单号: 'ParityCode', 比价日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 说明: long('ParityDescribe') },
    { 采购类型: 'PurchaseTypeName', 工程项目: 'ProjectName' },
  ],
  sections: {
    比价明细: {
      card: [
        { 规格型号: 'SpeciModel', 单位: 'UnitName' },
        { 数量: 'Quantity', 需求日期: 'RequireDate' },
        { 选定: 'BaccName' },
        { 单价: 'InTaxPrice', 金额: 'InTaxMoney' },
      ],
      under: {
        table: 'ParitySourceTable',
        by: ['InquiryMainID', 'InquirySubID'],
        heading: 'BaccName',
        card: [{ 单价: 'InTaxPrice', 交货日期: 'DeliveryDate' }],
      },
    },
    其他信息: [{ 备注: long('Remark') }],
  },
}

// The approval inbox of thirteen types of documents. Each is told below, and its list and details are made of that.
import { count } from '../goods'
import { approval, dates, flag, list, text } from '../lib/document/definition'
import type { Card, Doc, Facts, Fields, Screen } from '../lib/document/definition'
import { CGBuyOrderDetails } from '../Purchase/CGBuyOrder'
import { CGRequisiteDetails } from '../Purchase/CGRequisite'
import { payingApply } from '../Purchase/shared'
import { claimingExpense, loanApply, reimburseApply, repayApply } from '../reimburse/shared'
import { XSSellOrderDetails } from '../Sell/XSSellOrder'
import { contract, parity } from './facts'

interface Type {
  title: string
  /** `Order` for `OrderMainID` and `OrderCode`. */
  stem: string
  /** What the document shows on its own details. */
  facts: Facts
  count?: Doc['count']
  /** Header member with the money that is asked for. */
  money?: string
  /** What the other side is called. */
  partner?: string
  /** What tells one document from another in the list, beside partner and people. */
  about?: Fields
  /** Fields that an approver reads first; the rest of the header stands apart, as 其他信息. */
  first?: string[]
  /** Ids of the sections that only some types have. */
  regions?: Record<string, string>
}

/** The facts as an approver wants them: the partner first, without number and money, which stand above in large letters. */
function arranged({ stem, facts, money, partner, first }: Type): Facts {
  const has = (labels: string[]) => (row: Fields) => labels.some(label => label in row)
  const without = (row: Fields) =>
    Object.fromEntries(Object.entries(row).filter(([, it]) => it !== stem + 'Code' && it !== money))
  const rows: Card = facts.header.map(without).filter(row => Object.keys(row).length)
  const [date, ...others] = rows
  const isPartner = has([partner ?? ''])
  const isFirst = first ? has(first) : () => true

  // Who has agreed so far follows the lines; where there are several kinds of them, it comes before.
  const sections = Object.entries(facts.sections).filter(([, section]) => section !== 'approvals')
  const areSeveral = 'table' in Object(sections[0]![1])
  sections.splice(areSeveral ? 0 : 1, 0, ['审批信息', 'approvals'])

  return {
    header: [...others.filter(isPartner), date!, ...others.filter(row => isFirst(row) && !isPartner(row))],
    sections: {
      ...Object.fromEntries(sections),
      ...(first && { 其他信息: others.filter(row => !isFirst(row)) }),
    },
  }
}

/** The list of a type and its details. */
function inbox(name: string, type: Type): [Screen, Screen] {
  const { title, stem, count, money, partner, about, regions } = type
  const doc: Doc = { name, title, stem, count }
  const [number] = Object.keys(type.facts.header[0]!)
  return [
    list({
      doc,
      title: title + '审批',
      status: 'Approval',
      tabs: ['待审批', '审批中', '已通过', '未通过'],
      filter: { 单据日期: dates, [number!]: text(stem + 'Code') },
      heading: { [title]: stem + 'Code' },
      badge: 'ApprovalStatusName',
      card: [
        { 单据日期: 'BillDate' },
        ...(partner ? [{ [partner]: 'BaccName' }] : []),
        ...(about ? [about] : []),
        { 部门: 'DeptName', 经办人: 'PersonName' },
        ...(money ? [{ 金额: money }] : []),
      ],
    }),
    approval({ doc, title: title + '审批', money, regions, ...arranged(type) }),
  ]
}

/** Contracts differ in who stands on the other side, and what it is called. */
const contracts = (title: string, partner: string): Type => ({
  title,
  stem: 'Contract',
  facts: contract(partner),
  count: { quantity: 'Quantity', amount: 'InTaxMoney' },
  money: 'ContractMoney',
  partner,
  about: { 合同名称: 'ContractName' },
  regions: { 联系信息: 'assist', 收付计划: 'skjh', 合同条款: 'httk' },
})
const expenses = {
  money: 'ClaimingMoney',
  about: { 报销说明: 'ReimburseDescribe' },
  regions: {
    报销补助: 'BZxinxi',
    报销费用: 'FYxinxi',
    冲抵借款: 'FZxinxi',
    票据照片: 'FZxinxi',
    付款信息: 'FZxinxi',
    行程费用: 'XCxinxi',
    采购入库: 'CGruku',
    采购物资: 'CGwuzi',
  },
}

/** Who agrees to expenses looks at what was photographed. */
const withReceipts = ({ header, sections }: Facts): Facts => ({ header, sections: { ...sections, 票据照片: 'pictures' } })

export const [PHSellOrder, PHSellOrderDetails] = inbox('PHSellOrder', {
  title: '销售订单',
  stem: 'Order',
  facts: XSSellOrderDetails,
  count,
  money: 'OrderMoney',
  partner: '客户',
  regions: { 联系信息: 'assist', 收货信息: 'assist' },
})

export const [PHBuyOrder, PHBuyOrderDetails] = inbox('PHBuyOrder', {
  title: '采购订单',
  stem: 'Order',
  facts: CGBuyOrderDetails,
  count,
  money: 'OrderMoney',
  partner: '供应商',
  first: ['部门', '供应商', '备注'],
  regions: { 其他信息: 'assist' },
})

export const [PHRequisite, PHRequisiteDetails] = inbox('PHRequisite', {
  title: '采购申请',
  stem: 'Requisite',
  facts: CGRequisiteDetails,
  count: CGRequisiteDetails.doc.count,
  about: { 采购类型: 'PurchaseTypeName', 紧急采购: flag('ExigenceFlag') },
})

export const [PHPayingApply, PHPayingApplyDetails] = inbox('PHPayingApply', {
  title: '付款申请',
  stem: 'Apply',
  facts: payingApply,
  money: 'ApplyMoney',
  partner: '供应商',
  about: { 紧急: flag('ExigenceFlag') },
  first: ['部门', '供应商', '备注', '紧急', '付款账号'],
  regions: { 其他信息: 'assist', 货品信息: 'gldj' },
})

export const [PHParity, PHParityDetails] = inbox('PHParity', {
  title: '采购比价',
  stem: 'Parity',
  facts: parity,
  money: 'ParityMoney',
  about: { 工程项目: 'ProjectName' },
  regions: { 其他信息: 'assist' },
})

export const [PHBuyContract, PHBuyContractDetails] = inbox('PHBuyContract', contracts('采购合同', '供应商'))
export const [PHSellContract, PHSellContractDetails] = inbox('PHSellContract', contracts('销售合同', '客户'))
export const [PHPayContract, PHPayContractDetails] = inbox('PHPayContract', contracts('付款合同', '收款单位'))
export const [PHRecContract, PHRecContractDetails] = inbox('PHRecContract', contracts('收款合同', '付款单位'))

export const [PHReimburseApply, PHReimburseApplyDetails] = inbox('PHReimburseApply', {
  ...expenses,
  title: '报销申请',
  stem: 'ReimburseApply',
  facts: withReceipts(reimburseApply),
})

export const [PHClaimingExpense, PHClaimingExpenseDetails] = inbox('PHClaimingExpense', {
  ...expenses,
  title: '费用报销',
  stem: 'ClaimingExpense',
  facts: withReceipts(claimingExpense),
})

export const [PHLoanApply, PHLoanApplyDetails] = inbox('PHLoanApply', {
  title: '借款申请',
  stem: 'LoanApply',
  facts: loanApply,
  money: 'LoanMoney',
  about: { 借款说明: 'LoanDescribe' },
  regions: { 借款信息: 'Order' },
})

export const [PHRepayApply, PHRepayApplyDetails] = inbox('PHRepayApply', {
  title: '还款申请',
  stem: 'RepayApply',
  facts: repayApply,
  money: 'RepayMoney',
  about: { 还款说明: 'RepayDescribe' },
  regions: { 还款说明: 'FZxinxi' },
})

// The approval inbox: thirteen types of documents on two screens. A type is a row of the table below.
import { approval, dates, list, text } from '../lib/definition'
import type { Doc, Facts, Fields, Screen } from '../lib/definition'
import { buyOrder, payingApply, requisite } from '../Purchase/shared'
import { claimingExpense, loanApply, reimburseApply, repayApply } from '../reimburse/shared'
import { XSSellOrderDetails } from '../Sell/XSSellOrder'
import { contract, parity } from './facts'

interface Type {
  title: string
  /** `Order` for `OrderMainID` and `OrderCode`. */
  stem: string
  /** What the document shows on its own details, if it has any. */
  facts: Facts
  /** Header member with the money that is asked for. */
  money?: string
  /** What the other side is called. */
  partner?: string
  /** Ids of the sections that only some types have. */
  regions?: Record<string, string>
}

/** Beside what is decided on, the terms of a purchase stand apart. */
function aside({ header, sections }: Facts): Facts {
  const [first, who, ...terms] = header
  const isPartner = (row: Fields) => '供应商' in row
  return {
    header: [first!, who!, ...terms.filter(isPartner)],
    sections: { ...sections, 其他信息: terms.filter(row => !isPartner(row)) },
  }
}

const contracts = {
  stem: 'Contract',
  money: 'ContractMoney',
  regions: { 联系信息: 'assist', 收付计划: 'skjh', 合同条款: 'httk' },
}
const expenses = {
  money: 'ClaimingMoney',
  regions: {
    报销补助: 'BZxinxi',
    报销费用: 'FYxinxi',
    冲抵借款: 'FZxinxi',
    行程费用: 'XCxinxi',
    采购入库: 'CGruku',
    采购物资: 'CGwuzi',
  },
}

const types: Record<string, Type> = {
  PHSellOrder: {
    title: '销售订单',
    stem: 'Order',
    facts: XSSellOrderDetails,
    money: 'OrderMoney',
    partner: '客户',
    regions: { 联系信息: 'assist' },
  },
  PHBuyOrder: {
    title: '采购订单',
    stem: 'Order',
    facts: aside(buyOrder),
    money: 'OrderMoney',
    partner: '供应商',
    regions: { 其他信息: 'assist' },
  },
  PHRequisite: { title: '采购申请', stem: 'Requisite', facts: requisite },
  PHPayingApply: {
    title: '付款申请',
    stem: 'Apply',
    facts: aside(payingApply),
    money: 'ApplyMoney',
    partner: '供应商',
    regions: { 其他信息: 'assist', 货品信息: 'gldj' },
  },
  PHParity: { title: '采购比价', stem: 'Parity', facts: parity, regions: { 比价说明: 'assist' } },
  PHBuyContract: { ...contracts, title: '采购合同', facts: contract('供应商'), partner: '供应商' },
  PHSellContract: { ...contracts, title: '销售合同', facts: contract('客户'), partner: '客户' },
  PHPayContract: { ...contracts, title: '付款合同', facts: contract('收款单位'), partner: '收款单位' },
  PHRecContract: { ...contracts, title: '收款合同', facts: contract('付款单位'), partner: '付款单位' },
  PHReimburseApply: { ...expenses, title: '报销申请', stem: 'ReimburseApply', facts: reimburseApply },
  PHClaimingExpense: { ...expenses, title: '费用报销', stem: 'ClaimingExpense', facts: claimingExpense },
  PHLoanApply: { title: '借款申请', stem: 'LoanApply', facts: loanApply, money: 'LoanMoney', regions: { 借款信息: 'Order' } },
  PHRepayApply: {
    title: '还款申请',
    stem: 'RepayApply',
    facts: repayApply,
    money: 'RepayMoney',
    regions: { 还款说明: 'FZxinxi' },
  },
}

/** The list of a type and its details. Who has agreed so far follows the lines, or stands last where there are several kinds of them. */
function inbox([name, { title, stem, facts, money, partner, regions }]: [string, Type]): [string, Screen][] {
  const doc: Doc = { name, title, stem }
  const [{ ...first }, ...header] = facts.header as [Fields, ...Fields[]]
  // The number stands above everything else.
  const number = Object.keys(first)[0]!
  delete first[number]
  const sections = { ...facts.sections }
  delete sections.审批信息
  const [lines, ...rest] = Object.entries(sections)
  const several = 'table' in Object(lines![1])
  return [
    [
      name,
      list({
        doc,
        title: title + '审批',
        status: 'Approval',
        tabs: ['待审批', '审批中', '已通过', '未通过'],
        filter: { 单据日期: dates, [number]: text(stem + 'Code') },
        heading: { [title]: stem + 'Code' },
        badge: 'ApprovalStatusName',
        card: [
          { 单据日期: 'BillDate' },
          ...(partner ? [{ [partner]: 'BaccName' }] : []),
          { 部门: 'DeptName', 经办人: 'PersonName' },
          ...(money ? [{ 金额: money }] : []),
        ],
      }),
    ],
    [
      name + 'Details',
      approval({
        doc,
        title: title + '审批',
        money,
        regions,
        header: [first, ...header],
        sections: several
          ? { ...sections, 审批信息: 'approvals' }
          : { [lines![0]]: lines![1], 审批信息: 'approvals', ...Object.fromEntries(rest) },
      }),
    ],
  ]
}

export const {
  PHSellOrder,
  PHSellOrderDetails,
  PHBuyOrder,
  PHBuyOrderDetails,
  PHRequisite,
  PHRequisiteDetails,
  PHPayingApply,
  PHPayingApplyDetails,
  PHParity,
  PHParityDetails,
  PHBuyContract,
  PHBuyContractDetails,
  PHSellContract,
  PHSellContractDetails,
  PHPayContract,
  PHPayContractDetails,
  PHRecContract,
  PHRecContractDetails,
  PHReimburseApply,
  PHReimburseApplyDetails,
  PHClaimingExpense,
  PHClaimingExpenseDetails,
  PHLoanApply,
  PHLoanApplyDetails,
  PHRepayApply,
  PHRepayApplyDetails,
} = Object.fromEntries(Object.entries(types).flatMap(inbox))

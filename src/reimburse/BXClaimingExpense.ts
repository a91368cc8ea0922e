// Claims: an application that was agreed to, with the account that it is to be paid from. Its lines are the application's.
import { cite, date, details, list, long, names, pick, remark, source, text, update, wheel } from '../lib/document/definition'
import type { Form } from '../lib/document/definition'
import { BXReimburseApply } from './BXReimburseApply'
import { account, billDates, bx, claimingExpense, duty, payee, regions, spent } from './shared'

/**
 * Joins an action to the address by its form: path('ApplyCreate') gives
 * /admin/BX_ClaimingExpense/ApplyCreate, while path('Check') is renamed and gives
 * /admin/BX_ClaimingExpense_submit.
 */
const doc = bx('ClaimingExpense', '费用报销')

/**
 * BXReimburseHandleReferExpense shows its claims with this heading and card, so a change to either
 * reaches that screen too. The filter is not shared.
 */
export const BXClaimingExpense = list({
  doc,
  status: 'Expense',
  tabs: ['待提交', '待审批', '待支付', '已支付'],
  filter: {
    报销日期: billDates,
    ...duty('报销部门', '报销人'),
    报销单号: text('ClaimingExpenseCode'),
    办理单号: text('ReimburseHandleCode'),
  },
  heading: { 报销单号: 'ClaimingExpenseCode' },
  card: [
    { 报销日期: 'BillDate', 报销金额: 'ClaimingMoney' },
    { 报销部门: 'DutyDeptName', 报销人: 'DutyPersonName' },
    { 经办人: 'PersonName', 申请单号: 'ReimburseApplyCode' },
    { 报销说明: long('ReimburseDescribe') },
  ],
  sums: { '报销合计：': 'ClaimingMoney' },
})

export const BXClaimingExpenseDetails = details({ doc, ...claimingExpense, regions })

/**
 * The rows are applications, not claims, hence the filter and card of BXReimburseApply. The form
 * sends ReimburseApplyMainID again, which ties the claim to the application it was made from.
 */
export const BXClaimingExpenseReferApply = source({
  doc,
  title: '报销申请创建',
  key: 'ReimburseApplyMainID',
  filter: BXReimburseApply.filter,
  heading: { 报销申请: 'ReimburseApplyCode' },
  card: BXReimburseApply.card,
})

/**
 * Both creating and updating build on this. The four amounts are bare member names, shown without
 * a control, yet they stand in `sends` and go back with the rest. A star on a label only marks it:
 * what is demanded stands in `checks`, so the two have to be changed together.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      报销单号: 'ClaimingExpenseCode',
      申请单号: 'ReimburseApplyCode',
      报销金额: 'ClaimingMoney',
      补助金额: 'SubsidyMoney',
      费用金额: 'ExpenseMoney',
      行程金额: 'JourneyMoney',
      报销日期: date('BillDate'),
      '*部门': pick('Dept'),
      '*经办人': pick('BXPerson', 'Person'),
      报销部门: pick('DutyDept'),
      报销人: pick('BXDutyPerson', 'DutyPerson'),
      报销说明: remark('ReimburseDescribe'),
      备注: remark('Remark'),
    },
    付款信息: {
      '*付款账号': account,
      结算方式: wheel('Settle'),
      开户银行: 'BankName',
      ...payee,
    },
  },
  // They are the application's: to look at, not to send.
  tables: spent,
  regions,
  sends: names(`ClaimingExpenseMainID ClaimingExpenseCode BillDate DeptCode PersonCode DutyDeptCode DutyPersonCode
    ReimburseDescribe SettleCode BankCode TradingAccountCode BranchBankName BankAccount SubsidyMoney ExpenseMoney JourneyMoney
    ClaimingMoney ReimburseApplyMainID ReimburseApplyCode Remark`),
  checks: { DeptCode: '请填写部门', PersonCode: '请填写经办人', TradingAccountCode: '请填写付款账号' },
}

export const BXClaimingExpenseCreate = cite({ ...form, drafts: 'ApplyCreate' })

export const BXClaimingExpenseUpdate = update({ ...form, keeps: ['BillDate'] })

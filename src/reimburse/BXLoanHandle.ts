// Loan handlings: the cashier pays out what was applied for, and the company is owed it until it is paid back or set off.
import {
  cite,
  date,
  details,
  list,
  long,
  names,
  number,
  pick,
  query,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Form } from '../lib/document/definition'
import { BXLoanApply } from './BXLoanApply'
import { account, billDates, bx, duty, handling, moneyCheck, payee, reviewed } from './shared'

/**
 * The second check in `reviewed` names the action Close, for which this path gives
 * /admin/BX_LoanHandle_Close.
 */
const doc = bx('LoanHandle', '借款办理')

/**
 * Its filter and card also serve the payment record below and the screens where a reimbursement or
 * a repayment is made from loans, so a member added here has to be in their rows too. Those files
 * import this one; importing them here would make a circle, and these lists are read while the
 * modules load.
 */
export const BXLoanHandle = list({
  doc,
  status: 'Handle',
  tabs: ['待审核', '待复审', '待还款', '已还清'],
  filter: {
    办理日期: billDates,
    办理单号: text('LoanHandleCode'),
    申请单号: text('LoanApplyCode'),
    ...duty('借款部门', '借款人'),
    工程项目: pick('Project'),
    费用类别: wheel('ExpenseSort'),
  },
  heading: { 办理单号: 'LoanHandleCode' },
  card: [
    { 办理日期: 'BillDate', 申请单号: 'LoanApplyCode' },
    { 借款部门: 'DutyDeptName', 借款人: 'DutyPersonName' },
    { 支付金额: 'HandleMoney', 未还金额: 'ERemainderMoney' },
    { 费用类别: 'ExpenseSortName', 工程项目: 'ProjectName' },
    { 付款账户: 'TradingAccountName', 还款日期: 'RepayDate' },
    { 借款说明: long('LoanDescribe') },
  ],
  sums: { '未还合计：': 'ERemainderMoney' },
})

/** What was paid out, whatever has become of it since. */
export const BXLoanPayment = query({
  title: '借款支付记录',
  path: '/admin/BX_LoanApply_getLoanPayment',
  asks: { ApplyStatusCode: '' },
  noStart: 'always',
  filter: BXLoanHandle.filter,
  heading: BXLoanHandle.heading,
  card: BXLoanHandle.card,
  sums: { '未还合计：': 'ERemainderMoney', '支付合计：': 'HandleMoney' },
})

/**
 * The two tables show what was set against the loan: reimbursements and repayments. BillDate in
 * their rows is the date of that application, not of the handling in the header. From `reviewed`,
 * 复审 depends on a Checker that isn't '' and a ClosedownFlag that is there but not set; a missing
 * flag rules it out.
 */
export const BXLoanHandleDetails = details({
  doc,
  header: [
    { 办理单号: 'LoanHandleCode', 办理日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 借款部门: 'DutyDeptName', 借款人: 'DutyPersonName' },
    { 费用类别: 'ExpenseSortName', 工程项目: 'ProjectName' },
    { 申请单号: 'LoanApplyCode', 还款日期: 'RepayDate' },
    { 借款说明: long('LoanDescribe') },
    { 备注: long('Remark') },
  ],
  sections: {
    支付信息: [
      { 支付金额: 'HandleMoney', 未还金额: 'ERemainderMoney' },
      { 付款账户: 'TradingAccountName', 开户银行: 'BankName' },
      { 结算方式: 'SettleName', 票据号码: 'PayDraftNumber' },
      { 支行: 'BranchBankName' },
      { 银行账号: 'BankAccount' },
    ],
    冲抵报销: {
      table: 'ReimburseApplyTable',
      heading: 'ReimburseApplyCode',
      card: [{ 申请日期: 'BillDate', 报销金额: 'ClaimingMoney' }, { 报销说明: long('ReimburseDescribe') }],
    },
    还款信息: {
      table: 'RepayApplyTable',
      heading: 'RepayApplyCode',
      card: [{ 申请日期: 'BillDate', 还款金额: 'RepayMoney' }, { 还款说明: long('RepayDescribe') }],
    },
  },
  regions: { 支付信息: 'zfxx', 冲抵报销: 'bxxx', 还款信息: 'hkxx' },
  actions: reviewed,
})

/**
 * Asks the same six things as BXLoanApply.filter, but without the `shown` and `button` names that
 * belong to that page. A new question there has to be added here by hand, whereas the card follows
 * by itself.
 */
export const BXLoanHandleReferApply = source({
  doc,
  title: '借款申请创建',
  key: 'LoanApplyMainID',
  filter: {
    申请日期: billDates,
    申请部门: pick('Dept'),
    申请人: pick('BXPerson', 'Person'),
    申请单号: text('LoanApplyCode'),
    工程项目: pick('Project'),
    费用类别: wheel('ExpenseSort'),
  },
  heading: { 借款申请: 'LoanApplyCode' },
  card: BXLoanApply.card,
})

/**
 * The stars for the borrower are passed to `handling` within the labels, since other handlings
 * leave these two optional; `checks` demands them to match. HandleMoney may be 0 as far as this
 * form is concerned, but neither empty nor negative. LoanApplyMainID is sent without being shown:
 * it ties the payment to its application.
 */
const form: Form = {
  doc,
  header: {
    基本信息: { 办理单号: 'LoanHandleCode', 申请单号: 'LoanApplyCode', ...handling('*借款部门', '*借款人') },
    支付信息: {
      '*支付金额': number('HandleMoney'),
      '*付款账户': account,
      开户银行: 'BankName',
      结算方式: wheel('Settle'),
      票据号码: text('PayDraftNumber'),
      ...payee,
    },
    借款信息: {
      '*费用类别': wheel('ExpenseSort'),
      '*还款日期': { ...date('RepayDate'), shown: 'inpt_RepayDate' },
      工程项目: pick('Project'),
      借款说明: remark('LoanDescribe', '输入'),
      备注: remark('Remark', '输入'),
    },
  },
  sends: names(`BillDate DeptCode PersonCode ProjectCode ExpenseSortCode SettleCode BankCode TradingAccountCode PayDraftNumber
    HandleMoney DutyDeptCode DutyPersonCode BranchBankName BankAccount LoanApplyMainID LoanApplyCode LoanDescribe RepayDate Remark`),
  checks: {
    DeptCode: '请填写部门',
    PersonCode: '请填写经办人',
    DutyDeptCode: '请填写借款部门',
    DutyPersonCode: '请填写借款人',
    ...moneyCheck('HandleMoney', '支付金额'),
    ExpenseSortCode: '请填写费用类别',
    RepayDate: '请填写还款日期',
    TradingAccountCode: '请填写付款账户',
  },
}

export const BXLoanHandleCreate = cite({ ...form, drafts: 'ApplyCreate', saved: { done: '新增完成!' } })

export const BXLoanHandleUpdate = update({ ...form, keeps: ['BillDate'], saved: { done: '修改完成!' } })

// Loan applications: money that somebody wants to borrow from the company, what for, and until when.
import { create, date, details, list, long, names, number, pick, remark, text, update, wheel } from '../lib/document/definition'
import type { Doc, Form } from '../lib/document/definition'
import { applicant, billDates, bx, loanApply, moneyCheck } from './shared'

/**
 * Spread from what `bx` makes, so name, title and path stay as they are elsewhere and only
 * `loadedBy` is added.
 */
const doc: Doc = { ...bx('LoanApply', '借款申请'), loadedBy: 'LoanApplyMainID' }
/**
 * One control for the filter and the form. The filter adds its own `shown` to a copy, so the
 * form's stays without it.
 */
const project = { 工程项目: { ...pick('Project'), button: 'gcxm' } }

/**
 * The people come from the shared `applicant`, copied before `shown` is added, because other
 * screens use the same objects. The sum is of what is still unpaid, not of LoanMoney.
 * BXLoanHandleReferApply reuses the card, but repeats the filter.
 */
export const BXLoanApply = list({
  doc,
  status: 'Apply',
  tabs: ['待提交', '待审批', '待支付', '已支付'],
  filter: {
    申请日期: billDates,
    申请部门: { ...applicant.申请部门, shown: 'inpt_sqbm' },
    申请人: { ...applicant.申请人, shown: 'inpt_sqr' },
    申请单号: { ...text('LoanApplyCode'), shown: 'inpt_sqdh' },
    工程项目: { ...project.工程项目, shown: 'inpt_gcxm' },
    费用类别: wheel('ExpenseSort'),
  },
  heading: { 申请单号: 'LoanApplyCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    { 借款金额: 'LoanMoney', 未付金额: 'ERemainderMoney' },
    { 费用类别: 'ExpenseSortName', 工程项目: 'ProjectName' },
    { 借款日期: 'LoanDate', 还款日期: 'RepayDate' },
    { 借款说明: long('LoanDescribe') },
  ],
  sums: { '未付合计：': 'ERemainderMoney' },
})

export const BXLoanApplyDetails = details({ doc, ...loanApply, regions: { 借款信息: 'orderList', 审批信息: 'orderList' } })

/**
 * The six starred labels answer to the six `checks`. For LoanMoney, an empty value and -5 get
 * different messages, while 0 passes here and is left to the server.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      申请单号: 'LoanApplyCode',
      申请日期: date('BillDate'),
      '*申请部门': pick('Dept'),
      '*申请人': pick('BXPerson', 'Person'),
      '*借款金额': number('LoanMoney'),
      '*费用类别': wheel('ExpenseSort'),
      '*借款日期': { ...date('LoanDate'), shown: 'inpt_LoanDate' },
      '*还款日期': { ...date('RepayDate'), shown: 'inpt_RepayDate' },
      ...project,
      借款说明: remark('LoanDescribe', '输入'),
      备注: remark('Remark', '输入'),
    },
  },
  sends: names(`BillDate DeptCode PersonCode ProjectCode ExpenseSortCode LoanMoney LoanDate LoanDescribe RepayDate Remark`),
  checks: {
    DeptCode: '请填写申请部门',
    PersonCode: '请填写申请人',
    ...moneyCheck('LoanMoney', '借款金额'),
    ExpenseSortCode: '请填写费用类别',
    LoanDate: '请填写借款日期',
    RepayDate: '请填写还款日期',
  },
}

export const BXLoanApplyCreate = create({ ...form, saved: { done: '新增完成!', then: 'back' } })

/**
 * A new application sends no LoanApplyCode; a changed one sends it ahead of the members that both
 * have in common.
 */
export const BXLoanApplyUpdate = update({
  ...form,
  sends: ['LoanApplyCode', ...form.sends],
  blank: ['LoanApplyCode'],
  keeps: ['BillDate'],
  saved: { done: '修改完成!' },
})

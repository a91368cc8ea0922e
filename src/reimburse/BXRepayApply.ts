// Repayment applications: how much of their loans people pay back.
import { cite, date, details, list, long, names, pick, source, text, total, update } from '../lib/document/definition'
import type { Form } from '../lib/document/definition'
import { BXLoanHandle } from './BXLoanHandle'
import { billDates, bx, repaid, repayApply, repayNotes } from './shared'

/**
 * Both odd names keep their own spelling and the underscore: Check gives
 * /admin/BX_RepayApply_Check, not _submit. AddRepayApply uses this same document.
 */
const doc = bx('RepayApply', '还款申请', 'Check', 'ReferLoanHandle')

export const BXRepayApply = list({
  doc,
  status: 'Apply',
  tabs: ['待提交', '待审批', '待还款', '已还款'],
  filter: {
    申请日期: billDates,
    部门: pick('Dept'),
    经办人: pick('BXPerson', 'Person'),
    申请单号: text('RepayApplyCode'),
  },
  heading: { 申请单号: 'RepayApplyCode' },
  card: [
    { 申请日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 还款金额: 'RepayMoney' },
    { 还款说明: long('RepayDescribe') },
  ],
  sums: { '还款合计：': 'RepayMoney' },
})

export const BXRepayApplyDetails = details({
  doc,
  ...repayApply,
  regions: { 还款明细: 'jkxx', 还款说明: 'zxxx', 审批信息: 'zxxx' },
})

/**
 * The LoanHandleMainID of a loan is also what each line of the form sends, to say which loan the
 * money is for.
 */
export const BXRepayApplyReferLoanHandle = source({
  doc,
  title: '借款办理创建',
  key: 'LoanHandleMainID',
  filter: BXLoanHandle.filter,
  heading: { 借款办理: 'LoanHandleCode' },
  card: BXLoanHandle.card,
})

/**
 * Without an argument, the sheet for the remark keeps its usual title. RepayMoney is only shown,
 * because it is added up from the lines.
 */
const header = (remarking?: string): Form['header'] => ({
  基本信息: {
    申请单号: 'RepayApplyCode',
    申请日期: date('BillDate'),
    '*部门': pick('Dept'),
    '*经办人': pick('BXPerson', 'Person'),
    ...repayNotes(remarking),
    还款金额: 'RepayMoney',
  },
})
/**
 * Changing a line adds all of them up again: with 300 and 200 the header says 500, and turning 200
 * into 50 makes it 350.
 */
const form: Form = {
  doc,
  header: header(),
  lines: {
    ...repaid,
    sends: names('RepayApplyMainID RepayApplySubID LoanHandleMainID RepayMoney'),
    changed: { RepayMoney: total('RepayMoney') },
  },
  sends: names('RepayApplyMainID RepayApplyCode BillDate DeptCode PersonCode RepayDescribe RepayMoney Remark'),
  format: { RepayMoney: 2 },
  checks: { DeptCode: '请填写部门', PersonCode: '请填写经办人' },
}

/**
 * Loans with 1000 and 500 left start the header at 1500; once a line is changed, `changed` counts
 * RepayMoney instead.
 */
export const BXRepayApplyCreate = cite({
  ...form,
  drafts: 'LoanHandleCreate',
  // Whoever pays back usually pays all.
  loaded: total('ERemainderMoney', 'RepayMoney'),
})

export const BXRepayApplyUpdate = update({ ...form, header: header('编辑'), keeps: ['BillDate'] })

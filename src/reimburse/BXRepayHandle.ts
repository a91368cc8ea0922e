// Repayment handlings: the cashier has the money that somebody paid back.
import { cite, details, list, long, names, number, query, source, text, total, update, wheel } from '../lib/document/definition'
import type { Form } from '../lib/document/definition'
import { BXRepayApply } from './BXRepayApply'
import { account, billDates, bx, duty, handling, repaid, repayApply, repayNotes, reviewed } from './shared'

/**
 * Has no odd names, unlike the repayment application: path('Check') gives
 * /admin/BX_RepayHandle_submit.
 */
const doc = bx('RepayHandle', '还款办理')

/**
 * BXRepayPayment takes filter, heading, card and sums from here, so what is changed for the list
 * changes in that record too.
 */
export const BXRepayHandle = list({
  doc,
  status: 'Handle',
  tabs: ['待审核', '待复审', '已收款'],
  filter: {
    办理日期: billDates,
    办理单号: text('RepayHandleCode'),
    申请单号: text('RepayApplyCode'),
    ...duty('还款部门', '还款人'),
  },
  heading: { 办理单号: 'RepayHandleCode' },
  card: [
    { 办理日期: 'BillDate', 结算方式: 'SettleName' },
    { 还款部门: 'DutyDeptName', 还款人: 'DutyPersonName' },
    { 收款金额: 'HandleMoney', 收款账号: 'TradingAccountName' },
    { 申请单号: 'RepayApplyCode' },
    { 还款说明: long('RepayDescribe') },
  ],
  sums: { '收款合计：': 'HandleMoney' },
})

/** What came back, by all handlings that were checked. */
export const BXRepayPayment = query({
  title: '还款收款记录',
  path: '/admin/BX_RepayApply_getRepayPayment',
  asks: { ApplyStatusCode: '' },
  noStart: 'first',
  filter: BXRepayHandle.filter,
  heading: BXRepayHandle.heading,
  card: BXRepayHandle.card,
  sums: BXRepayHandle.sums,
})

/**
 * The lines look as they do in the application, because the section is taken from `repayApply`.
 * The `!` is for the compiler only, so that section's name must stay the same in both places.
 * HandleMoney is what came in altogether, RepayMoney what was paid back on one loan.
 */
export const BXRepayHandleDetails = details({
  doc,
  header: [
    { 办理单号: 'RepayHandleCode', 办理日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 还款部门: 'DutyDeptName', 还款人: 'DutyPersonName' },
    { 申请单号: 'RepayApplyCode', 费用类别: 'ExpenseSortName' },
    { 还款说明: long('RepayDescribe') },
    { 备注: long('Remark') },
  ],
  sections: {
    收款信息: [
      { 收款金额: 'HandleMoney' },
      { 收款账号: 'TradingAccountName', 开户银行: 'BankName' },
      { 结算方式: 'SettleName', 票据号码: 'PayDraftNumber' },
    ],
    还款明细: repayApply.sections.还款明细!,
  },
  regions: { 收款信息: 'zxxx', 还款明细: 'jkxx' },
  actions: reviewed,
})

export const BXRepayHandleReferApply = source({
  doc,
  title: '还款申请创建',
  key: 'RepayApplyMainID',
  filter: BXRepayApply.filter,
  heading: { 还款申请: 'RepayApplyCode' },
  card: BXRepayApply.card,
})

/**
 * The money comes in, so `payee` with its branch and account number is left out; the account is
 * the one it arrives on.
 */
const header = (remarking?: string): Form['header'] => ({
  基本信息: { 办理单号: 'RepayHandleCode', 申请单号: 'RepayApplyCode', ...handling('还款部门', '还款人') },
  收款信息: {
    收款金额: number('HandleMoney'),
    '*收款账号': account,
    开户银行: 'BankName',
    '*费用类别': wheel('ExpenseSort'),
    结算方式: wheel('Settle'),
    票据号码: text('PayDraftNumber'),
    ...repayNotes(remarking),
  },
})
/**
 * The total runs one way, from the lines to the header: 300 and 200 make HandleMoney 500, but
 * typing 450 there leaves the lines alone. RepayApplyMainID goes with the header and ties the
 * handling to its application, so that link doesn't depend on the lines.
 */
const form: Form = {
  doc,
  header: header(),
  // They only help to add up what came in.
  lines: { ...repaid, sends: [], unsent: true, renumber: true, changed: { RepayMoney: total('RepayMoney', 'HandleMoney') } },
  sends:
    names(`RepayHandleMainID RepayHandleCode BillDate DeptCode PersonCode SettleCode BankCode TradingAccountCode ExpenseSortCode
    PayDraftNumber HandleMoney DutyDeptCode DutyPersonCode RepayDescribe RepayApplyMainID RepayApplyCode Remark`),
  checks: {
    DeptCode: '请填写部门',
    PersonCode: '请填写经办人',
    ExpenseSortCode: '请填写费用类别',
    TradingAccountCode: '请填写收款账号',
  },
}

/**
 * Adds nothing up on loading: the lines' total is written to HandleMoney only when somebody
 * changes one of them.
 */
export const BXRepayHandleCreate = cite({ ...form, drafts: 'ApplyCreate' })

/**
 * The header is built anew for one difference, the title above the sheet for the remark.
 */
export const BXRepayHandleUpdate = update({ ...form, header: header('编辑'), keeps: ['BillDate'] })

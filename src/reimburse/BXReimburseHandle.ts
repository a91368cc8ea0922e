// Reimbursement handling: finance pays out claims that were agreed to. Whoever pays neither changes nor adds a claim.
import {
  cite,
  details,
  list,
  long,
  names,
  number,
  query,
  remark,
  source,
  text,
  total,
  update,
  wheel,
} from '../lib/document/definition'
import type { Card, Form, Hook, Records } from '../lib/document/definition'
import { BXClaimingExpense } from './BXClaimingExpense'
import { account, billDates, bx, duty, handling, payee, reviewed } from './shared'

/**
 * path('ExpenseCreate') gives /admin/BX_ReimburseHandle/ExpenseCreate, with the slash, as the name
 * ends in Create.
 */
const doc = bx('ReimburseHandle', '报销办理')

/**
 * Shared by the list's card and the header of the details, so both say in the same way who was
 * paid and how much.
 */
const paid: Card = [
  { 报销部门: 'DutyDeptName', 报销人: 'DutyPersonName' },
  { 支付金额: 'HandleMoney', 经办人: 'PersonName' },
]

/**
 * The payment record below takes over filter, heading, card and sums, so it has to stand after
 * this list and changes along with it.
 */
export const BXReimburseHandle = list({
  doc,
  status: 'Handle',
  tabs: ['待审核', '待复审', '已支付'],
  filter: {
    办理日期: billDates,
    ...duty('报销部门', '报销人'),
    办理单号: text('ReimburseHandleCode'),
    申请单号: text('ReimburseApplyCode'),
  },
  heading: { 办理单号: 'ReimburseHandleCode' },
  card: [{ 办理日期: 'BillDate', 付款账号: 'TradingAccountName' }, ...paid],
  sums: { '支付合计：': 'HandleMoney' },
})

/** What was paid out, by all handlings that were checked. */
export const BXReimbursePayment = query({
  title: '报销支付记录',
  path: '/admin/BX_ReimburseApply_getReimbursePayment',
  asks: { ApplyStatusCode: '' },
  noStart: 'first',
  filter: BXReimburseHandle.filter,
  heading: BXReimburseHandle.heading,
  card: BXReimburseHandle.card,
  sums: BXReimburseHandle.sums,
})

/**
 * One look for the claims of a handling, in its details and on its form. It names no table, which
 * is why the type leaves that out. HandleMoney here is the amount of one claim; the header has a
 * member of the same name for the whole payment.
 */
const claims: Omit<Records, 'table'> = {
  heading: 'ClaimingExpenseCode',
  card: [{ 申请单号: 'ReimburseApplyCode' }, { 支付金额: 'HandleMoney' }],
}

export const BXReimburseHandleDetails = details({
  doc,
  header: [
    { 办理单号: 'ReimburseHandleCode', 办理日期: 'BillDate' },
    ...paid,
    { 部门: 'DeptName', 费用类别: 'ExpenseSortName' },
    { 备注: long('Remark') },
  ],
  sections: {
    报销单据: claims,
    付款信息: [
      { 付款账号: 'TradingAccountName', 开户银行: 'BankName' },
      { 支行: 'BranchBankName' },
      { 银行账号: 'BankAccount' },
      { 结算方式: 'SettleName', 票据号码: 'PayDraftNumber' },
    ],
  },
  regions: { 报销单据: 'bxxx', 付款信息: 'zfxx' },
  actions: reviewed,
})

/**
 * Heading and card are those of the list of claims, but the filter is its own: it asks for the
 * application's number where that list asks for the handling's.
 */
export const BXReimburseHandleReferExpense = source({
  doc,
  title: '费用报销创建',
  key: 'ClaimingExpenseMainID',
  filter: {
    报销日期: billDates,
    ...duty('报销部门', '报销人'),
    报销单号: text('ClaimingExpenseCode'),
    申请单号: text('ReimburseApplyCode'),
  },
  heading: BXClaimingExpense.heading,
  card: BXClaimingExpense.card,
})

/** What the claims were applied for with. */
const applied: Hook = ({ header, lines: [first] }) => {
  // Only the first claim counts: with claims from applications A1 and A2, the header shows A1.
  // Without lines it becomes '', not undefined.
  header.ReimburseApplyCode = first?.ReimburseApplyCode ?? ''
}

/**
 * The header shows ReimburseApplyCode but doesn't send it: each line sends its own. That is why
 * `applied` has to fill it in after loading. The account and the person reimbursed are optional
 * here, so they have neither star nor check.
 */
const form: Form = {
  doc,
  header: {
    基本信息: {
      办理单号: 'ReimburseHandleCode',
      申请单号: 'ReimburseApplyCode',
      ...handling('报销部门', '报销人'),
      '*费用类别': wheel('ExpenseSort'),
      备注: remark('Remark'),
    },
    付款信息: {
      支付金额: number('HandleMoney'),
      付款账号: account,
      开户银行: 'BankName',
      ...payee,
      结算方式: wheel('Settle'),
      票据号码: text('PayDraftNumber'),
    },
  },
  lines: {
    section: '报销单据',
    region: 'bxxx',
    ...claims,
    fixed: true,
    sends: names(`ReimburseHandleMainID ReimburseHandleSubID ClaimingExpenseMainID ClaimingExpenseCode ReimburseApplyMainID
      ReimburseApplyCode HandleMoney`),
    blank: names('ReimburseApplyMainID HandleMoney'),
    format: { HandleMoney: 'held' },
  },
  sends: names(`ReimburseHandleMainID ReimburseHandleCode BillDate DeptCode PersonCode SettleCode BankCode TradingAccountCode
    PayDraftNumber ExpenseSortCode HandleMoney DutyDeptCode DutyPersonCode BranchBankName BankAccount Remark`),
  checks: { DeptCode: '请填写部门', PersonCode: '请填写经办人', ExpenseSortCode: '请填写费用类别' },
  loaded: applied,
}

export const BXReimburseHandleCreate = cite({
  ...form,
  drafts: 'ExpenseCreate',
  // This replaces form.loaded, so it has to call `applied` itself, or the application's number
  // would stay unfilled on new handlings.
  loaded(it, header) {
    // Adds the lines up into the header: claims of 120 and 80 make a payment of 200. What the
    // hooks return is dropped.
    void total('HandleMoney')(it, header)
    void applied(it, header)
  },
})

/**
 * Keeps `applied` from the form but doesn't add up again: HandleMoney can be typed over, and a
 * fresh total would undo that.
 */
export const BXReimburseHandleUpdate = update({ ...form, keeps: ['BillDate'] })

// Reimbursement applications: what somebody spent for the company, line by line and with the receipts, less what they had borrowed
// for it; or goods that they paid for and that have come in.
import {
  cite,
  create,
  date,
  details,
  drawnBy,
  list,
  long,
  names,
  pick,
  remark,
  source,
  text,
  update,
  wheel,
} from '../lib/document/definition'
import type { Fields, Form, Hook, Thing } from '../lib/document/definition'
import { sum } from '../lib/document/figures'
import { AddEvection, AddJourney, AddSubsidy } from './AddLine'
import { BXLoanHandle } from './BXLoanHandle'
import { applicant, billDates, bx, regions, reimburseApply, spent } from './shared'

/**
 * LoanHandleCreate is asked with an underscore, StockInCreate with a slash:
 * /admin/BX_ReimburseApply_LoanHandleCreate, but /admin/BX_ReimburseApply/StockInCreate.
 */
const doc = bx('ReimburseApply', '报销申请', 'LoanHandleCreate')

/**
 * BXClaimingExpenseReferApply picks applications with this filter and card.
 */
export const BXReimburseApply = list({
  doc,
  status: 'Apply',
  tabs: ['待提交', '待审批', '待支付', '已支付'],
  filter: {
    申请日期: billDates,
    部门: pick('Dept'),
    申请人: pick('BXPerson', 'Person'),
    申请单号: text('ReimburseApplyCode'),
  },
  heading: { 申请单号: 'ReimburseApplyCode' },
  card: [
    { 申请日期: 'BillDate', 报销金额: 'ClaimingMoney' },
    { 部门: 'DeptName', 申请人: 'PersonName' },
    { 报销说明: long('ReimburseDescribe') },
  ],
  sums: { '报销合计：': 'ClaimingMoney' },
})

/**
 * The shared `regions` also names 付款信息, which only claims have among their sections.
 */
export const BXReimburseApplyDetails = details({ doc, ...reimburseApply, regions })

/**
 * This document can be made from two things, so each source says which form it opens. `opens` is a
 * string: rename the exported form and this has to follow, as the compiler may not notice.
 */
export const BXReimburseApplyReferLoanHandle = source({
  doc,
  title: '借款办理创建',
  code: 1,
  opens: 'BXReimburseApplyCiteJKCreate',
  key: 'LoanHandleMainID',
  filter: BXLoanHandle.filter,
  heading: { 借款办理: 'LoanHandleCode' },
  card: BXLoanHandle.card,
})

export const BXReimburseApplyReferStockIn = source({
  doc,
  title: '采购入库创建',
  code: 2,
  opens: 'BXReimburseApplyCiteRKCreate',
  key: 'InOutMainID',
  filter: {
    入库日期: billDates,
    部门: pick('Dept'),
    经办人: pick('BXPerson', 'Person'),
    供应商: pick('Bacc'),
    仓库: wheel('WareHouse'),
  },
  heading: { 入库单号: 'InOutCode' },
  card: [
    { 入库日期: 'BillDate', 采购金额: 'PurchaseMoney' },
    { 供应商: long('BaccName') },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 仓库: 'WareHouseName' },
  ],
})

/** Only who starts from nothing chooses the date. */
const header = (BillDate: Thing): Fields => ({
  申请日期: BillDate,
  ...applicant,
  报销说明: text('ReimburseDescribe'),
  备注: remark('Remark', '输入'),
})

/**
 * The order here is the order in which the three enter the form's tables, ahead of loans and
 * goods.
 */
const lines = [AddSubsidy, AddEvection, AddJourney]
/**
 * Each line screen is turned into an entry under its own title, so form and line screen share
 * heading and card. The `!` checks nothing when it runs: if a key were renamed in `spent`, the
 * table here would be undefined.
 */
const form: Form = {
  doc,
  header: { 基本信息: header('BillDate') },
  tables: {
    ...Object.fromEntries(lines.map(({ title, table, heading, card }) => [title, { table, heading, card }])),
    冲抵借款: spent.冲抵借款!,
    采购入库: spent.采购入库!,
  },
  regions,
  datas: names('SubsidyTable ExpenseTable JourneyTable LoanTable attachments PurchaseTable ImageDocumentTable'),
  sends: names('ReimburseApplyMainID BillDate ReimburseDescribe DeptCode PersonCode ApplyStatusCode Remark'),
  // Nothing has happened to it yet.
  start: ({ now }) => ({ BillDate: now, ApplyStatusCode: '01' }),
}

/**
 * Replaces the whole header, because the spread is shallow: the date becomes a control here, where
 * `form` only shows it.
 */
export const BXReimburseApplyCreate = drawnBy(
  'ReimburseForm',
  create({ ...form, header: { 基本信息: header(date('BillDate')) }, saved: { done: '报销申请完成!', then: 'back' } }),
)

/** Made of loans or of goods that came in, it is in the names that the draft brings, not in the user's. */
const drafted = {
  takes: names(`DeptCode DeptName PersonCode PersonName SubsidyMoney ExpenseMoney JourneyMoney ClaimingMoney ReimburseDescribe
    Remark`),
  nobody: Object.fromEntries(names('DeptCode DeptName PersonCode PersonName').map(member => [member, ''])),
}

export const BXReimburseApplyCiteJKCreate = drawnBy(
  'ReimburseForm',
  cite({
    ...form,
    drafts: 'LoanHandleCreate',
    takes: drafted.takes,
    // Takes the place of form.start instead of adding to it, so date and status are said again.
    // The four names begin as ''.
    start: ({ now }) => ({ ...drafted.nobody, BillDate: now, ApplyStatusCode: '01' }),
    saved: { done: '报销申请完成!' },
  }),
)

/** The draft has its goods where others have their loans. */
const received: Hook = ({ header, tables }) => {
  // Rows are copied and numbered from 1 in the order they came; the number is written last, so it
  // wins over one that the row brought. A draft without the table gives no rows.
  const rows = (tables.LoanTable ?? []).map((row, index) => ({ ...row, ReimburseApplySubID: index + 1 }))
  tables.PurchaseTable = rows
  // Otherwise the same rows would stand as goods and as loans at once.
  tables.LoanTable = []
  // Goods are the whole claim: receipts of 300 and 200 make ClaimingMoney 500, and the other three
  // amounts are 0. TaxMoney is not added.
  Object.assign(header, { SubsidyMoney: 0, ExpenseMoney: 0, JourneyMoney: 0, ClaimingMoney: sum(rows, 'PurchaseMoney') })
}

/**
 * Written out rather than spread from `form`, since it has one table only, in another region, and
 * sends no ApplyStatusCode. Whatever a row holds as ReimburseApplyMainID is formatted to a single
 * space. A change to `form` doesn't reach this one.
 */
export const BXReimburseApplyCiteRKCreate = drawnBy(
  'ReimburseForm',
  cite({
    doc,
    header: { 基本信息: { ...header(date('BillDate')), 备注: remark('Remark') } },
    tables: {
      采购入库: {
        ...spent.采购入库!,
        sends: names('ReimburseApplyMainID ReimburseApplySubID InOutMainID PurchaseMoney TaxMoney RemarkSub'),
        blank: names('InOutMainID PurchaseMoney TaxMoney RemarkSub'),
        format: { ReimburseApplyMainID: () => ' ', PurchaseMoney: 'held', TaxMoney: 'held' },
      },
    },
    regions: { 采购入库: 'jkxx' },
    datas: names('SubsidyTable ExpenseTable JourneyTable PurchaseTable ImageDocumentTable'),
    sends: names('ReimburseApplyMainID BillDate ReimburseDescribe DeptCode PersonCode Remark'),
    drafts: 'StockInCreate',
    takes: drafted.takes,
    start: drafted.nobody,
    loaded: received,
  }),
)

/**
 * ApplyStatusCode is sent like on a new application, though no field shows it.
 */
export const BXReimburseApplyUpdate = drawnBy(
  'ReimburseForm',
  update({
    ...form,
    header: { 基本信息: { 申请单号: 'ReimburseApplyCode', ...header('BillDate') } },
    sends: ['ReimburseApplyCode', ...form.sends],
    keeps: ['BillDate', 'ApplyStatusCode'],
    saved: { done: '修改完成!' },
  }),
)

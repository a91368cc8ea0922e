// Expenses and loans: applied for, approved, handled by the cashier, paid back.
import { borrow, borrowerOf, claim, payable, refunds, reimburse, repaid, repay, setOff, spend, spread, transfer } from './claims'
import type { DocumentType, Origin, Types } from './record'

/** What was paid out is lent until it is paid back or set off. */
const lent: Origin = { type: 'BXLoanHandle', whole: true }

/** Payments are made by cashiers, and who checked one doesn't release it. */
const handled: DocumentType = {
  writers: '财务部',
  count: { amount: 'HandleMoney' },
  draft: transfer,
  moves: { Close: 3 },
  marks: { Close: { ClosedownFlag: 1 } },
  phases: ['draft', 'waiting', 'done'],
}

/**
 * Links loans, claims and repayments into chains through `from`. A `BXLoanApply` leads to a
 * `BXLoanHandle`, which is then set off in a `BXReimburseApply` or paid back through
 * `BXRepayApply` and `BXRepayHandle`. Reimbursements go on through `BXClaimingExpense` to
 * `BXReimburseHandle`; with 1000 claimed and 400 set off, `payable` makes 600 due. The handling
 * types spread `handled` first, so that their own members win, as the longer `phases` of
 * `BXLoanHandle` do.
 */
export const expenses: Types = {
  BXReimburseApply: {
    whose: '申请人',
    from: {
      LoanHandle: { ...lent, by: 'once', into: 'LoanTable' },
      StockIn: { type: 'KFStockIn', whole: true, by: 'once', into: 'PurchaseTable' },
    },
    // What a loan line sets off.
    count: { amount: 'OffsetMoney' },
    sums: { ClaimingMoney: refunds },
    draft: reimburse,
    received: setOff,
    past: spend,
  },

  BXClaimingExpense: {
    whose: '申请人',
    writers: '财务部',
    from: { Apply: { type: 'BXReimburseApply', whole: true, by: 'once' } },
    count: { amount: 'ClaimingMoney' },
    due: payable,
    followers: { ReimburseHandleCode: 'BXReimburseHandle.ReimburseHandleCode' },
    draft: claim,
  },

  BXReimburseHandle: {
    ...handled,
    whose: '申请人',
    from: { Expense: { type: 'BXClaimingExpense', whole: true, by: 'money' } },
    received: spread,
  },

  BXLoanApply: {
    count: { amount: 'LoanMoney' },
    taken: true,
    followers: { EHandleMoney: 'BXLoanHandle' },
    rest: { ERemainderMoney: 'EHandleMoney' },
    past: borrow,
  },

  BXLoanHandle: {
    ...handled,
    whose: '借款人',
    from: { Apply: { type: 'BXLoanApply', whole: true, by: 'money' } },
    remainder: 'ERemainderMoney',
    shown: { ReimburseApplyTable: 'BXReimburseApply', RepayApplyTable: 'BXRepayApply' },
    phases: ['draft', 'waiting', 'open', 'done'],
  },

  BXRepayApply: {
    whose: '借款人',
    from: { LoanHandle: { ...lent, by: 'money' } },
    count: { amount: 'RepayMoney' },
    // Copies the loan's `Duty` members, which `transfer` fills in when a `BXLoanHandle` is
    // drafted, over the plain department and person. A member the loan lacks would overwrite the
    // header's with undefined. `void` drops the header that `Object.assign` returns.
    draft: ({ header }, loan) => void Object.assign(header, borrowerOf(loan)),
    received: repaid,
    past: repay,
  },

  BXRepayHandle: {
    ...handled,
    whose: '借款人',
    from: { Apply: { type: 'BXRepayApply', whole: true, by: 'money', into: 'MainTable' } },
    sums: { HandleMoney: ['RepayMoney'] },
  },
}

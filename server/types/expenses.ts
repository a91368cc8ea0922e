// Expenses and loans: applied for, approved, handled by the cashier, paid back.
import { borrow, claim, expenses as spend, repay } from './claims'
import type { Types } from './record'

const claimed = { ClaimingMoney: ['SubsidyMoney', 'ExpenseMoney', 'JourneyMoney', 'PurchaseMoney'] }

export const expenses: Types = {
  BXReimburseApply: {
    sums: claimed,
    past: spend,
    from: {
      LoanHandle: { type: 'BXLoanHandle', whole: true, by: 'once' },
      StockIn: { type: 'KFStockIn', whole: true, by: 'once' },
    },
  },

  BXClaimingExpense: {
    sums: claimed,
    past: claim,
    from: { Apply: { type: 'BXReimburseApply', whole: true, by: 'once' } },
  },

  BXReimburseHandle: { from: { Expense: { type: 'BXClaimingExpense', whole: true, by: 'once' } } },

  BXLoanApply: { past: borrow },

  BXLoanHandle: { from: { Apply: { type: 'BXLoanApply', whole: true, by: 'once' } } },

  BXRepayApply: {
    past: repay,
    from: { LoanHandle: { type: 'BXLoanHandle', whole: true, by: 'once' } },
  },

  BXRepayHandle: { from: { Apply: { type: 'BXRepayApply', whole: true, by: 'once' } } },
}

// Expenses and loans: applied for, approved, handled by the cashier, paid back.
import type { Types } from './record'

export const expenses: Types = {
  BXReimburseApply: {
    from: {
      LoanHandle: { type: 'BXLoanHandle', whole: true, once: true },
      StockIn: { type: 'KFStockIn', whole: true, once: true },
    },
  },

  BXClaimingExpense: { from: { Apply: { type: 'BXReimburseApply', whole: true, once: true } } },

  BXReimburseHandle: { from: { Expense: { type: 'BXClaimingExpense', whole: true, once: true } } },

  BXLoanApply: {},

  BXLoanHandle: { from: { Apply: { type: 'BXLoanApply', whole: true, once: true } } },

  BXRepayApply: { from: { LoanHandle: { type: 'BXLoanHandle', whole: true, once: true } } },

  BXRepayHandle: { from: { Apply: { type: 'BXRepayApply', whole: true, once: true } } },
}

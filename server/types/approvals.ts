// Approvers' inboxes: whose documents pass through each.
import type { Types } from './record'

/**
 * Ties each approval type to the type whose documents it shows. The targets are spelled out
 * because their prefixes vary: XS, CG or BX. `types` spreads this map last, so its keys win over
 * equal ones.
 */
export const approvals: Types = {
  PHSellOrder: { shows: 'XSSellOrder' },
  PHBuyOrder: { shows: 'CGBuyOrder' },
  PHRequisite: { shows: 'CGRequisite' },
  PHPayingApply: { shows: 'CGPayingApply' },
  PHParity: { shows: 'CGParity' },
  PHBuyContract: { shows: 'CGBuyContract' },
  PHSellContract: { shows: 'XSSellContract' },
  PHPayContract: { shows: 'CGPayContract' },
  PHRecContract: { shows: 'XSRecContract' },
  PHReimburseApply: { shows: 'BXReimburseApply' },
  PHClaimingExpense: { shows: 'BXClaimingExpense' },
  PHLoanApply: { shows: 'BXLoanApply' },
  PHRepayApply: { shows: 'BXRepayApply' },
}

// Sales: quotations, orders, notices, and the contracts that only the server keeps.
import { contract } from './contracts'
import type { Types } from './record'

/**
 * Quotations and contracts lead to `XSSellOrder`, orders to `XSDelivery`, and either of these to
 * `XSReject`. What was sent or came back is counted from the stock vouchers `KFSellOut` and
 * `KFSellExit`, which `XSSellOut` and `XSSellExit` merely show under another name.
 */
export const sales: Types = {
  XSQuote: { partner: 'customer', taken: true },

  XSSellOrder: {
    partner: 'customer',
    from: { Quote: { type: 'XSQuote' }, Contract: { type: 'XSSellContract' } },
    drafts: 'PS',
    sums: { OrderMoney: ['InTaxMoney'] },
    followers: {
      EDeliveryQuantity: 'XSDelivery',
      EStockQuantity: 'KFSellOut',
      TRejectQuantity: 'XSReject',
      EInvoiceMoney: 'KFSellOut.SEInvoiceMoney',
      EEarningInceptMoney: 'KFSellOut.EEarningInceptMoney',
    },
  },

  XSDelivery: {
    partner: 'customer',
    from: { Order: { type: 'XSSellOrder' } },
    drafts: 'PS',
    followers: { EStockQuantity: 'KFSellOut', TRejectQuantity: 'XSReject' },
  },

  XSReject: {
    partner: 'customer',
    from: {
      Order: { type: 'XSSellOrder', back: true, after: 'KFSellOut' },
      Delivery: { type: 'XSDelivery', back: true, after: 'KFSellOut' },
    },
    drafts: 'PS',
    // Runs for drafts, so the code isn't worked out again here when lines change later.
    draft({ header, tables }) {
      // Only the first line is asked, and there must be one: an empty table would throw here.
      const [{ DeliveryCode, OrderCode }] = tables.SubTable
      // The delivery goes first where a line names both; a missing or empty `DeliveryCode` falls
      // back to the order's.
      header.ReturnSourceCode = DeliveryCode || OrderCode
    },
    followers: { TReturnQuantity: 'KFSellExit' },
  },

  XSSellOut: { shows: 'KFSellOut' },
  XSSellExit: { shows: 'KFSellExit' },

  XSSellContract: { ...contract('销售合同', 'customer'), taken: true },
  XSRecContract: contract('收款合同', 'customer'),
}

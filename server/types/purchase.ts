// Purchasing: requisitions, plans, orders, arrivals, inspections and payments, and what only the server keeps of it.
import type { Types } from './record'

export const purchase: Types = {
  CGRequisite: {
    from: { SellOrder: { type: 'XSSellOrder', shortage: true }, Product: { type: 'SCGap', whole: true } },
    drafts: 'PR',
    followers: { EPlanningQuantity: 'CGPlanning', EOrderQuantity: 'CGBuyOrder', EInOutQuantity: 'KFStockIn' },
  },

  CGPlanning: { from: { Requisite: { type: 'CGRequisite' } } },

  CGBuyOrder: {
    partner: 'supplier',
    from: {
      SellOrder: { type: 'XSSellOrder', shortage: true, as: 'SellOrder' },
      Inquiry: { type: 'CGInquiry' },
      Planning: { type: 'CGPlanning' },
      Requisite: { type: 'CGRequisite' },
      Contract: { type: 'CGBuyContract' },
    },
    drafts: 'PR',
    // The server has always called arrivals and receipts so.
    followers: { EPlanningQuantity: 'CGRewinding', EContractQuantity: 'KFStockIn' },
  },

  CGRewinding: { partner: 'supplier', from: { Order: { type: 'CGBuyOrder' } }, drafts: 'PR' },

  CGInspect: { partner: 'supplier', from: { Rewinding: { type: 'CGRewinding' } }, drafts: 'PR' },

  CGPayingApply: {
    partner: 'supplier',
    from: {
      Order: { type: 'CGBuyOrder', once: true, number: 'PayingApply07' },
      Invoice: { type: 'CGInvoice', once: true, number: 'PayingApply03' },
      SettleOut: { type: 'CGSettleOut', once: true, number: 'PayingApply08' },
      Stock: { type: 'KFStockIn', once: true, number: 'PayingApply02' },
      Payables: { type: 'CGPayables', whole: true, once: true, number: 'PayingApply01' },
    },
  },

  CGInquiry: { partner: 'supplier', unseen: { title: '采购询价', stem: 'Inquiry' } },
  CGParity: { unseen: { title: '采购比价', stem: 'Parity' } },
  CGBuyContract: { partner: 'supplier', unseen: { title: '采购合同', stem: 'Contract' } },
  CGPayContract: { partner: 'supplier', unseen: { title: '付款合同', stem: 'Contract' } },
  CGInvoice: { partner: 'supplier', unseen: { title: '采购发票', stem: 'Invoice' } },
  CGSettleOut: { partner: 'supplier', unseen: { title: '合同结算', stem: 'SettleOut' } },
  CGPayables: { partner: 'supplier', unseen: { title: '日常应付', stem: 'Payables', key: 'PayablesID' } },
  CGReturnNotify: { partner: 'supplier', unseen: { title: '退货通知', stem: 'ReturnNotify' } },
  CGMentNotify: { partner: 'supplier', unseen: { title: '补货通知', stem: 'MentNotify' } },
}

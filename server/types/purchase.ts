// Purchasing: requisitions, plans, orders, arrivals, inspections and payments, and what only the server keeps of it.
import { between, chance, oneOf } from '../world/chance'
import { numbered } from '../world/numbers'
import { suppliers } from '../world/partners'
import { contract } from './contracts'
import type { DocumentType, Types, Writing } from './record'
import { billed, comparison, due, inspected, itemize, priced, served, serving, sorted } from './supplies'

/**
 * Names under which a source screen shows what payment requests have taken, how often, and what is
 * left. Orders add the total as `all`; settlements use it as it stands. Payables don't share it
 * and name just `taken`.
 */
const applied = { taken: 'EApplyMoney', times: 'ReferTimes', rest: 'ReferMoney' }
/**
 * For invoices and stock entries, which call the taken money otherwise. `taken` has to follow the
 * spread, or `EApplyMoney` would win.
 */
const paid = { ...applied, taken: 'EPayingApplyMoney' }

/** Goods that were received and aren't wanted. */
const unwanted: DocumentType['from'] = { StockIn: { type: 'KFStockIn', back: true } }

/** What arrives is inspected, unless somebody says that it needn't be. */
function arrived({ tables }: Writing) {
  // A line without an `OrderMainID`, or with an empty one, gets false here. `IsInspect` is
  // overwritten with true whatever the line held, which does no harm to a form's choice because
  // this serves `draft` and `past`, not `received`.
  for (const line of tables.SubTable) Object.assign(line, { IsReferCreate: !!line.OrderMainID, IsInspect: true })
}

/**
 * Types are linked in both directions: `from` names what a document is taken from, `followers` the
 * later documents that are counted back on it. Goods go from `CGRequisite` over `CGPlanning` to
 * `CGBuyOrder`, then `CGRewinding` and `CGInspect`; `CGPayingApply` draws on the money of five
 * types. A new step between two types therefore needs both ends changed. The compiler checks the
 * type names, but not the members after a dot, such as `MustReturnQuantity`.
 */
export const purchase: Types = {
  CGRequisite: {
    from: {
      SellOrder: { type: 'XSSellOrder', shortage: 'KFSellOut', as: 'SellOrder' },
      Product: { type: 'SCGap', whole: true },
    },
    drafts: 'PR',
    followers: { EPlanningQuantity: 'CGPlanning', EOrderQuantity: 'CGBuyOrder', EInOutQuantity: 'KFStockIn' },
    // Some know who has the goods.
    past({ header, seed }) {
      // Drawn from the last four suppliers by the document's seed. Taking out two members keeps
      // the rest of the supplier's record off the header.
      const { BaccCode, BaccName } = oneOf(suppliers.slice(-4), seed)
      // From 0.4 upwards the header stays as it was, so a requisition may well name no supplier.
      if (chance(seed, 'supplier') < 0.4) Object.assign(header, { BaccCode, BaccName })
    },
    closed: 'ECloseQuantity',
  },

  CGPlanning: {
    from: { Requisite: { type: 'CGRequisite', shows: { rest: 'Quantity' } } },
    draft: serving,
    received: served,
    followers: { EOrderQuantity: 'CGBuyOrder', EInOutQuantity: 'KFStockIn' },
  },

  CGBuyOrder: {
    partner: 'supplier',
    from: {
      SellOrder: { type: 'XSSellOrder', shortage: 'KFSellOut', as: 'SellOrder' },
      Inquiry: { type: 'CGInquiry' },
      Planning: { type: 'CGPlanning' },
      Requisite: { type: 'CGRequisite' },
      Contract: { type: 'CGBuyContract' },
    },
    drafts: 'PR',
    draft: priced,
    // Orders send the day by one name and are shown it by the other.
    received: ({ tables }) => tables.SubTable.forEach(line => (line.DeliveryDate = line.RequireDate)),
    past: priced,
    sums: { OrderMoney: ['InTaxMoney'] },
    // So orders call what arrived and what was received.
    followers: {
      EPlanningQuantity: 'CGRewinding.Quantity',
      EContractQuantity: 'KFStockIn',
      EInvoiceMoney: 'KFStockIn.SEInvoiceMoney',
      EPaymentMoney: 'CGPayingApply',
    },
    rest: { ENoInvoiceMoney: 'EInvoiceMoney' },
  },

  CGRewinding: {
    partner: 'supplier',
    from: { Order: { type: 'CGBuyOrder' } },
    drafts: 'PR',
    draft: arrived,
    past: arrived,
    followers: {
      ECanReceiveQuantity: 'CGInspect',
      EReceiveQuantity: 'KFStockIn',
      EMustReturnQuantity: 'CGInspect.MustReturnQuantity',
      EReturnQuantity: 'CGInspect.MustReturnQuantity',
      InspectStatusName: 'CGInspect.InspectStatusName',
      InspectResultName: 'CGInspect.InspectResultName',
    },
    inspected: 'IsInspect',
    // `ECanReceiveQuantity` is counted from inspections, and a line that skips inspection has none
    // to count. Its whole quantity can be received instead: 50 arrived without inspection gives
    // 50, while an inspected line keeps what its inspections say.
    told({ tables }) {
      // The value is set, not added, so a second run changes nothing. A missing `IsInspect` counts
      // as no inspection, and a document without lines is passed over.
      for (const line of tables.SubTable ?? []) if (!line.IsInspect) line.ECanReceiveQuantity = line.Quantity
    },
    refused: 'EMustReturnQuantity',
  },

  CGInspect: {
    partner: 'supplier',
    from: { Rewinding: { type: 'CGRewinding', by: 'once' } },
    drafts: 'PR',
    refused: 'MustReturnQuantity',
    draft: inspected,
    received: sorted,
  },

  CGPayingApply: {
    partner: 'supplier',
    count: { amount: 'ApplyMoney' },
    from: {
      Order: { type: 'CGBuyOrder', by: 'money', shows: { ...applied, all: 'OrderMoney' }, number: 'PayingApply07' },
      Invoice: { type: 'CGInvoice', by: 'money', shows: { ...paid, all: 'PayingInvoiceMoney' }, number: 'PayingApply03' },
      SettleOut: { type: 'CGSettleOut', by: 'money', shows: applied, number: 'PayingApply08' },
      Stock: { type: 'KFStockIn', by: 'money', shows: { ...paid, all: 'PayingPurchaseMoney' }, number: 'PayingApply02' },
      Payables: { type: 'CGPayables', whole: true, by: 'money', shows: { taken: 'EApplyMoney' }, number: 'PayingApply01' },
    },
    draft: billed,
    told: itemize,
  },

  CGInquiry: { partner: 'supplier', unseen: { title: '采购询价', stem: 'Inquiry' } },
  CGParity: {
    sums: { ParityMoney: ['InTaxMoney'] },
    past: comparison,
    unseen: { title: '采购比价', stem: 'Parity' },
  },
  CGBuyContract: { ...contract('采购合同', 'supplier'), taken: true },
  CGPayContract: contract('付款合同', 'supplier'),
  CGInvoice: {
    partner: 'supplier',
    followers: { EPayingPaymentMoney: 'CGPayingApply' },
    // Both bounds have eight digits, so the number never needs leading zeros. The template makes
    // it text, and `void` drops the value of the assignment, as `past` returns nothing.
    past: ({ header, seed }) => void (header.OriginalInvoice = `${between(10000000, 99999999, seed)}`),
    unseen: { title: '采购发票', stem: 'Invoice' },
  },
  CGSettleOut: {
    partner: 'supplier',
    followers: { EPaymentMoney: 'CGPayingApply' },
    rest: { ENoPaymentMoney: 'EPaymentMoney' },
    // Settlements have no `from`, so the contract's name and code are made up here. `ProjectName`
    // and `BillDate` must be on the header by then.
    past({ header, seed }) {
      // Built from the project's name, so it has to be made again if that changes.
      header.ContractName = header.ProjectName + '施工合同'
      // Uses the same kind of contract as the name above, the settlement's own date, and a number
      // drawn between 1 and 60.
      header.ContractCode = numbered('施工合同', header.BillDate, between(1, 60, seed, 'contract'))
    },
    unseen: { title: '合同结算', stem: 'SettleOut' },
  },
  CGPayables: {
    partner: 'supplier',
    count: { amount: 'PayablesMoney' },
    past: due,
    followers: { EPaymentMoney: 'CGPayingApply' },
    rest: { NoPaymentMoney: 'EPaymentMoney' },
    unseen: { title: '日常应付', stem: 'Payables', key: 'PayablesID' },
  },
  CGReturnNotify: { partner: 'supplier', from: unwanted, unseen: { title: '退货通知', stem: 'ReturnNotify' } },
  CGMentNotify: { partner: 'supplier', from: unwanted, unseen: { title: '补货通知', stem: 'MentNotify' } },
}

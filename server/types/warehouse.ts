// The warehouse: what comes in, what goes out, and what moves between warehouses.
import type { Types } from './record'

const into = { in: 'WareHouseCode' }
const outOf = { out: 'WareHouseCode' }

export const warehouse: Types = {
  KFStockIn: {
    partner: 'supplier',
    from: {
      Order: { type: 'CGBuyOrder', as: 'PurchaseOrder' },
      Rewinding: { type: 'CGRewinding' },
      Invoice: { type: 'CGInvoice', as: 'BlueInvoice' },
    },
    drafts: 'PU',
    stock: into,
  },

  KFStockExit: {
    partner: 'supplier',
    from: {
      Order: { type: 'CGBuyOrder', as: 'PurchaseOrder', back: true },
      ReturnNotify: { type: 'CGReturnNotify' },
      MentNotify: { type: 'CGMentNotify' },
      StockIn: { type: 'KFStockIn', as: 'AddInOut', back: true },
    },
    drafts: 'PU',
    stock: outOf,
  },

  KFSellOut: {
    partner: 'customer',
    from: { Order: { type: 'XSSellOrder', as: 'SellOrder' }, Delivery: { type: 'XSDelivery' } },
    drafts: 'PD',
    stock: outOf,
  },

  KFSellExit: {
    partner: 'customer',
    from: { Order: { type: 'XSSellOrder', as: 'SellOrder', back: true }, Reject: { type: 'XSReject' } },
    drafts: 'PD',
    stock: into,
  },

  KFDeliveryIn: { from: { Ingoing: { type: 'SCDeliveryOut' } }, drafts: 'PU', stock: into },

  KFPickingBack: { from: { Ingoing: { type: 'SCReturn' } }, drafts: 'PU', stock: into },

  KFPickingApply: {},

  KFPickingOut: {
    from: {
      PickingApply: { type: 'KFPickingApply' },
      StockIn: { type: 'KFStockIn', as: 'AddInOut' },
      PickApprise: { type: 'SCPickApprise' },
    },
    drafts: 'PU',
    stock: outOf,
  },

  KFApplyMove: { followers: { EMoveQuantity: 'KFMoveOut', EMoveInQuantity: 'KFMoveIn' } },

  KFMoveOut: { from: { ApplyMove: { type: 'KFApplyMove' } }, drafts: 'PU', stock: outOf },

  KFMoveIn: { from: { MoveOut: { type: 'KFMoveOut', as: 'AddInOut' } }, drafts: 'PU', stock: { in: 'AimWareHouseCode' } },
}

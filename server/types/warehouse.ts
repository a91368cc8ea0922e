// The warehouse: what comes in, what goes out, and what moves between warehouses.
import { Refusal } from '../wire'
import { warehouses } from '../world/goods'
import type { Phase, Types, Writing } from './record'

const into = { in: 'WareHouseCode' }
const outOf = { out: 'WareHouseCode' }
/** What comes after they are submitted is said by invoices and payments, which others keep. */
const accounted: Phase[] = ['draft', 'open', 'open', 'open']

/** Whoever wrote what it was made from deals with the other side on a voucher, too: who sold, bought, or brings workshops' goods. */
function continued({ header }: Writing) {
  const { PersonCode, PersonName } = header
  Object.assign(header, { CountermanCode: PersonCode, CountermanName: PersonName })
}

/** Nothing is moved to where it lies. */
function elsewhere({ header }: Writing) {
  if (header.AimWareHouseCode !== header.WareHouseCode) return
  const { WareHouseCode, WareHouseName } = warehouses.find(({ WareHouseCode }) => WareHouseCode !== header.WareHouseCode)!
  Object.assign(header, { AimWareHouseCode: WareHouseCode, AimWareHouseName: WareHouseName })
}

function apart({ header }: Writing) {
  if (header.AimWareHouseCode === header.WareHouseCode) throw new Refusal('调出仓库与调入仓库不能相同')
}

/** Goods that arrive are put on places of the warehouse that they arrive at. */
function put({ header }: Writing) {
  const aim = warehouses.find(({ WareHouseCode }) => WareHouseCode === header.AimWareHouseCode)
  header.IsExistLocation = aim?.IsExistLocation
}

export const warehouse: Types = {
  KFStockIn: {
    partner: 'supplier',
    from: {
      Order: { type: 'CGBuyOrder', as: 'PurchaseOrder' },
      Rewinding: { type: 'CGRewinding', after: 'CGInspect' },
      Invoice: { type: 'CGInvoice', as: 'BlueInvoice' },
    },
    drafts: 'PU',
    draft: continued,
    followers: { EPickingOutQuantity: 'KFPickingOut', EPayingPaymentMoney: 'CGPayingApply' },
    past({ tables }, phase) {
      for (const line of tables.SubTable) line.SEInvoiceMoney = phase === 'done' ? line.PurchaseMoney : 0
    },
    phases: accounted,
    stock: into,
  },

  KFStockExit: {
    partner: 'supplier',
    from: {
      Order: { type: 'CGBuyOrder', as: 'PurchaseOrder', back: true, after: 'KFStockIn' },
      ReturnNotify: { type: 'CGReturnNotify' },
      MentNotify: { type: 'CGMentNotify' },
      StockIn: { type: 'KFStockIn', as: 'AddInOut', back: true },
    },
    drafts: 'PU',
    draft(draft) {
      // A receipt knows who bought what it brought.
      if (!draft.tables.SubTable[0].AddInOutCode) continued(draft)
    },
    phases: accounted,
    stock: outOf,
  },

  KFSellOut: {
    partner: 'customer',
    from: { Order: { type: 'XSSellOrder', as: 'SellOrder' }, Delivery: { type: 'XSDelivery' } },
    drafts: 'PD',
    draft: continued,
    phases: accounted,
    stock: outOf,
  },

  KFSellExit: {
    partner: 'customer',
    from: { Order: { type: 'XSSellOrder', as: 'SellOrder', back: true, after: 'KFSellOut' }, Reject: { type: 'XSReject' } },
    drafts: 'PD',
    draft: continued,
    stock: into,
  },

  KFDeliveryIn: {
    makes: true,
    from: { Ingoing: { type: 'SCDeliveryOut' } },
    drafts: 'PU',
    draft: continued,
    stock: into,
  },

  KFPickingBack: { from: { Ingoing: { type: 'SCReturn' } }, drafts: 'PU', draft: continued, stock: into },

  KFPickingApply: { writers: '生产车间', asks: 'WareHouseCode', followers: { EPickQuantity: 'KFPickingOut' } },

  KFPickingOut: {
    from: {
      PickingApply: { type: 'KFPickingApply' },
      StockIn: { type: 'KFStockIn', as: 'AddInOut' },
      PickApprise: { type: 'SCPickApprise' },
    },
    drafts: 'PU',
    draft({ header }, { WareHouseCode, WareHouseName, ApplyPersonCode, ApplyPersonName }) {
      // Workshops name a warehouse for each material.
      if (!header.WareHouseCode) Object.assign(header, { WareHouseCode, WareHouseName })
      // Who asked for the materials collects them, not who bought them.
      header.CountermanCode = ApplyPersonCode ?? header.PersonCode
      header.CountermanName = ApplyPersonName ?? header.PersonName
    },
    stock: outOf,
  },

  KFApplyMove: {
    writers: '生产车间',
    asks: 'WareHouseCode',
    taken: true,
    followers: { EMoveQuantity: 'KFMoveOut', EMoveInQuantity: 'KFMoveIn' },
    received: apart,
    past: elsewhere,
  },

  KFMoveOut: {
    from: { ApplyMove: { type: 'KFApplyMove' } },
    drafts: 'PU',
    received: apart,
    past: elsewhere,
    followers: { EMoveInQuantity: 'KFMoveIn' },
    stock: outOf,
  },

  KFMoveIn: {
    from: { MoveOut: { type: 'KFMoveOut', as: 'AddInOut' } },
    drafts: 'PU',
    draft({ tables }) {
      // Where the goods lay they lie no longer.
      for (const line of tables.SubTable) Object.assign(line, { LocationCode: '', LocationName: '' })
    },
    received(sent) {
      apart(sent)
      put(sent)
    },
    past: put,
    stock: { in: 'AimWareHouseCode' },
  },
}

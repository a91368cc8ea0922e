// The warehouse: what comes in, what goes out, and what moves between warehouses.
import { Refusal } from '../wire'
import { warehouses } from '../world/goods'
import type { Phase, Types, Writing } from './record'

const into = { in: 'WareHouseCode' }
const outOf = { out: 'WareHouseCode' }
/** What comes after they are submitted is said by invoices and payments, which others keep. */
const accounted: Phase[] = ['draft', 'open', 'open', 'open']

/** Names the document that a voucher was made from, by the members in which its lines do. */
const refer =
  (...codes: string[]) =>
  ({ header, tables }: Writing) => {
    const [line = {}] = tables.SubTable
    header.ReferBillCode = codes.map(code => line[code]).find(Boolean) ?? ''
  }

/** Whoever wrote that document deals with the other side on the voucher, too: who sold, who bought, who brings workshops' goods. */
const continued =
  (...codes: string[]) =>
  (draft: Writing) => {
    refer(...codes)(draft)
    const { PersonCode, PersonName } = draft.header
    Object.assign(draft.header, { CountermanCode: PersonCode, CountermanName: PersonName })
  }
const brought = continued('IngoingCode')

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
    draft: continued('RewindingCode', 'BlueInvoiceCode', 'PurchaseOrderCode'),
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
      const name = draft.tables.SubTable[0].AddInOutCode ? refer : continued
      name('AddInOutCode', 'ReturnNotifyCode', 'MentNotifyCode', 'PurchaseOrderCode')(draft)
    },
    phases: accounted,
    stock: outOf,
  },

  KFSellOut: {
    partner: 'customer',
    from: { Order: { type: 'XSSellOrder', as: 'SellOrder' }, Delivery: { type: 'XSDelivery' } },
    drafts: 'PD',
    draft: continued('DeliveryCode', 'SellOrderCode'),
    phases: accounted,
    stock: outOf,
  },

  KFSellExit: {
    partner: 'customer',
    from: { Order: { type: 'XSSellOrder', as: 'SellOrder', back: true, after: 'KFSellOut' }, Reject: { type: 'XSReject' } },
    drafts: 'PD',
    draft: continued('RejectCode', 'SellOrderCode'),
    stock: into,
  },

  KFDeliveryIn: {
    makes: true,
    from: { Ingoing: { type: 'SCDeliveryOut' } },
    drafts: 'PU',
    draft: brought,
    stock: into,
  },

  KFPickingBack: { from: { Ingoing: { type: 'SCReturn' } }, drafts: 'PU', draft: brought, stock: into },

  KFPickingApply: { writers: '生产车间', asks: 'WareHouseCode', followers: { EPickQuantity: 'KFPickingOut' } },

  KFPickingOut: {
    from: {
      PickingApply: { type: 'KFPickingApply' },
      StockIn: { type: 'KFStockIn', as: 'AddInOut' },
      PickApprise: { type: 'SCPickApprise' },
    },
    drafts: 'PU',
    draft(draft, { WareHouseCode, WareHouseName, ApplyPersonCode, ApplyPersonName }) {
      refer('PickingApplyCode', 'AddInOutCode', 'PickAppriseCode')(draft)
      const { header } = draft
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
    draft: refer('ApplyMoveCode'),
    received: apart,
    past: elsewhere,
    followers: { EMoveInQuantity: 'KFMoveIn' },
    stock: outOf,
  },

  KFMoveIn: {
    from: { MoveOut: { type: 'KFMoveOut', as: 'AddInOut' } },
    drafts: 'PU',
    draft(draft) {
      refer('AddInOutCode')(draft)
      // Where the goods lay they lie no longer.
      for (const line of draft.tables.SubTable) Object.assign(line, { LocationCode: '', LocationName: '' })
    },
    received(sent) {
      apart(sent)
      put(sent)
    },
    past: put,
    stock: { in: 'AimWareHouseCode' },
  },
}

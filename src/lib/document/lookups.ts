// The server's short lists of values, by the name of what loads them. `getX` asks /admin/getX_Help for rows of XCode and XName.
import type { Row } from './definition'

interface Lookup {
  path?: string
  /** Stem of the row members. */
  stem?: string
  /** A member of the document that the list depends on: it is loaded once the document is there, and anew when it changes. */
  needs?: string
  /** Without that there is nothing to choose, and nobody is asked. */
  strictly?: true
  /** Members of the line that it is asked with, anew at every tap. */
  ofLine?: string[]
  /** Always the same; nobody is asked. */
  rows?: Row[]
  /** What the wheel shows, if not the name. */
  text?: (row: Row, rows: Row[]) => string
  /** Said when there is nothing to choose. */
  none?: string
}

const operations = { stem: 'OperationType' }

const table = {
  getTradingAccount: {},
  getOperationType_PickingOut: operations,
  getOperationType_PickingBack: operations,
  getOperationType_DeliveryIn: operations,
  getOperationType_MoveOut: operations,
  getOperationType_MoveIn: operations,
  getPurchaseType: {},
  getWareHouse: { path: '/admin/getAppriseWareHouse_Help' },
  /** Where a line's goods lie. */
  getWareHouses: {
    path: '/admin/getAppriseWareHouses_Help',
    stem: 'WareHouse',
    ofLine: ['MatInCode', 'UnitCode'],
    // Where one has them in several places or batches, these are told, too.
    text({ WareHouseName, LocationName, ProductNumber }, rows) {
      const several = rows.filter(row => row.WareHouseName === WareHouseName).length > 1
      return [WareHouseName, ...(several ? [LocationName, ProductNumber] : [])].filter(Boolean).join(' ')
    },
  },
  getBillingType: {},
  getKnownBillingType: {
    stem: 'BillingType',
    rows: Object.entries({ '01': '专用发票', '02': '普通发票', '03': '无需发票' }).map(([BillingTypeCode, BillingTypeName]) => ({
      BillingTypeCode,
      BillingTypeName,
    })),
  },
  getExpenseSort: {},
  getInspectMethod: {},
  getInspectResult: {},
  getPaymentTerm: {},
  getSettle: {},
  getVoteSystemType: {},
  getTransferWay: {},
  getSellType: {},
  getPickingType: { path: '/admin/getKFPickingType_Help' },
  getExecutionType: {},
  getProductLine: {},
  getWorkCenter: {},
  getProductTeam: {},
  getPartyEntry: { needs: 'ProductLineCode' },
  getTaskType: {},
  getShopStore: { needs: 'ProductLineCode' },
  getPRCType: {},
  getRequirementType: {},
  getBOM: {
    needs: 'MatInCode',
    strictly: true,
    text: row => `BOM编号${row.BOMCode};工艺编号${row.RoutingCode}`,
    none: '暂无数据!',
  },
} satisfies Record<string, Lookup>

export const lookups: Record<string, Lookup> = table
/** `SellType` for `getSellType`. */
export type LookupStem = keyof typeof table extends infer Name ? (Name extends `get${infer Stem}` ? Stem : never) : never

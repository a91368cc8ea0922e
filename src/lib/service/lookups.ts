// The server's short lists of values, by the name of what loads them. `getX` asks /admin/getX_Help for rows of XCode and XName.
import type { Row } from '../document/definition'
import { ask } from './request'

interface Lookup {
  path?: string
  /** Stem of the row members. */
  stem?: string
  /** A member of the document that the list depends on: it is loaded once the document is there, and anew when it changes. */
  needs?: string
  /** What the wheel shows, if not the name. */
  text?: (row: Row) => string
  /** Written in place of code and name. */
  fills?: string[]
  /** Said when there is nothing to choose. */
  none?: string
}

const warehouses = { path: '/admin/getAppriseWareHouse_Help', stem: 'WareHouse' }
const operations = { stem: 'OperationType' }

export const lookups: Record<string, Lookup> = {
  getTradingAccount: {},
  getOperationType_PickingOut: operations,
  getOperationType_PickingBack: operations,
  getOperationType_DeliveryIn: operations,
  getOperationType_MoveOut: operations,
  getOperationType_MoveIn: operations,
  getPurchaseType: {},
  getWareHouse: warehouses,
  getWareHouseS: warehouses,
  getBillingType: {},
  getBillingTypeS: { path: '/admin/getBillingType_Help', stem: 'BillingType' },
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
    text: row => `BOM编号${row.BOMCode};工艺编号${row.RoutingCode}`,
    fills: ['BOMCode', 'BOMMainID', 'BOMDescribe', 'RoutingDescribe', 'RoutingCode', 'RoutingID'],
    none: '暂无数据!',
  },
}

/** A loaded list, ready for a wheel. */
export interface Choices extends Pick<Lookup, 'fills' | 'none'> {
  /** Missing when the server gave none. */
  rows?: Row[]
  text: (row: Row) => string
  code: string
  name: string
}

export async function loadLookup(from: string, document: Row, background: boolean): Promise<Choices> {
  const { path = `/admin/${from}_Help`, stem = from.slice(3), needs, text, fills, none } = lookups[from]!
  const answer = await ask(path, needs ? { [needs]: document[needs] ?? '' } : {}, { background })
  const name = stem + 'Name'
  // An answer that got lost says nothing of what there is.
  const known = { rows: answer?.rows, none: answer && none }
  return { ...known, text: text ?? (row => String(row[name] ?? '')), code: stem + 'Code', name, fills }
}

export const neededBy = (from: string) => lookups[from]!.needs

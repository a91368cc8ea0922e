// Stock on hand, for those who buy: as the warehouse sees it, but added up here.
import { query } from '../lib/document/definition'
import { KFInventory } from '../WareHouse/KFInventory'

export const CGInventory = query({ ...KFInventory, sums: { '数量合计：': 'NowQuantity' } })

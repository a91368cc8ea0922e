// Stock on hand, by goods, batch and warehouse.
import { coded, pick, query, wheel } from '../lib/document/definition'

/**
 * A query has no `doc`, tabs or form. The sum names a member of its own, `numberTotal`, and not
 * `NowQuantity`, which the card shows for a single row.
 */
export const KFInventory = query({
  title: '货品库存记录',
  filter: { 仓库: wheel('WareHouse'), 货品分类: pick('MaterialSort'), 货品编号: pick('Material') },
  unfiltered: ' ',
  heading: { 货品名称: 'MaterialName' },
  card: [
    { 货品编号: 'MaterialCode' },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 数量: 'NowQuantity' },
    { 批号: 'ProductNumber' },
    { 仓库: coded('WareHouse') },
    { 产品分类: coded('MaterialSort') },
  ],
  sums: { '数量合计：': { told: 'numberTotal' } },
})

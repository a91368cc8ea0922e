// Prices, demand and stock of each product.
import { coded, pick, query } from '../lib/document/definition'

/**
 * Describes the product status query as one declaration: it is filtered by material or material
 * sort, and its cards set demand beside stock, quantities in purchase and production, and prices.
 * Unlike the two balance queries, it also passes stock, without settings of its own.
 */
export const XSMaterialStatus = query({
  title: '产品价格及状况',
  filter: { 货品分类: pick('MaterialSort'), 货品编码: pick('Material') },
  heading: { 货品名称: 'MaterialName' },
  card: [
    { 货品编号: 'MaterialCode' },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 需求总量: 'RequirementQuantity' },
    { 仓库库存: 'InventoryQuantity', 车间库存: 'ShopStoreQuantity' },
    { 在采购量: 'InPurchaseQuantity', 在生产量: 'InProduceQuantity' },
    { MRP缺口: 'DiffBalanceQuantity', 自由库存: 'FreedomInventoryQuantity' },
    { 可用在购: 'AvailablePurchaseQuantity', 可用在产: 'AvailableProduceQuantity' },
    { 存在缺口: 'IsExistsDiversity', 市场单价: 'StandardPrice' },
    { 最低售价: 'LimitPrice' },
    { 产品分类: coded('MaterialSort') },
  ],
  stock: {},
})

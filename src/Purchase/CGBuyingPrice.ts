// What goods may cost, and what they have cost.
import { coded, details, pick, query } from '../lib/document/definition'
import type { Doc } from '../lib/document/definition'

/**
 * Ties a price query and its details page to one doc, so that both go by the same key, MatInCode.
 * The query shows what a good was last quoted, ordered and concluded at; the details add its past
 * orders under 历史订货, a card for each. Neither is a form, and the details come with no actions.
 */
const doc: Doc = { name: 'CGBuyingPrice', title: '采购价格', stem: 'Material', key: 'MatInCode' }

export const CGBuyingPrice = query({
  doc,
  title: '采购价格记录',
  filter: { 货品分类: pick('MaterialSort'), 货品编号: pick('Material') },
  unfiltered: ' ',
  details: true,
  heading: { 货品名称: 'MaterialName' },
  card: [
    { 货品编号: 'MaterialCode' },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter' },
    { 限定采购价格: 'HighPurchasePrice' },
    { 最近询报单价: 'RecentQuotePrice', 最近报价日期: 'RecentQuoteDate' },
    { 最近订购单价: 'RecentOrderPrice', 最近订购日期: 'RecentOrderDate' },
    { 最近成交单价: 'RecentClinchPrice', 最近成交日期: 'RecentClinchDate' },
    { 产品分类: coded('MaterialSort') },
  ],
})

export const CGBuyingPriceDetails = details({
  doc,
  header: [
    { 货品名称: coded('Material') },
    { 分类编号: 'MaterialSortCode', 分类名称: 'MaterialSortName' },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter' },
  ],
  sections: {
    历史订货: {
      // An order without a code is headed 订单编号- with nothing after it, rather than with the word
      // undefined or null.
      heading: ({ OrderCode }) => `订单编号-${OrderCode ?? ''}`,
      card: [{ 订单日期: 'BillDate' }, { 供应商: 'BaccName' }, { 数量: 'Quantity', 单价: 'InTaxPrice' }],
    },
  },
  actions: {},
  unsigned: true,
})

// Figures to look at: a row for each of the goods, lots, partners or documents that a query is about.
import type { Row } from '../../src/lib/document/definition'
import { pathOf } from '../../src/lib/document/keys'
import type { Archive } from '../documents/archive'
import type { Kind, Screens } from '../documents/kinds'
import { membersOf } from '../documents/members'
import type { Outcomes } from '../documents/outcomes'
import { isBinding, tabOf } from '../documents/progress'
import { invent } from '../documents/records'
import type { Stock } from '../documents/stock'
import type { Name } from '../types/names'
import { key, page, Refusal, same, texts } from '../wire'
import type { Params, Service } from '../wire'
import { round } from '../world/chance'
import { day } from '../world/days'
import { goods, goodsOf, recentPrices, usualQuantity } from '../world/goods'
import type { Goods } from '../world/goods'
import { customers, suppliers } from '../world/partners'
import { staffOf } from '../world/people'
import type { Person } from '../world/people'
import { nameCodes } from '../world/references'
import { filtered } from './filter'

/** Queries that aren't about goods. */
const about: Record<string, 'customers' | 'suppliers' | 'lots' | { type: Name; tab?: number }> = {
  XSCustomerBalance: 'customers',
  CGSupplierBalance: 'suppliers',
  CGInventory: 'lots',
  KFInventory: 'lots',
  SCPRCOrderRelease: { type: 'SCPRCOrder', tab: 2 },
  BXLoanPayment: { type: 'BXLoanHandle' },
  BXRepayPayment: { type: 'BXRepayHandle' },
  BXReimbursePayment: { type: 'BXReimburseHandle' },
}

const partners = (list: typeof customers, module: string): Row[] =>
  list.map((partner, index) => {
    const staff = staffOf(module)
    const { PersonCode, PersonName, ...dept } = staff[index % staff.length]
    return { ...partner, ...dept, PersonCode, PersonName, CountermanCode: PersonCode, CountermanName: PersonName }
  })

export function queryServices(
  screens: Screens,
  kinds: Map<string, Kind>,
  archive: Archive,
  outcomes: Outcomes,
  stock: Stock,
): Record<string, Service<Person>> {
  /** The orders by which some goods were bought, the latest first. */
  const bought = (code: string): Row[] =>
    archive
      .of(kinds.get('CGBuyOrder')!)
      .reverse()
      .filter(({ tab }) => tab > 1)
      .flatMap(document =>
        document.tables.SubTable.filter(({ MatInCode }) => same(MatInCode, code)).map(line => ({
          ...outcomes.header(document),
          ...line,
        })),
      )

  /** Most of what was owed is paid by now; part of the rest has no invoice yet, and nothing is paid in advance. */
  function balance(owed: number, paid: string, invoiced: string, ...none: string[]): Row {
    const money = round(owed * 0.6)
    const EndMoney = round(owed - money)
    const EstimateMoney = round(EndMoney * 0.2)
    return {
      ...Object.fromEntries(['EffaceMoney', 'HedgingMoney', ...none].map(member => [member, 0])),
      [paid]: money,
      EndMoney,
      EstimateMoney,
      [invoiced]: round(EndMoney - EstimateMoney),
    }
  }

  /** Figures that add up. */
  const figures: Record<string, (row: Row) => Row> = {
    XSCustomerBalance: ({ StartMoney, ReceivableMoney }) =>
      balance(StartMoney + ReceivableMoney, 'InceptMoney', 'DyeingReceivableMoney', 'DyeingReceiptMoney', 'DyeingBadDebtMoney'),
    CGSupplierBalance: ({ StartMoney, PayablesMoney }) =>
      balance(StartMoney + PayablesMoney, 'PaymentMoney', 'DyeingPayablesMoney', 'DyeingPaymentMoney', 'DyeingOverdueMoney'),
    CGBuyingPrice({ MatInCode, StandardPrice }) {
      const [last, before = last] = bought(MatInCode)
      const recent = (stem: string, order?: Row) => ({
        [`Recent${stem}Price`]: order?.InTaxPrice ?? '',
        [`Recent${stem}Date`]: order?.BillDate ?? '',
      })
      const HighPurchasePrice = round(StandardPrice * 0.8)
      return { HighPurchasePrice, ...recent('Quote', last), ...recent('Order', last), ...recent('Clinch', before) }
    },
    XSMaterialStatus(row) {
      const InventoryQuantity = stock.of(row.MatInCode)
      const RequirementQuantity = usualQuantity(row as Goods, 'need') * 2
      const free = InventoryQuantity - RequirementQuantity
      return {
        InventoryQuantity,
        RequirementQuantity,
        DiffBalanceQuantity: Math.max(0, -free),
        FreedomInventoryQuantity: Math.max(0, free),
        IsExistsDiversity: free < 0 ? '是' : '否',
        LimitPrice: round(row.StandardPrice * 0.88),
      }
    },
  }

  /** By goods, warehouse and batch: on which shelves they lie is nothing that these queries show. */
  function onHand(): Row[] {
    const rows = new Map<string, Row>()
    for (const lot of stock.find({})) {
      const id = [lot.MatInCode, lot.WareHouseCode, lot.ProductNumber].join()
      const row = rows.get(id)
      if (row) row.NowQuantity = round(row.NowQuantity + lot.NowQuantity, 4)
      else rows.set(id, nameCodes({ ...goodsOf(lot.MatInCode), ...lot }))
    }
    return [...rows.values()]
  }

  function rowsOf(name: string): Row[] {
    const subject = about[name]
    if (subject === 'customers') return partners(customers, 'XS')
    if (subject === 'suppliers') return partners(suppliers, 'CG')
    if (subject === 'lots') return onHand()
    if (!subject) return goods.map(item => ({ ...item }))
    const kind = kinds.get(subject.type)
    const documents = kind ? archive.of(kind).reverse() : []
    return documents
      .filter(document => (subject.tab ? tabOf(document) === subject.tab : isBinding(document)))
      .map(outcomes.header)
  }

  /** What a salesman asks about the lines of a quotation. */
  function pricesBefore(params: Params) {
    const [list, bacc] = texts(params, ['MatInCode', 'BaccCode', 'PersonCode'])
    let asked: Row[]
    try {
      asked = JSON.parse(list).data
    } catch {
      throw new Refusal('参数不是 JSON：MatInCode')
    }
    const found = goods.filter(({ MatInCode }) => asked.some(line => same(line.MaterialPropertyCode, MatInCode)))
    const rows = found.map(item => ({
      MatInCode: item.MatInCode,
      AvailableStock: stock.of(item.MatInCode),
      ...recentPrices(item, bacc),
    }))
    return { data: { AvailableSellPriceTable: rows } }
  }

  /** Where goods lie, for every list, query and document that shows it. */
  function inventory(params: Params) {
    const item = goodsOf(key(params, 'MatInCode'))
    if (!item) throw new Refusal('货品不存在')
    return { data: { InventorylTable: stock.byWarehouse(item) } }
  }

  const services: Record<string, Service<Person>> = { '/XSQuote/RecentQuery': pricesBefore }
  for (const [name, screen] of Object.entries(screens)) {
    const { doc } = screen
    if ('stock' in screen && screen.stock) services[`/${doc?.name ?? name}/InventoryQuery`] = inventory
    if (screen.screen !== 'query') continue
    const members = membersOf(screen).MainTable
    const made = () =>
      rowsOf(name).map((subject, index): Row => {
        const row = invent({ BillDate: day(), ...subject }, members, day(), name, index)
        return { ...row, ...figures[name]?.(row) }
      })
    services[screen.path ?? (doc ? pathOf(doc, 'getList') : `/${name}/getList`)] = params => {
      const found = filtered(made(), screen.filter, params)
      return { ...page(found, params), numberTotal: round(found.reduce((sum, row) => sum + (row.NowQuantity ?? 0), 0)) }
    }

    // Some goods, and the orders by which they were bought.
    const details = screens[name + 'Details']
    if (!doc || doc.name !== name || details?.screen !== 'details') continue
    const { MainTable } = membersOf(details)
    services[pathOf(doc, 'getOne')] = params => {
      const id = key(params, doc.loadedBy ?? 'id')
      const row = made().find(row => same(row[doc.key ?? doc.stem + 'MainID'], id))
      if (!row) throw new Refusal('记录不存在')
      return { data: { MainTable: [invent(row, MainTable, day(), id)], SubTable: bought(id) } }
    }
  }
  return services
}

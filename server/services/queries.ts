// Figures to look at: a row for each of the goods, lots, partners or documents that a query is about.
import type { Row } from '../../src/lib/document/definition'
import { minus, plus, sum } from '../../src/lib/document/figures'
import { listPathOf, pathOf } from '../../src/lib/document/keys'
import type { Archive, Document } from '../documents/archive'
import { lacking } from '../documents/demand'
import type { Demand } from '../documents/demand'
import type { Kind, Screens } from '../documents/kinds'
import { membersOf } from '../documents/members'
import { wholeOf } from '../documents/outcomes'
import { tableOf } from '../documents/payload'
import { isBinding, phaseOf, tabOf } from '../documents/progress'
import { invent } from '../documents/records'
import type { Stock } from '../documents/stock'
import type { Name } from '../types/names'
import { key, page, Refusal, same, texts } from '../wire'
import type { Params, Services } from '../wire'
import { round } from '../world/chance'
import { day } from '../world/days'
import { goods, goodsOf, recentPrices } from '../world/goods'
import { customers, suppliers } from '../world/partners'
import { staffOf } from '../world/people'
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

/**
 * Partners are dealt out to the staff of a module in turn: with three people, the partner at index
 * 4 goes to the one at index 1. The order of both lists therefore decides who looks after whom.
 */
const partners = (list: typeof customers, module: string): Row[] =>
  list.map((partner, index) => {
    const staff = staffOf(module)
    const { PersonCode, PersonName, ...dept } = staff[index % staff.length]
    // The same person stands under two pairs of names, so a screen can show or filter by either.
    return { ...partner, ...dept, PersonCode, PersonName, CountermanCode: PersonCode, CountermanName: PersonName }
  })

/**
 * Handlers are set up once, but rows and figures are worked out at each request, so they follow
 * what happens to documents and stock in between.
 */
export function queryServices(
  screens: Screens,
  kinds: Map<string, Kind>,
  archive: Archive,
  stock: Stock,
  demand: Demand,
): Services {
  /** The orders by which some goods were bought, the latest first. */
  const bought = (code: string): Row[] =>
    archive
      .of(kinds.get('CGBuyOrder')!)
      .reverse()
      .filter(({ tab }) => tab > 1)
      .flatMap(document =>
        document.tables.SubTable.filter(({ MatInCode }) => same(MatInCode, code)).map(line => ({
          ...wholeOf(document),
          ...line,
        })),
      )

  /** What such documents of one partner come to, or another figure of theirs. */
  const traded = (names: Name[], code: string, counts: (document: Document) => boolean = () => true, member = ''): number =>
    names
      .flatMap(name => archive.of(kinds.get(name)!))
      .filter(document => same(document.header.BaccCode, code) && isBinding(document) && counts(document))
      .reduce((money, { kind, header, tables }) => plus(money, sum(tables.SubTable ?? [header], member || kind.count.amount)), 0)

  /** What is owed for goods after what came back and what was paid; who paid more has paid in advance. */
  function balance({ BaccCode, StartMoney }: Row, delivered: Name[], returned: Name, paid: number) {
    // The same condition applies to deliveries and returns, so a return is set off only if it
    // meets the condition itself.
    const owing = (names: Name[], counts?: (document: Document) => boolean) =>
      minus(traded(names, BaccCode, counts), traded([returned], BaccCode, counts))
    const owed = owing(delivered)
    // With 1000 at the start, 500 owed and 200 paid, 1300 remains. Below zero it is an advance.
    const EndMoney = minus(plus(StartMoney, owed), paid)
    // What doesn't stand under the last tab has no invoice yet.
    const recent = owing(delivered.slice(0, 1), ({ kind, tab }) => tab < kind.tabs.length)
    // The part without invoice can't exceed what is left to pay. Of 1300 with 300 recent, 300 is
    // estimated and 1000 invoiced; at -50 both are 0 and the advance is 50.
    const EstimateMoney = Math.max(0, Math.min(EndMoney, recent))
    const invoiced = Math.max(0, minus(EndMoney, EstimateMoney))
    return {
      owed,
      invoiced,
      advance: Math.max(0, -EndMoney),
      shown: { EffaceMoney: 0, HedgingMoney: 0, EndMoney, EstimateMoney },
    }
  }

  /** Figures that add up, each for the rows of one answer. */
  const figures: Record<string, () => (row: Row) => Row> = {
    XSCustomerBalance: () => row => {
      // The opening balance counts as received, so it cancels out in balance: with 1000 at the
      // start, 500 delivered and 200 received on deliveries, InceptMoney is 1200 and 300 remains.
      // The undefined keeps the default condition, which lets every binding document count.
      const InceptMoney = plus(row.StartMoney, traded(['KFSellOut'], row.BaccCode, undefined, 'EEarningInceptMoney'))
      const { owed, invoiced, advance, shown } = balance(row, ['KFSellOut'], 'KFSellExit', InceptMoney)
      const dyeing = { DyeingReceivableMoney: invoiced, DyeingReceiptMoney: advance, DyeingBadDebtMoney: 0 }
      return { ...shown, ReceivableMoney: owed, InceptMoney, ...dyeing }
    },
    CGSupplierBalance: () => row => {
      // An application counts as paid once it is done; until then it leaves the balance as it is.
      const PaymentMoney = traded(['CGPayingApply'], row.BaccCode, document => phaseOf(document) === 'done')
      // KFStockIn must come first: balance looks for deliveries without invoice in the first name
      // only.
      const { owed, invoiced, advance, shown } = balance(
        row,
        ['KFStockIn', 'CGPayables', 'CGSettleOut'],
        'KFStockExit',
        PaymentMoney,
      )
      const dyeing = { DyeingPayablesMoney: invoiced, DyeingPaymentMoney: advance, DyeingOverdueMoney: 0 }
      return { ...shown, PayablesMoney: owed, PaymentMoney, ...dyeing }
    },
    CGBuyingPrice:
      () =>
      ({ MatInCode, StandardPrice }) => {
        // The latest line comes first. With a single one, `before` falls back to it; with none,
        // both are undefined and prices and dates become empty strings.
        const [last, before = last] = bought(MatInCode)
        const recent = (stem: string, order?: Row) => ({
          [`Recent${stem}Price`]: order?.InTaxPrice ?? '',
          [`Recent${stem}Date`]: order?.BillDate ?? '',
        })
        const HighPurchasePrice = round(StandardPrice * 0.8)
        return { HighPurchasePrice, ...recent('Quote', last), ...recent('Order', last), ...recent('Clinch', before) }
      },
    XSMaterialStatus() {
      // Taken once for the whole answer and then asked for each row, which is why these entries
      // are functions that return functions.
      const knownOf = demand.figures()
      return ({ MatInCode, StandardPrice }) => {
        const known = knownOf(goodsOf(MatInCode)!)
        const { InventoryQuantity, SellOrderQuantity, ROCOrderQuantity, PRCOrderQuantity } = known
        const gap = Math.max(0, lacking(known))
        // Orders take what is there before they take what will come.
        const [free, ordered, made] = [0, ROCOrderQuantity, ROCOrderQuantity + PRCOrderQuantity].map(coming =>
          Math.max(0, round(InventoryQuantity + coming - SellOrderQuantity, 4)),
        )
        const inWarehouses = stock.of(MatInCode)
        // The three surpluses build on each other, and each Available figure is what its source
        // adds. With 10 in stock, 8 on order, 12 in production and 25 sold, free and ordered are 0
        // and made is 5, so purchases offer 0 and production 5.
        return {
          InventoryQuantity: inWarehouses,
          ShopStoreQuantity: minus(InventoryQuantity, inWarehouses),
          RequirementQuantity: SellOrderQuantity,
          InPurchaseQuantity: ROCOrderQuantity,
          InProduceQuantity: PRCOrderQuantity,
          DiffBalanceQuantity: gap,
          IsExistsDiversity: gap ? '是' : '否',
          FreedomInventoryQuantity: free,
          AvailablePurchaseQuantity: minus(ordered, free),
          AvailableProduceQuantity: minus(made, ordered),
          LimitPrice: round(StandardPrice * 0.88),
        }
      }
    },
  }

  /** By goods, warehouse and batch: on which shelves they lie is nothing that these queries show. */
  function onHand(): Row[] {
    // Lots that differ only in their shelf share an id and become one row, which keeps the other
    // members of the first lot.
    const rows = new Map<string, Row>()
    for (const lot of stock.find({})) {
      const id = [lot.MatInCode, lot.WareHouseCode, lot.ProductNumber].join()
      const row = rows.get(id)
      // The row is an object of its own, so adding to it leaves the lot in stock unchanged.
      // Rounding to four places keeps sums like 0.1 and 0.2 at 0.3.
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
    // A query without an entry in `about` is about goods. They are copied, so that nothing done to
    // a row reaches the shared table.
    if (!subject) return goods.map(item => ({ ...item }))
    const documents = archive.of(kinds.get(subject.type)!).reverse()
    // A subject with a tab takes the documents standing exactly there; without one, all that are
    // binding.
    return documents.filter(document => (subject.tab ? tabOf(document) === subject.tab : isBinding(document))).map(wholeOf)
  }

  /** What a salesman asks about the lines of a quotation. */
  function pricesBefore(params: Params) {
    const [bacc] = texts(params, ['BaccCode', 'PersonCode'])
    const asked = tableOf(params, 'MatInCode')
    // The lines name their goods in MaterialPropertyCode. As the goods table is what gets
    // filtered, the answer follows its order, with one row for goods asked about twice.
    const found = goods.filter(({ MatInCode }) => asked.some(line => same(line.MaterialPropertyCode, MatInCode)))
    const known = demand.figures()
    const rows = found.map(item => ({
      MatInCode: item.MatInCode,
      AvailableStock: stock.of(item.MatInCode),
      InPurchaseQuantity: known(item).ROCOrderQuantity,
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

  const services: Services = { '/XSQuote/RecentQuery': pricesBefore }
  for (const [name, screen] of Object.entries(screens)) {
    const { doc } = screen
    // Comes before the check for queries, because lists and documents can show stock as well.
    if ('stock' in screen && screen.stock) services[`/${doc?.name ?? name}/InventoryQuery`] = inventory
    if (screen.screen !== 'query') continue
    const members = membersOf(screen).MainTable
    function made(): Row[] {
      const figuresOf = figures[name]?.()
      return rowsOf(name).map((subject, index) => {
        // Runs before any filter, so a row keeps its index, and with it what is passed to invent,
        // whatever the user searches for.
        const row = invent(subject, members, day(), name, index)
        // Figures are worked out from the completed row, as they need members such as StartMoney,
        // and then replace what stood under their names.
        return { ...row, ...figuresOf?.(row) }
      })
    }
    services[listPathOf(name, screen)] = params => {
      const found = filtered(made(), screen, params)
      // The total covers all rows found, not just those of the page.
      return { ...page(found, params), numberTotal: round(sum(found, 'NowQuantity')) }
    }

    // Some goods, and the orders by which they were bought.
    const details = screens[name + 'Details']
    // Details are served where the query's document bears the query's own name and a details
    // screen exists for it.
    if (!doc || doc.name !== name || details?.screen !== 'details') continue
    const { MainTable } = membersOf(details)
    services[pathOf(doc, 'getOne')] = params => {
      const id = key(params, doc.loadedBy ?? 'id')
      // Searches the same rows as the list, unfiltered, so both show the same figures.
      const row = made().find(row => same(row[doc.key ?? doc.stem + 'MainID'], id))
      if (!row) throw new Refusal('记录不存在')
      // The id serves twice, as the key of the row and as the goods code for the orders, so it has
      // to be a MatInCode for any to be found.
      return { data: { MainTable: [invent(row, MainTable, day(), id)], SubTable: bought(id) } }
    }
  }
  return services
}

// Figures to look at: a row for each of the goods, stocks or partners, with whatever the screen reads of it.
import type { Row } from '../src/lib/document/definition'
import { headerOf, phaseOf } from './archive'
import type { Archive } from './archive'
import { round } from './chance'
import { day } from './days'
import { stockQuery } from './documents'
import { filtered } from './filter'
import { goods, inStock, outlook, stockOf, usualQuantity } from './goods'
import type { Goods } from './goods'
import { membersOf, path } from './kinds'
import type { Kind, Screens } from './kinds'
import { customers, suppliers } from './partners'
import { staffOf } from './people'
import type { Person } from './people'
import { invent } from './records'
import { key, page, Refusal, same, texts } from './wire'
import type { Params, Service } from './wire'

/** What the rows of a query are about. */
function subjects(screen: string, members: Set<string>): Row[] {
  // An item becomes one row, or one row per stock when the screen also reads a warehouse: an item
  // that stockOf gives two stocks yields two rows. The stock is spread last, so its members win
  // over the item's.
  if (members.has('MaterialName')) {
    return members.has('WareHouseName')
      ? goods.flatMap(item => stockOf(item).map(stock => ({ ...item, ...stock })))
      : goods.map(item => ({ ...item }))
  }
  const staff = staffOf(screen)
  const partners = screen.startsWith('CG') ? suppliers : customers
  return partners.map((partner, index) => {
    // Staff are dealt out in turn and the index wraps round: with three people, the fourth partner
    // gets the first again. The person goes in as PersonCode and as CountermanCode, so a screen
    // may read either.
    const { PersonCode, PersonName, ...dept } = staff[index % staff.length]
    return { ...partner, ...dept, PersonCode, PersonName, CountermanCode: PersonCode, CountermanName: PersonName }
  })
}

/** Figures that add up. */
const figures: Record<string, (row: Row) => Row> = {
  XSCustomerBalance({ StartMoney, ReceivableMoney }) {
    // The two sums are split so that StartMoney + ReceivableMoney = InceptMoney + EndMoney: 1000
    // and 500 give 900 and 600. The other three figures are zero to keep that balance.
    const InceptMoney = round((StartMoney + ReceivableMoney) * 0.6)
    const EndMoney = round(StartMoney + ReceivableMoney - InceptMoney)
    return { InceptMoney, EndMoney, EffaceMoney: 0, HedgingMoney: 0, DyeingBadDebtMoney: 0 }
  },
  XSMaterialStatus(row) {
    const InventoryQuantity = inStock(row as Goods)
    const RequirementQuantity = usualQuantity(row as Goods, 'need') * 2
    // At most one of shortage and surplus is above zero. A stock of 30 against a requirement of 40
    // gives -10: DiffBalanceQuantity 10, FreedomInventoryQuantity 0 and 是. An exact match gives
    // two zeros and 否.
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

/** What a salesman asks about the lines of a quotation. */
function recentPrices(params: Params) {
  const [list, bacc] = texts(params, ['MatInCode', 'BaccCode', 'PersonCode'])
  let asked: Row[]
  try {
    // Reading data inside the try has the text null refused just as broken JSON is.
    asked = JSON.parse(list).data
  } catch {
    throw new Refusal('参数不是 JSON：MatInCode')
  }
  // The search runs over the goods, not over the lines asked about, so a code asked twice gives
  // one row and an unknown code gives none.
  const found = goods.filter(({ MatInCode }) => asked.some(line => same(line.MaterialPropertyCode, MatInCode)))
  return { data: { AvailableSellPriceTable: found.map(item => ({ MatInCode: item.MatInCode, ...outlook(item, bacc) })) } }
}

export function queryServices(screens: Screens, kinds: Map<string, Kind>, archive: Archive): Record<string, Service<Person>> {
  const services: Record<string, Service<Person>> = { '/XSQuote/RecentQuery': recentPrices }
  for (const [name, screen] of Object.entries(screens)) {
    if (screen.screen !== 'query') continue
    const kind = screen.doc && kinds.get(screen.doc.name)
    const members = membersOf(screen).MainTable
    // These rows are made once, when the services are set up, so the list and getOne below look at
    // the same ones.
    const made = subjects(name, members).map((subject, index): Row => {
      const row = invent({ BillDate: day(), ...subject }, members, day(), name, index)
      // The figures come after invent because they are worked out from what it filled in, and they
      // are spread last to replace it. A screen without an entry keeps its row as it is.
      return { ...row, ...figures[name]?.(row) }
    })
    // A query beside a list is about its documents.
    const rows = () =>
      kind && screens[kind.doc.name]?.screen === 'list'
        ? archive
            .of(kind)
            .filter(document => phaseOf(document) === 'open')
            .map(headerOf)
        : made
    // rows() is called within the handler, so that a query about documents reads the archive anew
    // at each request.
    services[screen.path ?? `/${name}/getList`] = params => page(filtered(rows(), screen.filter, params), params)
    services[`/${name}/InventoryQuery`] = stockQuery

    if (kind?.doc.name === name) {
      services[path(kind.doc, 'getOne')] = params => {
        const id = key(params, 'id')
        // The record is looked up among the rows made above, not in the archive; its five lines
        // are invented on request, with day offsets from 0 back to -40.
        const row = made.find(row => same(row[kind.key], id))
        if (!row) throw new Refusal('记录不存在')
        const line = (_: unknown, index: number) =>
          invent({ BillDate: day(-10 * index) }, kind.tables.SubTable ?? [], day(), id, index)
        return { data: { MainTable: [row], SubTable: Array.from({ length: 5 }, line) } }
      }
    }
  }
  return services
}

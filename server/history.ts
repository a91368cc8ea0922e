// What the company did in the past weeks: documents in every state, made by hand or of the documents before them.
import type { Row } from '../src/lib/document/definition'
import { sum } from '../src/lib/document/figures'
import { pastSteps } from './approvals'
import { phaseOf, sign, total } from './archive'
import type { Archive, Document } from './archive'
import { between, chance, oneOf } from './chance'
import { day } from './days'
import { goods, goodsOf, locations, usualQuantity, warehouses } from './goods'
import { goodsLine, goodsLines } from './goodsLines'
import type { Kind } from './kinds'
import type { Lineage } from './lineage'
import type { Link } from './links'
import { contact, customers, suppliers } from './partners'
import { staffOf } from './people'
import { complete, invent, isOutcome } from './records'
import { operationTypes } from './references'
import type { Sources } from './sources'
import { batch } from './stock'
import type { Stock } from './stock'
import type { Phase } from './types/record'

/** How many documents of a phase there are, and how many days old the newest and the oldest are. */
const amounts: Record<Phase, [count: number, newest: number, oldest: number]> = {
  draft: [12, 0, 6],
  waiting: [6, 0, 5],
  open: [14, 3, 20],
  done: [23, 12, 45],
  closed: [4, 20, 45],
}

/**
 * What a document consists of before the archive takes it: written by hand or cited from a source,
 * it passes through `fromStock` in this shape, and `write` adds staff, date and partner.
 */
interface Made {
  header: Row
  tables: Record<string, Row[]>
}

/**
 * Kinds without a partner get the customers too, so callers that write a partner into a header
 * check `type.partner` first.
 */
const partnersOf = ({ type }: Kind) => (type.partner === 'supplier' ? suppliers : customers)
/**
 * The empty default makes a kind without a `SubTable` count as having no goods there.
 */
const hasGoods = (members: Set<string> = new Set()) => members.has('MatInCode') || members.has('MaterialName')

/**
 * Only goods, quantities and the way of creation are set here; everything else is left to `write`
 * and `finish`. Lines without goods start as empty records, which `finish` fills.
 */
function byHand(kind: Kind, seed: string): Made {
  const { SubTable, MainTable } = kind.tables
  const { BaccCode } = oneOf(partnersOf(kind), seed, 'partner')
  const count = between(1, 5, seed, 'lines')
  const item = oneOf(goods, seed)
  // The header names goods itself where it has a `MatInCode`, or where there are no lines and it
  // knows a `MaterialName`.
  return {
    header: {
      ...(MainTable.has('MatInCode') || (!SubTable && hasGoods(MainTable))
        ? { MatInCode: item.MatInCode, [kind.count.quantity]: usualQuantity(item, seed) }
        : {}),
      GenerationTypeNumber: 'ManuallyCreate',
      GenerationTypeName: '手工创建',
    },
    tables: SubTable
      ? {
          SubTable: hasGoods(SubTable)
            ? goodsLines(kind.count, BaccCode, count, seed)
            : Array.from({ length: count }, () => ({})),
        }
      : {},
  }
}

/** What leaves a warehouse lies there: lines of goods that don't are left out. */
function fromStock(kind: Kind, { header, tables }: Made, stock: Stock, seed: string): Made {
  const { type, count } = kind
  // Only kinds that name an `out` member are bound to the stock. They need a `SubTable`, since its
  // lines are read below without a check.
  if (!type.stock || !('out' in type.stock)) return { header, tables }
  // Gives a list of one line or none, so that `flatMap` drops goods that the warehouse doesn't
  // hold.
  const pack = (line: Row, WareHouseCode: string) => {
    const [lot] = stock.find({ MatInCode: line.MatInCode, WareHouseCode })
    const item = lot && goodsOf(lot.MatInCode)!
    if (!item) return []
    const { NowQuantity, ...place } = lot
    // A line takes at most a tenth of the lot, but at least 1: of 57 in stock, a line asking for
    // 20 gets 5; of 4 in stock it gets 1.
    const quantity = Math.min(line[count.quantity], Math.max(1, Math.floor(NowQuantity / 10)))
    // The later spreads win: the figures are worked out anew for the smaller quantity, and batch
    // and place are those of the lot. `NowQuantity` was taken out above, as it tells of the stock
    // and not of the line.
    return [{ ...line, ...goodsLine(item, count, header.BaccCode, quantity), ...place }]
  }
  // The header names a single warehouse, so each one tries to pack the whole document and the one
  // that keeps the most lines is chosen.
  const packed = warehouses.map(({ WareHouseCode }) => ({
    WareHouseCode,
    lines: tables.SubTable.flatMap(line => pack(line, WareHouseCode)),
  }))
  const best = packed.sort((one, other) => other.lines.length - one.lines.length)[0]
  // When no warehouse has any of the goods, up to four lots of one of the first three warehouses
  // take the place of the lines.
  const other = () => {
    const { WareHouseCode } = oneOf(warehouses.slice(0, 3), seed)
    const lots = stock.find({ WareHouseCode }).filter((_, index) => chance(seed, index) < 0.1)
    return {
      WareHouseCode,
      lines: lots.slice(0, 4).flatMap(({ MatInCode }) => pack({ MatInCode, [count.quantity]: 10 }, WareHouseCode)),
    }
  }
  const { WareHouseCode, lines } = best.lines.length ? best : other()
  return { header: { ...header, [type.stock.out]: WareHouseCode }, tables: { ...tables, SubTable: lines } }
}

/** Beside purchase orders, orders are called sales orders; who applies or pays is who writes the document. */
const another = /^(Sell(?=Order)|(Duty|Apply)(?=Dept|Person|Project))/
/**
 * Pairs of a member and the one it repeats: `SellOrderCode` goes with `OrderCode`, `ApplyDeptName`
 * with `DeptName`.
 */
const againOf = (members: Set<string>) =>
  [...members].filter(member => another.test(member)).map(member => [member, member.replace(another, '')])

/** Batch and place of goods that came in, or that somebody asks for. */
function store(record: Row, members: Set<string>, { header, kind }: Document, stock: Stock, seed: string) {
  const [lot] = stock.find({ MatInCode: record.MatInCode })
  // Where lines name the warehouse, it is one that has the goods.
  if (members.has('WareHouseCode') && !header.WareHouseCode && lot) Object.assign(record, { ...lot, NowQuantity: undefined })
  // Goods managed by batch need a number even when none of them are in stock, so a batch is made
  // up then. A number that came with the line stays.
  if (members.has('ProductNumber') && record.IsBatchManage && !record.ProductNumber) {
    const { ProductNumber, ProductDate, InvalidityDate } = lot ?? batch(5, record.MatInCode)
    Object.assign(record, { ProductNumber, ProductDate, InvalidityDate })
  }
  // Kinds that move stock keep their warehouse under the member that `type.stock` names first, the
  // others under `WareHouseCode`.
  const warehouse = header[kind.type.stock ? Object.values(kind.type.stock)[0] : 'WareHouseCode']
  const places = members.has('LocationCode') ? locations.filter(place => place.WareHouseCode === warehouse) : []
  if (places.length) record.LocationCode ||= oneOf(places, seed, record.MatInCode).LocationCode
}

/** Of what is finished, all was delivered; of everything else, as far as no later document tells, nothing was. */
function become(record: Row, members: string[], { count }: Kind, done: boolean, lines = [record]) {
  for (const member of members) {
    const all = sum(lines, member.endsWith('Money') ? count.amount : count.quantity)
    // With a line of 20 pieces, a finished document gets 20 in each quantity that tells of
    // progress, and 0 in those for closed, scrapped, rejected or returned goods. Other outcomes
    // are blanked unless it is finished; then they keep what was invented.
    if (/(Quantity|Money)$/.test(member)) record[member] = done && !/Close|Scrap|Reject|Return/.test(member) ? all : 0
    else if (!done) record[member] = /Duration$/.test(member) ? 0 : ''
  }
}

export function writeHistory(kinds: Kind[], archive: Archive, lineage: Lineage, sources: Sources, stock: Stock) {
  /** What is finished took all that the oldest finished source had left, everything else a part of some source. */
  function ofSource(link: Link, phase: Phase, seed: string): Made | undefined {
    const all = phase === 'done' && !link.back
    // Returns cite finished sources as well, because only delivered goods can go back.
    const open = sources.open(link, all || link.back ? 'done' : 'open')
    // Some is left over.
    if (!open.length || (!all && open.length <= 4)) return undefined
    const { document } = all ? open.at(-1)! : oneOf(open, seed)
    const part = all ? 1 : link.back ? 0.1 : 0.5
    // All open lines of the chosen document are taken together. Rounding up keeps a small rest
    // from becoming 0: half of 7 is 4, a tenth of 25 is 3.
    const picks = open
      .filter(pick => pick.document === document)
      .map(pick => ({ ...pick, quantity: Math.ceil(pick.quantity * part) }))
    return sources.cite(link, picks)
  }

  /** Adds what the definitions ask for and nobody wrote. */
  function finish(document: Document, seed: string) {
    const { kind, header, tables } = document
    const { MainTable, ...others } = kind.tables
    const date: string = header.BillDate
    const done = phaseOf(document) === 'done'

    // `??=` fills gaps only, here and below, so what was cited from a source is never overwritten.
    for (const [member, first] of againOf(MainTable)) header[member] ??= header[first]
    // People remark on goods.
    if (!hasGoods(others.SubTable)) header.Remark ??= ''
    // The header has to be filled before the lines, which copy members from it further down.
    complete(invent(complete(header), MainTable, date, seed))
    // Runs before the tables are walked, so lines that it adds are numbered and filled like the
    // others.
    kind.type.past?.({ header, tables, seed })
    for (const [table, members] of Object.entries(others)) {
      // Three empty records stand in for a table that nobody wrote; one that exists but is empty
      // stays empty.
      tables[table] ??= [{}, {}, {}]
      const again = againOf(members)
      // Figures, remarks and outcomes belong to a single line and must not be copied from the
      // header.
      const shared = [...members].filter(
        member => !/(Quantity|Money|Price|Rate|Duration|Remark|RemarkSub)$/.test(member) && !isOutcome(member),
      )
      const outcomes = [...members].filter(isOutcome)
      tables[table].forEach((record, index) => {
        if (table === 'SubTable') record[kind.lineKey] = index + 1
        complete(record)
        for (const [member, first] of again) record[member] ??= record[first] ?? header[first]
        store(record, members, document, stock, seed)
        // Projects, contracts, dates and the like are the document's.
        for (const member of shared) record[member] ??= header[member]
        if (!hasGoods(members)) record.RemarkSub ??= ''
        complete(invent(record, members, date, seed, table, index))
        if (header.BillingTypeName === '无需发票') record.TaxRate = 0
        // Copying the shared members can bring the document's own key into the line, so it is
        // removed afterwards.
        delete record[kind.key]
        become(record, outcomes, kind, done)
      })
    }
    total(document)
    // Sums up the lines. Without a `SubTable` the argument is undefined, and the default makes the
    // header its own only line.
    become(header, [...MainTable].filter(isOutcome), kind, done, tables.SubTable)
  }

  function write(kind: Kind, tab: number, date: string, seed: string, made: Made) {
    const { MainTable } = kind.tables
    const { partner } = kind.type
    const clerk = oneOf(staffOf(kind.name.slice(0, 2)), seed, 'clerk')
    const header: Row = { ...made.header, ...clerk, BillDate: date }
    // Draws with the same arguments as `byHand`, which priced the lines for that partner; change
    // both together.
    if (partner && !header.BaccCode) Object.assign(header, contact(oneOf(partnersOf(kind), seed, 'partner')))
    // Beside who keeps the warehouse, a voucher names who deals with the other side.
    if (kind.type.stock && (MainTable.has('CountermanCode') || MainTable.has('CountermanName'))) {
      const { PersonCode, DeptCode } = oneOf(staffOf(partner === 'customer' ? 'XS' : partner === 'supplier' ? 'CG' : 'SC'), seed)
      Object.assign(header, { CountermanCode: PersonCode, DeptCode })
    }
    const operations = operationTypes[kind.name.slice(2)]
    if (operations) Object.assign(header, oneOf(operations, seed))
    const document = archive.add(kind, tab, header, made.tables, clerk)
    finish(document, seed)
    for (const [action, marks] of Object.entries(kind.type.marks ?? {})) {
      // An action that moves documents to state 3 has left its marks on those in state 3 or later;
      // earlier ones hold 0. An action without a move never counts as done.
      const isDone = tab >= (kind.type.moves?.[action] ?? Infinity)
      for (const [member, value] of Object.entries(marks)) document.header[member] = isDone ? value : 0
    }
    document.steps = pastSteps(document, seed)
    if (phaseOf(document) !== 'draft') sign(document, clerk, date)
    lineage.enter(document)
  }

  /** Writes all documents of a kind, the oldest first. */
  function writeAll(kind: Kind) {
    const links = sources.linksOf(kind)
    // Whether some documents have no source. It is true whenever there are no links, which also
    // keeps the divisor below from being 0.
    const byHands = !links.length || !kind.forms.Insert.length || kind.forms.Insert.some(form => !form.drafts)
    // States of the same phase share its amount, rounded up: two open states get 7 documents each,
    // three get 5. Sources take turns: with two links and writing by hand, the third document
    // finds no link and is written by hand.
    const plans = kind.phases.flatMap((phase, index) => {
      const [count, newest, oldest] = amounts[phase]
      const alike = kind.phases.filter(other => other === phase).length
      return Array.from({ length: Math.ceil(count / alike) }, (_, n) => {
        const seed = [kind.name, index, n].join()
        return {
          phase,
          tab: index + 1,
          seed,
          link: links[n % (links.length + Number(byHands))],
          age: between(newest, oldest, seed),
        }
      })
    })
    for (const { phase, tab, seed, link, age } of plans.sort((one, other) => other.age - one.age)) {
      // A source with too little left gives undefined, and the document is written by hand
      // instead.
      const made = (link && ofSource(link, phase, seed)) ?? byHand(kind, seed)
      // Nothing is older than what it was made of.
      const date = [day(-age), made.header.BillDate ?? ''].sort()[1]
      write(kind, tab, date, seed, fromStock(kind, made, stock, seed))
    }
  }

  // The order of `kinds` matters: a kind written before its sources finds nothing open and falls
  // back to documents by hand.
  for (const kind of kinds) {
    try {
      writeAll(kind)
    } catch (error) {
      throw new Error(`The past of ${kind.name} can't be written: ${error instanceof Error ? error.message : error}`, {
        cause: error,
      })
    }
  }
}

// What the company did in the past weeks: documents in every state, made by hand or of the documents before them.
import type { Row } from '../src/lib/definition'
import { pastSteps } from './approvals'
import { lines, phaseOf, sign, total } from './archive'
import type { Archive, Document } from './archive'
import { between, oneOf, round } from './chance'
import { day } from './days'
import { batchesOf, goods, outlook, priceFor, usualQuantity } from './goods'
import { buys } from './kinds'
import type { Kind, Phase } from './kinds'
import { contact, customers, suppliers } from './partners'
import { staffOf } from './people'
import type { Person } from './people'
import { complete, invent } from './records'
import type { Link } from './links'
import { operationTypes } from './references'
import { outcome } from './sources'
import type { Sources } from './sources'

/** How many documents of a phase there are, and how many days old the newest and the oldest are. */
const amounts: Record<Phase, [count: number, newest: number, oldest: number]> = {
  draft: [12, 0, 6],
  approving: [6, 0, 5],
  open: [14, 3, 20],
  done: [23, 12, 45],
  closed: [4, 20, 45],
}

interface Made {
  header: Row
  lines: Row[]
}

const partnersOf = (kind: Kind) => (buys(kind) ? suppliers : customers)

const hasGoods = (members: Set<string> = new Set()) => members.has('MatInCode') || members.has('MaterialName')

function byHand(kind: Kind, seed: string): Made {
  const partner = oneOf(partnersOf(kind), seed, 'partner')
  const { SubTable, MainTable } = kind.tables
  const line = (_: unknown, index: number): Row => {
    if (!hasGoods(SubTable)) return {}
    const item = oneOf(goods, seed, index)
    const quantity = usualQuantity(item, seed)
    const price = priceFor(item, partner.BaccCode)
    return {
      MatInCode: item.MatInCode,
      [kind.quantity]: quantity,
      [kind.pieces]: round(quantity / item.UnitBaseRate),
      [kind.price]: price,
      [kind.amount]: round(quantity * price),
      TaxRate: 13,
      SellingPrice: item.StandardPrice,
      DiscountRate: round(100 - (100 * price) / item.StandardPrice, 1),
      ...outlook(item, partner.BaccCode),
    }
  }
  return {
    header: {
      ...(hasGoods(MainTable) && { MatInCode: oneOf(goods, seed).MatInCode }),
      GenerationTypeNumber: 'ManuallyCreate',
      GenerationTypeName: '手工创建',
    },
    lines: SubTable ? Array.from({ length: between(1, 5, seed, 'lines') }, line) : [],
  }
}

/** What documents of one kind have to themselves. */
const peculiar: Record<string, (document: Document) => void> = {
  /** Three suppliers offered a price for each line. */
  PHParity(document) {
    const { kind, id, tables } = document
    const asked = lines(document).map((line, index) => Object.assign(line, { InquiryMainID: id, InquirySubID: index + 1 }))
    tables.ParitySourceTable = asked.flatMap(({ MatInCode, InquiryMainID, InquirySubID, [kind.price]: price }) =>
      [0.97, 1, 1.06].map((factor, index) => {
        const { BaccCode, BaccName } = suppliers[(id + index) % suppliers.length]
        const row = { InquiryMainID, InquirySubID, MatInCode, BaccCode, BaccName, [kind.price]: round(price * factor) }
        return invent(complete(row), kind.tables.ParitySourceTable ?? [], day(), id, InquirySubID, index)
      }),
    )
  },
}

/** Beside purchase orders, orders are called sales orders. */
function nameOrders(record: Row, members: Set<string>) {
  for (const member of members) if (member.startsWith('SellOrder')) record[member] ??= record[member.slice(4)]
}

/** Adds what the definitions ask for and nobody wrote. */
function finish(document: Document, seed: string) {
  const { kind, header, tables } = document
  const { MainTable, SubTable = new Set<string>(), ...others } = kind.tables
  const date: string = header.BillDate
  const share = phaseOf(document) === 'done' ? 1 : 0

  nameOrders(header, MainTable)
  complete(invent(complete(header), MainTable, date, seed))
  lines(document).forEach((line, index) => {
    line[kind.lineKey] = index + 1
    complete(line)
    nameOrders(line, SubTable)
    const [batch] = batchesOf(line.MatInCode)
    for (const [member, value] of Object.entries(batch ?? {})) if (SubTable.has(member)) line[member] ??= value
    // Projects, contracts and the like are the document's.
    for (const member of SubTable) if (/(Code|Name|ID)$/.test(member)) line[member] ??= header[member]
    complete(invent(line, SubTable, date, seed, index))
    if (header.BillingTypeCode === '03') line.TaxRate = 0
    delete line[kind.key]
    for (const member of SubTable) {
      if (outcome.test(member)) line[member] = share * line[member.endsWith('Money') ? kind.amount : kind.quantity]
    }
  })
  for (const [table, members] of Object.entries(others)) {
    tables[table] = [1, 2, 3].map(row => invent({}, members, date, seed, table, row))
  }
  peculiar[kind.doc.name]?.(document)
  total(document)
  const money = lines(document).reduce((sum, line) => sum + (line[kind.amount] ?? 0), 0)
  for (const member of MainTable) if (outcome.test(member)) header[member] = round(share * money)
}

export function createHistory(archive: Archive, sources: Sources) {
  /** What is finished took all that the oldest finished source had left, everything else a part of some source. */
  function ofSource(link: Link, phase: Phase, seed: string): Made | undefined {
    const all = phase === 'done' && !link.back
    const open = sources.open(link, all || link.back ? 'done' : 'open')
    // Of what can be taken only once, some is left over.
    if (!open.length || (!all && !link.counted && open.length <= 8)) return undefined
    const { document } = all ? open.at(-1)! : oneOf(open, seed)
    const part = all ? 1 : link.back ? 0.1 : 0.5
    const picks = open
      .filter(pick => pick.document === document)
      .map(pick => ({ ...pick, quantity: Math.ceil(pick.quantity * part) }))
    return sources.cite(link, picks)
  }

  function write(kind: Kind, tab: number, clerk: Person, date: string, seed: string, made: Made) {
    const header: Row = { ...made.header, ...clerk, BillDate: date }
    const deals = ['BaccCode', 'BaccName'].some(member => kind.tables.MainTable.has(member))
    if (deals && !header.BaccCode) Object.assign(header, contact(oneOf(partnersOf(kind), seed, 'partner')))
    // Where a salesman is named beside the clerk, the clerk is the one who keeps the warehouse.
    if (kind.tables.MainTable.has('CountermanName')) {
      Object.assign(header, { CountermanCode: clerk.PersonCode, PersonCode: oneOf(staffOf('KF'), seed).PersonCode })
    }
    const operations = operationTypes[kind.doc.name.slice(2)]
    if (operations) Object.assign(header, oneOf(operations, seed))
    const document = archive.add(kind, tab, header, kind.tables.SubTable ? { SubTable: made.lines } : {}, clerk)
    finish(document, seed)
    document.steps = pastSteps(document, seed)
    if (phaseOf(document) === 'draft') sign(document)
    else sign(document, clerk, date)
  }

  return {
    /** Writes all documents of a kind, the oldest first. */
    write(kind: Kind) {
      const links = sources.links(kind)
      const byHands = !links.length || kind.forms.Insert.some(form => !form.drafts)
      const plans = kind.phases.flatMap((phase, index) => {
        const [count, newest, oldest] = amounts[phase]
        const alike = kind.phases.filter(other => other === phase).length
        return Array.from({ length: Math.ceil(count / alike) }, (_, n) => {
          const seed = [kind.doc.name, index, n].join()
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
        const made = (link && ofSource(link, phase, seed)) ?? byHand(kind, seed)
        // Nothing is older than what it was made of.
        const date = [day(-age), made.header.BillDate ?? ''].sort()[1]
        write(kind, tab, oneOf(staffOf(kind.module), seed, 'clerk'), date, seed, made)
      }
    },
  }
}

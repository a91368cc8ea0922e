// What the company did in the past weeks: documents in every state, made by hand or of the documents before them.
import type { Row } from '../src/lib/document/definition'
import { pastSteps } from './approvals'
import { lines, phaseOf, sign, total } from './archive'
import type { Archive, Document } from './archive'
import { between, oneOf, round } from './chance'
import { day } from './days'
import { batchesOf, goods } from './goods'
import { buys } from './kinds'
import type { Kind, Phase } from './kinds'
import { contact, customers, suppliers } from './partners'
import { goodsLines, peculiar } from './peculiar'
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
  const { SubTable, MainTable } = kind.tables
  const { BaccCode } = oneOf(partnersOf(kind), seed, 'partner')
  const count = between(1, 5, seed, 'lines')
  return {
    header: {
      ...(hasGoods(MainTable) && { MatInCode: oneOf(goods, seed).MatInCode }),
      GenerationTypeNumber: 'ManuallyCreate',
      GenerationTypeName: '手工创建',
    },
    lines: hasGoods(SubTable)
      ? goodsLines(kind, BaccCode, count, seed)
      : Array.from({ length: SubTable ? count : 0 }, () => ({})),
  }
}

/** Beside purchase orders, orders are called sales orders; who applies or pays is who writes the document. */
const another = /^(Sell(?=Order)|(Duty|Apply)(?=Dept|Person|Project))/
function nameAgain(record: Row, members: Set<string>, named: Row) {
  for (const member of members) if (another.test(member)) record[member] ??= named[member.replace(another, '')]
}

/** Adds what the definitions ask for and nobody wrote. */
function finish(document: Document, seed: string) {
  const { kind, header, tables } = document
  const { MainTable, ...others } = kind.tables
  const date: string = header.BillDate
  const share = phaseOf(document) === 'done' ? 1 : 0

  nameAgain(header, MainTable, header)
  // People remark on goods.
  if (!hasGoods(kind.tables.SubTable)) header.Remark ??= ''
  complete(invent(complete(header), MainTable, date, seed))
  peculiar[kind.doc.name.slice(2)]?.(document)
  for (const [table, members] of Object.entries(others)) {
    tables[table] ??= [{}, {}, {}]
    tables[table].forEach((record, index) => {
      if (table === 'SubTable') record[kind.lineKey] = index + 1
      complete(record)
      nameAgain(record, members, { ...header, ...record })
      const [batch] = batchesOf(record.MatInCode)
      for (const [member, value] of Object.entries(batch ?? {})) if (members.has(member)) record[member] ??= value
      // Projects, contracts and the like are the document's.
      for (const member of members) if (/(Code|Name|ID)$/.test(member)) record[member] ??= header[member]
      if (!hasGoods(members)) record.RemarkSub ??= ''
      complete(invent(record, members, date, seed, table, index))
      if (header.BillingTypeName === '无需发票') record.TaxRate = 0
      delete record[kind.key]
      for (const member of members) {
        if (!outcome.test(member)) continue
        const all = record[member.endsWith('Money') ? kind.amount : kind.quantity]
        record[member] = member.includes('Close') ? 0 : share * (all ?? 0)
      }
    })
  }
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
    // Approvers get nothing that wasn't submitted.
    if (phaseOf(document) !== 'draft' || kind.approves) sign(document, clerk, date)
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
        write(kind, tab, oneOf(staffOf(kind.doc.name), seed, 'clerk'), date, seed, made)
      }
    },
  }
}

// What the company did in the past weeks: documents in every state, made by hand or of the documents before them.
import type { Row } from '../../src/lib/document/definition'
import { sign } from '../documents/archive'
import type { Archive, Document } from '../documents/archive'
import type { Cite } from '../documents/drafts'
import type { Kind, Link } from '../documents/kinds'
import type { Lineage } from '../documents/lineage'
import type { Links } from '../documents/links'
import { worth } from '../documents/progress'
import type { Open, Sources } from '../documents/sources'
import { pastSteps } from '../documents/steps'
import type { Stock } from '../documents/stock'
import type { Content, Phase } from '../types/record'
import { between, chance, oneOf } from '../world/chance'
import { day } from '../world/days'
import { contact } from '../world/partners'
import { coded, staffOf } from '../world/people'
import type { Person } from '../world/people'
import { operationTypes } from '../world/references'
import { finish } from './finishing'
import { byHand, fromStock, partnersOf } from './handmade'

/** About how many documents of a phase there are, and how many days old the newest and the oldest are. */
const amounts: Record<Phase, [count: number, newest: number, oldest: number]> = {
  draft: [12, 0, 6],
  waiting: [6, 0, 5],
  nobody: [0, 0, 0],
  open: [24, 3, 20],
  done: [23, 21, 45],
  closed: [4, 20, 45],
}

/** In which state the documents are that take what is open, in turn. */
const shares: Phase[] = ['draft', 'open', 'waiting', 'open', 'open']

/** A document that is to be written: where it stands, when it was made, and of which source, if any. */
interface Plan {
  phase: Phase
  tab: number
  link?: Link
  /** The very document that it is made of, all of it. */
  source?: Document
  date: string
  /** Gives it values of its own. */
  seed: string
}

/** Those who deal with the other side of a document, or with the workshops. */
const handlers = { customer: 'XS', supplier: 'CG', whoever: 'SC', nobody: 'SC' }

/** Who wrote it, and with whom it deals. */
function address(kind: Kind, { header, tables }: Content, clerk: Person, seed: string): Row {
  const { partner, stock } = kind.type
  // Where no source names one.
  const named =
    partner === 'whoever' && chance(seed, 'anybody') < 0.5
      ? { BaccCode: '', BaccName: '' }
      : partner && contact(oneOf(partnersOf(kind, tables.SubTable), seed, 'partner'))
  return {
    ...header,
    ...clerk,
    ...(!header.BaccCode && named),
    // Beside who keeps the warehouse, a voucher names who deals with the other side.
    ...(stock && kind.tables.MainTable.has('CountermanName') && handler(oneOf(staffOf(handlers[partner ?? 'nobody']), seed))),
    ...oneOf(operationTypes[kind.name.slice(2)] ?? [{}], seed),
  }
}
const handler = ({ PersonCode, DeptCode }: Person) => ({ CountermanCode: PersonCode, DeptCode })

/** Writes everything, each kind after those that it is made from. */
export function writeHistory(archive: Archive, links: Links, lineage: Lineage, sources: Sources, cite: Cite, stock: Stock) {
  const { kinds } = links
  /** What is finished by now: later documents have to take all of it. */
  const finished = new Set<Document>()

  /** Those by which something comes to its end, or that have to be there when it does. */
  const leads = ({ from, way, back, shortage }: Link) =>
    !!from.ends && !back && !shortage && (way === from.ends.way || /once|Table/.test(way))

  /** A header holds one line of its source. */
  const takesOne = ({ into, whole }: Link) => into === 'MainTable' && !whole

  /** Where later documents haven't moved it from, or the end where there are none. */
  const standing = ({ ends, phases }: Kind) =>
    (ends ? phases.indexOf('open') : phases.findLastIndex(phase => phase === 'open' || phase === 'done')) + 1

  /** One kind after the other may take what is finished, until the last one has to. */
  function successors(kind: Kind, link: Link): Plan[] {
    const isLast = !kinds
      .slice(kinds.indexOf(kind) + 1)
      .some(later => links.of(later).some(({ from, way }) => from === link.from && way === link.way))
    return [...finished]
      .filter(source => source.kind === link.from && (isLast || chance(kind.name, source.id) < 0.5))
      .flatMap(source =>
        (takesOne(link) ? source.tables[link.table.name] : [source.header]).map((_, n): Plan => {
          const seed = [kind.name, link.name, source.id, n].join()
          const date = [day(between(1, 3, seed), source.header.BillDate), day()].sort()[0]
          return { phase: 'done', tab: standing(kind), link, source, date, seed }
        }),
      )
  }

  /** What comes back has come or gone before, and a request without bills is rare. */
  function isHandmade(kind: Kind): boolean {
    const from = links.of(kind)
    const returns = from.some(link => link.back || links.of(link.from).some(({ back }) => back))
    return !from.length || (!returns && kind.forms.Insert.some(form => !form.drafts && (form.lines ?? form).sends.length > 0))
  }

  /** The oldest first. */
  function plansOf(kind: Kind): Plan[] {
    const from = links.of(kind)
    const led = from.filter(leads)
    const byHands = isHandmade(kind)
    // What isn't made by hand has to share what there is with others, but in workshops much has to be left for the next step.
    const few = kind.type.unseen || !(byHands || kind.type.makes) ? 2 : 1
    const plans = kind.phases.flatMap((state, index) => {
      // Where there is no state between the two, the newest are done already.
      const phase = state === 'done' && !kind.phases.includes('open') ? 'open' : state
      const [count, newest, oldest] = amounts[phase]
      const alike = kind.phases.filter(other => other === state).length
      const tab = kind.ends && ['open', 'done'].includes(phase) ? standing(kind) : index + 1
      const some = between(count * 0.7, count * 1.3, kind.name, index)
      return Array.from({ length: Math.ceil(some / alike / few) }, (_, n): Plan => {
        const seed = [kind.name, index, n].join()
        const link = from[n % (from.length + Number(byHands))]
        return { phase, tab, link, date: day(-between(newest, oldest, seed)), seed }
      })
    })
    return [
      ...plans.filter(({ phase, link }) => !(phase === 'done' && link && led.includes(link))),
      ...led.flatMap(link => successors(kind, link)),
    ].sort((one, other) => one.date.localeCompare(other.date))
  }

  const open = new Map<Link, Document[]>()
  /** Its part of what was open before anything was made of it; every third is for nobody but whoever tries the app. */
  function openFor(link: Link): Document[] {
    if (!open.has(link)) {
      const isOpen = (document: Document) => !finished.has(document) && sources.openOf(link, document).length > 0
      const all = sources.documents(link).filter(isOpen)
      const shared = all.filter((_, index) => index % 3)
      const rivals = links.all.filter(({ from, way }) => from === link.from && way === link.way)
      for (const [turn, rival] of rivals.entries()) {
        const part = shared.filter((_, index) => index % rivals.length === turn)
        open.set(rival, part)
      }
    }
    return open.get(link)!
  }

  /** What is finished took all that its source had left. */
  const takesAll = (phase: Phase, { back }: Link) => phase === 'done' && !back

  /** What it could be made of. */
  function candidates({ phase, source }: Plan, link: Link): Document[] {
    if (source) return [source]
    if (takesAll(phase, link)) return [...finished].filter(({ kind }) => kind === link.from)
    const share = phase === 'closed' ? 'open' : phase
    const found = link.back
      ? sources.documents(link)
      : openFor(link).filter((_, index) => shares[index % shares.length] === share)
    // Nobody takes the last of one while another is whole.
    return found.sort((one, other) => one.takes.length - other.takes.length)
  }

  /** What everything else took of a source. */
  function partOf(link: Link, open: Open[]): Open[] {
    // Bills are paid whole, lent money comes back bit by bit.
    const isBill = link.by === 'money' && !link.from.type.remainder
    const part = isBill ? 1 : link.back ? 0.1 : 0.5
    // Workshops neither make single pieces nor leave any.
    const least = link.kind.type.makes ? 6 : 1
    return (
      open
        // Nobody brings small change on its own.
        .filter(({ document, record, quantity }) => link.by !== 'money' || quantity >= (isBill ? worth(document, record) : 500))
        .map(({ quantity, ...place }) => {
          // Nobody opens a package for it.
          const pack = place.record.UnitBaseRate || 1
          const taken = Math.max(least, Math.ceil((quantity * part) / pack) * pack)
          return { ...place, quantity: quantity - taken < least ? quantity : taken }
        })
    )
  }

  function ofSource(plan: Plan, link: Link): Content | undefined {
    for (const document of candidates(plan, link)) {
      const open = sources.openOf(link, document)
      const picks = takesAll(plan.phase, link) ? open : partOf(link, open)
      if (picks.length) return cite(link, takesOne(link) ? picks.slice(0, 1) : picks)
    }
    return undefined
  }

  function write(kind: Kind, plan: Plan) {
    const { tab, phase, seed, link } = plan
    const cited = link && ofSource(plan, link)
    // Where there is no source left, people write it by hand, if anybody does; enough of that is done.
    if (link && !cited && (phase === 'done' || !isHandmade(kind))) return
    const isDraft = phase === 'draft'
    const made = cited && !isDraft ? cited : fromStock(kind, cited ?? byHand(kind, seed), stock, seed)
    const { whose, writers } = kind.type
    // Where no cashier does it, money is asked for or brought back by whose it is.
    const own = whose && !writers && cited && coded(cited.header.PersonCode)
    const clerk = own || oneOf(staffOf(writers ?? kind.name.slice(0, 2)), seed, 'clerk')
    // Nothing is older than what it was made of.
    const BillDate = [plan.date, made.header.BillDate ?? ''].sort()[1]
    const document = archive.add(kind, tab, { ...address(kind, made, clerk, seed), BillDate }, made.tables, clerk, BillDate)
    finish(document, stock, phase, seed)
    for (const record of [document.header, ...(document.tables.SubTable ?? [])]) record.IsClosed = phase === 'closed'
    document.steps = pastSteps(document, seed)
    if (!isDraft) sign(document, clerk, BillDate)
    lineage.enter(document)
    if (phase === 'done' && kind.ends) finished.add(document)
  }

  for (const kind of kinds) {
    try {
      for (const plan of plansOf(kind)) write(kind, plan)
    } catch (error) {
      const message = error instanceof Error ? error.message : error
      throw new Error(`The past of ${kind.name} can't be written: ${message}`, { cause: error })
    }
  }

  // What came in and neither went back nor was issued lies where it was put, but for goods that are out of stock everywhere.
  for (const link of links.all.filter(({ from, by, back }) => 'in' in (from.type.stock ?? {}) && !by && !back)) {
    for (const { document, record, quantity } of sources.open(link)) {
      if (stock.of(record.MatInCode)) stock.put(record, document.header.WareHouseCode, quantity)
    }
  }
}

// What the company did in the past weeks: documents in every state, made by hand or of the documents before them.
import type { Row } from '../../src/lib/document/definition'
import { phaseOf, sign } from '../documents/archive'
import type { Archive } from '../documents/archive'
import type { Cite } from '../documents/drafts'
import type { Kind } from '../documents/kinds'
import type { Lineage } from '../documents/lineage'
import type { Link, Links } from '../documents/links'
import type { Sources } from '../documents/sources'
import { pastSteps } from '../documents/steps'
import type { Stock } from '../documents/stock'
import type { Phase } from '../types/record'
import { between, oneOf } from '../world/chance'
import { day } from '../world/days'
import { contact } from '../world/partners'
import { staffOf } from '../world/people'
import type { Person } from '../world/people'
import { operationTypes } from '../world/references'
import { finish } from './finishing'
import { byHand, fromStock, partnersOf } from './handmade'
import type { Made } from './handmade'

/** About how many documents of a phase there are, and how many days old the newest and the oldest are. */
const amounts: Record<Phase, [count: number, newest: number, oldest: number]> = {
  draft: [12, 0, 6],
  waiting: [6, 0, 5],
  open: [14, 3, 20],
  done: [23, 12, 45],
  closed: [4, 20, 45],
}

/** A document that is to be written: where it stands, when it was made, and of which source, if any. */
interface Plan {
  phase: Phase
  tab: number
  link?: Link
  date: string
  /** Gives it values of its own. */
  seed: string
}

/** The oldest first. */
function plansOf(kind: Kind, links: Link[]): Plan[] {
  const byHands = !links.length || !kind.forms.Insert.length || kind.forms.Insert.some(form => !form.drafts)
  // What can be taken only once has to last for documents in every state.
  const scarce = !byHands && links.every(({ by }) => by === 'once')
  const plans = kind.phases.flatMap((phase, index) => {
    const [count, newest, oldest] = amounts[phase]
    const alike = kind.phases.filter(other => other === phase).length
    const some = between(count * 0.7, count * 1.3, kind.name, index)
    return Array.from({ length: Math.ceil(some / alike / (scarce ? 3 : 1)) }, (_, n) => {
      const seed = [kind.name, index, n].join()
      const link = links[n % (links.length + Number(byHands))]
      return { phase, tab: index + 1, link, date: day(-between(newest, oldest, seed)), seed }
    })
  })
  return plans.sort((one, other) => one.date.localeCompare(other.date))
}

/** Those who deal with the other side of a document, or with the workshops. */
const handlers = { customer: 'XS', supplier: 'CG', whoever: 'SC', nobody: 'SC' }

/** Who wrote it, and with whom it deals. */
function address(kind: Kind, { header, tables }: Made, clerk: Person, seed: string): Row {
  const { partner, stock } = kind.type
  // Where no source names one.
  const named =
    partner === 'whoever'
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
export function writeHistory(
  kinds: Kind[],
  archive: Archive,
  links: Links,
  lineage: Lineage,
  sources: Sources,
  cite: Cite,
  stock: Stock,
) {
  /** What is finished took all that the oldest finished source had left, everything else a part of some source. */
  function ofSource({ link, phase, seed }: Plan): Made | undefined {
    if (!link) return undefined
    const all = phase === 'done' && !link.back
    const found = sources.documents(link, all || link.back ? 'done' : 'open')
    // The newest are left for whoever tries the app.
    const some = all ? found : found.slice(0, link.shortage ? -8 : -4)
    const first = all ? 0 : between(0, some.length - 1, seed)
    for (const document of [...some.slice(first), ...some.slice(0, first)]) {
      const open = sources.openOf(link, document)
      const part = all ? 1 : link.back ? 0.1 : 0.5
      // Workshops don't make single pieces.
      const least = link.kind.type.makes ? 12 : 1
      const picks = open
        // Nobody pays small change on its own.
        .filter(({ quantity }) => link.by !== 'money' || quantity > 500)
        .map(pick => ({ ...pick, quantity: Math.min(pick.quantity, Math.max(least, Math.ceil(pick.quantity * part))) }))
      if (picks.length) return cite(link, picks)
    }
    return undefined
  }

  function write(kind: Kind, plan: Plan) {
    const { tab, seed } = plan
    const made = fromStock(kind, ofSource(plan) ?? byHand(kind, seed), stock, seed)
    const clerk = oneOf(staffOf(kind.type.writers ?? kind.name.slice(0, 2)), seed, 'clerk')
    // Nothing is older than what it was made of.
    const BillDate = [plan.date, made.header.BillDate ?? ''].sort()[1]
    const document = archive.add(kind, tab, { ...address(kind, made, clerk, seed), BillDate }, made.tables, clerk)
    finish(document, stock, seed)
    document.steps = pastSteps(document, seed)
    if (phaseOf(document) !== 'draft') sign(document, clerk, BillDate)
    lineage.enter(document)
  }

  for (const kind of kinds) {
    try {
      for (const plan of plansOf(kind, links.of(kind))) write(kind, plan)
    } catch (error) {
      const message = error instanceof Error ? error.message : error
      throw new Error(`The past of ${kind.name} can't be written: ${message}`, { cause: error })
    }
  }
}

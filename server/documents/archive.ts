// The documents that the company keeps.
import type { Row } from '../../src/lib/document/definition'
import { sum } from '../../src/lib/document/figures'
import type { Content } from '../types/record'
import { Refusal } from '../wire'
import { round } from '../world/chance'
import { day } from '../world/days'
import { numbered, tracked } from '../world/numbers'
import type { Person } from '../world/people'
import type { Kind, Link } from './kinds'

/** As the approval history shows it. */
export interface Step extends Row {
  ApprovalOrderID: number
  NodeID: string
  StepID: number
  ApproveName: string
  StepStatusName: '待审批' | '待流转' | '同意' | '不同意'
  IsPass: boolean
}

/** What a later document took of a record. */
export interface Take {
  record: Row
  /** The record of the later document that holds it. */
  by: Row
  taker: Document
  /** How that one came about. */
  link: Link
  /** Whether it was made of this very record, and not of others that were. */
  direct: boolean
}

export interface Document extends Content {
  kind: Kind
  id: number
  /** Where people have brought it: a tab, from 1, or 0 once it was deleted. What has become of it since, `tabOf` knows. */
  tab: number
  /** Who agreed to it, and who still has to. */
  steps: Step[]
  /** What later documents took of it. */
  takes: Take[]
}

/** The records that are made of others, or could be. */
export const recordsOf = ({ kind, header, tables }: Content & { kind: Kind }): Row[] =>
  kind.taking.flatMap(table => (table === 'MainTable' ? [header] : (tables[table] ?? [])))

/** What a type's own actions have marked on a document that stands under this tab. */
function marksOf({ type: { marks = {}, moves = {} } }: Kind, tab: number): Row {
  const marked = Object.entries(marks).flatMap(([action, members]) =>
    Object.entries(members).map(([member, value]) => [member, tab >= (moves[action] ?? Infinity) ? value : 0]),
  )
  return Object.fromEntries(marked)
}

export function createArchive() {
  const shelves = new Map<Kind, Map<number, Document>>()
  const shelf = (kind: Kind) => {
    if (!shelves.has(kind)) shelves.set(kind, new Map())
    return shelves.get(kind)!
  }
  /** Whether or not it was deleted. */
  const look = (kind: Kind, id: unknown) => shelf(kind).get(Number(id))
  /** Numbers are never given twice, whatever was deleted. */
  const lastIds = new Map<Kind, number>()

  return {
    /** The oldest first. */
    of: (kind: Kind) => [...shelf(kind).values()].filter(({ tab }) => tab),
    look,

    find(kind: Kind, id: unknown): Document {
      const document = look(kind, id)
      if (!document?.tab) throw new Refusal('单据已删除')
      return document
    },

    /** Numbers a new document and puts it to the others. Its own date may be another than the day on which it was made. */
    add(kind: Kind, tab: number, header: Row, tables: Record<string, Row[]>, maker: Person, MakeDate = day()): Document {
      const id = (lastIds.get(kind) ?? 1000) + 1
      lastIds.set(kind, id)
      Object.assign(header, marksOf(kind, tab), {
        [kind.number]: numbered(kind.doc.title, header.BillDate, id - 1000),
        Maker: maker.PersonCode,
        MakerName: maker.PersonName,
        MakeDate,
      })
      // Whatever it is made of may have brought one.
      if (kind.tables.MainTable.has('TrackingCode')) header.TrackingCode ||= tracked(kind.name, id)
      const document: Document = { kind, id, tab, header, tables, steps: [], takes: [] }
      sign(document)
      shelf(kind).set(id, document)
      return document
    },

    /** Whoever still has it on the screen is told. */
    remove: (document: Document) => void (document.tab = 0),
  }
}

export type Archive = ReturnType<typeof createArchive>

/** Who submitted a document, and when; without anybody it is a draft again. */
export function sign(document: Document, who?: Person, date = '') {
  Object.assign(document.header, { Checker: who?.PersonCode ?? '', CheckerName: who?.PersonName ?? '', CheckDate: date })
}

/** Header sums are those of the records below it, but for what somebody has `said`. */
export function total({ kind, header, tables }: Content & { kind: Kind }, said: Row = {}) {
  if (!Object.values(tables).some(rows => rows.length)) return
  const { MainTable, SubTable, ...others } = kind.tables
  function holding(part: string): Row[] {
    const found = Object.entries({ SubTable, ...others }).find(([, members]) => members?.has(part))
    return (found && tables[found[0]]) ?? []
  }
  for (const member of new Set([...MainTable, kind.count.amount])) {
    const parts = kind.type.sums?.[member]
    const counted = member === kind.count.quantity && !kind.taking.includes('MainTable')
    if (said[member] || (!parts && !counted && !member.endsWith('Money'))) continue
    const all = round(
      (parts ?? [member]).reduce((sofar, part) => sofar + sum(holding(part), part), 0),
      4,
    )
    // Where lines say nothing of it, the header has its own.
    if (all || parts) header[member] = all
  }
}

// The documents that the company keeps.
import type { Row } from '../src/lib/document/definition'
import { round } from './chance'
import type { Kind } from './kinds'
import type { Person } from './people'
import { Refusal, same } from './wire'

/** As the approval history shows it. */
export interface Step extends Row {
  ApprovalOrderID: number
  NodeID: string
  StepID: number
  ApproveName: string
  StepStatusName: '待审批' | '待流转' | '同意' | '不同意'
  IsPass: boolean
}

export interface Document {
  kind: Kind
  id: number
  /** Its state: the tab that it stands under, from 1. */
  tab: number
  header: Row
  /** `SubTable` holds its lines. */
  tables: Record<string, Row[]>
  /** Who agreed to it, and who still has to. */
  steps: Step[]
}

export const phaseOf = ({ kind, tab }: Document) => kind.phases[tab - 1]
export const lines = ({ tables }: Document): Row[] => tables.SubTable ?? []

// The first character of each initial, as dictionaries sort them by their sound.
const firsts = [...'啊芭擦搭蛾发噶哈击喀垃妈拿哦啪期然撒塌挖昔压匝']
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
const initials = (title: string) =>
  [...title].map(letter => 'ABCDEFGHJKLMNOPQRSTWXYZ'[firsts.findLastIndex(first => compare(first, letter) <= 0)] ?? '').join('')
/** "销售订单" is numbered XSDD2601310001. */
export const numbered = (title: string, date: string, count: number) =>
  initials(title) + date.slice(2).replaceAll('-', '') + String(count).padStart(4, '0')

/** `fill` writes what there was of a kind before anybody asked for it. */
export function createArchive(fill: (kind: Kind) => void) {
  const shelves = new Map<Kind, Document[]>()
  /** Numbers are never given twice, whatever was deleted. */
  const lastIds = new Map<Kind, number>()

  function of(kind: Kind): Document[] {
    if (!shelves.has(kind)) {
      shelves.set(kind, [])
      fill(kind)
    }
    return shelves.get(kind)!
  }

  return {
    of,

    find(kind: Kind, id: unknown): Document {
      const document = of(kind).find(document => same(document.id, id))
      if (!document) throw new Refusal('单据不存在')
      return document
    },

    /** Numbers a new document and puts it to the others. */
    add(kind: Kind, tab: number, header: Row, tables: Record<string, Row[]>, maker: Person): Document {
      const documents = of(kind)
      const id = (lastIds.get(kind) ?? 1000) + 1
      lastIds.set(kind, id)
      const date: string = header.BillDate
      Object.assign(header, {
        [kind.number]: numbered(kind.doc.title, date, id - 1000),
        Maker: maker.PersonCode,
        MakerName: maker.PersonName,
        MakeDate: date,
      })
      const document: Document = { kind, id, tab, header, tables, steps: [] }
      sign(document)
      documents.push(document)
      return document
    },

    remove(document: Document) {
      const documents = of(document.kind)
      documents.splice(documents.indexOf(document), 1)
    },
  }
}

export type Archive = ReturnType<typeof createArchive>

/** Who submitted a document, and when; without anybody it is a draft again. */
export function sign(document: Document, who?: Person, date = '') {
  Object.assign(document.header, { Checker: who?.PersonCode ?? '', CheckerName: who?.PersonName ?? '', CheckDate: date })
}

/** Header sums are those of the records below it. */
export function total({ kind, header, tables }: Document) {
  const { MainTable, SubTable, ...others } = kind.tables
  const holding = (member: string) => Object.entries({ SubTable, ...others }).find(([, members]) => members?.has(member))?.[0]
  const sum = (member: string) => round((tables[holding(member) ?? ''] ?? []).reduce((sum, row) => sum + (row[member] || 0), 0))
  if (!Object.values(tables).some(rows => rows.length)) return
  for (const member of MainTable) {
    if (!member.endsWith('Money')) continue
    if (holding(member)) header[member] = sum(member)
    else if (member === kind.doc.stem + 'Money') header[member] = sum(kind.amount)
    else if (member === 'ClaimingMoney') {
      header[member] = round(['SubsidyMoney', 'ExpenseMoney', 'JourneyMoney', 'PurchaseMoney'].map(sum).reduce((a, b) => a + b))
    }
  }
}

/** The header as it travels, with its key and its state. */
export const headerOf = ({ kind, id, tab, header }: Document): Row => ({
  ...header,
  [kind.key]: id,
  [kind.status + 'StatusCode']: `0${tab}`,
  [kind.status + 'StatusName']: kind.tabs[tab - 1],
})

/** How many documents stand in each state, out of the states of all. */
export const statusRows = (stem: string, count: number, states: number[]): Row[] =>
  Array.from({ length: count }, (_, index) => ({
    // Codes stand in columns of a fixed width.
    [stem + 'StatusCode']: `0${index + 1}`.padEnd(4),
    [stem + 'StatusCount']: states.filter(state => state === index + 1).length,
  }))

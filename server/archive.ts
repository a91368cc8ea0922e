// The documents that the company keeps.
import type { Row } from '../src/lib/definition'
import type { Step } from './approvals'
import type { Kind } from './kinds'
import type { Person } from './people'
import { Refusal, same } from './wire'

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
/** "销售订单" is numbered XSDD. */
const initials = (title: string) =>
  [...title].map(letter => 'ABCDEFGHJKLMNOPQRSTWXYZ'[firsts.findLastIndex(first => compare(first, letter) <= 0)] ?? '').join('')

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
        [kind.number]: initials(kind.doc.title) + date.slice(2).replaceAll('-', '') + String(id - 1000).padStart(4, '0'),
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

/** Header sums are those of the lines. */
export function total(document: Document) {
  const { kind, header } = document
  const sum = (member: string) =>
    Number(
      lines(document)
        .reduce((sum, line) => sum + (line[member] || 0), 0)
        .toFixed(2),
    )
  if (!lines(document).length) return
  for (const member of kind.tables.MainTable) {
    if (member === kind.doc.stem + 'Money') header[member] = sum(kind.amount)
    else if (member.endsWith('Money') && kind.tables.SubTable.has(member)) header[member] = sum(member)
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

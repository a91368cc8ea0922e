// Which record was made of which, and how much of it later documents took. A record is a line, or the header of a document that
// is taken as a whole.
import type { Row } from '../../src/lib/document/definition'
import { same } from '../wire'
import { recordsOf } from './archive'
import type { Archive, Document } from './archive'
import type { Kind } from './kinds'
import type { Link, Links } from './links'

export interface Place {
  document: Document
  record: Row
}

/** What a document took of a record. */
interface Taken {
  /** However many of its lines did, it took it once. */
  once: 1
  quantity: number
  money: number
  /** How many generations lie between them. */
  age: number
}

export function createLineage(links: Links, archive: Archive) {
  const takers = new Map<Row, Map<Document, Taken>>()

  /** What a record of a document with this header was made of. */
  function sourceOf(header: Row, record: Row, link: Link): Place | undefined {
    const source = archive.look(link.from, record[link.main] || header[link.main])
    if (!source) return undefined
    if (link.whole) return { document: source, record: source.header }
    const line = source.tables[link.table.name]?.find(line => same(line[link.table.key], record[link.sub] ?? header[link.sub]))
    return line && { document: source, record: line }
  }
  const sourcesOf = ({ document: { kind, header }, record }: Place): Place[] =>
    links.of(kind).flatMap(link => sourceOf(header, record, link) ?? [])

  /** All that came before a record. Records remember several generations, so the longest way counts. */
  function ancestors(place: Place, found = new Map<Row, Place & { age: number }>(), age = 0) {
    for (const source of sourcesOf(place)) {
      if ((found.get(source.record)?.age ?? -1) >= age) continue
      found.set(source.record, { ...source, age })
      ancestors(source, found, age + 1)
    }
    return found
  }

  const takersOf = (record: Row) => takers.get(record) ?? new Map<Document, Taken>()
  const madeOf = (record: Row, kind: Kind) => [...takersOf(record)].filter(([document]) => document.kind === kind)

  return {
    /** What a record of a document with this header was made of directly, by the ways that it was taken. */
    nearest(kind: Kind, header: Row, record: Row): [Link, Place][] {
      const before = ancestors({ document: { kind, header } as Document, record })
      return links.of(kind).flatMap((link): [Link, Place][] => {
        const source = sourceOf(header, record, link)
        return source && !before.get(source.record)!.age ? [[link, source]] : []
      })
    },

    ancestors: (place: Place): Place[] => [...ancestors(place).values()],

    /** To be told of every document that comes, and of one that changes anew. */
    enter(document: Document) {
      const { quantity, amount } = document.kind.count
      for (const record of recordsOf(document)) {
        for (const [source, { age }] of ancestors({ document, record })) {
          const taken = takersOf(source)
          const before = taken.get(document)
          taken.set(document, {
            age,
            once: 1,
            quantity: (before?.quantity ?? 0) + (record[quantity] || 0),
            money: (before?.money ?? 0) + (record[amount] || 0),
          })
          takers.set(source, taken)
        }
      }
    },

    /** To be told of every document that goes, or is about to change. */
    leave(document: Document) {
      for (const taken of takers.values()) taken.delete(document)
    },

    /** What documents of a kind took, `near` those that were made of the record directly. */
    takenBy: (record: Row, kind: Kind, how: 'near' | 'all', what: 'once' | 'quantity' | 'money') =>
      madeOf(record, kind).reduce((sum, [, taken]) => sum + (how === 'near' && taken.age ? 0 : taken[what]), 0),

    moneyTaken: (record: Row) => [...takersOf(record).values()].reduce((sum, { age, money }) => sum + (age ? 0 : money), 0),

    madeOf: (record: Row, kind: Kind) => madeOf(record, kind).map(([document]) => document),

    isCited: ({ header, tables }: Document) =>
      [header, ...Object.values(tables).flat()].some(record => takersOf(record).size > 0),
  }
}

export type Lineage = ReturnType<typeof createLineage>

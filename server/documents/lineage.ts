// Which line was made of which, and how much of a line later documents took.
import type { Row } from '../../src/lib/document/definition'
import { same } from '../wire'
import { recordsOf } from './archive'
import type { Archive, Document } from './archive'
import type { Kind } from './kinds'
import type { Link, Links } from './links'

/** A line, or the header of a document that is taken as a whole. */
export interface Place {
  document: Document
  record: Row
}

/** By what is taken: the number of takers, their quantity and their money. */
type Taken = Record<'once' | 'quantity' | 'money', number>
const nothing = (): Taken => ({ once: 0, quantity: 0, money: 0 })

interface Takers {
  /** By those that were made of it directly. */
  near: Taken
  /** By these and by all that was made of other documents in between. */
  all: Taken
}

export function createLineage(links: Links, archive: Archive) {
  const takers = new Map<Row, Map<Kind, Takers>>()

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

  /** All that came before a record, by the records, with how many generations lie between at most. */
  function ancestors(place: Place, found = new Map<Row, Place & { age: number }>(), age = 0) {
    for (const source of sourcesOf(place)) {
      if ((found.get(source.record)?.age ?? -1) >= age) continue
      found.set(source.record, { ...source, age })
      ancestors(source, found, age + 1)
    }
    return found
  }

  function count(document: Document, sign: 1 | -1) {
    const { kind } = document
    const taken = new Map<Row, Taken & { age: number }>()
    for (const record of recordsOf(document)) {
      for (const [source, { age }] of ancestors({ document, record })) {
        // However many lines it took, a document takes a source once.
        const { quantity, money } = taken.get(source) ?? nothing()
        taken.set(source, {
          age,
          once: 1,
          quantity: quantity + (record[kind.count.quantity] || 0),
          money: money + (record[kind.count.amount] || 0),
        })
      }
    }
    for (const [source, part] of taken) {
      if (!takers.has(source)) takers.set(source, new Map())
      const kinds = takers.get(source)!
      if (!kinds.has(kind)) kinds.set(kind, { near: nothing(), all: nothing() })
      const { near, all } = kinds.get(kind)!
      for (const what of ['once', 'quantity', 'money'] as const) {
        all[what] += sign * part[what]
        if (!part.age) near[what] += sign * part[what]
      }
    }
  }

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
    /** To be told of every document that comes, before it changes and after, and before it goes. */
    enter: (document: Document) => count(document, 1),
    leave: (document: Document) => count(document, -1),
    takenBy: (record: Row, kind: Kind, how: keyof Takers, what: keyof Taken) => takers.get(record)?.get(kind)?.[how][what] ?? 0,
    moneyTaken: (record: Row) => [...(takers.get(record)?.values() ?? [])].reduce((sum, { near }) => sum + near.money, 0),
    isCited: ({ header, tables }: Document) =>
      [header, ...Object.values(tables).flat()].some(record =>
        [...(takers.get(record)?.values() ?? [])].some(({ all }) => all.once > 0),
      ),
  }
}

export type Lineage = ReturnType<typeof createLineage>

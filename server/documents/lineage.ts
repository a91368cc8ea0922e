// Which record was made of which. A record is a line, or the header of a document that is taken as a whole.
import type { Row } from '../../src/lib/document/definition'
import { same } from '../wire'
import { recordsOf } from './archive'
import type { Archive, Document } from './archive'
import type { Kind, Link } from './kinds'
import type { Links } from './links'

export interface Place {
  document: Document
  record: Row
}

export function createLineage(links: Links, archive: Archive) {
  /** What a record of a document with this header was made of. */
  function sourceOf(header: Row, record: Row, link: Link): Place | undefined {
    const source = archive.look(link.from, record[link.main] || header[link.main])
    if (!source) return undefined
    if (link.whole) return { document: source, record: source.header }
    const key = record[link.sub] ?? header[link.sub]
    if (!key) return undefined
    const line = source.tables[link.table.name]?.find(line => same(line[link.table.key], key))
    // Of a line that was taken out of it, only the document is left.
    return { document: source, record: line ?? source.header }
  }
  const sourcesOf = ({ document: { kind, header }, record }: Place): Place[] =>
    links.of(kind).flatMap(link => sourceOf(header, record, link) ?? [])

  /** All that came before a record. Records remember several generations, so the greatest age counts. */
  function ancestors(place: Place, found = new Map<Row, Place & { age: number }>(), age = 0) {
    for (const source of sourcesOf(place)) {
      if ((found.get(source.record)?.age ?? -1) >= age) continue
      found.set(source.record, { ...source, age })
      ancestors(source, found, age + 1)
    }
    return found
  }

  /** What a record of a document with this header was made of directly, and by which link. */
  function nearest(kind: Kind, header: Row, record: Row): [Link, Place][] {
    const before = ancestors({ document: { kind, header } as Document, record })
    return links.of(kind).flatMap((link): [Link, Place][] => {
      const source = sourceOf(header, record, link)
      return source && !before.get(source.record)!.age ? [[link, source]] : []
    })
  }

  /**
   * A header names all that its document was made of, each kind by its own member, and in `ReferBillCode` what was ticked. Forms say
   * so of the lines alone, or still name what was deleted. Any other number was typed.
   */
  function name(document: Document, sources: Set<Document>) {
    const { kind, header } = document
    const isNumber = (text: string) =>
      links.of(kind).some(({ from }) => archive.of(from).some(source => source.header[from.number] === text))
    const isTicked = ({ takes }: Document) => takes.some(({ taker, direct }) => direct && taker === document)
    const named = links.of(kind).map(({ code, from }) => ({ code, is: (source: Document) => source.kind === from }))
    for (const { code, is } of [...named, { code: 'ReferBillCode', is: isTicked }]) {
      const codes = [...sources].filter(is).map(source => source.header[source.kind.number])
      const known: string = header[code] ?? ''
      const isNamed = !known || (codes.length > 0 && known.split(',').every(isNumber))
      if (kind.tables.MainTable.has(code) && isNamed) header[code] = codes.join()
    }
  }

  /** Whoever laid out the money for goods that came in says which they were. */
  function itemize({ kind, tables }: Document, sources: Set<Document>) {
    const goods = [...sources].flatMap(({ kind: { type, count }, tables }) =>
      type.stock ? tables.SubTable.map(line => ({ ...line, Quantity: line[count.quantity] })) : [],
    )
    if (kind.tables.DetailTable && goods.length) tables.DetailTable = goods
  }

  const sources = new Map<Document, Set<Document>>()

  return {
    sourceOf,
    nearest,
    ancestors: (place: Place): Place[] => [...ancestors(place).values()],

    /** To be told of every document that comes, and of one that changes anew. */
    enter(taker: Document) {
      const found = new Set<Document>()
      for (const by of recordsOf(taker)) {
        const linkOf = new Map(nearest(taker.kind, taker.header, by).map(([link, { record }]) => [record, link]))
        const [first] = linkOf.values()
        for (const { document, record, age } of ancestors({ document: taker, record: by }).values()) {
          document.takes.push({ record, by, taker, link: linkOf.get(record) ?? first, direct: !age })
          found.add(document)
        }
      }
      sources.set(taker, found)
      name(taker, found)
      itemize(taker, found)
    },

    /** To be told of every document that goes, or is about to change. */
    leave(document: Document) {
      for (const source of sources.get(document) ?? []) source.takes = source.takes.filter(({ taker }) => taker !== document)
      sources.delete(document)
    },

    /** Asks something as if a document weren't there: what it took so far is free for it. */
    without(document: Document, ask: () => void) {
      const before = [...(sources.get(document) ?? [])].map(source => ({ source, takes: source.takes }))
      for (const { source, takes } of before) source.takes = takes.filter(({ taker }) => taker !== document)
      try {
        ask()
      } finally {
        for (const { source, takes } of before) source.takes = takes
      }
    },
  }
}

export type Lineage = ReturnType<typeof createLineage>

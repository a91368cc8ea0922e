// Documents made of other documents: what is open of these, and what the new one takes over.
import type { Row } from '../src/lib/document/definition'
import { headerOf, lines, phaseOf } from './archive'
import type { Archive, Document } from './archive'
import { round } from './chance'
import { goodsOf, inStock } from './goods'
import { membersOf } from './kinds'
import type { Kind, Phase, SourceScreen } from './kinds'
import { linksOf } from './links'
import type { Link } from './links'
import { contact, customers } from './partners'
import { Refusal, same } from './wire'

/** A line of a source, and how much of it is open or wanted. The header stands for a document that is taken as a whole. */
export interface Open {
  document: Document
  line: Row
  quantity: number
}

/** Figures that hang on later documents: delivered, invoiced, returned. Some don't say on which. */
export const outcome = /^(?:S?E|T)(?!Remainder)([A-Z][a-z]+)\w*(?:Quantity|Money)$/
const followers: Record<string, string> = { EStockQuantity: 'XSSellOut', TReturnQuantity: 'XSSellExit' }
const lasting = (record: Row) => Object.fromEntries(Object.entries(record).filter(([member]) => !outcome.test(member)))

/** The records that cite, and those that can be cited: lines, or the header. */
const citing = ({ header, tables }: Document): Row[] => tables.SubTable ?? [header]
const citable = ({ whole }: Link, document: Document): Row[] => (whole ? [document.header] : lines(document))

export function createSources(kinds: Map<string, Kind>, archive: Archive) {
  const known = linksOf(kinds)
  const links = (kind: Kind) => known.get(kind) ?? []

  /** How much of a line later documents took, `but` one of them. */
  function taken({ kind, main, sub, whole, counted }: Omit<Link, 'from'>, but?: Document) {
    const sums = new Map<string, number>()
    const keyOf = (id: unknown, line: unknown) => (whole ? String(id) : `${id},${line}`)
    for (const document of archive.of(kind)) {
      if (document === but) continue
      for (const line of citing(document)) {
        const key = keyOf(line[main], line[sub])
        sums.set(key, (sums.get(key) ?? 0) + (counted ? line[kind.quantity] : 1))
      }
    }
    return ({ kind, id }: Document, line: Row) => sums.get(keyOf(id, line[kind.lineKey])) ?? 0
  }

  function remains(link: Link, but?: Document) {
    const used = taken(link, but)
    return (document: Document, line: Row) => round((link.counted ? line[link.from.quantity] : 1) - used(document, line), 4)
  }

  /** What can still be cited, newest first. Where a line was made of one that could be cited itself, the lesser of the two counts. */
  function open(link: Link, phase: Phase = link.back ? 'done' : 'open'): Open[] {
    const rest = remains(link)
    const others = links(link.kind)
      .filter(other => other !== link && other.counted && link.counted)
      .map(other => ({ main: other.main, leftOf: left(other) }))
    const least = (document: Document, line: Row) =>
      Math.min(rest(document, line), ...others.filter(({ main }) => line[main]).map(({ leftOf }) => leftOf(line)))
    return archive
      .of(link.from)
      .filter(document => phaseOf(document) === phase)
      .reverse()
      .flatMap(document => citable(link, document).map(line => ({ document, line, quantity: least(document, line) })))
      .filter(({ line, quantity }) => quantity > 0 && !line.IsClosed)
  }

  /** What a citing line may take of its source, whatever became of that since; `but` is the document that it stands on. */
  function left(link: Link, but?: Document) {
    const rest = remains(link, but)
    return (cited: Row): number => {
      const document = archive.of(link.from).find(({ id }) => same(id, cited[link.main]))
      const line = document && citable(link, document).find(line => link.whole || same(line[link.from.lineKey], cited[link.sub]))
      if (!line) throw new Refusal(`${link.title}不存在`)
      return rest(document, line)
    }
  }

  /** Finds what is about to change. By then the past is written that could be made of it: what changes now is no part of it. */
  function findToChange(kind: Kind, id: unknown): Document {
    for (const link of [...known.values()].flat()) if (link.from === kind) archive.of(link.kind)
    return archive.find(kind, id)
  }

  const isCited = ({ kind, id }: Document) =>
    [...known.values()].flat().some(link => {
      if (link.from !== kind) return false
      const records = archive.of(link.kind).flatMap(citing)
      return records.some(record => same(record[link.main], id))
    })

  /** The figures of a line that later documents make. */
  function outcomes(document: Document, line: Row, members: Iterable<string>): Row {
    const { key, lineKey, module } = document.kind
    const figures: Row = {}
    for (const member of members) {
      const [, stem] = outcome.exec(member) ?? []
      if (!stem || !member.endsWith('Quantity')) continue
      const follower = [...kinds.values()].find(
        kind => kind.module === module && (kind.doc.name === followers[member] || kind.doc.stem === stem),
      )
      const [link] = follower ? links(follower) : []
      // Lines remember all that came before them, not only what they were made of.
      if (link) figures[member] = taken({ ...link, main: key, sub: lineKey, whole: false })(document, line)
    }
    return figures
  }

  /** Everything of a document but its header, as it travels. */
  const tablesOf = (document: Document): Record<string, Row[]> => ({
    ...document.tables,
    SubTable: lines(document).map(line => ({
      ...line,
      [document.kind.key]: document.id,
      ...outcomes(document, line, document.kind.tables.SubTable),
    })),
    FlowApproveTable: document.steps,
  })

  /** The lines of a kind, each with its header, newest first. */
  const made = (kind: Kind): Row[] =>
    archive
      .of(kind)
      .flatMap(document => citing(document).map(line => ({ ...line, ...headerOf(document) })))
      .reverse()

  /** An open line as its screen lists it. */
  function listed(link: Link, { document, line, quantity }: Open, screen: SourceScreen): Row {
    const item = goodsOf(line.MatInCode)
    const stock = item ? inStock(item) : 0
    const counts = ['MayReferQuantity', ...screen.key.split(',').filter(part => part.endsWith('Quantity'))]
    return {
      ...line,
      ...headerOf(document),
      ...outcomes(document, line, membersOf(screen).MainTable),
      NowQuantity: stock,
      RabbetQuantity: Math.max(0, quantity - stock),
      ...(link.counted && Object.fromEntries(counts.map(member => [member, quantity]))),
    }
  }

  /** The header and the lines of a new document, as far as its sources know them. */
  function cite({ kind, from, ...link }: Link, picks: Open[]): { header: Row; lines: Row[] } {
    const made = picks.map(({ document, line, quantity }, index): Row => {
      const price = line[from.price] ?? 0
      const quantities = {
        [kind.quantity]: quantity,
        [kind.pieces]: round(quantity / (line.UnitBaseRate || 1)),
        [kind.price]: price,
        [kind.amount]: round(quantity * price),
      }
      return {
        ...lasting(line),
        [link.main]: document.id,
        [link.number]: document.header[from.number],
        ...(!link.whole && { [link.sub]: line[from.lineKey] }),
        ...(link.counted && quantities),
        ...(kind.tables.SubTable && { [kind.lineKey]: index + 1 }),
      }
    })
    const header = {
      ...lasting(picks[0].document.header),
      ...(link.otherPartner && Object.fromEntries(Object.keys(contact(customers[0])).map(member => [member, '']))),
      ...(kind.tables.SubTable ? {} : made[0]),
      [kind.key]: '',
      [kind.number]: '',
      GenerationTypeNumber: link.name + 'Create',
      GenerationTypeName: link.title + '创建',
    }
    return { header, lines: kind.tables.SubTable ? made : [] }
  }

  /** How far a kind is from the beginning: orders come after quotations, notices after orders. */
  const depth = (kind: Kind, ...after: Kind[]): number =>
    after.includes(kind) ? 0 : 1 + Math.max(0, ...links(kind).map(({ from }) => depth(from, kind, ...after)))

  return { links, depth, open, left, findToChange, isCited, tablesOf, made, listed, cite }
}

export type Sources = ReturnType<typeof createSources>

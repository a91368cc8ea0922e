// How far documents have come. Each counts at what it was made of for as much as it took, and what all of it was taken of is done.
// Nothing of this is kept: it follows from the documents that there are.
import type { Row } from '../../src/lib/document/definition'
import type { Follower, Origin, Part, Phase } from '../types/record'
import { same } from '../wire'
import { round } from '../world/chance'
import { headerOf } from './archive'
import type { Document } from './archive'
import type { Link } from './links'

/** What a later document took of a record. */
export interface Take {
  record: Row
  /** The record of the later document that holds it. */
  by: Row
  taker: Document
  /** By which way that one came about. */
  link: Link
  /** Whether it was made of this very record, and not of others that were. */
  direct: boolean
}

/** Drafts are their makers' own business, and what waits may still be refused: the rest has happened. */
export const isBinding = ({ kind, tab }: Document) => !['draft', 'waiting'].includes(kind.phases[tab - 1])

/** How much of a record is any good: what was refused is still owed, and what was closed was given up but for what came of it. */
export function good(document: Document, record: Row): number {
  const { ends, count, type } = document.kind
  if (record.IsClosed) return add(takesOf(document, record).filter(({ direct, link }) => direct && link.way === ends?.way))
  const { refused = '', followers = {} } = type
  return (record[count.quantity] || 0) - ((refused in followers ? figure(document, record, refused) : record[refused]) || 0)
}

const total = (parts: number[]) =>
  round(
    parts.reduce((sum, part) => sum + part, 0),
    4,
  )

/** How much was taken; however many lines of a document did, it did so once. */
export function add(takes: Take[], what: Origin['by'] | 'quantity' = 'quantity'): number {
  if (what === 'once') return new Set(takes.map(({ taker }) => taker)).size
  const money = ({ taker, by }: Take) => (by.IsClosed ? 0 : by[taker.kind.count.amount] || 0)
  return total(takes.map(take => (what === 'money' ? money(take) : good(take.taker, take.by))))
}

export const takesOf = ({ takes }: Document, record: Row) => takes.filter(take => take.record === record)
export const takenBy = (document: Document, record: Row, ...names: string[]) =>
  takesOf(document, record).filter(({ taker }) => names.includes(taker.kind.name))

/**
 * What became of something, as those tell it that took part in it: how much they took, what they say in a member of theirs, or when
 * and by whom it was done last.
 */
function tell(takes: Take[], member: string, followers: Follower | Follower[], counts = isBinding): number | string {
  const told = [followers].flat().flatMap((follower): (number | string)[] => {
    const [name, counted] = follower.split('.')
    const own = takes.filter(({ taker }) => taker.kind.name === name && counts(taker))
    if (member.endsWith('Date')) return own.map(({ taker }) => taker.header.BillDate)
    if (counted) return own.map(({ taker, by }) => by[counted] ?? headerOf(taker)[counted] ?? '')
    return [add(own, member.endsWith('Money') ? 'money' : 'quantity')]
  })
  if (/(Date|Name)$/.test(member)) return told.findLast(Boolean) ?? ''
  return total(told.map(Number))
}

/** A member that tells what became of a record. What is arranged is so from its draft on, everything else once it has happened. */
export function figure(document: Document, record: Row, member: string): number | string {
  const { followers = {}, rest = {} } = document.kind.type
  const isArranged = Object.values(rest).includes(member)
  return tell(takesOf(document, record), member, followers[member]!, isArranged ? () => true : isBinding)
}

/** The same of parts of a document, such as the materials of a task. */
export function partOf({ takes }: Document, part: Row, { by, followers }: Part): Row {
  const own = takes.filter(take => same(take.by[by], part[by]))
  return Object.fromEntries(Object.entries(followers).map(([member, follower]) => [member, tell(own, member, follower)]))
}

/** Whether all of a document was taken, and by documents that are done as well, where that matters. */
function isTaken(document: Document): boolean {
  const { kind, header, tables } = document
  const { ends } = kind
  if (!ends) return false
  const isOver = (taker: Document) => isBinding(taker) && (!!kind.type.taken || !taker.kind.ends || phaseOf(taker) === 'done')
  // What is lent comes back in several ways.
  const counts = ({ direct, link, taker }: Take) => direct && (ends.by === 'money' || link.way === ends.way) && isOver(taker)
  const records = ends.whole ? [header] : (tables[ends.table.name] ?? [])
  return records.every(record => {
    const takes = takesOf(document, record).filter(counts)
    const all = ends.by === 'once' ? 1 : ends.by === 'money' ? record[kind.count.amount] : good(document, record)
    return record.IsClosed || add(takes, ends.by) >= all
  })
}

/** The tab that a document stands under: where people have brought it, or further on, for what later documents did. */
export function tabOf(document: Document): number {
  const { kind, tab, takes } = document
  const { phases, ends } = kind
  if (phases[tab - 1] !== 'open' || !ends) return tab
  if (isTaken(document)) return phases.indexOf('done') + 1
  return takes.some(({ taker }) => isBinding(taker)) ? phases.lastIndexOf('open') + 1 : tab
}
export const phaseOf = (document: Document): Phase => document.kind.phases[tabOf(document) - 1]!

/** Under which tab each row stands that lists show of such documents. */
export const tabsOf = (documents: Document[]): number[] =>
  documents.flatMap(document => (document.kind.type.byLine ? document.tables.SubTable : [document]).map(() => tabOf(document)))

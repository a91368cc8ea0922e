// How far documents have come. Each counts at what it was made of for as much as it took, and what all of it was taken of is done.
// Nothing of this is kept: it follows from the documents that there are.
import type { Row } from '../../src/lib/document/definition'
import { plus } from '../../src/lib/document/figures'
import type { Follower, Origin, Part, Phase } from '../types/record'
import { same } from '../wire'
import { round } from '../world/chance'
import type { Document, Take } from './archive'
import type { Kind } from './kinds'

/** Drafts are their makers' own business, and what waits may still be refused: the rest has happened. */
export const isBinding = ({ kind, tab }: Document) => !['draft', 'waiting'].includes(kind.phases[tab - 1])
export const happened = (takes: Take[]) => takes.filter(({ taker }) => isBinding(taker))

/** How much of a record is any good: what was refused is still owed, and what was closed was given up but for what came of it. */
export function good(document: Document, record: Row): number {
  const { ends, count, type } = document.kind
  if (record.IsClosed) return add(takesOf(document, record).filter(({ direct, link }) => direct && link.way === ends?.way))
  const { refused = '', followers = {} } = type
  return (record[count.quantity] || 0) - ((refused in followers ? figure(document, record, refused) : record[refused]) || 0)
}

/** What needn't be inspected can be had at once. */
export const isReady = ({ type: { inspected } }: Kind, record: Row) => !!inspected && !record[inspected]

/** What a record costs, or of a closed one what came of it. */
export function worth(document: Document, record: Row): number {
  const { type, count } = document.kind
  const money = type.due ? type.due(document) : record[count.amount] || 0
  return record.IsClosed ? round((money * good(document, record)) / record[count.quantity]) : money
}

/** How much of a record went back. */
export function returned(document: Document, record: Row, by?: Origin['by']): number {
  const takes = takesOf(document, record).filter(({ link }) => link.back)
  return add(takes, by)
}

const total = (parts: number[]) => round(parts.reduce(plus, 0), 4)

/** How much is spoken for, by drafts too; however many lines of a document did so, it did once. */
export function add(takes: Take[], what: Origin['by'] | 'quantity' = 'quantity'): number {
  if (what === 'once') return new Set(takes.map(({ taker }) => taker)).size
  const money = ({ taker, by }: Take) => (by.IsClosed ? 0 : by[taker.kind.count.amount] || 0)
  return total(takes.map(take => (what === 'money' ? money(take) : good(take.taker, take.by))))
}

/** How much money has really moved. Whoever asks for it, or promises it, hasn't moved more of it than was handled. */
export function moved(takes: Take[]): number {
  const parts = takes.map(({ taker, by, link }): number => {
    const { kind, header } = taker
    const money = by[kind.count.amount] || 0
    if (link.from.type.taken) return isBinding(taker) ? money : 0
    if (kind.ends?.by === 'money') return (money * moved(taker.takes)) / header[kind.count.amount] || 0
    return phaseOf(taker) === 'done' ? money : 0
  })
  return total(parts)
}

export const takesOf = ({ takes }: Document, record: Row) => takes.filter(take => take.record === record)
export const takenBy = (document: Document, record: Row, ...names: string[]) =>
  takesOf(document, record).filter(({ taker }) => names.includes(taker.kind.name))

/**
 * What became of something, as the later documents tell it that took part in it. The member's name says what is asked: on which day,
 * by whom or under which number last, how much money moved, or how much was taken.
 */
function tell(takes: Take[], member: string, followers: Follower | Follower[]): number | string {
  const isDay = /(Date|Time)$/.test(member)
  const told = [followers].flat().flatMap((follower): (number | string)[] => {
    const [name, counted] = follower.split('.')
    const own = takes.filter(({ taker }) => taker.kind.name === name)
    if (isDay) return own.map(({ taker }) => taker.header.BillDate)
    if (counted) return own.map(({ taker, by }) => by[counted] ?? headerOf(taker)[counted] ?? '')
    return [member.endsWith('Money') ? moved(own) : add(own)]
  })
  // Work begins with the first of them.
  if (isDay) return told.sort().at(member === 'EManufactureDate' ? 0 : -1) ?? ''
  if (/(Name|Code|Number)$/.test(member)) return told.findLast(Boolean) ?? ''
  return total(told.map(Number))
}

/** A member that tells what became of a record. What is arranged is so from its draft on, everything else once it has happened. */
export function figure(document: Document, record: Row, member: string): number | string {
  const { followers = {}, rest = {} } = document.kind.type
  const isArranged = Object.values(rest).includes(member)
  const takes = takesOf(document, record)
  return tell(isArranged ? takes : happened(takes), member, followers[member])
}

/** The same of parts of a document, such as the materials of a task. */
export function partOf({ takes }: Document, part: Row, { by, followers }: Part): Row {
  const own = happened(takes).filter(take => same(take.by[by], part[by]))
  return Object.fromEntries(Object.entries(followers).map(([member, follower]) => [member, tell(own, member, follower)]))
}

/** Whether all of a document was taken, and by documents that are done as well, where that matters. */
function isTaken(document: Document): boolean {
  const { kind, header, tables } = document
  const { ends } = kind
  if (!ends) return false
  const isOver = (taker: Document) => isBinding(taker) && (!!kind.type.taken || !taker.kind.ends || phaseOf(taker) === 'done')
  const records = ends.whole ? [header] : (tables[ends.table.name] ?? [])
  return records.every(record => {
    const takes = takesOf(document, record).filter(({ direct }) => direct)
    if (record.IsClosed) return true
    // What is lent comes back in several ways.
    if (ends.by === 'money') return moved(takes) >= worth(document, record)
    const over = takes.filter(({ link, taker }) => link.way === ends.way && isOver(taker))
    return add(over, ends.by) >= (ends.by === 'once' ? 1 : good(document, record))
  })
}

/** The tab that a document stands under: where people have brought it, or further on, for what later documents did. */
export function tabOf(document: Document): number {
  const { kind, tab, tables, takes } = document
  const { phases, ends } = kind
  if (phases[tab - 1] !== 'open' || !ends) return tab
  if (isTaken(document)) return phases.indexOf('done') + 1
  const isOnItsWay = happened(takes).length > 0 || tables.SubTable?.some(line => isReady(kind, line))
  return isOnItsWay ? phases.lastIndexOf('open') + 1 : tab
}
export const phaseOf = (document: Document): Phase => document.kind.phases[tabOf(document) - 1]

/** The header as it travels, with its key and its state. */
export function headerOf(document: Document): Row {
  const { kind, id, header } = document
  const tab = tabOf(document)
  return {
    ...header,
    [kind.key]: id,
    [kind.status + 'StatusCode']: `0${tab}`,
    [kind.status + 'StatusName']: kind.tabs[tab - 1],
  }
}

/** Under which tab each row stands that lists show of such documents. */
export const tabsOf = (documents: Document[]): number[] =>
  documents.flatMap(document => (document.kind.type.byLine ? document.tables.SubTable : [document]).map(() => tabOf(document)))

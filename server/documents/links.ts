// Which documents are made from which, and how they remember it.
import { keyOf, lineKeyOf, numberOf, openedBy } from '../../src/lib/document/keys'
import type { Origin } from '../types/record'
import { reference } from '../world/references'
import type { Kind, Link, Screens, SourceScreen } from './kinds'
import { membersOf } from './members'

/** What a source screen shows of documents that have no other screens is all that is known of them. */
function learn({ from, kind, whole }: Link, screen: SourceScreen) {
  const { MainTable } = from.tables
  for (const member of ['BillDate', 'DeptName', 'PersonName', 'BaccName']) MainTable.add(member)
  const lines = whole ? MainTable : (from.tables.SubTable ??= new Set(['MatInCode']))
  for (const member of membersOf(screen).MainTable) if (!MainTable.has(member)) lines.add(member)
  // What a new document has to know of the terms, its source knows.
  for (const member of kind.tables.MainTable) if (reference(member)) MainTable.add(member)
}

function linkOf(kind: Kind, from: Kind, name: string, origin: Origin, screens: Screens): Link {
  const found = screens[`${kind.doc.name}Refer${name}`]
  const screen = found?.screen === 'source' ? found : undefined
  const opened = screens[openedBy(screen ?? { doc: kind.doc })]
  const form = opened && 'drafts' in opened ? opened : undefined
  const drafts = form?.drafts
  const stem = origin.as
  const table = origin.table ?? { name: 'SubTable', key: lineKeyOf(from.doc) }
  const { back, shortage, by = 'quantity' } = origin
  return {
    ...origin,
    table,
    way: [by, back && 'back', shortage && 'shortage', origin.table?.name].filter(Boolean).join(),
    into: origin.into ?? (kind.tables.SubTable ? 'SubTable' : 'MainTable'),
    kind,
    from,
    name,
    screen,
    form,
    again: !!screen?.counts,
    drafts: [typeof drafts === 'string' ? drafts : (drafts?.[screen?.code ?? 1] ?? [])].flat(),
    title: screen?.title.replace(/创建$/, '') ?? from.doc.title,
    main: stem ? stem + 'MainID' : keyOf(from.doc),
    sub: stem ? stem + 'SubID' : table.key,
    code: stem ? stem + 'Code' : numberOf(from.doc),
    number: origin.number ?? name + 'Create',
  }
}

/** The link that uses up documents of a kind, if any does. */
const endOf = (kind: Kind, links: Link[]) =>
  ['quantity', 'money', 'once'].flatMap(way => links.filter(link => link.from === kind && link.way === way))[0]

export function createLinks(kinds: Map<string, Kind>, screens: Screens) {
  const all = new Map(
    [...kinds.values()].map(kind => {
      const links = Object.entries(kind.type.from ?? {}).map(([name, origin]) =>
        linkOf(kind, kinds.get(origin.type)!, name, origin, screens),
      )
      for (const link of links) if (link.screen && link.from.type.unseen) learn(link, link.screen)
      return [kind, links]
    }),
  )
  /** What a kind is made from. */
  const of = (kind: Kind) => all.get(kind) ?? []
  const every = [...all.values()].flat()
  for (const kind of kinds.values()) if (kind.phases.includes('done')) kind.ends = endOf(kind, every)
  /** How far a kind is from the beginning: orders come after quotations, notices after orders, returns after deliveries. */
  function depth(kind: Kind, ...later: Kind[]): number {
    const before = of(kind).flatMap(({ from, after, shortage }) => [from, kinds.get(after ?? shortage ?? '') ?? []].flat())
    return later.includes(kind) ? 0 : 1 + Math.max(0, ...before.map(it => depth(it, kind, ...later)))
  }
  return {
    all: every,
    of,
    /** Each kind after those that it is made from. */
    kinds: [...kinds.values()].sort((one, other) => depth(one) - depth(other)),
  }
}

export type Links = ReturnType<typeof createLinks>

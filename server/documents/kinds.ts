// Each document type as the company works with it: what the app's definitions say, joined with its record in the table.
import type { Action, Details, Doc, Form, List, Screen } from '../../src/lib/document/definition'
import { keyOf, lineKeyOf, numberOf } from '../../src/lib/document/keys'
import { typeOf, types } from '../types'
import type { DocumentType, Origin, Phase } from '../types/record'
import { usual } from '../world/goodsLines'
import type { Count } from '../world/goodsLines'
import { membersOf } from './members'
import type { Tables } from './members'

export type Screens = Record<string, Screen>
export type SourceScreen = Extract<Screen, { screen: 'source' }>

/** A type's documents as one group of people sees them: who makes them, who looks at them, who approves them. */
export interface View {
  kind: Kind
  doc: Doc
  list?: List
  details?: Details
  /** Whatever can be done to one of them there. */
  actions: Asked[]
  /** An approver's inbox. */
  inbox: boolean
}
/** What the server is asked to do. */
export type Asked = Extract<Action, { path: string }>

export interface Kind {
  name: string
  type: DocumentType
  doc: Doc
  views: View[]
  key: string
  lineKey: string
  number: string
  /** Stem of its status code. */
  status: string
  tabs: string[]
  phases: Phase[]
  tables: Tables
  /** The tables that hold what it was made of: usually its lines, `MainTable` for the header. */
  taking: string[]
  /** What its lines count, or its header where it has no lines. */
  count: Count
  /** The link that uses its documents up, if any does; known once all links are. */
  ends?: Link
  /** By what they save to. */
  forms: Record<'Insert' | 'Update', Form[]>
}

/** How documents of a kind are made from another. */
export interface Link extends Origin {
  into: string
  /** Where the records stand that are taken, unless the document is taken as a whole, and what tells them apart. */
  table: { name: string; key: string }
  kind: Kind
  from: Kind
  /** As screens and actions call the source: `Order` for `XSDeliveryReferOrder`. */
  name: string
  screen?: SourceScreen
  /** The form that what was ticked there opens. */
  form?: Form
  /** What was taken stands on tabs of its own there, and can be ticked once more. */
  again: boolean
  /** How records are taken. Links that take of a source in the same way share what there is. */
  way: string
  /** The actions that make drafts of what was ticked there. */
  drafts: string[]
  title: string
  /** The members in which the source's key, line key and number are kept. */
  main: string
  sub: string
  code: string
}

/** The first state is a draft, the last that isn't given up is the end. */
function phasesOf(tabs: string[], approved: boolean): Phase[] {
  const givenUp = (label: string) => /关闭|未通过/.test(label)
  const last = tabs.findLastIndex(label => !givenUp(label))
  return tabs.map((label, index) => {
    if (givenUp(label)) return 'closed'
    if (index === 0) return 'draft'
    if (index === 1 && approved) return 'waiting'
    if (label === '审批中') return 'nobody'
    return index === last ? 'done' : 'open'
  })
}

function viewsOf(screens: Screens): Omit<View, 'kind'>[] {
  // What only queries show is no document.
  const documents = Object.values(screens).filter(({ screen }) => !['query', 'details', 'source'].includes(screen))
  const docs = new Map(documents.map(({ doc }) => [doc!.name, doc!]))
  const of = <S extends Screen['screen']>(name: string, ...kinds: S[]) => {
    const screen = screens[name]
    return kinds.includes(screen?.screen as S) ? (screen as Extract<Screen, { screen: S }>) : undefined
  }
  return [...docs.values()].map(doc => ({
    doc,
    list: of(doc.name, 'list'),
    details: of(doc.name + 'Details', 'details', 'approval'),
    actions: Object.values(screens)
      .flatMap(screen => ('actions' in screen && screen.doc?.name === doc.name ? Object.values(screen.actions ?? {}) : []))
      .filter(action => 'path' in action),
    inbox: !!of(doc.name + 'Details', 'approval'),
  }))
}

/** Where a list shows lines, they have what it reads and the header doesn't know. */
function tablesOf({ byLine }: DocumentType, screens: Screen[]): Tables {
  if (!byLine) return membersOf(...screens)
  const [lists, others] = [true, false].map(isList => screens.filter(({ screen }) => (screen === 'list') === isList))
  const tables = membersOf(...others)
  for (const member of membersOf(...lists).MainTable) {
    if (!tables.MainTable.has(member) && !/^(Maker|Checker)Name$/.test(member)) tables.SubTable?.add(member)
  }
  return tables
}

function kindOf(name: string, views: Omit<View, 'kind'>[], screens: Screens): Kind {
  const type = typeOf(name)
  const own = views.find(({ doc }) => doc.name === name)
  const doc = own?.doc ?? { ...(type.unseen ?? views[0].doc), name }
  const list = own?.list ?? views.find(({ inbox }) => !inbox)?.list
  const approved = views.some(({ inbox }) => inbox)
  const tabs = list?.tabs.map(tab => (typeof tab === 'string' ? tab : tab.label)) ?? [
    '待提交',
    ...(approved ? ['审批中'] : []),
    '执行中',
    '已完成',
    '已关闭',
  ]
  const shown = Object.values(screens).filter(
    ({ doc, screen }) => screen !== 'source' && views.some(view => view.doc.name === doc?.name),
  )
  const of = <S extends Screen['screen']>(...kinds: S[]) =>
    shown.filter((it): it is Extract<Screen, { screen: S }> => kinds.includes(it.screen as S) && it.doc?.name === name)
  const tables = tablesOf(type, shown)
  const lines = tables.SubTable ? 'SubTable' : 'MainTable'
  const kind: Kind = {
    name,
    type,
    doc,
    views: [],
    key: keyOf(doc),
    lineKey: lineKeyOf(doc),
    number: numberOf(doc),
    status: list?.status ?? doc.stem,
    tabs,
    phases: type.phases ?? phasesOf(tabs, approved),
    tables,
    taking: [...new Set(Object.values(type.from ?? { own: { into: lines } }).map(({ into = lines }) => into))],
    count: { ...usual, ...type.count, ...doc.count },
    forms: { Insert: of('create', 'cite'), Update: of('update') },
  }
  kind.views = views.map(view => ({ ...view, kind }))
  return kind
}

/** By name. Documents that only the server keeps, or that have no screens of their own yet, are known by those who see them. */
export function kindsOf(screens: Screens): Map<string, Kind> {
  const views = new Map<string, Omit<View, 'kind'>[]>()
  for (const name of Object.keys(types)) if (typeOf(name).unseen) views.set(name, [])
  for (const view of viewsOf(screens)) {
    const name = typeOf(view.doc.name).shows ?? view.doc.name
    views.set(name, [...(views.get(name) ?? []), view])
  }
  return new Map([...views].map(([name, views]) => [name, kindOf(name, views, screens)]))
}

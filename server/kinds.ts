// What the app's definitions say about each kind of document: its keys, its states, and every member that some screen reads.
import type { Card, Doc, Fields, Form, List, Records, Row, Screen, Text, Thing } from '../src/lib/document/definition'

export type Screens = Record<string, Screen>
export type SourceScreen = Extract<Screen, { screen: 'source' }>

/** Members by the table of the answer that holds them. */
type Tables = Record<string, Set<string>>

/** Where a document of a state stands, whatever the state is called. */
export type Phase = 'draft' | 'approving' | 'open' | 'done' | 'closed'

export interface Kind {
  doc: Doc
  list?: List
  /** XS, CG, KF, SC, BX or PH. */
  module: string
  key: string
  lineKey: string
  number: string
  /** Stem of its status code. */
  status: string
  tabs: string[]
  phases: Phase[]
  tables: Tables
  quantity: string
  price: string
  amount: string
  pieces: string
  /** By what the forms save to. */
  forms: Record<'Insert' | 'Update', Form[]>
  /** By the name of the source: `Order`, `SellOrder`. */
  sources: Record<string, SourceScreen>
  /** What can be done to it beside the usual; what leaves the screen as it is only asks. */
  actions: { path: string; then?: string }[]
  /** Nothing is done to it on the phone. */
  watched: boolean
  /** An approver's inbox: the kind that is approved here, itself where only the server keeps such documents. */
  approves?: Kind
}

/** Purchasing deals with suppliers, everybody else with customers. */
export const buys = ({ doc }: Kind) => /^CG|Buy|Pay|Parity|Requisite|Stock(In|Exit)/.test(doc.name)

export const path = (doc: Doc, action: string) => doc.path?.(action) ?? `/${doc.name}/${action}`

/** Notes what a screen reads; functions are watched while they read empty records. */
function reader(tables: Tables) {
  const note = (table: string, ...members: (string | undefined)[]) => {
    const known = (tables[table] ??= new Set())
    for (const member of members) if (member) known.add(member)
  }
  const record = (table: string): Row =>
    new Proxy<Row>({}, { get: (_, member) => (typeof member === 'string' && note(table, member), '') })
  const answer = new Proxy<Record<string, Row[]>>({}, { get: (_, table) => [record(String(table))] })

  const text = (table: string, it: Text) => {
    if (typeof it === 'string') return note(table, it)
    try {
      it(record(table), answer)
    } catch {
      // It wanted more than an empty record; what it read until then is noted.
    }
  }
  const thing = (table: string, it: Thing): void => {
    if (typeof it !== 'object') return text(table, it)
    if (it.kind === 'long') return text(table, it.text)
    if (it.kind === 'when') {
      text(table, it.holds)
      return thing(table, it.thing)
    }
    if (it.kind !== 'dates') note(table, it.name, it.code, ...(it.also ?? []))
  }
  const fields = (table: string, it: Fields) => Object.values(it).forEach(one => thing(table, one))
  const card = (table: string, it: Card) => it.forEach(row => fields(table, row))
  const records = (it: Records) => {
    const table = it.table ?? 'SubTable'
    note(table, it.number)
    if (it.heading) text(table, it.heading)
    else note(table, 'MatInCode', 'MaterialCode', 'MaterialName')
    card(table, it.card)
    if (!it.under) return
    note(it.under.table, ...it.under.by)
    text(it.under.table, it.under.heading)
    card(it.under.table, it.under.card)
  }

  return (screen: Screen) => {
    switch (screen.screen) {
      case 'list':
      case 'query':
      case 'source':
        fields('MainTable', screen.heading)
        fields('MainTable', screen.filter)
        card('MainTable', screen.card)
        if (screen.badge) text('MainTable', screen.badge)
        Object.values(screen.fold ?? {}).forEach(it => card('MainTable', it))
        for (const it of Object.values(screen.sums ?? {}))
          note('MainTable', typeof it === 'string' ? it : 'all' in it ? it.all : it.told)
        break
      case 'details':
      case 'approval':
        card('MainTable', screen.header)
        for (const section of Object.values(screen.sections)) {
          if (Array.isArray(section)) card('MainTable', section)
          else if (section !== 'approvals') records(section)
        }
        if (screen.totals) note('SubTable', ...Object.values(screen.totals))
        break
      default:
        Object.values(screen.header).forEach(it => fields('MainTable', it))
        note('MainTable', ...screen.sends)
        if (screen.lines) {
          records(screen.lines)
          note('SubTable', ...screen.lines.sends)
        }
        for (const table of Object.values(screen.tables ?? {})) {
          records(table)
          note(table.table ?? 'SubTable', ...(table.sends ?? []))
        }
    }
  }
}

/** All members that a screen reads, of the record and of other tables. */
export function membersOf(screen: Screen): Tables {
  const tables: Tables = { MainTable: new Set() }
  reader(tables)(screen)
  return tables
}

/** The first state is a draft, the last that isn't given up is the end. */
function phasesOf(tabs: string[], { approved, watched }: { approved: boolean; watched: boolean }): Phase[] {
  const givenUp = (label: string) => /关闭|未通过/.test(label)
  const last = tabs.findLastIndex(label => !givenUp(label))
  return tabs.map((label, index) => {
    if (givenUp(label)) return 'closed'
    if (index === 0 && !watched) return 'draft'
    if (index === 1 && approved) return 'approving'
    return index === last ? 'done' : 'open'
  })
}

export function kindOf(doc: Doc, screens: Screens): Kind {
  const own = Object.entries(screens).filter(([, screen]) => screen.doc?.name === doc.name)
  const of = <S extends Screen['screen']>(...kinds: S[]) =>
    own.map(([, screen]) => screen).filter((it): it is Extract<Screen, { screen: S }> => kinds.includes(it.screen as S))

  const tables: Tables = { MainTable: new Set() }
  for (const screen of of('list', 'details', 'approval', 'create', 'cite', 'update')) reader(tables)(screen)
  const [list] = of('list')
  const tabs = list?.tabs.map(tab => (typeof tab === 'string' ? tab : tab.label)) ?? ['待提交', '执行中', '已完成', '已关闭']
  const actions = of('details')[0]?.actions
  // Documents that are only looked at don't say what they count.
  const below = Object.entries(tables).flatMap(([table, members]) => (table === 'MainTable' ? [] : [...members]))
  const called = (...names: string[]) => names.find(name => below.includes(name)) ?? names[0]
  const watched = !!actions && !Object.keys(actions).length
  return {
    doc,
    list,
    module: doc.name.slice(0, 2),
    key: doc.key ?? doc.stem + 'MainID',
    lineKey: doc.lineKey ?? doc.stem + 'SubID',
    number: doc.number ?? doc.stem + 'Code',
    status: list?.status ?? doc.stem,
    tabs,
    phases: phasesOf(tabs, { approved: tabs[1]?.includes('审批') ?? false, watched }),
    tables,
    quantity: doc.count?.quantity ?? called('Quantity', 'OutQuantity', 'InQuantity'),
    price: doc.count?.price ?? called('InTaxPrice', 'PurchasePrice'),
    amount: doc.count?.amount ?? called('InTaxMoney', 'PurchaseMoney'),
    pieces: doc.count?.pieces ?? 'VisualUnitQuantity',
    forms: { Insert: of('create', 'cite'), Update: of('update') },
    sources: Object.fromEntries(
      own.flatMap(([name, screen]) => (screen.screen === 'source' ? [[name.slice(name.indexOf('Refer') + 5), screen]] : [])),
    ),
    actions: [actions, ...of('list', 'query').map(screen => screen.actions)]
      .flatMap(actions => Object.values(actions ?? {}))
      .filter(action => 'path' in action)
      .filter(({ path }) => !['Check', 'Abandon', 'Delete', 'Close'].includes(path)),
    watched,
  }
}

/** By name. Approvers read more of a document than its own screens do. */
export function kindsOf(screens: Screens): Map<string, Kind> {
  const docs = Object.values(screens).flatMap(({ doc }) => doc ?? [])
  const kinds = new Map(docs.map(doc => [doc.name, kindOf(doc, screens)]))
  for (const inbox of kinds.values()) {
    if (inbox.status !== 'Approval') continue
    const approved = [...kinds.values()].find(kind => kind !== inbox && kind.doc.name.slice(2) === inbox.doc.name.slice(2))
    inbox.approves = approved ?? inbox
    if (!approved) continue
    approved.phases = phasesOf(approved.tabs, { approved: true, watched: false })
    for (const [table, members] of Object.entries(inbox.tables)) {
      if (table === 'SubTable' && !approved.tables.SubTable) continue
      approved.tables[table] = new Set([...(approved.tables[table] ?? []), ...members])
    }
  }
  return kinds
}

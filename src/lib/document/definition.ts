// What the screens of a document say about themselves. All of it is plain data and small functions:
// the engine draws and runs it, and the practice company answers from it.
// Labels stand on the left, as people read them; what they stand for stands on the right.
// A screen's name is the name that its file exports it by, and what it asks follows from that:
// `XSQuote` asks /XSQuote/getList, `XSRejectReferOrder` asks /XSReject/ReferOrder.

import { sum } from './figures'
import type { LookupStem } from './lookups'
import type { PickerStem } from './references'

export type Row = Record<string, any>

/** Splits a list of member names, so that thirty of them stay readable. */
export const names = (text: string) => text.trim().split(/\s+/)

// ---- What can stand beside a label ------------------------------------------------------------

/** A text of a record: a member's name, or something made of several, if need be of the answer's other tables. */
export type Text = string | ((row: Row, data: Record<string, Row[]>) => unknown)

/**
 * Something that the user changes. It writes the member `name`, and `code` where it stands for a coded thing; the two are
 * one where the code itself is shown.
 * What a picker or lookup is asked with belongs to the reference, not here: batches go by the line's goods,
 * places by the header's warehouse, shifts by its production line. What was chosen goes when that becomes another one.
 */
export interface Control {
  kind: 'text' | 'number' | 'date' | 'dates' | 'remark' | 'switch' | 'picker' | 'wheel' | 'goods'
  name: string
  code?: string
  /** What the picker or lookup is called, without `Ref` or `get`. */
  from?: PickerStem | LookupStem
  /** The header's member that it depends on, if not the one that the reference names. */
  needs?: string
  /** Picked or typed; typing forgets the code. */
  typed?: true
  /**
   * Members that a pick writes besides code and name: those that the wheel's row or the goods have by the same names, or the
   * further texts that a picker answers, in their order.
   */
  also?: string[]
  /** What stands above the sheet that a remark is written on, if not "备注". */
  title?: string
  /** The id of its button, if neither `riqi` for the document's date nor its member without Code, Name or Date. */
  button?: string
  /** The id of what it shows, if not its member. */
  shown?: string
}

/** A long text, cut to one line until it is tapped. */
interface Long {
  kind: 'long'
  text: Text
}

/** Shown, label and all, only while the record is so. What is hidden travels as it was loaded. */
interface When {
  kind: 'when'
  holds: (row: Row) => boolean
  thing: Thing
}

export type Thing = Text | Control | Long | When

export const long = (text: Text): Long => ({ kind: 'long', text })
/** `when('IsBatchManage', batch)` for a flag, or a test of the record. */
export const when = (flag: string | When['holds'], thing: Thing): When => ({
  kind: 'when',
  holds: typeof flag === 'string' ? row => isSet(row[flag]) : flag,
  thing,
})
/** A code or a text without the blanks that the server fills it up with. */
export const trimmed = (value: unknown) => String(value ?? '').trim()
/** Flags are booleans, numbers or texts, as the server and the stored lines happen to have them. */
export const isSet = (flag: unknown) => trimmed(flag).toLowerCase() !== 'false' && Number(trimmed(flag)) !== 0
/** A flag in words: 是 or 否. */
export const flag = (name: string) => (row: Row) => (isSet(row[name]) ? '是' : '否')
/** `withCode('RoutingDescribe', 'RoutingCode')` reads "标准工艺（GY01）", or nothing where there is neither. */
export const withCode = (name: string, code: string) => (row: Row) =>
  trimmed(row[name]) + (trimmed(row[code]) && `（${trimmed(row[code])}）`)
/** `coded('Material')` reads "螺栓（M01）". */
export const coded = (stem: string) => withCode(stem + 'Name', stem + 'Code')
/** `dashed('WareHouseName', 'WareHouseCode')` reads "原料仓-02". */
export const dashed =
  (...members: string[]) =>
  (row: Row) =>
    members
      .map(member => trimmed(row[member]))
      .filter(Boolean)
      .join('-')
/** What the document's first line says, for members that only lines hold. */
export const ofFirstLine =
  (name: string) =>
  (_: Row, { SubTable }: Record<string, Row[]>) =>
    SubTable?.[0]?.[name]

export const text = (name: string): Control => ({ kind: 'text', name })
export const number = (name: string): Control => ({ kind: 'number', name })
export const remark = (name: string, title?: string): Control => ({ kind: 'remark', name, title })
export const toggle = (name: string, button?: string): Control => ({ kind: 'switch', name, button })
export const date = (name: string, button?: string): Control => ({ kind: 'date', name, button })
/** The two bounds of a filter, sent as `billDateStart` and `billDateEnd`. */
export const dates: Control = { kind: 'dates', name: 'billDate' }
/** The batch of a line's goods. */
export const batch: Control = { kind: 'picker', from: 'ProductNumber', name: 'ProductNumber' }
/** What was just made or delivered may be of a batch that nobody here knows yet, so it can be typed. */
export const newBatch: Control = { ...batch, typed: true }
/** `pick('Dept')` opens `DeptRef` and fills `DeptCode` and `DeptName`; `pick('Dept', 'DutyDept')` another pair. */
export const pick = (ref: PickerStem, stem: string = ref): Control => ({
  kind: 'picker',
  from: ref,
  name: stem + 'Name',
  code: stem + 'Code',
})
/** The same where the code itself is shown, and can be typed as well: `pickCode('Supplier', 'Bacc')`. */
export const pickCode = (ref: PickerStem, stem: string = ref): Control => ({
  ...pick(ref, stem),
  name: stem + 'Code',
  typed: true,
})
/**
 * `wheel('SellType')` turns what `getSellType` loads. Two do more on every form: the warehouse tells the lines whether they have
 * places, and picking the billing type "03" takes away their taxes.
 */
export const wheel = (lookup: LookupStem, stem: string = lookup): Control => ({
  kind: 'wheel',
  from: lookup,
  name: stem + 'Name',
  code: stem + 'Code',
})
/** A product in the header, known by its number and picked among the goods, with what else the header keeps of it. */
export const product = (...also: string[]): Control => ({ kind: 'goods', name: 'MaterialCode', code: 'MatInCode', also })

/**
 * Labelled things in the order in which they are read. A label that begins with `*` carries the red star.
 * On a form, a text without a value takes no room.
 */
export type Fields = Record<string, Thing>

/**
 * Fields row by row: what stands in one object shares a row on the screen. On the lines of a form, all that is only told stands
 * above all that can be changed, and each takes as much of a row as it needs.
 */
export type Card = Fields[]

/** Records of one of the answer's tables, each on a card; without `table` the document's lines. An empty card keeps them unseen. */
export interface Records {
  table?: string
  /** What numbers them, as the line key numbers lines; where they lack it, they are counted. */
  number?: string
  /** What follows the number, if not the goods. */
  heading?: Text
  card: Card
  /** Records of another table that belong to each of these: those that agree in the members `by`. */
  under?: { table: string; by: string[]; heading: Text; card: Card }
}

// ---- Documents --------------------------------------------------------------------------------

export interface Doc {
  /** Stem of its screens and endpoints. */
  name: string
  /** What people call it. "销售报价" makes "销售报价记录", "销售报价『详情』", "销售报价『新建』" and "销售报价[修改]". */
  title: string
  /** What questions call it, if not "申请": "确认要提交报价…吗？" */
  noun?: string
  /** The member by which questions name it, if not its number. */
  named?: string
  /** `Quote` for `QuoteMainID`, `QuoteSubID` and `QuoteCode`. */
  stem: string
  /** Those of them that are called otherwise. */
  key?: string
  lineKey?: string
  number?: string
  /** What the server calls the key when it is asked for one document, if not `id`. */
  loadedBy?: string
  /** What it calls the key when something is done to the document, if not by its name. */
  actedOnBy?: string
  /**
   * Line members that forms keep in step; all but the price are added up, on the details too. `rate` holds how many of the unit
   * are one piece, if not `UnitBaseRate`.
   */
  count?: { quantity: string; pieces?: string; price?: string; amount?: string; rate?: string }
  /** Its lines know by themselves whether they have places. Otherwise the warehouse in the header says so. */
  placesByLine?: true
  /** Key under which the lines of a new one are kept on the phone, if not `Quotelsshuju` for `XSQuote`. */
  keptAs?: string
  /** Ids of the counts on the tabs of its list, if not `one`, `two`… */
  countIds?: string[]
  /** Where an action of it is asked, if not at `/<name>/<action>`. */
  path?: (action: string) => string
}

// ---- Lists, queries, source picking -------------------------------------------------------------

/** How the stock of goods is shown, behind "显示库存". */
export interface Stock {
  /** Said when there is none. */
  none?: string
  /** Rows are counted from 1. */
  numbered?: true
  /** What a row calls the warehouse, if not "原料仓-02", and the quantity there, if not "当前库存". */
  place?: Text
  label?: string
}

/** A member added up over the rows shown, or a figure that the answer `told`. */
export type Sum = string | { told: string }

/** Records by the page. Without `dates` in the filter, no bounds are asked for. */
export interface Query {
  title: string
  doc?: Doc
  path?: string
  filter: Record<string, Control>
  /** What is asked besides. */
  asks?: Row
  /** What each member of the filter holds until the first confirmation, if not an empty text. */
  unfiltered?: ' '
  /** An unset start of the dates is sent as null: until the first confirmation, or always. */
  noStart?: 'first' | 'always'
  /** A row opens `<name>Details`, as every list's does. */
  details?: true
  /** Joined by a dash, long on lists and short on sources: "报价单号—BJ001"; an empty label leaves it out. */
  heading: Record<string, Text>
  /** A word at the right end of the heading. */
  badge?: Text
  card: Card
  /** More of the record, behind a button of this name. */
  fold?: Record<string, Card>
  stock?: Stock
  /** Below the list, by their labels. */
  sums?: Record<string, Sum>
  /** Buttons in each row. Without `then`, the answer is written below the row. */
  actions?: Actions
}

export interface Tabs {
  /** Where a source list counts its records by status. Without it, it has neither counts nor a status. */
  counts?: string
  /** The first is status "01". A tab can also show records of another kind, to look at only. */
  tabs: (string | { label: string; path: string; card: Card })[]
  /** Stem of the status code, if not the document's. */
  status?: string
}

/** The documents of a kind; a row opens its details. */
export interface List extends Omit<Query, 'title'>, Tabs {
  doc: Doc
  title?: string
  /** Has "新建", which opens `<name>Create`. */
  create?: true
}

/** Lines of other documents, to be ticked for a new one. */
export interface Source extends Query, Partial<Tabs> {
  doc: Doc
  /** The members that a ticked row is known by, joined by commas. */
  key: string
  /** Only one of them can be ticked. */
  single?: true
  /** The ticks open `<name>CiteCreate` with this number of their kind, or `<name>Create` where there is only one kind. */
  code?: number
  opens?: string
}

// ---- Details ----------------------------------------------------------------------------------

/** Its label is also the verb of the question "确认要提交报价…吗？". */
export type Action = { when?: (header: Row) => boolean } & (
  { opens: 'Update' } | { path: string; unasked?: true; done: string; then?: 'back' | 'reload' }
)
export type Actions = Record<string, Action>

const submitted = (header: Row) => header.Checker !== ''
const open = (header: Row) => !submitted(header)
/** What details offer unless they say otherwise. */
export const actions = {
  删除: { when: open, path: 'Delete', done: '删除成功!', then: 'back' },
  修改: { when: open, opens: 'Update' },
  提交: { when: open, path: 'Check', done: '提交成功!', then: 'back' },
  撤回: { when: submitted, path: 'Abandon', done: '撤回成功!', then: 'reload' },
} satisfies Actions

/** More of the header, records, who has agreed so far, or the photographs that belong to it. */
export type Section = Card | Records | 'approvals' | 'pictures'
/** What there is to know of a document, whoever looks at it. */
export interface Facts {
  header: Card
  sections: Record<string, Section>
}

/** Sections are switched by their names; an approver sees them all at once. Lines have places where the header says so. */
export interface Details extends Facts {
  doc: Doc
  title?: string
  /** The money that an approver is asked for. */
  money?: string
  /** Ids of sections and of sums, by their names, where they aren't the usual. */
  regions?: Record<string, string>
  /** "关闭" on each line. */
  close?: true
  /** Name of the closed line's key, if not `RequisiteSubID`. */
  closeAs?: string
  /** "显示库存" on each line; a text says that there is none. */
  stock?: Stock
  /** Label and line member, where other sums are shown than the document's `count`. */
  totals?: Record<string, string>
  actions?: Actions
  /** Says nothing of who made and submitted it. */
  unsigned?: true
}

// ---- Forms ------------------------------------------------------------------------------------

/** What a hook can reach. Writing a member shows it at once. */
export interface FormState {
  header: Row
  lines: Row[]
  /** All tables of the document by their names, those two among them. */
  tables: Record<string, Row[]>
  /** Asks the server. Of several answers to one path only the newest question's arrives. */
  ask: (path: string, params: Row) => Promise<Row | undefined>
}

/** `record` is what was changed: a line, or the header. `picked` is the row that was chosen on a wheel, or the record of the goods. */
export type Hook = (form: FormState, record: Row, picked?: Row) => void | Promise<void>

/** How a document came to be that was made by hand. Every `create` starts with it. */
export const handmade = { GenerationTypeNumber: 'ManuallyCreate', GenerationTypeName: '手工创建' }
/** Says so of one that was made otherwise. */
export const byHand: Hook = ({ header }) => void Object.assign(header, handmade)

/** Empties a member of the header that belonged to what stood there before, such as a contract's key once another is named. */
export const empties =
  (member: string): Hook =>
  ({ header }) =>
    void (header[member] = '')

/** Adds a member up over the lines and writes the sum into the header. */
export const total =
  (member: string, into = member): Hook =>
  ({ header, lines }) => {
    header[into] = sum(lines, member)
  }

/** Members that the server keeps on the lines alone are the header's by the first of them. */
export const takeOfFirstLine =
  (...members: string[]): Hook =>
  ({ header, lines: [first] }) => {
    if (first) for (const member of members) header[member] = first[member] ?? ''
  }

/** How a member travels: cut to so many decimals, as the record holds it, or made of the record. */
export type Format = 2 | 4 | 'held' | ((row: Row) => unknown)

/**
 * What is said when a member is empty, or 0 where it is a line's number or a header's quantity, in the order of the tests; "第n"
 * names the line. Or a test that answers with what is said.
 */
export type Check = string | ((row: Row, number: unknown) => string | undefined)

/** What is saved of a header, a line or another record. */
export interface Saved {
  /** Members in order. An update also sends the document's key, in the header and on each line. */
  sends: string[]
  /** Those that travel as one blank when the record has none and no field shows that. */
  blank?: string[]
  /**
   * Where it isn't the usual: headers travel as typed, their switches as 1 or 0; of a line, quantities and prices with 4 decimals,
   * amounts, tax rates and pieces with 2, `Is…` as "1" or "0", what a field shows as it is, the rest trimmed. The document's
   * key stands on every line as the header has it.
   */
  format?: Record<string, Format>
  checks?: Record<string, Check>
}

/**
 * Lines made by hand or from sources are numbered from 1, stored ones keep their numbers. What a draft calls `ReferQuantity`
 * or `PSUnitCode` is the line's quantity or unit.
 */
export interface Lines extends Omit<Records, 'table'>, Saved {
  section?: string
  /** The id of the region that they stand in, if not `Order`, on an update `orderList`. */
  region?: string
  /** They stand above the header, their numbers large: it is what people come for, in a hurry and perhaps with gloves. */
  first?: true
  /** Said when a form without lines is saved. */
  required?: string
  /** Members that a draft calls as the line does, even if it holds a `ReferQuantity` or a `PSUnitCode` besides. */
  own?: string[]
  /** Lines can't be deleted. */
  fixed?: true
  /** They are shown, perhaps changed, but never sent. */
  unsent?: true
  renumber?: boolean
  /** After the user changed a member of a line. */
  changed?: Record<string, Hook>
}

export interface Form extends Saved {
  doc: Doc
  title?: string
  /**
   * Sections by name, each field on a row of its own. "基本信息" reads "基本信息填写", on an update "基本信息修改", unless it says
   * so itself.
   */
  header: Record<string, Fields>
  lines?: Lines
  /** Further tables of the answer; only to look at, unless they say what they send. */
  tables?: Record<string, Records & Partial<Saved>>
  /** All tables travel in one text of this name, in this order; those that don't say what they send go as the form holds them. */
  datas?: string[]
  /** Ids of the sections of `tables`, by their names. */
  regions?: Record<string, string>
  /** Header values at the start, beside person, department and today; or made of the date, which `now` has with hour and minute. */
  start?: Row | ((at: { today: string; now: string }) => Row)
  /** The action that makes the draft from the ticked sources, by the number of their kind. */
  drafts?: string | Record<number, string>
  /**
   * Header members that what is loaded leaves alone, so that a date stays today's; a code takes its name along. A draft never
   * touches person, department and date.
   */
  keeps?: string[]
  /** The only header members that what is loaded fills, be it person, department or date; without this, all others. */
  takes?: string[]
  /** Header members that this screen shows but doesn't let change. */
  locked?: string[]
  /** Label and line member, where another sum is shown than the document's `count`. */
  totals?: Record<string, string>
  /**
   * After the user changed a member of the header, after lines were added, after one was deleted, once the form is filled, by
   * hand or not.
   */
  changed?: Record<string, Hook>
  added?: Hook
  deleted?: Hook
  loaded?: Hook
  /** Starts again, closes, or puts the document's list in its place. */
  saved?: { done?: string; then?: 'again' | 'back' | 'list' }
}

// ---- Screens ------------------------------------------------------------------------------------

export const list = (it: List) => ({ ...it, screen: 'list' as const })
export const query = (it: Query) => ({ ...it, screen: 'query' as const })
export const source = (it: Source) => ({ ...it, screen: 'source' as const })
export const details = (it: Details) => ({ ...it, screen: 'details' as const })
/** In an approver's inbox: the server says whether to decide or to recall, and lines have no buttons. */
export const approval = (it: Details) => ({ ...it, screen: 'approval' as const })
/** Made by hand: starts empty or from the lines kept on the phone, offers goods, and is ready for the next one after a save. */
export const create = (it: Form) => ({ ...it, screen: 'create' as const })
/** Made from sources that were ticked. */
export const cite = (it: Form) => ({ ...it, screen: 'cite' as const })
export const update = (it: Form) => ({ ...it, screen: 'update' as const })

type Engine = ReturnType<
  typeof list | typeof query | typeof source | typeof details | typeof approval | typeof create | typeof cite | typeof update
>
/** `view` is a component beside the definition, named by its file, that draws the screen in place of the engine's. */
export type Screen = Engine & { view?: string }
export const drawnBy = <S extends Engine>(view: string, screen: S) => ({ ...screen, view })

// What a form sends becomes a document.
import type { Check, Form, Row } from '../src/lib/document/definition'
import { total } from './archive'
import type { Archive, Document } from './archive'
import { day } from './days'
import type { Kind } from './kinds'
import type { Lineage } from './lineage'
import type { Person } from './people'
import { blank, complete, plain } from './records'
import type { Sources } from './sources'
import { Refusal, same, texts } from './wire'
import type { Params } from './wire'

/** Which form it was doesn't travel, so only what all of them agree on is asked for. */
const common = (forms: Form[], of: (form: Form) => string[] | undefined) =>
  (of(forms[0]) ?? []).filter(member => forms.every(form => of(form)?.includes(member)))

/** Members, and what is said when they are empty. */
const messages = (forms: Form[], of: (form: Form) => Record<string, Check> | undefined) =>
  Object.entries(of(forms[0]) ?? {}).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string' && forms.every(form => of(form)?.[entry[0]] === entry[1]),
  )

function refuseWithout(members: string[], record: Row, what: string) {
  // Undefined alone counts as missing: an empty text or null gets through here, and it is the
  // checks with their own messages that refuse empty values.
  const missing = members.filter(member => record[member] === undefined)
  if (missing.length) throw new Refusal(`${what} 缺少字段：${missing.join('、')}`)
}

/** Tables travel as JSON texts with an empty title. */
function table(params: Params, name: string, members: string[]): Row[] {
  const [text] = texts(params, [name])
  let sent: Row | undefined
  try {
    sent = JSON.parse(text)
  } catch {
    throw new Refusal(`参数不是 JSON：${name}`)
  }
  // The optional chaining lets a text of null end in this refusal instead of a TypeError.
  if (sent?.title !== '' || !Array.isArray(sent.data)) throw new Refusal(`参数应含 title 和 data：${name}`)
  return sent.data.map((line: Row, index: number) => {
    // A line is checked as it was sent, before complete works on it.
    refuseWithout(members, line, name)
    return complete(plain(line, `第${index + 1}条`))
  })
}

/** The header as a form sends it. */
export function mapOf({ map }: Params): Row {
  if (typeof map !== 'object' || !map) throw new Refusal('缺少参数：map')
  return map
}

export function createSaving(archive: Archive, lineage: Lineage, sources: Sources) {
  /** Nobody cites more than there is left. */
  function refuseTooMuch(kind: Kind, header: Row, records: Row[]) {
    for (const link of sources.linksOf(kind)) {
      // Sums are kept per source record, since several lines may cite the same one. With 10 left,
      // lines of 6 and 5 pass at 6 and fail at 11, and the message names the second line.
      const wanted = new Map<Row, number>()
      for (const record of records) {
        const place = lineage.sourceOf(header, record, link)
        if (!place) continue
        // A link by 'once' counts citations, whatever their size; the others add up the amount or
        // the quantity.
        const quantity = link.by === 'once' ? 1 : record[link.by === 'money' ? kind.count.amount : kind.count.quantity]
        wanted.set(place.record, (wanted.get(place.record) ?? 0) + quantity)
        const left = sources.rest(link, place)
        if (wanted.get(place.record)! <= left) continue
        throw new Refusal(`第${record[kind.lineKey] ?? 1}条数量超出${link.title}的可引用数量 ${left}`)
      }
    }
  }

  /** Writes a new document, or over the `old` one. */
  return function save(kind: Kind, forms: Form[], params: Params, user: Person, old?: Document) {
    const map = mapOf(params)
    refuseWithout(
      common(forms, form => form.sends),
      map,
      'map',
    )
    for (const [member, said] of messages(forms, form => form.checks)) {
      // Blanks count as empty, but a 0 passes because it is turned into text first. The checks on
      // lines further down refuse a 0 as well.
      if (!String(map[member] ?? '').trim()) throw new Refusal(said)
    }
    const header = complete(plain(map))
    // The sent number decides which link the document came by; without a match it is named as made
    // by hand.
    const source = sources.linksOf(kind).find(({ number }) => header.GenerationTypeNumber === number)
    header.GenerationTypeName = source ? source.title + '创建' : '手工创建'
    header.BillDate ||= day()

    const tables: Record<string, Row[]> = {}
    if (forms.some(form => form.lines && !form.lines.unsent)) {
      const members = common(forms, form => form.lines?.sends)
      tables.SubTable = table(params, 'SubTable', members).map((line, index) => {
        // When a document is changed, a line is laid over the old one of the same number, so
        // members that the form doesn't send keep their values.
        const before = old?.tables.SubTable?.find(other => same(other[kind.lineKey], line[kind.lineKey]))
        // A line without a number gets its position, counted from 1.
        const number = line[kind.lineKey] || index + 1
        return blank({ ...before, ...line, [kind.lineKey]: number }, kind.tables.SubTable)
      })
      for (const [member, said] of messages(forms, form => form.lines?.checks)) {
        const bad = tables.SubTable.find(line => !line[member])
        if (bad) throw new Refusal(said.replace('第n', '第' + bad[kind.lineKey]))
      }
      const required = forms.every(form => form.lines?.required) && forms[0].lines?.required
      if (required && !tables.SubTable.length) throw new Refusal(required)
    }
    for (const { table: name, sends } of Object.values(forms[0].tables ?? {})) {
      if (name && sends) tables[name] = table(params, name, sends)
    }

    // Keys and numbers are given here, whatever the form holds.
    for (const record of [header, ...(tables.SubTable ?? [])]) delete record[kind.key]
    // Without its number, the header can be assigned over an old document below and leave that
    // document's number alone.
    delete header[kind.number]
    // The old version must not count against itself. If it cites 6 of 10 and now wants 8, 4 would
    // be left with it in place and the change refused. This has to come before refuseTooMuch.
    if (old) lineage.leave(old)
    try {
      // A document sent without lines is measured by its header. Nothing of an old document has
      // been touched yet, so a refusal here leaves its contents as they were.
      refuseTooMuch(kind, header, tables.SubTable ?? [header])
      const document = old ?? archive.add(kind, 1, blank(header, kind.tables.MainTable), tables, user)
      Object.assign(document.header, header)
      Object.assign(document.tables, tables)
      total(document)
      if (!old) lineage.enter(document)
    } finally {
      // The old document goes back into the lineage whether the save succeeded or was refused;
      // otherwise a refusal would free what it cites.
      if (old) lineage.enter(old)
    }
    return {}
  }
}

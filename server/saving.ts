// Takes what forms send: refuses what is incomplete, and keeps the rest as plain values with their names.
import type { Check, Form, Row } from '../src/lib/document/definition'
import { lines, total } from './archive'
import type { Archive, Document } from './archive'
import { day } from './days'
import type { Kind } from './kinds'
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
  if (sent?.title !== '' || !Array.isArray(sent.data)) throw new Refusal(`参数应含 title 和 data：${name}`)
  for (const line of sent.data) refuseWithout(members, line, name)
  return sent.data.map((line: Row) => complete(plain(line)))
}

/** The header as a form sends it. */
export function mapOf({ map }: Params): Row {
  if (typeof map !== 'object' || !map) throw new Refusal('缺少参数：map')
  return map
}

export function createSaving(archive: Archive, sources: Sources) {
  /** Nobody cites more than there is left. */
  function refuseTooMuch(kind: Kind, rows: Row[], old?: Document) {
    for (const link of sources.links(kind)) {
      const leftOf = sources.left(link, old)
      const wanted = new Map<string, number>()
      for (const line of rows) {
        if (!line[link.main]) continue
        const source = `${line[link.main]},${link.whole || line[link.sub]}`
        const quantity = (wanted.get(source) ?? 0) + (link.counted ? line[kind.quantity] : 1)
        wanted.set(source, quantity)
        const left = leftOf(line)
        if (quantity > left) throw new Refusal(`第${line[kind.lineKey]}条数量超出${link.title}的可引用数量 ${left}`)
      }
    }
  }

  /** Writes a new document, or over the `old` one. */
  return function save(kind: Kind, forms: Form[], params: Params, user: Person, old?: Document) {
    const map = mapOf(params)
    const members = common(forms, form => form.sends)
    refuseWithout(members, map, 'map')
    for (const [member, said] of messages(forms, form => form.checks)) {
      if (!String(map[member] ?? '').trim()) throw new Refusal(said)
    }
    const header = complete(plain(map))
    const source = sources.links(kind).find(({ name }) => header.GenerationTypeNumber === name + 'Create')
    header.GenerationTypeName = source ? source.title + '创建' : '手工创建'
    header.BillDate ||= day()

    const tables: Record<string, Row[]> = {}
    if (forms.some(form => form.lines)) {
      const members = common(forms, form => form.lines?.sends)
      tables.SubTable = table(params, 'SubTable', members).map((line, index) => {
        const before = old && lines(old).find(other => same(other[kind.lineKey], line[kind.lineKey]))
        return blank({ ...before, ...line, [kind.lineKey]: line[kind.lineKey] || index + 1 }, kind.tables.SubTable)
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
    refuseTooMuch(kind, tables.SubTable ?? [header], old)

    // Keys and numbers are given here, whatever the form holds.
    for (const record of [header, ...(tables.SubTable ?? [])]) delete record[kind.key]
    delete header[kind.number]
    const document = old ?? archive.add(kind, 1, blank(header, kind.tables.MainTable), tables, user)
    Object.assign(document.header, header)
    Object.assign(document.tables, tables)
    total(document)
    return {}
  }
}

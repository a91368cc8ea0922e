// What a form sends becomes a document.
import { handmade, trimmed } from '../../src/lib/document/definition'
import type { Check, Form, Row } from '../../src/lib/document/definition'
import type { Content, Writing } from '../types/record'
import { Refusal, same } from '../wire'
import type { Params } from '../wire'
import { day } from '../world/days'
import type { Person } from '../world/people'
import { recordsOf, total } from './archive'
import type { Archive, Document } from './archive'
import { handedOn, paidFor } from './drafts'
import type { Kind, Link } from './kinds'
import type { Lineage, Place } from './lineage'
import type { Links } from './links'
import { unclaimed } from './outcomes'
import { payloadOf, refuseWithout } from './payload'
import type { Pictures } from './pictures'
import { blank, complete, plain } from './records'
import { refuseLost } from './sources'
import type { Sources } from './sources'

/** Which form it was doesn't travel, so only what all of them agree on is asked for. */
const common = (forms: Form[], of: (form: Form) => string[] | undefined) =>
  (of(forms[0]) ?? []).filter(member => forms.every(form => of(form)?.includes(member)))

/** Members, and what is said when they are empty. */
const messages = (forms: Form[], of: (form: Form) => Record<string, Check> | undefined) =>
  Object.entries(of(forms[0]) ?? {}).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string' && forms.every(form => of(form)?.[entry[0]] === entry[1]),
  )

export function createSaving(archive: Archive, links: Links, lineage: Lineage, sources: Sources, pictures: Pictures) {
  /** What each phone last made a draft of, by link, for forms that don't say it. */
  const drafted = new Map(links.all.map(link => [link, new Map<unknown, Place[]>()]))

  /** What documents are made of still stands, and all of them together take no more than there is left. */
  function check(kind: Kind, ...writings: Content[]) {
    const wanted = new Map<Row, number>()
    for (const { header, tables } of writings) {
      for (const record of recordsOf({ kind, header, tables })) {
        for (const [link, place] of lineage.nearest(kind, header, record)) {
          const { by, whole, title } = link
          refuseLost(link, place, record)
          const part = by === 'once' ? 1 : record[by === 'money' ? kind.count.amount : kind.count.quantity]
          const before = by === 'once' && whole ? 0 : (wanted.get(place.record) ?? 0)
          wanted.set(place.record, before + part)
          const limits = [
            [before + part, link.again ? Infinity : sources.rest(link, place)],
            // Nobody sets off more of a loan than is owed.
            [record[kind.count.amount], unclaimed(place)],
          ]
          for (const [taken, left] of limits) {
            const which = record === header ? '' : `第${record[kind.lineKey] ?? 1}条`
            const isCited = by === 'once' && left <= 0 && place.document.takes.length
            if (taken > left && isCited) throw new Refusal(`${which}${title}已被引用`)
            if (taken > left) throw new Refusal(`${which || '数量'}超出${title}，只剩${Math.max(0, left)}`)
          }
        }
      }
    }
  }

  /** Payments name a bill, not its line: each pays the next that was ticked, or else the closest in its money. */
  function findLines(kind: Kind, { header, tables }: Writing, phone: unknown) {
    const link = links.of(kind).find(({ number }) => number === header.GenerationTypeNumber)
    if (link?.by !== 'money' || link.whole) return
    const ticked = drafted.get(link)!.get(phone) ?? []
    const paid = new Set<Row>()
    for (const line of tables.SubTable) {
      const document = archive.look(link.from, line[link.main])
      if (!document) continue
      const open = document.tables[link.table.name]
        .filter(record => !paid.has(record))
        .map(record => ({ record, left: sources.rest(link, { document, record }) }))
        .sort((one, other) => one.left - other.left)
      const next = ticked.find(({ record }) => open.some(it => it.record === record))
      const found = next ?? open.find(({ left }) => left >= line[kind.count.amount])
      if (!found) throw new Refusal(`第${line[kind.lineKey]}条超出${link.title}，只剩${open.at(-1)?.left ?? 0}`)
      paid.add(found.record)
      line[link.sub] = found.record[link.table.key]
    }
  }

  /** Some forms don't say which source they were filled from: it is what their phone ticked, unless that is another product. */
  function remind(kind: Kind, { header, tables }: Writing, phone: unknown) {
    for (const link of links.of(kind)) {
      const isSaid = [header, ...Object.values(tables).flat()].some(record => link.main in record)
      const ticked = drafted.get(link)!.get(phone) ?? []
      const source = ticked.find(({ record }) => same(record.MatInCode, header.MatInCode))
      if (link.number === header.GenerationTypeNumber && !isSaid) header[link.main] = source?.document.id
    }
  }

  /** What a form doesn't send, the new document has from its sources. */
  function inherit(kind: Kind, { header, tables }: Writing) {
    const fill = (record: Row, members: Iterable<string> = []) => {
      for (const [link, { document, record: source }] of lineage.nearest(kind, header, record)) {
        if (link.by === 'money') Object.assign(record, paidFor(link.from, { document, record: source }))
        for (const member of members) record[member] ??= source[member] ?? document.header[member]
      }
      blank(record, members)
    }
    // What becomes a document of its own has to know what a header knows, and each knows it of its own source.
    const { becomes } = kind.type
    const also = becomes ? kind.tables.MainTable : []
    for (const name of new Set(['SubTable', ...kind.taking])) {
      for (const record of tables[name] ?? []) fill(record, [...(kind.tables[name] ?? []), ...also])
    }
    if (becomes) return
    // Lines know where a document comes from, too.
    for (const [link, { document }] of lineage.nearest(kind, header, tables.SubTable?.[0] ?? {})) {
      for (const [member, value] of Object.entries(handedOn(link, document))) header[member] ??= value
    }
    fill(header, kind.tables.MainTable)
    const others = Object.keys(kind.tables).filter(name => name !== 'MainTable')
    for (const [{ whole }, { document }] of lineage.nearest(kind, header, header)) {
      for (const name of whole ? others : []) tables[name] ??= structuredClone(document.tables[name] ?? [])
    }
  }

  /** What was sent, by the table that it belongs to, and what an `old` document has beside that. */
  function read(kind: Kind, forms: Form[], params: Params, old?: Document): Writing {
    const sent = payloadOf(params)
    const { map } = sent
    refuseWithout(
      common(forms, form => form.sends),
      map,
      'map',
    )
    for (const [member, message] of messages(forms, form => form.checks)) {
      if (!trimmed(map[member])) throw new Refusal(message)
    }
    const said = complete(plain(map))
    // Keys and numbers are given here, whatever the form holds.
    for (const member of [kind.key, kind.number]) delete said[member]
    const header: Row = { ...old?.header, ...said }
    const source = links.of(kind).find(({ number }) => said.GenerationTypeNumber === number)
    if (said.GenerationTypeNumber) header.GenerationTypeName = source ? source.title + '创建' : handmade.GenerationTypeName
    header.BillDate ||= day()

    const tables: Record<string, Row[]> = {}
    if (forms.some(form => form.lines && !form.lines.unsent)) {
      const members = common(forms, form => form.lines?.sends)
      // Other goods may have got the number of a line that was deleted.
      const before = ({ [kind.lineKey]: key, MatInCode }: Row) =>
        old?.tables.SubTable?.find(line => same(line[kind.lineKey], key) && same(line.MatInCode, MatInCode ?? line.MatInCode))
      // Who sends an empty line has said everything in the header.
      const rest = (line: Row) => (Object.keys(line).length ? before(line) : header)
      tables.SubTable = sent.table('SubTable', members).map(line => ({ ...rest(line), ...line }))
      tables.SubTable.forEach((line, index) => (line[kind.lineKey] ||= index + 1))
      for (const [member, message] of messages(forms, form => form.lines?.checks)) {
        const bad = tables.SubTable.find(line => !line[member])
        if (bad) throw new Refusal(message.replace('第n', '第' + bad[kind.lineKey]))
      }
      const required = forms.every(form => form.lines?.required) && forms[0].lines?.required
      if (required && !tables.SubTable.length) throw new Refusal(required)
    }
    for (const { table: name, sends } of Object.values(forms[0].tables ?? {})) {
      if (name && sends) tables[name] = sent.table(name, sends)
    }
    for (const name of sent.others) tables[name] ??= sent.table(name)
    for (const line of tables.SubTable ?? []) delete line[kind.key]
    const writing = { header, tables, seed: kind.name }
    kind.type.received?.(writing)
    total({ kind, header, tables }, said)
    return writing
  }

  return {
    /** To be told what was ticked for a draft. */
    remember: (link: Link, phone: unknown, ticked: Place[]) => void drafted.get(link)!.set(phone, ticked),

    insert(kind: Kind, params: Params, user: Person): Document[] {
      const sent = read(kind, kind.forms.Insert, params)
      remind(kind, sent, params.uuid)
      findLines(kind, sent, params.uuid)
      inherit(kind, sent)
      const writings = kind.type.becomes?.(sent) ?? [sent]
      check(kind, ...writings)
      return writings.map(({ header, tables }) => {
        pictures.keep(tables)
        const document = archive.add(kind, 1, header, tables, user)
        lineage.enter(document)
        return document
      })
    },

    update(kind: Kind, params: Params, old: Document) {
      const sent = read(kind, kind.forms.Update, params, old)
      inherit(kind, sent)
      lineage.without(old, () => check(kind, sent))
      pictures.keep(sent.tables)
      lineage.leave(old)
      Object.assign(old.header, sent.header)
      Object.assign(old.tables, sent.tables)
      lineage.enter(old)
    },

    /** What was saved some time ago has to hold still. */
    confirm: (document: Document) => lineage.without(document, () => check(document.kind, document)),
  }
}

export type Saving = ReturnType<typeof createSaving>

// What is done with documents, the same for every kind: list, read, save, submit, recall, delete, close.
import type { List } from '../../src/lib/document/definition'
import { pathOf } from '../../src/lib/document/keys'
import { phaseOf, recordsOf, sign, statusRows } from '../documents/archive'
import type { Archive, Document } from '../documents/archive'
import type { Asked, Kind, View } from '../documents/kinds'
import type { Lineage } from '../documents/lineage'
import type { Outcomes } from '../documents/outcomes'
import { payloadOf } from '../documents/payload'
import type { Saving } from '../documents/saving'
import { stepsFor } from '../documents/steps'
import type { Stock } from '../documents/stock'
import { key, page, Refusal, same, texts } from '../wire'
import type { Params, Service } from '../wire'
import { day } from '../world/days'
import type { Person } from '../world/people'
import { filtered } from './filter'

type Services = Record<string, Service<Person>>

export function createDocuments(archive: Archive, lineage: Lineage, outcomes: Outcomes, stock: Stock, save: Saving) {
  /** What vouchers have finished, with the state before, in case they are recalled. */
  const finished = new Map<Document, { source: Document; tab: number }[]>()

  /** What asked for goods is done with when all of them have come or gone. */
  function finish(voucher: Document) {
    const isOver = ({ kind: { type, count }, tables }: Document) =>
      Object.values(type.followers ?? {}).some(name => name === voucher.kind.name) &&
      tables.SubTable.every(
        line =>
          line.IsClosed ||
          (lineage.takenBy(line, voucher.kind, 'all', 'quantity') >= line[count.quantity] &&
            lineage.madeOf(line, voucher.kind).every(other => phaseOf(other) !== 'draft')),
      )
    const sources = recordsOf(voucher).flatMap(record => lineage.ancestors({ document: voucher, record }))
    const over = [...new Set(sources.map(({ document }) => document))].filter(
      source => !source.kind.type.stock && phaseOf(source) === 'open' && isOver(source),
    )
    finished.set(
      voucher,
      over.map(source => ({ source, tab: source.tab })),
    )
    for (const source of over) source.tab = source.kind.phases.indexOf('done') + 1
  }

  function submit(document: Document, user: Person) {
    stock.move(document)
    document.tab = 2
    document.steps = stepsFor(document.kind)
    sign(document, user, day())
    if (document.kind.type.stock) finish(document)
  }

  const listing = (kind: Kind, { filter }: List): Services => ({
    getStatusDetail() {
      const tabs = archive.of(kind).map(({ tab }) => tab)
      return { data: statusRows(kind.status, kind.tabs.length, tabs) }
    },
    getList(params) {
      const [code] = texts(params, [kind.status + 'StatusCode'])
      if (!/^0[1-9]$/.test(code) || !kind.tabs[Number(code) - 1]) throw new Refusal(`状态不存在：${code}`)
      const found = archive.of(kind).filter(({ tab }) => `0${tab}` === code)
      return page(filtered(found.reverse().flatMap(outcomes.rows), filter, params), params)
    },
  })

  const reading = ({ kind, doc }: View): Services => ({
    getOne(params) {
      const document = archive.find(kind, key(params, doc.loadedBy ?? 'id'))
      const state = kind.type.states && { [kind.status + 'StatusCode']: kind.type.states[document.tab - 1] }
      return { data: { MainTable: [{ ...outcomes.header(document), ...state }], ...outcomes.tables(document) } }
    },
  })

  function changing({ kind, doc, details, actions }: View): Services {
    const own = (params: Params) => archive.find(kind, key(params, doc.actedOnBy ?? kind.key))
    function draft(document: ReturnType<typeof own>) {
      if (phaseOf(document) !== 'draft') throw new Refusal('单据已提交，不能操作')
      return document
    }
    const { Insert, Update } = kind.forms

    const usual: Services = {
      ...(Insert.length && { Insert: (params, user) => save.insert(kind, params, user) }),
      ...(Update.length && {
        Update: params => save.update(kind, params, draft(archive.find(kind, key(payloadOf(params).map, kind.key)))),
      }),

      Check(params, user) {
        submit(draft(own(params)), user)
        return {}
      },

      Abandon(params) {
        const document = own(params)
        if (phaseOf(document) === 'draft') throw new Refusal('单据未提交')
        if (lineage.isCited(document)) throw new Refusal('单据已被引用，不能撤回')
        if (document.tab !== 2 || document.steps.some(({ IsPass }) => IsPass)) throw new Refusal('单据已处理，不能撤回')
        stock.move(document, 'back')
        for (const { source, tab } of finished.get(document) ?? []) source.tab = tab
        finished.delete(document)
        document.tab = 1
        document.steps = []
        sign(document)
        return {}
      },

      Delete(params) {
        const document = draft(own(params))
        lineage.leave(document)
        archive.remove(document)
        return {}
      },

      ...(details?.close && {
        Close(params) {
          const document = own(params)
          const lines = document.tables.SubTable
          const line = lines.find(line => same(line[kind.lineKey], key(params, details.closeAs ?? 'RequisiteSubID')))
          if (!line) throw new Refusal('货品行不存在')
          if (line.IsClosed) throw new Refusal('货品行已关闭')
          line.IsClosed = true
          const closed = kind.phases.indexOf('closed') + 1
          if (closed && phaseOf(document) !== 'draft' && lines.every(line => line.IsClosed)) document.tab = closed
          return {}
        },
      }),
    }

    /** What only this type can do moves it to another state, or only asks something. */
    const step =
      ({ path, then }: Asked): Service<Person> =>
      params => {
        const document = own(params)
        const said = kind.type.answers?.[path]?.(document.header, stock.of)
        if (said) throw new Refusal(said)
        if (!then) return {}
        const tab = kind.type.moves?.[path] ?? document.tab + 1
        if (!kind.tabs[tab - 1] || Math.abs(tab - document.tab) !== 1) throw new Refusal('单据状态已变化，请刷新后重试')
        document.tab = tab
        Object.assign(document.header, kind.type.marks?.[path])
        return {}
      }
    return { ...Object.fromEntries(actions.map(action => [action.path, step(action)])), ...usual }
  }

  return {
    submit,
    services(view: View): Services {
      const { kind, doc, list } = view
      const services = { ...(list && listing(kind, list)), ...reading(view), ...(doc.name === kind.name && changing(view)) }
      return Object.fromEntries(Object.entries(services).map(([action, service]) => [pathOf(doc, action), service]))
    },
  }
}

export type Documents = ReturnType<typeof createDocuments>

// What is done with documents, the same for every kind: list, read, save, submit, recall, delete, close.
import type { List } from '../../src/lib/document/definition'
import { pathOf } from '../../src/lib/document/keys'
import { sign } from '../documents/archive'
import type { Archive, Document } from '../documents/archive'
import type { Asked, Kind, View } from '../documents/kinds'
import type { Lineage } from '../documents/lineage'
import { rowsOf, tablesOf, wholeOf } from '../documents/outcomes'
import { payloadOf } from '../documents/payload'
import { phaseOf, tabOf, tabsOf } from '../documents/progress'
import type { Saving } from '../documents/saving'
import type { Sources } from '../documents/sources'
import { stepsFor } from '../documents/steps'
import type { Stock } from '../documents/stock'
import { key, page, Refusal, same, statusRows, texts } from '../wire'
import type { Params, Service, Services } from '../wire'
import { day } from '../world/days'
import type { Person } from '../world/people'
import { filtered } from './filter'

/** The tab under which documents stand that were just submitted. */
const submitted = ({ phases }: Kind) => phases.findIndex((phase, index) => index > 0 && phase !== 'nobody') + 1

/**
 * Both results share the archive's documents and change them in place: submit moves one on, also
 * for services that have just saved it, and services turns a view into handlers by path.
 */
export function createDocuments(archive: Archive, lineage: Lineage, stock: Stock, sources: Sources, save: Saving) {
  // An empty SubTable is refused, while a document that has no such table passes. Tab and steps
  // change last, so if confirm or move throws, the document still stands where it stood.
  function submit(document: Document, user: Person) {
    if (document.tables.SubTable?.length === 0) throw new Refusal('单据没有明细，不能提交')
    save.confirm(document)
    stock.move(document)
    // What was closed before it came back is wanted again.
    for (const line of document.tables.SubTable ?? []) line.IsClosed = false
    // Tabs count from 1 and phases from 0: phases draft, nobody, open give index 2 and so tab 3.
    document.tab = submitted(document.kind)
    document.steps = stepsFor(document.kind)
    sign(document, user, day())
  }

  const listing = (kind: Kind, list: List): Services => ({
    getStatusDetail() {
      return { data: statusRows(kind.status, kind.tabs.length, tabsOf(archive.of(kind))) }
    },
    getList(params) {
      const [code] = texts(params, [kind.status + 'StatusCode'])
      // Code 03 stands for kind.tabs[2]. The pattern keeps 00 and anything longer away from the
      // lookup.
      if (!/^0[1-9]$/.test(code) || !kind.tabs[Number(code) - 1]) throw new Refusal(`状态不存在：${code}`)
      const found = archive.of(kind).filter(document => `0${tabOf(document)}` === code)
      // The filter above made a new array, so reversing it leaves the archive's order alone. A
      // document may yield several rows, and pages count rows, not documents.
      return page(filtered(found.reverse().flatMap(rowsOf), list, params), params)
    },
  })

  const reading = ({ kind, doc }: View): Services => ({
    getOne(params) {
      const document = archive.find(kind, key(params, doc.loadedBy ?? 'id'))
      const state = kind.type.states && { [kind.status + 'StatusCode']: kind.type.states[tabOf(document) - 1] }
      // The state is spread last and wins over a header member of the same name. Kinds without
      // states add nothing.
      return { data: { MainTable: [{ ...wholeOf(document), ...state }], ...tablesOf(document) } }
    },
  })

  function changing({ kind, doc, details, actions }: View): Services {
    const own = (params: Params) => archive.find(kind, key(params, doc.actedOnBy ?? kind.key))
    // Hands the document back, so that the check can wrap a lookup and run before anything is
    // changed.
    function draft(document: ReturnType<typeof own>) {
      if (phaseOf(document) !== 'draft') throw new Refusal('单据已提交，不能操作')
      return document
    }
    const { Insert, Update } = kind.forms

    const usual: Services = {
      ...(Insert.length && { Insert: (params, user) => void save.insert(kind, params, user) }),
      ...(Update.length && {
        // The key comes from the payload here, not from the parameters themselves as in the other
        // actions.
        Update: params => void save.update(kind, params, draft(archive.find(kind, key(payloadOf(params).map, kind.key)))),
      }),

      Check(params, user) {
        submit(draft(own(params)), user)
      },

      // All refusals come before the first change. The document must still stand under the tab
      // that submit gave it, with no step passed; then the stock movement is taken back and the
      // steps go, as submit makes new ones.
      Abandon(params) {
        const document = own(params)
        if (phaseOf(document) === 'draft') throw new Refusal('单据未提交')
        if (document.takes.length || sources.isNeeded(document)) throw new Refusal('单据已被引用，不能撤回')
        if (document.tab !== submitted(kind) || document.steps.some(({ IsPass }) => IsPass))
          throw new Refusal('单据已处理，不能撤回')
        stock.move(document, 'back')
        document.tab = 1
        document.steps = []
        sign(document)
      },

      Delete(params) {
        const document = draft(own(params))
        lineage.leave(document)
        archive.remove(document)
      },

      ...(details?.close && {
        Close(params) {
          const document = own(params)
          const lines = document.tables.SubTable
          const line = lines.find(line => same(line[kind.lineKey], key(params, details.closeAs ?? 'RequisiteSubID')))
          if (!line) throw new Refusal('货品行不存在')
          if (line.IsClosed) throw new Refusal('货品行已关闭')
          // Who wants less of a draft changes it, approvers decide on what they see, and what is done has nothing to give up.
          if (phaseOf(document) !== 'open') throw new Refusal(`单据${kind.tabs[tabOf(document) - 1]}，不能关闭货品行`)
          line.IsClosed = true
          // Closing the last open line closes the document: with two of three lines closed it
          // stays where it is.
          if (lines.every(line => line.IsClosed)) document.tab = kind.phases.indexOf('closed') + 1
        },
      }),
    }

    /** What only this type can do moves it to another state, or only asks something. */
    const step =
      ({ path, then }: Asked): Service =>
      params => {
        const document = own(params)
        // An answer is a reason to refuse. Without one, an action that has no `then` ends here and
        // changes nothing.
        const said = kind.type.answers?.[path]?.(document.header, stock.of)
        if (said) throw new Refusal(said)
        if (!then) return
        const before = tabOf(document)
        const tab = kind.type.moves?.[path] ?? before + 1
        // A move goes to a neighbouring tab. If an action leads to tab 3, it works from tab 2, but
        // sent a second time it finds the document at 3 already and is refused.
        if (!kind.tabs[tab - 1] || Math.abs(tab - before) !== 1) throw new Refusal('单据状态已变化，请刷新后重试')
        if (tab < before && document.takes.length) throw new Refusal('单据已被引用，不能撤回')
        document.tab = tab
        Object.assign(document.header, kind.type.marks?.[path])
      }
    // The usual services are spread last, so they win over an action with the same path.
    return { ...Object.fromEntries(actions.map(action => [action.path, step(action)])), ...usual }
  }

  return {
    submit,
    services(view: View): Services {
      const { kind, doc, list } = view
      // Handlers that change something exist only under the kind's own name; other views of it can
      // just read.
      const services = { ...(list && listing(kind, list)), ...reading(view), ...(doc.name === kind.name && changing(view)) }
      return Object.fromEntries(Object.entries(services).map(([action, service]) => [pathOf(doc, action), service]))
    },
  }
}

export type Documents = ReturnType<typeof createDocuments>

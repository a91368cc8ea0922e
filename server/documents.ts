// What is done with documents, the same for every kind: list, read, save, submit, recall, delete, close.
import type { List } from '../src/lib/document/definition'
import { stepsFor } from './approvals'
import { headerOf, lines, phaseOf, sign, statusRows } from './archive'
import type { Archive, Document } from './archive'
import { citingServices } from './citing'
import { day } from './days'
import { filtered } from './filter'
import { goodsOf, stockOf } from './goods'
import { path } from './kinds'
import type { Kind } from './kinds'
import type { Person } from './people'
import { createSaving, mapOf } from './saving'
import type { Sources } from './sources'
import { key, page, Refusal, same, texts } from './wire'
import type { Params, Service } from './wire'

/**
 * Handlers by name: the builders below use bare action names, and `services` turns these into full
 * paths at the end.
 */
type Services = Record<string, Service<Person>>

/**
 * Asks about goods, not about a document, so nothing here depends on a kind. An unknown code is
 * refused before any stock is looked up.
 */
export function stockQuery(params: Params) {
  const item = goodsOf(key(params, 'MatInCode'))
  if (!item) throw new Refusal('货品不存在')
  return { data: { InventorylTable: stockOf(item) } }
}

/** By which name the key of a line travels that is to be closed. */
const closedLine = ({ doc }: Kind) =>
  /^(SC(?!DeliveryOut|PickApprise)|CGBuyOrder|CGInspect)/.test(doc.name) ? 'OrderSubID' : 'RequisiteSubID'

/** Production plans tell their state by a word. */
const words = ['Established', 'Confirmation', 'Release', 'Executive', 'Complete']
/**
 * Tabs count from 1, so tab 3 reads `words[2]`, 'Release'. For other kinds this is `false`, which
 * adds nothing when spread.
 */
const word = ({ kind, tab }: Document) => /^SCPRC/.test(kind.doc.name) && { [kind.status + 'StatusCode']: words[tab - 1] }

export function createDocuments(archive: Archive, sources: Sources) {
  const save = createSaving(archive, sources)

  function listing(kind: Kind, { filter }: List): Services {
    return {
      getStatusDetail() {
        const tabs = archive.of(kind).map(({ tab }) => tab)
        return { data: statusRows(kind.status, kind.tabs.length, tabs) }
      },
      getList(params) {
        const [code] = texts(params, [kind.status + 'StatusCode'])
        // The code has to be a zero and one digit, and the kind needs a tab there: '03' looks for
        // `tabs[2]`, while '00' and '10' fail the pattern.
        if (!/^0[1-9]$/.test(code) || !kind.tabs[Number(code) - 1]) throw new Refusal(`状态不存在：${code}`)
        const found = archive.of(kind).filter(({ tab }) => `0${tab}` === code)
        // `filter` made a new array, so reversing it in place leaves the archive's order alone.
        // Filtering comes before paging, so that pages are cut from the matches.
        return page(filtered(found.reverse().map(headerOf), filter, params), params)
      },
    }
  }

  function reading(kind: Kind): Services {
    return {
      getOne(params) {
        const document = archive.find(kind, key(params, 'id'))
        return { data: { MainTable: [{ ...headerOf(document), ...word(document) }], ...sources.tablesOf(document) } }
      },
      InventoryQuery: stockQuery,
    }
  }

  /** Whatever else is done to a document moves it a state on, or back. */
  const move =
    (kind: Kind, action: string): Service<Person> =>
    params => {
      const document = sources.findToChange(kind, key(params, kind.key))
      const tab = document.tab + (/^(Retract|Recall|Undo)/.test(action) ? -1 : 1)
      // Checked before anything is assigned, so a refused move leaves the document where it was.
      // Going back from tab 1 gives 0 and finds no tab, and neither does going on from the last
      // one.
      if (!kind.tabs[tab - 1]) throw new Refusal('单据状态已变化，请刷新后重试')
      document.tab = tab
      return {}
    }

  function changing(kind: Kind): Services {
    const own = (params: Params) => sources.findToChange(kind, key(params, kind.key))
    // Update, Check and Delete all pass through here, so a document that has left its draft phase
    // can't be edited, submitted twice or deleted.
    function draft(params: Params) {
      const document = own(params)
      if (phaseOf(document) !== 'draft') throw new Refusal('单据已提交，不能操作')
      return document
    }
    const { Insert, Update } = kind.forms

    // An empty form list spreads as 0, so that kind gets no such handler. The kind's own actions
    // come last and would replace a handler of the same name; those without `then` answer but
    // change nothing.
    return {
      ...(Insert.length && { Insert: (params, user) => save(kind, Insert, params, user) }),
      ...(Update.length && { Update: (params, user) => save(kind, Update, params, user, draft(mapOf(params))) }),

      Check(params, user) {
        const document = draft(params)
        document.tab = 2
        document.steps = stepsFor(kind)
        sign(document, user, day())
        return {}
      },

      Abandon(params) {
        const document = own(params)
        if (phaseOf(document) === 'draft') throw new Refusal('单据未提交')
        if (sources.isCited(document)) throw new Refusal('单据已被引用，不能撤回')
        // Only tab 2 leads back, and only while no step has passed: one agreement is enough to
        // hold the document there.
        if (document.tab !== 2 || document.steps.some(({ IsPass }) => IsPass)) throw new Refusal('单据已处理，不能撤回')
        document.tab = 1
        document.steps = []
        sign(document)
        return {}
      },

      Delete(params) {
        archive.remove(draft(params))
        return {}
      },

      Close(params) {
        const document = own(params)
        const line = lines(document).find(line => same(line[kind.lineKey], key(params, closedLine(kind))))
        if (!line) throw new Refusal('货品行不存在')
        if (line.IsClosed) throw new Refusal('货品行已关闭')
        line.IsClosed = true
        // Turns an index into a tab: a 'closed' at index 4 gives 5. Without such a phase it is 0,
        // and the document stays on its tab though all its lines are closed.
        const closed = kind.phases.indexOf('closed') + 1
        if (closed && phaseOf(document) !== 'draft' && lines(document).every(line => line.IsClosed)) document.tab = closed
        return {}
      },

      ...Object.fromEntries(kind.actions.map(action => [action.path, action.then ? move(kind, action.path) : () => ({})])),
    }
  }

  return {
    services(kind: Kind): Services {
      // Watched kinds can be listed and read, but get none of the changing handlers.
      const own = { ...(kind.list && listing(kind, kind.list)), ...reading(kind), ...(!kind.watched && changing(kind)) }
      return Object.assign(
        Object.fromEntries(Object.entries(own).map(([action, service]) => [path(kind.doc, action), service])),
        ...sources.links(kind).map(link => citingServices(kind, link, sources)),
      )
    },
  }
}

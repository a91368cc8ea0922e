// Source picking: the list of what can be cited, and the draft that is made of what was ticked.
import type { Row } from '../src/lib/document/definition'
import { filtered } from './filter'
import { buys, membersOf, path } from './kinds'
import type { Kind } from './kinds'
import type { Link } from './links'
import type { Person } from './people'
import { blank } from './records'
import type { Sources } from './sources'
import { page, Refusal, same } from './wire'
import type { Service } from './wire'

/** Drafts call the unit by a name that hangs on the module. */
const draftUnits: Record<string, string> = { XS: 'PS', CG: 'PR', KF: 'PU', SC: 'PU' }

export function citingServices(kind: Kind, link: Link, sources: Sources): Record<string, Service<Person>> {
  const screen = kind.sources[link.name]
  if (!screen) return {}
  const parts = screen.key.split(',')
  const members = membersOf(screen).MainTable
  const listed = () => sources.open(link).map(open => ({ open, row: blank(sources.listed(link, open, screen), members) }))

  /** The first tab lists what is open, further ones what was made of it. */
  const made: Service<Person> = params => page(filtered(sources.made(kind), screen.filter, params), params)
  const list: Service<Person> = (params, user) => {
    const state = `${screen.status ?? kind.status}StatusCode`
    if (screen.tabs && params[state] && params[state] !== '01') return made(params, user)
    const rows = listed().map(({ row }) => row)
    return page(filtered(rows, screen.filter, params), params)
  }

  const keepsPartner = !link.otherPartner && [kind, link.from].every(({ tables }) => tables.MainTable.has('BaccCode'))

  /** Finds what was ticked; how much was open then doesn't matter any more. */
  const make: Service<Person> = ({ id }) => {
    if (!Array.isArray(id) || !id.length) throw new Refusal('参数应为数组：id')
    const rows = listed()
    const picks = id.map(text => {
      const given = String(text).split(',')
      const found = rows.find(({ row }) => parts.every((part, at) => part.endsWith('Quantity') || same(row[part], given[at])))
      if (!found) throw new Refusal('所选单据已被引用，请刷新后重试')
      return found.open
    })
    const partners = new Set(picks.map(({ document }) => document.header.BaccCode))
    if (keepsPartner && partners.size > 1) throw new Refusal(`请选择同一${buys(kind) ? '供应商' : '客户'}的单据`)
    const { header, lines } = sources.cite(link, picks)
    return { data: { MainTable: [header], SubTable: lines.map(drafted) } }
  }

  const unit = draftUnits[kind.module] + 'Unit'
  function drafted(line: Row): Row {
    const names = {
      UnitName: unit + 'Name',
      UnitCode: unit + 'Code',
      UnitBaseRate: unit + 'BaseRate',
      [kind.quantity]: 'ReferQuantity',
    }
    for (const [name, called] of Object.entries(names)) {
      if (line[name] === undefined) continue
      line[called] = line[name]
      // Only sales leave it at these names.
      if (kind.module === 'XS') delete line[name]
    }
    return line
  }

  const drafts = kind.forms.Insert.flatMap(({ drafts }) =>
    typeof drafts === 'string' ? drafts : (drafts?.[screen.code ?? 1] ?? []),
  )
  return {
    [screen.path ?? path(kind.doc, 'Refer' + link.name)]: list,
    ...Object.fromEntries((screen.tabs ?? []).flatMap(tab => (typeof tab === 'string' ? [] : [[tab.path, made]]))),
    ...Object.fromEntries(drafts.map(action => [path(kind.doc, action), make])),
  }
}

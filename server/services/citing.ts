// Source picking: the list of what can be cited, and the draft that is made of what was ticked.
import type { Form, Row } from '../../src/lib/document/definition'
import { listPathOf, pathOf } from '../../src/lib/document/keys'
import { recordsOf } from '../documents/archive'
import type { Archive } from '../documents/archive'
import { isOfPartner } from '../documents/drafts'
import type { Cite } from '../documents/drafts'
import type { Kind, Link } from '../documents/kinds'
import type { Lineage } from '../documents/lineage'
import { membersOf } from '../documents/members'
import { rowsOf, withHours } from '../documents/outcomes'
import { phaseOf, takenBy } from '../documents/progress'
import type { Saving } from '../documents/saving'
import { refuseLost } from '../documents/sources'
import type { Open, Sources } from '../documents/sources'
import { page, Refusal, same, statusRows } from '../wire'
import type { Service, Services } from '../wire'
import { filtered } from './filter'

/** What is made in the workshops, and where. */
const inWorkshops = {
  生产任务: ['PRCTaskCode'],
  生产批号: ['BatchNumber'],
  工作中心: ['WorkCenterCode'],
  生产线: ['ProductLineCode'],
  生产班组: ['ProductTeamCode'],
}

/** What a new document says once, all that it is made of has to agree in. A warehouse that isn't `listed` is chosen on the form. */
function saidOnce({ kind, from }: Link, { sends, lines }: Form, listed: Set<string>): Record<string, string[]> {
  const { partner, stock, whose } = kind.type
  const isSaidOnce = ([, [member]]: [string, string[]]) => sends.includes(member) && !lines?.sends.includes(member)
  return {
    ...(partner && isOfPartner(kind, from) && { [partner === 'supplier' ? '供应商' : '客户']: ['BaccCode'] }),
    ...(stock && listed.has('WareHouseName') && { 仓库: ['WareHouseCode'], 调入仓库: ['AimWareHouseCode'] }),
    ...(whose && { [whose]: ['DutyPersonCode', 'PersonCode'] }),
    ...Object.fromEntries(Object.entries(inWorkshops).filter(isSaidOnce)),
  }
}

/** A line by the names that drafts of this kind have for its unit and quantity. */
function drafted({ type, count }: Kind, { ...line }: Row): Row {
  const unit = type.drafts
  if (!unit) return line
  const names = {
    UnitName: `${unit}UnitName`,
    UnitCode: `${unit}UnitCode`,
    UnitBaseRate: `${unit}UnitBaseRate`,
    [count.quantity]: 'ReferQuantity',
  }
  for (const [name, called] of Object.entries(names)) {
    if (line[name] === undefined) continue
    line[called] = line[name]
    delete line[name]
  }
  return line
}

export function citingServices(
  link: Link,
  archive: Archive,
  sources: Sources,
  lineage: Lineage,
  cite: Cite,
  save: Saving,
): Services {
  const { kind, from, screen, form } = link
  if (!screen || !form) return {}
  const parts = screen.key.split(',')
  // Filters and stock panels ask more of a row than it shows.
  const members = new Set([...membersOf(screen).MainTable, ...parts, 'BillDate', 'MatInCode'])
  const listed = (open: Open) => ({ open, row: sources.listed(link, open, members) })
  const open = () => sources.open(link).map(listed)
  /** What such documents were made of, as far as all of them are done, or not. */
  function taken(isDone: boolean) {
    const places = archive
      .of(kind)
      .flatMap(document =>
        recordsOf(document).flatMap(record => lineage.nearest(kind, document.header, record).map(([, place]) => place)),
      )
    const each = new Map(places.map(place => [place.record, place]))
    return [...each.values()]
      .filter(
        ({ document, record }) => isDone === takenBy(document, record, kind.name).every(({ taker }) => phaseOf(taker) === 'done'),
      )
      .reverse()
      .map(place => listed({ ...place, quantity: 0 }))
  }
  /** What was made of it, and how much of that is ready by now. */
  const made = (): Row[] =>
    archive
      .of(kind)
      .reverse()
      .flatMap(rowsOf)
      .map(row => {
        const { [kind.count.quantity]: all, EDeliveryQuantity: DeliveryQuantity = 0 } = row
        const figures = withHours({ DeliveryQuantity, RemainingQuantity: all - DeliveryQuantity }, row, all)
        return { TaskDuration: row.WorkDuration, ...row, TaskQuantity: all, ...figures }
      })

  /** Beside what is open, some screens have tabs for what was taken, by what became of it, or for what was made of it. */
  const tabs = [open, () => taken(false), () => taken(true)]
  const status = screen.status ?? kind.status
  const show =
    (rows: () => Row[]): Service =>
    params =>
      page(filtered(rows(), screen, params), params)
  const list: Service = (params, user) => {
    const tab = screen.counts ? Number(params[status + 'StatusCode']) : 1
    if (!tabs[tab - 1]) throw new Refusal(`状态不存在：${tab}`)
    return show(() => tabs[tab - 1]().map(({ row }) => row))(params, user)
  }

  const once = saidOnce(link, form, members)

  /** Finds what was ticked, if anything is left of it; how much was open then doesn't matter any more. */
  function find(rows: ReturnType<typeof listed>[], text: unknown): Open | undefined {
    const given = String(text).split(',')
    const found = rows.find(({ row }) => parts.every((part, at) => part.endsWith('Quantity') || same(row[part], given[at])))
    if (found) return found.open
    const [id, line] = [from.key, link.table.key].map(part => given[parts.indexOf(part)])
    const source = lineage.sourceOf({}, { [link.main]: id, [link.sub]: line }, link)
    if (source) refuseLost(link, source)
    return undefined
  }

  const make: Service = ({ id, uuid }) => {
    if (!Array.isArray(id) || !id.length) throw new Refusal('参数应为数组：id')
    const rows = (link.again ? tabs : [open]).flatMap(rows => rows())
    const found = id.flatMap(text => find(rows, text) ?? [])
    // A form that goes on to the next is asked for by the same ticks, whatever was saved before.
    const isNext = form.saved?.then === 'again'
    if (found.length < (isNext ? 1 : id.length)) throw new Refusal('所选单据已被引用')
    const picks = isNext ? found.slice(0, 1) : found
    if (picks.length > 1 && link.into === 'MainTable' && !kind.type.becomes) {
      throw new Refusal(`每张${kind.doc.title}只能引用一条${from.doc.title}`)
    }
    const { header, tables } = cite(link, picks)
    const alone = picks.map(pick => cite(link, [pick]).header)
    for (const [called, members] of Object.entries(once)) {
      const said = (draft: Row) => members.map(member => draft[member]).find(Boolean)
      const told = new Set(alone.flatMap(draft => said(draft) ?? []))
      // Some name all that their lines were made of.
      if (told.size > 1 && said(header) === said(alone[0])) throw new Refusal(`请选择同一${called}的单据`)
    }
    if (new Set(alone.map(({ WareHouseCode }) => WareHouseCode)).size > 1) {
      Object.assign(header, { WareHouseCode: '', WareHouseName: '' })
    }
    save.remember(link, uuid, picks)
    return {
      data: {
        MainTable: [header],
        ...tables,
        ...(tables.SubTable && { SubTable: tables.SubTable.map(line => drafted(kind, line)) }),
      },
    }
  }

  return {
    [listPathOf(`${kind.doc.name}Refer${link.name}`, screen)]: list,
    ...Object.fromEntries((screen.tabs ?? []).flatMap(tab => (typeof tab === 'string' ? [] : [[tab.path, show(made)]]))),
    ...(screen.counts && {
      [screen.counts]: () => ({
        data: statusRows(
          status,
          tabs.length,
          tabs.flatMap((rows, index) => rows().map(() => index + 1)),
        ),
      }),
    }),
    ...Object.fromEntries(link.drafts.map(action => [pathOf(kind.doc, action), make])),
  }
}

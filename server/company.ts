// A small company, kept in memory: it answers whatever the app asks, after the same definitions that draw the screens.
import type { Screen } from '../src/lib/document/definition'
import { createArchive } from './documents/archive'
import { createDemand } from './documents/demand'
import { createCiting } from './documents/drafts'
import { kindsOf } from './documents/kinds'
import type { Screens } from './documents/kinds'
import { createLineage } from './documents/lineage'
import { createLinks } from './documents/links'
import { createPictures } from './documents/pictures'
import { phaseOf, tabsOf } from './documents/progress'
import { createSaving } from './documents/saving'
import { createSources } from './documents/sources'
import { createStock } from './documents/stock'
import { writeHistory } from './past/history'
import { createApprovals } from './services/approvals'
import { citingServices } from './services/citing'
import { createDocuments } from './services/documents'
import { createDoor } from './services/door'
import { expenseServices } from './services/expenses'
import { menuServices } from './services/menus'
import { pickerServices } from './services/pickers'
import { queryServices } from './services/queries'
import { typeOf } from './types'
import { isNested, Refusal, texts } from './wire'
import type { Params, ServerAnswer, Services } from './wire'
import type { Person } from './world/people'

export function createCompany(screens: Screens) {
  const kinds = kindsOf(screens)
  const links = createLinks(kinds, screens)
  const archive = createArchive()
  const stock = createStock()
  const lineage = createLineage(links, archive)
  const demand = createDemand(kinds, archive, stock)
  const sources = createSources(links, archive, stock, lineage, demand)
  const cite = createCiting(links, lineage, stock)
  writeHistory(archive, links, lineage, sources, cite, stock)

  const pictures = createPictures()
  const save = createSaving(archive, links, lineage, sources, pictures)
  const documents = createDocuments(archive, lineage, stock, sources, save)
  const approvals = createApprovals(archive)
  const door = createDoor()

  const kindOf = ({ doc }: Screen) => doc && kinds.get(typeOf(doc.name).shows ?? doc.name)

  /** What a menu entry reminds of: the first tab of a list, or the lines that can be cited. */
  function waiting(screen: Screen, user: Person): number {
    const kind = kindOf(screen)
    if (!kind) return 0
    if (screen.screen === 'source') {
      const link = links.of(kind).find(link => link.screen === screen)
      // What could come back waits for nobody.
      return link && !link.back ? sources.open(link).length : 0
    }
    // What planners release, row by row.
    if (screen.screen === 'query' && screen.actions) {
      return archive.of(kind).filter(document => phaseOf(document) === 'waiting').length
    }
    if (screen.screen !== 'list') return 0
    return screen.status === 'Approval' ? approvals.waiting(kind, user) : tabsOf(archive.of(kind)).filter(tab => tab === 1).length
  }

  const views = [...kinds.values()].flatMap(({ views }) => views)
  const services: Services = Object.assign(
    {},
    ...views.map(view => (view.inbox ? approvals : documents).services(view)),
    ...links.all.map(link => citingServices(link, archive, sources, lineage, cite, save)),
    queryServices(screens, kinds, archive, stock, demand),
    pickerServices(stock),
    expenseServices(links, sources, cite, documents, save),
    menuServices(screens, waiting),
    { '/admin/updatePassword': door.changePassword },
  )

  function ask(path: string, params: Params): Partial<ServerAnswer> | undefined {
    // Only a form's header is a record, and lists hold no others.
    const nested = Object.keys(params).filter(name => name !== 'map' && [params[name]].flat().some(isNested))
    if (nested.length) throw new Refusal(`参数应为文本或数字：${nested.join('、')}`)
    if (path === '/getUrl') return { data: door.find(params, '/erp') }
    if (path === '/doLogin') return { data: door.signIn(params) }
    if (path === '/getVersion') {
      texts(params, ['code', 'Current', 'uuid', 'unitType'])
      return { data: [{ Version: 100, DownloadLink: '' }] }
    }
    const user = door.user(params)
    const service = services[path]
    if (!service) throw new Refusal(`接口不存在：${path}`, 404)
    return service(params, user)
  }

  return {
    picture: pictures.find,
    /** Answers as the directory and the ERP server do. What is answered can be changed without harm to what is kept. */
    answer(path: string, params: Params): ServerAnswer {
      try {
        return structuredClone({ code: 200, message: '', ...ask(path, params) })
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        // Refused sign-ins say why in `data`, too.
        return { code: error.code, message: error.message, ...(/^.(getUrl|doLogin)/.test(path) && { data: error.message }) }
      }
    },
  }
}

// A small company, kept in memory: it answers whatever the app asks, after the same definitions that draw the screens.
import type { Screen } from '../src/lib/document/definition'
import { createApprovals } from './approvals'
import { createArchive } from './archive'
import { citingServices } from './citing'
import { createDemand } from './demand'
import { createDocuments } from './documents'
import { expenseServices } from './expenses'
import { writeHistory } from './history'
import { kindsOf } from './kinds'
import type { Screens } from './kinds'
import { createLineage } from './lineage'
import { linksOf } from './links'
import { menuServices } from './menus'
import { createDoor } from './people'
import type { Person } from './people'
import { createPictures } from './pictures'
import { pickerServices } from './pickers'
import { queryServices } from './queries'
import { createSources } from './sources'
import { createStock } from './stock'
import { typeOf } from './types'
import { Refusal, texts } from './wire'
import type { Params, ServerAnswer, Service } from './wire'

export function createCompany(screens: Screens) {
  const kinds = kindsOf(screens)
  const links = linksOf(kinds, screens)
  const archive = createArchive()
  const stock = createStock()
  const lineage = createLineage(kind => links.get(kind) ?? [], archive)
  const demand = createDemand(kinds, archive, lineage, stock)
  const sources = createSources(kinds, links, archive, stock, lineage, demand)
  const inOrder = [...kinds.values()].sort((one, other) => sources.depth(one) - sources.depth(other))
  writeHistory(inOrder, archive, lineage, sources, stock)

  const pictures = createPictures()
  const documents = createDocuments(screens, archive, lineage, sources, stock, pictures)
  const approvals = createApprovals(archive, lineage, sources)
  const door = createDoor()

  const kindOf = ({ doc }: Screen) => doc && kinds.get(typeOf(doc.name).shows ?? doc.name)

  /** What a menu entry reminds of: the first tab of a list, or the lines that can be cited. */
  function waiting(screen: Screen, user: Person): number {
    const kind = kindOf(screen)
    if (!kind) return 0
    if (screen.screen === 'source') {
      const link = links.get(kind)!.find(link => link.screen === screen)
      return link ? sources.open(link).length : 0
    }
    if (screen.screen !== 'list') return 0
    return screen.status === 'Approval' ? approvals.waiting(kind, user) : archive.of(kind).filter(({ tab }) => tab === 1).length
  }

  const order = (screen: Screen) => inOrder.findIndex(kind => kind === kindOf(screen))
  const views = [...kinds.values()].flatMap(({ views }) => views)
  const services: Record<string, Service<Person>> = Object.assign(
    {},
    ...views.map(view => (view.inbox ? approvals : documents).services(view)),
    ...[...links.values()].flat().map(link => citingServices(link, archive, sources)),
    queryServices(screens, kinds, archive, sources, stock),
    pickerServices(stock),
    expenseServices(kinds, archive, sources, documents),
    menuServices(screens, order, waiting),
    { '/admin/updatePassword': door.changePassword },
  )

  function ask(path: string, params: Params): Partial<ServerAnswer> {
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

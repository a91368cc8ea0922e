// A small company, kept in memory: it answers whatever the app asks, after the same definitions that draw the screens.
import type { Screen } from '../src/lib/document/definition'
import { createApprovals } from './approvals'
import { createArchive } from './archive'
import { createDocuments } from './documents'
import { createHistory } from './history'
import { kindsOf } from './kinds'
import type { Screens } from './kinds'
import { menuServices } from './menus'
import { createAccounts } from './people'
import type { Person } from './people'
import { queryServices } from './queries'
import { referenceServices } from './references'
import { createSources } from './sources'
import { Refusal, texts } from './wire'
import type { Params, ServerAnswer, Service } from './wire'

export function createCompany(screens: Screens) {
  const kinds = kindsOf(screens)
  const archive = createArchive(kind => history.write(kind))
  const sources = createSources(kinds, archive)
  const history = createHistory(archive, sources)
  const documents = createDocuments(archive, sources)
  const approvals = createApprovals(archive, sources)
  const accounts = createAccounts()

  /** What a menu entry reminds of: the first tab of a list, or the lines that can be cited. */
  function waiting(screen: Screen, user: Person): number {
    const kind = screen.doc && kinds.get(screen.doc.name)
    if (!kind) return 0
    if (screen.screen === 'source') {
      const link = sources.links(kind).find(({ name }) => kind.sources[name] === screen)
      return link ? sources.open(link).length : 0
    }
    if (screen.screen !== 'list') return 0
    return kind.approves ? approvals.waiting(kind, user) : archive.of(kind).filter(({ tab }) => tab === 1).length
  }

  const order = (screen: Screen) => (screen.doc ? sources.depth(kinds.get(screen.doc.name)!) : 0)
  const services: Record<string, Service<Person>> = Object.assign(
    {},
    ...[...kinds.values()].map(kind => (kind.approves ? approvals : documents).services(kind)),
    queryServices(screens, kinds, archive),
    referenceServices,
    menuServices(screens, order, waiting),
    { '/admin/updatePassword': accounts.changePassword },
  )

  function ask(path: string, params: Params): Partial<ServerAnswer> {
    if (path === '/getUrl') return { data: accounts.find(params, '/erp') }
    if (path === '/doLogin') return { data: accounts.signIn(params) }
    if (path === '/getVersion') {
      texts(params, ['code', 'Current', 'uuid', 'unitType'])
      return { data: [{ Version: 100, DownloadLink: '' }] }
    }
    const user = accounts.user(params)
    const service = services[path]
    if (!service) throw new Refusal(`接口不存在：${path}`, 404)
    return service(params, user)
  }

  return {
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

// The menus of the home screen: a tile for each module that has screens, and behind it an entry for each screen to start from.
import type { Row, Screen } from '../../src/lib/document/definition'
import type { Screens } from '../documents/kinds'
import { typeOf, types } from '../types'
import { key, Refusal } from '../wire'
import type { Services } from '../wire'
import { modules, modulesOf } from '../world/people'
import type { Person } from '../world/people'

/** What an entry is called, and the group that it stands in. Other screens are opened by these. */
function entryOf(screen: Screen, screens: Screens): { name: string; group: string } | undefined {
  const title = screen.doc?.title ?? ''
  switch (screen.screen) {
    case 'list': {
      // Approvers find documents by whose they are.
      const { shows } = typeOf(screen.doc.name)
      return { name: title, group: screen.status === 'Approval' && shows ? modules[shows.slice(0, 2)].title : title }
    }
    case 'source':
      return { name: screen.title + title.replace(/^(销售|采购|生产)(?=..)/, ''), group: title }
    case 'create': {
      // Only where the list has no button for it.
      const list = screens[screen.doc.name]
      return list?.screen === 'list' && list.create ? undefined : { name: '新建' + title, group: title }
    }
    case 'query':
      // What is asked about documents stands with them.
      return {
        name: screen.title.replace(/记录$/, ''),
        group: screens[screen.doc?.name ?? '']?.screen === 'list' ? title : '查询',
      }
    default:
      return undefined
  }
}

/** Menus are in the order of the table, which is that of the work. */
const order = (screen: Screen) => Object.keys(types).indexOf(screen.doc?.name ?? '')

/** Documents are looked up more often than made, by hand or of others. */
const ranks: Screen['screen'][] = ['list', 'query', 'create', 'source']

/** `waiting` says how much there is to do on a screen. */
export function menuServices(screens: Screens, waiting: (screen: Screen, user: Person) => number): Services {
  const entries = Object.entries(screens)
    .sort(([, one], [, other]) => order(one) - order(other) || ranks.indexOf(one.screen) - ranks.indexOf(other.screen))
    .flatMap(([ScreenName, screen]) => {
      const entry = entryOf(screen, screens)
      const module = ScreenName.slice(0, 2)
      return entry ? [{ ...entry, module: modules[module] ? module : 'BX', screen, ScreenName }] : []
    })

  /** What can't be counted has no number, and takes nobody else's away. */
  function remind(screen: Screen, user: Person): number | string {
    try {
      return waiting(screen, user)
    } catch (error) {
      console.error(`${screen.doc?.name} can't be counted:`, error)
      return ''
    }
  }

  return {
    '/getMenu': (_params, user) => ({
      data: modulesOf(user)
        .filter(module => entries.some(entry => entry.module === module))
        .map((module): Row => ({ MenuModuleID: module, MenuModuleName: modules[module].title, ScreenName: 'twoHome' })),
    }),

    /** What belongs to one document stands together. Queries stand first: they are what people look up while somebody waits. */
    '/getMenuList'(params, user) {
      const ParentCode = key(params, 'MenuModuleID')
      if (!modulesOf(user).includes(ParentCode)) throw new Refusal('菜单不存在')
      const own = entries.filter(({ module }) => module === ParentCode)
      const groups = [...new Set(own.map(({ group }) => group))].sort(
        (one, other) => Number(other === '查询') - Number(one === '查询'),
      )
      const data = groups.map(MenuModuleName => ({
        ParentCode,
        MenuModuleName,
        subData: own
          .filter(({ group }) => group === MenuModuleName)
          .map(({ name, ScreenName }) => ({ MenuEntranceID: ScreenName, MenuEntranceName: name, ScreenName })),
      }))
      return { data }
    },

    '/getMobileMenuRemind': (_params, user) => ({
      data: entries.map(({ screen, ScreenName }) => ({ MenuEntranceID: ScreenName, RemindNumber: remind(screen, user) })),
    }),
  }
}

// The menus of the home screen: a tile for each module that has screens, and behind it an entry for each screen to start from.
import type { Row, Screen } from '../src/lib/document/definition'
import type { Screens } from './kinds'
import { approver } from './people'
import type { Person } from './people'
import { key, Refusal } from './wire'
import type { Service } from './wire'

const modules: Record<string, string> = { XS: '销售', PH: '审批', CG: '采购', KF: '仓库', SC: '生产', BX: '报销' }
const groups = ['单据', '从来源创建', '手工创建', '查询']

/** Where a screen stands in the menu, and what it is called there. Others are opened by these. */
function entry(screen: Screen, screens: Screens): [group: string, name: string] | undefined {
  switch (screen.screen) {
    case 'list':
      return ['单据', screen.doc.title]
    case 'source':
      return ['从来源创建', screen.title + screen.doc.title.replace(/^(销售|采购|生产)(?=..)/, '')]
    case 'create': {
      // Only where the list has no button for it.
      const list = screens[screen.doc.name]
      return list?.screen === 'list' && list.create ? undefined : ['手工创建', '新建' + screen.doc.title]
    }
    case 'query':
      return ['查询', screen.title.replace(/记录$/, '')]
    default:
      return undefined
  }
}

/** `order` says which screens come first, `waiting` how much there is to do on one. */
export function menuServices(
  screens: Screens,
  order: (screen: Screen) => number,
  waiting: (screen: Screen, user: Person) => number,
): Record<string, Service<Person>> {
  const entries = Object.entries(screens)
    .sort(([, one], [, other]) => order(one) - order(other))
    .flatMap(([ScreenName, screen]) => {
      const [group, MenuEntranceName] = entry(screen, screens) ?? []
      return group
        ? [{ group, module: ScreenName.slice(0, 2), screen, row: { MenuEntranceID: ScreenName, MenuEntranceName, ScreenName } }]
        : []
    })

  return {
    '/getMenu': (_params, user) => ({
      data: Object.entries(modules)
        .filter(([MenuModuleID]) => entries.some(({ module }) => module === MenuModuleID))
        .filter(([MenuModuleID]) => MenuModuleID !== 'PH' || user.PersonCode === approver.PersonCode)
        .map(([MenuModuleID, MenuModuleName]): Row => ({ MenuModuleID, MenuModuleName, ScreenName: 'twoHome' })),
    }),

    '/getMenuList'(params) {
      const ParentCode = key(params, 'MenuModuleID')
      if (!modules[ParentCode]) throw new Refusal('菜单不存在')
      const records = groups.map(MenuModuleName => {
        const own = entries.filter(({ group, module }) => group === MenuModuleName && module === ParentCode)
        return { ParentCode, MenuModuleName, subData: own.map(({ row }) => row) }
      })
      return { data: records.filter(({ subData }) => subData.length) }
    },

    '/getMobileMenuRemind': (_params, user) => ({
      data: entries.map(({ screen, row }) => ({ MenuEntranceID: row.MenuEntranceID, RemindNumber: waiting(screen, user) })),
    }),
  }
}

// Who works here, and who of them can sign in.
import { Refusal, texts } from './wire'
import type { Params } from './wire'

export interface Person {
  PersonCode: string
  PersonName: string
  DeptCode: string
  DeptName: string
}

const staff = `销售一部 周明 吴晓燕 郑凯
总经办 林晓 陈建国
销售二部 何佳怡 罗志强 宋雨薇
采购部 黄志远 马丽娟 徐浩
仓储部 郭永强 冯秀兰 邓伟
生产车间 曹建军 彭涛 蒋文斌
质量部 许静
财务部 沈佩玲 韩雪`

export const departments = staff.split('\n').map((line, index) => ({ DeptCode: `D${index + 1}`, DeptName: line.split(' ')[0] }))

export const people: Person[] = staff
  .split('\n')
  .flatMap((line, index) => {
    const [, ...names] = line.split(' ')
    return names.map(PersonName => ({ PersonName, ...departments[index] }))
  })
  .map((person, index) => ({ PersonCode: String(index + 1).padStart(4, '0'), ...person }))

export const named = (name: string) => people.find(person => person.PersonName === name)!
export const coded = (code: string) => people.find(person => person.PersonCode === code)!

/** The modules of the app, and the department that does the work of each; expenses are everybody's. */
export const modules: Record<string, { title: string; dept: string }> = {
  XS: { title: '销售', dept: '销售' },
  PH: { title: '审批', dept: '总经办' },
  CG: { title: '采购', dept: '采购' },
  KF: { title: '仓库', dept: '仓储' },
  SC: { title: '生产', dept: '生产' },
  BX: { title: '报销', dept: '' },
}

export const approver = named('林晓')

/** Those who write the documents of a module; the management only approves them. */
export const staffOf = (module: string) =>
  people.filter(({ DeptName }) => DeptName.includes(modules[module]?.dept ?? '') && DeptName !== approver.DeptName)

/** Who can sign in, what their job is, and the modules that it takes. Passwords are the names followed by 123. */
export const accounts = [
  { login: 'demo', job: '销售员', person: named('周明'), modules: ['XS', 'BX'] },
  { login: 'boss', job: '经理', person: approver, modules: Object.keys(modules) },
  { login: 'buyer', job: '采购员', person: named('黄志远'), modules: ['CG', 'BX'] },
  { login: 'keeper', job: '库管员', person: named('郭永强'), modules: ['KF', 'BX'] },
  { login: 'planner', job: '计划员', person: named('曹建军'), modules: ['SC', 'BX'] },
  { login: 'cashier', job: '出纳', person: named('沈佩玲'), modules: ['BX'] },
].map(account => ({ ...account, password: account.login + '123' }))
type Account = (typeof accounts)[number]

export const modulesOf = (user: Person) => accounts.find(({ person }) => person === user)?.modules ?? []

export const accountSet = 'ERP_2026'

/** The directory and the ERP server know the same accounts. */
export function createDoor() {
  const passwords = new Map(accounts.map(({ login, password }) => [login, password]))
  /** The phones that somebody signed in on, by who it was. */
  const signedIn = new Set<string>()
  const phone = (code: unknown, uuid: unknown) => `${code} ${uuid}`

  const byCode = (code: unknown) => accounts.find(account => account.person.PersonCode === code)
  const admit = (account: Account | undefined, password: string) => {
    if (!account) throw new Refusal('用户不存在')
    if (passwords.get(account.login) !== password) throw new Refusal('密码错误')
    return account.person
  }

  return {
    /** The directory's answer to a user name; `url` is where the company's ERP server is. */
    find(params: Params, url: string) {
      const [login, password] = texts(params, ['username', 'password', 'Current'])
      const { PersonCode } = admit(
        accounts.find(account => account.login === login),
        password,
      )
      // Codes stand in columns of a fixed width.
      return [{ RequestURL: url, CountingRooms: accountSet, UserCode: PersonCode.padEnd(8), CustomerCode: 'C1001'.padEnd(8) }]
    },

    signIn(params: Params) {
      texts(params, ['username', 'password', 'dbName', 'uuid', 'unitType'])
      if (params.dbName !== accountSet) throw new Refusal('账套不存在')
      const person = admit(byCode(params.username), params.password as string)
      signedIn.add(phone(params.username, params.uuid))
      return {
        ReturnTable: [{ UserName: person.PersonName }],
        MobilePersonTable: [{ ...person, CompanyCode: '01', CompanyName: '恒远机电设备有限公司' }],
      }
    },

    /** Whose call it is. */
    user(params: Params): Person {
      texts(params, ['userName', 'dbName', 'uuid', 'unitType'])
      if (params.dbName !== accountSet) throw new Refusal('账套不存在', 401)
      const account = byCode(params.userName)
      if (!account || !signedIn.has(phone(params.userName, params.uuid))) throw new Refusal('请重新登录', 401)
      return account.person
    },

    changePassword(params: Params, user: Person) {
      texts(params, ['MobileID', 'password', 'VerifyPassword'])
      const { login } = byCode(user.PersonCode)!
      if (passwords.get(login) !== params.password) throw new Refusal('原密码错误')
      if (!(params.VerifyPassword as string).trim()) throw new Refusal('新密码不能为空')
      passwords.set(login, params.VerifyPassword as string)
      return {}
    },
  }
}

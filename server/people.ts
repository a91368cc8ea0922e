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

const duties: [screens: RegExp, dept: string][] = [
  [/^KF/, '仓储'],
  [/^SC/, '生产'],
  [/^CG|Buy|Paying|PayContract|Parity|Requisite/, '采购'],
  [/^XS|Sell|RecContract/, '销售'],
]

/** Those who do the work that a screen is for; expenses are everybody's but the management's, which approves them. */
export function staffOf(screen: string): Person[] {
  const [, dept = ''] = duties.find(([screens]) => screens.test(screen)) ?? []
  return people.filter(({ DeptName }) => DeptName.includes(dept) && DeptName !== approver.DeptName)
}

export const approver = named('林晓')
export const accountSet = 'ERP_2026'

/** The directory and the ERP server know the same accounts. */
export function createAccounts() {
  const accounts = [
    { login: 'demo', password: 'demo123', person: named('周明') },
    { login: 'boss', password: 'boss123', person: approver },
  ]
  const byCode = (code: unknown) => accounts.find(account => account.person.PersonCode === code)
  const admit = (account: (typeof accounts)[number] | undefined, password: string) => {
    if (!account) throw new Refusal('用户不存在')
    if (account.password !== password) throw new Refusal('密码错误')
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
      if (!account) throw new Refusal('请重新登录', 401)
      return account.person
    },

    changePassword(params: Params, user: Person) {
      texts(params, ['MobileID', 'password', 'VerifyPassword'])
      const account = byCode(user.PersonCode)!
      if (account.password !== params.password) throw new Refusal('原密码错误')
      if (!(params.VerifyPassword as string).trim()) throw new Refusal('新密码不能为空')
      account.password = params.VerifyPassword as string
      return {}
    },
  }
}

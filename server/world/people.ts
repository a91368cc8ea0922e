// Who works here, and who of them can sign in.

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
生产车间 曹建军 彭涛 蒋文斌 孙立群 赵海波 钱小军
质量部 许静 唐国栋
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
  PH: { title: '审批', dept: '总经办' },
  XS: { title: '销售', dept: '销售' },
  CG: { title: '采购', dept: '采购' },
  KF: { title: '仓库', dept: '仓储' },
  SC: { title: '生产', dept: '生产' },
  BX: { title: '报销', dept: '' },
}

export const approver = named('林晓')

/** Those who write the documents of a module, or work in a department; the management only approves them. */
export const staffOf = (module: string) =>
  people.filter(({ DeptName }) => DeptName.includes(modules[module]?.dept ?? module) && DeptName !== approver.DeptName)

/** Who can sign in, what their job is, and the modules that it takes. Passwords are the names followed by 123. */
export const accounts = [
  { login: 'demo', job: '销售员', person: named('周明'), modules: ['XS', 'BX'] },
  { login: 'boss', job: '经理', person: approver, modules: Object.keys(modules) },
  { login: 'buyer', job: '采购员', person: named('黄志远'), modules: ['CG', 'BX'] },
  { login: 'keeper', job: '库管员', person: named('郭永强'), modules: ['KF', 'BX'] },
  { login: 'planner', job: '计划员', person: named('曹建军'), modules: ['SC', 'BX'] },
  { login: 'cashier', job: '出纳', person: named('沈佩玲'), modules: ['BX'] },
].map(account => ({ ...account, password: account.login + '123' }))
export type Account = (typeof accounts)[number]

export const modulesOf = (user: Person) => accounts.find(({ person }) => person === user)?.modules ?? []

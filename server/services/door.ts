// Signing in, at the directory and at the ERP server.
import { Refusal, texts } from '../wire'
import type { Params } from '../wire'
import { accounts } from '../world/people'
import type { Account, Person } from '../world/people'

const accountSet = 'ERP_2026'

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
    },
  }
}

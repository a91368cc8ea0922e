// Who is signed in, and where. The phone's store keeps both for the next start; until then a window holds to its own,
// whoever signs in beside it.
import { credentials } from '../../platform/credentials'
import { baseStorage } from '../../platform/store'
import { openFirst } from '../../platform/windows'

/** The stored keys, beside `username`, which the record calls `UserName`. */
const fields = [
  'usercode',
  'dbName',
  'Name',
  'PersonName',
  'PersonCode',
  'DeptName',
  'DeptCode',
  'CompanyName',
  'CompanyCode',
  'unitType',
] as const

interface StorageUser extends Record<(typeof fields)[number], string> {
  /** The phone's identifier as JSON text, quotes included. */
  UId: string | 0
  /** The user's code on the ERP server. */
  UserName: string
}

function storedUser(): StorageUser {
  const text = (key: string) => String(baseStorage.getItem(key) ?? '')
  const kept = Object.fromEntries(fields.map(key => [key, text(key)])) as Omit<StorageUser, 'UId' | 'UserName'>
  return { UId: baseStorage.getItem('user', 'id') ?? 0, UserName: text('username'), ...kept }
}

let user = storedUser()
export const storageUser = () => user
/** Somebody else may have signed in in a window beside this one; what the phone keeps is theirs by then. */
export function isStillSignedIn() {
  const { UserName, dbName } = storedUser()
  return UserName === user.UserName && dbName === user.dbName
}

/**
 * Keeps a sign-in, and of another user before it nothing; the password goes to the phone's protected store and nowhere else.
 */
export function login(person: StorageUser, server: string, password: string) {
  const before = storedUser()
  if (before.UserName !== person.UserName || before.dbName !== person.dbName) baseStorage.clear()
  url = { url: server }
  baseStorage.setItem('url', 'u', server)
  const { UId, UserName, ...rest } = (user = person)
  for (const key of fields) baseStorage.setItem(key, undefined, rest[key])
  baseStorage.setItem('username', undefined, UserName)
  baseStorage.setItem('user', undefined, { id: UId, username: UserName, ...rest })
  return credentials.save(password)
}

/** The ERP server's address. */
const storedUrl = () => ({ url: String(baseStorage.getItem('url', 'u') ?? '') })
let url = storedUrl()
export const storageUrl = () => url
/** Where it keeps a picture, whatever that is called. */
export const pictureUrl = (name: string) =>
  `${url.url}/public/IMAGE/${encodeURI(String(name).trim()).replace(/[#?]/g, encodeURIComponent)}`

/** Forgets the user with everything that was kept for them, closes every screen and opens the login screen. */
export async function loginOut() {
  if (isStillSignedIn()) {
    await credentials.remove()
    baseStorage.clear()
  }
  user = storedUser()
  url = storedUrl()
  await openFirst('login')
}

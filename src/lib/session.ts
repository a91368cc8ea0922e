// Who is signed in, and where. Both records are read anew from the phone's store by each call.
import { credentials } from '../platform/credentials'
import { baseStorage } from '../platform/store'
import { openFirst } from '../platform/windows'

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

export interface StorageUser extends Record<(typeof fields)[number], string> {
  /** The phone's identifier as JSON text, quotes included. */
  UId: string | 0
  /** The user's code on the ERP server. */
  UserName: string
}

export function storageUser(): StorageUser {
  const text = (key: string) => String(baseStorage.getItem(key) ?? '')
  const kept = Object.fromEntries(fields.map(key => [key, text(key)])) as Omit<StorageUser, 'UId' | 'UserName'>
  return { UId: baseStorage.getItem('user', 'id') ?? 0, UserName: text('username'), ...kept }
}

/** Keeps a sign-in; the password goes to the phone's protected store and nowhere else. */
export function login({ UId, UserName, ...user }: StorageUser, password: string) {
  for (const key of fields) baseStorage.setItem(key, undefined, user[key])
  baseStorage.setItem('username', undefined, UserName)
  baseStorage.setItem('user', undefined, { id: UId, username: UserName, ...user })
  return credentials.save(password)
}

/** The ERP server's address. */
export const storageUrl = () => ({ url: String(baseStorage.getItem('url', 'u') ?? '') })
export const saveUrl = (url: string) => baseStorage.setItem('url', undefined, { u: url })

/** Forgets the user with everything that was kept for them, closes every screen and opens the login screen. */
export async function loginOut() {
  await credentials.remove()
  baseStorage.clear()
  await openFirst('login')
}

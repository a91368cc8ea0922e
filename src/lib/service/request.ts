// The one way to call a service.
import { showWaiting, toast } from '../ui/messages'
import { storageUrl, storageUser } from './session'

/** What every service answers. */
export interface ServerAnswer {
  code?: number | string
  message?: string
  data?: any
  rows?: Record<string, any>[]
  total?: number | string
  pageCount?: number | string
}

export const succeeded = (answer?: ServerAnswer) => Number(answer?.code) === 200
/** Some answers bring what was asked for, and no code. */
export const refuses = (answer: ServerAnswer) => answer.code != null && !succeeded(answer)
export const reasonOf = ({ message }: ServerAnswer) => message || '服务器没有说明原因'
/** What an answer says in place of what was asked for. */
export const refusalOf = (answer: ServerAnswer) => (refuses(answer) ? reasonOf(answer) : answer.message)
/** Where something `came` nevertheless, only a reason that is given is said. */
export function sayRefusal(answer?: ServerAnswer, came = false) {
  if (answer && !succeeded(answer)) toast(came ? answer.message : refusalOf(answer))
}

export const noNetwork = '网络连接失败，请稍后再试'

interface How {
  /** Covers the screen until the answer is there. */
  waiting?: boolean
  /** Said when no answer comes. */
  lost?: string
  /** Nobody asked for it, so nobody is told when it fails. */
  background?: boolean
}

/**
 * Until when the user reads what `lost` said of an action. The screen loads anew after it, which usually fails, too: that plainer
 * message must not take its place.
 */
let reading = 0
function sayLost(lost?: string) {
  const now = performance.now()
  if (lost) reading = now + 3000
  if (lost || now > reading) toast(lost ?? noNetwork)
}

/** Sends `params` and resolves to the answer, whatever its code; to nothing when none arrives. */
export async function request(url: string, params: object, how: How = {}): Promise<ServerAnswer | undefined> {
  const done = how.waiting && showWaiting()
  const body = JSON.stringify(params)
  try {
    const response = await fetch(url, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body,
      // Photographs take their time where the network is weak.
      signal: AbortSignal.timeout(30_000 + Math.round(body.length / 50)),
    })
    const answer = response.ok && (await response.json())
    if (!answer || typeof answer !== 'object' || Array.isArray(answer)) throw new Error(`no answer: ${response.status}`)
    return answer
  } catch (error) {
    console.warn(url, error)
    if (!how.background) sayLost(how.lost)
    return undefined
  } finally {
    if (done) done()
  }
}

/** Asks the ERP server that the user signed in to. */
export function ask(path: string, params: object = {}, how?: How) {
  const user = storageUser()
  const CommonParams = { userName: user.UserName, dbName: user.dbName, uuid: user.UId, unitType: user.unitType }
  return request(storageUrl().url + path, { ...CommonParams, ...params }, how)
}

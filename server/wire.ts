// What travels: parameters, answers and refusals.
import { trimmed } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import type { Person } from './world/people'

export type Params = Record<string, unknown>

export interface ServerAnswer {
  code: number
  message?: string
  data?: unknown
  rows?: Row[]
  total?: number
  pageCount?: number
  /** What a stock query adds up over all of its pages. */
  numberTotal?: number
}

/** Answers a person, or just does what was asked. */
export type Service = (params: Params, user: Person) => Partial<ServerAnswer> | undefined
/** By the paths at which they are asked. */
export type Services = Record<string, Service>

/** An answer that says no; what it says is shown to the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 400,
  ) {
    super(message)
  }
}

/** Whether it is a list or a record, and not a text, a number or a flag. */
export const isNested = (value: unknown) => typeof value === 'object' && value !== null

/** Texts that the app always sends, be they empty. */
export function texts(params: Params, names: string[]): string[] {
  const missing = names.filter(name => typeof params[name] !== 'string')
  if (missing.length) throw new Refusal(`缺少参数：${missing.join('、')}`)
  return names.map(name => (params[name] as string).trim())
}

/** Keys come as the server gave them or as texts. */
export function key(params: Params, name: string): string {
  const value = params[name]
  if (!['string', 'number'].includes(typeof value) || !String(value).trim()) throw new Refusal(`缺少参数：${name}`)
  return String(value).trim()
}

export const same = (one: unknown, other: unknown) => trimmed(one) === trimmed(other)

export function page(rows: Row[], { page }: Params, pageSize = 10): Partial<ServerAnswer> {
  if (!Number.isInteger(page) || (page as number) < 1) throw new Refusal('缺少参数：page')
  const end = (page as number) * pageSize
  return { rows: rows.slice(end - pageSize, end), total: rows.length, pageCount: Math.ceil(rows.length / pageSize) }
}

/** How many documents stand in each state, out of the states of all. */
export const statusRows = (stem: string, count: number, states: number[]): Row[] =>
  Array.from({ length: count }, (_, index) => ({
    // Codes stand in columns of a fixed width.
    [stem + 'StatusCode']: `0${index + 1}`.padEnd(4),
    [stem + 'StatusCount']: states.filter(state => state === index + 1).length,
  }))

// How a form's header and tables travel.
import type { Row } from '../../src/lib/document/definition'
import { isNested, Refusal, texts } from '../wire'
import type { Params } from '../wire'
import { complete, plain } from './records'

/** A record has all that its form always sends, and nothing that holds more. */
export function refuseWithout(members: string[], record: Row, what: string) {
  const missing = members.filter(member => record[member] === undefined)
  if (missing.length) throw new Refusal(`${what} 缺少字段：${missing.join('、')}`)
  const nested = Object.keys(record).filter(member => isNested(record[member]))
  if (nested.length) throw new Refusal(`${what} 字段应为文本或数字：${nested.join('、')}`)
}

/** A JSON text with an empty title. */
function titled(params: Params, name: string): Row {
  const [text] = texts(params, [name])
  let sent: Row | undefined
  try {
    sent = JSON.parse(text)
  } catch {
    throw new Refusal(`参数不是 JSON：${name}`)
  }
  if (sent?.title !== '') throw new Refusal(`参数应含 title：${name}`)
  return sent
}

function read(rows: unknown, name: string, members: string[] = []): Row[] {
  if (!Array.isArray(rows) || !rows.every(isNested)) throw new Refusal(`参数应含记录表：${name}`)
  return rows.map((line: Row, index) => {
    refuseWithout(members, line, name)
    return complete(plain(line, `第${index + 1}条`))
  })
}

/** A table that is a text of its own. */
export const tableOf = (params: Params, name: string, members?: string[]) => read(titled(params, name).data, name, members)

/**
 * The header is `map`, and each table a text of its own, or all of them stand in `datas`. One form sends everything, its header
 * too, in `data`.
 */
export function payloadOf(params: Params) {
  const whole = ['datas', 'data'].find(name => name in params)
  const all = whole ? titled(params, whole) : undefined
  const map = all?.MainTable?.[0] ?? params.map
  if (typeof map !== 'object' || !map) throw new Refusal('缺少参数：map')
  return {
    map: map as Row,
    /** Tables that came without being asked for. */
    others: Object.keys(all ?? {}).filter(name => name.endsWith('Table') && name !== 'MainTable'),
    table: (name: string, members?: string[]) => (all ? read(all[name] ?? [], name, members) : tableOf(params, name, members)),
  }
}

// How a record gets its values: from what was typed or picked, from the goods it names, or made up after a member's name.
import { trimmed } from '../../src/lib/document/definition'
import type { Row } from '../../src/lib/document/definition'
import { Refusal } from '../wire'
import { between, chance, oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { bomsOf, goodsOf } from '../world/goods'
import type { Goods } from '../world/goods'
import { nameCodes, reference } from '../world/references'

const isNumber = (member: string) => /(Quantity|Money|Price|Rate|Days|Duration|Stock|Flag)$/.test(member)
const isFlag = (member: string) => /^Is[A-Z]/.test(member)

/** What later documents bring about: delivered, invoiced, returned, by whom and when. */
export const isOutcome = (member: string) => /^S?E(?=[A-Z])(?!Remainder)|^T[A-Z][a-z]+Quantity$/.test(member)

/**
 * What arrives as texts with blanks and fixed decimals is kept plain. A single blank says nothing: forms send it for what they don't
 * know. `where` names the record when something is wrong with it.
 */
export function plain(sent: Row, where = ''): Row {
  const value = (member: string, it: unknown) => {
    const text = trimmed(it)
    if (isFlag(member)) return ['1', 'true'].includes(text)
    if (isNumber(member)) {
      if (Number.isNaN(Number(text))) throw new Refusal(`${where}${member}不是数字：${text}`)
      const counted = member.endsWith('Money') ? '金额' : member.endsWith('Quantity') && '数量'
      if (counted && Number(text) < 0) throw new Refusal(`${where}${counted}不能是负数：${text}`)
      return Number(text)
    }
    if (/ID$/.test(member) && /^\d+$/.test(text)) return Number(text)
    return text
  }
  const said = Object.entries(sent).filter(([, it]) => it !== ' ')
  return Object.fromEntries(said.map(([member, it]) => [member, value(member, it)]))
}

/** Adds what follows from the codes of a record: names, and everything about its goods. */
export function complete(record: Row): Row {
  // Quotations know their goods by another name.
  const code = record.MatInCode || record.MaterialPropertyCode
  if (code) {
    const item = goodsOf(code)
    if (!item) throw new Refusal(`货品不存在：${code}`)
    for (const member of Object.keys(item)) if ((record[member] ?? '') === '') record[member] = item[member as keyof Goods]
    record.MaterialPropertyCode ||= item.MatInCode
    Object.assign(
      record,
      bomsOf(code).find(({ BOMMainID }) => BOMMainID === record.BOMMainID),
    )
  }
  return nameCodes(record)
}

/** What a record says, so that others can say the rest. */
export const said = (record: Row): Row => Object.fromEntries(Object.entries(record).filter(([, value]) => value !== ''))

/** Members that nothing is known about are empty, not missing. */
export function blank(record: Row, members: Iterable<string>): Row {
  for (const member of members) record[member] ??= isFlag(member) ? false : isNumber(member) ? 0 : ''
  return record
}

/** So many days after the document. */
const within =
  (from: number, to: number) =>
  (date: string, ...seed: unknown[]) =>
    day(between(from, to, ...seed), date)

const remarks = [
  '',
  '',
  '',
  '请按图纸验收',
  '分两批交货',
  '急用，请优先安排',
  '外包装需加固，随货附合格证和检测报告，卸货前请提前一天电话联系仓库',
]

const inventions: [RegExp, (date: string, ...seed: unknown[]) => unknown][] = [
  [/^Is[A-Z]/, (_, ...seed) => chance(...seed) < 0.2],
  [/Flag$/, (_, ...seed) => Number(chance(...seed) < 0.2)],
  [/^(Loan|Paying|Assign|Manufacture)Date$/, within(1, 4)],
  [/^(Repay|Require)Date$/, within(31, 60)],
  [/Date$/, within(5, 30)],
  [/Remark|Reason|Describe/, (_, ...seed) => oneOf(remarks, ...seed)],
  [/Rate$/, (_, ...seed) => between(0, 8, ...seed)],
  [/(Days|Duration)$/, (_, ...seed) => between(3, 30, ...seed)],
  [/(Quantity|Stock)$/, (_, ...seed) => between(1, 60, ...seed) * 10],
  [/Price$/, (_, ...seed) => round(between(100, 90000, ...seed) / 100)],
  [/Money$/, (_, ...seed) => between(2, 900, ...seed) * 100],
  [/^ContractCode$/, (date, ...seed) => (chance(...seed) < 0.4 ? `HT-${date.slice(0, 4)}-${between(1000, 1999, ...seed)}` : '')],
  [/^TrafficNumber$/, (_, ...seed) => `YD${between(10000000, 99999999, ...seed)}`],
]

/** Gives every member that a record lacks a likely value. */
export function invent(record: Row, members: Iterable<string>, date: string, ...seed: unknown[]): Row {
  for (const member of members) {
    if (record[member] !== undefined) continue
    const found = reference(member)
    if (found) {
      // A code and its name come from one row.
      const known = found.rows.find(row => row[found.name] === record[found.stem + 'Name'])
      record[member] = (known ?? oneOf(found.likely, found.stem, ...seed))[found.part === 'Code' ? found.code : found.name]
    } else record[member] = inventions.find(([names]) => names.test(member))?.[1](date, member, ...seed)
  }
  return blank(record, members)
}

// What a filter panel asks for. Every value travels with every request, set or not.
import type { Fields, Query, Row } from '../../src/lib/document/definition'
import { same, texts } from '../wire'
import type { Params } from '../wire'

export function filtered(rows: Row[], { filter, heading, card }: Pick<Query, 'filter' | 'heading' | 'card'>, params: Params) {
  const shown: Fields = Object.assign({}, heading, ...card)
  const tests = Object.entries(filter).map(([label, { kind, name, code = name, typed = kind === 'text' }]) => {
    if (kind === 'dates') {
      const from = name + 'Start'
      // Some screens send null where no start is set.
      const [start, end] = texts(params[from] === null ? { ...params, [from]: '' } : params, [from, name + 'End'])
      // Some documents say at what time of the day they were written, and balances are of no day.
      return ({ BillDate }: Row) => !BillDate || ((!start || BillDate >= start) && (!end || BillDate.slice(0, 10) <= end))
    }
    const [value] = texts(params, [code])
    if (!value) return () => true
    // People look for what they see under the same name: the salesman on one list is the keeper on another.
    const seen = typeof shown[label] === 'string' ? shown[label] : code
    const isSame = (row: Row) => same(row[seen.replace(/Name$/, 'Code')], value)
    return (row: Row) => isSame(row) || (typed && String(row[seen] ?? '').includes(value))
  })
  return rows.filter(row => tests.every(test => test(row)))
}

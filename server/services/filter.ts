// What a filter panel asks for. Every value travels with every request, set or not.
import type { Control, Row } from '../../src/lib/document/definition'
import { same, texts } from '../wire'
import type { Params } from '../wire'

export function filtered(rows: Row[], filter: Record<string, Control>, params: Params): Row[] {
  const tests = Object.values(filter).map(({ kind, name, code }) => {
    if (kind === 'dates') {
      const from = name + 'Start'
      // Some screens send null where no start is set.
      const [start, end] = texts(params[from] === null ? { ...params, [from]: '' } : params, [from, name + 'End'])
      // Some documents say at what time of the day they were written.
      return ({ BillDate }: Row) => (!start || BillDate >= start) && (!end || BillDate.slice(0, 10) <= end)
    }
    const member = code ?? name
    const [value] = texts(params, [member])
    if (!value) return () => true
    if (kind === 'text') return (row: Row) => String(row[member] ?? '').includes(value)
    // Who sold it is the person that people look for.
    return (row: Row) => same((member === 'PersonCode' && row.CountermanCode) || row[member], value)
  })
  return rows.filter(row => tests.every(test => test(row)))
}

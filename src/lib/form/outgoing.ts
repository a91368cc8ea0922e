// What a form sends, and what must be filled in before.
import { controlsOf } from '../card/cells'
import type { Form, FormState, Records, Row, Saved } from '../document/definition'
import { keyOf, lineKeyOf } from '../document/keys'
import { first, missingInHeader, missingInLines, oddNumber } from './checks'
import type { Fault } from './checks'
import { headerRecord, lineRecorder, TitledTable } from './payload'

/** The lines, or another table that says how it travels. What isn't sent itself may be added up in what is. */
interface Table extends Records, Saved {
  name: string
  rows: Row[]
  unsent?: true
}

export function outgoing(
  screen: Form & { screen: string },
  { header, lines, tables }: Pick<FormState, 'header' | 'lines' | 'tables'>,
) {
  const { doc, sends } = screen
  const updating = screen.screen === 'update'
  const key = keyOf(doc)
  const headerCard = Object.values(screen.header)

  const entered = (): Table[] => [
    ...(screen.lines ? [{ ...screen.lines, rows: lines, name: 'SubTable' }] : []),
    ...Object.values(screen.tables ?? {}).flatMap(({ sends, ...table }) =>
      sends ? [{ ...table, sends, rows: tables[table.table!] ?? [], name: table.table! }] : [],
    ),
  ]

  /** What stops the save; the number that stands on a line names it. */
  function failure(): Fault | undefined {
    const numberOf = ({ rows, number, name }: Table) => {
      const member = number ?? (name === 'SubTable' ? lineKeyOf(doc) : '')
      return (row: Row) => row[member] ?? rows.indexOf(row) + 1
    }
    return (
      missingInHeader(header, screen.checks) ??
      (lines.length || !screen.lines?.required ? undefined : { message: screen.lines.required }) ??
      first(entered(), table => missingInLines(table.rows, table.checks, table.card, numberOf(table))) ??
      oddNumber(header, headerCard) ??
      first(entered(), table => first(table.rows, row => oddNumber(row, table.card, `第${numberOf(table)(row)}条`)))
    )
  }

  function payload() {
    const members = updating && !sends.includes(key) ? [key, ...sends] : sends
    const map = headerRecord(header, { ...screen, sends: members }, controlsOf(headerCard))
    /** Lines belong to their document, and so do other records that name it. */
    const own = (table: Table, record: Row) =>
      (key in record || (updating && table.name === 'SubTable')) && header[key] && !table.format?.[key]
        ? { ...record, [key]: String(header[key]).trim() }
        : record
    const sent = entered().filter(({ unsent }) => !unsent)
    const records = Object.fromEntries(
      sent.map(table => {
        const record = lineRecorder(table, table.card)
        return [table.name, table.rows.map(row => own(table, record(row)))]
      }),
    )
    if (screen.datas) {
      const all = screen.datas.map(name => [name, records[name] ?? tables[name] ?? []])
      return { map, datas: JSON.stringify({ title: '', ...Object.fromEntries(all) }) }
    }
    return { map, ...Object.fromEntries(Object.entries(records).map(([name, rows]) => [name, TitledTable(rows)])) }
  }

  return { failure, payload }
}

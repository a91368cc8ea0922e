// Which members of a document the app's screens read or send, by the table of the answer that holds them.
import type { Card, Fields, Records, Row, Screen, Text, Thing } from '../../src/lib/document/definition'

/** `MainTable` holds the header, `SubTable` the lines. */
export type Tables = Record<string, Set<string>> & { MainTable: Set<string> }

/** Notes what a screen reads; functions are watched while they read empty records. */
function reader(tables: Tables) {
  // The set is made on first mention, so a table counts as known even when every member passed is
  // undefined.
  const note = (table: string, ...members: (string | undefined)[]) => {
    const known = (tables[table] ??= new Set())
    for (const member of members) if (member) known.add(member)
  }
  // Any string key that is read gets noted, and the comma expression then yields an empty text.
  // Symbols yield the same but leave no note.
  const record = (table: string): Row =>
    new Proxy<Row>({}, { get: (_, member) => (typeof member === 'string' && note(table, member), '') })
  // Whatever table is asked for holds exactly one such record, so a function that maps over lines
  // or takes the first still reads its members.
  const answer = new Proxy<Record<string, Row[]>>({}, { get: (_, table) => [record(String(table))] })

  // A text is either a member's name or a function, which is run only for what it reads. Empty
  // texts are falsy: `a.X || a.Y` notes both, `a.X && a.Y` only X.
  const text = (table: string, it: Text) => {
    if (typeof it === 'string') return note(table, it)
    try {
      it(record(table), answer)
    } catch {
      // It wanted more than an empty record; what it read until then is noted.
    }
  }
  // Unwraps a thing until members are left. Those under a `when` are noted whatever its condition
  // gives, and `dates` add nothing.
  const thing = (table: string, it: Thing): void => {
    if (typeof it !== 'object') return text(table, it)
    if (it.kind === 'long') return text(table, it.text)
    if (it.kind === 'when') {
      text(table, it.holds)
      return thing(table, it.thing)
    }
    if (it.kind !== 'dates') note(table, it.name, it.code, ...(it.also ?? []))
  }
  const fields = (table: string, it: Fields) => Object.values(it).forEach(one => thing(table, one))
  const card = (table: string, it: Card) => it.forEach(row => fields(table, row))
  const records = (it: Records) => {
    const table = it.table ?? 'SubTable'
    note(table, it.number)
    // Without a heading of their own, records are taken to show the material.
    if (it.heading) text(table, it.heading)
    else note(table, 'MatInCode', 'MaterialCode', 'MaterialName')
    card(table, it.card)
    if (!it.under) return
    note(it.under.table, ...it.under.by)
    text(it.under.table, it.under.heading)
    card(it.under.table, it.under.card)
  }

  return (screen: Screen) => {
    switch (screen.screen) {
      case 'list':
      case 'query':
      case 'source':
        fields('MainTable', screen.heading)
        fields('MainTable', screen.filter)
        card('MainTable', screen.card)
        if (screen.badge) text('MainTable', screen.badge)
        Object.values(screen.fold ?? {}).forEach(it => card('MainTable', it))
        for (const it of Object.values(screen.sums ?? {})) if (typeof it === 'string') note('MainTable', it)
        break
      case 'details':
      case 'approval':
        card('MainTable', screen.header)
        // A section is a card, one of two fixed words, or records; `approvals` add no members
        // here.
        for (const section of Object.values(screen.sections)) {
          if (Array.isArray(section)) card('MainTable', section)
          else if (section === 'pictures') note('ImageNoMarkingTable', 'FileName')
          else if (section !== 'approvals') records(section)
        }
        if (screen.totals) note('SubTable', ...Object.values(screen.totals))
        break
      default:
        Object.values(screen.header).forEach(it => fields('MainTable', it))
        // What is sent counts too, even if no field shows it.
        note('MainTable', ...screen.sends)
        if (screen.lines) {
          records(screen.lines)
          note('SubTable', ...screen.lines.sends)
        }
        for (const table of Object.values(screen.tables ?? {})) {
          records(table)
          note(table.table ?? 'SubTable', ...(table.sends ?? []))
        }
    }
  }
}

/**
 * All screens add to one result, so it is their union. `MainTable` is there even without any
 * screen, other tables only once mentioned.
 */
export function membersOf(...screens: Screen[]): Tables {
  const tables: Tables = { MainTable: new Set() }
  screens.forEach(reader(tables))
  return tables
}

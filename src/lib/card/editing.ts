// Changing a record's members: typed, or chosen on another screen or on a sheet. What is chosen goes to the record that it was
// chosen for, wherever that stands by then.
import { watch } from 'vue'
import type { InjectionKey } from 'vue'
import { openNew, windows } from '../../platform/windows'
import { references } from '../document/references'
import { loadLookup, neededBy } from '../service/lookups'
import type { Choices } from '../service/lookups'
import DateSheet from '../ui/DateSheet.vue'
import { isSet } from '../document/definition'
import type { Control, Row } from '../document/definition'
import { newest } from '../service/newest'
import RemarkSheet from '../ui/RemarkSheet.vue'
import { openSheet, sheet } from '../ui/sheet'
import { toast } from '../ui/messages'
import WheelSheet from '../ui/WheelSheet.vue'

export interface Editor {
  type: (record: Row, control: Control, text: string) => void
  /** The user has finished typing. */
  settle: (record: Row, control: Control) => void
  choose: (record: Row, control: Control, label: string) => void
  /** Loads the lists behind these controls' wheels; until one is there, its button does nothing. */
  loadWheels: (controls: Control[]) => void
}
export const editorKey: InjectionKey<Editor> = Symbol('editor')

/** Writes what was picked: further members follow code and name. */
function fill(record: Row, { name, code, fills = [] }: Control, [key, text, ...more]: unknown[]) {
  if (code) record[code] = key
  if (name !== code) record[name] = text
  fills.forEach((member, index) => (record[member] = more[index]))
}

/**
 * `document` is the header or the filter; other records are its lines. `changed` hears of every change that the user made, of
 * a text in the document once it is finished. `picked` is the row behind a wheel's line.
 */
export function useEditor(document: Row, changed: (record: Row, control: Control, picked?: Row) => void = () => {}): Editor {
  async function pick(record: Row, control: Control) {
    const notice = await openNew(control.from!, references[control.from!]!.needs?.(document, record))
    const { qued, parameterCode } = notice?.detail ?? {}
    if (qued !== 1 || !parameterCode) return
    fill(record, control, parameterCode)
    changed(record, control)
  }

  async function turn(record: Row, control: Control, title: string) {
    let choices = wheels.get(control.from!)
    // What got lost is asked for again.
    if (choices && !choices.rows && !choices.none) {
      const asker = windows.at(-1)
      choices = await loadWheel(control.from!, false)
      // Who does something else by now isn't disturbed.
      if (sheet.open || windows.at(-1) !== asker) return
    }
    if (!choices?.rows) return void (choices?.none && toast(choices.none))
    const { rows, text, code, name, fills } = choices
    const index = await openSheet<number>(WheelSheet, { title, lines: rows.map(text) })
    const row = rows[index ?? -1]
    if (!row) return
    if (fills) for (const member of fills) record[member] = row[member] ?? ''
    else fill(record, control, [row[code], row[name] ?? '', ...(control.fills ?? []).map(member => row[member])])
    changed(record, control, row)
  }

  async function write(record: Row, control: Control, view: typeof DateSheet | typeof RemarkSheet, title: string) {
    // A tap beside what was written, which puts the keyboard away, must not throw it away.
    const text = await openSheet<string>(view, { title, value: record[control.name] }, view !== RemarkSheet)
    if (text === undefined) return
    record[control.name] = text
    changed(record, control)
  }

  const wheels = new Map<string, Choices>()
  const latest = new Map<string, ReturnType<typeof newest>>()
  async function loadWheel(from: string, background = true) {
    if (!latest.has(from)) latest.set(from, newest())
    const choices = await latest.get(from)!(loadLookup(from, document, background))
    if (choices) wheels.set(from, choices)
    return choices
  }

  const ways: Partial<Record<Control['kind'], (record: Row, control: Control, label: string) => unknown>> = {
    picker: pick,
    wheel: turn,
    date: (record, control, label) => write(record, control, DateSheet, label),
    remark: (record, control, label) => write(record, control, RemarkSheet, label),
    switch(record, control) {
      record[control.name] = isSet(record[control.name]) ? 0 : 1
      changed(record, control)
    },
  }

  return {
    type(record, control, text) {
      record[control.name] = text
      if (control.code && control.code !== control.name) record[control.code] = ''
      if (record !== document) changed(record, control)
    },
    settle(record, control) {
      const text = record[control.name]
      // Some keyboards write digits as wide as their characters.
      const plain = control.kind === 'number' && typeof text === 'string' ? text.normalize('NFKC') : text
      if (plain !== text) record[control.name] = plain
      if (plain !== text || record === document) changed(record, control)
    },
    choose: (record, control, label) => void ways[control.kind]?.(record, control, label),
    loadWheels(controls) {
      for (const from of new Set(controls.flatMap(({ kind, from }) => (kind === 'wheel' ? from! : [])))) {
        const needed = neededBy(from)
        if (!needed) void loadWheel(from)
        else
          watch(
            () => document[needed],
            value => value && loadWheel(from),
            { immediate: true },
          )
      }
    },
  }
}

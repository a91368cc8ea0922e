// Changing a record's members: typed, or chosen on another screen or on a sheet. What is chosen goes to the record that it was
// chosen for, wherever that stands by then.
import { ref, watch } from 'vue'
import type { Component, InjectionKey, Ref } from 'vue'
import { openNew, windows } from '../../platform/windows'
import { isSet } from '../document/definition'
import type { Control, Row } from '../document/definition'
import { plainNumber } from '../document/figures'
import { references } from '../document/references'
import { loadChoices, neededBy } from '../service/choices'
import type { Choices } from '../service/choices'
import { chooseGoods, recordsOf } from '../service/goods'
import { newest } from '../service/newest'
import DateSheet from '../ui/DateSheet.vue'
import { toast } from '../ui/messages'
import { openSheet } from '../ui/openSheet'
import RemarkSheet from '../ui/RemarkSheet.vue'
import { sheet } from '../ui/sheet'
import WheelSheet from '../ui/WheelSheet.vue'

export interface Editor {
  type: (record: Row, control: Control, text: string) => void
  /** The user has finished typing. */
  settle: (record: Row, control: Control) => void
  choose: (record: Row, control: Control, label: string) => void
  /** Loads the lists behind these controls' wheels, or loads them anew; until one is there, its button does nothing. */
  loadWheels: (controls: Control[]) => void
  /** Goods are being chosen, or on their way: what they are for can't be saved without them. */
  adding: Ref<boolean>
}
export const editorKey: InjectionKey<Editor> = Symbol('editor')

/** Writes what was picked: the code, the name, and what else the control takes of it. */
function write(record: Row, { name, code, also = [] }: Control, [key, text, ...more]: unknown[]) {
  if (code) record[code] = key
  if (name !== code) record[name] = text
  also.forEach((member, index) => (record[member] = more[index]))
}

/**
 * `header` is the document's, or the filter; other records are its lines. `onChange` hears of every change that the user made, of
 * a text in the header once it is finished. `picked` is the row behind a wheel's line, or the record of the goods.
 */
export function useEditor(header: Row, onChange: (record: Row, control: Control, picked?: Row) => void = () => {}): Editor {
  async function pick(record: Row, control: Control) {
    const name = control.from + 'Ref'
    const notice = await openNew(name, references[name]!.needs?.(header, record))
    const { qued, parameterCode } = notice?.detail ?? {}
    if (qued !== 1 || !parameterCode) return
    write(record, control, parameterCode)
    onChange(record, control)
  }

  const adding = ref(false)
  async function pickGoods(record: Row, control: Control) {
    if (adding.value) return
    adding.value = true
    const [first] = await chooseGoods()
    const [row] = first ? await recordsOf([first]) : []
    adding.value = false
    if (!row) return
    write(
      record,
      control,
      [control.code!, control.name, ...control.also!].map(member => row[member] ?? ''),
    )
    onChange(record, control, row)
  }

  async function turn(record: Row, control: Control, title: string) {
    const from = control.from!
    let choices = wheels.get(from)
    const needed = neededBy(from)
    // What got lost is asked for again, what depends on the line every time, and what depends on nothing yet all the same.
    const isLost = choices && !choices.rows && !choices.none
    if (needed.line || (needed.header && !choices) || isLost) {
      const asker = windows.at(-1)
      choices = await loadWheel(from, record, false)
      // Who does something else by now isn't disturbed.
      if (sheet.open || windows.at(-1) !== asker) return
    }
    if (!choices?.rows?.length) return void (choices && toast(choices.none ?? (choices.rows && '暂无数据')))
    const { rows, text, code, name, writes } = choices
    const [theirs, ours] = writes ? [writes[0]!, writes[0]!] : [code, control.code!]
    const at = rows.findIndex(row => String(row[theirs]).trim() === String(record[ours]).trim())
    const index = await openSheet<number>(WheelSheet, { title, lines: rows.map(row => text(row, rows)), at })
    const row = rows[index ?? -1]
    if (!row) return
    if (writes) for (const member of writes) record[member] = row[member] ?? ''
    else write(record, control, [row[code], row[name] ?? '', ...(control.also ?? []).map(member => row[member] ?? '')])
    onChange(record, control, row)
  }

  async function writeOn(view: Component, record: Row, control: Control, title: string, value = record[control.name]) {
    // A tap beside what was written, which puts the keyboard away, must not throw it away.
    const text = await openSheet<string>(view, { title, value }, view !== RemarkSheet)
    if (text === undefined) return
    record[control.name] = text
    onChange(record, control)
  }

  const wheels = new Map<string, Choices>()
  const latest = new Map<string, ReturnType<typeof newest>>()
  /** Lists that load whenever what they depend on changes. */
  const watched = new Set<string>()
  async function loadWheel(from: string, line: Row = {}, background = true) {
    if (!latest.has(from)) latest.set(from, newest())
    const choices = await latest.get(from)!(loadChoices(from, header, line, background))
    if (choices) wheels.set(from, choices)
    return choices
  }

  /** Days that are chosen one after another lie close together: a wheel starts where the last one stopped. */
  let day = ''
  const ways: Partial<Record<Control['kind'], (record: Row, control: Control, label: string) => unknown>> = {
    picker: pick,
    goods: pickGoods,
    wheel: turn,
    async date(record, control, label) {
      await writeOn(DateSheet, record, control, label, record[control.name] || day)
      day = record[control.name] || day
    },
    remark: (record, control) => writeOn(RemarkSheet, record, control, control.title ?? '备注'),
    switch(record, control) {
      record[control.name] = isSet(record[control.name]) ? 0 : 1
      onChange(record, control)
    },
  }

  return {
    adding,
    type(record, control, text) {
      record[control.name] = text
      if (control.code && control.code !== control.name) record[control.code] = ''
      if (record !== header) onChange(record, control)
    },
    settle(record, control) {
      const text = record[control.name]
      const plain = control.kind === 'number' ? plainNumber(text) : text
      if (plain !== text) record[control.name] = plain
      if (plain !== text || record === header) onChange(record, control)
    },
    choose: (record, control, label) => void ways[control.kind]?.(record, control, label),
    loadWheels(controls) {
      for (const from of new Set(controls.flatMap(({ kind, from }) => (kind === 'wheel' ? from! : [])))) {
        const needed = neededBy(from)
        if (needed.line || watched.has(from)) continue
        if (!needed.header) void loadWheel(from)
        else {
          watched.add(from)
          watch(
            () => header[needed.header!],
            value => {
              // What there was to choose belongs to the value before.
              wheels.delete(from)
              if (value) void loadWheel(from)
            },
            { immediate: true },
          )
        }
      }
    },
  }
}

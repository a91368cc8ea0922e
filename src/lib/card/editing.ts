// Changing a record's members: typed, or chosen on another screen or on a sheet. What is chosen goes to the record that it was
// chosen for, wherever that stands by then.
import { ref, shallowReactive, watch } from 'vue'
import type { Component, InjectionKey, Ref } from 'vue'
import { openNew, windows } from '../../platform/windows'
import { isSet, trimmed } from '../document/definition'
import type { Control, Row } from '../document/definition'
import { plainNumber } from '../document/figures'
import { askedWith, neededBy, writtenBy } from '../document/needs'
import { loadChoices } from '../service/choices'
import type { Choices } from '../service/choices'
import { chooseGoods, recordsOf } from '../service/goods'
import { newest } from '../service/newest'
import DateSheet from '../ui/DateSheet.vue'
import { toast } from '../ui/messages'
import { openSheet } from '../ui/openSheet'
import RemarkSheet from '../ui/RemarkSheet.vue'
import { sheet } from '../ui/sheet'
import WheelSheet from '../ui/WheelSheet.vue'

interface Editor {
  type: (record: Row, control: Control, text: string) => void
  /** The user has finished typing. */
  settle: (record: Row, control: Control) => void
  choose: (record: Row, control: Control, label: string) => void
  /** Loads the lists behind these controls' wheels, or loads them anew; until one is there, its button does nothing. */
  loadWheels: (controls: Control[]) => void
  /** What the list behind a wheel of the header tells of the one that stands there; nothing while the list isn't there. */
  rowOf: (control: Control) => Row | undefined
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

interface Listeners {
  /** Something was typed, or something else chosen than stood there. */
  entered?: () => void
  /**
   * Something was typed or chosen; a text in the header counts once it is finished. `before` is the code that a choice took the
   * place of, `picked` the row behind a wheel's line, or the record of the goods.
   */
  changed?: (record: Row, control: Control, before?: string, picked?: Row) => void
}

/** `header` is the document's, or the filter; other records are its lines. */
export function useEditor(header: Row, { entered = () => {}, changed = () => {} }: Listeners = {}): Editor {
  function chosen(record: Row, control: Control, put: () => void, picked?: Row) {
    const held = () => writtenBy(control).map(member => trimmed(record[member]))
    const before = held()
    put()
    if (held().join() !== before.join()) entered()
    changed(record, control, before[0], picked)
  }

  async function pick(record: Row, control: Control) {
    const notice = await openNew(control.from + 'Ref', askedWith(control, header, record))
    const { qued, parameterCode } = notice?.detail ?? {}
    if (qued !== 1 || !parameterCode) return
    chosen(record, control, () => write(record, control, parameterCode))
  }

  const adding = ref(false)
  async function pickGoods(record: Row, control: Control) {
    if (adding.value) return
    adding.value = true
    const [first] = await chooseGoods()
    const [row] = first ? await recordsOf([first]) : []
    adding.value = false
    if (!row) return
    const values = writtenBy(control).map(member => row[member] ?? '')
    chosen(record, control, () => write(record, control, values), row)
  }

  async function turn(record: Row, control: Control, title: string) {
    const from = control.from!
    let choices = wheels.get(from)
    const needed = neededBy(control)
    // Most lists are there by now. The others come with the tap: those that differ by line, those that got lost, and those whose
    // other choice is still to be made, which the server may explain.
    const isLost = choices && !choices.rows
    if (needed.line.length || (needed.header && !choices) || isLost) {
      const asker = windows.at(-1)
      choices = await loadWheel(control, record, false)
      // Who does something else by now isn't disturbed.
      if (sheet.open || windows.at(-1) !== asker) return
    }
    if (!choices?.rows?.length) return void (choices && toast(choices.none ?? (choices.rows && '暂无数据')))
    const { rows, text: lineOf, code, name } = choices
    // A warehouse may be listed once for each of its batches: the line has most in common with its own.
    const common = (row: Row) => Object.keys(row).filter(member => trimmed(row[member]) === trimmed(record[member])).length
    const [held] = rows
      .filter(row => trimmed(row[code]) === trimmed(record[control.code!]))
      .sort((one, other) => common(other) - common(one))
    const lines = rows.map(row => lineOf(row, rows))
    const index = await openSheet<number>(WheelSheet, { title, lines, at: rows.indexOf(held!) })
    const row = rows[index ?? -1]
    if (!row) return
    const values = [code, name, ...(control.also ?? [])].map(member => row[member] ?? '')
    chosen(record, control, () => write(record, control, values), row)
  }

  async function writeOn(view: Component, record: Row, control: Control, title: string, value = record[control.name]) {
    // A tap beside what was written, which puts the keyboard away, must not throw it away.
    const told = await openSheet<string>(view, { title, value }, view !== RemarkSheet)
    if (told !== undefined) chosen(record, control, () => (record[control.name] = told))
  }

  const wheels = shallowReactive(new Map<string, Choices>())
  const latest = newest()
  /** Lists that load whenever what they depend on changes. */
  const watched = new Set<string>()
  async function loadWheel(control: Control, line: Row = {}, background = true) {
    const choices = await latest(loadChoices(control, header, line, background), control.from)
    if (choices) wheels.set(control.from!, choices)
    return choices
  }

  /** Days that are chosen one after another lie close together: a wheel starts where the last one stopped. */
  let day = ''
  const choosers: Partial<Record<Control['kind'], (record: Row, control: Control, label: string) => unknown>> = {
    picker: pick,
    goods: pickGoods,
    wheel: turn,
    async date(record, control, label) {
      await writeOn(DateSheet, record, control, label, record[control.name] || day)
      day = record[control.name] || day
    },
    remark: (record, control) => writeOn(RemarkSheet, record, control, control.title ?? '备注'),
    switch(record, control) {
      chosen(record, control, () => (record[control.name] = isSet(record[control.name]) ? 0 : 1))
    },
  }

  return {
    adding,
    type(record, control, typed) {
      record[control.name] = typed
      if (control.code && control.code !== control.name) record[control.code] = ''
      entered()
      if (record !== header) changed(record, control)
    },
    settle(record, control) {
      const typed = record[control.name]
      const plain = control.kind === 'number' ? plainNumber(typed) : typed
      if (plain !== typed) record[control.name] = plain
      if (plain !== typed || record === header) changed(record, control)
    },
    choose: (record, control, label) => void choosers[control.kind]?.(record, control, label),
    loadWheels(controls) {
      const wheeled = new Map(controls.flatMap(control => (control.kind === 'wheel' ? [[control.from!, control]] : [])))
      for (const [from, control] of wheeled) {
        const needed = neededBy(control)
        if (needed.line.length || watched.has(from)) continue
        if (!needed.header) void loadWheel(control)
        else {
          watched.add(from)
          watch(
            () => header[needed.header!],
            value => {
              // What there was to choose belongs to the value before.
              wheels.delete(from)
              if (value) void loadWheel(control)
            },
            { immediate: true },
          )
        }
      }
    },
    rowOf({ from, code }) {
      const { rows, code: theirs } = wheels.get(from!) ?? {}
      return rows?.find(row => trimmed(row[theirs!]) === trimmed(header[code!]))
    },
  }
}

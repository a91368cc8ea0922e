// A document while it is made or changed: a header record and its lines, from the first value to the save.
import { reactive, ref, toRaw, watchEffect } from 'vue'
import { goBack, openNew, windows } from '../../platform/windows'
import type { Window } from '../../platform/windows'
import { controlsOf } from '../card/cells'
import { useEditor } from '../card/editing'
import { getBeforeWeek, withTime } from '../document/dates'
import { handmade, trimmed } from '../document/definition'
import type { Control, Form, FormState, Hook, Row } from '../document/definition'
import { keyOf, lineKeyOf, pathOf } from '../document/keys'
import { neededBy, writtenBy } from '../document/needs'
import { doubleTap } from '../service/actions'
import { tellChange } from '../service/changes'
import { chooseGoods, recordsOf } from '../service/goods'
import { newest } from '../service/newest'
import { ask, noNetwork, reasonOf, refusalOf, sayRefusal, succeeded } from '../service/request'
import { storageUser } from '../service/session'
import { askBeforeLeaving } from '../ui/leaving'
import { confirm, toast } from '../ui/messages'
import type { Fault } from './checks'
import { bclssj, forgetLines, keptLines } from './keptLines'
import { outgoing } from './outgoing'
import { reckon } from './reckoning'

export type FormDefinition = Form & { screen: 'create' | 'cite' | 'update' }

const rowsOf = (table: unknown): Row[] => (Array.isArray(table) ? table : [])

/** `onAgain` runs when a saved document makes room for the next one. */
export function useForm(screen: FormDefinition, window: Window, onAgain: () => void = () => {}) {
  const { doc, sends, blank = [], keeps = [], takes } = screen
  const byHand = screen.screen === 'create'
  const updating = screen.screen === 'update'
  const key = keyOf(doc)
  const lineKey = lineKeyOf(doc)

  const header: Row = reactive({})
  const lines: Row[] = reactive([])
  /** All tables of the document, as texts made of several want them. */
  const tables: Record<string, Row[]> = reactive({ MainTable: [header], SubTable: lines })

  // ---- What hooks of the definition reach

  const latest = newest()
  const form: FormState = {
    header,
    lines,
    tables,
    async ask(path, params) {
      const answer = await latest(ask(path, params), path)
      sayRefusal(answer)
      return answer
    },
  }

  // ---- Changes by the user

  const ofHeader = controlsOf(Object.values(screen.header))
  const ofLines = controlsOf(screen.lines?.card ?? [])

  function changed(record: Row, control: Control, before?: string, picked?: Row) {
    const { from, name, code = name } = control
    const run = (hooks: Record<string, Hook> = {}) => void follow(hooks[code] ?? hooks[name], record, picked)
    if (record !== header) {
      // A line that was deleted meanwhile changes nothing any more.
      const stands = (rows: Row[]) => toRaw(rows).includes(toRaw(record))
      if (!Object.values(tables).some(stands)) return
      if (doc.count && stands(lines)) reckon(record, name, doc.count)
      // A place is one of the warehouse that the header names by now.
      const needed = neededBy(control).header
      if (needed) record[needed] = header[needed]
      return run(screen.lines?.changed)
    }
    if (before !== trimmed(header[code])) forgetWhatNeeds(code, before)
    // In the server's list of billing types "03" means no invoice, and so no tax; in the fixed one it has nothing to do with taxes.
    if (code === 'BillingTypeCode' && from !== 'KnownBillingType' && trimmed(header[code]) === '03') {
      for (const line of lines) line.TaxRate = '0'
      entered()
    }
    run(screen.changed)
  }

  let pause: ReturnType<typeof setTimeout> | undefined
  /**
   * Lines that are chosen by hand stay on the phone as they were last typed. To write many takes longer than a key may. What is
   * answered to a form that was left or saved changes nothing there.
   */
  function keepLines() {
    if (!byHand || !ofLines.length || !window.unsaved || !windows.includes(window)) return
    clearTimeout(pause)
    pause = setTimeout(() => bclssj(doc, lines), 200)
  }
  async function follow(hook: Hook | undefined, record: Row, picked?: Row) {
    keepLines()
    if (!hook) return
    await hook(form, record, picked)
    keepLines()
  }

  /** What the header held when it was loaded; of what depends on another choice, when that was made. */
  let came: Row = {}
  /**
   * A place lies in its warehouse, a shift belongs to its production line: chosen for another one, they mean nothing. `before` is the
   * one that they were chosen for, unless a line knows its own. Where there was none, only what was chosen in the header since it was
   * loaded goes.
   */
  function forgetWhatNeeds(member: string, before?: string) {
    const needing = (controls: Control[]) => controls.filter(control => neededBy(control).header === member)
    const forget = (record: Row, control: Control) => writtenBy(control).forEach(name => (record[name] = ''))
    for (const control of needing(ofHeader)) {
      const { kind, name, code = name } = control
      const isChosen = kind !== 'text' && trimmed(header[code]) !== trimmed(came[code])
      if (before !== '' || isChosen) forget(header, control)
      came[code] = header[code]
    }
    for (const line of lines) {
      const known = trimmed(line[member]) || before
      if (known !== '' && known !== trimmed(header[member])) needing(ofLines).forEach(control => forget(line, control))
    }
  }

  const entered = () => askBeforeLeaving(window)
  const editor = useEditor(header, { entered, changed })

  const places = ofLines.find(({ from }) => from === 'Location')
  const warehouse = places && ofHeader.find(({ code }) => code === neededBy(places).header)
  if (warehouse) {
    watchEffect(() => {
      // Without a warehouse there are no places; what the list doesn't know stays as it was loaded.
      const store = trimmed(header[warehouse.code!]) ? editor.rowOf(warehouse) : {}
      if (store) for (const line of lines) line.IsExistLocation = store.IsExistLocation
    })
  }

  // ---- The header's values, and what the server has

  /** A member that travels as a blank where there is none must be missing, not empty. */
  const none = (name: string) => (blank.includes(name) ? undefined : '')

  /** What stands on the form before anything is loaded; what comes later in here wins. */
  function initial(): Row {
    const { PersonName, PersonCode, DeptName, DeptCode } = storageUser()
    const date = new Date()
    const today = getBeforeWeek(date)
    const { start } = screen
    return {
      ...Object.fromEntries(sends.map(name => [name, none(name)])),
      ...(!updating && { PersonName, PersonCode, DeptName, DeptCode }),
      // A changed document has its own date, or else today's.
      ...((!updating || keeps.includes('BillDate')) && { BillDate: today }),
      ...(byHand && handmade),
      ...(typeof start === 'function' ? start({ today, now: withTime(date) }) : start),
    }
  }

  /** Whether a record that is loaded fills this member of the header; names go with their codes. */
  function isFilled(name: string): boolean {
    const kept = [...keeps, ...(updating || takes ? [] : ['PersonCode', 'DeptCode', 'BillDate'])]
    return !kept.includes(name) && !kept.includes(name.replace(/Name$/, 'Code')) && (!takes || takes.includes(name))
  }

  const controls = [...ofHeader, ...ofLines, ...controlsOf(Object.values(screen.tables ?? {}).flatMap(({ card }) => card))]

  async function start() {
    for (const name of Object.keys(header)) delete header[name]
    Object.assign(header, initial())
    came = {}
    lines.length = 0
    window.mayLeave = undefined
    // Who makes one document after the other has the server's lists as they are by then.
    editor.loadWheels(controls)
    await (byHand ? begin() : load())
  }

  async function begin() {
    if (ofLines.length) lines.push(...(await keptLines(doc)))
    await screen.loaded?.(form, header)
  }

  const drafts = typeof screen.drafts === 'object' ? screen.drafts[window.info.code] : screen.drafts

  /** Until the server has answered there is nothing to change; where it didn't, it can be asked again. */
  const state = ref<'ready' | 'loading' | 'failed'>('ready')
  /** Why there is nothing to make or to change, and won't be. */
  const refusal = ref<string>()

  async function load() {
    state.value = 'loading'
    refusal.value = undefined
    const id = window.info.id ?? window.info[key]
    const params = { [(updating && doc.loadedBy) || 'id']: id }
    // Opened by a list, it has nothing to be made from.
    const answer =
      updating || id ? await ask(pathOf(doc, updating ? 'getOne' : drafts!), params) : { message: screen.lines?.required }
    const { MainTable, SubTable, ...others } = Object(answer?.data)
    const [record] = rowsOf(MainTable)
    // A form without what it changes would empty it; one without its sources would save a document that has none.
    const isThere = updating ? record : [MainTable, SubTable, ...Object.values(others)].some(table => rowsOf(table).length)
    state.value = succeeded(answer) && isThere ? 'ready' : 'failed'
    if (!succeeded(answer)) refusal.value = answer && refusalOf(answer)
    else if (!isThere && !updating) refusal.value = '所选单据没有可以引用的内容'
    if (state.value === 'failed') return

    for (const [name, value] of Object.entries(record ?? {})) if (isFilled(name)) header[name] = value ?? none(name)
    came = { ...header }
    lines.splice(0, lines.length, ...rowsOf(SubTable).map(updating ? line => ({ ...line }) : drafted))
    if (screen.lines?.renumber ?? !updating) number()
    for (const [name, rows] of Object.entries(others)) tables[name] = rowsOf(rows)
    await screen.loaded?.(form, header)
  }

  /** A draft calls a line's unit and quantity by names of its own. */
  function drafted(line: Row): Row {
    const own: Row = { ...line }
    // What it was made from may call its key the same; the new document's is the one in its header.
    if (isFilled(key)) delete own[key]
    for (const [name, value] of Object.entries(line)) {
      const unit = /^P[A-Z](Unit(?:Code|Name|BaseRate))$/.exec(name)?.[1]
      if (unit && trimmed(value)) own[unit] = value
    }
    if ('ReferQuantity' in line && doc.count) own[doc.count.quantity] = line.ReferQuantity
    for (const name of screen.lines?.own ?? []) own[name] = line[name] ?? own[name]
    return own
  }

  const number = () => lines.forEach((line, index) => (line[lineKey] = index + 1))

  // ---- Lines

  const saving = ref(false)

  const { adding } = editor
  async function addGoods() {
    if (adding.value || saving.value) return
    adding.value = true
    try {
      const chosen = await chooseGoods()
      if (!chosen.length) return
      const present = new Set(lines.map(line => trimmed(line.MatInCode)))
      const added = chosen.filter(code => !present.has(trimmed(code)))
      if (!added.length) return toast('选择的货品已存在！')

      entered()
      const records = await recordsOf(added)
      if (!records.length) return
      lines.push(...records)
      number()
      void follow(screen.added, header)
    } finally {
      adding.value = false
    }
  }

  /** Deletes a line, if the user is sure. */
  async function delect(line: Row) {
    const sure = await confirm(`是否要删除第${line[lineKey]}行货品？`, '是', '否')
    if (!sure || !lines.includes(line)) return
    lines.splice(lines.indexOf(line), 1)
    entered()
    void follow(screen.deleted, line)
  }

  // ---- Save

  window.unsaved = true

  const { failure, payload } = outgoing(screen, form)

  /** Saves the document, be it new or changed; or answers with what has to be filled in before. */
  async function insert(): Promise<Fault | void> {
    if (saving.value || adding.value) return
    const fault = failure()
    if (fault) {
      toast(fault.message)
      return fault
    }
    // What was entered stays until it is safe.
    saving.value = window.stays = true
    const tapped = doubleTap()
    const lost = '网络连接失败，单据可能已经保存，请先到记录里查看'
    const answer = await ask(pathOf(doc, updating ? 'Update' : 'Insert'), payload(), { lost })
    window.stays = false
    if (!answer || succeeded(answer)) tellChange()
    if (!succeeded(answer)) {
      if (answer) toast(reasonOf(answer))
      await tapped
      saving.value = false
      return
    }

    const { done = updating ? '修改成功!' : '创建成功!', then = byHand ? 'again' : 'back' } = screen.saved ?? {}
    toast(done)
    window.mayLeave = undefined
    clearTimeout(pause)
    if (byHand) forgetLines(doc)
    if (then !== 'again') {
      window.unsaved = false
      // Who comes back from the list finds no form that could be saved a second time.
      if (then === 'list') await openNew(doc.name)
      return goBack(window)
    }
    await start()
    // Who only reads why there is no next one would enter this one again.
    if (state.value === 'failed') toast(`${done} ${refusal.value ?? noNetwork}`)
    // The sources may have nothing left for another one.
    if (refusal.value) return goBack(window)
    onAgain()
    // Taps that still come were meant for the document that has just been saved.
    await new Promise(resolve => setTimeout(resolve, 500))
    saving.value = false
  }

  void start()
  return { header, lines, tables, editor, addGoods, adding, delect, insert, saving, state, refusal, load }
}

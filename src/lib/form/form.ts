// A document while it is made or changed: a header record and its lines, from the first value to the save.
import { reactive, ref } from 'vue'
import { goBack, openNew } from '../../platform/windows'
import type { Window } from '../../platform/windows'
import { controlsOf } from '../card/cells'
import { missingInHeader, missingInLines } from './checks'
import { getBeforeWeek } from '../document/dates'
import { byHand } from '../document/definition'
import type { Control, Form, FormState, Hook, Lines, Row } from '../document/definition'
import { keyOf, leaveChange, lineKeyOf, pathOf } from '../document/keys'
import { useEditor } from '../card/editing'
import { bclssj, forgetLines, keptLines } from './lineDraft'
import { newest } from '../service/newest'
import { headerRecord, lineRecorder, TitledTable } from './payload'
import { reckon } from './reckoning'
import { ask, succeeded } from '../service/request'
import { storageUser } from '../service/session'
import { confirm, toast } from '../ui/messages'

const numbersOf = (controls: Control[]) => controls.flatMap(({ kind, name }) => (kind === 'number' ? name : []))

export type FormDefinition = Form & { screen: 'create' | 'cite' | 'update' }

/** `onAgain` runs when a saved document makes room for the next one. */
export function useForm(screen: FormDefinition, window: Window, onAgain: () => void) {
  const { doc, sends } = screen
  const byUser = screen.screen === 'create'
  const updating = screen.screen === 'update'
  const key = keyOf(doc)
  const lineKey = lineKeyOf(doc)

  const shown = Object.values(screen.header).flatMap(fields => controlsOf([fields]))

  const header: Row = reactive({})
  const lines: Row[] = reactive([])
  /** All tables of the document, as texts made of several want them. */
  const tables: Record<string, Row[]> = reactive({ MainTable: [header], SubTable: lines })

  // ---- What hooks of the definition reach

  const latest = new Map<string, ReturnType<typeof newest>>()
  const form: FormState = {
    header,
    lines,
    keepLines: () => bclssj(doc, lines),
    async ask(path, params) {
      if (!latest.has(path)) latest.set(path, newest())
      const answer = await latest.get(path)!(ask(path, params, { background: true }))
      if (answer && !succeeded(answer)) toast(answer.message)
      return answer
    },
  }

  // ---- Changes by the user

  /** Whether the chosen warehouse has places; the lines that come later have them too. */
  let places: unknown = false

  function changed(record: Row, control: Control, picked?: Row) {
    const run = (hooks: Record<string, Hook> = {}) => {
      const name = [control.code, control.name].find(name => name && hooks[name])
      if (name) void hooks[name]!(form, record)
    }
    if (record !== header) {
      if (!lines.includes(record)) return
      if (doc.count) reckon(record, control.name, doc.count)
      return run(screen.lines?.changed)
    }
    if (control.code === 'WareHouseCode') {
      places = picked?.IsExistLocation
      for (const line of lines) line.IsExistLocation = places
      if (byUser) form.keepLines()
    }
    // Without an invoice there are no taxes.
    if (control.code === 'BillingTypeCode' && String(header.BillingTypeCode).trim() === '03') {
      for (const line of lines) line.TaxRate = '0'
    }
    run(screen.changed)
  }
  const editor = useEditor(header, changed)

  // ---- The start, and what the server has

  function start() {
    for (const name of Object.keys(header)) delete header[name]
    for (const name of sends) header[name] = ''
    places = false
    // A changed document has its own date, or else today's from the start.
    if (!updating || screen.keeps?.includes('BillDate')) header.BillDate = getBeforeWeek(new Date())
    if (!updating) {
      const { PersonName, PersonCode, DeptName, DeptCode } = storageUser()
      Object.assign(header, { PersonName, PersonCode, DeptName, DeptCode })
    }
    if (byUser) void byHand(form, header)
    Object.assign(header, screen.start)
    lines.splice(0, lines.length, ...(byUser ? keptLines(doc) : []))
    if (!byUser) void load()
  }

  const drafts = typeof screen.drafts === 'object' ? screen.drafts[window.info.code] : screen.drafts

  /** Until the server has answered there is nothing to change; where it didn't, it can be asked again. */
  const state = ref<'ready' | 'loading' | 'failed'>('ready')

  async function load() {
    state.value = 'loading'
    const answer = await ask(pathOf(doc, updating ? 'getOne' : drafts!), { id: window.info.id })
    state.value = answer ? 'ready' : 'failed'
    if (!answer) return
    if (!succeeded(answer)) return toast(answer.message)
    const { MainTable = [], SubTable = [], ...others } = Object(answer.data)

    const { takes } = screen
    const kept = new Set([...(screen.keeps ?? []), ...(updating ? [] : ['PersonCode', 'DeptCode', 'BillDate'])])
    for (const [name, value] of Object.entries(MainTable[0] ?? {})) {
      if (kept.has(name) || kept.has(name.replace(/Name$/, 'Code')) || (takes && !takes.includes(name))) continue
      header[name] = value ?? ''
    }
    lines.splice(0, lines.length, ...SubTable.map(updating ? placed : drafted))
    if (screen.lines?.renumber ?? !updating) number()
    Object.assign(tables, others)
    await screen.loaded?.(form, header)
  }

  const placed = (line: Row): Row => ({ ...line, IsExistLocation: places })

  /** A draft calls a line's unit and quantity by names of its own. */
  function drafted(line: Row): Row {
    const own: Row = placed(line)
    for (const [name, value] of Object.entries(line)) {
      const unit = /^P[A-Z](Unit(?:Code|Name|BaseRate))$/.exec(name)?.[1]
      if (unit) own[unit] = value
    }
    if ('ReferQuantity' in line && doc.count) own[doc.count.quantity] = line.ReferQuantity
    return own
  }

  const number = () => lines.forEach((line, index) => (line[lineKey] = index + 1))

  // ---- Lines

  const saving = ref(false)

  /** Goods that are on their way belong to this document: it can't be saved without them. */
  const adding = ref(false)
  async function addGoods() {
    if (adding.value || saving.value) return
    adding.value = true
    try {
      form.keepLines()
      const { que, MatInCode = [] } = (await openNew('material'))?.detail ?? {}
      if (que !== 1) return
      const code = (value: unknown) => String(value ?? '').trim()
      const present = new Set(lines.map(line => code(line.MatInCode)))
      const added = [...new Set<string>(MatInCode)].filter(picked => !present.has(code(picked)))
      if (!added.length) return toast('选择的货品已存在！')

      const answer = await ask('/admin/getMaterial_Cg_JudgeReturn', { MatInCode: added })
      if (answer && !answer.rows) toast(answer.message)
      if (!answer?.rows?.length) return
      lines.push(...answer.rows)
      for (const line of lines) line.IsExistLocation = places
      number()
      void screen.added?.(form, header)
    } finally {
      adding.value = false
    }
  }

  async function delect(line: Row) {
    const sure = await confirm(`是否要删除第${line[lineKey]}行货品？`, '是', '否')
    if (!sure || !lines.includes(line)) return
    lines.splice(lines.indexOf(line), 1)
    if (byUser) form.keepLines()
  }

  // ---- Save

  /** The change flag for the screen below. */
  let gai = 0
  window.notice = () => (byUser ? { event: 'chehui' } : { event: 'xiugai', detail: { gai } })

  /** What the form shows of further tables may be sent, too. */
  const further = Object.values(screen.tables ?? {}).filter(table => table.sends)

  function failure(): string | undefined {
    const missing = (rows: Row[] = [], number = '', { card = [], checks }: Partial<Lines> = {}) =>
      missingInLines(rows, checks, number, numbersOf(controlsOf(card)))
    const quantities = numbersOf(shown).filter(name => name.endsWith('Quantity'))
    return (
      missingInHeader(header, screen.checks, quantities) ??
      (lines.length ? undefined : screen.lines?.required) ??
      missing(lines, lineKey, screen.lines) ??
      further.map(table => missing(tables[table.table!], table.number, table)).find(Boolean)
    )
  }

  function payload() {
    const map = headerRecord(header, { ...screen, sends: updating && !sends.includes(key) ? [key, ...sends] : sends }, shown)
    const own = updating ? String(header[key] ?? '') : ''
    return {
      map,
      ...(screen.lines && {
        // The lines belong to the document, whose key only an update knows.
        SubTable: TitledTable(
          lines
            .map(lineRecorder(screen.lines, screen.lines.card))
            .map(line => (updating || key in line ? { ...line, [key]: own } : line)),
        ),
      }),
      ...Object.fromEntries(
        further.map(({ table, card, ...saved }) => [
          table,
          TitledTable((tables[table!] ?? []).map(lineRecorder({ ...saved, sends: saved.sends! }, card))),
        ]),
      ),
    }
  }

  async function insert() {
    if (saving.value || adding.value) return
    const message = failure()
    if (message) return toast(message)
    saving.value = true
    const lost = '网络连接失败，单据可能已经保存，请先到记录里查看'
    const answer = await ask(pathOf(doc, updating ? 'Update' : 'Insert'), payload(), { lost })
    const { done = updating ? '修改成功!' : '创建成功!', then = byUser ? 'again' : 'back', reload = true } = screen.saved ?? {}
    if (reload && (!answer || succeeded(answer))) {
      if (byUser) leaveChange()
      else gai = 1
    }
    if (!succeeded(answer)) {
      saving.value = false
      return toast(answer?.message)
    }

    toast(done)
    if (byUser) forgetLines(doc)
    if (then === 'back') return void (goBack(window) || leaveChange())
    if (then === 'list') await openNew(doc.name)
    else {
      start()
      onAgain()
      // Taps that still come were meant for the document that has just been saved.
      await new Promise(resolve => setTimeout(resolve, 500))
    }
    saving.value = false
  }

  start()
  editor.loadWheels([...shown, ...controlsOf(screen.lines?.card ?? [])])
  return { header, lines, tables, editor, addGoods, adding, delect, insert, saving, state, load }
}

// A document as the server keeps it: the first record of `MainTable` is its header, `SubTable` holds its lines.
import { computed, ref, shallowRef } from 'vue'
import { cellsOf } from '../card/cells'
import type { Doc, Row, Section } from '../document/definition'
import { pathOf } from '../document/keys'
import { turns } from '../service/newest'
import { ask, sayRefusal } from '../service/request'

/** Lines have totals and buttons; other records don't. */
export const areLines = (section: Section) => typeof section === 'object' && !Array.isArray(section) && !section.table

/** The tables behind the sections that no definition describes. */
const known = { approvals: 'FlowApproveTable', pictures: 'ImageNoMarkingTable' }

export function useLoaded(doc: Doc, id: unknown) {
  const data = shallowRef<Record<string, Row[]>>({})
  const loaded = computed(() => Object.values(data.value).some(rows => rows.length))
  /** Nothing came; there is nothing to show but the way to ask again. */
  const failed = ref(false)
  const begin = turns()

  /** Resolves to the newest answer, if one arrives. */
  async function load() {
    const isNewest = begin()
    const answer = await ask(pathOf(doc, 'getOne'), { [doc.loadedBy ?? 'id']: id }, { waiting: true })
    if (!isNewest()) return undefined
    // What was there before the change that made it load again is no longer true.
    const tables = Object.entries(Object(answer?.data)).filter((entry): entry is [string, Row[]] => Array.isArray(entry[1]))
    data.value = Object.fromEntries(tables)
    const { MainTable = [], SubTable = [] } = data.value
    if (!doc.placesByLine) for (const line of SubTable) line.IsExistLocation = MainTable[0]?.IsExistLocation
    failed.value = !loaded.value
    sayRefusal(answer, loaded.value)
    return answer
  }

  const header = computed(() => data.value.MainTable?.[0])
  /** Whether there is more to see in a section than labels and zeros. */
  function holds(section: Section) {
    if (Array.isArray(section)) {
      const cells = cellsOf(section).flat()
      return cells.some(({ text }) => Number(text(header.value ?? {}, data.value) || 0) !== 0)
    }
    return !!data.value[typeof section === 'string' ? known[section] : (section.table ?? 'SubTable')]?.length
  }
  return { loaded, data, header, holds, load, failed }
}

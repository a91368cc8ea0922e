// A document as the server keeps it: the first record of `MainTable` is its header, `SubTable` holds its lines.
import { computed, ref, shallowRef } from 'vue'
import type { Doc, Row } from '../document/definition'
import { pathOf } from '../document/keys'
import { newest } from '../service/newest'
import { ask, succeeded } from '../service/request'
import { toast } from '../ui/messages'

export function useLoaded(doc: Doc, id: unknown) {
  const data = shallowRef<Record<string, Row[]>>({})
  const loaded = computed(() => Object.values(data.value).some(Array.isArray))
  /** Nothing came; there is nothing to show but the way to ask again. */
  const failed = ref(false)
  const latest = newest()

  async function load() {
    const told = await latest(ask(pathOf(doc, 'getOne'), { id }, { waiting: true }).then(answer => ({ answer })))
    // Overtaken, which is not the same as lost.
    if (!told) return
    const { answer } = told
    if (answer && !succeeded(answer)) toast(answer.message)
    const { MainTable: [header] = [], SubTable = [] } = Object(answer?.data)
    if (header && 'IsExistLocation' in header) for (const line of SubTable) line.IsExistLocation = header.IsExistLocation
    // What was there before the change that made it load again is no longer true.
    data.value = Object(answer?.data)
    failed.value = !loaded.value
  }
  return { loaded, data, header: computed(() => data.value.MainTable?.[0]), load, failed }
}

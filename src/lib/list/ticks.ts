// Rows that the user ticks. Each counts once, by what it is known by, and only while it is on the list.
import { computed, ref, shallowReactive } from 'vue'
import type { Ref } from 'vue'
import type { Row } from '../document/definition'

/** With `single`, ticking a row releases the one before. */
export function useTicks<Id>(rows: Ref<Row[]>, idOf: (row: Row) => Id, single = false) {
  const ticks = shallowReactive(new Set<Id>())
  /** The select-all box: it ticks what is there when it is tapped, and knows nothing of what comes later. */
  const all = ref(false)

  return {
    ticks,
    all,
    ticked: computed(() =>
      [...new Map(rows.value.map(row => [idOf(row), row]))].flatMap(([id, row]) => (ticks.has(id) ? row : [])),
    ),
    tick(row: Row) {
      const id = idOf(row)
      const was = ticks.has(id)
      if (single) ticks.clear()
      if (was) ticks.delete(id)
      else ticks.add(id)
    },
    tickAll() {
      ticks.clear()
      if (all.value) for (const row of rows.value) ticks.add(idOf(row))
    },
    untick() {
      ticks.clear()
      all.value = false
    },
  }
}

// Rows that the user ticks. Rows that were replaced meanwhile don't count.
import { computed, ref, shallowReactive } from 'vue'
import type { Ref } from 'vue'
import type { Row } from '../document/definition'

/** With `single`, ticking a row releases the one before. */
export function useTicks(rows: Ref<Row[]>, single = false) {
  const ticks = shallowReactive(new Set<Row>())
  /** The select-all box: it ticks what is there when it is tapped, and knows nothing of what comes later. */
  const all = ref(false)

  return {
    ticks,
    all,
    ticked: computed(() => rows.value.filter(row => ticks.has(row))),
    tick(row: Row) {
      const was = ticks.has(row)
      if (single) ticks.clear()
      if (was) ticks.delete(row)
      else ticks.add(row)
    },
    tickAll() {
      ticks.clear()
      if (all.value) for (const row of single ? rows.value.slice(-1) : rows.value) ticks.add(row)
    },
    untick() {
      ticks.clear()
      all.value = false
    },
  }
}

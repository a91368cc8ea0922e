// How screens hear that something was saved or done.
import { ref, watch } from 'vue'
import { useWindow, windows } from '../../platform/windows'

const changes = ref(0)
/** The last of them by which a document moved on. */
let lastMove = 0
/** Also where the answer got lost, since it may have been done. */
export function tellChange(moved = false) {
  if (moved) lastMove = changes.value + 1
  changes.value++
}

/** Loads, and anew when the screen is seen again after a change; `moved` says whether a document moved on by it. */
export function keepFresh(load: (moved: boolean) => unknown) {
  const window = useWindow()
  let seen = changes.value
  load(true)
  watch(
    () => (windows.at(-1) === window ? changes.value : seen),
    now => {
      const moved = lastMove > seen
      seen = now
      load(moved)
    },
    // What it shows must be back in the document before it changes.
    { flush: 'post' },
  )
}

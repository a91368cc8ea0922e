// How screens hear that something was saved or done.
import { ref, watch } from 'vue'
import { useWindow, windows } from '../../platform/windows'

const changes = ref(0)
/** Also where the answer got lost, since it may have been done. */
export const tellChange = () => void changes.value++

/** Loads, and anew when the screen is seen again after a change. */
export function keepFresh(load: () => unknown) {
  const window = useWindow()
  let seen = changes.value
  load()
  watch(
    () => (windows.at(-1) === window ? changes.value : seen),
    now => {
      seen = now
      load()
    },
    // What it shows must be back in the document before it changes.
    { flush: 'post' },
  )
}

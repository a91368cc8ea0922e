// Bars at the bottom of the screen make room while the phone's keyboard is up.
import { onUnmounted, ref } from 'vue'

export function useKeyboard() {
  const view = window.visualViewport!
  const start = view.height
  const up = ref(false)
  const measure = () => {
    // A browser's own bars come and go too, but take less.
    up.value = start - view.height > 120
    if (up.value) document.activeElement?.scrollIntoView({ block: 'nearest' })
  }
  view.addEventListener('resize', measure)
  onUnmounted(() => view.removeEventListener('resize', measure))
  return up
}

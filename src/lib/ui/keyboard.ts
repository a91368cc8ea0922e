// Bars at the bottom of the screen make room while the phone's keyboard is up.
import { onUnmounted, ref } from 'vue'

export function useKeyboard() {
  const view = window.visualViewport!
  /** Both sides together, which stay the same when the phone is turned. */
  const sides = () => (view.width + view.height) * view.scale
  let most = sides()
  const up = ref(false)
  const measure = () => {
    // It may have been up already when the screen was opened.
    most = Math.max(most, sides())
    const field = document.querySelector('input:focus, textarea:focus')
    // A browser's own bars come and go too, but take less.
    up.value = !!field && most - sides() > 150
    if (up.value) field!.scrollIntoView({ block: 'nearest' })
  }
  view.addEventListener('resize', measure)
  onUnmounted(() => view.removeEventListener('resize', measure))
  return up
}

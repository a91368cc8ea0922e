// What was entered and is kept nowhere else isn't dropped by a slip of the thumb.
import type { Window } from '../../platform/windows'
import { confirm } from './messages'

/** Asks before a window is left whose contents, as `held` tells them, have changed since `remember` was last called. */
export function askBeforeLeaving(window: Window, held: () => unknown) {
  const text = () => JSON.stringify(held())
  let before = text()
  window.leaves = async () => text() === before || confirm('还没有保存，确定要离开吗？', '离开', '继续填写')
  return { remember: () => void (before = text()) }
}

import type { Window } from '../../platform/windows'
import { confirm } from './messages'

/** What was entered in a window isn't dropped by a slip of the thumb. Once it is safe, `window.mayLeave` goes. */
export function askBeforeLeaving(window: Window, question = '还没有保存，确定要离开吗？') {
  window.mayLeave ??= () => confirm(question, '离开', '继续填写')
}

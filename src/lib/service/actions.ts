// Submitting, recalling, deleting and the like: asked first, sent once, answered with a toast.
import { ref } from 'vue'
import { goBack } from '../../platform/windows'
import type { Window } from '../../platform/windows'
import { confirm, toast } from '../ui/messages'
import { tellChange } from './changes'
import { ask, reasonOf, succeeded } from './request'

/** A second tap within this time isn't another try, however fast the first one has failed. */
export const doubleTap = () => new Promise<void>(resolve => setTimeout(resolve, 300))

interface After {
  closes?: Window
  stays?: true
}

/** While one action on a document is under way, further taps start nothing. */
export function useActions() {
  const busy = ref(false)

  /**
   * Whether the server has accepted, which may close a window; nothing when its answer got lost. What it refuses is said and
   * changes nothing. A document moves on by it, unless it `stays` where it is.
   */
  async function act(path: string, params: object, done: string, question?: string, { closes, stays }: After = {}) {
    if (busy.value) return false
    busy.value = true
    try {
      if (question && !(await confirm(question))) return false
      // Who was asked has tapped elsewhere since.
      const tapped = question ? undefined : doubleTap()
      const answer = await ask(path, params, { waiting: true, lost: '网络连接失败，操作可能已经完成，请刷新后查看' })
      const accepted = succeeded(answer)
      if (answer) toast(accepted ? done : reasonOf(answer))
      if (accepted && closes) goBack(closes)
      if (accepted || !answer) tellChange(accepted && !stays)
      if (!accepted) await tapped
      return answer && accepted
    } finally {
      busy.value = false
    }
  }
  return { act, busy }
}

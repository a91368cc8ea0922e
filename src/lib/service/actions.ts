// Submitting, recalling, deleting and the like: asked first, sent once, answered with a toast.
import { ref } from 'vue'
import { leaveChange } from '../document/keys'
import { ask, succeeded } from './request'
import { confirm, toast } from '../ui/messages'

/** While one action is under way, further taps start nothing. */
export function useActions() {
  const busy = ref(false)

  /** Whether the server has accepted. What it refuses is said and changes nothing. */
  async function act(path: string, params: object, done: string, question?: string): Promise<boolean> {
    if (busy.value) return false
    busy.value = true
    try {
      if (question && !(await confirm(question))) return false
      const answer = await ask(path, params, { lost: '网络连接失败，操作可能已经完成，请刷新后查看' })
      if (answer) toast(succeeded(answer) ? done : answer.message)
      else leaveChange()
      return succeeded(answer)
    } finally {
      busy.value = false
    }
  }
  return { act, busy }
}

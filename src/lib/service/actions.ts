// Submitting, recalling, deleting and the like: asked first, sent once, answered with a toast.
import { ref } from 'vue'
import type { Doc } from '../document/definition'
import { confirm, toast } from '../ui/messages'
import { leaveChange } from './changes'
import { ask, succeeded } from './request'

/** While one action on a document is under way, further taps start nothing. */
export function useActions(doc?: Doc) {
  const busy = ref(false)

  /** Whether the server has accepted. What it refuses is said and changes nothing. */
  async function act(path: string, params: object, done: string, question?: string): Promise<boolean> {
    if (busy.value) return false
    busy.value = true
    try {
      if (question && !(await confirm(question))) return false
      const answer = await ask(path, params, { lost: '网络连接失败，操作可能已经完成，请刷新后查看' })
      if (answer) toast(succeeded(answer) ? done : answer.message)
      else if (doc) leaveChange(doc)
      return succeeded(answer)
    } finally {
      busy.value = false
    }
  }
  return { act, busy }
}

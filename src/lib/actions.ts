// Submitting, recalling, deleting and the like: asked first, sent once, answered with a toast.
import { ask, succeeded } from './request'
import { confirm, toast } from './ui'

/** While one action is under way, further taps start nothing. */
export function useActions() {
  let busy = false

  /** Whether the server has accepted. What it refuses is said and changes nothing. */
  return async function act(path: string, params: object, done: string, question?: string): Promise<boolean> {
    if (busy) return false
    busy = true
    try {
      if (question && !(await confirm(question))) return false
      const answer = await ask(path, params)
      if (answer) toast(succeeded(answer) ? done : answer.message)
      return succeeded(answer)
    } finally {
      busy = false
    }
  }
}

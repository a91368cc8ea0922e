// Short ways to speak with the user. All of it draws texts as texts, whatever a server sends.
import 'vant/es/style/base.css'
import 'vant/es/loading/index.css'
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/button/index.css'
import 'vant/es/toast/index.css'
import 'vant/es/notify/index.css'
import 'vant/es/dialog/index.css'
import { closeDialog, closeNotify, closeToast, showDialog, showNotify, showToast } from 'vant'
import type { DialogOptions } from 'vant'
import { computed, shallowReactive } from 'vue'
import type { MaybeRef } from 'vue'
import { coverWindow, windows } from '../../platform/windows'
import type { Window } from '../../platform/windows'

/** A few words are read in two seconds; what a server explains takes longer. */
const timeFor = (message: string) => Math.max(2000, message.length * 130)
let closing: ReturnType<typeof setTimeout> | undefined
export function toast(text: unknown) {
  const message = String(text ?? '')
  if (!message) return
  // The toolkit's own timer runs on when the same is said once more.
  showToast({ message, wordBreak: 'break-word', duration: 0 })
  clearTimeout(closing)
  closing = setTimeout(closeToast, timeFor(message))
}

/** A text at the top of the screen. */
export const showTopTip = (text: unknown) => void (text && showNotify({ type: 'warning', message: String(text) }))

/** Takes back both, before what they said is tried again. */
export function hush() {
  closeToast()
  closeNotify()
}

/** Dialogs follow one another; the back key says no. */
let before: Promise<unknown> = Promise.resolve()
function dialog(options: DialogOptions): Promise<boolean> {
  const show = () =>
    new Promise<boolean>(resolve => {
      const answer = (yes: boolean) => {
        uncover()
        resolve(yes)
      }
      const uncover = coverWindow(() => {
        closeDialog()
        answer(false)
      })
      showDialog({ closeOnPopstate: false, ...options }).then(
        () => answer(true),
        () => answer(false),
      )
    })
  const answered = before.then(show)
  before = answered
  return answered
}

/** Waits until the user has read it. */
export const alert = (message: string, title = '', button = '确定') => dialog({ message, title, confirmButtonText: button })

export const confirm = (message: string, yes = '确定', no = '取消') =>
  dialog({ message, showCancelButton: true, confirmButtonText: yes, cancelButtonText: no })

/** What somebody waits for, and in which window; without one, wherever they are. */
const waits = shallowReactive(new Set<{ window?: Window; title: MaybeRef<string> }>())
/** The indicator that covers the screen, but for the way back. */
export const waiting = computed(() => [...waits].filter(({ window }) => !window || window === windows.at(-1)).at(-1))

/** Shows the waiting indicator; the answer removes it. Who leaves the window waits no longer, unless it is shown `everywhere`. */
export function showWaiting(title: MaybeRef<string> = '', everywhere = false): () => void {
  const wait = { window: everywhere ? undefined : windows.at(-1), title }
  waits.add(wait)
  return () => void waits.delete(wait)
}

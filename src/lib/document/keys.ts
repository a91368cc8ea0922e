// What follows from a document's name and stem, and how closing screens tell of changes.
import { ref } from 'vue'
import { baseStorage } from '../../platform/store'
import type { Notice } from '../../platform/windows'
import type { Doc } from './definition'

export const keyOf = ({ key, stem }: Doc) => key ?? stem + 'MainID'
export const lineKeyOf = ({ lineKey, stem }: Doc) => lineKey ?? stem + 'SubID'
export const numberOf = ({ number, stem }: Doc) => number ?? stem + 'Code'
export const pathOf = (doc: Doc, action: string) => doc.path?.(action) ?? `/${doc.name}/${action}`

const flags: Record<string, string> = { chehui: 'gaibian', xiugai: 'gai', add: 'qued' }
/** Whether the screen that closed changed something. */
export const changed = (notice?: Notice) => notice?.detail?.[flags[notice.event]!] === 1

/** Left by a change that the list below could not be told of at once. */
export function leaveChange() {
  baseStorage.setItem('change', undefined, 1)
  changes.value++
}
/** Counts them, for a screen that is in front again before the change is made. */
export const changes = ref(0)
export function takeChange(): boolean {
  const left = Number(baseStorage.getItem('change')) === 1
  if (left) baseStorage.removeItem('change')
  return left
}

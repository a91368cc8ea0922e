// How screens hear of changes to the documents that they show.
import { shallowRef } from 'vue'
import { baseStorage } from '../../platform/store'
import type { Notice } from '../../platform/windows'
import type { Doc } from '../document/definition'

const flags: Record<string, string> = { chehui: 'gaibian', xiugai: 'gai', add: 'qued' }
/** Whether the screen that closed changed something. */
export const tellsChange = (notice?: Notice) => notice?.detail?.[flags[notice.event]!] === 1

/** The latest change, for screens that are in front again before it is made. It concerns only those of its own document. */
export const latestChange = shallowRef<{ doc: string }>()

/** Leaves a mark for the list, which can't be told at once. */
export function leaveChange({ name }: Doc) {
  baseStorage.setItem('change', undefined, 1)
  latestChange.value = { doc: name }
}
export function takeChange({ name }: Doc): boolean {
  const left = latestChange.value?.doc === name && Number(baseStorage.getItem('change')) === 1
  if (left) baseStorage.removeItem('change')
  return left
}

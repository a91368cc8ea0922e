import { markRaw } from 'vue'
import type { Component } from 'vue'
import { coverWindow } from '../../platform/windows'
import { sheet } from './sheet'
import SheetHost from './SheetHost.vue'

sheet.host = markRaw(SheetHost)

/** Shows a component on the sheet; resolves to what it emits as `done`, or to nothing when it is left. */
export function openSheet<T>(view: Component, props: Record<string, unknown>, leaves = true): Promise<T | undefined> {
  sheet.answer()
  const opener = document.activeElement?.closest('button')
  return new Promise(resolve => {
    const uncover = coverWindow(() => sheet.answer(sheet.written))
    sheet.answer = value => {
      sheet.answer = () => {}
      sheet.open = false
      uncover()
      opener?.focus()
      resolve(value as T | undefined)
    }
    Object.assign(sheet, { open: true, turn: sheet.turn + 1, view: markRaw(view), props, written: undefined, leaves })
  })
}

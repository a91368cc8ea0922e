// Wheels, dates and long texts are chosen on a sheet that rises from the bottom of the screen.
import { markRaw, shallowReactive } from 'vue'
import type { Component } from 'vue'
import { coverWindow } from '../../platform/windows'

export const sheet = shallowReactive({
  open: false,
  /** Each opening starts its view anew. */
  turn: 0,
  view: undefined as Component | undefined,
  props: {} as Record<string, unknown>,
  answer: (() => {}) as (value?: unknown) => void,
  /** A tap beside it leaves it. */
  leaves: true,
})

/** Shows a component on the sheet; resolves to what it emits as `done`, or to nothing when it is left. */
export function openSheet<T>(view: Component, props: Record<string, unknown>, leaves = true): Promise<T | undefined> {
  sheet.answer()
  return new Promise(resolve => {
    const uncover = coverWindow(() => sheet.answer())
    sheet.answer = value => {
      sheet.answer = () => {}
      sheet.open = false
      uncover()
      resolve(value as T | undefined)
    }
    Object.assign(sheet, { open: true, turn: sheet.turn + 1, view: markRaw(view), props, leaves })
  })
}

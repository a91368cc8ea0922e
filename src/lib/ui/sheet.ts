// Wheels, dates and long texts are chosen on a sheet that rises from the bottom of the screen.
import { shallowReactive } from 'vue'
import type { Component } from 'vue'

export const sheet = shallowReactive({
  open: false,
  /** Each opening starts its view anew. */
  turn: 0,
  /** Draws the sheet; it comes with the first screen that opens one. */
  host: undefined as Component | undefined,
  view: undefined as Component | undefined,
  props: {} as Record<string, unknown>,
  answer: (() => {}) as (value?: unknown) => void,
  /** What was written so far: the back key takes it over. */
  written: undefined as unknown,
  /** A tap beside it leaves it. */
  leaves: true,
})

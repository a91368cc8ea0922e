import { toRaw } from 'vue'

const ids = new WeakMap<object, number>()
let last = 0

/** Tells records apart, whatever they hold: two lines may carry the same goods, and numbers change. */
export function identityOf(record: object): number {
  const raw = toRaw(record)
  if (!ids.has(raw)) ids.set(raw, ++last)
  return ids.get(raw)!
}

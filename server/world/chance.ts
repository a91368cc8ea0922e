// Values that look random and are the same on every run: each hangs on what it is for, not on when it is asked for.

/** From 0 to below 1. */
export function chance(...of: unknown[]): number {
  let hash = 2166136261
  for (const letter of of.join('/')) hash = Math.imul(hash ^ letter.codePointAt(0)!, 16777619)
  hash = Math.imul(hash ^ (hash >>> 15), 2246822507)
  hash = Math.imul(hash ^ (hash >>> 13), 3266489909)
  return ((hash ^ (hash >>> 16)) >>> 0) / 2 ** 32
}

/** A whole number, both bounds included. */
export const between = (low: number, high: number, ...of: unknown[]) => low + Math.floor(chance(...of) * (high - low + 1))

export const oneOf = <T>(list: readonly T[], ...of: unknown[]): T => list[between(0, list.length - 1, ...of)]

export const round = (value: number, decimals = 2) => Number(value.toFixed(decimals))

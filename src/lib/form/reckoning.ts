// Keeps a line's quantity, pieces and amount in step. A result written here sets off nothing further.
import { trimmed } from '../document/definition'
import type { Doc, Row } from '../document/definition'
import { over, times } from '../document/figures'

export function reckon(
  line: Row,
  changed: string,
  { quantity, pieces = '', price = '', amount = '', rate = 'UnitBaseRate' }: NonNullable<Doc['count']>,
) {
  /** What was just emptied counts as 0. What can't be computed for want of the other figure is left as it stands. */
  function compute(member: string, how: typeof times, ...of: [string, string]): boolean {
    const isKnown = of.every(name => name === changed || trimmed(line[name]))
    const result = isKnown ? how(line[of[0]], line[of[1]]) : NaN
    if (!member || !Number.isFinite(result)) return false
    line[member] = String(result)
    return true
  }
  const hasRate = Number(line[rate]) > 0
  const counted = changed === pieces && trimmed(line[pieces]) && hasRate && compute(quantity, times, pieces, rate)
  if (changed === quantity && hasRate) compute(pieces, over, quantity, rate)
  if (counted || [quantity, price].includes(changed)) compute(amount, times, quantity, price)
}

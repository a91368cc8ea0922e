// Keeps a line's quantity, pieces and amount in step. A result written here sets off nothing further.
import type { Doc, Row } from '../document/definition'
import { over, times, written } from '../document/figures'

const filled = (value: unknown) => value !== undefined && value !== null && value !== ''

export function reckon(
  line: Row,
  changed: string,
  { quantity, pieces, price, amount, rate = 'UnitBaseRate' }: NonNullable<Doc['count']>,
) {
  if (changed === quantity) {
    if (price && amount && filled(line[price])) line[amount] = written(times(line[quantity], line[price]))
    if (pieces) line[pieces] = written(over(line[quantity], line[rate]))
  } else if (changed === price && amount) {
    if (filled(line[quantity])) line[amount] = written(times(line[price], line[quantity]))
  } else if (changed === pieces) {
    // The amount follows at the next change of quantity or price.
    line[quantity] = written(times(line[pieces], line[rate]))
  }
}

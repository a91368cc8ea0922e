// Arithmetic on figures as people write them: 3 × 1.1 is 3.3. An empty text counts as 0.

const read = (value: unknown) => Number(typeof value === 'string' ? value.trim() : (value ?? 0))

/** How many decimals a number is written with. */
function decimals(value: number): number {
  if (Number.isInteger(value)) return 0
  const [, fraction = '', exponent = '0'] = /(?:\.(\d+))?(?:e([+-]\d+))?$/.exec(String(value))!
  return Math.max(0, fraction.length - Number(exponent))
}
const exact = (value: number, digits: number) => Number(value.toFixed(Math.min(digits, 100)))

export function plus(a: unknown, b: unknown): number {
  const [x, y] = [read(a), read(b)]
  return exact(x + y, Math.max(decimals(x), decimals(y)))
}
export const minus = (a: unknown, b: unknown) => plus(a, -read(b))
export function times(a: unknown, b: unknown): number {
  const [x, y] = [read(a), read(b)]
  return exact(x * y, decimals(x) + decimals(y))
}
export const over = (a: unknown, b: unknown) => Number((read(a) / read(b)).toPrecision(15))

/** Adds a member up; what is no number counts as 0. */
export function sum(rows: Record<string, any>[], member: string): number {
  let [total, digits] = [0, 0]
  for (const row of rows) {
    const value = read(row[member])
    if (!Number.isFinite(value)) continue
    total += value
    digits = Math.max(digits, decimals(value))
  }
  return exact(total, digits)
}

/** What was meant by a number as phones let people write it: with wide digits, a Chinese point, commas between thousands. */
export function plainNumber<T>(value: T): T | string {
  if (typeof value !== 'string') return value
  const text = value.normalize('NFKC').replaceAll('。', '.').trim()
  return /^[+-]?\d{1,3}(,\d{3})+(\.\d*)?$/.test(text) ? text.replaceAll(',', '') : text
}
/** What `plainNumber` leaves: digits with a sign and a point, no more than can be reckoned with. Results may be tiny. */
export const isNumber = (value: unknown) => /^([+-]?(\d{1,15}(\.\d*)?|\.\d+)(e-\d+)?)?$/i.test(String(value ?? '').trim())

/** A result as an input shows it: nothing when it is no number. */
export const written = (value: number) => (Number.isFinite(value) ? String(value) : '')

/** The text of a number as the server takes it; what is no number travels as typed, for the server to refuse. */
export function formatnumber(value: unknown, digits: number): string {
  const text = String(value ?? '').trim()
  if (!text) return '.' + '0'.repeat(digits)
  const number = Number(text)
  if (!Number.isFinite(number)) return text
  // Where there is nothing to round, arithmetic would only change the last digits of a long number.
  const [, whole, fraction = ''] = /^(-?[1-9]\d*)\.?(\d*)$/.exec(text) ?? []
  if (whole && fraction.length <= digits) return `${whole}.${fraction.padEnd(digits, '0')}`
  const rounded = Math.round(times(Math.abs(number), 10 ** digits)) / 10 ** digits
  return (Math.sign(number) * rounded || 0).toFixed(digits)
}

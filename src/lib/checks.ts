// What must be filled in before a document is saved. The first failure is the only one that is told.
import type { Check, Row } from './definition'

const empty = (value: unknown) => value === undefined || value === null || value === ''

export function missingInHeader(header: Row, checks: Record<string, Check> = {}): string | undefined {
  for (const [name, check] of Object.entries(checks)) {
    const message = typeof check === 'function' ? check(header) : empty(header[name]) ? check : undefined
    if (message) return message
  }
  return undefined
}

/** Each check looks at every line before the next begins. `numbers` are the members that must not be 0 either. */
export function missingInLines(lines: Row[], checks: Record<string, Check> = {}, lineKey: string, numbers: Set<string>) {
  for (const [name, check] of Object.entries(checks)) {
    for (const line of lines) {
      const missing = numbers.has(name) ? !Number(line[name] ?? 0) : empty(line[name])
      const message = typeof check === 'function' ? check(line) : missing ? check : undefined
      if (message) return message.replace('n', String(line[lineKey]))
    }
  }
  return undefined
}

// What must be filled in before a document is saved. The first failure is the only one that is told.
import type { Check, Row } from '../document/definition'

/** What a check says of a record. `numbers` are the members that must not be 0 either, nor anything but a number. */
function said(record: Row, name: string, check: Check, numbers: string[]) {
  if (typeof check === 'function') return check(record)
  const missing = numbers.includes(name) ? !Number(record[name] ?? 0) : (record[name] ?? '') === ''
  return missing ? check : undefined
}

export function missingInHeader(header: Row, checks: Record<string, Check> = {}, numbers: string[] = []): string | undefined {
  for (const [name, check] of Object.entries(checks)) {
    const message = said(header, name, check, numbers)
    if (message) return message
  }
  return undefined
}

/** Each check looks at every line before the next begins. */
export function missingInLines(lines: Row[], checks: Record<string, Check> = {}, lineKey: string, numbers: string[]) {
  for (const [name, check] of Object.entries(checks)) {
    for (const [index, line] of lines.entries()) {
      const message = said(line, name, check, numbers)
      if (message) return message.replace('n', String(line[lineKey] ?? index + 1))
    }
  }
  return undefined
}

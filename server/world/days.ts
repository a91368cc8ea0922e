// Dates as they travel: 2026-01-31. The company's past always ends today.
import { getBeforeWeek } from '../../src/lib/document/dates'

export function day(offset = 0, from?: string): string {
  const date = from ? new Date(from + 'T12:00') : new Date()
  date.setDate(date.getDate() + offset)
  return getBeforeWeek(date)
}

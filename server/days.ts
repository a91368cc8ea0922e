// Dates as they travel: 2026-01-31. The company's past always ends today.

export function day(offset = 0, from?: string): string {
  const date = from ? new Date(from + 'T12:00') : new Date()
  date.setDate(date.getDate() + offset)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(part => String(part).padStart(2, '0')).join('-')
}

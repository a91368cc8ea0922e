const two = (value: number) => String(value).padStart(2, '0')

/** The date as the documents write it: 2026-02-03. */
export const getBeforeWeek = (date: Date) => [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')
/** With the time of day, as expenses have it: 2026-02-03 9:5. */
export const withTime = (date: Date) => `${getBeforeWeek(date)} ${date.getHours()}:${date.getMinutes()}`

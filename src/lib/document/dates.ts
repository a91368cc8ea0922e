const two = (value: number) => String(value).padStart(2, '0')

/** The date as the documents write it: 2026-02-03. */
export const getBeforeWeek = (date: Date) => [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')

const two = (value: number) => String(value).padStart(2, '0')

/** The user's own calendar day, YYYY-MM-DD. `toISOString` would give tomorrow in a Brazilian evening. */
export const localDay = (date = new Date()): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

/** The same with the time, YYYY-MM-DDTHH:MM, as date and time inputs hold it; empty for no valid date. */
export function localMinute(date: Date): string {
  return Number.isNaN(date.getTime()) ? '' : `${localDay(date)}T${two(date.getHours())}:${two(date.getMinutes())}`
}

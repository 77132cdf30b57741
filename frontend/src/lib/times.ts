import { formatDateTime, messages } from '../messages'

type Stamp = string | null | undefined

/**
 * Milliseconds of a time stamp; null for none, for the program's zero time and for what is no date. Many job boards know
 * the day alone, which comes as midnight in Greenwich: west of there that would be the day before.
 */
function timeOf(stamp: Stamp): number | null {
  if (!stamp || stamp.startsWith('0001-')) return null
  const [, day] = /^(\d{4}-\d\d-\d\d)(?:T00:00:00(?:\.0+)?Z)?$/.exec(stamp) ?? []
  const time = Date.parse(day ? `${day}T12:00` : stamp)
  return Number.isNaN(time) ? null : time
}

const minute = 60
const hour = 3_600
const day = 86_400

/** "5 min ago"; from two weeks on the date. */
export function timeAgo(stamp: Stamp, now = Date.now()): string {
  const time = timeOf(stamp)
  if (time === null) return ''
  const texts = messages.jobs.time
  const seconds = Math.round((now - time) / 1_000)
  if (seconds < 45) return texts.justNow
  if (seconds < hour) return texts.minAgo(Math.round(seconds / minute))
  if (seconds < day) return texts.hoursAgo(Math.round(seconds / hour))
  const days = Math.round(seconds / day)
  if (days === 1) return texts.yesterday
  return days < 14 ? texts.daysAgo(days) : shortDate(stamp)
}

/** "in 5 min" */
export function timeUntil(stamp: Stamp, now = Date.now()): string {
  const time = timeOf(stamp)
  if (time === null) return ''
  const texts = messages.jobs.time
  const seconds = Math.round((time - now) / 1_000)
  if (seconds < minute) return texts.inMoment
  if (seconds < hour) return texts.inMin(Math.round(seconds / minute))
  if (seconds < day) return texts.inHours(Math.round(seconds / hour))
  const days = Math.round(seconds / day)
  return days === 1 ? texts.tomorrow : texts.inDays(days)
}

/** "Dec 25, 2026" */
export const shortDate = (stamp: Stamp): string =>
  formatDateTime(timeOf(stamp), { month: 'short', day: 'numeric', year: 'numeric' })

/** A day as forms keep it, "2026-12-25", reads like every other date; any other text stays as it is. */
export const dayText = (text: string): string => (/^\d{4}-\d\d-\d\d$/.test(text) && shortDate(text)) || text

/** "Dec 25, 9:05 AM" */
export const shortDateTime = (stamp: Stamp): string =>
  formatDateTime(timeOf(stamp), { month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' })

/** The time between two stamps; empty when either is missing. */
export function runDuration(start: Stamp, end: Stamp): string {
  const from = timeOf(start)
  const to = timeOf(end)
  if (from === null || to === null) return ''
  const seconds = Math.max(0, Math.round((to - from) / 1_000))
  return seconds < 90 ? messages.jobs.time.seconds(seconds) : messages.jobs.time.minutes(Math.round(seconds / minute))
}

/** "2021-04" reads "Apr 2021"; anything else stays as it was typed. */
export function monthYear(value: string): string {
  const [, year, month] = /^(\d{4})-(\d{2})$/.exec(value) ?? []
  const name = messages.profile.months[Number(month) - 1]
  return name ? `${name} ${year}` : value
}

/** "Apr 2021 – Present" */
export const dateRange = (start: string, end: string, current = false): string =>
  [monthYear(start), current ? messages.profile.present : monthYear(end)].filter(Boolean).join(' – ')

/** "2021-04" as people of the language type it; anything else stays. */
export const typedMonth = (value: string): string =>
  value.replace(/^(\d{4})-(\d{2})$/, (_, year: string, month: string) => messages.profile.typedMonth(year, month))

/**
 * The year, or the year and month, that a typed text names, as profiles hold it: "03/2019", "2019-3" and "mar 2019" are
 * "2019-03". Null when it names neither.
 */
export function readMonth(text: string): string | null {
  const plain = text.trim().toLowerCase()
  const [year = '', month = '', ...others] = plain
    .split(/(?:[-/.\s]|\bde\b)+/)
    .sort((a, b) => Number(/^\d{4}$/.test(b)) - Number(/^\d{4}$/.test(a)))
  const named = messages.profile.months.findIndex((name) => month.startsWith(name.toLowerCase()))
  const number = named < 0 ? month : String(named + 1)
  const found = month ? `${year}-${number.padStart(2, '0')}` : year
  return !others.length && /^\d{4}(-(0[1-9]|1[0-2]))?$/.test(found) ? found : null
}

import { currentLanguage, messages } from '../messages'
import { dayFirst } from '../messages/format'
import { localDay } from './day'

const two = (value: number) => String(value).padStart(2, '0')

/**
 * A time of day as people write it ("2:30 pm", "0230PM", "14h30", "às 9") as HH:MM; null when it is none. These are
 * times to meet: "2:30" alone is in the afternoon, "02:30" isn't.
 */
export function readClock(text: string): string | null {
  const plain = text.toLowerCase().replace(/[\s\u202f]|\.(?=m)|(?<=m)\./g, '')
  const found = /^(?:at|às|as|@)?(\d{1,2}?)(?:[:.,h]?(\d{2})?)(?:h|hs|hrs|min)?(am?|pm?)?$/.exec(plain)
  if (!found) return null
  const [, written = '', minutes = '00', half = ''] = found
  let hour = Number(written)
  if (half && (hour < 1 || hour > 12) && !(half.startsWith('p') && hour > 12)) return null
  if (half.startsWith('a') && hour === 12) hour = 0
  else if (half.startsWith('p') ? hour < 12 : !half && /^[1-6]$/.test(written)) hour += 12
  return hour < 24 && Number(minutes) < 60 ? `${two(hour)}:${minutes}` : null
}

/**
 * A day as the desktop and the language write it ("1/15", "15/01/2027", "Jan 15", "15 de janeiro") as YYYY-MM-DD; null when it
 * is none. Without a year it is the nearest such day.
 */
export function readDay(text: string, today = new Date()): string | null {
  const plain = text.trim().toLowerCase()
  const numbers = (plain.match(/\d+/g) ?? []).map(Number)
  const words = plain.match(/\p{L}{3,}/gu) ?? []
  const named = messages.profile.months.findIndex((name) => words.some((word) => word.startsWith(name.toLowerCase())))
  if (/^\d{4}/.test(plain)) numbers.push(numbers.shift()!) // "2027-01-15"
  const yearFirst = /^\d{4}/.test(plain)
  let [day = 0, month = 0, year] = numbers
  if (named >= 0) [day = 0, month, year] = [numbers[0], named + 1, numbers[1]]
  else if (words.length) return null
  else if (yearFirst || (dayFirst(currentLanguage()) ? month > 12 : day <= 12)) [month, day] = [day, month]
  if (numbers.length > (named < 0 ? 3 : 2)) return null
  if (year !== undefined && year < 100) year += 2_000

  const on = (inYear: number) => new Date(inYear, month - 1, day)
  const away = (inYear: number) => Math.abs(on(inYear).getTime() - today.getTime())
  const thisYear = today.getFullYear()
  year ??= [thisYear, thisYear + 1, thisYear - 1].sort((a, b) => away(a) - away(b))[0]!
  const found = on(year)
  const exists = found.getMonth() === month - 1 && found.getDate() === day && year > 1_900
  return exists ? localDay(found) : null
}

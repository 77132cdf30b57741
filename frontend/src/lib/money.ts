import { formatNumber, messages } from '../messages'
import type { Compensation } from '../records'

/** From 10,000 on in short form: "$120K", "$10.5K". */
export const formatMoney = (amount: number, currency: string): string =>
  written(
    amount,
    currency,
    amount >= 10_000
      ? { notation: 'compact', maximumSignificantDigits: 3 }
      : { minimumFractionDigits: 0, maximumFractionDigits: 2 },
  )

/** "$13,750". */
export const formatWholeMoney = (amount: number, currency: string): string =>
  written(amount, currency, { maximumFractionDigits: 0 })

function written(amount: number, currency: string, precision: Intl.NumberFormatOptions): string {
  try {
    return formatNumber(amount, currency ? { style: 'currency', currency, ...precision } : precision)
  } catch {
    // Job boards also send what is no currency code.
    return `${formatNumber(amount)} ${currency}`
  }
}

const intervals: Record<string, 'year' | 'month' | 'hour'> = {
  year: 'year',
  yearly: 'year',
  month: 'month',
  monthly: 'month',
  hour: 'hour',
  hourly: 'hour',
}

/** "$120K–$150K/yr"; empty when the posting names no pay. */
export function formatCompensation(pay: Compensation | null): string {
  if (!pay || (!pay.min && !pay.max)) return ''
  const bounds = pay.min === pay.max ? [pay.min] : [pay.min, pay.max].filter(Boolean)
  const range = bounds.map((amount) => formatMoney(amount, pay.currency)).join('–')
  const interval = intervals[pay.interval.toLowerCase()]
  if (interval) return range + messages.jobs.per[interval]
  return pay.interval ? range + messages.jobs.per.other(pay.interval) : range
}

const grouped = /^\d{1,3}([.,'’\s])\d{3}(?:\1\d{3})*(?:[.,]\d{1,2})?$/
const plain = /^\d+(?:[.,]\d{1,2})?$/
const scales: [RegExp, number][] = [
  [/^\s*(?:k|mil)(?!\p{L})/iu, 1_000],
  [/^\s*(?:mi?|milh[aã]o|milh[oõ]es|millions?)(?!\p{L})/iu, 1_000_000],
]

/**
 * The one number that a typed text names; null when it names none, or several. People write thousands as their country
 * does and not as the interface's language does: three digits after a point or a comma are thousands, fewer are decimals.
 */
export function readNumber(text: string): number | null {
  const [written, ...others] = text.match(/-?\d(?:[\d.,'’\s]*\d)?/g) ?? []
  if (!written || others.length || !(grouped.test(written) || plain.test(written))) return null
  const [, whole = '', decimals = ''] = /^(.*?)(?:[.,](\d{1,2}))?$/s.exec(written)!
  const after = text.slice(text.indexOf(written) + written.length)
  const scale = scales.find(([word]) => word.test(after))?.[1] ?? 1
  return Number(`${whole.replace(/\D/g, '')}.${decimals}`) * scale
}

const each = String.raw`(?:\/|\b(?:por|ao?|an?|per|each|every)\s*)\s*`
/** How often in a year one is paid so. */
const times: [RegExp, number][] = [
  [new RegExp(`${each}(?:m[eê]s|month|mo)(?!\\p{L})|\\b(?:mensa(?:l|is)|monthly|pcm)\\b`, 'iu'), 12],
  [new RegExp(`${each}(?:semana|week|wk)(?!\\p{L})|\\b(?:semana(?:l|is)|weekly)\\b`, 'iu'), 52],
  [new RegExp(`${each}(?:dia|day)(?!\\p{L})|\\b(?:diárias?|daily)(?!\\p{L})`, 'iu'), 260],
  [new RegExp(`${each}(?:hora|hour|hr|h)(?!\\p{L})|\\bhourly\\b`, 'iu'), 2080],
]

/** The pay for a year that a typed text names, also as that of a month or an hour; null when it names none. */
export function readAmount(text: string): number | null {
  const amount = readNumber(text)
  return amount === null ? null : Math.round(amount * (times.find(([unit]) => unit.test(text))?.[1] ?? 1))
}

/** What a box for an amount holds while this is typed: a text that names none changes nothing, an emptied one takes it away. */
export const typedAmount = (text: string, before: number): number => (text.trim() ? (readAmount(text) ?? before) : 0)

/**
 * The same for one text after the other while he types, who begins with this amount. "£65" on the way to "£65-75k" is no
 * amount to come back to; what stood there when he wrote over all of it is.
 */
export function amountTyping(amount: number): (text: string) => number {
  let before = amount
  let last = ''
  return (text) => {
    const goesOn = text.startsWith(last) || (last.startsWith(text) && last.length - text.length === 1)
    if (!goesOn) before = amount
    last = text
    return (amount = typedAmount(text, before))
  }
}

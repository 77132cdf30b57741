import { currentLanguage, formatNumber, messages } from '../messages'
import type { Compensation } from '../records'

/** From 10,000 on in short form: "$120K". */
export function formatMoney(amount: number, currency: string): string {
  const precision: Intl.NumberFormatOptions =
    amount >= 10_000
      ? { notation: 'compact', maximumFractionDigits: 0 }
      : { minimumFractionDigits: 0, maximumFractionDigits: 2 }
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

/**
 * The whole amount that a typed text names; null when it names none. A comma groups thousands in English and
 * begins the decimals in Portuguese, where "90.000" is ninety thousand.
 */
export function readAmount(text: string): number | null {
  const written = currentLanguage() === 'pt-BR' ? text.replaceAll('.', '').replace(',', '.') : text
  const digits = written.replace(/[^\d.]/g, '')
  const amount = digits ? Number(digits) : NaN
  return Number.isFinite(amount) ? Math.round(amount) : null
}

import { wording } from '../format'

export const { num, plural } = wording('en')

// The counted things that several areas name.
export const jobCount = (n: number) => plural(n, { one: '{n} job', other: '{n} jobs' })
export const companyCount = (n: number) => plural(n, { one: '{n} company', other: '{n} companies' })
export const applicationCount = (n: number) => plural(n, { one: '{n} application', other: '{n} applications' })
export const answerCount = (n: number) => plural(n, { one: '{n} answer', other: '{n} answers' })
export const roleCount = (n: number) => plural(n, { one: '{n} role', other: '{n} roles' })
export const searchCount = (n: number) => plural(n, { one: '{n} search', other: '{n} searches' })
export const dayCount = (n: number) => plural(n, { one: '{n} day', other: '{n} days' })

/** "a", "a and b", "a, b and c". */
export function listOf(items: string[]): string {
  if (items.length < 2) return items.join('')
  return `${items.slice(0, -1).join(', ')} and ${items[items.length - 1]}`
}

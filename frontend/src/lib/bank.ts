import { messages } from '../messages'
import type { BankEntry, DroppedDetail, Metric } from '../records'

const isBlank = (text: string) => text.trim() === ''

/** "40%", "$3M", "12 engineers" */
export function metricText({ value, unit }: Pick<Metric, 'value' | 'unit'>): string {
  const [amount, of] = [value.trim(), unit.trim()]
  if (/^[%x×]$/i.test(of)) return amount + of
  if (/^\p{Sc}$/u.test(of)) return of + amount
  return of ? `${amount} ${of}` : amount
}

/** The role or project that an entry belongs to. */
export function experienceLabel({ experience }: Pick<BankEntry, 'experience'>): string {
  const { title, company, project } = experience
  if (title || company) return [title, company].filter(Boolean).join(' · ')
  return project ? messages.bank.project(project) : ''
}

export const entryTags = (entry: BankEntry): string[] => [
  ...entry.skills,
  ...entry.tech,
  ...entry.roleTypes,
  ...(entry.domain ? [entry.domain] : []),
]

export function matchesSearch(entry: BankEntry, query: string): boolean {
  const { title, situation, task, action, result, metrics } = entry
  const text = [
    title,
    situation,
    task,
    action,
    result,
    experienceLabel(entry),
    ...metrics.flatMap((metric) => [metric.label, metricText(metric)]),
    ...entryTags(entry),
  ]
    .join('\n')
    .toLowerCase()
  return query
    .toLowerCase()
    .split(/\s+/)
    .every((word) => text.includes(word))
}

export const hasContent = (entry: BankEntry): boolean => ![entry.title, entry.action, entry.result].every(isBlank)

const lists = { skill: 'skills', roleType: 'roleTypes', tech: 'tech' } as const

export const canRestore = ({ field, metric }: DroppedDetail): boolean =>
  field === 'metric'
    ? !isBlank(metric?.value ?? '')
    : field !== '' && !['company', 'roleTitle', 'project'].includes(field)

/** The entry with the detail put back where it belongs. */
export function restoreDetail(entry: BankEntry, { field, text, metric }: DroppedDetail): BankEntry {
  switch (field) {
    case 'title':
    case 'domain':
      return { ...entry, [field]: text }
    case 'situation':
    case 'task':
    case 'action':
    case 'result':
      return { ...entry, [field]: isBlank(entry[field]) ? text : `${entry[field]} ${text}` }
    case 'skill':
    case 'roleType':
    case 'tech': {
      const key = lists[field]
      const isListed = entry[key].some((known) => known.toLowerCase() === text.toLowerCase())
      return isListed ? entry : { ...entry, [key]: [...entry[key], text] }
    }
    case 'metric':
      return metric && !isBlank(metric.value) ? { ...entry, metrics: withMetric(entry.metrics, metric) } : entry
    default:
      return entry
  }
}

function withMetric(metrics: Metric[], metric: Metric): Metric[] {
  const unnamed = metrics.findIndex(
    ({ value, unit, label }) => value === metric.value && unit === metric.unit && !label,
  )
  return unnamed >= 0 && metric.label ? metrics.with(unnamed, metric) : [...metrics, metric]
}

import { fields, list, maybe, oneOf, stamp, text, texts } from './readers'

export const readMetric = (value: unknown) => {
  const from = fields(value)
  return { value: text(from.value), unit: text(from.unit), label: text(from.label) }
}
export type Metric = ReturnType<typeof readMetric>

/** One achievement of the experience bank, told as situation, task, action and result. */
export const readBankEntry = (value: unknown) => {
  const from = fields(value)
  const experience = fields(from.experience)
  return {
    id: text(from.id),
    title: text(from.title),
    experience: {
      company: text(experience.company),
      title: text(experience.title),
      project: text(experience.project),
    },
    situation: text(from.situation),
    task: text(from.task),
    action: text(from.action),
    result: text(from.result),
    metrics: list(from.metrics, readMetric),
    skills: texts(from.skills),
    tech: texts(from.tech),
    roleTypes: texts(from.roleTypes),
    domain: text(from.domain),
    start: text(from.start),
    end: text(from.end),
    source: oneOf(from.source, ['interview', 'resume', 'linkedin'] as const, 'user' as const),
    createdAt: stamp(from.createdAt),
    updatedAt: stamp(from.updatedAt),
  }
}
export type BankEntry = ReturnType<typeof readBankEntry>

const droppedFields = [
  'title',
  'situation',
  'task',
  'action',
  'result',
  'domain',
  'skill',
  'roleType',
  'tech',
  'metric',
  'company',
  'roleTitle',
  'project',
] as const

/** A detail that the service left out of a drafted entry, offered back to the user. */
export const readDroppedDetail = (value: unknown) => {
  const from = fields(value)
  return {
    field: oneOf(from.field, droppedFields, '' as const),
    text: text(from.text).trim(),
    metric: maybe(from.metric, readMetric),
  }
}
export type DroppedDetail = ReturnType<typeof readDroppedDetail>

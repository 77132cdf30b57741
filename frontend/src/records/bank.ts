import { fields, flag, list, maybe, num, oneOf, stamp, text, texts } from './readers'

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

/** What an interview asks about, and why. */
const readInterviewFocus = (value: unknown) => {
  const from = fields(value)
  return {
    company: text(from.company),
    title: text(from.title),
    project: text(from.project),
    reason: text(from.reason),
  }
}
export type InterviewFocus = ReturnType<typeof readInterviewFocus>

export interface InterviewTurn {
  question: string
  answer: string
  skipped: boolean
}

export const readInterviewStep = (value: unknown) => {
  const from = fields(value)
  const draft = maybe(from.draft, readBankEntry)
  // An older service only says what it left out, not where it would belong.
  const details = list(from.dropped, readDroppedDetail)
  const kind = oneOf(from.kind, ['question', 'draft'] as const, 'done' as const)
  return {
    kind: kind === 'draft' && !draft ? ('done' as const) : kind,
    question: text(from.question),
    focus: readInterviewFocus(from.focus),
    draft,
    dropped: (details.length
      ? details
      : texts(from.removed).map((removed) => readDroppedDetail({ text: removed }))
    ).filter((detail) => detail.text),
    /** The entry that the draft tells again. */
    duplicateOf: text(from.duplicateOf),
  }
}
export type InterviewStep = ReturnType<typeof readInterviewStep>

export const readBankStatus = (value: unknown) => {
  const from = fields(value)
  return {
    count: num(from.count),
    /** Days since the last interview, -1 when there was none. */
    daysSince: num(from.daysSince, -1),
    /** Time for another interview. */
    due: flag(from.due),
  }
}
export type BankStatus = ReturnType<typeof readBankStatus>

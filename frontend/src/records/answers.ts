import { readJobViews } from './jobs'
import { fields, flag, list, num, oneOf, positive, text, texts } from './readers'

/** A question that most forms ask. `bind` names the part of the profile that answers it, else its `key` does. */
export const readCommonQuestion = (value: unknown) => {
  const from = fields(value)
  return {
    key: text(from.key),
    question: text(from.question),
    input: oneOf(from.input, ['yesno', 'choice', 'amount'] as const, 'text' as const),
    options: texts(from.options),
    bind: oneOf(from.bind, ['salary', 'noticePeriod', 'location', 'language'] as const, '' as const),
    language: text(from.language),
    currency: text(from.currency),
    value: text(from.value),
    suggested: text(from.suggested),
  }
}
export type CommonQuestion = ReturnType<typeof readCommonQuestion>
export const readCommonQuestions = (value: unknown) => list(fields(value).questions, readCommonQuestion)

/** A question that forms of several jobs left open. */
export const readInboxQuestion = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    label: text(from.label),
    fieldType: text(from.fieldType),
    options: texts(from.options),
    intent: text(from.intent),
    key: text(from.key),
    country: text(from.country),
    currency: text(from.currency),
    company: text(from.company),
    /** What the form says there that he would agree to. */
    statement: text(from.statement),
    /** On any of the forms. */
    required: flag(from.required),
    /** It wants a few sentences, which the service can draft. */
    draft: flag(from.draft),
    /** The wordings in which it was asked. */
    forms: list(from.forms, (form) => {
      const { label, fieldType } = fields(form)
      return { label: text(label), fieldType: text(fieldType) }
    }),
    jobIds: texts(from.jobIds),
  }
}
export type InboxQuestion = ReturnType<typeof readInboxQuestion>

export const readQuestionInbox = (value: unknown) => {
  const from = fields(value)
  return { questions: list(from.questions, readInboxQuestion), jobs: readJobViews(from.jobs) }
}
export type QuestionInbox = ReturnType<typeof readQuestionInbox>

/** An answer for this form and all later ones. Whatever it holds for is sent back as it was received. */
export interface LearnedAnswer {
  label: string
  fieldType: string
  intent: string
  value: string
  /** Only a consent asks: whether boxes like it are ticked from now on. */
  remember: boolean
  country: string
  currency: string
  company: string
  jobId: string
  statement: string
  /** Among which it was chosen. */
  options: string[]
}

/** How a field would be filled in now. Answered with an empty value: it stays blank. */
export const readFieldAnswer = (value: unknown) => {
  const from = fields(value)
  return { answered: flag(from.answered), value: text(from.value) }
}
export type FieldAnswer = ReturnType<typeof readFieldAnswer>

export const readDraftedAnswer = (value: unknown) => text(fields(value).answer)

/** A saved answer that the user copies into an employer's form. */
export const readAnswerSheetRow = (value: unknown) => {
  const from = fields(value)
  return {
    question: text(from.question),
    answer: text(from.answer),
    source: text(from.source),
    needsReview: flag(from.needsReview),
  }
}
export type AnswerSheetRow = ReturnType<typeof readAnswerSheetRow>

/** A question of an employer's form that the user pasted, with the answer written for it. */
export const readManualAnswer = (value: unknown) => {
  const from = fields(value)
  return {
    id: num(from.id),
    jobId: text(from.jobId),
    question: text(from.question),
    kind: oneOf(from.kind, ['long'] as const, 'short' as const),
    /** Characters; 0 means no limit. */
    maxLength: positive(from.maxLength),
    answer: text(from.answer),
    source: oneOf(from.source, ['llm', 'user'] as const, '' as const),
    needsReview: flag(from.needsReview),
    confidence: num(from.confidence),
    createdAt: text(from.createdAt),
    updatedAt: text(from.updatedAt),
  }
}
export type ManualAnswer = ReturnType<typeof readManualAnswer>
export const readManualAnswers = (value: unknown) => list(value, readManualAnswer)

export const readWriteResult = (value: unknown) => {
  const from = fields(value)
  return {
    answers: readManualAnswers(from.answers),
    written: num(from.written),
    blank: num(from.blank),
    failed: list(from.failed, (entry) => {
      const has = fields(entry)
      return { id: num(has.id), question: text(has.question), error: text(has.error) }
    }),
    /** Why the writing ended early; empty otherwise. */
    stopped: text(from.stopped),
  }
}

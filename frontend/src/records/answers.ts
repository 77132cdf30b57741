import { fields, flag, list, num, oneOf, positive, text } from './readers'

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

import { errorKinds, fieldErrorKinds } from '../../contract.json'
import { fields, flag, list, maybeText, num, oneOf, text, texts } from './readers'

export type ApplyMode = 'dry_run' | 'submit'

/** How an attempt to apply can end with an error. */
export type ApplyErrorKind = keyof typeof errorKinds
const applyErrorKinds = Object.keys(errorKinds) as ApplyErrorKind[]
/** Empty when there is no error. */
export const readApplyErrorKind = (value: unknown) => oneOf(value, applyErrorKinds, '' as const)

/** What can go wrong with a field, or still happens with it. */
export type FieldErrorKind = keyof typeof fieldErrorKinds
const allFieldErrorKinds = Object.keys(fieldErrorKinds) as FieldErrorKind[]

export const readFieldResult = (value: unknown) => {
  const from = fields(value)
  return {
    label: text(from.label),
    fieldType: text(from.fieldType),
    value: text(from.value),
    source: text(from.source),
    required: flag(from.required),
    needsReview: flag(from.needsReview),
    err: text(from.err),
    /** Empty when there is no error. */
    errKind: oneOf(from.errKind, allFieldErrorKinds, '' as const),
    errAbout: text(from.errAbout),
    intent: text(from.intent),
    key: text(from.key),
    options: texts(from.options),
    country: text(from.country),
    currency: text(from.currency),
    company: text(from.company),
    /** What the form says there that whoever answers agrees to; empty: nothing. */
    statement: text(from.statement),
  }
}
export type FieldResult = ReturnType<typeof readFieldResult>

const readFillerIdentity = (value: unknown) => {
  const from = fields(value)
  return {
    adapterId: text(from.adapterId),
    adapterVersion: text(from.adapterVersion),
    adapterDigest: text(from.adapterDigest),
    adapterVariant: text(from.adapterVariant),
    adapterPolicy: text(from.adapterPolicy),
  }
}

/** One attempt to fill in (dry run) or send an application. An attempt with id 0 never started. */
export const readApplyRun = (value: unknown) => {
  const from = fields(value)
  return {
    ...readFillerIdentity(value),
    id: num(from.id),
    jobId: text(from.jobId),
    mode: oneOf(from.mode, ['submit'] as const, 'dry_run' as const),
    startedAt: text(from.startedAt),
    finishedAt: text(from.finishedAt),
    submitted: flag(from.submitted),
    confirmation: text(from.confirmation),
    fields: list(from.fields, readFieldResult),
    unfilled: list(from.unfilled, readFieldResult),
    screenshotPath: text(from.screenshotPath),
    error: text(from.error),
    errorKind: readApplyErrorKind(from.errorKind),
    clicked: flag(from.clicked),
    reviewedAdapter: readFillerIdentity(from.reviewedAdapter),
    retryOf: num(from.retryOf),
    retryReason: text(from.retryReason),
    sideEffects: Array.isArray(from.sideEffects) ? texts(from.sideEffects) : null,
    reviewInvalidatedAt: maybeText(from.reviewInvalidatedAt),
    reviewInvalidatedReason: text(from.reviewInvalidatedReason),
  }
}
export type ApplyRun = ReturnType<typeof readApplyRun>

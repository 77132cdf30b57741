import { fields, flag, maybeText, num, oneOf, stamp, text, texts } from './readers'
import { readApplyErrorKind } from './applyRun'
import { type JobView, readJobView } from './jobs'

/** Payload of "apply:progress". */
export const readApplyProgress = (value: unknown) => {
  const from = fields(value)
  return {
    jobId: text(from.jobId),
    stage: text(from.stage),
    message: text(from.message),
    errorKind: readApplyErrorKind(from.errorKind),
  }
}
export type ApplyProgress = ReturnType<typeof readApplyProgress>

/** Payload of "apply:breakage": a site's form wasn't as the program knows it. */
export const readBreakage = (value: unknown) => {
  const from = fields(value)
  return {
    ats: text(from.ats),
    adapter: text(from.adapter),
    step: num(from.step),
    what: text(from.what),
    fallback: text(from.fallback),
  }
}

const updateOutcomes = [
  'updated_and_filled',
  'updated_still_failing',
  'no_update',
  'needs_approval',
  'skipped_side_effects',
  'error',
] as const

/** Payload of "apply:adapter-update": what came of looking for a newer description of a site's form. */
export const readAdapterUpdate = (value: unknown) => {
  const from = fields(value)
  return { adapter: text(from.adapter), outcome: oneOf(from.outcome, updateOutcomes, '' as const) }
}

export const applicationStatuses = ['applied', 'replied', 'interview', 'offer', 'rejected', 'ghosted'] as const
export type ApplicationStatus = (typeof applicationStatuses)[number]

export const readApplication = (value: unknown) => {
  const from = fields(value)
  return {
    jobId: text(from.jobId),
    company: text(from.company),
    title: text(from.title),
    url: text(from.url),
    appliedAt: text(from.appliedAt),
    status: oneOf(from.status, applicationStatuses, 'applied' as const),
    notes: text(from.notes),
    updatedAt: text(from.updatedAt),
    method: oneOf(from.method, ['manual', 'auto'] as const, 'engine' as const),
  }
}
export type Application = ReturnType<typeof readApplication>

export const interviewKinds = [
  'phone_screen',
  'technical',
  'system_design',
  'behavioral',
  'onsite',
  'hiring_manager',
  'final',
  'other',
] as const
export const interviewOutcomes = ['pending', 'passed', 'failed', 'cancelled'] as const
export type InterviewKind = (typeof interviewKinds)[number] | ''

export const readInterview = (value: unknown) => {
  const from = fields(value)
  return {
    id: num(from.id),
    jobId: text(from.jobId),
    scheduledAt: maybeText(from.scheduledAt),
    kind: (from.kind === undefined || from.kind === ''
      ? ''
      : oneOf(from.kind, interviewKinds, 'other')) as InterviewKind,
    interviewer: text(from.interviewer),
    notes: text(from.notes),
    outcome: oneOf(from.outcome, interviewOutcomes, 'pending' as const),
    createdAt: text(from.createdAt),
    updatedAt: text(from.updatedAt),
    company: text(from.company),
    title: text(from.title),
  }
}
export type Interview = ReturnType<typeof readInterview>

/** Progress ("queue:expiry") and result of looking up whether queued postings still exist. */
export const readExpiryCheck = (value: unknown) => {
  const from = fields(value)
  return {
    running: flag(from.running),
    total: num(from.total),
    checked: num(from.checked),
    expired: num(from.expired),
    unknown: num(from.unknown),
    expiredIds: texts(from.expiredIds),
    cancelled: flag(from.cancelled),
  }
}
export type ExpiryCheck = ReturnType<typeof readExpiryCheck>

const pauseReasons = [
  'user',
  'failures',
  'may_have_been_sent',
  'signed_out',
  'wall',
  'confirm_errors',
  'other_account',
  'report',
] as const
export type PauseReason = (typeof pauseReasons)[number] | ''

export const readAutoStatus = (value: unknown) => {
  const from = fields(value)
  const authorization = fields(from.authorization)
  return {
    mode: oneOf(from.mode, ['auto'] as const, 'companion' as const),
    authorized: flag(from.authorized),
    authorizedAt: stamp(from.authorizedAt),
    reconfirm: flag(from.reconfirm),
    elsewhere: flag(from.elsewhere),
    authorization: {
      version: text(authorization.version),
      title: text(authorization.title),
      points: texts(authorization.points),
      agree: text(authorization.agree),
    },
    on: flag(from.on),
    paused: flag(from.paused),
    pauseReason: oneOf(from.pauseReason, pauseReasons, '' as const) as PauseReason,
    pauseText: text(from.pauseText),
    pausedAt: stamp(from.pausedAt),
    sending: flag(from.sending),
    /** While it works: what it is at, and whose form it fills in. */
    step: oneOf(from.step, ['choosing', 'dry_run', 'submit'] as const, '' as const),
    company: text(from.company),
    nextSendAt: stamp(from.nextSendAt),
    /** While it rests: when it looks again by itself, at the latest. */
    nextLookAt: stamp(from.nextLookAt),
    sentToday: num(from.sentToday),
    applyYourself: num(from.applyYourself),
    /** The job sources on whose sites it sends at all. */
    sites: texts(from.sites),
  }
}
export type AutoStatus = ReturnType<typeof readAutoStatus>

const applyYourselfReasons = [
  'unsupported',
  'unlisted',
  'login',
  'captcha',
  'code',
  'form',
  'eligibility',
  'level',
  'pay',
  'review',
  'wishes',
  'resume',
  'perhaps_sent',
] as const
export type ApplyYourselfReason = (typeof applyYourselfReasons)[number]

export interface ApplyYourselfJob {
  job: JobView
  reason: ApplyYourselfReason
}
export const readApplyYourselfJob = (value: unknown): ApplyYourselfJob => {
  const from = fields(value)
  return { job: readJobView(from.job), reason: oneOf(from.reason, applyYourselfReasons, 'unsupported') }
}

const waitingReasons = ['documents', 'company', 'elsewhere', 'questions', 'mail', 'again'] as const

/** A queued job that automatic mode will send, but not yet. */
export const readWaitingJob = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    title: text(from.title),
    company: text(from.company),
    reason: oneOf(from.reason, waitingReasons, 'again' as const),
    /** When it is tried again; null: something else must change first. */
    until: stamp(from.until),
  }
}
export type WaitingJob = ReturnType<typeof readWaitingJob>

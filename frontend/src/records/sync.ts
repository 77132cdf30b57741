import { fields, flag, flagUnlessOff, list, maybe, maybeText, num, oneOf, text } from './readers'
import { readOnboardingState } from './onboarding'
import { readResumeChange } from './resumeChange'

const readDifference = (value: unknown) => {
  const from = fields(value)
  return { of: text(from.of), field: text(from.field), here: text(from.here), account: text(from.account) }
}
export type SyncDifference = ReturnType<typeof readDifference>

/** Two computers changed the same thing. */
const readSyncConflict = (value: unknown) => {
  const from = fields(value)
  return {
    localUpdatedAt: maybeText(from.localUpdatedAt),
    serverUpdatedAt: text(from.serverUpdatedAt),
    serverDevice: text(from.serverDevice),
    serverVersion: num(from.serverVersion),
    differences: list(from.differences, readDifference),
    /** One profile stays as a whole; otherwise only what differs is replaced. */
    whole: flag(from.whole),
  }
}
export type SyncConflict = ReturnType<typeof readSyncConflict>

export const readSyncStatus = (value: unknown) => {
  const from = fields(value)
  return {
    enabled: flagUnlessOff(from.enabled),
    available: flag(from.available),
    lastSyncedAt: maybeText(from.lastSyncedAt),
    conflict: maybe(from.conflict, readSyncConflict),
    /** Somebody else's profile was found on this computer. */
    other: maybe(from.other, (other) => ({ name: text(fields(other).name) })),
    deletedElsewhere: flag(from.deletedElsewhere),
    error: text(from.error),
  }
}
export type SyncStatus = ReturnType<typeof readSyncStatus>

export const readSyncResult = (value: unknown) => {
  const from = fields(value)
  return { outcome: text(from.outcome), name: text(from.name), status: readSyncStatus(from.status) }
}
export type SyncResult = ReturnType<typeof readSyncResult>

/** What a new résumé would change. */
export const readResumeReview = (value: unknown) => {
  const from = fields(value)
  return {
    outcome: oneOf(from.outcome, ['cancelled'] as const, 'review' as const),
    token: text(from.token),
    file: text(from.file),
    changes: list(from.changes, readResumeChange).filter((change) => change.id),
    /** Differences that were turned down at an earlier import. */
    hidden: num(from.hidden),
  }
}
export type ResumeReview = ReturnType<typeof readResumeReview>

export const readResumeApplyResult = (value: unknown) => {
  const from = fields(value)
  return {
    state: readOnboardingState(from.state),
    outcome: oneOf(from.outcome, ['changed'] as const, 'applied' as const),
    applied: num(from.applied),
    review: maybe(from.review, readResumeReview),
  }
}

export interface ResumeDecision {
  id: string
  action: 'accept' | 'reject' | 'edit'
  value?: string
  dates?: { start: string; end: string; current: boolean }
}

import { readOnboardingState } from './onboarding'
import { readEducation, readExperience } from './profile'
import { fields, flag, list, maybe, num, oneOf, positive, text } from './readers'

/* What LinkedIn or a résumé brings into the profile. */

export const readImportResult = (value: unknown) => {
  const from = fields(value)
  const added = fields(from.added)
  return {
    state: readOnboardingState(from.state),
    outcome: oneOf(from.outcome, ['imported', 'other'] as const, 'cancelled' as const),
    added: {
      roles: positive(added.roles),
      highlights: positive(added.highlights),
      skills: positive(added.skills),
      education: positive(added.education),
      links: positive(added.links),
    },
    /** Everything that was added, one by one. */
    changes: list(from.changes, readResumeChange),
    /** Lines of the résumé that have no place in a profile. */
    leftOut: list(from.leftOut, text),
    /** The LinkedIn account is plainly somebody else's: nothing was taken over yet. */
    other: maybe(from.other, readOtherMember),
  }
}
export type ImportResult = ReturnType<typeof readImportResult>

const readOtherMember = (value: unknown) => {
  const from = fields(value)
  return { name: text(from.name), profile: text(from.profile) }
}
export type OtherMember = ReturnType<typeof readOtherMember>

const readDates = (value: unknown) => {
  const from = fields(value)
  return { start: text(from.start), end: text(from.end), current: flag(from.current) }
}

/** One difference between a new résumé and the profile. */
export const readResumeChange = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    section: oneOf(from.section, ['experience', 'education', 'skills'] as const, 'basics' as const),
    field: text(from.field),
    kind: oneOf(from.kind, ['added', 'removed'] as const, 'changed' as const),
    company: text(from.company),
    title: text(from.title),
    school: text(from.school),
    language: text(from.language),
    old: text(from.old),
    new: text(from.new),
    note: text(from.note),
    oldDates: maybe(from.oldDates, readDates),
    newDates: maybe(from.newDates, readDates),
    role: maybe(from.role, readExperience),
    education: maybe(from.education, readEducation),
    editable: flag(from.editable),
  }
}
export type ResumeChange = ReturnType<typeof readResumeChange>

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
    /** Lines of the résumé that have no place in a profile. */
    leftOut: list(from.leftOut, text),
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

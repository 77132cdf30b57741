import { fields, flag, list, maybe, oneOf, positive, text, texts } from './readers'
import { readProfile } from './profile'

export const onboardingSteps = ['linkedin', 'resume', 'about', 'review', 'answers', 'automation'] as const
export type OnboardingStep = (typeof onboardingSteps)[number]
/** The step shown by the first run; "done" is its closing screen. */
export type WizardPlace = OnboardingStep | 'done'

const places = [...onboardingSteps, 'done'] as const

export const readOnboardingState = (value: unknown) => {
  const from = fields(value)
  return {
    profile: readProfile(from.profile),
    hasLinkedIn: flag(from.hasLinkedIn),
    hasResume: flag(from.hasResume),
    skippedLinkedIn: flag(from.skippedLinkedIn),
    skippedResume: flag(from.skippedResume),
    completed: flag(from.completed),
    step: oneOf(from.step, places, 'linkedin' as const),
    furthestStep: oneOf(from.furthestStep, places, 'linkedin' as const),
    dismissedGaps: texts(from.dismissedGaps),
    catchUp: maybe(from.catchUp, (offer) => {
      const has = fields(offer)
      return { linkedIn: flag(has.linkedIn), resume: flag(has.resume) }
    }),
  }
}
export type OnboardingState = ReturnType<typeof readOnboardingState>

export const readImportResult = (value: unknown) => {
  const from = fields(value)
  const added = fields(from.added)
  return {
    state: readOnboardingState(from.state),
    outcome: oneOf(from.outcome, ['imported'] as const, 'cancelled' as const),
    added: {
      roles: positive(added.roles),
      highlights: positive(added.highlights),
      skills: positive(added.skills),
      education: positive(added.education),
      links: positive(added.links),
    },
  }
}
export type ImportResult = ReturnType<typeof readImportResult>
export type AddedByImport = ImportResult['added']

/** Something missing or weak in the profile; `field` is a path such as "experience[2].highlights". */
export const readProfileGap = (value: unknown) => {
  const from = fields(value)
  return { id: text(from.id), field: text(from.field), issue: text(from.issue), suggestion: text(from.suggestion) }
}
export type ProfileGap = ReturnType<typeof readProfileGap>
export const readProfileGaps = (value: unknown) => list(value, readProfileGap)

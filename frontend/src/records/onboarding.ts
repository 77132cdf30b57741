import { fields, flag, maybe, oneOf, texts } from './readers'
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

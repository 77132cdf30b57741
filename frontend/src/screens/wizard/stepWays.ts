import { messages } from '../../messages'
import { onboardingStore } from '../../stores/onboarding'
import { goToStep } from '../../stores/wizard'
import type { ProfilePart, Ways } from '../profile/ways'

const stepOf = (part: ProfilePart) => (part === 'experience' ? 'review' : part)

/** In the first run the parts of the profile are steps. */
export const stepWays: Ways = {
  whereIs: (part) => messages.wizard.review.onStep(messages.wizard.review.stepNames[part]),
  editIn: (part) => messages.profileForms.answers.editIn(messages.wizard.review.stepNames[part]),
  open: async (part) => stepOf(part) === onboardingStore.step || goToStep(stepOf(part)),
}

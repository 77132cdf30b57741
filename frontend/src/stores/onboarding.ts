import { reactive } from 'vue'
import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import { type WizardPlace, onboardingSteps } from '../records'
import { adoptState, profileStore } from './profile'

/** The way into the app: the first run, which builds the profile, and the screen that catches up on another computer. */
export const onboardingStore = reactive({
  loaded: false,
  loadError: '',
  step: 'linkedin' as WizardPlace,
  completed: false,
  /** The user went on from the closing screen into the app. */
  entered: false,
  /** The introduction shows in place of the step. */
  introOpen: false,
  /** Place of the furthest step reached, counted in `onboardingSteps`. */
  maxIndex: 0,
  /** What this computer lacks is offered before the app shows. */
  catchUpOpen: false,
  navError: '',
  navWarning: '',
})

const store = onboardingStore

/** Shows the introduction in place of the step, or the step again. */
export function showIntro(open: boolean): void {
  store.introOpen = open
}

export const stepIndex = (place: WizardPlace): number =>
  place === 'done' ? onboardingSteps.length - 1 : onboardingSteps.indexOf(place)

/** Nothing was done yet: the first run is at its very start. */
export function isAtStart(): boolean {
  const { hasLinkedIn, skippedLinkedIn, hasResume, skippedResume } = profileStore
  return store.maxIndex === 0 && !(hasLinkedIn || skippedLinkedIn || hasResume || skippedResume)
}

/** Loads the profile, and with it the place in the first run. */
export async function loadOnboarding(): Promise<void> {
  store.loadError = ''
  try {
    const state = await appApi.getState()
    adoptState(state)
    store.completed = store.entered = state.completed
    store.catchUpOpen = state.catchUp !== null
    // What the page remembers may be another person's.
    store.maxIndex = stepIndex(state.furthestStep)
    store.step = state.completed ? 'done' : state.step === 'done' ? 'automation' : state.step
    store.introOpen = !state.completed && isAtStart()
    store.maxIndex = Math.max(store.maxIndex, stepIndex(store.step))
    store.loaded = true
  } catch (failure) {
    store.loadError = failureText(failure)
  }
}

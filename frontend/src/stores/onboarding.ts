import { reactive } from 'vue'
import { appApi } from '../api/app'
import { copyOf } from '../lib/copy'
import { failureText } from '../lib/failures'
import {
  type OnboardingState,
  type ProfileGap,
  type WizardPlace,
  newProfile,
  onboardingSteps,
} from '../records'
import { refreshSettings } from './settings'

/**
 * The candidate's profile as it is being edited, and the first run that builds it. The screens of the
 * profile edit the same object.
 */
export const onboardingStore = reactive({
  loaded: false,
  loadError: '',
  profile: newProfile(),
  /** JSON text of the profile as last loaded or saved; what differs from it is unsaved. */
  saved: '',
  hasLinkedIn: false,
  hasResume: false,
  skippedLinkedIn: false,
  skippedResume: false,
  step: 'linkedin' as WizardPlace,
  completed: false,
  /** The user went on from the closing screen into the app. */
  entered: false,
  /** The introduction shows in place of the step. */
  introOpen: false,
  /** Place of the furthest step reached, counted in `onboardingSteps`. */
  maxIndex: 0,
  dismissedGaps: [] as string[],
  /** What only this computer can have and doesn't yet. */
  catchUp: null as OnboardingState['catchUp'],
  /** It is offered before the app shows. */
  catchUpOpen: false,
  /** A step action runs: every button of the first run waits for it. */
  busy: false,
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
export const isAtStart = (): boolean =>
  store.maxIndex === 0 &&
  !(store.hasLinkedIn || store.skippedLinkedIn || store.hasResume || store.skippedResume)

export const isProfileDirty = (): boolean => JSON.stringify(store.profile) !== store.saved

/** Takes over what the program says besides the profile. */
export function adoptFlags(state: OnboardingState): void {
  store.hasLinkedIn = state.hasLinkedIn
  store.hasResume = state.hasResume
  store.skippedLinkedIn = state.skippedLinkedIn
  store.skippedResume = state.skippedResume
  store.dismissedGaps = state.dismissedGaps
  store.catchUp = state.catchUp
}

/** Takes over the whole state; every call that answers one ends here, except automatic saves. */
export function adoptState(state: OnboardingState): void {
  adoptFlags(state)
  store.saved = JSON.stringify(state.profile)
  store.profile = copyOf(state.profile)
  // The program's own boards and searches follow the profile.
  void refreshSettings()
}

export async function loadOnboarding(): Promise<void> {
  store.loadError = ''
  try {
    const state = await appApi.getState()
    adoptState(state)
    store.completed = store.entered = state.completed
    store.catchUpOpen = state.catchUp !== null
    store.maxIndex = Math.max(store.maxIndex, stepIndex(state.furthestStep))
    store.step = state.completed ? 'done' : state.step === 'done' ? 'automation' : state.step
    store.introOpen = !state.completed && isAtStart()
    store.maxIndex = Math.max(store.maxIndex, stepIndex(store.step))
    store.loaded = true
  } catch (failure) {
    store.loadError = failureText(failure)
  }
}

/** Runs one step action at a time; null when another one runs. A failure is the caller's to show. */
export async function asStepAction<T>(task: () => Promise<T>): Promise<T | null> {
  if (store.busy) return null
  store.busy = true
  try {
    return await task()
  } finally {
    store.busy = false
  }
}

/** Takes a suggestion off the lists; it comes back when the program couldn't keep that. */
export async function dismissGapFlow(gap: ProfileGap): Promise<void> {
  if (store.dismissedGaps.includes(gap.id)) return
  store.dismissedGaps = [...store.dismissedGaps, gap.id]
  try {
    await appApi.dismissGap(gap.id)
  } catch (failure) {
    store.dismissedGaps = store.dismissedGaps.filter((id) => id !== gap.id)
    throw failure
  }
}

import { reactive } from 'vue'
import { appApi } from '../api/app'
import { copyOf } from '../lib/copy'
import { type OnboardingState, type ProfileGap, newProfile } from '../records'
import { refreshSettings } from './settings'

/** The candidate's profile as it is being edited, and where it came from. All screens edit the same object. */
export const profileStore = reactive({
  profile: newProfile(),
  /** JSON text of the profile as last loaded or saved; what differs from it is unsaved. Empty until it is loaded. */
  saved: '',
  hasLinkedIn: false,
  hasResume: false,
  /** The user went on without it. */
  skippedLinkedIn: false,
  skippedResume: false,
  /** What only this computer can have and doesn't yet. */
  catchUp: null as OnboardingState['catchUp'],
  dismissedGaps: [] as string[],
  /** Something reads or changes the profile as a whole: every button that would do so too waits for it. */
  busy: false,
})

const store = profileStore

export const isProfileDirty = (): boolean => store.saved !== '' && JSON.stringify(store.profile) !== store.saved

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

/** Runs one such action at a time; null when another one runs. A failure is the caller's to show. */
export async function asProfileAction<T>(task: () => Promise<T>): Promise<T | null> {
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

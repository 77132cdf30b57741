import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { copyOf, sameJson } from '../lib/copy'
import { type Debounced, debounce } from '../lib/debounce'
import { failureText } from '../lib/failures'
import { withAnswer } from '../lib/mergeProfile'
import { matchExperience } from '../lib/profile'
import { type OnboardingState, type Profile, cleanedProfile } from '../records'
import { adoptFlags, adoptState, isProfileDirty, onboardingStore } from './onboarding'
import { refreshSettings } from './settings'

/** Automatic saving of the profile, for the screens that have no button for it. */
export const autosaveState = shallowReactive({
  saving: false,
  error: '',
  /** When the last save succeeded. */
  savedAt: null as Date | null,
})

let later: Debounced | null = null
let running: Promise<void> | null = null

/** Saves after this many milliseconds without a further change. */
export function scheduleAutosave(delay = 800): void {
  later?.cancel()
  later = debounce(() => void flushAutosave(), delay)
  later()
}

/** Saves now what isn't saved yet. Answers whether everything is. */
export async function flushAutosave(): Promise<boolean> {
  later?.cancel()
  while (running) await running
  if (!isProfileDirty()) return true
  running = save()
  await running
  return autosaveState.error === ''
}

async function save() {
  autosaveState.saving = true
  autosaveState.error = ''
  try {
    const edited = copyOf(onboardingStore.profile)
    const sent = cleanedProfile(edited)
    const state = await appApi.saveProfile(sent)
    adoptFlags(state)
    takeAnswer(edited, withAnswer(edited, sent, state.profile))
    autosaveState.savedAt = new Date()
    void refreshSettings()
  } catch (failure) {
    autosaveState.error = failureText(failure)
  } finally {
    autosaveState.saving = false
    running = null
  }
}

/**
 * Puts what the program changed into the profile on the page, except where the user went on typing. Those
 * sections differ from what counts as saved, and the next save takes them.
 */
function takeAnswer(edited: Profile, merged: Profile) {
  const { profile } = onboardingStore
  for (const key of Object.keys(merged) as (keyof Profile)[]) {
    if (sameJson(merged[key], edited[key]) || !sameJson(profile[key], edited[key])) continue
    if (key === 'experience' && merged.experience.length === profile.experience.length) {
      // In place: an entry that is open on the page stays the same one.
      profile.experience.forEach((entry, i) => Object.assign(entry, copyOf(merged.experience[i]!)))
    } else {
      Object.assign(profile, { [key]: copyOf(merged[key]) })
    }
  }
  onboardingStore.saved = JSON.stringify(merged)
}

/** Takes over what the program did to the profile while the user could go on typing. That stays, and is saved next. */
export function adoptUnderEdits(state: OnboardingState): void {
  const { profile, saved } = onboardingStore
  const edited = isProfileDirty()
    ? withAnswer(copyOf(profile), cleanedProfile(JSON.parse(saved) as Profile), state.profile)
    : null
  adoptState(state)
  if (edited) onboardingStore.profile = edited
}

/** Saves, then lets the program fill the companies never to apply to with the current employers. */
export async function flushAndPrefillExclusions(): Promise<void> {
  if (!(await flushAutosave())) return
  const { profile } = onboardingStore
  const before = copyOf(profile.preferences.excludedCompanies)
  const state = await appApi.prefillExclusions().catch(() => null)
  if (!state) return
  adoptFlags(state)

  const answered = state.profile
  const places = matchExperience(answered.experience, profile.experience)
  if (!isProfileDirty() && places?.some((place, i) => place !== i)) {
    profile.experience = places.map((place) => profile.experience[place]!)
    onboardingStore.saved = JSON.stringify(profile)
  }

  const { excludedCompanies } = answered.preferences
  if (sameJson(profile.preferences.excludedCompanies, before) && !sameJson(excludedCompanies, before)) {
    const saved = JSON.parse(onboardingStore.saved) as Profile
    saved.preferences.excludedCompanies = excludedCompanies
    onboardingStore.saved = JSON.stringify(saved)
    profile.preferences.excludedCompanies = [...excludedCompanies]
  }
}

import { shallowReactive, watch } from 'vue'
import { appApi } from '../api/app'
import { copyOf, sameJson } from '../lib/copy'
import { failureText } from '../lib/failures'
import { withAnswer } from '../lib/mergeProfile'
import { matchExperience } from '../lib/profile'
import { messages } from '../messages'
import { type OnboardingState, type Profile, cleanedProfile } from '../records'
import { adoptFlags, adoptState, isProfileDirty, profileStore } from './profile'
import { refreshSettings } from './settings'
import { savedAsTyped } from './unsaved'

/** Automatic saving of the profile: nothing that is typed into it waits for a button. */
export const autosaveState = shallowReactive({
  saving: false,
  error: '',
  /** When the last save succeeded. */
  savedAt: null as Date | null,
})

/** How saving goes, for a screen that was opened then; nothing while there is something to say elsewhere. */
export function savingText(openedAt = 0): string {
  if (autosaveState.saving) return messages.common.saving
  const saved = autosaveState.savedAt && autosaveState.savedAt.getTime() >= openedAt
  return saved && !isProfileDirty() && !autosaveState.error ? messages.settings.bar.saved : ''
}

let last: Promise<unknown> = Promise.resolve()

/**
 * What changes the profile in the program takes turns: an old copy that arrives after an answer was learned would undo
 * it.
 */
export function inTurn<T>(change: () => Promise<T>): Promise<T> {
  const mine = last.then(change)
  last = mine.catch(() => undefined)
  return mine
}

const typed = savedAsTyped(() => inTurn(save))

/** Saves when nothing has changed for a moment. */
export const scheduleAutosave = typed.changed

/** Saves now what isn't saved yet. Answers whether everything is. */
export async function flushAutosave(): Promise<boolean> {
  await typed.flush()
  return autosaveState.error === ''
}

/** Saves the profile whenever it is edited, on whatever screen. */
export const saveProfileAsTyped = (): (() => void) =>
  watch(
    () => profileStore.profile,
    // What is taken back while it is being saved differs from what will count as saved.
    () => (isProfileDirty() || autosaveState.saving) && scheduleAutosave(),
    { deep: true },
  )

async function save(): Promise<boolean> {
  autosaveState.error = ''
  if (!isProfileDirty()) return true
  autosaveState.saving = true
  try {
    const edited = copyOf(profileStore.profile)
    const before = JSON.parse(profileStore.saved) as Profile
    const sent = cleanedProfile(edited)
    const state = await appApi.saveProfile(sent)
    adoptFlags(state)
    takeAnswer(edited, withAnswer({ before, edited, sent, answered: state.profile }, true))
    autosaveState.savedAt = new Date()
    void refreshSettings()
  } catch (failure) {
    autosaveState.error = failureText(failure)
  } finally {
    autosaveState.saving = false
  }
  return autosaveState.error === ''
}

/**
 * Puts what the program changed into the profile on the page, except where the user went on typing. Those fields differ
 * from what counts as saved, and the next save takes them: an old value beside them would undo another computer's.
 */
function takeAnswer(edited: Profile, merged: Profile) {
  const { profile } = profileStore
  const now = sameJson(profile, edited)
    ? copyOf(merged)
    : withAnswer({ before: edited, edited: copyOf(profile), sent: edited, answered: merged }, true)
  takeFields(profile, now)
  profileStore.saved = JSON.stringify(merged)
}

/** In place: a field that is being typed into, and an entry that is open, stay the same ones. */
function takeFields<T extends object>(record: T, merged: T) {
  for (const key of Object.keys(merged) as (keyof T)[]) {
    const [old, now] = [record[key], merged[key]]
    if (sameJson(old, now)) continue
    if (isRows(old) && isRows(now)) takeRows(old, now)
    else if (isRecord(old) && isRecord(now)) takeFields(old, now)
    else record[key] = now
  }
}

const isRecord = (value: unknown): value is object => !!value && typeof value === 'object' && !Array.isArray(value)
const isRows = (value: unknown): value is object[] => Array.isArray(value) && typeof value[0] === 'object'

function takeRows(rows: object[], merged: object[]) {
  rows.forEach((row, i) => merged[i] && takeFields(row, merged[i]))
  rows.push(...merged.slice(rows.length))
}

/** Takes over what the program did to the profile while the user could go on typing. That stays, and is saved next. */
export function adoptUnderEdits(state: OnboardingState): void {
  const { profile, saved } = profileStore
  const before = JSON.parse(saved) as Profile
  const versions = { before, edited: copyOf(profile), sent: cleanedProfile(before), answered: state.profile }
  const merged = isProfileDirty() ? withAnswer(versions, false) : null
  adoptState(state)
  if (merged) profileStore.profile = merged
}

/** Lets the program fill the companies never to apply to, while that list is empty, with the current employers. */
export async function prefillExclusions(): Promise<void> {
  const { profile } = profileStore
  const before = copyOf(profile.preferences.excludedCompanies)
  const state = await appApi.prefillExclusions()
  adoptFlags(state)

  const answered = state.profile
  const places = matchExperience(answered.experience, profile.experience)
  if (!isProfileDirty() && places?.some((place, i) => place !== i)) {
    profile.experience = places.map((place) => profile.experience[place]!)
    profileStore.saved = JSON.stringify(profile)
  }

  const { excludedCompanies } = answered.preferences
  if (sameJson(profile.preferences.excludedCompanies, before) && !sameJson(excludedCompanies, before)) {
    const saved = JSON.parse(profileStore.saved) as Profile
    saved.preferences.excludedCompanies = excludedCompanies
    profileStore.saved = JSON.stringify(saved)
    profile.preferences.excludedCompanies = [...excludedCompanies]
  }
}

/** Saves, then fills those companies; that they couldn't be filled shows nowhere. */
export async function flushAndPrefillExclusions(): Promise<void> {
  if (await flushAutosave()) await prefillExclusions().catch(() => undefined)
}

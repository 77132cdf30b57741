import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { failureText, problemCategory } from '../lib/failures'
import { loadable } from '../lib/loadable'
import type { LinkedInBaseline } from '../records'
import { noteAccountProblem } from './account'

/** The user's LinkedIn profile as it was last read, and what the program suggests to change there. */
export const linkedInProfileStore = shallowReactive({
  baseline: null as LinkedInBaseline | null,
  baselineLoaded: false,
  generating: false,
  generateError: '',
})
const store = linkedInProfileStore

export const linkedInSuggestions = loadable(appApi.getLinkedInSuggestions)

/** For the next person at this computer. */
export function forgetLinkedInProfile(): void {
  Object.assign(store, { baseline: null, baselineLoaded: false, generateError: '' })
  linkedInSuggestions.forget()
}

export async function loadLinkedInProfile(): Promise<void> {
  const before = store.baselineLoaded ? (store.baseline?.hash ?? '') : null
  if (!linkedInSuggestions.loaded && !linkedInSuggestions.loading) void linkedInSuggestions.load()
  const baseline = await appApi.getLinkedInBaseline().catch(() => undefined)
  if (baseline === undefined) return // the earlier one stays
  store.baseline = baseline
  store.baselineLoaded = true
  // Suggestions are bound to positions, and those may have moved.
  if (before !== null && before !== (baseline?.hash ?? '') && linkedInSuggestions.loaded)
    void linkedInSuggestions.load()
}

export async function generateSuggestions(): Promise<void> {
  if (store.generating) return
  store.generating = true
  store.generateError = ''
  try {
    const made = await appApi.optimizeLinkedIn()
    usageEvents.record('linkedin_suggestions_generated', {
      skills: made.skillsToAdd.length,
      experience_edits: made.experienceEdits.length,
    })
    linkedInSuggestions.set(made)
  } catch (failure) {
    store.generateError = failureText(failure)
    noteAccountProblem(failure)
    usageEvents.record('linkedin_suggestions_failed', { problem: problemCategory(failure) })
  } finally {
    store.generating = false
  }
}

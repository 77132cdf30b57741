import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import type { ProfileGap } from '../records'
import { noteAccountProblem } from './account'
import { autosaveState, flushAutosave } from './autosave'
import { asStepAction, onboardingStore } from './onboarding'

/** What the last check found missing or weak in the profile. */
export const reviewGapsStore = shallowReactive({
  /** A check has run since the page was opened. */
  ran: false,
  running: false,
  error: '',
  gaps: [] as ProfileGap[],
  /** JSON text of the profile that was checked; what differs from it came later. */
  checkedJson: '',
})

const store = reviewGapsStore

export async function findGaps(): Promise<void> {
  if (store.running || onboardingStore.busy) return
  store.running = true
  store.error = ''
  try {
    await asStepAction(async () => {
      // The service reads the saved profile.
      if (!(await flushAutosave())) throw new Error(autosaveState.error)
      const checked = JSON.stringify(onboardingStore.profile)
      store.gaps = await appApi.reviewProfile()
      store.checkedJson = checked
      store.ran = true
    })
  } catch (failure) {
    store.error = failureText(failure)
    noteAccountProblem(store.error)
  } finally {
    store.running = false
  }
}

/** The gaps that the user hasn't dismissed. */
export const shownGaps = (): ProfileGap[] => store.gaps.filter((gap) => !onboardingStore.dismissedGaps.includes(gap.id))

/** "experience.1.highlights" is written "experience[1].highlights", as the fields are marked. */
export const bracketed = (path: string): string => path.trim().replace(/\.(\d+)(?=\.|$)/g, '[$1]')

/** Whether a shown gap is about this field or a part of it. */
export const isFlagged = (path: string): boolean =>
  shownGaps().some((gap) => {
    const field = bracketed(gap.field)
    return field === path || field.startsWith(`${path}.`) || field.startsWith(`${path}[`)
  })

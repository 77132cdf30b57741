import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { failureText } from '../lib/failures'
import { importSummary } from '../lib/gaps'
import { noteAccountProblem } from './account'
import { adoptUnderEdits, autosaveState, flushAutosave } from './autosave'
import { loadLinkedInBackground } from './linkedInBackground'
import { asStepAction, onboardingStore } from './onboarding'

/** Reading the user's LinkedIn profile, in a window where he signs in himself. */
export const linkedInImportStore = shallowReactive({
  working: false,
  /** "launching", "waiting_for_login", "reading_profile", then "extracting". */
  status: '',
  error: '',
  /** Nobody signed in before the window closed. */
  timedOut: false,
  cancelled: false,
  cancelling: false,
  cancelError: '',
  /** One line on what the import added. */
  added: '',
  startedAt: 0,
})
const store = linkedInImportStore
let watching = false

/** `embedded`: from the profile's own screen. */
export async function connectLinkedInFlow(embedded = false): Promise<void> {
  if (store.working || onboardingStore.busy) return
  if (!watching) onAppEvent('linkedin:status', (status) => store.working && (store.status = status))
  watching = true
  Object.assign(store, {
    working: true,
    status: '',
    error: '',
    timedOut: false,
    cancelled: false,
    cancelling: false,
    cancelError: '',
    added: '',
    startedAt: Date.now(),
  })
  try {
    if (embedded && !(await flushAutosave())) throw new Error(autosaveState.error)
    const result = await asStepAction(appApi.connectLinkedIn)
    if (!result) return
    adoptUnderEdits(result.state)
    if (result.outcome === 'imported') store.added = importSummary(result.added)
    else store.cancelled = true
  } catch (failure) {
    store.error = failureText(failure)
    store.timedOut = store.status === 'login_timeout'
    noteAccountProblem(store.error)
  } finally {
    await loadLinkedInBackground()
    store.working = store.cancelling = false
    store.status = ''
  }
}

export async function cancelLinkedInFlow(): Promise<void> {
  store.cancelling = true
  store.cancelError = ''
  try {
    await appApi.cancelLinkedIn()
  } catch (failure) {
    store.cancelling = false
    store.cancelError = failureText(failure)
  }
}

import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { failureText } from '../lib/failures'
import { noteAccountProblem } from './account'
import { loadLinkedInBackground } from './linkedInBackground'
import { profileStore } from './profile'
import { importInto } from './profileImport'

const idle = {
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
}

/** Reading the user's LinkedIn profile, in a window where he signs in himself. */
export const linkedInImportStore = shallowReactive({ ...idle })
const store = linkedInImportStore
let watching = false

/** `embedded`: from the profile's own screen. */
export async function connectLinkedInFlow(embedded = false): Promise<void> {
  if (store.working || profileStore.busy) return
  if (!watching) onAppEvent('linkedin:status', (status) => store.working && (store.status = status))
  watching = true
  Object.assign(store, idle, { working: true, startedAt: Date.now() })
  try {
    await importInto(store, appApi.connectLinkedIn, embedded)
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

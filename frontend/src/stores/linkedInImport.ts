import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { failureText } from '../lib/failures'
import type { ImportResult, OtherMember, ResumeChange } from '../records'
import { noteAccountProblem } from './account'
import { loadLinkedInBackground } from './linkedInBackground'
import { profileStore } from './profile'
import { importInto, undoImport } from './profileImport'
import { openProfile } from './router'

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
  /** The same, one by one. */
  changes: [] as ResumeChange[],
  undoable: false,
  undoing: false,
  undoError: '',
  /** The import was taken back. */
  undone: false,
  /** The account is plainly somebody else's, and the user is being asked. */
  other: null as OtherMember | null,
  startedAt: 0,
}

/** Reading the user's LinkedIn profile, in a window where he signs in himself. */
export const linkedInImportStore = shallowReactive({ ...idle })
const store = linkedInImportStore
let watching = false

function take(result: ImportResult | null): void {
  if (!result) return
  store.other = result.other
  store.undoable = result.outcome === 'imported'
}

/** Whether the profile that was read is his after all. A failure is the dialog's to show. */
export async function resolveLinkedInMember(choice: 'use' | 'leave'): Promise<void> {
  take(await importInto(store, () => appApi.resolveLinkedInMember(choice), true))
  await loadLinkedInBackground()
}

export async function undoLinkedInImport(): Promise<void> {
  if (await undoImport(store, appApi.undoLinkedInImport)) Object.assign(store, { added: '', changes: [], undone: true })
}

/** `embedded`: from the profile's own screen. */
export async function connectLinkedInFlow(embedded = false): Promise<void> {
  if (store.working || profileStore.busy) return
  if (!watching) onAppEvent('linkedin:status', (status) => store.working && (store.status = status))
  watching = true
  Object.assign(store, idle, { working: true, startedAt: Date.now() })
  try {
    take(await importInto(store, appApi.connectLinkedIn, embedded))
  } catch (failure) {
    store.error = failureText(failure)
    store.timedOut = store.status === 'login_timeout'
    noteAccountProblem(failure)
  } finally {
    await loadLinkedInBackground()
    store.working = store.cancelling = false
    store.status = ''
  }
}

/** From another screen: reads the profile on the one that shows what comes of it. */
export function readLinkedInProfile(): void {
  openProfile('sources')
  void connectLinkedInFlow(true)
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

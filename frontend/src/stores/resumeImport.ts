import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { failureText } from '../lib/failures'
import { noteAccountProblem, onAccountLeft } from './account'
import { profileStore } from './profile'
import { importInto } from './profileImport'

/** Reading a résumé file into the profile. */
export const resumeImportStore = shallowReactive({
  working: false,
  /** "reading_file", then "extracting"; empty while the file is being chosen. */
  status: '',
  error: '',
  /** The file window was closed without a choice. */
  cancelled: false,
  /** One line on what the import added. */
  added: '',
  /** What the last résumé says and a profile has no place for. */
  leftOut: [] as string[],
})

const store = resumeImportStore
onAccountLeft(() => (store.leftOut = []))
let watching = false

/** Follows the phases of an import, once in the page's life. */
export function watchImportStatus(): void {
  if (watching) return
  watching = true
  onAppEvent('resume:status', (status) => {
    if (store.working) store.status = status
  })
}

/** Lets the user choose a file and takes over what is in it. `embedded`: from the profile's own screen. */
export async function importResumeFlow(embedded = false): Promise<void> {
  if (store.working || profileStore.busy) return
  watchImportStatus()
  Object.assign(store, { working: true, status: '', error: '', cancelled: false, added: '', leftOut: [] })
  try {
    store.leftOut = (await importInto(store, appApi.importResume, embedded))?.leftOut ?? []
  } catch (failure) {
    store.error = failureText(failure)
    noteAccountProblem(failure)
  } finally {
    store.working = false
    store.status = ''
  }
}

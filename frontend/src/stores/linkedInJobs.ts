import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { failureText } from '../lib/failures'
import { poll } from '../lib/poll'
import type { LinkedInJobsImport, LinkedInOpenNext } from '../records'

/** Jobs from a search on LinkedIn: taken over as the window shows them, then read one by one. */
export const linkedInJobsStore = shallowReactive({
  /** What the window shows: "search", "job", "other", or nothing. */
  page: '',
  /** Taken over, and not read yet. */
  waiting: 0,
  busy: '' as 'import' | 'open' | '',
  error: '',
  failed: 'import' as 'import' | 'open',
  imported: null as LinkedInJobsImport | null,
  opened: null as LinkedInOpenNext | null,
})
const store = linkedInJobsStore

async function readPage(): Promise<void> {
  if (document.visibilityState === 'hidden') return
  store.page = await appApi.linkedInWindowPage().catch(() => '')
}
const readWaiting = (): Promise<void> =>
  appApi.linkedInJobsWaiting().then(
    (waiting) => void (store.waiting = waiting),
    () => undefined,
  )

let watchers = 0
let end = () => {}

/** Follows the window while somebody looks; answers the function that ends it. */
export function watchLinkedInJobs(): () => void {
  if (watchers++ === 0) {
    void readPage()
    void readWaiting()
    const stops = [poll(2_500, readPage), onAppEvent('jobs:changed', () => void readWaiting())]
    end = () => stops.forEach((stop) => stop())
  }
  return () => {
    if (--watchers === 0) end()
  }
}

async function act(name: 'import' | 'open', task: () => Promise<void>): Promise<void> {
  if (store.busy) return
  Object.assign(store, { busy: name, error: '', failed: name, imported: null, opened: null })
  try {
    await task()
  } catch (failure) {
    store.error = failureText(failure)
    await readWaiting()
  } finally {
    store.busy = ''
  }
}

export const importLinkedInJobs = (): Promise<void> =>
  act('import', async () => {
    store.imported = await appApi.importLinkedInJobs()
    store.waiting = store.imported.waiting
  })
export const openNextLinkedInJob = (): Promise<void> =>
  act('open', async () => {
    store.opened = await appApi.linkedInOpenNextJob()
    store.waiting = store.opened.waiting
    void readPage()
  })

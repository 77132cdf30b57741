import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import type { JobView } from '../records'
import { applyBatchStore, dryRun } from './applyBatch'
import { scheduleRefresh } from './refresh'

export type ResumeChoice = 'checking' | 'default' | 'tailor'

/** Jobs held back from a dry run until each has a résumé. */
export const tailorFirstStore = shallowReactive({
  jobs: [] as readonly JobView[],
  busy: '' as ResumeChoice | '',
  error: '',
})

const store = tailorFirstStore

export const needsResume = (job: JobView): boolean => !job.hasTailored || job.tailorActivity !== ''

/** The job that the dialog asks about; it shows while there is one. */
export const jobWithoutResume = (): JobView | undefined => store.jobs.find(needsResume)

export function offerChoice(jobs: readonly JobView[]): void {
  if (applyBatchStore.running || store.busy) return
  store.jobs = [...jobs]
  store.error = ''
}

export async function offerChoiceForJob(id: string): Promise<void> {
  try {
    const { view } = await appApi.getJob(id)
    offerChoice([{ ...view, hasTailored: false }])
  } catch (failure) {
    applyBatchStore.error = failureText(failure)
  }
}

/** Makes the résumé in the chosen way and, when no job lacks one any more, starts the dry run. */
export async function chooseResume(choice: ResumeChoice): Promise<void> {
  const job = jobWithoutResume()
  if (store.busy || !job) return
  store.busy = choice
  store.error = ''
  try {
    if (choice !== 'checking') await appApi.prepareResume(job.id, choice)
    const { view } = await appApi.getJob(job.id)
    store.jobs = store.jobs.map((held) => (held.id === view.id ? view : held))
    if (!jobWithoutResume()) {
      const ready = store.jobs
      store.jobs = []
      store.busy = ''
      void dryRun(ready)
    }
  } catch (failure) {
    store.error = failureText(failure)
  } finally {
    store.busy = ''
    scheduleRefresh()
  }
}

export function dismissChoice(): void {
  if (store.busy) return
  store.jobs = []
  store.error = ''
}

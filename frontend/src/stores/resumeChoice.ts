import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import { applyBatchStore, dryRun } from './applyBatch'
import { scheduleRefresh } from './refresh'
import { jobWithoutResume, offerChoice, type ResumeChoice, tailorFirstStore } from './tailorFirst'

const store = tailorFirstStore

export async function offerChoiceForJob(id: string): Promise<void> {
  try {
    const { view } = await appApi.getJob(id)
    if (!applyBatchStore.running) offerChoice([{ ...view, hasTailored: false }])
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

import { shallowReactive } from 'vue'
import type { JobView } from '../records'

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
  if (store.busy) return
  store.jobs = [...jobs]
  store.error = ''
}

export function dismissChoice(): void {
  if (store.busy) return
  store.jobs = []
  store.error = ''
}

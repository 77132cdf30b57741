import { reactive } from 'vue'
import type { JobStatus, JobViewName, SetAsideKind } from '../records'
import { onAccountLeft } from './account'
import { goTo } from './router'

/** The statuses that each list of the jobs screen holds; "all" holds every one. */
export const viewStatuses: Record<Exclude<JobViewName, 'all'>, readonly JobStatus[]> = {
  matches: ['new', 'scored', 'tailored', 'queued', 'applying', 'failed', 'tailor_failed'],
  applied: ['applied'],
  set_aside: ['filtered', 'skipped'],
}

const fresh = () => ({
  view: 'matches' as JobViewName,
  /** Narrows the view; empty means all of it. */
  statuses: [] as JobStatus[],
  /** Why jobs were set aside; counts in that view only. */
  kind: '' as SetAsideKind | '',
  minScore: 0,
  search: '',
  sort: 'score' as 'score' | 'newest',
  page: 0,
})
export const jobFilterStore = reactive(fresh())
onAccountLeft(() => Object.assign(jobFilterStore, fresh()))

export function setJobView(view: JobViewName): void {
  Object.assign(jobFilterStore, { view, statuses: [], kind: '', page: 0 })
}

/** Shows the jobs with this status, or the matches without one. */
export function openJobsAt(status?: JobStatus): void {
  const groups = Object.entries(viewStatuses) as [JobViewName, readonly JobStatus[]][]
  const [view, group] = status
    ? (groups.find(([, statuses]) => statuses.includes(status)) ?? ['all', []])
    : ['matches', []]
  setJobView(view as JobViewName)
  if (status && group.length > 1) jobFilterStore.statuses = [status]
  jobFilterStore.minScore = 0
  jobFilterStore.search = ''
  goTo('jobs')
}

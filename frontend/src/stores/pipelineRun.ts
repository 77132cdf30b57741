import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import type { Dashboard, PipelineProgress, PipelineRun } from '../records'

/** The search through the job boards that is running, and how the last one started here ended. */
export const pipelineRunStore = shallowReactive({
  running: false,
  /** It was started by the schedule or by automatic mode, not from this window. */
  background: false,
  cancelling: false,
  progress: null as PipelineProgress | null,
  result: null as PipelineRun | null,
  cancelled: false,
  error: '',
  cancelError: '',
})

const store = pipelineRunStore
type Trigger = 'manual' | 'schedule'

let lastReported = 0

export function reportCompletion(run: PipelineRun, trigger: Trigger) {
  if (run.id === lastReported) return
  lastReported = run.id
  usageEvents.record('pipeline_run_completed', {
    trigger,
    cancelled: run.cancelled,
    boards: run.boards,
    boards_skipped: run.boardsSkipped,
    jobs_fetched: run.fetched,
    jobs_new: run.newJobs,
    jobs_filtered: run.filtered + run.aiFiltered,
    jobs_scored: run.scored,
    resumes_tailored: run.tailored,
    jobs_queued: run.queued,
    board_errors: run.errors.length,
    ai_calls: run.aiCalls,
  })
  usageEvents.log('Pipeline run completed', { cancelled: run.cancelled, trigger })
}

/** Only a fault of this computer ends a search: what the service refuses is counted among its troubles. */
export const reportFailure = (trigger: Trigger) =>
  usageEvents.record('pipeline_run_failed', { trigger, problem: 'error' })

/** Takes over a run that the dashboard tells of, and lets go of one that it no longer does. */
export function adoptRunState(dashboard: Dashboard): void {
  if (dashboard.running && !store.running) {
    store.running = store.background = true
  } else if (!dashboard.running && store.background) {
    const last = dashboard.lastRun
    if (last && last.id === store.progress?.runId) reportCompletion(last, 'schedule')
    store.running = store.background = store.cancelling = false
  }
}

export async function reportBackgroundRun(progress: PipelineProgress) {
  if (progress.runId === lastReported) return
  if (progress.stage === 'error') {
    lastReported = progress.runId
    reportFailure('schedule')
    return
  }
  const last = await appApi.getDashboard().then(
    (dashboard) => dashboard.lastRun,
    () => null,
  )
  if (progress.runId === lastReported) return
  if (last?.id === progress.runId) {
    reportCompletion(last, 'schedule')
    return
  }
  lastReported = progress.runId
  usageEvents.record('pipeline_run_completed', {
    trigger: 'schedule',
    cancelled: progress.stage === 'cancelled',
    boards: progress.boardsTotal,
    jobs_fetched: progress.found,
    jobs_scored: progress.scored,
  })
}

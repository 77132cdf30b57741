import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { accountProblemIn, failureText } from '../lib/failures'
import { messages } from '../messages'
import type { Dashboard, PipelineProgress, PipelineRun } from '../records'
import { noteAccountProblem, refreshAccountCheck } from './account'
import { scheduleRefresh } from './refresh'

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

function reportCompletion(run: PipelineRun, trigger: Trigger) {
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

const reportFailure = (trigger: Trigger, text: string) =>
  usageEvents.record('pipeline_run_failed', { trigger, problem: accountProblemIn(text) ?? 'error' })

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

/** Searches the boards. Does nothing while a search runs. */
export async function startRun(): Promise<void> {
  if (store.running) return
  Object.assign(store, {
    running: true,
    background: false,
    cancelling: false,
    progress: null,
    result: null,
    cancelled: false,
    error: '',
    cancelError: '',
  })
  try {
    const run = await appApi.runPipeline()
    store.result = run
    store.cancelled = run.cancelled
    reportCompletion(run, 'manual')
    for (const error of run.errors) noteAccountProblem(error)
  } catch (failure) {
    const text = failureText(failure)
    if (store.cancelling || /cancel/i.test(text)) {
      store.cancelled = true
    } else {
      store.error = text
      reportFailure('manual', text)
      noteAccountProblem(text)
    }
  } finally {
    store.running = store.cancelling = false
    scheduleRefresh()
    void refreshAccountCheck()
  }
}

export async function cancelRun(): Promise<void> {
  if (!store.running || store.cancelling) return
  store.cancelling = true
  store.cancelError = ''
  try {
    await appApi.cancelPipeline()
  } catch (failure) {
    store.cancelling = false
    store.cancelError = messages.dashboard.errors.cancelRun(failureText(failure))
  }
}

const isTerminal = (stage: string) => stage === 'done' || stage === 'cancelled' || stage === 'error'

/** Handles "pipeline:progress". */
export function onPipelineProgress(progress: PipelineProgress): void {
  store.progress = progress
  if (isTerminal(progress.stage)) {
    if (store.background) endBackgroundRun(progress)
  } else if (!store.running) {
    Object.assign(store, { running: true, background: true, result: null, cancelled: false, error: '' })
  }
}

function endBackgroundRun(progress: PipelineProgress) {
  store.running = store.background = store.cancelling = false
  void reportBackgroundRun(progress)
  if (progress.stage === 'error') {
    store.error = progress.message || messages.dashboard.errors.backgroundFailed
    noteAccountProblem(store.error)
  }
  scheduleRefresh()
  void refreshAccountCheck()
}

async function reportBackgroundRun(progress: PipelineProgress) {
  if (progress.runId === lastReported) return
  if (progress.stage === 'error') {
    lastReported = progress.runId
    reportFailure('schedule', progress.message)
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

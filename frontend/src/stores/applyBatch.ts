import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { type AccountProblem, accountProblemOf, failureText, problemCategory } from '../lib/failures'
import { messages } from '../messages'
import type { ApplyMode, ApplyProgress, ApplyRun, JobView } from '../records'
import { noteAccountProblem, refreshAccountCheck } from './account'
import { scheduleRefresh } from './refresh'
import { needsResume, offerChoice } from './tailorFirst'

/** The applications that are being tried (dry run) or sent, and what came of them. */
export const applyBatchStore = shallowReactive({
  running: false,
  mode: 'dry_run' as ApplyMode,
  jobs: [] as JobView[],
  /** The last report for each job id. */
  progress: {} as Readonly<Record<string, ApplyProgress>>,
  runs: [] as ApplyRun[],
  error: '',
  /** What is wrong with the account, when that is to blame for `error`. */
  problem: null as AccountProblem | null,
  notice: '',
  cancelling: false,
  cancelError: '',
  /** The last batch ended because the user stopped it. */
  stopped: false,
})

const store = applyBatchStore

const outcomeOf = (run: ApplyRun) => {
  if (run.error) return run.errorKind === 'failed' ? 'error' : run.errorKind
  if (run.unfilled.length > 0) return 'fields_left'
  return run.submitted ? 'submitted' : 'clean'
}

function reportRuns(runs: ApplyRun[], jobs: JobView[], mode: ApplyMode) {
  for (const run of runs) {
    usageEvents.record('application_attempted', {
      mode,
      board: jobs.find((job) => job.id === run.jobId)?.source ?? '',
      outcome: outcomeOf(run),
      fields: run.fields.length,
      unfilled: run.unfilled.length,
      ai_answers: run.fields.filter((field) => field.source === 'llm').length,
    })
  }
  const counts = { mode, requested_count: jobs.length, submitted_count: runs.filter((run) => run.submitted).length }
  usageEvents.record('application_run_completed', counts)
  usageEvents.log('Application run completed', counts)
}

/**
 * Tries or sends the applications of these jobs. A job without a résumé is asked about first, and then
 * everything goes on as a dry run.
 */
export async function startBatch(jobs: readonly JobView[], mode: ApplyMode): Promise<void> {
  if (jobs.length === 0) return
  if (store.running) {
    store.notice = messages.jobDetail.batchBusy
    return
  }
  if (jobs.some(needsResume)) {
    offerChoice(jobs)
    return
  }
  const batch = [...jobs]
  Object.assign(store, {
    running: true,
    mode,
    jobs: batch,
    progress: {},
    runs: [],
    error: '',
    problem: null,
    notice: '',
    cancelling: false,
    cancelError: '',
    stopped: false,
  })
  usageEvents.record('application_run_started', { mode, job_count: batch.length })
  try {
    store.runs = await appApi.applyJobs(
      batch.map((job) => job.id),
      mode,
    )
    reportRuns(store.runs, batch, mode)
  } catch (failure) {
    store.error = failureText(failure)
    store.problem = accountProblemOf(failure)
    usageEvents.record('application_run_failed', { mode, problem: problemCategory(failure) })
    noteAccountProblem(failure)
  } finally {
    store.notice = ''
    store.stopped = store.cancelling
    store.running = store.cancelling = false
    scheduleRefresh()
    void refreshAccountCheck()
  }
}

export const dryRun = (jobs: readonly JobView[]): Promise<void> => startBatch(jobs, 'dry_run')
export const submitJobs = (jobs: readonly JobView[]): Promise<void> => startBatch(jobs, 'submit')

export async function cancelBatch(): Promise<void> {
  if (!store.running || store.cancelling) return
  store.cancelling = true
  store.cancelError = ''
  try {
    await appApi.cancelApply()
  } catch (failure) {
    store.cancelling = false
    store.cancelError = messages.dashboard.errors.stopBatch(failureText(failure))
  }
}

/** Forgets a finished batch. */
export function clearBatch(): void {
  if (store.running) return
  Object.assign(store, { jobs: [], progress: {}, runs: [], error: '', cancelError: '', stopped: false })
}

/** Handles "apply:progress". */
export function onApplyProgress(progress: ApplyProgress): void {
  if (progress.jobId) store.progress = { ...store.progress, [progress.jobId]: progress }
}

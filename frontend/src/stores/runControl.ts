import { appApi } from '../api/app'
import { accountProblems, failureText } from '../lib/failures'
import { messages } from '../messages'
import type { PipelineProgress } from '../records'
import { adoptAccountProblem, refreshAccountCheck } from './account'
import { pipelineRunStore, reportBackgroundRun, reportCompletion, reportFailure } from './pipelineRun'
import { scheduleRefresh } from './refresh'

const store = pipelineRunStore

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
    adoptAccountProblem(accountProblems.find((problem) => run.troubles[problem]) ?? null)
  } catch (failure) {
    if (store.cancelling) {
      store.cancelled = true
    } else {
      store.error = failureText(failure)
      reportFailure('manual')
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
  }
  scheduleRefresh()
  void refreshAccountCheck()
}

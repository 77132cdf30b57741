import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { PipelineProgress } from '../records'
import { noteAccountProblem, refreshAccountCheck } from './account'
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

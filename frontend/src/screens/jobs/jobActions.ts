import { shallowReactive } from 'vue'
import { appApi } from '../../api/app'
import { openURL } from '../../api/bridge'
import { usageEvents } from '../../api/usage'
import { oneAtATime } from '../../lib/action'
import { localDay } from '../../lib/day'
import { type AccountProblem, accountProblemOf, problemCategory } from '../../lib/failures'
import type { Loadable } from '../../lib/loadable'
import { messages } from '../../messages'
import type { JobDetail } from '../../records'
import { noteAccountProblem } from '../../stores/account'

export type JobAction = 'score' | 'tailor' | 'queue' | 'requeue' | 'open' | 'site' | 'mark' | 'skip' | 'unskip'

/** What each action says when it failed and when it worked. */
const words: Record<JobAction, () => [failed: string, done?: string]> = {
  score: () => [messages.jobDetail.scoreFailed, messages.jobDetail.scored],
  tailor: () => [messages.jobDetail.tailorFailed, messages.jobDetail.tailored],
  queue: () => [messages.jobDetail.queueFailed, messages.jobDetail.queued],
  requeue: () => [messages.jobDetail.requeueFailed, messages.jobDetail.requeued],
  open: () => [messages.jobDetail.openPostingFailed],
  site: () => [messages.jobDetail.openSiteFailed],
  mark: () => [messages.jobDetail.markFailed, messages.jobDetail.marked],
  skip: () => [messages.jobDetail.skipFailed, messages.jobDetail.skipped],
  unskip: () => [messages.jobDetail.unskipFailed, messages.jobDetail.unskipped],
}

/**
 * What the user can do to the job in the drawer, one thing at a time. The job is read again after each, so
 * that what shows is what the program has. `onDone` hears of what worked, at the first try or a later one.
 */
export function jobActions(id: string, job: Loadable<JobDetail>, onDone: (name: JobAction) => void) {
  const action = oneAtATime<JobAction>()
  const state = shallowReactive({
    error: '',
    problem: null as AccountProblem | null,
    done: '',
    retry: undefined as (() => Promise<boolean>) | undefined,
    requeued: false,
    markedHere: false,
    skippedHere: false,
    queuedHere: false,
  })

  async function run(name: JobAction, task: () => Promise<unknown>): Promise<boolean> {
    if (action.busy) return false
    Object.assign(state, { error: '', problem: null, done: '', retry: undefined })
    const worked = await action.run(name, async () => {
      try {
        await task()
      } finally {
        if (name !== 'open') await job.load()
      }
    })
    const [failed, done = ''] = words[name]()
    if (worked) {
      state.done = done
      onDone(name)
    } else {
      Object.assign(state, {
        error: messages.jobDetail.actionFailed(failed, action.error),
        problem: accountProblemOf(action.failure),
        retry: () => run(name, task),
      })
      noteAccountProblem(action.failure)
    }
    return worked
  }

  const view = () => job.data!.view

  return {
    state,
    get busy() {
      return action.busy
    },
    score: () => run('score', () => appApi.scoreJobNow(id)),
    tailor: () =>
      run('tailor', async () => {
        try {
          const made = await appApi.tailorJob(id)
          usageEvents.record('resume_tailored', {
            untailored: made.untailored,
            keywords: made.resume.keywords.length,
            cover_letter: made.coverLetter !== '',
          })
        } catch (failure) {
          usageEvents.record('resume_tailor_failed', { problem: problemCategory(failure) })
          throw failure
        }
      }),
    queue: () =>
      run('queue', async () => {
        const { source, score } = view()
        await appApi.queueJob(id)
        state.queuedHere = true
        usageEvents.record('job_queued', { board: source, ...(score === null ? {} : { score }) })
      }),
    requeue: () =>
      run('requeue', async () => {
        await appApi.forceRequeue(id)
        state.requeued = true
      }),
    openPosting: () => run('open', () => openURL(view().url || view().applyUrl)),
    openSite: () => run('site', () => appApi.openJobPosting(id)),
    /** `day` is YYYY-MM-DD. */
    markApplied: (day: string) =>
      run('mark', async () => {
        const { source } = view()
        const backdated = day !== localDay()
        await appApi.markApplied(id, backdated ? day : '')
        state.markedHere = true
        usageEvents.record('application_marked_applied', { board: source, backdated })
      }),
    skip: (reason: string) =>
      run('skip', async () => {
        await appApi.skipJob(id, reason.trim())
        state.skippedHere = true
      }),
    undoSkip: () =>
      run('unskip', async () => {
        await appApi.undoSkip(id)
        state.skippedHere = false
      }),
  }
}
export type JobActions = ReturnType<typeof jobActions>

import { applyFailure, isBlocked } from '../../lib/failures'
import { labelOf } from '../../lib/labels'
import { messages } from '../../messages'
import type { ApplyMode, ApplyProgress, ApplyRun } from '../../records'
import { capIn, isLeftToFinish, mayHaveBeenSent, wasStopped } from '../jobs/applyRun'

/** Their messages name the field or the page alone: "Last name", "step 2: Questions". */
const named = ['filling', 'answering', 'uploading', 'reviewing']

/** What a job of the running batch is at. */
export function liveLine(progress: ApplyProgress | undefined, stopping: boolean, mode: ApplyMode = 'submit'): string {
  const texts = messages.queue.live
  if (!progress) return stopping ? texts.wontStart : texts.waiting
  const { stage, message, errorKind: kind } = progress
  if (stage === 'error') {
    if (wasStopped({ errorKind: kind })) return texts.stopped
    if (kind === 'cap') return texts.overCap
    if (kind === 'unconfirmed') return texts.maybeSent
    if (isBlocked(kind)) return texts.blocked
    return applyFailure(kind)
  }
  // A dry run keeps the files to itself.
  const doing = labelOf(messages.queue.stage, stage === 'uploading' && mode === 'dry_run' ? 'attaching' : stage)
  if (named.includes(stage) && message) return `${doing} · ${message}`
  return !message || /^https?:/.test(message) ? doing : message
}

export const isFinished = (progress: ApplyProgress | undefined): boolean =>
  progress?.stage === 'done' || progress?.stage === 'error'

/** It ended well. A dry run that has something to say found something to look at. */
export const isUntroubled = ({ stage, message }: ApplyProgress, mode: ApplyMode): boolean =>
  stage === 'done' && (mode === 'submit' || !message)

/** How the attempts of a batch ended; each counts once. Sending can end with a filled form, where an account came first. */
export function countOutcomes(runs: readonly ApplyRun[]) {
  const counts = { sent: 0, filled: 0, failed: 0, overCap: 0, blocked: 0, maybeSent: 0, leftToFinish: 0, stopped: 0 }
  for (const run of runs) {
    const kind = run.errorKind
    if (wasStopped(run)) counts.stopped++
    else if (kind === 'cap') counts.overCap++
    else if (isBlocked(kind)) counts.blocked++
    else if (mayHaveBeenSent(run)) counts.maybeSent++
    else if (isLeftToFinish(run)) counts.leftToFinish++
    else if (!run.error && run.submitted) counts.sent++
    else if (!run.error && run.mode === 'dry_run') counts.filled++
    else counts.failed++
  }
  return counts
}

/** Today's cap, as a refusal of the program names it. */
export const capOf = (runs: readonly ApplyRun[]): string =>
  capIn(runs.find((run) => run.errorKind === 'cap')?.error ?? '')

/** "Mossbank, Paperplane, Tideline, 40 more": a choice of thousands still fits a line. */
export function nameCompanies(companies: readonly string[], most = 6): string {
  const names = [...new Set(companies)]
  if (names.length <= most + 1) return names.join(', ')
  return [...names.slice(0, most), messages.queue.andMore(names.length - most)].join(', ')
}

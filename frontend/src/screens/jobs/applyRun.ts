import { needsAttention } from '../../lib/dryRun'
import { applyFailure, isBlocked } from '../../lib/failures'
import { messages } from '../../messages'
import type { ApplyErrorKind, ApplyRun, JobView } from '../../records'
import type { TagTone } from '../../ui/Tag.vue'

/** The submit button was clicked and nobody confirmed it. */
export const mayHaveBeenSent = (run: ApplyRun): boolean =>
  run.mode === 'submit' &&
  !run.submitted &&
  !isLeftToFinish(run) &&
  (run.clicked || run.errorKind === 'unconfirmed')

/** The site has it, and wants one more step of the user before it counts. */
export const isLeftToFinish = ({ errorKind }: Pick<ApplyRun, 'errorKind'>): boolean => errorKind === 'left_to_finish'

/** A submit that only wants his answers: the next one goes on from there. */
export const waitsForAnswers = ({ mode, errorKind }: Pick<ApplyRun, 'mode' | 'errorKind'>): boolean =>
  mode === 'submit' && (errorKind === 'unfilled' || errorKind === 'needs_review')

/** "over the daily apply cap (10)": the number, as text. */
export const capIn = (error: string): string => /\((\d+)\)/.exec(error)?.[1] ?? ''

/** Somebody ended it: that is no fault. */
export const wasStopped = ({ errorKind }: Pick<ApplyRun, 'errorKind'>): boolean =>
  errorKind === 'cancelled' || errorKind === 'stopped'

/** It was refused before it began. */
const neverStarted = (run: ApplyRun) => run.id === 0 && run.error !== ''

export function outcomeOf(run: ApplyRun): { tone: TagTone; text: string } {
  const texts = messages.apply.run.outcome
  const kind = run.errorKind
  if (kind === 'cancelled') return { tone: 'plain', text: neverStarted(run) ? texts.notStarted : texts.stopped }
  if (kind === 'stopped') return { tone: 'plain', text: texts.stopped }
  if (kind === 'cap') return { tone: 'warn', text: texts.overCap }
  if (isBlocked(kind)) return { tone: 'warn', text: texts.blocked }
  if (mayHaveBeenSent(run)) return { tone: 'danger', text: texts.maybeSent }
  if (isLeftToFinish(run)) return { tone: 'warn', text: texts.leftToFinish }
  if (neverStarted(run)) return { tone: 'warn', text: texts.notStarted }
  if (kind === 'closed') return { tone: 'plain', text: texts.closed }
  if (run.error) return { tone: 'danger', text: texts.failed }
  if (run.submitted) return { tone: 'ok', text: texts.sent }
  return run.mode === 'submit' ? { tone: 'danger', text: texts.notSent } : { tone: 'accent', text: texts.filledNotSent }
}

const answers: readonly (ApplyErrorKind | '')[] = ['refused', 'left_to_finish', 'session_over']

/** With the site's own words, where it has answered the application, or with the place where its form doesn't go on. */
function whyNot(kind: ApplyErrorKind | '', error: string): string {
  const texts = messages.apply.run
  const more = answers.includes(kind) ? texts.siteSaid : kind === 'needs_you' ? texts.stoppedAt : null
  const words = /^[^:]*:\s*([\s\S]+)/.exec(error.replace(/: application form not found: a step only you can do\b/, ''))?.[1]
  return more && words ? `${applyFailure(kind)} ${more(words)}` : applyFailure(kind)
}

/** The site has answered the application: what it said tells more than that nobody confirmed it. */
export const isAnswered = (job: JobView): boolean => answers.includes(job.failKind)

/** Why a job's last attempt failed, and what he can do about it. */
export const failureOf = (job: JobView): string =>
  job.mayHaveBeenSent && !isAnswered(job) ? applyFailure('unconfirmed') : whyNot(job.failKind, job.failReason)

/** Nobody confirmed it. What the page said in place of that may tell him all the same how it stands. */
function unconfirmed(error: string): string {
  const words = /: (?:the page says|a página diz): ([\s\S]+?)\)?$/.exec(error)?.[1]
  return words ? `${applyFailure('unconfirmed')} ${messages.apply.run.siteSaid(words)}` : applyFailure('unconfirmed')
}

/** The attempt in one line. */
export function summaryOf(run: ApplyRun): string {
  const texts = messages.apply.run.summary
  const kind = run.errorKind
  if (kind === 'cancelled') {
    if (neverStarted(run)) return texts.stoppedBefore
    return run.mode === 'submit' ? texts.stoppedSending : texts.stoppedFilling
  }
  if (run.error && (isBlocked(kind) || !mayHaveBeenSent(run))) return whyNot(kind, run.error)
  if (mayHaveBeenSent(run)) return unconfirmed(run.error)
  const toCheck = run.fields.filter(needsAttention).length
  const missing = run.unfilled.filter((field) => field.required).length
  return [
    texts.filled(run.fields.filter((field) => field.value).length),
    toCheck && texts.toCheck(toCheck),
    missing && texts.requiredNotFilled(missing),
  ]
    .filter(Boolean)
    .join(' · ')
}

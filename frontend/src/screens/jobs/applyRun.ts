import { needsAttention } from '../../lib/dryRun'
import { isBlocked, recognised } from '../../lib/failures'
import { messages } from '../../messages'
import type { ApplyErrorKind, ApplyRun, JobView } from '../../records'
import type { TagTone } from '../../ui/Tag.vue'

/** The submit button was clicked and nobody confirmed it. */
export const mayHaveBeenSent = (run: ApplyRun): boolean =>
  run.mode === 'submit' && !run.submitted && (run.clicked || run.errorKind === 'unconfirmed')

/** "May have been sent — check … (the page closed)": why nobody knows. */
export const doubtIn = (error: string): string => {
  const wrapped = /^may have been sent[^(]*(?:\(([\s\S]*)\))?$/i.exec(error)
  const why = wrapped ? (wrapped[1] ?? '') : error
  // That nobody confirmed it is said already.
  return why.endsWith(recognised.noConfirmation) ? '' : why.replace(/^apply: /, '')
}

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
  if (neverStarted(run)) return { tone: 'warn', text: texts.notStarted }
  if (kind === 'closed') return { tone: 'plain', text: texts.closed }
  if (run.error) return { tone: 'danger', text: texts.failed }
  if (run.submitted) return { tone: 'ok', text: texts.sent }
  return run.mode === 'submit' ? { tone: 'danger', text: texts.notSent } : { tone: 'accent', text: texts.filledNotSent }
}

/** What the user does about the refusals that have a sentence of their own. */
function refusal(kind: ApplyErrorKind | '', error: string): string {
  const texts = messages.apply.run.summary
  switch (kind) {
    case 'cap':
      return texts.overCap(capIn(error))
    case 'needs_review':
      return texts.needsReview(/fields need review, not submitting:\s*([\s\S]+)/i.exec(error)?.[1]?.trim() ?? '')
    case 'no_dry_run':
      return texts.noDryRun
    case 'stopped':
      return texts.stoppedUnsent
    case 'outdated':
      return texts.outdated
    case 'sent_before':
      return texts.sentBefore
    case 'tailor_missing':
      return texts.tailorMissing
    case 'no_autofill':
      return texts.noAutofill
    case 'gupy_signin':
      return texts.gupySignIn
    case 'solides_signin':
      return texts.solidesSignIn
    case 'needs_you':
      return texts.needsYou
    case 'captcha_in_form':
      return texts.captchaInForm
    case 'needs_account':
      return texts.needsAccount
    case 'login_wall':
      return texts.loginWall
    case 'captcha':
      return texts.captcha
    case 'closed':
      return texts.closed
    case 'no_form':
      return texts.noForm
    case 'site_changed':
      return texts.siteChanged
    case 'no_page':
      return texts.noPage
    case 'unfilled':
      return texts.unfilled
    default:
      return ''
  }
}

/** Why a job's last attempt failed, and what he can do about it. */
export function failureOf({ failKind, failReason, mayHaveBeenSent: perhaps }: JobView): string {
  if (perhaps) return messages.apply.run.summary.unconfirmed
  const refused = refusal(failKind, failReason)
  return refused || `${failReason.replace(/[\s.]+$/, '')}. ${messages.dashboard.lately.tryAgain}`
}

/** The attempt in one line. */
export function summaryOf(run: ApplyRun): string {
  const texts = messages.apply.run.summary
  const kind = run.errorKind
  if (kind === 'cancelled') {
    if (neverStarted(run)) return texts.stoppedBefore
    return run.mode === 'submit' ? texts.stoppedSending : texts.stoppedFilling
  }
  const refused = refusal(kind, run.error)
  if (refused) return refused
  if (mayHaveBeenSent(run)) return texts.unconfirmed
  if (run.error) return run.error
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

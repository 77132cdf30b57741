import { fieldErrorKinds } from '../../contract.json'
import { messages } from '../messages'
import type { ApplyRun, FieldErrorKind, FieldResult, JobView } from '../records'
import { timeAgo } from './times'

/** Why a field was left blank, or what the user should know of it, and what he can do. */
export function fieldProblem({ err, errKind, errAbout }: FieldResult): string {
  const sentences: Record<FieldErrorKind, (about: string) => string> = messages.answers.fields.problem
  return err && sentences[errKind || 'failed'](errAbout)
}

/** Whether an application was tested well enough to be sent. */
export type DryRunState = 'ok' | 'issues' | 'confirm' | 'account' | 'required' | 'outdated' | 'stopped' | 'send_failed'

/** It can't be sent before another dry run. */
export const needsDryRun = (state: DryRunState | null): boolean => state === 'required' || state === 'outdated'

export const isCleanRun = (run: ApplyRun): boolean => !run.error && !run.unfilled.some((field) => field.required)

/** An optional field that was left blank for want of a fitting answer. */
export const isQuietBlank = ({ required, value, err, errKind }: FieldResult): boolean =>
  !required && !value && (!err || fieldErrorKinds[errKind || 'failed'].mayStayBlank)

export const needsAttention = (field: FieldResult): boolean => field.needsReview && !isQuietBlank(field)

/** `runs`: the attempts of the current batch, which the job's own figures may not know yet. */
export function dryRunState(job: JobView, runs: readonly ApplyRun[] = []): DryRunState {
  const last = runs.findLast((run) => run.jobId === job.id && run.id !== 0 && run.errorKind !== 'cancelled')
  const isKnown = !!job.lastDryRunAt && !!last && Date.parse(job.lastDryRunAt) >= Date.parse(last.finishedAt)
  if (last?.mode === 'dry_run' && isCleanRun(last) && !isKnown) {
    return last.fields.some((field) => field.required && needsAttention(field)) ? 'confirm' : 'ok'
  }
  if (job.documents === 'outdated') return 'outdated'
  if (job.requiresDryRun) return 'required'
  if (job.toConfirm.length) return 'confirm'
  if (job.lastApplyOk) return 'ok'
  if (job.lastApplyMode === 'submit') return job.lastApplyKind === 'stopped' ? 'stopped' : 'send_failed'
  if (job.lastApplyMode !== 'dry_run') return 'ok'
  // Only an account may be missing where no good dry run is asked for and there was none.
  return job.lastDryRunAt ? 'issues' : 'account'
}

export function dryRunDetail(job: JobView, state: DryRunState): string {
  const texts = messages.jobs.dryRunDetail
  if (state === 'outdated') return texts.outdated
  if (state === 'required') {
    if (!job.lastApplyMode) return texts.never
    return job.lastApplyMode === 'dry_run' && !job.lastApplyOk ? texts.lastIssues : texts.stale
  }
  if (state === 'confirm') return texts.confirm(job.toConfirm)
  if (state === 'account') return texts.account
  if (state === 'issues') return job.lastDryRunAt ? texts.earlierCounts : texts.lastIssues
  return job.lastDryRunAt ? texts.at(timeAgo(job.lastDryRunAt)) : ''
}

import { messages } from '../messages'
import type { ApplyRun, FieldResult, JobView } from '../records'
import { recognised } from './failures'
import { timeAgo } from './times'

/** The program's texts for a field that it left blank, with what each is shown as. Others are shown as they are. */
const problems: [RegExp, (found: string) => string][] = [
  [/^(?:answer )?(".*") is not a date$/s, (text) => messages.answers.fields.problem.notDate(text)],
  [/^(".*") is not a number$/s, (text) => messages.answers.fields.problem.notNumber(text)],
  [/^(?:answer )?(".*") matches no option$/s, (text) => messages.answers.fields.problem.noOption(text)],
  [/^value did not stick \(page shows (".*")\)$/s, (text) => messages.answers.fields.problem.notKept(text)],
  [/^(?:selection )?(".*") did not (?:stick|toggle)$/s, (text) => messages.answers.fields.problem.notTaken(text)],
  [/^(".*") is too long for this field$/s, (text) => messages.answers.fields.problem.tooLong(text)],
  [/^(".*") has no place in this form$/s, (text) => messages.answers.fields.problem.noPlace(text)],
  [/^field disappeared from the page()$/, () => messages.answers.fields.problem.gone],
  [/^answerer: (.*)$/s, (text) => messages.answers.fields.problem.noAnswer(text)],
]
/** Why a field was left blank, in the language of the interface. */
export function fieldProblem(err: string): string {
  for (const [pattern, say] of problems) {
    const found = pattern.exec(err)
    if (found) return say(found[1]!)
  }
  return err
}

/** Whether an application was tested well enough to be sent. */
export type DryRunState = 'ok' | 'issues' | 'confirm' | 'account' | 'required' | 'outdated' | 'stopped' | 'send_failed'

/** It can't be sent before another dry run. */
export const needsDryRun = (state: DryRunState | null): boolean => state === 'required' || state === 'outdated'

export const isCleanRun = (run: ApplyRun): boolean => !run.error && !run.unfilled.some((field) => field.required)

/** An optional field that was left blank for want of a fitting answer. */
export const isQuietBlank = ({ required, value, err }: FieldResult): boolean =>
  !required &&
  !value &&
  (!err ||
    err.startsWith(recognised.answererError) ||
    err.endsWith(recognised.noOption) ||
    err.endsWith(recognised.noDate) ||
    err.endsWith(recognised.noNumber))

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

import { labelOf } from '../../lib/labels'
import { formatNumber, messages } from '../../messages'
import type { PipelineProgress, PipelineRun } from '../../records'

/** A résumé takes long: the one being written counts already. */
const reached = ({ stage, done, total }: PipelineProgress) => (stage === 'tailor' ? Math.min(done + 1, total) : done)

/** What a search is doing, "Processing jobs 3/10", and what it has found: "4/19 boards · 212 listed". */
export function progressText(progress: PipelineProgress | null): { doing: string; found: string } {
  const texts = messages.dashboard.progress
  if (!progress) return { doing: texts.starting, found: '' }
  const { stage, done, total, boardsDone, boardsTotal, found, passed, scored } = progress
  const readsBoards = boardsTotal > 0 && boardsDone < boardsTotal
  let doing = readsBoards ? texts.stages.discover : labelOf(texts.stages, stage, texts.working)
  if (!readsBoards && ['score', 'details', 'tailor'].includes(stage) && total > 0 && done < total) {
    doing += ` ${formatNumber(reached(progress))}/${formatNumber(total)}`
  }
  const figures = [
    boardsTotal > 0 && texts.boards(formatNumber(boardsDone), formatNumber(boardsTotal)),
    texts.found(formatNumber(found)),
    texts.passed(passed),
    texts.scored(formatNumber(scored)),
  ]
  return { doing, found: figures.filter(Boolean).join(' · ') }
}

/** How far the present part of a search is, from 0 to 1; null while nobody knows. */
export function progressShare(progress: PipelineProgress | null): number | null {
  if (!progress) return null
  const { total, boardsDone, boardsTotal } = progress
  if (boardsTotal > 0 && boardsDone < boardsTotal) return boardsDone / boardsTotal
  return total > 0 ? Math.min(1, reached(progress) / total) : null
}

/** Why a search that ended well found nothing, or little, that it could tell of. */
export function troubleOf({
  boards,
  boardsSkipped,
  errors,
  troubles,
  fetched,
}: PipelineRun): 'offline' | 'couldntRead' | 'couldntReadMost' | 'sitesBusy' | 'nowhereToLook' | 'noWebSearch' | '' {
  if (troubles.unreachable) return 'offline'
  if (boards + boardsSkipped + fetched + errors.length === 0) return 'nowhereToLook'
  const { board_unread: unread, site_busy: busy } = troubles
  // Trying again later won't change that.
  const noWebSearch = troubles.no_web_search ? 'noWebSearch' : ''
  if (boards === 0 || (!unread && !busy)) return noWebSearch
  // The others were read a moment ago.
  if (fetched === 0 && boardsSkipped === 0) return 'couldntRead'
  if (unread * 2 > boards + boardsSkipped) return 'couldntReadMost'
  return busy ? 'sitesBusy' : noWebSearch
}

/** No board could be read: that says nothing about new jobs. */
export const readNothing = (run: PipelineRun): boolean =>
  run.fetched + run.boardsSkipped === 0 && ['offline', 'couldntRead'].includes(troubleOf(run))

/** The new jobs that fit: boards list thousands of others. */
export const newMatches = ({ newJobs, filtered, aiFiltered }: PipelineRun): number =>
  Math.max(0, newJobs - filtered - aiFiltered)

/** Empty where only the trouble is worth telling. */
export function resultText(run: PipelineRun): string {
  const texts = messages.dashboard
  const matches = newMatches(run)
  if (matches) return texts.found(matches, formatNumber(run.queued))
  // A search also goes on with what earlier ones had found.
  const none = run.newJobs ? texts.noneFits(run.newJobs) : readNothing(run) ? '' : texts.noNewJobs
  return `${none} ${run.queued ? texts.earlierQueued(run.queued) : ''}`.trim()
}

export type NextStep = keyof typeof messages.dashboard.help.next

/** What to do after a search, by what it found. */
export function nextStepAfter(run: PipelineRun): NextStep {
  const { queued, newJobs, filtered, aiFiltered, fetched, boardsSkipped } = run
  if (queued > 0) return 'queued'
  if (newJobs > 0) return filtered + aiFiltered >= newJobs ? 'allAside' : 'noneQueued'
  return fetched + boardsSkipped > 0 ? 'nothingNew' : 'nothingListed'
}

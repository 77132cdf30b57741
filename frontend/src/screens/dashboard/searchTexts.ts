import { isOffline } from '../../lib/failures'
import { labelOf } from '../../lib/labels'
import { formatNumber, messages } from '../../messages'
import type { PipelineProgress, PipelineRun } from '../../records'

/** One line on how far a search is: "Processing jobs 3/10 · 4/19 boards · 212 listed". */
export function progressText(progress: PipelineProgress | null): string {
  const texts = messages.dashboard.progress
  if (!progress) return texts.starting
  const { stage, done, total, boardsDone, boardsTotal, found, passed, scored } = progress
  const readsBoards = boardsTotal > 0 && boardsDone < boardsTotal
  let doing = readsBoards ? texts.stages.discover : labelOf(texts.stages, stage, texts.working)
  if (!readsBoards && ['score', 'details', 'tailor'].includes(stage) && total > 0 && done < total) {
    // A résumé takes long: the one being written counts already.
    doing += ` ${formatNumber(stage === 'tailor' ? done + 1 : done)}/${formatNumber(total)}`
  }
  return [
    doing,
    boardsTotal > 0 && texts.boards(formatNumber(boardsDone), formatNumber(boardsTotal)),
    texts.found(formatNumber(found)),
    texts.passed(formatNumber(passed)),
    texts.scored(formatNumber(scored)),
  ]
    .filter(Boolean)
    .join(' · ')
}

/** How far the present part of a search is, from 0 to 1; null while nobody knows. */
export function progressShare(progress: PipelineProgress | null): number | null {
  if (!progress) return null
  const { done, total, boardsDone, boardsTotal } = progress
  if (boardsTotal > 0 && boardsDone < boardsTotal) return boardsDone / boardsTotal
  return total > 0 ? Math.min(1, done / total) : null
}

/** Why a search that ended well found nothing, or little, that it could tell of. */
export function troubleOf({ boards, errors, fetched }: PipelineRun): 'offline' | 'couldntRead' | 'couldntReadMost' | '' {
  if (errors.some(isOffline)) return 'offline'
  if (boards === 0 || errors.length === 0) return ''
  if (fetched === 0) return 'couldntRead'
  return errors.length * 2 > boards ? 'couldntReadMost' : ''
}

export function resultText(run: PipelineRun): string {
  const texts = messages.dashboard
  return run.newJobs > 0 ? texts.found(run.newJobs, formatNumber(run.queued)) : texts.noNewJobs
}

export type NextStep = keyof typeof messages.dashboard.help.next

/** What to do after a search, by what it found. */
export function nextStepAfter({ queued, newJobs, filtered, aiFiltered, fetched }: PipelineRun): NextStep {
  if (queued > 0) return 'queued'
  if (newJobs > 0) return filtered + aiFiltered >= newJobs ? 'allAside' : 'noneQueued'
  return fetched > 0 ? 'nothingNew' : 'nothingListed'
}

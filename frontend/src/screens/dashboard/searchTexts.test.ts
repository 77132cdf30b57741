import { expect, it } from 'vitest'
import { readPipelineProgress, readPipelineRun } from '../../records'
import { nextStepAfter, progressShare, progressText, resultText, troubleOf } from './searchTexts'

const progress = (more: object) =>
  readPipelineProgress({ boardsDone: 19, boardsTotal: 19, found: 1284, passed: 14, scored: 5, ...more })

it.each([
  ['reads boards, whatever its stage', { stage: 'score', boardsDone: 4, done: 1, total: 9 }, 'Checking boards', 4 / 19],
  ['scores jobs', { stage: 'score', done: 3, total: 10 }, 'Processing jobs 3/10', 0.3],
  ['writes the fourth résumé', { stage: 'tailor', done: 3, total: 10 }, 'Tailoring resumes 4/10', 0.4],
  ['has written the last résumé', { stage: 'tailor', done: 10, total: 10 }, 'Tailoring resumes', 1],
  ['does what this page has no word for', { stage: 'polish' }, 'Working', null],
])('says how far a search is that %s', (_, more, doing, share) => {
  const text = progressText(progress(more))
  expect(text.doing).toBe(doing)
  expect(text.found).toMatch(/^\d+\/19 boards · 1,284 listed · 14 new past your filters · 5 scored$/)
  expect(progressShare(progress(more))).toBe(share)
})

it.each([
  [{ fetched: 90, newJobs: 9, filtered: 4, queued: 2 }, 'queued', ''],
  [{ fetched: 90, newJobs: 9, filtered: 5, aiFiltered: 4 }, 'allAside', ''],
  [{ fetched: 90, newJobs: 9, filtered: 5 }, 'noneQueued', ''],
  [{ fetched: 90, boards: 3, errors: ['gone'], troubles: { board_unread: 1 } }, 'nothingNew', ''],
  [{}, 'nothingListed', 'nowhereToLook'],
  [{ boards: 3, errors: ['500'], troubles: { board_unread: 1 } }, 'nothingListed', 'couldntRead'],
  [{ boards: 1, boardsSkipped: 20, errors: ['500'], troubles: { board_unread: 1 } }, 'nothingNew', ''],
  [{ boards: 3, fetched: 4, newJobs: 9, troubles: { board_unread: 2 } }, 'noneQueued', 'couldntReadMost'],
  [{ boards: 30, fetched: 4, troubles: { site_busy: 1 } }, 'nothingNew', 'sitesBusy'],
  [{ boards: 3, fetched: 4, newJobs: 9, errors: ['a job could not be scored'] }, 'noneQueued', ''],
  [{ boards: 3, fetched: 4, troubles: { no_web_search: 2 } }, 'nothingNew', 'noWebSearch'],
  [{ boards: 3, fetched: 4, troubles: { unreachable: 1 } }, 'nothingNew', 'offline'],
])('knows the next step after %o', (found, next, trouble) => {
  const run = readPipelineRun(found)
  expect([nextStepAfter(run), troubleOf(run)]).toEqual([next, trouble])
  const fits = run.newJobs - run.filtered - run.aiFiltered
  const fitting = fits ? `Found ${fits} new matches, ${run.queued} queued` : "No new matches: 9 new jobs don't fit"
  expect(resultText(run)).toMatch(run.newJobs ? fitting : trouble === 'couldntRead' ? /^$/ : 'No new jobs')
})

it("doesn't take a lost connection for a search without new jobs", () => {
  const run = readPipelineRun({ boards: 1, troubles: { board_unread: 1, unreachable: 1 } })
  expect(resultText(run)).toBe('')
})

it('tells of earlier jobs that a search brought into the queue', () => {
  expect(resultText(readPipelineRun({ fetched: 90, queued: 10 }))).toBe(
    'No new jobs since the last run. 10 found earlier are now queued for review.',
  )
})

import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { later, settle, testProgram } from '../api/testProgram'
import { usageEvents } from '../api/usage'
import { copyOf } from '../lib/copy'
import { type Board, readApplyProgress, readJobView, readPipelineProgress, readSettings } from '../records'
import { accountStore, applyAccount } from './account'
import { applyBatchStore, cancelBatch, clearBatch, dryRun, onApplyProgress, submitJobs } from './applyBatch'
import { reloadDashboard } from './dashboard'
import { expiryCheck, restoreExpired, startExpiryCheck } from './expiryCheck'
import { jobFilterStore, openJobsAt } from './jobFilter'
import { pipelineRunStore } from './pipelineRun'
import { cancelRun, onPipelineProgress, startRun } from './runControl'
import { scheduleRefresh } from './refresh'
import { goTo, openSettings, routerStore } from './router'
import { discardSettingsDraft, isSettingsDirty, saveSettingsDraft, settingsLoader, settingsStore } from './settings'
import { jobWithoutResume, tailorFirstStore } from './tailorFirst'
import { chooseResume } from './resumeChoice'

const record = vi.spyOn(usageEvents, 'record')
const events = (name: string) =>
  record.mock.calls.filter(([event]) => event === name).map(([, properties]) => properties)

beforeEach(() => record.mockClear())
afterEach(() => scheduleRefresh.cancel())

describe('a search through the boards', () => {
  it('that the user stops is no failure', async () => {
    const answer = later<object>()
    testProgram({ RunPipeline: () => answer.promise, CancelPipeline: null })
    const run = startRun()
    void startRun()
    await cancelRun()
    expect(pipelineRunStore).toMatchObject({ running: true, cancelling: true })
    answer.fail('context canceled')
    await run
    expect(pipelineRunStore).toMatchObject({ running: false, cancelling: false, cancelled: true, error: '' })
  })

  it('tells why it can’t be stopped and goes on', async () => {
    const answer = later<object>()
    testProgram({ RunPipeline: () => answer.promise, CancelPipeline: () => Promise.reject('busy') })
    const run = startRun()
    await cancelRun()
    expect(pipelineRunStore).toMatchObject({
      running: true,
      cancelling: false,
      cancelError: "Couldn't cancel the run: busy",
    })
    answer.give({ id: 1, newJobs: 3 })
    await run
    expect(pipelineRunStore.result).toMatchObject({ newJobs: 3 })
  })

  it('of the schedule is followed, and reported once', async () => {
    const program = testProgram({ GetDashboard: { running: false, lastRun: { id: 7, newJobs: 2 } } })
    onPipelineProgress(readPipelineProgress({ runId: 7, stage: 'score' }))
    expect(pipelineRunStore).toMatchObject({ running: true, background: true, result: null })
    onPipelineProgress(readPipelineProgress({ runId: 7, stage: 'done' }))
    onPipelineProgress(readPipelineProgress({ runId: 7, stage: 'done' }))
    await settle()
    await reloadDashboard()
    expect(pipelineRunStore).toMatchObject({ running: false, background: false })
    expect(events('pipeline_run_completed')).toMatchObject([{ trigger: 'schedule', jobs_new: 2 }])
    expect(program.count('GetDashboard')).toBe(2)
  })

  it('of the schedule that fails without a word still says so', () => {
    testProgram({ GetDashboard: {} })
    onPipelineProgress(readPipelineProgress({ runId: 8, stage: 'discover' }))
    onPipelineProgress(readPipelineProgress({ runId: 8, stage: 'error', message: '' }))
    expect(pipelineRunStore).toMatchObject({ running: false, error: 'The background run failed.' })
  })

  it('is taken over from the dashboard after the page was loaded again', async () => {
    testProgram({ GetDashboard: { running: true } })
    await reloadDashboard()
    expect(pipelineRunStore).toMatchObject({ running: true, background: true })
    testProgram({ GetDashboard: { running: false }, CancelPipeline: null })
    await cancelRun()
    await reloadDashboard()
    // Nothing of the request to stop is left for the next one.
    expect(pipelineRunStore).toMatchObject({ running: false, cancelling: false })
  })
})

describe('a batch of applications', () => {
  const jobs = ['a', 'b', 'c'].map((id) => readJobView({ id, source: 'lever', hasTailored: true }))

  it('asks for a résumé first and then tries all of them', async () => {
    const program = testProgram({ PrepareResume: {}, GetJob: { view: { ...jobs[1] } }, ApplyJobs: [] })
    await submitJobs([jobs[0]!, { ...jobs[1]!, hasTailored: false }, jobs[2]!])
    expect(jobWithoutResume()?.id).toBe('b')
    expect(program.count('ApplyJobs')).toBe(0)
    await chooseResume('default')
    await settle()
    expect(program.last('PrepareResume')).toEqual(['b', 'default'])
    expect(program.last('ApplyJobs')).toEqual([['a', 'b', 'c'], 'dry_run'])
    expect(tailorFirstStore).toMatchObject({ jobs: [], busy: '', error: '' })
  })

  it('keeps its results, and each job’s progress, while another is asked for', async () => {
    const answer = later<object[]>()
    const program = testProgram({ ApplyJobs: () => answer.promise, CancelApply: null })
    const batch = dryRun(jobs)
    onApplyProgress(readApplyProgress({ jobId: 'a', stage: 'filling' }))
    onApplyProgress(readApplyProgress({ stage: 'filling' }))
    await submitJobs([jobs[0]!])
    expect(applyBatchStore.notice).toBe('Another batch is running. Run this one again when it finishes.')
    expect(applyBatchStore.progress).toEqual({ a: { jobId: 'a', stage: 'filling', message: '', errorKind: '' } })
    await cancelBatch()
    clearBatch()
    answer.give([
      { jobId: 'a', id: 1, fields: [{ source: 'llm' }] },
      { jobId: 'b', id: 0, error: 'cancelled', errorKind: 'cancelled' },
    ])
    await batch
    expect(applyBatchStore).toMatchObject({ running: false, stopped: true, notice: '', mode: 'dry_run' })
    expect(applyBatchStore.runs).toHaveLength(2)
    expect(program.count('ApplyJobs')).toBe(1)
    expect(events('application_attempted')).toMatchObject([
      { outcome: 'clean', ai_answers: 1, board: 'lever' },
      { outcome: 'cancelled' },
    ])
  })

  it('that the service refuses shows what is wrong with the account', async () => {
    applyAccount({ ...accountStore.account!, signedIn: true })
    testProgram({ ApplyJobs: () => Promise.reject({ message: 'backend error (403): no', kind: 'suspended' }) })
    await dryRun(jobs)
    expect(applyBatchStore.error).toContain('403')
    expect(accountStore.problem).toBe('suspended')
  })
})

it('looks for expired postings and puts them back', async () => {
  const answer = later<object>()
  const program = testProgram({ CheckQueueExpiry: () => answer.promise, RestoreExpired: ['a'] })
  const check = startExpiryCheck()
  program.emit('queue:expiry', { checked: 3, total: 9 })
  expect(expiryCheck.progress).toMatchObject({ checked: 3, total: 9 })
  answer.give({ checked: 9, expired: 1, expiredIds: ['a'] })
  await check
  await restoreExpired()
  expect(program.last('RestoreExpired')).toEqual([['a']])
  expect(expiryCheck).toMatchObject({ running: false, restored: 1, result: { expired: 1, expiredIds: [] } })
})

describe('the settings draft', () => {
  const board = (slug: string, more: Partial<Board> = {}): Board => ({
    source: 'lever',
    slug,
    company: slug,
    enabled: true,
    ...more,
  })
  const auto = { auto: true } as const
  const load = async (boards: Board[], more: object = {}) => {
    testProgram({ GetSettings: { boards, ...more }, SaveSettings: null, GetDashboard: {} })
    await settingsLoader.load()
  }
  const slugs = () => settingsStore.draft!.boards.map((entry) => entry.slug)

  beforeEach(async () => {
    await load([board('mine'), board('old', auto), board('gone', auto), board('kept', auto)])
    discardSettingsDraft()
  })

  it('takes what the program has now while nothing was edited', async () => {
    await load([board('mine'), board('new', auto)], { runEveryHours: 12 })
    expect(slugs()).toEqual(['mine', 'new'])
    expect([settingsStore.draft!.runEveryHours, isSettingsDirty()]).toEqual([12, false])
  })

  it('keeps edits, and doesn’t bring back searches of an old place', async () => {
    const draft = settingsStore.draft!
    draft.minScoreToTailor = 0
    draft.boards = draft.boards.filter((entry) => entry.slug !== 'gone')
    Object.assign(
      draft.boards.find((entry) => entry.slug === 'kept')!,
      { enabled: false, auto: undefined },
    )
    draft.boards.push(board('added'))

    await load([board('mine'), board('gone', auto), board('kept', auto), board('new', auto)], { runEveryHours: 12 })
    expect(slugs()).toEqual(['mine', 'kept', 'new', 'added'])
    expect(settingsStore.draft).toMatchObject({ minScoreToTailor: 0, runEveryHours: 12 })
    expect(settingsStore.draft!.boards[1]).toEqual(board('kept', { enabled: false }))
    expect(isSettingsDirty()).toBe(true)
  })

  it('is clean again when a board is given back', () => {
    const kept = settingsStore.draft!.boards.find((entry) => entry.slug === 'kept')!
    delete kept.auto
    expect(isSettingsDirty()).toBe(true)
    kept.enabled = false
    Object.assign(kept, { auto: true, enabled: true })
    expect(isSettingsDirty()).toBe(false)
  })

  it('keeps what is typed while it is being saved', async () => {
    const answer = later<null>()
    const program = testProgram({ SaveSettings: () => answer.promise, GetDashboard: {} })
    settingsStore.draft!.maxScorePerRun = 50
    const saving = saveSettingsDraft()
    settingsStore.draft!.maxScorePerRun = 500
    answer.give(null)
    await saving
    expect(program.last('SaveSettings')).toMatchObject([{ maxScorePerRun: 50 }])
    expect([settingsStore.draft!.maxScorePerRun, isSettingsDirty()]).toEqual([500, true])
    settingsStore.draft!.maxScorePerRun = 50
    expect(isSettingsDirty()).toBe(false)
    expect(settingsLoader.data).toEqual(readSettings(copyOf(settingsStore.draft)))
  })
})

describe('finding one’s way', () => {
  it('opens the jobs at a status, without the filters of before', () => {
    Object.assign(jobFilterStore, { search: 'go', minScore: 80, kind: 'role', page: 4 })
    openJobsAt('skipped')
    expect(jobFilterStore).toMatchObject({
      view: 'set_aside',
      statuses: ['skipped'],
      kind: '',
      minScore: 0,
      search: '',
      page: 0,
    })
    openJobsAt('applied')
    expect(jobFilterStore).toMatchObject({ view: 'applied', statuses: [] })
    openJobsAt()
    expect(jobFilterStore).toMatchObject({ view: 'matches', statuses: [] })
    expect(routerStore.screen).toBe('jobs')
  })

  it('reports each screen once, with its tab', () => {
    goTo('dashboard')
    record.mockClear()
    goTo('dashboard')
    openSettings('account', 'name')
    openSettings('account')
    openSettings('app')
    expect(events('screen_viewed')).toEqual([
      { screen: 'settings', tab: 'account' },
      { screen: 'settings', tab: 'app' },
    ])
    expect(events('settings_opened')[0]).toEqual({ tab: 'account', from: 'name' })
  })
})

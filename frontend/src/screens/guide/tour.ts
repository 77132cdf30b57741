import { nextTick, shallowReactive } from 'vue'
import { appApi } from '../../api/app'
import { usageEvents } from '../../api/usage'
import { messages } from '../../messages'
import type { JobView, JobViewName } from '../../records'
import { applyBatchStore } from '../../stores/applyBatch'
import { autosaveState } from '../../stores/autosave'
import {
  answerWelcome,
  type ChapterName,
  type GuideAction,
  guideStore as guide,
  isTouring,
  keepProgress,
} from '../../stores/guide'
import { profileStore } from '../../stores/profile'
import { pipelineRunStore } from '../../stores/pipelineRun'
import { closeJob, goTo, openJob, openProfile, openSettings, routerStore } from '../../stores/router'
import { isSettingsDirty } from '../../stores/settings'
import { openFrames, returnFocus } from '../../ui/modalStack'
import { chapters, nextChapter, offeredChapters, type Step } from './chapters'

// Leads through a chapter: goes to where each step happens and waits for what the user does there.

/** What is being shown. */
export const tour = shallowReactive({ chapter: 'basics' as ChapterName, step: 0 })

export const stepsOf = (chapter: ChapterName): readonly Step[] => chapters[chapter].steps
export const currentStep = (): Step => stepsOf(tour.chapter)[tour.step]!

/** Raised by every start and end: a step that was being prepared meanwhile gives up. */
let generation = 0
/** What had the focus before the tour. */
let before: Element | null = null

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const marked = (name: string) => document.querySelector<HTMLElement>(`[data-tour="${name}"]`)

/** The element that the step points at, once it is there. */
export const targetOf = ({ target, fallback }: Step): HTMLElement | null =>
  marked(target) ?? (fallback ? marked(fallback) : null)

/** A dialog that the tour didn't open: it has to be left to the user. */
export const isInterrupted = (): boolean => openFrames().some((frame) => !frame.querySelector('[data-tour-dialog]'))

const isBusy = () =>
  profileStore.busy ||
  autosaveState.saving ||
  autosaveState.error !== '' ||
  applyBatchStore.running ||
  isSettingsDirty() ||
  isInterrupted() ||
  !!document.querySelector('[data-tour-unsaved="true"]')

async function bestJob(view: JobViewName): Promise<JobView | undefined> {
  const page = await appApi.listJobs({
    view,
    statuses: [],
    kind: '',
    minScore: 0,
    search: '',
    sort: 'score',
    limit: 1,
    offset: 0,
  })
  return page.items[0]
}

// ——— Steps in which the user does something

function tailorAction(): GuideAction {
  const { tailored, tailoring } = marked('job-actions')?.dataset ?? {}
  return { kind: 'tailor', ready: tailored === 'true', busy: tailoring === 'true', error: '' }
}

const searchAction = async (): Promise<GuideAction> => ({
  kind: 'search',
  ready: !!(await bestJob('all')),
  busy: pipelineRunStore.running,
  error: '',
})

/** Whether the step may be left forwards. A search goes on by itself. */
export function mayGoOn(): boolean {
  const { action } = guide
  if (!action) return true
  return action.kind === 'search' ? action.ready || action.busy : action.ready && !action.busy
}

/** Whether the user may press the button that the step points at. It isn't done twice. */
export const mayAct = (): boolean => !!guide.action && !guide.action.ready && !guide.action.busy

/** Sees to it that the résumé's step knows how far the résumé is. */
export function followTailoring(): void {
  const { action } = guide
  if (action?.kind !== 'tailor' || guide.preparing || !marked('job-actions')) return
  const now = tailorAction()
  if (now.ready === action.ready && now.busy === action.busy) return
  const stopped = action.busy && !now.busy && !now.ready
  guide.action = { ...now, error: stopped ? messages.guide.tailorStopped : '' }
}

/** A search began or ended. */
export async function followSearch(): Promise<void> {
  const { running } = pipelineRunStore
  if (running) {
    if (guide.action?.kind !== 'search') return
    guide.action = { ...guide.action, busy: true, error: '' }
    guide.discovery = 'running'
    return
  }
  if (guide.discovery !== 'running' && !guide.action?.busy) return
  const { key } = guide
  const failed = !!pipelineRunStore.error || pipelineRunStore.cancelled
  const found = await bestJob('all').then(
    (job) => !!job,
    () => null,
  )
  if (guide.key !== key || pipelineRunStore.running) return
  if (guide.discovery === 'running') guide.discovery = failed ? 'failed' : found ? 'ready' : 'empty'
  if (guide.action?.kind !== 'search') return
  const { searchStopped, searchEmpty, unavailable } = messages.guide
  const error = found ? '' : found === null ? unavailable : failed ? searchStopped : searchEmpty
  guide.discovery = null // the step says it
  guide.action = { kind: 'search', ready: !!found, busy: false, error }
}

// ——— Going to a step

/** Opens the tab with these marks; one that takes the focus shows itself. */
async function openTab(selector: string, mine: number): Promise<void> {
  const tab = await appears(() => document.querySelector<HTMLElement>(selector), mine)
  tab?.focus()
}

/** Waits until the element is there; not for ever. */
async function appears(find: () => HTMLElement | null, mine: number): Promise<HTMLElement | null> {
  for (const end = Date.now() + 8_000; mine === generation; await pause(40)) {
    const element = find()
    if (element || Date.now() > end) return element
  }
  return null
}

async function showJob(): Promise<boolean> {
  if (routerStore.jobId) return true
  const job = (await bestJob('matches')) ?? (await bestJob('all'))
  if (job) openJob(job.id)
  else guide.message = pipelineRunStore.running ? messages.guide.jobsPending : messages.guide.noJob
  return !!job
}

/** Goes to where the step happens. Answers whether there is something to point at. */
async function prepare(step: Step, mine: number): Promise<boolean> {
  guide.action = null
  if ('job' in step) {
    if (!(await showJob())) return false
    await openTab(`[data-tour="job-tabs"] [data-tour-tab="${step.job}"]`, mine)
  } else {
    closeJob()
    if ('profile' in step) openProfile(step.profile)
    else if (step.screen === 'settings') openSettings('search')
    else goTo(step.screen)
    await nextTick()
    if ('linkedInTab' in step) await openTab(`[data-tour-linkedin-tab="${step.linkedInTab}"]`, mine)
  }
  if (!(await appears(() => targetOf(step), mine))) return false
  const action = step.action === 'search' ? await searchAction() : step.action === 'tailor' ? tailorAction() : null
  if (mine !== generation) return false
  guide.action = action
  if (action?.kind === 'search' && action.busy) guide.discovery = 'running'
  return true
}

/** Goes to the step and remembers it as the user's place. Where that fails he is told why, and the tour ends. */
async function show(chapter: ChapterName, step: number): Promise<boolean> {
  const mine = ++generation
  guide.preparing = true
  guide.message = ''
  keepProgress({ resume: { chapter, step } })
  const ready = await prepare(stepsOf(chapter)[step]!, mine).catch(() => false)
  if (mine !== generation) return false
  if (ready && !isInterrupted()) {
    guide.preparing = false
    Object.assign(tour, { chapter, step })
    return true
  }
  end()
  if (!ready) guide.message ||= messages.guide.unavailable
  return false
}

async function begin(chapter: ChapterName, step: number): Promise<void> {
  if (!(await show(chapter, step))) return
  guide.active = true
  usageEvents.record('guide_chapter_started', { chapter, step })
}

const reportExit = () => usageEvents.record('guide_chapter_exited', { chapter: tour.chapter, step: tour.step })

/** What had the focus gets it back. */
function end(): void {
  generation++
  if (guide.active) reportExit()
  Object.assign(guide, { active: false, preparing: false, action: null })
  setTimeout(() => returnFocus(before))
}

// ——— What the user can do

export async function startChapter(chapter: ChapterName = nextChapter(), fromStart = false): Promise<void> {
  if (isTouring()) return
  if (isBusy()) {
    guide.message = messages.guide.blocked
    return
  }
  before = document.activeElement
  answerWelcome(chapter === 'search' ? 'search' : 'start')
  const { resume, hidden } = guide.progress
  if (hidden) keepProgress({ hidden: false })
  const place = !fromStart && resume?.chapter === chapter ? resume.step : 0
  await begin(chapter, Math.min(place, stepsOf(chapter).length - 1))
}

/** Leaves the tour. The place is kept. */
export function stopGuide(note = true): void {
  if (!isTouring()) return
  end()
  if (note) guide.message = messages.guide.paused
}

export async function goBack(): Promise<void> {
  if (!guide.preparing && tour.step > 0) await show(tour.chapter, tour.step - 1)
}

export async function goOn(): Promise<void> {
  if (guide.preparing || !mayGoOn()) return
  const { chapter, step } = tour
  if (step + 1 < stepsOf(chapter).length) {
    await show(chapter, step + 1)
    return
  }
  usageEvents.record('guide_chapter_completed', { chapter })
  keepProgress({ completed: [...guide.progress.completed.filter((name) => name !== chapter), chapter] })
  await leaveChapter(true)
}

export async function skipChapter(): Promise<void> {
  if (guide.preparing) return
  usageEvents.record('guide_chapter_skipped', { chapter: tour.chapter })
  await leaveChapter(false)
}

async function leaveChapter(completed: boolean): Promise<void> {
  const offered = offeredChapters()
  const next = offered[offered.indexOf(tour.chapter) + 1]
  if (next) {
    reportExit()
    await begin(next, 0)
    return
  }
  keepProgress({ resume: null })
  end()
  closeJob()
  goTo('dashboard')
  guide.message = messages.guide.end
  guide.discovery = null // the dashboard tells of it
  guide.finished = true
  if (completed) guide.celebration++
}

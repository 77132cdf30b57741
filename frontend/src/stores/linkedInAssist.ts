import { computed, shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { usageEvents } from '../api/usage'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { AssistState, AssistStep, OutreachDraft } from '../records'
import { changeDraft, draftOf, rowOf, saveMessage, saveNote } from './outreach'

/** What the program prepares in the LinkedIn window, one step at a time. The user clicks there. */
export const linkedInAssistStore = shallowReactive({
  state: null as AssistState | null,
  /** The step being started: "headline", "draft-7", "message-7", "item:location". */
  starting: '',
  error: '',
  /** For countdowns. */
  now: Date.now(),
  /** Profile items that are done. */
  itemsDone: [] as string[],
})
const store = linkedInAssistStore

/** Raised by every new state: an older answer that comes late is dropped. */
let generation = 0

export const currentStep = (): AssistStep | null => store.state?.step ?? null
export const stepActive = (): boolean => currentStep()?.active ?? false

/** What a step is about, without naming anybody's skill or position. */
function targetOf(key: string): string {
  if (/^exp[-:]/.test(key)) return 'experience'
  if (key === 'skills' || key.startsWith('skill:')) return 'skill'
  if (key.startsWith('item:')) return 'item'
  return key || 'invite'
}

export const loadItemsDone = (): Promise<void> =>
  appApi.profileItemsDone().then(
    (done) => void (store.itemsDone = done),
    () => undefined,
  )

export function adoptAssistState(state: AssistState): void {
  generation++
  const before = currentStep()
  store.state = state
  const { step } = state
  if (!step || step.active) return
  if (before?.active) {
    usageEvents.record('linkedin_step_ended', {
      kind: step.kind,
      target: targetOf(step.key),
      phase: step.phase,
      by_app: step.save,
    })
  }
  if (step.phase === 'applied' && step.key.startsWith('item:')) void loadItemsDone()
  if (step.kind === 'outreach' && step.phase === 'sent' && (!before || before.active)) markSent(step)
}

/** The first state after a start may tell of an old step: what the user has changed since stays. */
function markSent(step: AssistStep): void {
  const draft = draftOf(step.draftId)
  const updatedAt = step.updatedAt || new Date().toISOString()
  if (!draft) return
  if (step.key === 'message') {
    if (!draft.messagedAt) changeDraft(draft.id, { messagedAt: updatedAt, updatedAt })
  } else if (draft.status === 'drafted') {
    changeDraft(draft.id, { status: 'sent', updatedAt, withoutNote: step.key === 'invite_bare' || draft.withoutNote })
  }
}

/** For the next person at this computer. */
export function forgetLinkedInAssist(): void {
  generation++
  Object.assign(store, { state: null, error: '', itemsDone: [] })
}

let watching = false

/** Loads the state, and follows it for the rest of the page's life. */
export async function watchLinkedInAssist(): Promise<void> {
  if (!watching) {
    watching = true
    onAppEvent('linkedin:assist', adoptAssistState)
    setInterval(() => (store.now = Date.now()), 1_000)
  }
  const mine = generation
  try {
    const state = await appApi.getLinkedInAssist()
    if (mine === generation) adoptAssistState(state)
  } catch (failure) {
    if (mine === generation) store.error = failureText(failure)
  }
}

async function act(task: () => Promise<AssistState | void>, say = (error: string) => error): Promise<boolean> {
  store.error = ''
  try {
    const state = await task()
    if (state) adoptAssistState(state)
    return true
  } catch (failure) {
    store.error = say(failureText(failure))
    return false
  }
}

async function start(name: string, task: () => Promise<AssistState | void>): Promise<void> {
  if (store.starting || stepActive()) return
  store.starting = name
  await act(task)
  store.starting = ''
}
const noteStart = (kind: AssistStep['kind'], key: string, save = false) =>
  usageEvents.record('linkedin_step_started', { kind, target: targetOf(key), save })

export const startSuggestionStep = (key: string, save = false): Promise<void> =>
  start(key, () => {
    noteStart('suggestion', key, save)
    return save ? appApi.saveLinkedInSuggestion(key) : appApi.fillLinkedInSuggestion(key)
  })

export const startProfileItemStep = (item: string, input = { name: '', description: '' }): Promise<void> =>
  start(`item:${item}`, () => appApi.fillLinkedInProfileItem(item, input))

export const startInviteStep = ({ id }: OutreachDraft): Promise<void> =>
  start(`draft-${id}`, async () => {
    const bare = !!store.state?.notesUsedUp
    noteStart('outreach', bare ? 'invite_bare' : '')
    if (bare) return appApi.openOutreachInviteBare(id)
    // What he typed last is what goes out.
    if (!(await saveNote(id))) throw new Error(rowOf(id).noteError)
    return appApi.openOutreachAssist(id)
  })

export const startMessageStep = ({ id }: OutreachDraft): Promise<void> =>
  start(`message-${id}`, async () => {
    noteStart('outreach', 'message')
    if (!(await saveMessage(id))) throw new Error(rowOf(id).messageError)
    return appApi.openOutreachMessage(id)
  })

export const stopAssist = (): Promise<boolean> => act(appApi.stopLinkedInAssist)
/** Forgets the finished step; a warning of LinkedIn's stays. */
export const dismissStep = (): Promise<boolean> => act(appApi.dismissLinkedInStep)
/** The user has dealt with LinkedIn's warning. */
export const clearAssist = (): Promise<boolean> => act(appApi.clearLinkedInAssist)
export const setNoteBudget = (notes: number): Promise<boolean> => act(() => appApi.setLinkedInNoteBudget(notes))
export const allowSaving = (allowed: boolean): Promise<boolean> =>
  act(async () => {
    const state = await appApi.allowLinkedInSaving(allowed)
    usageEvents.record('linkedin_saving_allowed', { allowed })
    return state
  })
export const markSuggestion = (key: string, done: boolean): Promise<boolean> =>
  act(() => appApi.setLinkedInSuggestionApplied(key, done), messages.linkedInProfile.markFailed)

export const isApplied = (key: string): boolean => store.state?.applied.includes(key) ?? false

/** Until the next person may be opened. Computed, so that the clock redraws nobody's card once it is 0. */
const untilNext = computed(() => {
  const at = Date.parse(store.state?.nextOpenAt ?? '')
  return Number.isNaN(at) ? 0 : Math.max(0, Math.ceil((at - store.now) / 1_000))
})
export const nextOpeningSeconds = (): number => untilNext.value

/** How many notes today can have: no more than the month has left. When it has none, invitations go without one. */
export function notesToday(): number {
  const { sentToday = 0, dailyCap = 15, notesMonth = 0, noteBudget = Infinity } = store.state ?? {}
  const left = noteBudget - notesMonth
  return left > 0 ? Math.min(dailyCap, sentToday + left) : dailyCap
}

/** Why a step about the user's own profile can't be started now; empty when it can. */
export function whyNotSuggestion(): string {
  const texts = messages.linkedin.assist
  if (stepActive()) return texts.anotherOpen
  const hold = store.state?.blocked
  return hold && !hold.acknowledged ? texts.afterWarning : ''
}

/** Why this person can't be invited now. */
export function whyNotInvite(draft: OutreachDraft): string {
  const texts = messages.linkedin.assist
  const state = store.state
  if (!draft.recruiter.profileUrl) return texts.needsAddress
  if (stepActive()) return texts.anotherOpen
  if (!state) return ''
  const { blocked: hold } = state
  if (hold && !(state.notesUsedUp && hold.acknowledged && hold.kind === 'note_quota')) return texts.notesPaused
  if (state.sentToday >= state.dailyCap) return texts.dayLimit(state.dailyCap)
  if (state.sentWeek >= state.weekCap) return texts.weekLimit(state.weekCap)
  const seconds = nextOpeningSeconds()
  return seconds ? texts.nextIn(seconds) : ''
}

/** Why this person can't be written to now. */
export function whyNotMessage(): string {
  const seconds = nextOpeningSeconds()
  return whyNotSuggestion() || (seconds ? messages.linkedin.assist.nextIn(seconds) : '')
}

import { reactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { restoreDetail } from '../lib/bank'
import { copyOf } from '../lib/copy'
import { failureText } from '../lib/failures'
import {
  type BankEntry,
  type DroppedDetail,
  type InterviewFocus,
  type InterviewTurn,
  readBankEntry,
  readInterviewStep,
} from '../records'
import { fields, flag, list, num, text } from '../records/readers'
import { noteAccountProblem } from './account'
import { bankEntries, loadBankStatus, putEntry } from './bank'
import { goTo } from './router'
import { keepDraft } from './unsaved'

/** One line of the conversation. */
type InterviewLine =
  | { kind: 'question'; text: string; focus: InterviewFocus | null }
  | { kind: 'answer'; text: string; skipped: boolean }
  | { kind: 'draft' }
  | { kind: 'saved'; text: string }
  /** With what was discarded, so that it can come back. */
  | { kind: 'discarded'; entry: BankEntry }

const nothing = () => ({
  /** An interview is open, or folded away (`hidden`). */
  active: false,
  hidden: false,
  /** What was asked and told since the last draft. */
  turns: [] as InterviewTurn[],
  log: [] as InterviewLine[],
  question: '',
  focus: null as InterviewFocus | null,
  answer: '',
  draft: null as BankEntry | null,
  /** Details that the service left out of the draft. */
  dropped: [] as DroppedDetail[],
  /** The draft is open for review. */
  reviewing: false,
  /** Id of the entry that the draft tells again. */
  duplicateOf: '',
  /** The user wants to end it. */
  finishing: false,
  ended: '' as 'done' | 'finished' | '',
  /** Entries that this interview brought. */
  saved: 0,
})

/** An interview that turns what the user tells into entries of the bank. All of it outlives the window. */
export const bankInterviewStore = reactive({
  ...nothing(),
  busy: false,
  error: '',
  confirming: false,
  confirmError: '',
})
const store = bankInterviewStore

const readLine = (value: unknown): InterviewLine => {
  const from = fields(value)
  const said = text(from.text)
  switch (from.kind) {
    case 'answer':
      return { kind: 'answer', text: said, skipped: flag(from.skipped) }
    case 'saved':
      return { kind: 'saved', text: said }
    case 'discarded':
      return { kind: 'discarded', entry: readBankEntry(from.entry) }
    case 'draft':
      return { kind: 'draft' }
    default:
      return { kind: 'question', text: said, focus: readInterviewStep(from).focus }
  }
}

keepDraft('interview', {
  typed: () => {
    if (!store.active || store.ended) return null
    return Object.fromEntries(Object.keys(nothing()).map((key) => [key, store[key as keyof typeof store]]))
  },
  restore: (kept) => {
    const { question, focus, draft, dropped, duplicateOf } = readInterviewStep({ ...kept, kind: 'draft' })
    Object.assign(store, {
      active: true,
      hidden: flag(kept.hidden),
      turns: list(kept.turns, (turn) => {
        const from = fields(turn)
        return { question: text(from.question), answer: text(from.answer), skipped: flag(from.skipped) }
      }),
      log: list(kept.log, readLine),
      question,
      focus,
      answer: text(kept.answer),
      draft,
      dropped,
      duplicateOf,
      finishing: flag(kept.finishing),
      saved: num(kept.saved),
    })
  },
  forget: () => {
    generation++
    Object.assign(store, nothing(), { busy: false, error: '', confirming: false, confirmError: '' })
  },
})

/** Raised with each interview: the answer to an earlier one comes to nothing. */
let generation = 0

/** Something was told that is in no entry yet. */
const isUntold = (): boolean =>
  !!store.draft || !!store.answer.trim() || store.turns.some((turn) => !turn.skipped)

function end(reason: 'done' | 'finished' | 'closed'): void {
  if (!store.ended) {
    usageEvents.record('interview_ended', {
      reason,
      questions_answered: store.log.filter((line) => line.kind === 'answer' && !line.skipped).length,
      saved: store.saved,
    })
  }
  Object.assign(store, { ended: reason === 'closed' ? store.ended : reason, question: '', focus: null, turns: [] })
  void loadBankStatus()
}

/** Asks for the next question, or for a draft. What was told stays in `turns` until it is in a draft. */
async function ask(): Promise<void> {
  const mine = generation
  const finish = store.finishing
  store.busy = true
  store.error = ''
  try {
    const step = await appApi.interviewStep(copyOf(store.turns), finish)
    if (mine !== generation) return
    if (step.kind === 'draft' && step.draft) {
      const { draft, dropped, duplicateOf } = step
      Object.assign(store, { draft, dropped, duplicateOf, reviewing: true, question: '' })
      store.log.push({ kind: 'draft' })
    } else if (step.kind === 'question' && step.question && !finish) {
      Object.assign(store, { question: step.question, focus: step.focus })
      store.log.push({ kind: 'question', text: step.question, focus: step.focus })
    } else end(finish ? 'finished' : 'done')
  } catch (failure) {
    if (mine !== generation) return
    store.error = failureText(failure)
    noteAccountProblem(failure)
  } finally {
    if (mine === generation) store.busy = false
  }
}

function begin(): void {
  usageEvents.record('interview_started', { bank_entries: bankEntries.data?.length ?? 0 })
  generation++
  Object.assign(store, nothing(), { active: true, error: '', confirming: false, confirmError: '' })
}

export async function startInterview(): Promise<void> {
  if (store.busy) return
  begin()
  await ask()
}

/** From another screen: the bank opens with the interview, which asks as soon as it is drawn. */
export function openInterview(): void {
  if (!store.busy && (!store.active || store.ended)) begin()
  store.hidden = false
  goTo('bank')
}

/** Goes on where the interview was left, also by a step that failed or by a window that was closed. */
export async function continueInterview(): Promise<void> {
  store.hidden = false
  if (store.active && !store.ended && !store.question && !store.draft && !store.busy) await ask()
}

function tell(answer: string): void {
  const skipped = !answer
  store.turns.push({ question: store.question, answer, skipped })
  store.log.push({ kind: 'answer', text: answer, skipped })
  Object.assign(store, { question: '', focus: null })
}

export async function answerQuestion(): Promise<void> {
  const answer = store.answer.trim()
  if (!answer || !store.question || store.draft || store.busy) return
  tell(answer)
  store.answer = ''
  await ask()
}

/** What was typed stays in the box: it may answer the next question. */
export async function skipQuestion(): Promise<void> {
  if (!store.question || store.draft || store.busy) return
  tell('')
  await ask()
}

/** Ends the interview, with a last draft when something was told. */
export async function finishInterview(): Promise<void> {
  if (store.busy) return
  store.finishing = true
  if (store.draft) return
  if (store.question && store.answer.trim()) {
    tell(store.answer.trim())
    store.answer = ''
  }
  if (store.turns.some((turn) => !turn.skipped)) await ask()
  else end('finished')
}

/** Puts the interview away. What was told and isn't in the bank yet waits there to be continued. */
export function closeInterview(): void {
  if (!store.active || store.confirming) return
  if (!store.ended && isUntold()) {
    store.hidden = true
    return
  }
  if (!store.ended) end('closed')
  generation++
  Object.assign(store, nothing(), { busy: false, error: '' })
}

export function restoreDropped(detail: DroppedDetail): void {
  if (!store.draft || store.confirming) return
  store.draft = restoreDetail(store.draft, detail)
  store.dropped = store.dropped.filter((other) => other !== detail)
}

async function goOn(): Promise<void> {
  Object.assign(store, { draft: null, dropped: [], duplicateOf: '', reviewing: false, turns: [], confirmError: '' })
  if (store.finishing) end('finished')
  else await ask()
}

/** Saves the draft as it stands. */
export async function keepInterviewDraft(): Promise<void> {
  if (!store.draft || store.confirming) return
  const mine = generation
  store.confirming = true
  store.confirmError = ''
  try {
    const saved = await appApi.confirmAchievement(copyOf(store.draft))
    putEntry(saved)
    if (mine !== generation) return
    store.saved++
    usageEvents.record('interview_achievement_saved', { saved_this_session: store.saved })
    store.log.push({ kind: 'saved', text: saved.title })
  } catch (failure) {
    store.confirmError = failureText(failure)
    return
  } finally {
    store.confirming = false
  }
  await goOn()
}

export async function discardInterviewDraft(): Promise<void> {
  if (!store.draft || store.confirming) return
  usageEvents.record('interview_achievement_discarded')
  store.log.push({ kind: 'discarded', entry: copyOf(store.draft) })
  await goOn()
}

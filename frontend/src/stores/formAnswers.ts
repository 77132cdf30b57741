import { computed, reactive, shallowReactive, watch } from 'vue'
import { appApi } from '../api/app'
import { loadable } from '../lib/loadable'
import { commonAnswer } from '../lib/commonQuestions'
import { type LearnedAnswer, type OnboardingState } from '../records'
import { fields, flag, text } from '../records/readers'
import { adoptUnderEdits, flushAutosave, inTurn } from './autosave'
import { profileStore } from './profile'
import { keepDraft } from './unsaved'

/** What the user answers to the questions of application forms. */

// ——— Questions that most forms ask

export const commonQuestions = loadable(appApi.commonQuestions)

// Which countries, currencies and languages they ask for follows the profile.
watch(
  () => profileStore.saved,
  () => void commonQuestions.load(),
)

const left = computed(
  () => commonQuestions.data?.filter((question) => !commonAnswer(question, profileStore.profile).trim()).length ?? 0,
)
export const commonQuestionsLeft = (): number => left.value

// ——— Learning

export const formAnswers = shallowReactive({
  /** Raised when answers were learned: forms would be filled in differently now. */
  version: 0,
})

function adopt(state: OnboardingState): void {
  if (JSON.stringify(state.profile) !== profileStore.saved) adoptUnderEdits(state)
}

/** Keeps answers for all later forms. A failure is the caller's to show. */
export async function saveLearnedAnswers(answers: LearnedAnswer[]): Promise<void> {
  await flushAutosave()
  await inTurn(async () => adopt(await appApi.saveFieldAnswers(answers)))
}

/** Handles "answers:changed": what was learned is part of the profile, which the page must not save without it. */
export function onAnswersChanged(): void {
  formAnswers.version++
  void inTurn(async () => adopt(await appApi.getState())).catch(() => undefined)
}

// ——— Questions never to be asked again

const skipped = reactive(new Set<string>())
let loadingSkipped: Promise<void> | undefined

export const isSkipped = (key: string): boolean => skipped.has(key)

/** Once in the page's life; after a failure the next view tries again. */
export function loadSkipped(): Promise<void> {
  loadingSkipped ??= appApi.skippedQuestions().then(
    (keys) => keys.forEach((key) => skipped.add(key)),
    () => void (loadingSkipped = undefined),
  )
  return loadingSkipped
}

/** A failure is the caller's to show. */
export async function skipQuestions(keys: readonly string[]): Promise<void> {
  for (const key of keys) {
    await appApi.skipInboxQuestion(key)
    skipped.add(key)
  }
}

// ——— Typed, and not saved yet

export interface TypedAnswer {
  value: string
  /** Of a consent: boxes like it are ticked from now on. */
  remember: boolean
  /** Whose forms asked when he began: who joins later has asked nothing yet. */
  jobIds?: readonly string[]
}

const mostKept = 200
const typed = reactive(new Map<string, TypedAnswer>())
export const typedAnswers: ReadonlyMap<string, TypedAnswer> = typed

export function typeAnswer(key: string, answer: TypedAnswer): void {
  typed.set(key, answer)
  // The form that asked may be gone for ever.
  if (typed.size > mostKept) typed.delete(typed.keys().next().value!)
}

export const forgetTyped = (keys: Iterable<string>): void => {
  for (const key of keys) typed.delete(key)
}

keepDraft('answers', {
  typed: () => (typed.size ? Object.fromEntries(typed) : null),
  restore: (kept) => {
    for (const [key, value] of Object.entries(kept)) {
      const from = fields(value)
      typed.set(key, { value: text(from.value), remember: flag(from.remember) })
    }
  },
  forget: () => typed.clear(),
})

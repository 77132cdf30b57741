import { shallowReactive } from 'vue'
import { usageEvents } from '../api/usage'
import { guideKey, readStored, writeStored } from '../lib/storage'
import { fields, flag, num, oneOf, texts } from '../records/readers'
import type { Account } from '../records'

/** The chapters of the guided tour, in order. Their texts are `messages.guide.chapters`. */
export const chapterNames = [
  'basics',
  'search',
  'manual',
  'matches',
  'cv',
  'apply',
  'track',
  'improve',
  'linkedin',
] as const
export type ChapterName = (typeof chapterNames)[number]

/** Something real that the user does in a step: its search or its résumé. */
export interface GuideAction {
  kind: 'search' | 'tailor'
  /** It is done, now or long ago. */
  ready: boolean
  busy: boolean
  error: string
}

const readProgress = (value: unknown) => {
  const from = fields(value)
  const resume = fields(from.resume)
  const chapter = oneOf(resume.chapter, chapterNames, null)
  return {
    /** The welcome was answered. */
    welcomed: flag(from.welcomed),
    /** The list of chapters is hidden from the dashboard. */
    hidden: flag(from.hidden),
    completed: chapterNames.filter((name) => texts(from.completed).includes(name)),
    /** Where the user left. */
    resume: chapter && { chapter, step: Math.max(0, Math.trunc(num(resume.step))) },
  }
}
type Progress = ReturnType<typeof readProgress>

/** The guided tour: what the user has seen of it, and what it is doing. `screens/guide/tour.ts` runs it. */
export const guideStore = shallowReactive({
  progress: readProgress(null),
  /** Where this account's progress is kept; without an account there is no tour. */
  key: '',
  /** The welcome is to be offered. */
  welcome: false,
  /** A chapter runs. */
  active: false,
  /** A step is being prepared. */
  preparing: false,
  /** Something to tell the user. */
  message: '',
  /** The progress can't be kept on this computer. */
  storageError: false,
  /** Raised when the last chapter was completed. */
  celebration: 0,
  /** The end was reached since the program started. */
  finished: false,
  action: null as GuideAction | null,
  /** The search that a step began and that goes on behind the next ones. */
  discovery: null as 'running' | 'ready' | 'empty' | 'failed' | null,
})

const store = guideStore

/** While the tour leads, the focus and the Escape key are its own: dialogs and screens leave them alone. */
export const isTouring = (): boolean => store.active || store.preparing

/** The tour leads, or asks whether it may: nothing else calls for the user meanwhile. */
export const hasGuideTheWord = (): boolean => isTouring() || store.welcome

export function keepProgress(changes: Partial<Progress>): void {
  store.progress = { ...store.progress, ...changes }
  store.storageError = !writeStored(store.key, JSON.stringify(store.progress))
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Takes up the progress of the account that is signed in. */
export function bindGuideToAccount(account: Account | null): void {
  const key = account?.signedIn ? guideKey(account.apiUrl, account.email || account.keyPrefix) : ''
  if (key === store.key) return
  const stored = key && readStored(key)
  Object.assign(store, {
    key,
    progress: readProgress(parsed(stored)),
    message: '',
    // Whether a computer keeps something shows when it is written.
    storageError: key !== '' && !writeStored(key, stored),
    celebration: 0,
    finished: false,
    discovery: null,
  })
  store.welcome = key !== '' && !store.progress.welcomed
}

export function answerWelcome(choice: 'start' | 'search' | 'later' = 'later'): void {
  if (!store.welcome) return
  usageEvents.record('guide_welcome_answered', { choice })
  store.welcome = false
  keepProgress({ welcomed: true })
}

export function setGuideHidden(hidden: boolean): void {
  if (hidden === store.progress.hidden) return
  usageEvents.record('guide_hidden', { hidden })
  keepProgress({ hidden })
}

import { nextTick, shallowReactive, watch } from 'vue'
import { listen } from '../api/bridge'
import { debounce } from '../lib/debounce'
import { readStored, storedKeys, writeStored } from '../lib/storage'
import { type Fields, fields } from '../records/readers'
import { onAccountLeft } from './account'

/*
 * Nothing that the user typed is lost: not by going elsewhere, not by closing the window. What has no button is saved
 * while he types (`savedAsTyped`), a form with one keeps its draft until then (`keepDraft`).
 */

/** Everything typed whose saving hasn't succeeded yet. */
const unsaved = new Set<() => Promise<void>>()

/** Whether something typed would be lost if the window closed now, after another try to save it. */
export async function isSomethingUnsaved(): Promise<boolean> {
  if (unsaved.size) await saveTyped()
  return unsaved.size > 0
}

/** The drafts that this computer refused to store, its disk being full for example: they last until the window closes. */
export const refusedDrafts: ReadonlySet<string> = shallowReactive(new Set<string>())
const refused = refusedDrafts as Set<string>

export interface Typed {
  /** To be called after each change: saves when the typing pauses. */
  changed(): void
  /** Saves now, after a save that runs. */
  flush(): Promise<void>
}

/**
 * Runs `save` when typing pauses, one at a time, whether or not the field still shows, and before the window closes.
 * `save` shows its own failures, and answers false or throws for them: it is tried again when the window closes.
 */
export function savedAsTyped(save: () => Promise<unknown>, wait = 800): Typed {
  const later = debounce(() => void flush(), wait)
  let running: Promise<void> | null = null

  async function once() {
    const saved = await save().catch(() => false)
    if (saved !== false && !later.waiting) unsaved.delete(flush)
  }
  async function flush() {
    later.cancel()
    while (running) await running
    running = once().finally(() => (running = null))
    await running
  }
  return {
    changed() {
      unsaved.add(flush)
      later()
    },
    flush,
  }
}

export interface DraftOf {
  /** The draft, null when there is nothing to keep. */
  typed: () => object | null
  /** Gets it back, at once, when the program starts again. */
  restore: (draft: Fields) => void
  /** The account is left: what its owner typed is nobody else's business. */
  forget: () => void
}

const prefix = 'ql.draft.'
const kept = new Map<string, DraftOf>()

/** A form with a button keeps its draft: what was typed is there again at the next start, for the same person. */
export function keepDraft(name: string, draft: DraftOf): void {
  const key = prefix + name
  try {
    const stored: unknown = JSON.parse(readStored(key) || 'null')
    if (stored) draft.restore(fields(stored))
  } catch {
    // Of another version, perhaps: the form begins empty.
  }
  const store = savedAsTyped(async () => write(key, draft))
  watch(() => JSON.stringify(draft.typed()), store.changed)
  kept.set(key, draft)
}

function write(key: string, { typed }: DraftOf): boolean {
  const now = typed()
  const stored = writeStored(key, now ? JSON.stringify(now) : '')
  if (stored) refused.delete(key)
  else refused.add(key)
  return stored
}

// Drafts of screens that weren't opened since the start have nobody here to forget them.
onAccountLeft(() => {
  for (const draft of kept.values()) draft.forget()
  for (const key of storedKeys(prefix)) if (!kept.has(key)) writeStored(key, '')
  for (const [key, draft] of kept) write(key, draft)
})

/** Saves everything that was typed. */
export async function saveTyped(): Promise<void> {
  // Some fields take what was typed when they are left.
  const field = globalThis.document?.activeElement as HTMLElement | null | undefined
  field?.blur()
  await nextTick()
  await Promise.all([...unsaved].map((flush) => flush()))
}

/** The window waits for what this begins, two seconds at most. */
export const saveBeforeClosing = (): (() => void) => listen('window:closing', saveTyped)

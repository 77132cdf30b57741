import { nextTick, watch } from 'vue'
import { listen } from '../api/bridge'
import { debounce } from '../lib/debounce'
import { readStored, writeStored } from '../lib/storage'
import { type Fields, fields } from '../records/readers'

/*
 * Nothing that the user typed is lost: not by going elsewhere, not by closing the window. What has no button is saved
 * while he types (`savedAsTyped`), a form with one keeps its draft until then (`keepDraft`).
 */

/** Everything typed whose saving hasn't succeeded yet. */
const unsaved = new Set<() => Promise<void>>()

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

/**
 * A form with a button keeps its draft: what was typed is there again at the next start. `typed` answers the draft, null
 * when there is nothing to keep; `restore` gets it back, at once.
 */
export function keepDraft(name: string, typed: () => object | null, restore: (draft: Fields) => void): void {
  const key = `ql.draft.${name}`
  try {
    const kept: unknown = JSON.parse(readStored(key) || 'null')
    if (kept) restore(fields(kept))
  } catch {
    // Of another version, perhaps: the form begins empty.
  }
  const now = () => JSON.stringify(typed() ?? '')
  const store = savedAsTyped(async () => writeStored(key, now() === '""' ? '' : now()))
  watch(now, store.changed)
}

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

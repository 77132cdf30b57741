import { failureText } from '../lib/failures'
import { importSummary } from '../lib/gaps'
import { messages } from '../messages'
import type { ImportResult, OnboardingState, ResumeChange } from '../records'
import { adoptUnderEdits, autosaveState, flushAutosave } from './autosave'
import { asProfileAction } from './profile'

interface ImportStore {
  added: string
  cancelled: boolean
  changes?: ResumeChange[]
}

/**
 * Takes what an import read over into the profile, and tells the import's own store how it went. `embedded`: from the
 * profile's own screen. Answers the result, or null while something else changes the profile.
 */
export async function importInto(
  store: ImportStore,
  read: () => Promise<ImportResult>,
  embedded: boolean,
): Promise<ImportResult | null> {
  // What is read is compared with the saved profile.
  if (embedded && !(await flushAutosave())) throw new Error(autosaveState.error)
  const result = await asProfileAction(read)
  if (!result) return null
  adoptUnderEdits(result.state)
  store.cancelled = result.outcome === 'cancelled'
  if (result.outcome === 'imported') {
    store.added = importSummary(result.added, result.changes)
    if (store.changes) store.changes = result.changes
  }
  return result
}

interface Undoable {
  undoable: boolean
  undoing: boolean
  undoError: string
}

/** Takes an import back out of the profile. Answers whether it did. */
export async function undoImport(store: Undoable, undo: () => Promise<OnboardingState>): Promise<boolean> {
  if (store.undoing) return false
  store.undoing = true
  store.undoError = ''
  try {
    // What was typed since is a change, after which there is nothing to take back: it must not be overwritten.
    await flushAutosave()
    const state = await asProfileAction(undo)
    if (!state) return false
    adoptUnderEdits(state)
    store.undoable = false
    return true
  } catch (failure) {
    store.undoError = messages.resumeReview.couldntUndo(failureText(failure))
    return false
  } finally {
    store.undoing = false
  }
}

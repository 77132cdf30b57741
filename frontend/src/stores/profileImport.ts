import { importSummary } from '../lib/gaps'
import type { ImportResult, ResumeChange } from '../records'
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

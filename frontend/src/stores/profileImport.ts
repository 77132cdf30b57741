import { importSummary } from '../lib/gaps'
import type { ImportResult } from '../records'
import { adoptUnderEdits, autosaveState, flushAutosave } from './autosave'
import { asProfileAction } from './profile'

/**
 * Takes what an import read over into the profile, and tells the import's own store how it went. `embedded`: from the
 * profile's own screen.
 */
export async function importInto(
  store: { added: string; cancelled: boolean },
  read: () => Promise<ImportResult>,
  embedded: boolean,
): Promise<void> {
  // What is read is compared with the saved profile.
  if (embedded && !(await flushAutosave())) throw new Error(autosaveState.error)
  const result = await asProfileAction(read)
  if (!result) return
  adoptUnderEdits(result.state)
  if (result.outcome === 'imported') store.added = importSummary(result.added)
  else store.cancelled = true
}

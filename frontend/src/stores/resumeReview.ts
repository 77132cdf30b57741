import { reactive, watch } from 'vue'
import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { ResumeDecision, ResumeReview } from '../records'
import { noteAccountProblem, onAccountLeft, refreshAccountCheck } from './account'
import { adoptUnderEdits, autosaveState, flushAutosave } from './autosave'
import { asProfileAction, profileStore } from './profile'
import { undoImport } from './profileImport'
import { resumeImportStore, watchImportStatus } from './resumeImport'

export type Decision = Omit<ResumeDecision, 'id'>

/** A later résumé: what it would change, and what the user decides about it. */
const fresh = () => ({
  /** The review dialog is open while there is one. */
  review: null as ResumeReview | null,
  /** By the change's id. */
  decisions: {} as Record<string, Decision>,
  /** The profile changed meanwhile, and the list was made anew. */
  changed: false,
  applying: false,
  error: '',
  undoable: false,
  undoing: false,
  undoError: '',
  /** One line on how it ended. */
  note: '',
})
export const resumeReviewStore = reactive(fresh())
const store = resumeReviewStore
onAccountLeft(() => Object.assign(store, fresh()))

// The next import ends what can be said, and taken back, of this one.
watch(
  () => resumeImportStore.working,
  (working) => working && Object.assign(store, { undoable: false, undoError: '', note: '' }),
  { flush: 'sync' },
)

function close(): void {
  Object.assign(store, { review: null, decisions: {}, changed: false, error: '' })
}

function fail(failure: unknown): string {
  noteAccountProblem(failure)
  return failureText(failure)
}

/** Lets the user choose a file and compares it with the profile. `embedded`: from the profile's own screen. */
export async function reviewResumeFlow(embedded = false): Promise<void> {
  if (resumeImportStore.working || store.review || profileStore.busy) return
  watchImportStatus()
  close()
  Object.assign(resumeImportStore, { working: true, status: '', error: '', cancelled: false, added: '', leftOut: [] })
  try {
    // The file is compared with the saved profile.
    if (embedded && !(await flushAutosave())) throw new Error(autosaveState.error)
    const review = await asProfileAction(appApi.previewResumeImport)
    if (review?.outcome === 'cancelled') resumeImportStore.cancelled = true
    else store.review = review
  } catch (failure) {
    resumeImportStore.error = fail(failure)
  } finally {
    resumeImportStore.working = false
    resumeImportStore.status = ''
    void refreshAccountCheck()
  }
}

export function setDecision(id: string, decision: Decision | null): void {
  if (decision) store.decisions[id] = decision
  else delete store.decisions[id]
}

export function decideAll(action: 'accept' | 'reject'): void {
  store.decisions = Object.fromEntries((store.review?.changes ?? []).map(({ id }) => [id, { action }]))
}

export async function applyReview(): Promise<void> {
  if (store.applying || !store.review) return
  store.applying = true
  store.error = ''
  const { token, leftOut } = store.review
  const decisions = Object.entries(store.decisions).map(([id, decision]) => ({ id, ...decision }))
  try {
    const result = await asProfileAction(() => appApi.applyResumeImport(token, decisions))
    if (!result) return
    adoptUnderEdits(result.state)
    if (result.outcome === 'changed' && result.review) {
      const ids = new Set(result.review.changes.map(({ id }) => id))
      for (const id of Object.keys(store.decisions)) if (!ids.has(id)) delete store.decisions[id]
      store.review = result.review
      store.changed = true
      return
    }
    close()
    const texts = messages.resumeReview
    resumeImportStore.added = result.applied ? texts.applied(result.applied) : texts.appliedNone
    resumeImportStore.leftOut = leftOut
    store.undoable = true
  } catch (failure) {
    store.error = fail(failure)
  } finally {
    store.applying = false
  }
}

export function discardReview(): void {
  if (store.applying || !store.review) return
  const { token } = store.review
  close()
  store.note = messages.resumeReview.discarded
  appApi.cancelResumeImport(token).catch(() => undefined)
}

export async function undoReview(): Promise<void> {
  if (!(await undoImport(store, appApi.undoResumeImport))) return
  Object.assign(resumeImportStore, { added: '', leftOut: [] })
  store.note = messages.resumeReview.undone
}

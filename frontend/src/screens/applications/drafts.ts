import { reactive } from 'vue'
import { sameJson } from '../../lib/copy'
import {
  type Application,
  type ApplicationStatus,
  type Interview,
  applicationStatuses,
  readInterview,
} from '../../records'
import { fields, maybe, oneOf, text } from '../../records/readers'
import { keepDraft } from '../../stores/unsaved'

/** What is typed about an application and not saved yet. null: nothing else than what it says now. */
export interface Draft {
  status: ApplicationStatus | null
  notes: string | null
  /** The interview round that is being written, and how it began. */
  round: Interview | null
  roundBefore: string
}

/** The open editor and everything typed in one. It outlives the screen: looking elsewhere loses nothing. */
export const editorStore = reactive({
  /** The job whose application is open, empty for none. */
  jobId: '',
  /** What was typed is on its way to the program. */
  saving: false,
  drafts: {} as Record<string, Draft>,
})

const nothing: Draft = { status: null, notes: null, round: null, roundBefore: '' }
keepDraft('applications', {
  typed: () => {
    const typed = Object.entries(editorStore.drafts).filter(([, draft]) => !sameJson(draft, nothing))
    return typed.length ? Object.fromEntries(typed) : null
  },
  restore: (kept) => {
    for (const [jobId, draft] of Object.entries(kept)) {
      const { status, notes, round, roundBefore } = fields(draft)
      editorStore.drafts[jobId] = {
        status: oneOf(status, applicationStatuses, null),
        notes: typeof notes === 'string' ? notes : null,
        round: maybe(round, readInterview),
        roundBefore: text(roundBefore),
      }
    }
  },
  forget: () => Object.assign(editorStore, { jobId: '', drafts: {} }),
})

export const openEditor = (jobId: string): void => {
  editorStore.drafts[jobId] ??= { ...nothing }
  editorStore.jobId = jobId
}

export const closeEditor = (): void => void (editorStore.jobId = '')

/** The status or the notes differ from what the application says; blanks around the notes don't count. */
export function isChanged({ jobId, status, notes }: Application): boolean {
  const draft = editorStore.drafts[jobId]
  return (
    !!draft && ((draft.status ?? status) !== status || (draft.notes !== null && draft.notes.trim() !== notes.trim()))
  )
}

export function isRoundChanged(jobId: string): boolean {
  const draft = editorStore.drafts[jobId]
  return !!draft?.round && JSON.stringify(draft.round) !== draft.roundBefore
}

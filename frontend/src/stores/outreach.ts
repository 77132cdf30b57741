import { reactive, shallowRef } from 'vue'
import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import { loadable } from '../lib/loadable'
import { messages } from '../messages'
import type { OutreachDraft, OutreachStatus, Recruiter } from '../records'
import { fields, text } from '../records/readers'
import { accountStore, onAccountEntered } from './account'
import { keepDraft, savedAsTyped, type Typed } from './unsaved'

/** The people that the user writes to on LinkedIn, the newest first. */
export const outreachList = loadable(appApi.listOutreachDrafts)

/** What goes on with one of them. */
interface Row {
  /** Typed, and not saved yet. */
  note?: string
  message?: string
  noteSaving: boolean
  noteSaved: boolean
  noteError: string
  messageError: string
  /** The status that is being set, or what else happens. */
  busy: OutreachStatus | 'delete' | 'messaged' | ''
  error: string
}
const untouched: Readonly<Row> = {
  noteSaving: false,
  noteSaved: false,
  noteError: '',
  messageError: '',
  busy: '',
  error: '',
}

const emptyForm = (): Recruiter => ({ name: '', headline: '', company: '', profileUrl: '' })

export const outreachStore = reactive({
  filter: 'all' as OutreachStatus | 'all',
  form: emptyForm(),
  drafting: false,
  draftError: '',
  /** The last new one: it comes into view. */
  justDrafted: 0,
  rows: {} as Record<number, Row>,
})
const store = outreachStore

/** What was typed and is in no database yet: the form, and notes that couldn't be saved. It belongs to one person. */
interface Unsent {
  owner: string
  form: Recruiter
  rows: Record<string, Pick<Row, 'note' | 'message'>>
}
let owner = ''
/** After a sign-out it waits here for him. */
const waiting = shallowRef<Unsent | null>(null)

function unsent(): Unsent | null {
  owner ||= accountStore.account?.email ?? ''
  const rows = Object.entries(store.rows)
    .filter(([, { note, message }]) => note !== undefined || message !== undefined)
    .map(([id, { note, message }]) => [id, { note, message }] as const)
  if (!rows.length && !Object.values(store.form).some(Boolean)) return null
  return { owner, form: { ...store.form }, rows: Object.fromEntries(rows) }
}
function restore(kept: Unsent): void {
  owner = kept.owner
  Object.assign(store.form, kept.form)
  for (const [id, typedThere] of Object.entries(kept.rows)) change(Number(id), typedThere)
}
keepDraft('recruiter', {
  typed: () => waiting.value ?? unsent(),
  restore: (kept) => {
    const form = fields(kept.form)
    const rows = Object.entries(fields(kept.rows)).map(([id, row]) => {
      const { note, message } = fields(row)
      return [id, { note: note === undefined ? note : text(note), message: message === undefined ? message : text(message) }]
    })
    restore({
      owner: text(kept.owner),
      form: {
        name: text(form.name),
        headline: text(form.headline),
        company: text(form.company),
        profileUrl: text(form.profileUrl),
      },
      rows: Object.fromEntries(rows) as Unsent['rows'],
    })
  },
  forget: () => forgetOutreach(),
})

/** Clears the screen. What was typed comes back with the same person, unless it is to be gone. */
export function forgetOutreach(forGood = false): void {
  if (forGood) waiting.value = null
  else waiting.value ??= unsent()
  Object.assign(store, { filter: 'all', form: emptyForm(), draftError: '', justDrafted: 0, rows: {} })
  outreachList.forget()
}
onAccountEntered(async () => {
  const kept = waiting.value ?? unsent()
  forgetOutreach(true)
  owner = accountStore.account?.email ?? ''
  if (kept && (!kept.owner || kept.owner === owner)) restore(kept)
})

export const rowOf = (id: number): Readonly<Row> => store.rows[id] ?? untouched
function change(id: number, changes: Partial<Row>): void {
  store.rows[id] = { ...rowOf(id), ...changes }
}

export const draftsNow = (): OutreachDraft[] => outreachList.data ?? []
export const draftOf = (id: number): OutreachDraft | undefined => draftsNow().find((draft) => draft.id === id)

export function changeDraft(id: number, changes: Partial<OutreachDraft>): void {
  if (!outreachList.loaded) return
  outreachList.set(draftsNow().map((draft) => (draft.id === id ? { ...draft, ...changes } : draft)))
}
export function addDraft(draft: OutreachDraft): void {
  outreachList.set([draft, ...draftsNow().filter(({ id }) => id !== draft.id)])
}

const now = () => new Date().toISOString()

/** Answers whether there is a new note. He may be typing the next recruiter already: that stays. */
export async function draftNote(): Promise<boolean> {
  if (store.drafting) return false
  store.drafting = true
  store.draftError = ''
  const sent = { ...store.form }
  try {
    const { name, headline, company, profileUrl } = sent
    const draft = await appApi.draftOutreach({
      name: name.trim(),
      headline: headline.trim(),
      company: company.trim(),
      profileUrl: profileUrl.trim(),
    })
    addDraft(draft)
    // Also beside what he typed: the next one has another headline and address.
    for (const field of Object.keys(sent) as (keyof Recruiter)[])
      if (store.form[field] === sent[field]) store.form[field] = ''
    store.justDrafted = draft.id
    if (store.filter !== draft.status) store.filter = 'all'
    return true
  } catch (failure) {
    store.draftError = failureText(failure)
    return false
  } finally {
    store.drafting = false
  }
}

// ——— Notes and messages: saved when the field is left, and before the window closes

const typed = new Map<string, Typed>()
const never = 2 ** 31 - 1
function unsaved(kind: 'note' | 'message', id: number): Typed {
  const key = `${kind}-${id}`
  const known = typed.get(key)
  if (known) return known
  const made = savedAsTyped(() => (kind === 'note' ? sendNote(id) : sendMessage(id)), never)
  typed.set(key, made)
  return made
}

export const noteText = (draft: OutreachDraft): string => rowOf(draft.id).note ?? draft.note
export const noteDirty = (draft: OutreachDraft): boolean => noteText(draft).trim() !== draft.note
export const messageText = (draft: OutreachDraft): string => rowOf(draft.id).message ?? draft.message

export function typeNote(id: number, note: string): void {
  change(id, { note, noteSaved: false })
  unsaved('note', id).changed()
}
export function typeMessage(id: number, message: string): void {
  change(id, { message })
  unsaved('message', id).changed()
}
export const undoNote = (id: number): void => change(id, { note: undefined, noteError: '' })

/** Saves what was typed, after a save that runs. Answers whether nothing is left to save. */
export async function saveNote(id: number): Promise<boolean> {
  await unsaved('note', id).flush()
  const draft = draftOf(id)
  return !draft || !noteDirty(draft)
}
export async function saveMessage(id: number): Promise<boolean> {
  await unsaved('message', id).flush()
  const draft = draftOf(id)
  return !draft || messageText(draft).trim() === draft.message
}

async function sendNote(id: number): Promise<boolean> {
  const draft = draftOf(id)
  if (!draft || !noteDirty(draft)) return true
  const { note = '' } = rowOf(id)
  change(id, { noteSaving: true, noteError: '' })
  try {
    await appApi.updateOutreachNote(id, note)
    changeDraft(id, { note: note.trim(), updatedAt: now() })
    change(id, { noteSaved: true, note: rowOf(id).note === note ? undefined : rowOf(id).note })
    return true
  } catch (failure) {
    change(id, { noteError: messages.outreach.saveFailed(failureText(failure)) })
    return false
  } finally {
    change(id, { noteSaving: false })
  }
}

async function sendMessage(id: number): Promise<boolean> {
  const draft = draftOf(id)
  const { message } = rowOf(id)
  if (!draft || message === undefined || message.trim() === draft.message) return true
  change(id, { messageError: '' })
  try {
    await appApi.updateOutreachMessage(id, message)
    changeDraft(id, { message: message.trim() })
    if (rowOf(id).message === message) change(id, { message: undefined })
    return true
  } catch (failure) {
    change(id, { messageError: messages.outreach.saveFailed(failureText(failure)) })
    return false
  }
}

// ——— What became of them

export async function setDraftStatus(id: number, status: OutreachStatus): Promise<boolean> {
  if (rowOf(id).busy) return false
  change(id, { busy: status, error: '' })
  try {
    await appApi.setOutreachStatus(id, status)
    changeDraft(id, { status, unconfirmed: false, updatedAt: now() })
    return true
  } catch (failure) {
    change(id, { error: messages.outreach.updateFailed(failureText(failure)) })
    return false
  } finally {
    change(id, { busy: '' })
  }
}

/** He has sent the message himself, or it didn't go out after all. */
export async function setMessaged(id: number, sent: boolean): Promise<void> {
  if (rowOf(id).busy) return
  change(id, { busy: 'messaged', error: '' })
  try {
    await appApi.setOutreachMessaged(id, sent)
    changeDraft(id, { messagedAt: sent ? now() : '', unconfirmed: false, updatedAt: now() })
  } catch (failure) {
    change(id, { error: messages.outreach.updateFailed(failureText(failure)) })
  } finally {
    change(id, { busy: '' })
  }
}

export async function deleteDraft(id: number): Promise<void> {
  if (rowOf(id).busy) return
  change(id, { busy: 'delete', error: '' })
  try {
    await appApi.deleteOutreachDraft(id)
    outreachList.set(draftsNow().filter((draft) => draft.id !== id))
    delete store.rows[id]
  } catch (failure) {
    change(id, { busy: '', error: messages.outreach.deleteFailed(failureText(failure)) })
  }
}

/** Who accepted can be written to: the message about the application waits. */
export const messageDue = (draft: OutreachDraft): boolean =>
  ['accepted', 'replied', 'interviewing'].includes(draft.status) &&
  !!draft.job.jobId &&
  !!draft.message &&
  !draft.messagedAt

/** Whom to invite next: the oldest draft that can be opened, but not this one. */
export function nextRecruiter(except = 0): OutreachDraft | undefined {
  let next: OutreachDraft | undefined
  for (const draft of draftsNow()) {
    if (draft.status !== 'drafted' || !draft.recruiter.profileUrl || draft.id === except) continue
    if (!next || draft.createdAt < next.createdAt || (draft.createdAt === next.createdAt && draft.id < next.id))
      next = draft
  }
  return next
}

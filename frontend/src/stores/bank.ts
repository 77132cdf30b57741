import { reactive } from 'vue'
import { appApi } from '../api/app'
import { copyOf, sameJson } from '../lib/copy'
import { loadable } from '../lib/loadable'
import { type BankEntry, type BankStatus, readBankEntry } from '../records'
import { keepDraft } from './unsaved'

/** The achievements that résumés are tailored from. */
export const bankEntries = loadable(appApi.listAchievements)

export const bankStore = reactive({
  search: '',
  tag: '',
  status: null as BankStatus | null,
  /** The entry that is open in the editor: its id, empty for a new one; null when none is. */
  editing: null as string | null,
  /** What was typed and not saved yet, by the entry's id. It outlives the editor and the window. */
  drafts: {} as Record<string, BankEntry>,
})
const store = bankStore

/** How the entry is saved; a new one is empty. */
export const savedEntry = (id: string): BankEntry =>
  bankEntries.data?.find((entry) => entry.id === id) ?? readBankEntry({})

const changed = () => Object.entries(store.drafts).filter(([id, draft]) => !sameJson(draft, savedEntry(id)))
keepDraft('bank', {
  typed: () => {
    const typed = changed()
    return typed.length ? Object.fromEntries(typed) : null
  },
  restore: (kept) => {
    for (const [id, entry] of Object.entries(kept)) store.drafts[id] = readBankEntry(entry)
  },
  forget: () => {
    Object.assign(store, { search: '', tag: '', status: null, editing: null, drafts: {} })
    bankEntries.set([])
  },
})

/** Without an answer nobody is reminded of an interview. */
export async function loadBankStatus(): Promise<void> {
  store.status = await appApi.getBankStatus().catch(() => store.status)
}

/** Opens the editor, with what was typed there before. `filled`: a new entry that begins with this. */
export function editEntry(id = '', filled = savedEntry(id)): void {
  store.drafts[id] ??= copyOf(filled)
  store.editing = id
}

/** The draft stays, unless it is dropped or says nothing new. */
export function closeEntry(drop = false): void {
  const id = store.editing
  if (id === null) return
  if (drop || sameJson(store.drafts[id], savedEntry(id))) delete store.drafts[id]
  store.editing = null
}

/** Puts a saved entry into the list. */
export function putEntry(saved: BankEntry): void {
  const entries = bankEntries.data ?? []
  bankEntries.set(
    entries.some(({ id }) => id === saved.id)
      ? entries.map((entry) => (entry.id === saved.id ? saved : entry))
      : [saved, ...entries],
  )
  void loadBankStatus()
}

/** A failure is the caller's to show. */
export async function saveEntry(): Promise<void> {
  const id = store.editing
  if (id === null || !store.drafts[id]) return
  putEntry(await appApi.saveAchievement(copyOf(store.drafts[id])))
  closeEntry(true)
}

/** A failure is the caller's to show. */
export async function deleteEntry(id: string): Promise<void> {
  await appApi.deleteAchievement(id)
  delete store.drafts[id]
  bankEntries.set((bankEntries.data ?? []).filter((entry) => entry.id !== id))
  void loadBankStatus()
}

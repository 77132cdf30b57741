import { computed, reactive, shallowRef } from 'vue'
import { appApi } from '../api/app'
import { copyOf, sameJson } from '../lib/copy'
import { loadable } from '../lib/loadable'
import { type Board, type Settings, readSettings } from '../records'
import { reloadDashboard } from './dashboard'
import { keepDraft } from './unsaved'

/**
 * The settings of the job search: `settingsLoader.data` as they are saved, `settingsStore.draft` as they
 * are being edited. The draft outlives the screen.
 */
export const settingsStore = reactive({
  draft: null as Settings | null,
})

/** What the draft was made from: what differs from it is the user's edit. */
const base = shallowRef<Settings | null>(null)

keepDraft('settings', {
  typed: () =>
    settingsStore.draft && base.value && !sameJson(readSettings(settingsStore.draft), base.value)
      ? { draft: settingsStore.draft, base: base.value }
      : null,
  restore: (kept) => {
    settingsStore.draft = readSettings(kept.draft)
    base.value = readSettings(kept.base)
  },
  forget: () => {
    settingsStore.draft = base.value = null
    settingsLoader.forget()
  },
})

export const settingsLoader = loadable(appApi.getSettings, (fresh) => {
  const { draft } = settingsStore
  settingsStore.draft = draft && base.value ? mergedDraft(copyOf(draft), base.value, copyOf(fresh)) : copyOf(fresh)
  base.value = fresh
})

const savedText = computed(() => settingsLoader.data && JSON.stringify(settingsLoader.data))

/** Read again first: a board that was changed and given back would otherwise stay "unsaved". */
const dirty = computed(
  () =>
    savedText.value !== null &&
    settingsStore.draft !== null &&
    JSON.stringify(readSettings(settingsStore.draft)) !== savedText.value,
)
export const isSettingsDirty = (): boolean => dirty.value

const boardKey = (board: Board) => `${board.source}\n${board.slug}`

/**
 * The user's edits on top of what the program says now. Changing the profile gives the program new boards
 * and searches of its own: they take the place of the old ones, and saving the draft doesn't bring those back.
 */
function mergedDraft(draft: Settings, before: Settings, fresh: Settings): Settings {
  const edited = readSettings(draft)
  const mine = new Map(edited.boards.map((board) => [boardKey(board), board]))
  const known = new Map(before.boards.map((board) => [boardKey(board), board]))
  const isMine = (board: Board) => !sameJson(board, known.get(boardKey(board)))

  const boards: Board[] = []
  for (const board of fresh.boards) {
    const key = boardKey(board)
    const edit = mine.get(key)
    if (edit) boards.push(isMine(edit) ? edit : board)
    else if (!known.has(key)) boards.push(board)
    mine.delete(key)
  }
  for (const board of mine.values()) if (isMine(board) || !board.auto) boards.push(board)

  const merged: Record<string, unknown> = { ...fresh }
  for (const key of Object.keys(edited) as (keyof Settings)[]) {
    if (key !== 'picks' && key !== 'boards' && edited[key] !== before[key]) merged[key] = edited[key]
  }
  return readSettings({ ...merged, boards })
}

/** Reads the settings again after something else may have changed them; edits stay. */
export async function refreshSettings(): Promise<void> {
  if (settingsLoader.loaded) await settingsLoader.load()
}

/** Saves the draft. What is typed meanwhile stays, and stays unsaved. A failure is the caller's to show. */
export async function saveSettingsDraft(): Promise<void> {
  if (!settingsStore.draft) return
  const sent = readSettings(copyOf(settingsStore.draft))
  await appApi.saveSettings(sent)
  base.value = sent
  settingsLoader.set(sent)
  void reloadDashboard()
}

export function discardSettingsDraft(): void {
  if (settingsLoader.data) settingsStore.draft = copyOf(settingsLoader.data)
}

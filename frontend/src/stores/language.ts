import { call, has, isPreview } from '../api/bridge'
import { usageEvents } from '../api/usage'
import { readStored, writeStored } from '../lib/storage'
import { languageStore, normalizeLanguage, type Language } from '../messages'

// Which language the interface speaks: the page's address wins, then the stored choice, then the browser's.

const key = 'ql.language'
const nothing = () => undefined

const fromAddress = (): string | null => new URLSearchParams(globalThis.location?.search ?? '').get('lang')

/** The program keeps the choice when it offers all three methods; the preview keeps it in the page's storage. */
const programKeepsIt = (): boolean =>
  !isPreview() && ['GetLanguage', 'SetLanguage', 'UseLanguage'].every((method) => has(method))

export function applyLanguage(id: Language): void {
  languageStore.id = id
  usageEvents.setCommon({ app_language: id })
  document.documentElement.lang = id
}

export function chooseInitialLanguage(): void {
  applyLanguage(normalizeLanguage(fromAddress() ?? navigator.languages?.[0] ?? navigator.language ?? ''))
}

export async function loadSavedLanguage(): Promise<void> {
  if (fromAddress() !== null) return
  const kept = programKeepsIt()
  const stored = kept
    ? await call('GetLanguage', (answer) => (typeof answer === 'string' ? answer : '')).catch(() => '')
    : readStored(key)
  if (stored) applyLanguage(normalizeLanguage(stored))
  else if (kept) void call('UseLanguage', nothing, languageStore.id).catch(nothing)
}

/** Switches at once; throws when the choice couldn't be stored, the new language then stays on screen. */
export async function changeLanguage(id: Language): Promise<void> {
  if (id !== languageStore.id) usageEvents.record('language_changed', { from: languageStore.id, to: id })
  applyLanguage(id)
  if (programKeepsIt()) await call('SetLanguage', nothing, id)
  else writeStored(key, id)
}

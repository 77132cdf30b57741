import { reactive, watchEffect } from 'vue'
import { usageEvents } from '../api/usage'
import { readStored, writeStored } from '../lib/storage'

export type ThemePreference = 'system' | 'light' | 'dark'

const key = 'ql.theme'
const computer = globalThis.matchMedia?.('(prefers-color-scheme: dark)')

const stored = readStored(key)
const pref: ThemePreference = stored === 'light' || stored === 'dark' ? stored : 'system'

export const themeStore = reactive({
  pref,
  computerIsDark: computer?.matches ?? false,
  get shown(): 'light' | 'dark' {
    return this.pref === 'system' ? (this.computerIsDark ? 'dark' : 'light') : this.pref
  },
})

/** Keeps the page in the chosen theme, and in the computer's while the choice is "system". */
export function applyTheme(): void {
  watchEffect(() => document.documentElement.setAttribute('data-theme', themeStore.shown), { flush: 'sync' })
  computer?.addEventListener('change', (event) => (themeStore.computerIsDark = event.matches))
}

export function setThemePreference(next: ThemePreference): void {
  if (next === themeStore.pref) return
  usageEvents.record('theme_changed', { from: themeStore.pref, to: next })
  themeStore.pref = next
  writeStored(key, next === 'system' ? '' : next)
}

export const toggleTheme = (): void => setThemePreference(themeStore.shown === 'dark' ? 'light' : 'dark')

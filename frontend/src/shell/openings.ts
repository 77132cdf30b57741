import { ref } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { usageEvents } from '../api/usage'
import { localDay } from '../lib/day'
import { readStored, writeStored } from '../lib/storage'
import { accountStore, loadAccount } from '../stores/account'
import { autoStore } from '../stores/auto'
import { loadOnboarding } from '../stores/onboarding'
import { handleSyncOutcome } from '../stores/profileSync'

/** The account was asked for once. Without an answer the app shows all the same, and may ask again. */
export const accountAsked = ref(false)

/** Loads what decides about the first screen. */
export async function openApp(): Promise<void> {
  onAppEvent('profile:sync', handleSyncOutcome)
  await Promise.all([loadOnboarding(), loadAccount()])
  accountAsked.value = true
  void reportOpening()
}

// "app_opened": once at the start, and again when the window is looked at on another day.

const openedKey = 'ql.analytics.opened'
const dayKey = 'ql.analytics.openedDay'

let reportedDay = ''

async function isAutoOn(): Promise<boolean> {
  if (autoStore.status) return autoStore.status.on
  return appApi.getAutoStatus().then(
    (status) => status.on,
    () => false,
  )
}

export async function reportOpening(): Promise<void> {
  if (!usageEvents.enabled) return
  reportedDay = localDay()
  writeStored(dayKey, reportedDay)
  const first = readStored(openedKey) !== '1'
  usageEvents.record('app_opened', {
    first_open: first,
    signed_in: accountStore.account?.signedIn ?? false,
    auto_on: await isAutoOn(),
  })
  if (first) writeStored(openedKey, '1')
}

export function watchForNewDay(): () => void {
  const look = () => {
    const today = localDay()
    const isNew = reportedDay !== '' && today !== reportedDay && today !== readStored(dayKey)
    if (isNew && document.visibilityState === 'visible') void reportOpening()
  }
  window.addEventListener('focus', look)
  document.addEventListener('visibilitychange', look)
  return () => {
    window.removeEventListener('focus', look)
    document.removeEventListener('visibilitychange', look)
  }
}

import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { localDay } from '../lib/day'
import { readStored, writeStored } from '../lib/storage'
import { accountStore } from '../stores/account'
import { autoStore } from '../stores/auto'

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

import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { usageEvents } from '../api/usage'
import { failureText } from '../lib/failures'
import type { ExpiryCheck } from '../records'

/** Looks up whether the queued postings still exist. It goes on while other screens show. */
export const expiryCheck = shallowReactive({
  running: false,
  cancelling: false,
  progress: null as ExpiryCheck | null,
  result: null as ExpiryCheck | null,
  error: '',
  restoring: false,
  /** How many came back; null before it was asked. */
  restored: null as number | null,
  restoreError: '',
})

const store = expiryCheck
let watching = false

export async function startExpiryCheck(): Promise<void> {
  if (store.running) return
  if (!watching) {
    watching = true
    onAppEvent('queue:expiry', (progress) => {
      if (store.running) store.progress = progress
    })
  }
  Object.assign(store, {
    running: true,
    cancelling: false,
    progress: null,
    result: null,
    error: '',
    restored: null,
    restoreError: '',
  })
  try {
    const result = await appApi.checkQueueExpiry()
    store.result = result
    // Stopping it failed, perhaps; that is over too.
    store.error = ''
    usageEvents.record('queue_expiry_checked', {
      checked: result.checked,
      expired: result.expired,
      unknown: result.unknown,
      stopped: result.cancelled,
    })
  } catch (failure) {
    store.error = failureText(failure)
  } finally {
    Object.assign(store, { running: false, cancelling: false, progress: null })
  }
}

export async function cancelExpiryCheck(): Promise<void> {
  if (!store.running || store.cancelling) return
  store.cancelling = true
  store.error = ''
  try {
    await appApi.cancelExpiryCheck()
  } catch (failure) {
    store.cancelling = false
    store.error = failureText(failure)
  }
}

/** Puts the postings that the last check took out back into the queue. */
export async function restoreExpired(): Promise<void> {
  const { result } = store
  if (store.restoring || !result || result.expiredIds.length === 0) return
  store.restoring = true
  store.restoreError = ''
  try {
    store.restored = (await appApi.restoreExpired(result.expiredIds)).length
    store.result = { ...result, expiredIds: [] }
  } catch (failure) {
    store.restoreError = failureText(failure)
  } finally {
    store.restoring = false
  }
}

import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { has } from '../api/bridge'
import { onAppEvent } from '../api/events'
import { usageEvents } from '../api/usage'
import { failureText } from '../lib/failures'
import { sourceLabel } from '../lib/labels'
import { loadable } from '../lib/loadable'
import { messages } from '../messages'
import type { AutoStatus, JobView } from '../records'
import { accountStore, checkAccount, refreshAccountCheck } from './account'
import { profileStore } from './profile'

/** Automatic mode: whether the program sends applications by itself, and the consent to it. */
export const autoStore = shallowReactive({
  status: null as AutoStatus | null,
  busy: '' as 'pause' | 'resume' | 'confirm' | '',
  error: '',
  /** The consent dialog is open. */
  dialog: false,
})

const store = autoStore

let answerConsent: ((accepted: boolean) => void) | null = null

/** What automatic mode leaves to the user, and what it will send later: both with the reason. */
export const autoQueue = loadable(async () => {
  if (!store.status) await loadAutoStatus()
  if (!store.status?.on || !has('WaitingJobs')) return { yours: [], later: [] }
  const [yours, later] = await Promise.all([appApi.applyYourselfJobs(), appApi.waitingJobs()])
  return { yours, later }
})

export async function loadAutoStatus(): Promise<void> {
  try {
    store.status = await appApi.getAutoStatus()
    store.error = ''
  } catch (failure) {
    store.error = failureText(failure)
  }
}

/** Loads the status and follows it until the returned function is called. */
export function watchAutoStatus(): () => void {
  void loadAutoStatus()
  return onAppEvent('auto:status', (now) => {
    const before = store.status
    store.status = now
    if (now.sentToday > (before?.sentToday ?? 0)) void refreshAccountCheck()
    const isNewPause = now.pauseReason !== before?.pauseReason || now.pausedAt !== before.pausedAt
    if (now.paused && now.pauseReason !== 'user' && isNewPause) {
      usageEvents.record('auto_mode_paused', { by: now.pauseReason || 'unknown' })
    }
  })
}

/** On which sites automatic mode sends: the user applies on all others. */
export const sitesText = (sites: readonly string[]): string =>
  messages.auto.limits.sites(sites.map(sourceLabel).sort())

/** A job like this is sent without another question, as soon as it waits in the queue. */
export function maySendByItself({ autoSend, dealbreaker, score }: JobView): boolean {
  const { autoThreshold } = profileStore.profile.automation
  return !!store.status?.on && !store.status.paused && autoSend && !dealbreaker && (score ?? 0) >= autoThreshold
}

async function act(name: 'pause' | 'resume' | 'confirm', task: () => Promise<AutoStatus>): Promise<boolean> {
  if (store.busy) return false
  store.busy = name
  store.error = ''
  try {
    store.status = await task()
    return true
  } catch (failure) {
    store.error = failureText(failure)
    const status = await appApi.getAutoStatus().catch(() => null)
    if (status) store.status = status
    return false
  } finally {
    store.busy = ''
  }
}

export async function pauseAutoMode(): Promise<void> {
  usageEvents.record('auto_mode_paused', { by: 'user' })
  await act('pause', appApi.pauseAuto)
}

export async function resumeAutoMode(): Promise<void> {
  usageEvents.record('auto_mode_resumed')
  await act('resume', appApi.resumeAuto)
}

/** Answers whether automatic mode may be chosen on this computer, asking for the consent when it is missing. */
export async function chooseAutoMode(): Promise<boolean> {
  if (!accountStore.me) await checkAccount()
  if (!store.status) await loadAutoStatus()
  // Without a status there is no text to agree to.
  if (!store.status) return false
  return store.status.authorized || openAutoConsent()
}

/** Opens the consent dialog; answers when the user has decided. */
export function openAutoConsent(): Promise<boolean> {
  answerConsent?.(false)
  store.error = ''
  store.dialog = true
  return new Promise((resolve) => (answerConsent = resolve))
}

function closeConsent(accepted: boolean) {
  store.dialog = false
  answerConsent?.(accepted)
  answerConsent = null
}

export async function acceptAutoConsent(): Promise<void> {
  const version = store.status?.authorization.version
  if (!version || !(await act('confirm', () => appApi.acceptAutoAuthorization(version)))) return
  usageEvents.record('auto_authorization_accepted')
  closeConsent(true)
}

export function declineAutoConsent(): void {
  if (store.busy !== 'confirm') closeConsent(false)
}

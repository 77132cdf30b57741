import { shallowReactive } from 'vue'
import { onAppEvent } from '../api/events'
import { updatesApi } from '../api/updates'
import { usageEvents } from '../api/usage'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { CrashState, CrashUpload, UpdateState } from '../records'

export const updateStore = shallowReactive({
  state: null as UpdateState | null,
  loadError: '',
  checking: false,
  actionError: '',
  restarting: false,
  /** The version whose banner was hidden until the next start. */
  dismissed: '',
})

export const crashStore = shallowReactive({
  state: null as CrashState | null,
  loadError: '',
  saving: false,
  /** The banner that asks about sending reports was answered. */
  promptDone: false,
})

export async function loadUpdateState(): Promise<void> {
  try {
    const state = await updatesApi.getUpdateState()
    updateStore.state = state
    updateStore.loadError = ''
    if (state.currentVersion) usageEvents.setCommon({ app_version: state.currentVersion })
  } catch (failure) {
    updateStore.loadError = failureText(failure)
  }
}

/** Runs an action of the update panel; a failure becomes `actionError`. */
async function updateAction(task: () => Promise<UpdateState | void>): Promise<boolean> {
  updateStore.actionError = ''
  try {
    const state = await task()
    if (state) updateStore.state = state
    return true
  } catch (failure) {
    updateStore.actionError = failureText(failure)
    return false
  }
}

export async function checkForUpdates(): Promise<void> {
  if (updateStore.checking) return
  updateStore.checking = true
  await updateAction(updatesApi.checkForUpdates)
  updateStore.checking = false
}

export const setAutoUpdateCheck = (on: boolean): Promise<boolean> =>
  updateAction(() => updatesApi.setAutoUpdateCheck(on))

export async function restartToUpdate(): Promise<void> {
  if (updateStore.restarting) return
  updateStore.restarting = true
  await updateAction(updatesApi.restartToUpdate)
  updateStore.restarting = false
}

export const openReleasePage = (): Promise<boolean> => updateAction(updatesApi.openReleasePage)

/** What the update banner offers, or none when it stays away. */
export function updateBannerAction(state: UpdateState | null, hidden: string): 'restart' | 'download' | null {
  if (!state?.latestVersion || state.latestVersion === hidden) return null
  if (state.status === 'ready') return 'restart'
  return state.status === 'available' && state.action === 'download' ? 'download' : null
}

export function updateStatusText(state: UpdateState): string {
  const texts = messages.updates.status
  switch (state.status) {
    case 'disabled':
      return state.disabledReason || texts.disabled
    case 'checking':
      return texts.checking
    case 'up_to_date':
      return texts.upToDate
    case 'available':
      return texts.available(state.latestVersion)
    case 'downloading':
      return texts.downloading(state.latestVersion, Math.round(state.progress * 100))
    case 'waiting':
      return texts.waiting(state.latestVersion)
    case 'ready':
      return texts.ready(state.latestVersion)
    case 'error':
      return state.error ? texts.errorWith(state.error) : texts.error
    default:
      return texts.never
  }
}

async function crashAction(task: () => Promise<CrashState>): Promise<boolean> {
  try {
    crashStore.state = await task()
    crashStore.loadError = ''
    return true
  } catch (failure) {
    crashStore.loadError = failureText(failure)
    return false
  }
}

export const loadCrashState = (): Promise<boolean> => crashAction(updatesApi.getCrashState)

async function changeCrashState(task: () => Promise<CrashState>): Promise<boolean> {
  if (crashStore.saving) return false
  crashStore.saving = true
  const done = await crashAction(task)
  crashStore.saving = false
  return done
}

export const setCrashUpload = (upload: CrashUpload): Promise<boolean> =>
  changeCrashState(() => updatesApi.setCrashUpload(upload))

export const deleteCrashReports = (): Promise<boolean> => changeCrashState(updatesApi.deleteCrashReports)

let wired = false

/** Loads both states and follows their events, once in the page's life. */
export function startUpdateWiring(): void {
  if (wired) return
  wired = true
  void loadUpdateState()
  void loadCrashState()
  onAppEvent('update:state', (state) => (updateStore.state = state))
  onAppEvent('crash:state', (state) => (crashStore.state = state))
}

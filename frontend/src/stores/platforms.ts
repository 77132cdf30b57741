import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { failureText } from '../lib/failures'
import { capitalised } from '../lib/labels'
import { poll } from '../lib/poll'
import { messages } from '../messages'
import type { Integration, PlatformIntegrations } from '../records'

/** What fills in applications on each job site: its versions, and what becomes of newer ones. */
export const platformStore = shallowReactive({
  state: null as PlatformIntegrations | null,
  loadError: '',
  actionError: '',
  /** What runs: "check", "all", "reset", "auto", "beta", or "update:" and "retry:" with an id. */
  busy: '',
})
const store = platformStore

let loading = false
let loadedAt = 0
/** Raised by every action: a load that began before it tells of the past. */
let generation = 0

export async function loadPlatforms(): Promise<void> {
  if (loading) return
  loading = true
  const mine = generation
  loadedAt = Date.now()
  try {
    const state = await appApi.getPlatformIntegrations()
    if (mine !== generation) return
    store.state = state
    store.loadError = ''
  } catch (failure) {
    if (mine === generation) store.loadError = failureText(failure)
  } finally {
    loading = false
  }
}

async function act(name: string, task: () => Promise<PlatformIntegrations>, say: (error: string) => string) {
  if (store.busy) return
  generation++
  store.busy = name
  store.actionError = ''
  try {
    store.state = await task()
    store.loadError = ''
  } catch (failure) {
    store.actionError = say(failureText(failure))
  } finally {
    generation++
    store.busy = ''
  }
  // What failed may have changed something all the same.
  if (store.actionError) await loadPlatforms()
}

export const checkPlatforms = (): Promise<void> =>
  act('check', appApi.checkPlatformIntegrationUpdates, messages.platform.checkFailed)
export const updatePlatform = ({ id, name, availableDigest, availablePolicy }: Integration): Promise<void> =>
  act(
    `update:${id}`,
    () => appApi.updatePlatformIntegration(id, availableDigest, availablePolicy),
    (error) => messages.platform.installFailed(name, error),
  )
export const retryPlatform = ({ id, name }: Integration): Promise<void> =>
  act(
    `retry:${id}`,
    () => appApi.retryPlatformIntegration(id),
    (error) => messages.platform.retryFailed(name, error),
  )
export const updateAllPlatforms = (): Promise<void> =>
  act('all', appApi.updateAllPlatformIntegrations, messages.platform.updateAllFailed)
export const resetPlatforms = (): Promise<void> =>
  act('reset', appApi.resetPlatformIntegrationCache, messages.platform.resetFailed)
export const setPlatformAutoUpdate = (on: boolean): Promise<void> =>
  act('auto', () => appApi.setPlatformIntegrationAutoUpdate(on), messages.platform.autoUpdateFailed)
export const setPlatformBeta = (on: boolean): Promise<void> =>
  act('beta', () => appApi.setPlatformIntegrationBeta(on), messages.platform.betaFailed)

const isUnderWay = () =>
  !!store.busy ||
  !!store.state?.checking ||
  store.state?.recipes === 'downloading' ||
  !!store.state?.integrations.some(({ status }) => status === 'downloading')

let watchers = 0
let endPolling = () => {}

/** Follows the state while somebody looks; answers the function that ends it. */
export function watchPlatforms(): () => void {
  void loadPlatforms()
  if (watchers++ === 0) {
    endPolling = poll(2_000, async () => {
      if (!store.state || isUnderWay() || Date.now() - loadedAt >= 30_000) await loadPlatforms()
    })
  }
  return () => {
    if (--watchers === 0) endPolling()
  }
}

// ——— For whoever fills in forms

const fillerOf = (adapterId: string) => store.state?.integrations.find(({ id }) => id === adapterId)

/** How the user knows the part that filled in a form. */
export function fillerName(adapterId: string): string {
  const bare = adapterId.replace(/^firstparty\./, '')
  return fillerOf(adapterId)?.name ?? capitalised(bare)
}

/** A newer version waits until the user allows it to reach other sites. */
export const fillerNeedsApproval = (adapterId: string): boolean => fillerOf(adapterId)?.requiresApproval ?? false

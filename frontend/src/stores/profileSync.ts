import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { has } from '../api/bridge'
import { usageEvents } from '../api/usage'
import { friendlyAccountError } from '../lib/accountTexts'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { SyncResult, SyncStatus } from '../records'
import { accountStore, onAccountEntered, onAccountLeft } from './account'
import { adoptUnderEdits, inTurn } from './autosave'
import { bankEntries, loadBankStatus } from './bank'
import { formAnswers } from './formAnswers'
import { showNextPerson } from './linkedInPerson'
import { loadOnboarding, onboardingStore } from './onboarding'
import { profileStore } from './profile'
import { scheduleRefresh } from './refresh'
import { refreshSettings } from './settings'

const fresh = () => ({
  status: null as SyncStatus | null,
  conflict: null as SyncStatus['conflict'],
  /** "Decide later" was chosen for this conflict. */
  conflictDeferred: false,
  other: null as SyncStatus['other'],
  /** A choice between two profiles is being carried out. */
  resolving: '',
  welcomeBack: '',
  lastOutcome: '',
  /** The account's profile is looked for after a sign-in; */
  checking: false,
  /** and couldn't be looked for. */
  checkFailed: false,
  error: '',
  /** The preference or the deletion is being saved. */
  busy: false,
})

/** The profile that follows the account, and what the user must decide about it. */
export const syncStore = shallowReactive(fresh())
const store = syncStore

// The first look begins with the sign-in itself: nothing else shows in between.
onAccountEntered(checkSyncAfterSignIn)
onAccountLeft(() => Object.assign(store, fresh()))

const isNews = (outcome: string) => ['restored', 'merged', 'conflict'].includes(outcome)

/** Reads what the sync has changed; what the user has typed meanwhile stays. */
async function readNews(): Promise<void> {
  await inTurn(async () => {
    const state = await appApi.getState()
    if (JSON.stringify(state.profile) !== profileStore.saved) adoptUnderEdits(state)
    else void refreshSettings()
    // Who has finished the first run on another computer needn't do it again.
    if (state.completed && !onboardingStore.completed) await loadOnboarding()
  }).catch(() => undefined)
  formAnswers.version++
  if (bankEntries.loaded) void bankEntries.load()
  void loadBankStatus()
  scheduleRefresh()
}

function adopt(status: SyncStatus): void {
  store.status = status
  store.conflict = status.conflict
  store.other = status.other
}

/** Takes over how a sync has ended; also the handler of "profile:sync". */
export async function handleSyncOutcome({ outcome, name, status }: SyncResult): Promise<void> {
  adopt(status)
  store.lastOutcome = outcome
  store.error = ''
  if (outcome === 'conflict') store.conflictDeferred = false
  // Where his profile stood already, changes from another computer come without a word.
  const known = name && name === profileStore.profile.basics.name.trim().split(/\s+/)[0]
  const isWelcome = outcome === 'restored' && (!known || store.checking || !!store.resolving)
  if (isNews(outcome)) await (store.checking ? loadOnboarding() : readNews())
  if (isWelcome && !onboardingStore.catchUpOpen) {
    store.welcomeBack = name ? messages.sync.welcomeBackName(name) : messages.sync.welcomeBack
  }
}

/** Looks for the account's profile. The sign-in gate stays until this has ended well. */
export async function checkSyncAfterSignIn(): Promise<void> {
  if (!has('ReconcileProfile')) return
  store.checking = true
  try {
    await handleSyncOutcome(await appApi.reconcileProfile())
    store.checkFailed = false
  } catch (failure) {
    store.lastOutcome = ''
    store.error = friendlyAccountError(failure)
    store.checkFailed = true
  } finally {
    store.checking = false
  }
}

/** Goes on without the account's profile; it comes when the service can be reached. */
export function setUpHere(): void {
  store.checkFailed = false
  store.error = ''
}

/** A failure is the dialog's to show, as with the next one. */
export async function resolveConflictChoice(choice: 'local' | 'server'): Promise<void> {
  if (store.resolving) return
  store.resolving = choice
  const isOthers = choice === 'server' && store.conflict?.whole
  try {
    await handleSyncOutcome(await appApi.resolveProfileConflict(choice))
    if (isOthers && !store.conflict) showNextPerson()
    // What the other computer added is there now, too.
    if (choice === 'local') await readNews()
  } finally {
    store.resolving = ''
  }
}

export async function resolveOtherProfileChoice(choice: 'use' | 'fresh'): Promise<void> {
  if (store.resolving) return
  store.resolving = choice
  try {
    await handleSyncOutcome(await appApi.resolveOtherProfile(choice))
    store.other = null
    if (choice === 'fresh') {
      showNextPerson()
      await loadOnboarding()
    }
  } finally {
    store.resolving = ''
  }
}

export function deferConflict(deferred: boolean): void {
  store.conflictDeferred = deferred
}

export function dismissWelcomeBack(): void {
  store.welcomeBack = ''
}

export async function loadSyncStatus(): Promise<void> {
  try {
    adopt(await appApi.getSyncStatus())
    store.error = ''
  } catch (failure) {
    store.error = failureText(failure)
  }
}

async function change(task: () => Promise<SyncStatus>): Promise<void> {
  store.busy = true
  try {
    adopt(await task())
  } finally {
    store.busy = false
  }
}

/** A failure is the caller's to show, as with the next one. */
export async function setProfileSyncFlow(on: boolean): Promise<void> {
  await change(() => appApi.setProfileSync(on))
  usageEvents.record('profile_sync_preference_updated', { enabled: on })
}

export const deleteSyncedProfileFlow = (): Promise<void> => change(appApi.deleteSyncedProfile)

/** So long without a key or a click, somebody may have worked on another computer. */
const away = 5 * 60_000

/** Looks for news from other computers when the user comes back to this one. */
export function watchForReturn(): void {
  let last = Date.now()
  const here = () => {
    const wasAway = Date.now() - last > away
    last = Date.now()
    const mayAsk = accountStore.account?.signedIn && !store.checking && !store.conflict && !store.other
    if (!wasAway || !mayAsk || !has('ReconcileProfile')) return
    // Nobody asked for it: a failure is tried again the next time.
    appApi.reconcileProfile().then(handleSyncOutcome, () => undefined)
  }
  for (const event of ['keydown', 'pointerdown', 'focus']) window.addEventListener(event, here, { capture: true })
}

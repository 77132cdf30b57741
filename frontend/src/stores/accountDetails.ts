import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { friendlyAccountError } from '../lib/accountTexts'
import type { AccountDetails, AccountSession } from '../records'
import { leaveAccount, loadAccount, onAccountLeft } from './account'

/** What the account's owner manages: name, e-mail, password and devices. */
export const accountDetailsStore = shallowReactive({
  details: null as AccountDetails | null,
  sessions: [] as AccountSession[],
  loading: false,
  error: '',
})

const store = accountDetailsStore
onAccountLeft(() => Object.assign(store, { details: null, sessions: [] }))

export async function loadAccountDetails(): Promise<void> {
  if (store.loading) return
  store.loading = true
  store.error = ''
  try {
    store.details = await appApi.getAccountDetails()
  } catch (failure) {
    store.error = friendlyAccountError(failure)
  } finally {
    store.loading = false
  }
}

// Failures of what follows are shown by the row that asked.

export async function renameAccount(name: string): Promise<void> {
  store.details = await appApi.setAccountName(name)
  await loadAccount()
}

export const changeAccountPassword = (current: string, next: string): Promise<void> =>
  appApi.changePassword(current, next)

/** Answers the confirmation link itself from a development service, an empty text otherwise. */
export const changeAccountEmail = (email: string, password: string): Promise<string> =>
  appApi.changeEmail(email.trim(), password)

export async function loadSessions(): Promise<void> {
  store.sessions = await appApi.listAccountSessions()
}

export async function revokeSession(id: string): Promise<void> {
  await appApi.revokeAccountSession(id)
  await loadSessions()
}

/** Answers how many devices were signed out. */
export async function revokeOtherAccountSessions(): Promise<number> {
  const revoked = await appApi.revokeOtherSessions()
  await loadSessions()
  return revoked
}

/** Deletes the account for good; `password` is empty for an account without one. */
export async function deleteAccountFlow(password: string): Promise<void> {
  leaveAccount(await appApi.deleteAccount(password))
}

import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { friendlyAccountError } from '../lib/accountTexts'
import { type AccountProblem, accountProblemOf, failureText, kindOf } from '../lib/failures'
import { capitalised, initials } from '../lib/labels'
import type { Account, AccountCheck } from '../records'

/** The account with the Quillon service, without which nothing is scored, tailored or answered. */
export const accountStore = shallowReactive({
  account: null as Account | null,
  loadError: '',
  /** What the service said at the last successful check. */
  me: null as AccountCheck | null,
  testing: false,
  testError: '',
  problem: null as AccountProblem | null,
  /** The service settings are being saved. */
  saving: false,
  /** The method of the sign-in that waits in the browser, empty when none does. */
  signingIn: '',
  signInError: '',
  signingOut: false,
  /** The user is signed out, but something of the account stayed on this computer. */
  leftBehind: '',
  /** The dialog that asks to sign in; `reason` completes "You need a Quillon account …". */
  prompt: { open: false, reason: '' },
})

const store = accountStore

let checkedAt = 0
let refreshing = false
/** Raised by whatever may tell of the account: an earlier answer that comes late counts no more. */
let generation = 0

/** Who is signed in, as far as it is known: the name with the e-mail under it, else the e-mail alone. */
export function signedInPerson(): { title: string; email: string; letters: string } {
  const name = store.account?.name || store.me?.user.name || ''
  const email = store.account?.email || store.me?.user.email || ''
  return { title: name || email, email: name ? email : '', letters: initials(name, email) }
}

export function applyAccount(account: Account): void {
  generation++
  store.account = account
  if (account.signedIn) {
    if (store.problem === 'signed_out') store.problem = null
    if (store.prompt.open) store.prompt = { open: false, reason: '' }
    store.leftBehind = ''
  } else {
    store.me = null
    store.problem = 'signed_out'
  }
}

export async function loadAccount(): Promise<void> {
  const mine = ++generation
  try {
    const account = await appApi.getAccount()
    if (mine !== generation) return
    store.loadError = ''
    applyAccount(account)
  } catch (failure) {
    if (mine === generation) store.loadError = failureText(failure)
  }
}

function adoptCheck(check: AccountCheck) {
  store.me = check
  store.problem = check.user.status === 'suspended' ? 'suspended' : null
}

/** Asks the service who this is. Answers whether it knows. */
export async function checkAccount(): Promise<boolean> {
  if (store.testing) return false
  store.testing = true
  store.testError = ''
  checkedAt = Date.now()
  try {
    const check = await appApi.testAccount()
    adoptCheck(check)
    usageEvents.identify(check.user.id)
    return true
  } catch (failure) {
    store.me = null
    store.testError = failureText(failure)
    noteAccountProblem(failure)
    return false
  } finally {
    store.testing = false
  }
}

/** Repeats the check quietly, unless the last one is younger than this many milliseconds. */
export async function refreshAccountCheck(youngest = 0): Promise<void> {
  if (!store.account?.signedIn || !store.me || store.testing || refreshing || Date.now() - checkedAt < youngest) return
  refreshing = true
  const startedAt = (checkedAt = Date.now())
  try {
    const check = await appApi.testAccount()
    if (checkedAt === startedAt && !store.testing && store.account?.signedIn) adoptCheck(check)
  } catch (failure) {
    if (kindOf(failure) === 'signed_out') await loadAccount()
  } finally {
    refreshing = false
  }
}

export async function reloadAccountAndCheck(): Promise<void> {
  await loadAccount()
  if (store.account?.signedIn) await checkAccount()
}

/** Every failure that may tell of the account goes through here. */
export const noteAccountProblem = (failure: unknown): void => adoptAccountProblem(accountProblemOf(failure))

export function adoptAccountProblem(problem: AccountProblem | null): void {
  if (!problem) return
  store.problem = problem
  if (problem === 'signed_out') void loadAccount()
}

/** Saves the service's address and the development key. A failure is the caller's to show. */
export async function saveServiceSettings(address: string, key: string, clearKey: boolean): Promise<void> {
  store.saving = true
  try {
    applyAccount(await appApi.saveAccount({ apiUrl: address.trim(), apiKey: key.trim(), clearKey }))
    store.me = null
    store.testError = ''
  } finally {
    store.saving = false
  }
  if (store.account?.signedIn) await checkAccount()
}

const entering = new Set<() => Promise<void>>()

/** Runs with every sign-in; the app shows when it has ended. What it does before its first wait happens at once. */
export function onAccountEntered(prepare: () => Promise<void>): void {
  entering.add(prepare)
}

/** Takes over a successful sign-in; usage events learn the method when the service confirms the account. */
export async function enterAccount(account: Account, method: string): Promise<boolean> {
  applyAccount(account)
  const prepared = Promise.all([...entering].map((prepare) => prepare()))
  store.testError = ''
  store.signInError = ''
  await prepared
  const known = await checkAccount()
  if (known) usageEvents.record('account_signed_in', { sign_in_method: method })
  return known
}

/** Signs in on a page in the user's browser, which may take minutes. Answers whether it worked. */
export async function signInWithBrowser(method = 'login'): Promise<boolean> {
  if (store.signingIn) return false
  store.signingIn = method
  store.signInError = ''
  try {
    const account = await appApi.signIn(method)
    await enterAccount(account, method)
    return true
  } catch (failure) {
    if (kindOf(failure) !== 'sign_in_stopped') store.signInError = friendlyAccountError(failure)
    return false
  } finally {
    store.signingIn = ''
  }
}

export const cancelBrowserSignIn = (): Promise<void> => appApi.cancelSignIn().catch(() => undefined)

/** A failure is the caller's to show. */
export async function signInWithPasswordFlow(email: string, password: string): Promise<void> {
  await enterAccount(await appApi.signInWithPassword(email.trim(), password), 'password')
}

const leaving = new Set<() => void>()

/** Runs when the account is left, so that nothing of it stays behind in another store. */
export function onAccountLeft(forget: () => void): void {
  leaving.add(forget)
}

export function leaveAccount(account: Account): void {
  applyAccount(account)
  usageEvents.reset()
  store.me = null
  store.testError = ''
  for (const forget of leaving) forget()
}

/** A failure is the caller's to show, unless the user is signed out all the same. */
export async function signOutFlow(): Promise<void> {
  if (store.signingOut) return
  store.signingOut = true
  try {
    leaveAccount(await appApi.signOut())
  } catch (failure) {
    const account = await appApi.getAccount().catch(() => null)
    if (!account || account.signedIn) throw failure
    leaveAccount(account)
    const text = failureText(failure)
    store.leftBehind = capitalised(text)
  } finally {
    store.signingOut = false
  }
}

export function openAccountPrompt(reason = ''): void {
  store.prompt = { open: true, reason }
}

export function closeAccountPrompt(): void {
  if (store.signingIn) void cancelBrowserSignIn()
  store.prompt = { open: false, reason: '' }
}

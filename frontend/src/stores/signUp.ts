import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { messages } from '../messages'
import type { PendingSignUp } from '../records'
import { enterAccount } from './account'

const emptyForm = () => ({ name: '', email: '', password: '' })

/** A new account that waits for its e-mail address to be confirmed. */
export const signUpStore = shallowReactive({
  pending: null as PendingSignUp | null,
  /** Kept to send the confirmation again. It lives in the page's memory and nowhere else. */
  form: emptyForm(),
  checking: false,
})

const store = signUpStore

export async function startSignUp(name: string, email: string, password: string): Promise<void> {
  store.pending = await appApi.signUpWithEmail(name, email, password)
  store.form = { name, email, password }
}

export async function resendSignUp(): Promise<void> {
  const { name, email, password } = store.form
  if (!email || !password) throw new Error(messages.account.store.signUpAgain)
  store.pending = await appApi.signUpWithEmail(name, email, password)
}

/**
 * Confirms with the code from the e-mail or, without one, asks whether the link in it was opened.
 * Answers whether the user is signed in now.
 */
export async function finishSignUpFlow(code = ''): Promise<boolean> {
  if (!code && store.checking) return false
  store.checking = true
  try {
    const { signedIn, account } = await appApi.finishSignUp(code)
    if (!signedIn) return false
    store.pending = null
    store.form = emptyForm()
    if (await enterAccount(account ?? (await appApi.getAccount()), 'email')) {
      usageEvents.record('account_created', { confirmation_method: code ? 'code' : 'email_link' })
    }
    return true
  } finally {
    store.checking = false
  }
}

export async function cancelSignUpFlow(): Promise<void> {
  store.pending = null
  store.form = emptyForm()
  await appApi.cancelSignUp().catch(() => undefined)
}

/** Answers the link itself from a development service, an empty text otherwise. */
export const sendPasswordResetFlow = (email: string): Promise<string> => appApi.sendPasswordReset(email.trim())

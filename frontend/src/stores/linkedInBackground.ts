import { shallowReactive } from 'vue'
import { appApi } from '../api/app'
import { onAppEvent } from '../api/events'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { LinkedInBackground } from '../records'

/** Whether the program can read the user's LinkedIn, and what it needs of him for that. */
export const linkedInBackgroundStore = shallowReactive({
  state: null as LinkedInBackground | null,
  error: '',
  /** What came of copying the diagnostics. */
  copied: '',
  copyFailed: false,
})
const store = linkedInBackgroundStore

export async function loadLinkedInBackground(): Promise<void> {
  try {
    store.state = await appApi.getLinkedInBackground()
  } catch (failure) {
    store.error = failureText(failure)
  }
}

let watching = false

/** Loads the state, and follows it for the rest of the page's life. */
export function watchLinkedInBackground(): void {
  void loadLinkedInBackground()
  if (watching) return
  watching = true
  onAppEvent('linkedin:background', (state) => (store.state = state))
}

async function change(task: () => Promise<LinkedInBackground>): Promise<void> {
  store.error = ''
  try {
    store.state = await task()
  } catch (failure) {
    store.error = failureText(failure)
  }
}

/** Waits until the user has signed in, or closed the window. */
export const linkedInSignInAgain = (): Promise<void> => change(appApi.linkedInSignInAgain)
export const setLinkedInShowWindow = (show: boolean): Promise<void> => change(() => appApi.setLinkedInShowWindow(show))
/** Ends a sign-in, and a profile that is being read. */
export const cancelLinkedInRead = (): Promise<void> => appApi.cancelLinkedIn().catch(() => undefined)

/** Puts on the clipboard what helps to repair a read: how pages are built, and nothing of what they say. */
export async function copyLinkedInDiagnostics(): Promise<void> {
  store.copied = ''
  try {
    store.copied = messages.linkedin.diagnostics.copied(await appApi.copyLinkedInDiagnostics())
    store.copyFailed = false
  } catch (failure) {
    store.copied = failureText(failure)
    store.copyFailed = true
  }
}

/** LinkedIn wants to see the user. */
export const needsLinkedInSignIn = (): boolean =>
  !!store.state && (store.state.needsSignIn || store.state.signingIn || store.state.signInHere)

import { messages } from '../messages'
import type { ApplyErrorKind } from '../records'

/** The one text under which a failure is shown. Addresses and sockets of a lost connection help nobody. */
export function failureText(failure: unknown): string {
  const text = ownText(failure)
  if (recognised.diskFull.some((part) => has(text, part))) return messages.common.diskFull
  if (!has(text, recognised.unreachable)) return text
  // On this computer no internet connection is to blame.
  const here = /unreachable at (https?:\/\/(?:localhost|127(?:\.\d+){3}|\[::1\])(?::\d+)?)/i.exec(text)?.[1]
  if (!here) return messages.account.store.unreachable
  return has(text, recognised.anotherUser)
    ? messages.account.store.anotherUser(here)
    : messages.account.store.noService(here)
}

function ownText(failure: unknown): string {
  if (typeof failure === 'string') return failure || messages.common.somethingWrong
  if (typeof failure === 'object' && failure !== null && 'message' in failure) {
    const { message } = failure
    if (message !== undefined && message !== null && message !== '') return String(message)
  }
  return messages.common.somethingWrong
}

/**
 * The program's texts by which the page tells failures of its calls apart; attempts to apply have a kind. They stay
 * English in both languages, except where both are listed; a test compares them with what the program really says.
 */
export const recognised = {
  noConfirmation: 'no confirmation detected',
  batchRunning: 'apply batch is already in progress',
  otherProcess: 'another Quillon process',
  runRunning: 'a run is already in progress',
  unknownMode: 'unknown apply mode',
  notFound: 'not found',
  notSignedIn: 'not signed in',
  signedOut: 'signed out:',
  sessionEnded: 'signed out: your session ended',
  backendError: 'backend error (',
  unreachable: 'backend unreachable',
  anotherUser: 'another user of this computer answers there',
  siteBusy: "the site is busy or doesn't answer",
  diskFull: ['database or disk is full', 'no space left on device'],
  signInCancelled: 'sign-in cancelled',
  wrongPassword: 'wrong email or password',
  invalidGrant: 'invalid_grant: ',
  shuttingDown: ['the app is shutting down', 'o app está fechando'],
  restarting: ['the app is restarting to install an update', 'o app está reiniciando para instalar uma atualização'],
} as const

const has = (text: string, part: string) => text.toLowerCase().includes(part.toLowerCase())
const begins = (text: string, part: string) => text.toLowerCase().startsWith(part.toLowerCase())

/** Why an attempt to apply ended as it did, and what the user can do. */
export function applyFailure(kind: ApplyErrorKind | ''): string {
  const sentences: Record<ApplyErrorKind, string> = messages.apply.run.why
  return sentences[kind || 'failed']
}

const blocked: readonly ApplyErrorKind[] = [
  'needs_review',
  'no_dry_run',
  'outdated',
  'sent_before',
  'tailor_missing',
  'no_autofill',
  'gupy_signin',
  'solides_signin',
  'needs_account',
  'login_wall',
  'captcha',
  'captcha_in_form',
  'code',
  'needs_you',
  'requirements',
]

/** The user has to do something before this application can go. */
export const isBlocked = (kind: ApplyErrorKind | ''): boolean => kind !== '' && blocked.includes(kind)

/** Why a batch of applications didn't start, in words for the user. */
export function batchErrorText(text: string): string {
  const pid = /another Quillon process \(pid (\d+)\)/i.exec(text)?.[1]
  if (pid) return messages.jobs.batchError.otherWindow(pid)
  return has(text, recognised.batchRunning) ? messages.jobs.batchError.running : text
}

/** The status with which the Quillon service refused a request, 0 when it isn't such a failure. */
export const backendStatus = (text: string): number => Number(/backend error \((\d+)\)/i.exec(text)?.[1] ?? 0)

/** The service couldn't be reached, in the program's words or already in those for the user. */
export const isOffline = (text: string): boolean =>
  has(text, recognised.unreachable) ||
  [
    messages.account.store.unreachable,
    messages.account.store.noService(''),
    messages.account.store.anotherUser(''),
  ].some((said) => text.includes(said))

export type AccountProblem = 'signed_out' | 'invalid_key' | 'suspended'

/** The account problem that a failure text tells of, or none. */
export function accountProblemIn(text: string): AccountProblem | null {
  if (/\bnot signed in\b/i.test(text) || begins(text, recognised.signedOut) || has(text, recognised.sessionEnded)) {
    return 'signed_out'
  }
  const status = backendStatus(text)
  return status === 401 ? 'invalid_key' : status === 403 ? 'suspended' : null
}

const problems: readonly [string, (text: string) => boolean][] = [
  [
    'busy',
    (text) =>
      has(text, recognised.batchRunning) || has(text, recognised.runRunning) || has(text, recognised.otherProcess),
  ],
  ['restarting', (text) => recognised.restarting.some((part) => has(text, part))],
  ['shutting_down', (text) => recognised.shuttingDown.some((part) => has(text, part))],
  ['offline', isOffline],
  ['job_not_found', (text) => has(text, recognised.notFound)],
  ['bad_mode', (text) => has(text, recognised.unknownMode)],
]

/** The category under which usage events report a failure. */
export const problemCategory = (text: string): string =>
  accountProblemIn(text) ?? problems.find(([, matches]) => matches(text))?.[0] ?? 'error'

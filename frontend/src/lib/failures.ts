import { messages } from '../messages'
import type { ApplyErrorKind } from '../records'

/** What a failed call is about, as the program says. The page decides by these, never by a text. */
export const failureKinds = [
  'unreachable',
  'another_user',
  'signed_out',
  'wrong_password',
  'invalid_key',
  'suspended',
  'too_many',
  'service_fault',
  'refused',
  'sign_in_stopped',
  'applying',
  'applying_elsewhere',
  'searching',
  'unknown_mode',
  'not_found',
  'disk_full',
  'restarting',
  'shutting_down',
] as const
export type FailureKind = (typeof failureKinds)[number]

/** A failed call of the program. Its message is the text to show. */
export class Failure extends Error {
  readonly kind: FailureKind | ''
  /** The address that doesn't answer, the process that applies, or what the service said when it refused. */
  readonly about: string

  constructor(message: string, kind: FailureKind | '' = '', about = '') {
    super(message)
    this.kind = kind
    this.about = about
  }
}

/** A failure in words for the user. Addresses and sockets of a lost connection help nobody. */
export function worded(message: string, kind: FailureKind | '', about: string): string {
  const texts = messages.account.store
  switch (kind) {
    case 'unreachable':
    case 'another_user':
      return localServiceText(about, kind === 'another_user') || texts.unreachable
    case 'signed_out':
      return texts.signedOut
    case 'applying':
      return messages.jobs.batchError.running
    case 'applying_elsewhere':
      return messages.jobs.batchError.otherWindow(about)
    case 'disk_full':
      return messages.common.diskFull
    default:
      return message
  }
}

/** Why the service at this address can't be reached when it runs on this computer; empty for any other address. */
export function localServiceText(address: string, anotherUser: boolean): string {
  const here = /^https?:\/\/(?:localhost|127(?:\.\d+){3}|\[::1\])(?::\d+)?/i.exec(address)?.[0]
  if (!here) return ''
  return anotherUser ? messages.account.store.anotherUser(here) : messages.account.store.noService(here)
}

/** The one text under which a failure is shown. */
export function failureText(failure: unknown): string {
  if (typeof failure === 'string') return failure || messages.common.somethingWrong
  if (typeof failure === 'object' && failure !== null && 'message' in failure) {
    const { message } = failure
    if (message !== undefined && message !== null && message !== '') return String(message)
  }
  return messages.common.somethingWrong
}

export const kindOf = (failure: unknown): FailureKind | '' => (failure instanceof Failure ? failure.kind : '')

export const accountProblems = ['signed_out', 'invalid_key', 'suspended'] as const
export type AccountProblem = (typeof accountProblems)[number]

/** The account problem that a failure tells of, or none. */
export const accountProblemOf = (failure: unknown): AccountProblem | null =>
  accountProblems.find((problem) => problem === kindOf(failure)) ?? null

/** The category under which usage events report a failure. */
export function problemCategory(failure: unknown): string {
  const categories: Partial<Record<FailureKind, string>> = {
    unreachable: 'offline',
    another_user: 'offline',
    applying: 'busy',
    applying_elsewhere: 'busy',
    searching: 'busy',
    not_found: 'job_not_found',
    unknown_mode: 'bad_mode',
    restarting: 'restarting',
    shutting_down: 'shutting_down',
  }
  const kind = kindOf(failure)
  return accountProblemOf(failure) ?? ((kind && categories[kind]) || 'error')
}

/** Why an attempt to apply ended as it did, and what the user can do. */
export function applyFailure(kind: ApplyErrorKind | ''): string {
  const sentences: Record<ApplyErrorKind, string> = messages.apply.run.why
  return sentences[kind || 'failed']
}

const blocked: readonly ApplyErrorKind[] = [
  'unfilled',
  'needs_review',
  'no_dry_run',
  'outdated',
  'sent_before',
  'tailor_missing',
  'no_autofill',
  'gupy_signin',
  'solides_signin',
  'needs_account',
  'keyring',
  'login_wall',
  'captcha',
  'captcha_in_form',
  'code',
  'needs_you',
  'requirements',
]

/** The user has to do something before this application can go. */
export const isBlocked = (kind: ApplyErrorKind | ''): boolean => kind !== '' && blocked.includes(kind)

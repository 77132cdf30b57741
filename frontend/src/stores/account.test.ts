import { beforeEach, describe, expect, it, vi } from 'vitest'
import { later, settle, testProgram } from '../api/testProgram'
import { usageEvents } from '../api/usage'
import { Failure } from '../lib/failures'
import { readAccount } from '../records'
import {
  accountStore as store,
  applyAccount,
  checkAccount,
  closeAccountPrompt,
  noteAccountProblem,
  openAccountPrompt,
  refreshAccountCheck,
  signInWithBrowser,
  signInWithPasswordFlow,
  signOutFlow,
} from './account'
import { accountDetailsStore, loadAccountDetails } from './accountDetails'
import {
  acceptAutoConsent,
  autoStore,
  chooseAutoMode,
  declineAutoConsent,
  openAutoConsent,
  pauseAutoMode,
  watchAutoStatus,
} from './auto'
import { finishSignUpFlow, resendSignUp, signUpStore, startSignUp } from './signUp'

const record = vi.spyOn(usageEvents, 'record')
const sent = (name: string) => record.mock.calls.filter(([event]) => event === name).map(([, properties]) => properties)

const known = readAccount({ signedIn: true, source: 'session', email: 'ana@example.com' })
const unknown = readAccount({})
const me = (status = 'active') => ({ user: { id: 'user-1', status } })

beforeEach(() => {
  testProgram({})
  applyAccount(known)
  Object.assign(store, { me: null, problem: null, testError: '', signInError: '' })
  record.mockClear()
})

describe('signing in', () => {
  beforeEach(() => applyAccount(unknown))

  it('in the browser ends the prompt that asked for it', async () => {
    testProgram({ SignIn: known, TestAccount: me() })
    openAccountPrompt('to score jobs')
    expect(await signInWithBrowser('google')).toBe(true)
    expect(store).toMatchObject({ account: { signedIn: true }, problem: null, signingIn: '', prompt: { open: false } })
    expect(sent('account_signed_in')).toEqual([{ sign_in_method: 'google' }])
  })

  it('stands against an earlier look at the account that answers late', async () => {
    const early = later<object>()
    testProgram({ GetAccount: () => early.promise, SignInWithPassword: known, TestAccount: me() })
    noteAccountProblem(new Failure('not signed in', 'signed_out'))
    await signInWithPasswordFlow('ana@example.com', 'secret')
    early.give(unknown)
    await settle()
    expect(store).toMatchObject({ account: { signedIn: true }, problem: null })
  })

  it('can be given up without an error', async () => {
    const answer = later<object>()
    const program = testProgram({ SignIn: () => answer.promise, CancelSignIn: () => answer.fail({ message: 'sign-in cancelled', kind: 'sign_in_stopped' }) })
    openAccountPrompt()
    const signIn = signInWithBrowser()
    closeAccountPrompt()
    expect(await signIn).toBe(false)
    expect(program.count('CancelSignIn')).toBe(1)
    expect(store).toMatchObject({ signInError: '', signingIn: '' })
  })

  it('with a wrong password leaves everything as it was', async () => {
    testProgram({
      SignInWithPassword: () => Promise.reject('backend error (400): invalid_grant: wrong email or password'),
    })
    await expect(signInWithPasswordFlow(' ana@example.com ', 'x')).rejects.toThrow('wrong email or password')
    expect(store).toMatchObject({ account: { signedIn: false }, problem: 'signed_out' })
  })

  it('follows a sign-up that is confirmed by its link', async () => {
    const answers = [{ signedIn: false }, { signedIn: true, account: null }]
    const program = testProgram({
      SignUpWithEmail: { email: 'ana@example.com' },
      FinishSignUp: () => answers.shift(),
      GetAccount: known,
      TestAccount: me(),
    })
    await startSignUp('Ana', 'ana@example.com', 'a long password')
    await resendSignUp()
    expect(program.last('SignUpWithEmail')).toEqual(['Ana', 'ana@example.com', 'a long password'])
    expect(await finishSignUpFlow()).toBe(false)
    expect(await finishSignUpFlow()).toBe(true)
    expect(signUpStore).toMatchObject({ pending: null, form: { password: '' }, checking: false })
    expect(sent('account_created')).toEqual([{ confirmation_method: 'email_link' }])
    expect(JSON.stringify(record.mock.calls)).not.toContain('password')
    await expect(resendSignUp()).rejects.toThrow('Sign up again.')
  })
})

describe('the account check', () => {
  it('tells of a suspended account, and of its return', async () => {
    const answers = [me('suspended'), me()]
    testProgram({ TestAccount: () => answers.shift() })
    expect(await checkAccount()).toBe(true)
    expect(store.problem).toBe('suspended')
    await refreshAccountCheck(60_000)
    expect(store.problem).toBe('suspended')
    await refreshAccountCheck()
    expect(store.problem).toBeNull()
  })

  it('moves back to the sign-in when the session has ended', async () => {
    const program = testProgram({
      TestAccount: () => Promise.reject({ message: 'signed out', kind: 'signed_out' }),
      GetAccount: unknown,
    })
    expect(await checkAccount()).toBe(false)
    await settle()
    expect(program.count('GetAccount')).toBe(1)
    expect(store).toMatchObject({ account: { signedIn: false }, problem: 'signed_out', me: null })
  })

  it('reads problems from other failures, and no others', () => {
    noteAccountProblem(new Failure('disk full'))
    expect(store.problem).toBeNull()
    noteAccountProblem(new Failure('no such key', 'invalid_key'))
    expect(store.problem).toBe('invalid_key')
  })
})

it('leaves nothing of the account behind', async () => {
  testProgram({ SignOut: unknown, GetAccountDetails: { user: { name: 'Ana' } } })
  await loadAccountDetails()
  expect(accountDetailsStore.details?.user.name).toBe('Ana')
  await signOutFlow()
  expect(accountDetailsStore).toMatchObject({ details: null, sessions: [] })
  expect(store).toMatchObject({ me: null, signingOut: false, problem: 'signed_out' })
})

it('says that a sign-in is still stored after signing out', async () => {
  const answers = [() => Promise.reject('signed out, but the saved sign-in could not be removed: disk full')]
  testProgram({ SignOut: () => answers[0]!(), GetAccount: unknown })
  await signOutFlow()
  expect(store.account?.signedIn).toBe(false)
  expect(store.leftBehind).toBe('Signed out, but the saved sign-in could not be removed: disk full')
  testProgram({ SignOut: () => Promise.reject('the app is shutting down'), GetAccount: known })
  applyAccount(known)
  await expect(signOutFlow()).rejects.toThrow('shutting down')
  expect([store.account?.signedIn, store.leftBehind]).toEqual([true, ''])
})

describe('automatic mode', () => {
  const status = (more: object = {}) => ({ mode: 'auto', authorization: { version: 'v1' }, ...more })
  beforeEach(() => Object.assign(autoStore, { status: null, dialog: false, busy: '', error: '' }))

  it('is chosen at once where the user agreed before', async () => {
    testProgram({ TestAccount: me(), GetAutoStatus: status({ authorized: true }) })
    expect(await chooseAutoMode()).toBe(true)
    expect(autoStore.dialog).toBe(false)
  })

  it('needs the consent, which a failure doesn’t give', async () => {
    const answers = [() => Promise.reject('locked'), () => status({ authorized: true })]
    testProgram({ TestAccount: me(), GetAutoStatus: status(), AcceptAutoAuthorization: () => answers.shift()!() })
    const choice = chooseAutoMode()
    await vi.waitFor(() => expect(autoStore.dialog).toBe(true))
    await acceptAutoConsent()
    expect(autoStore).toMatchObject({ dialog: true, error: 'locked', busy: '' })
    await acceptAutoConsent()
    expect(await choice).toBe(true)
    expect(autoStore.dialog).toBe(false)
  })

  it('answers an older question with no when a new one is asked', async () => {
    const first = openAutoConsent()
    const second = openAutoConsent()
    expect(await first).toBe(false)
    declineAutoConsent()
    expect(await second).toBe(false)
  })

  it('reports a pause by the program once, and the user’s own as his', async () => {
    const program = testProgram({
      GetAutoStatus: status({ on: true }),
      PauseAuto: status({ paused: true, pauseReason: 'user' }),
    })
    const stop = watchAutoStatus()
    await settle()
    const paused = status({ paused: true, pauseReason: 'failures', pausedAt: '2026-01-01T00:00:00Z' })
    program.emit('auto:status', paused)
    program.emit('auto:status', paused)
    await pauseAutoMode()
    program.emit('auto:status', status({ paused: true, pauseReason: 'user', pausedAt: '2026-01-01T01:00:00Z' }))
    stop()
    expect(sent('auto_mode_paused')).toEqual([{ by: 'failures' }, { by: 'user' }])
  })
})

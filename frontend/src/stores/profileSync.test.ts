import { beforeEach, describe, expect, it } from 'vitest'
import { later, settle, testProgram } from '../api/testProgram'
import { readAccount, readOnboardingState, readProfile, readResumeReview } from '../records'
import { applyAccount, enterAccount } from './account'
import { loadOnboarding, onboardingStore } from './onboarding'
import { profileStore } from './profile'
import {
  checkSyncAfterSignIn,
  deferConflict,
  handleSyncOutcome,
  resolveConflictChoice,
  resolveOtherProfileChoice,
  setUpHere,
  syncStore as store,
} from './profileSync'
import { resumeImportStore } from './resumeImport'
import { applyReview, decideAll, resumeReviewStore, reviewResumeFlow, setDecision, undoReview } from './resumeReview'

const profile = (headline: string, name = 'Ana Souza') => readProfile({ basics: { name, headline } })
const state = (headline: string, name?: string) =>
  readOnboardingState({ profile: profile(headline, name), completed: true, hasResume: true })
const conflict = { serverUpdatedAt: '2026-12-25T10:00:00Z', serverDevice: 'desk', serverVersion: 2, differences: [] }
const result = (outcome: string, status = {}, name = '') =>
  ({ outcome, name, status: { enabled: true, ...status } }) as unknown as Parameters<typeof handleSyncOutcome>[0]

const account = readAccount({ signedIn: true, source: 'session', email: 'ana@example.com' })
const fresh = { ...store }
beforeEach(() => {
  Object.assign(store, fresh)
  applyAccount(account)
})

describe('the profile in the account', () => {
  it('is looked for with the sign-in, before anything else shows', async () => {
    const answer = later<unknown>()
    const program = testProgram({
      ReconcileProfile: () => answer.promise,
      GetState: state('Engineer'),
      TestAccount: { user: { id: 'u' } },
    })
    const entered = enterAccount(account, 'google')
    expect(store.checking).toBe(true)
    answer.give(result('restored', {}, 'Ana'))
    await entered
    expect(store).toMatchObject({ checking: false, lastOutcome: 'restored' })
    expect(store.welcomeBack).toContain('Welcome back, Ana')
    expect([onboardingStore.completed, profileStore.profile.basics.headline]).toEqual([true, 'Engineer'])
    expect(program.count('TestAccount')).toBe(1)
  })

  it('may be done without when it cannot be looked for', async () => {
    testProgram({ ReconcileProfile: () => Promise.reject('the database is locked') })
    await checkSyncAfterSignIn()
    expect(store).toMatchObject({ checking: false, checkFailed: true, error: 'The database is locked.' })
    setUpHere()
    expect(store.checkFailed).toBe(false)
  })

  it('takes over news from another computer under what is being typed', async () => {
    testProgram({ GetState: () => current })
    let current = state('Engineer')
    await loadOnboarding()
    profileStore.profile.basics.phone = '111'
    current = state('Team lead')
    await handleSyncOutcome(result('restored', {}, 'Ana'))
    expect(profileStore.profile.basics).toMatchObject({ headline: 'Team lead', phone: '111' })
    expect(store.welcomeBack).toBe('')
    await handleSyncOutcome(result('restored', {}, 'Bruno'))
    expect(store.welcomeBack).toContain('Bruno')
  })

  it('asks again only for a new conflict, and keeps the question when the choice fails', async () => {
    testProgram({ GetState: state('Engineer'), ResolveProfileConflict: () => Promise.reject('the database is locked') })
    await handleSyncOutcome(result('conflict', { conflict }))
    deferConflict(true)
    await handleSyncOutcome(result('in_sync', { conflict }))
    expect(store.conflictDeferred).toBe(true)
    await handleSyncOutcome(result('conflict', { conflict }))
    expect(store.conflictDeferred).toBe(false)
    await expect(resolveConflictChoice('local')).rejects.toThrow('the database is locked')
    expect(store).toMatchObject({ conflict, resolving: '' })
  })

  it("begins anew after another person's profile", async () => {
    const nobody = readOnboardingState({ profile: profile('', ''), step: 'linkedin' })
    const program = testProgram({ GetState: nobody, ResolveOtherProfile: result('none') })
    await handleSyncOutcome(result('other_account', { other: { name: 'Bruno Lima' } }))
    expect(store.other).toEqual({ name: 'Bruno Lima' })
    onboardingStore.maxIndex = 5
    await resolveOtherProfileChoice('fresh')
    expect(program.last('ResolveOtherProfile')).toEqual(['fresh'])
    expect(store.other).toBeNull()
    expect([profileStore.profile.basics.name, onboardingStore.maxIndex]).toEqual(['', 0])
  })
})

describe('a later résumé', () => {
  const change = (id: string) => ({ id, section: 'skills', field: 'skill', kind: 'added', new: id })
  const review = (...ids: string[]) => readResumeReview({ token: 't', file: 'cv.pdf', changes: ids.map(change) })

  beforeEach(async () => {
    testProgram({ GetState: state('Engineer') })
    await loadOnboarding()
  })

  it('sends what was decided, and can be taken back', async () => {
    const answers = [
      { state: state('Engineer'), outcome: 'changed', review: review('b', 'c') },
      { state: state('Engineer'), outcome: 'applied', applied: 1 },
    ]
    const program = testProgram({
      PreviewResumeImport: review('a', 'b'),
      ApplyResumeImport: () => answers.shift(),
      UndoResumeImport: state('Engineer'),
    })
    await reviewResumeFlow()
    decideAll('accept')
    setDecision('b', { action: 'edit', value: 'Rust' })
    await applyReview()
    expect(resumeReviewStore).toMatchObject({ changed: true, decisions: { b: { value: 'Rust' } } })
    expect(Object.keys(resumeReviewStore.decisions)).toEqual(['b'])
    await applyReview()
    expect(program.last('ApplyResumeImport')).toEqual(['t', [{ id: 'b', action: 'edit', value: 'Rust' }]])
    expect(resumeReviewStore).toMatchObject({ review: null, undoable: true })
    expect(resumeImportStore.added).toBe('Applied 1 change from your new resume.')
    await undoReview()
    expect(resumeReviewStore).toMatchObject({ undoable: false, note: 'Undone: your profile is back to how it was.' })
    await settle()
  })

  it('keeps the decisions when they could not be applied', async () => {
    testProgram({
      PreviewResumeImport: review('a'),
      ApplyResumeImport: () => Promise.reject('another import is already running'),
    })
    await reviewResumeFlow()
    decideAll('reject')
    await applyReview()
    expect(resumeReviewStore).toMatchObject({
      error: 'another import is already running',
      decisions: { a: { action: 'reject' } },
      applying: false,
    })
  })
})

import { beforeEach, expect, it } from 'vitest'
import { testProgram } from '../api/testProgram'
import { type Profile, readOnboardingState } from '../records'
import { loadOnboarding, onboardingStore as store } from './onboarding'
import { profileStore } from './profile'
import { finishOnboarding, goToStep, retryNav, skipSourceStep } from './wizard'

const stored = (profile: object = {}, more: object = {}) => readOnboardingState({ profile, ...more })
const echo = (profile: Profile) => stored(profile)

/** The methods of the first run, answering as if all went well. */
const wizard = (answers: object = {}) =>
  testProgram({
    GetState: stored({ basics: { name: 'Ana' } }),
    SaveProfile: echo,
    PrefillExclusions: () => stored(profileStore.profile),
    SetStep: null,
    SkipSource: null,
    CompleteOnboarding: null,
    ...answers,
  })

beforeEach(() => {
  Object.assign(store, { maxIndex: 0, navError: '', navWarning: '' })
  profileStore.busy = false
})

it.each([
  ['a new user', {}, { step: 'linkedin', introOpen: true, entered: false }],
  [
    'somebody who skipped the résumé',
    { skippedResume: true, step: 'about', furthestStep: 'about' },
    { step: 'about', introOpen: false },
  ],
  [
    'a state that was stored at the end but not completed',
    { step: 'done', furthestStep: 'done' },
    { step: 'automation', completed: false },
  ],
  [
    'somebody who finished',
    { step: 'done', completed: true },
    { step: 'done', completed: true, entered: true, introOpen: false },
  ],
])('opens for %s', async (_, state, expected) => {
  wizard({ GetState: stored({}, state) })
  await loadOnboarding()
  expect(store).toMatchObject(expected)
})

it('stays on the step when saving fails, and repeats the same move', async () => {
  const answers = [() => Promise.reject('disk full'), echo]
  const program = wizard({ SaveProfile: (profile: Profile) => answers.shift()!(profile) })
  await loadOnboarding()
  store.step = 'about'
  profileStore.profile.basics.name = 'Ana Ribeiro'
  expect(await goToStep('review')).toBe(false)
  expect(store).toMatchObject({ step: 'about', navError: "Couldn't save your changes: disk full" })
  expect(profileStore.busy).toBe(false)
  expect(profileStore.profile.basics.name).toBe('Ana Ribeiro')
  await retryNav()
  expect(store).toMatchObject({ step: 'review', navError: '' })
  expect(program.last('SetStep')).toEqual(['review'])
})

it('asks for the excluded companies once when the review is left', async () => {
  const program = wizard()
  await loadOnboarding()
  store.step = 'review'
  await Promise.all([goToStep('answers'), goToStep('about')])
  expect(program.count('PrefillExclusions')).toBe(1)
  expect(store.step).toBe('answers')
})

it('moves on when only the place can’t be remembered', async () => {
  wizard({ SetStep: () => Promise.reject('locked'), SkipSource: null })
  await loadOnboarding()
  expect(await skipSourceStep('resume', 'about')).toBe(true)
  expect([store.step, profileStore.skippedResume]).toEqual(['about', true])
  expect(store.navWarning).toBe("Couldn't save your place for next time: locked")
})

it('ends in the closing screen', async () => {
  wizard()
  await loadOnboarding()
  expect(await finishOnboarding()).toBe(true)
  expect(store).toMatchObject({ completed: true, entered: false, step: 'done' })
})

import { expect, it } from 'vitest'
import { later, settle, testProgram } from '../api/testProgram'
import { newExperience, readOnboardingState } from '../records'
import { loadOnboarding } from './onboarding'
import { dismissGapFlow, profileStore } from './profile'
import { findGaps, isFlagged, reviewGapsStore, shownGaps } from './reviewGaps'

const gap = (id: string, field: string) => ({ id, field, issue: `${id} is weak`, suggestion: '' })

it('checks what is saved, and marks the fields that it found', async () => {
  const answer = later<object[]>()
  const program = testProgram({
    GetState: readOnboardingState({ profile: { experience: [{ company: 'A' }, { company: 'B' }] } }),
    SaveProfile: (profile: object) => readOnboardingState({ profile }),
    ReviewProfile: () => answer.promise,
    DismissGap: null,
  })
  await loadOnboarding()
  profileStore.profile.basics.headline = 'Engineer'
  const checking = findGaps()
  await settle()
  expect([program.count('SaveProfile'), reviewGapsStore.running]).toEqual([1, true])
  const checked = JSON.stringify(profileStore.profile)
  profileStore.profile.basics.headline = 'Senior engineer'
  answer.give([gap('results', 'experience.1.highlights'), gap('label', 'basics.links[0].label'), gap('headline', 'basics.headline')])
  await checking

  // Typed while the check ran: it knows nothing of that.
  expect(reviewGapsStore.checkedJson).toBe(checked)
  expect(shownGaps().flatMap(({ id, edited }) => (edited ? id : []))).toEqual(['headline'])
  const fields = [
    'experience[1].highlights',
    'experience[1]',
    'experience[0].highlights',
    'basics.links',
    'basics.link',
    'basics.headline',
  ]
  expect(fields.filter(isFlagged)).toEqual(['experience[1].highlights', 'experience[1]', 'basics.links'])

  // Remarks stay with their role, and go with it.
  const { experience } = profileStore.profile
  experience.unshift(newExperience())
  expect([isFlagged('experience[1].highlights'), isFlagged('experience[2].highlights')]).toEqual([false, true])
  const [role] = experience.splice(2, 1)
  expect(shownGaps().map(({ id }) => id)).toEqual(['label', 'headline'])
  experience.unshift(role!)
  expect(shownGaps()[0]!.field).toBe('experience[0].highlights')

  await dismissGapFlow(shownGaps()[0]!)
  expect(shownGaps().map(({ id }) => id)).toEqual(['label', 'headline'])
})

it('checks nothing while the profile can’t be saved', async () => {
  const program = testProgram({
    GetState: readOnboardingState({}),
    SaveProfile: () => Promise.reject('disk full'),
    ReviewProfile: [],
  })
  await loadOnboarding()
  profileStore.profile.basics.name = 'Ana'
  await findGaps()
  expect([program.count('ReviewProfile'), reviewGapsStore.error, profileStore.busy]).toEqual([0, 'disk full', false])
  expect(profileStore.profile.basics.name).toBe('Ana')
})

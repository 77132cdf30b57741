import { beforeEach, expect, it } from 'vitest'
import { later, settle, testProgram } from '../api/testProgram'
import { answerCommon, commonAnswer, commonLabel } from '../lib/commonQuestions'
import { languageStore } from '../messages'
import { type LearnedAnswer, newProfile, readCommonQuestion, readOnboardingState } from '../records'
import { flushAutosave } from './autosave'
import { commonQuestions, commonQuestionsLeft, onAnswersChanged, saveLearnedAnswers } from './formAnswers'
import { loadOnboarding } from './onboarding'
import { profileStore as store } from './profile'

const row = (key: string, answer: string) => ({ key, question: key, answer, optional: false, derived: false })
const stored = (name: string, ...answers: object[]) => readOnboardingState({ profile: { basics: { name }, answers } })
const asked = [{ key: 'over_18', question: '18 or older?', input: 'yesno', options: ['Yes', 'No'] }]

beforeEach(async () => {
  testProgram({ GetState: stored('Ana'), CommonQuestions: { questions: asked } })
  await loadOnboarding()
  await settle()
})

it('never saves the profile over an answer that is being learned', async () => {
  const learned = later<object>()
  const program = testProgram({
    SaveFieldAnswers: () => learned.promise,
    SaveProfile: (profile: object) => readOnboardingState({ profile }),
    CommonQuestions: { questions: asked },
  })
  const saving = saveLearnedAnswers([{ label: 'Kafka?' } as LearnedAnswer])
  await settle()
  store.profile.basics.name = 'Ana Ribeiro'
  const autosave = flushAutosave()
  await settle()
  expect(program.count('SaveProfile')).toBe(0)
  learned.give(stored('Ana', row('q_1', '5 years')))
  await Promise.all([saving, autosave])
  expect(program.last('SaveProfile')).toMatchObject([
    { basics: { name: 'Ana Ribeiro' }, answers: [{ answer: '5 years' }] },
  ])
})

it('takes over what somebody else learned, under the user’s hands', async () => {
  testProgram({ GetState: stored('Ana', row('q_1', 'Yes')), CommonQuestions: { questions: asked } })
  store.profile.basics.name = 'Ana Ri'
  onAnswersChanged()
  await settle()
  expect(store.profile).toMatchObject({ basics: { name: 'Ana Ri' }, answers: [{ answer: 'Yes' }] })
})

it('counts the common questions that are still open, at once', async () => {
  expect(commonQuestionsLeft()).toBe(1)
  answerCommon(commonQuestions.data![0]!, 'Yes', store.profile)
  expect(commonQuestionsLeft()).toBe(0)
})

it('keeps common answers where the profile has them', () => {
  const profile = newProfile()
  profile.languages = [{ name: 'English', level: 'Full professional' }]
  const question = (more: object) => readCommonQuestion({ key: 'k', question: 'K?', ...more })
  const english = question({
    key: 'language_level:english',
    bind: 'language',
    language: 'english',
    options: ['Fluent'],
    value: 'Fluent',
  })
  expect(commonAnswer(english, profile)).toBe('Fluent')
  answerCommon(english, 'Native', profile)
  expect(profile.languages).toEqual([{ name: 'English', level: 'Native' }])
  answerCommon(question({ bind: 'salary' }), '90,000', profile)
  expect(profile.preferences.salaryMin).toBe(90_000)

  const free = question({ suggested: 'Brazil', value: 'Brazil' })
  expect(commonAnswer(free, profile)).toBe('Brazil')
  answerCommon(free, 'Portugal ', profile)
  expect(commonAnswer(free, profile)).toBe('Portugal ')
  answerCommon(free, '', profile)
  expect(commonAnswer(free, profile)).toBe('Brazil')

  const permission = question({ key: 'work_authorization:pt', question: 'Authorized to work in Portugal?' })
  const amount = question({ question: 'Salary expectation', input: 'amount', currency: 'BRL' })
  expect([english, permission, amount].map((one) => commonLabel(one, profile))).toEqual([
    'English level',
    'Authorized to work in Portugal?',
    'Salary expectation (BRL)',
  ])
  languageStore.id = 'pt-BR'
  expect(commonLabel(english, profile)).toBe('Nível de inglês')
  languageStore.id = 'en'
})

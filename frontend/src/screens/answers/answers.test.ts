import { expect, it } from 'vitest'
import { readFieldResult } from '../../records'
import { profileStore } from '../../stores/profile'
import { fitting, isListed, learnedFrom, payHint, picked } from './answer'
import { currentAnswer } from './runAnswers'

const field = (more: object = {}) => readFieldResult({ label: 'Kafka?', fieldType: 'text', ...more })
const known = (value: string) => ({ answered: true, value })
const unknown = { answered: false, value: '' }

it.each([
  ['nobody knows more than the form', field({ value: 'x' }), unknown, unknown, undefined, null],
  ['the user answered, and the program thinks about it', field(), unknown, unknown, '5 years', '5 years'],
  ['the program put his answer into its own words', field(), known('5'), unknown, '5 years', '5'],
  ['it was learned elsewhere since', field(), known('5'), known('5'), undefined, '5'],
  ['the same answer as before', field({ value: '4' }), known('5'), known('5 '), undefined, null],
  ['it changed while he looked on', field({ value: '4' }), known('6'), known('5'), undefined, '6'],
  ['it stays blank from now on', field({ value: '4' }), known(''), known('5'), undefined, ''],
  ['the AI wrote it before', field({ value: 'x', source: 'llm' }), known('5'), known('5'), undefined, '5'],
  ['the profile answered it', field({ value: '4', source: 'profile' }), known('4'), known('4'), undefined, null],
  ['he corrected the profile’s answer', field({ value: '4', source: 'profile' }), known('5'), known('4'), '5', '5'],
  [
    'the form refused the field',
    field({ source: 'skipped', err: 'no', required: true }),
    known('5'),
    known('5'),
    undefined,
    null,
  ],
])('shows the news of a field: %s', (_, of, now, first, saved, answer) =>
  expect(currentAnswer(of, now, first, saved)).toBe(answer),
)

it('offers a form no value that it hasn’t', () => {
  const choice = { fieldType: 'select', options: ['Yes ', 'No', 'No'] }
  expect([fitting(field(choice), 'yes'), fitting(field(choice), 'Perhaps')]).toEqual(['Yes', ''])
  const ticks = { fieldType: 'checkbox', options: ['Go', 'Go, Rust', 'Java'] }
  expect(fitting(field(ticks), 'Java, Go')).toBe('Go, Java')
  const visa = ['No', 'Yes', 'Yes, with a visa']
  expect(['Yes, with a visa', 'Perhaps, Yes', 'Yes, Yes, with a visa'].map((value) => picked(visa, value))).toEqual([
    ['Yes, with a visa'],
    ['Yes'],
    ['Yes', 'Yes, with a visa'],
  ])
  expect(['true', 'Sim', 'No', ''].map((value) => fitting(field({ fieldType: 'checkbox' }), value))).toEqual([
    'Yes',
    'Yes',
    '',
    '',
  ])
})

it('says for what time and in which currency pay is asked', () => {
  const pay = { intent: 'salary', currency: 'BRL' }
  expect(payHint(field({ ...pay, key: 'desired_salary:brl_month' }))).toBe('For a month, BRL')
  expect(payHint(field({ ...pay, key: 'desired_salary:brl' }))).toBe('For a year, BRL')
  expect(payHint(field({ intent: 'salary', key: 'desired_salary' }))).toBe('For a year')
  expect(payHint(field({ intent: 'email', key: 'email' }))).toBe('')
})

it('lets only the number of something that his profile lists hold for every employer', () => {
  profileStore.profile.certifications = ['RN, Pennsylvania', 'COREN-SP']
  const asked = ['RN license number', 'Número do COREN', 'State license #', 'Why do you want to be an RN here?']
  expect(asked.map((label) => isListed(field({ label })))).toEqual([true, true, false, false])
  expect(isListed(field({ label: 'RN license number', fieldType: 'radio' }))).toBe(false)
  profileStore.profile.certifications = []
})

it('sends back what an answer holds for, and remembers nothing but consents', () => {
  const scope = { country: 'de', currency: 'EUR', company: 'Acme' }
  const typed = { value: ' Yes ', remember: true }
  expect(learnedFrom(field({ intent: 'salary', ...scope }), typed, 'job')).toMatchObject({
    ...scope,
    value: 'Yes',
    remember: false,
    jobId: 'job',
  })
  expect(learnedFrom(field({ intent: 'recruitment_data_consent' }), typed, '').remember).toBe(true)
})

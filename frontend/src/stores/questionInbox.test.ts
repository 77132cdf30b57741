import { expect, it } from 'vitest'
import { readInboxQuestion } from '../records'
import { steadyOrder } from './questionInbox'

const question = (id: string, ...labels: string[]) =>
  readInboxQuestion({ id, label: labels[0], forms: labels.map((label) => ({ label, fieldType: 'text' })) })

it('keeps the questions where they are while he answers them', () => {
  const inOrder = steadyOrder()
  const ids = (...questions: ReturnType<typeof question>[]) => inOrder(questions).map(({ id }) => id)
  const [pay, visa, start] = [question('a', 'Pay?'), question('b', 'Visa?', 'A visa?'), question('c', 'Start?')]
  expect(ids(pay, visa, start)).toEqual(['a', 'b', 'c'])
  // One was answered, a new one has come, and another got its id from the next job that asks it.
  expect(ids(question('d', 'Why us?'), start, question('e', 'A visa?'))).toEqual(['e', 'c', 'd'])
})

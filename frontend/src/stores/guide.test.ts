import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { readAccount } from '../records'
import { answerWelcome, bindGuideToAccount, guideStore, keepProgress } from './guide'

const account = (email: string) => readAccount({ signedIn: true, apiUrl: 'https://api.example', email })
const key = 'ql.guide.v1:https%3A%2F%2Fapi.example:ana%40example.com'

let kept: Map<string, string>
beforeEach(() => {
  kept = new Map()
  vi.stubGlobal('localStorage', {
    getItem: (name: string) => kept.get(name) ?? null,
    setItem: (name: string, value: string) => void kept.set(name, value),
    removeItem: (name: string) => void kept.delete(name),
  })
  bindGuideToAccount(null)
})
afterEach(() => void vi.unstubAllGlobals())

it.each([
  ['nothing', '', [], null],
  ['what can’t be read', '{"completed":', [], null],
  [
    'a chapter that is no more',
    '{"welcomed":true,"completed":["cv","gone","basics","cv"],"resume":{"chapter":"gone","step":2}}',
    ['basics', 'cv'],
    null,
  ],
  ['a place', '{"resume":{"chapter":"cv","step":-3.5}}', [], { chapter: 'cv', step: 0 }],
])('takes up the tour from %s', (_, stored, completed, resume) => {
  if (stored) kept.set(key, stored)
  bindGuideToAccount(account('Ana@Example.com'))
  expect(guideStore.progress).toMatchObject({ completed, resume })
  expect(guideStore.welcome).toBe(!stored.includes('welcomed'))
})

it('keeps the progress of each account apart, and goes on where nothing can be kept', () => {
  bindGuideToAccount(account('ana@example.com'))
  answerWelcome('start')
  keepProgress({ completed: ['basics'] })
  bindGuideToAccount(account('rui@example.com'))
  expect(guideStore).toMatchObject({ welcome: true, progress: { completed: [] } })
  bindGuideToAccount(account('ana@example.com'))
  expect(guideStore).toMatchObject({ welcome: false, progress: { completed: ['basics'] } })

  vi.stubGlobal('localStorage', undefined)
  keepProgress({ completed: ['basics', 'cv'] })
  expect(guideStore).toMatchObject({ storageError: true, progress: { completed: ['basics', 'cv'] } })
})

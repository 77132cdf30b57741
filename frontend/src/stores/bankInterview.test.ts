import { expect, it, vi } from 'vitest'
import { later, settle, testProgram } from '../api/testProgram'
import { bankEntries } from './bank'
import * as interview from './bankInterview'
import { saveTyped } from './unsaved'

const { bankInterviewStore: store } = interview

const question = (text: string) => ({ kind: 'question', question: text, focus: { company: 'Cobalto' } })
const draft = { kind: 'draft', draft: { title: 'Ledger', action: 'Built it.' } }

const program = (answers: object) => testProgram({ ListAchievements: [], GetBankStatus: {}, ...answers })

it('turns answers into an entry, and loses none when the service or the disk fails', async () => {
  const steps: (() => unknown)[] = [
    () => question('What?'),
    () => Promise.reject('backend unreachable'),
    () => draft,
    () => question('And then?'),
  ]
  const saves: (() => unknown)[] = [() => Promise.reject('disk full'), () => ({ id: 'a', title: 'Ledger' })]
  const { last } = program({ InterviewStep: () => steps.shift()!(), ConfirmAchievement: () => saves.shift()!() })
  await interview.startInterview()
  store.answer = ' The ledger. '
  await interview.answerQuestion()
  expect(store).toMatchObject({ busy: false, question: '', turns: [{ question: 'What?', answer: 'The ledger.' }] })
  expect(store.error).not.toBe('')

  await interview.continueInterview()
  expect(last('InterviewStep')).toEqual([[{ question: 'What?', answer: 'The ledger.', skipped: false }], false])
  expect(store).toMatchObject({ error: '', reviewing: true, draft: { title: 'Ledger' } })

  await interview.keepInterviewDraft()
  expect(store).toMatchObject({ confirmError: 'disk full', confirming: false, draft: { title: 'Ledger' } })
  await interview.keepInterviewDraft()
  expect(store).toMatchObject({ draft: null, turns: [], saved: 1, question: 'And then?' })
  expect(bankEntries.data).toMatchObject([{ id: 'a' }])
})

it('is put aside while something was told, and ended otherwise', async () => {
  const answer = later<object>()
  const steps: (() => unknown)[] = [() => question('What?'), () => question('How?'), () => answer.promise]
  program({ InterviewStep: () => steps.shift()!() })
  await interview.startInterview()
  store.answer = 'The ledger'
  await interview.answerQuestion()
  interview.closeInterview()
  expect(store).toMatchObject({ active: true, hidden: true, question: 'How?' })

  // A new one: nothing told, and its first answer comes too late.
  void interview.startInterview()
  interview.closeInterview()
  answer.give(question('Late?'))
  await settle()
  expect(store).toMatchObject({ active: false, busy: false, question: '', log: [] })
})

it('ends with a last draft when something was told, at once otherwise', async () => {
  const steps: unknown[] = [question('What?'), draft, question('What?')]
  const { last, count } = program({ InterviewStep: () => steps.shift() })
  await interview.startInterview()
  store.answer = 'The ledger'
  await interview.finishInterview()
  expect(last('InterviewStep')).toMatchObject([[{ answer: 'The ledger' }], true])
  await interview.discardInterviewDraft()
  expect(store).toMatchObject({ ended: 'finished', draft: null })
  // What was discarded can come back.
  expect(store.log.at(-1)).toMatchObject({ kind: 'discarded', entry: { title: 'Ledger' } })

  await interview.startInterview()
  await interview.finishInterview()
  expect(store.ended).toBe('finished')
  expect(count('InterviewStep')).toBe(3)
})

it('goes on where a closed window left it, also in the middle of a step', async () => {
  const kept = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
    removeItem: (key: string) => void kept.delete(key),
  })
  const steps: unknown[] = [question('What?'), later().promise]
  program({ InterviewStep: () => steps.shift() })
  await interview.startInterview()
  store.answer = 'The ledger'
  void interview.answerQuestion()
  await settle()
  store.answer = 'It recon'
  await saveTyped()

  vi.resetModules()
  const next = await import('./bankInterview')
  const { last } = program({ InterviewStep: question('And then?') })
  expect(next.bankInterviewStore).toMatchObject({ turns: [{ answer: 'The ledger' }], answer: 'It recon' })
  await next.continueInterview()
  expect(last('InterviewStep')![0]).toHaveLength(1)
  expect(next.bankInterviewStore).toMatchObject({ question: 'And then?', answer: 'It recon' })
  vi.unstubAllGlobals()
})

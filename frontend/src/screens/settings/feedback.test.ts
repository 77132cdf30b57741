import { afterEach, expect, it, vi } from 'vitest'
import { appApi } from '../../api/app'
import { feedbackDraft as draft, sendFeedback } from './feedback'

afterEach(() => vi.restoreAllMocks())

it('repeats a report under its name and gives a changed one another', async () => {
  const sent: string[] = []
  vi.spyOn(appApi, 'sendFeedback').mockImplementation(async ({ submissionId }) => {
    sent.push(submissionId)
    if (sent.length < 4) throw new Error('offline')
    return { identifier: 'Q-7' }
  })
  Object.assign(draft, { title: 'Slow', body: 'It takes long' })
  await sendFeedback()
  await sendFeedback()
  draft.body = 'It takes very long'
  await sendFeedback()
  expect(sent[1]).toBe(sent[0])
  expect(sent[2]).not.toBe(sent[0])
  expect(draft).toMatchObject({ error: 'offline', body: 'It takes very long', sending: false })

  await sendFeedback()
  expect(sent[3]).toBe(sent[2])
  expect(draft).toMatchObject({ receipt: 'Q-7', title: '', body: '', submissionId: '', error: '' })
})

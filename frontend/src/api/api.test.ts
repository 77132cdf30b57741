import { afterEach, describe, expect, it, vi } from 'vitest'
import { appApi } from './app'
import { copyText, has, isPreview, openURL } from './bridge'
import { reportFrontendErrors } from './errorReports'
import { onAppEvent } from './events'
import { exceptionText, scrub, scrubAll } from './scrub'
import { settle, testProgram } from './testProgram'
import { createUsageEvents } from './usage'
import { readInterview } from '../records'

afterEach(() => void vi.unstubAllGlobals())

describe('the bridge', () => {
  it('hands over answers and failures of the program', async () => {
    const program = testProgram({
      ListQueue: [{ id: 'a', status: 'queued' }],
      GetJob: () => Promise.reject('job: not found'),
      CancelPipeline: () => Promise.reject(''),
      SaveInterview: (round: object) => round,
    })
    expect((await appApi.listQueue())[0]).toMatchObject({ id: 'a', status: 'queued', reasons: [] })
    await expect(appApi.getJob('x')).rejects.toThrow('job: not found')
    await expect(appApi.cancelPipeline()).rejects.toThrow('Something went wrong.')
    await appApi.saveInterview(readInterview({ id: 3, scheduledAt: '', createdAt: '2026-01-01T00:00:00Z' }))
    expect(Object.keys(program.last('SaveInterview')![0] as object)).not.toContain('scheduledAt')
    expect(Object.keys(program.last('SaveInterview')![0] as object)).toContain('createdAt')
    expect([has('ListQueue'), has('TailorJob')]).toEqual([true, false])
  })

  it('never shows sample data in the program’s own window', async () => {
    vi.stubGlobal('location', { protocol: 'quillon:', search: '' })
    expect(isPreview()).toBe(false)
    await expect(appApi.getDashboard()).rejects.toThrow(/lost its connection/)
  })

  it('ends a subscription, also where the window gives no function for it', () => {
    const program = testProgram({})
    const heard = vi.fn()
    const stop = onAppEvent('apply:progress', heard)
    program.emit('apply:progress', { jobId: 'a', stage: 'filling' })
    stop()
    program.emit('apply:progress', { jobId: 'b' })
    expect(heard.mock.calls).toEqual([[{ jobId: 'a', stage: 'filling', message: '', errorKind: '' }]])
  })

  it('opens web addresses only', async () => {
    const { runtime } = testProgram({})
    await openURL('HTTPS://example.com/a')
    for (const address of ['mailto:a@example.com', 'javascript:alert(1)', 'file:///etc/passwd', 'example.com']) {
      await expect(openURL(address)).rejects.toThrow("That link isn't a web address.")
    }
    expect(runtime.openURL.mock.calls).toEqual([['HTTPS://example.com/a']])
    runtime.setClipboardText.mockResolvedValueOnce(false)
    await expect(copyText('x')).rejects.toThrow("The clipboard didn't accept the text.")
  })
})

it('reports the page’s own errors, shortened, ten at most', async () => {
  const program = testProgram({ ReportFrontendError: null })
  const page = new EventTarget()
  reportFrontendErrors(page)
  const fail = (type: string, more: object) => page.dispatchEvent(Object.assign(new Event(type), more))
  fail('error', {})
  fail('error', { error: new Error('x'.repeat(5_000)), filename: 'https://a.example/js/app.js?key=1#top' })
  fail('unhandledrejection', { reason: 'no answer' })
  for (let i = 0; i < 12; i++) fail('error', { message: 'again', filename: '' })
  await settle()
  expect(program.count('ReportFrontendError')).toBe(10)
  const [first, second] = program.calls.map(([, report]) => report as { message: string; source: string; kind: string })
  expect(first).toMatchObject({ source: 'https://a.example/js/app.js', kind: 'error' })
  expect(first!.message).toHaveLength(2_000)
  expect(second).toMatchObject({ message: 'no answer', kind: 'unhandledrejection', source: '' })
})

it.each([
  ['GET https://me:pw@api.example/v1/jobs?token=abc#x failed', 'GET https://api.example/v1/jobs failed'],
  ['key ql_live_abc123DEF refused', 'key ql_live_<redacted> refused'],
  ['Bearer abcdef123456', 'Bearer <redacted>'],
  ['{"password":"my pass word","a":1}', '{"password":<redacted>,"a":1}'],
  ['api_key=12345; session-id: 99', 'api_key=<redacted>; session-id: <redacted>'],
  ['mail ana.ribeiro@example.com.br now', 'mail <email> now'],
  ['open /home/ana/docs/cv.pdf: denied', 'open ~/docs/cv.pdf: denied'],
  ['file:///Users/ana/cv.pdf and C:\\Users\\Ana\\cv.pdf', 'file://~/cv.pdf and ~\\cv.pdf'],
  ['https://example.com/home/jobs', 'https://example.com/home/jobs'],
  [`digest ${'0f'.repeat(16)}`, 'digest <redacted>'],
  ['a plain sentence about tokens and cookies', 'a plain sentence about tokens and cookies'],
])('scrubs “%s”', (text, clean) => expect(scrub(text)).toBe(clean))

it('scrubs within records, and keeps little of an exception’s message', () => {
  expect(scrubAll({ list: ['a@b.example'], user_id: 'a@b.example' })).toEqual({
    list: ['<email>'],
    user_id: 'a@b.example',
  })
  expect(exceptionText('Cannot read “salary of Ana”\nat line 3')).toBe('Cannot read')
})

it('holds usage events until the page has started, and sends none without a service', () => {
  const sent: { name: string; user: string; properties: object }[] = []
  const usage = createUsageEvents((events) => void sent.push(...events))
  for (let i = 0; i < 250; i++) usage.record('screen_viewed', { screen: 'jobs' })
  expect(sent).toEqual([])
  usage.setCommon({ app_language: 'en' })
  usage.identify('user-1')
  usage.start()
  expect(sent).toHaveLength(200)
  expect(sent[0]).toMatchObject({ user: 'user-1', properties: { app_language: 'en', screen: 'jobs' } })
  usage.reset()
  usage.record('theme_changed')
  expect(sent.at(-1)!.user).not.toBe('user-1')
  expect(createUsageEvents(null).enabled).toBe(false)
})

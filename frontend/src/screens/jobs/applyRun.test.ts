import { expect, it } from 'vitest'
import { type ApplyErrorKind, readApplyRun, readJobView } from '../../records'
import { countOutcomes, liveLine } from '../queue/batch'
import { failureOf, outcomeOf, summaryOf } from './applyRun'

const field = { label: 'Name', value: 'Ana', source: 'profile' }
const required = { label: 'Notice period', required: true }

it('says why a job failed and what to do next', () => {
  const said = (job: object) => failureOf(readJobView({ id: 'j', status: 'failed', ...job }))
  expect(said({ failReason: 'x', failKind: 'captcha' })).toMatch(/Open the job and send it yourself/)
  expect(said({ failReason: 'page closed', mayHaveBeenSent: true })).toMatch(/Check your email/)
  expect(said({ failReason: 'the site refused it: No phone', failKind: 'refused', mayHaveBeenSent: true })).toMatch(
    /check your email.*No phone/i,
  )
  const left = { failReason: 'sent, but: Follow the link', failKind: 'left_to_finish', mayHaveBeenSent: true }
  expect(said(left)).toMatch(/mark the job as applied.*Follow the link/)
  expect(said({ failReason: 'the form changed.' })).toMatch(/Run it again/)
})

it('says how each attempt ended and what to do next', () => {
  const cases: [object, string, string | RegExp, keyof ReturnType<typeof countOutcomes>][] = [
    [{ id: 0, error: 'cancelled', errorKind: 'cancelled' }, 'Not started', /before this one started/, 'stopped'],
    [{ error: 'cancelled', errorKind: 'cancelled', mode: 'submit' }, 'Stopped', /wasn't confirmed as sent/, 'stopped'],
    [
      { id: 0, error: 'daily apply cap reached (10)', errorKind: 'cap' },
      "Over today's cap",
      /limit is reached/,
      'overCap',
    ],
    [
      { error: 'fields need review, not submitting: Salary, Visa', errorKind: 'needs_review', mode: 'submit' },
      'Blocked, not sent',
      /need your OK/,
      'blocked',
    ],
    [{ mode: 'submit', clicked: true, error: 'page closed', errorKind: 'failed' }, 'May have been sent', /no confirmation/, 'maybeSent'],
    [
      { mode: 'submit', clicked: true, error: 'sent, but: Follow the link', errorKind: 'left_to_finish' },
      'Sent, one more step for you',
      /The site said: “Follow the link”/,
      'leftToFinish',
    ],
    [{ error: 'gone', errorKind: 'closed' }, 'Posting closed', /taken off your list/, 'failed'],
    // What the site says decides nothing.
    [
      { error: 'the form says: the posting is closed or gone', errorKind: 'failed' },
      'Failed',
      /couldn't finish/,
      'failed',
    ],
    [{ error: 'x', errorKind: 'captcha_in_form' }, 'Blocked, not sent', /a captcha/, 'blocked'],
    [{ error: 'x', errorKind: 'needs_account' }, 'Blocked, not sent', /Submit makes it/, 'blocked'],
    [{ error: 'x', errorKind: 'no_form' }, 'Failed', /apply yourself/, 'failed'],
    [
      { error: 'apply: no button leads on after "City"', errorKind: 'needs_you' },
      'Blocked, not sent',
      /stopped here: no button leads on after "City"/,
      'blocked',
    ],
    [
      {
        error: 'May have been sent (apply: submitted but no confirmation detected: the page says: Log in again (SSO))',
        errorKind: 'unconfirmed',
        mode: 'submit',
        clicked: true,
      },
      'May have been sent',
      /came back.*The site said: “Log in again \(SSO\)”$/,
      'maybeSent',
    ],
    [{ error: 'x', errorKind: 'site_changed' }, 'Failed', /different/, 'failed'],
    [{ error: 'x', errorKind: 'no_page' }, 'Failed', /didn't open/, 'failed'],
    [{ error: 'x', errorKind: 'unfilled', mode: 'submit' }, 'Blocked, not sent', /Save the/, 'blocked'],
    [{ mode: 'submit', submitted: true, fields: [field] }, 'Sent', '1 field filled', 'sent'],
    [{ mode: 'submit' }, 'Not sent', '0 fields filled', 'failed'],
    [
      { fields: [field, { ...field, source: 'llm', needsReview: true }], unfilled: [required] },
      'Filled, not sent',
      '2 fields filled · 1 to check · 1 required field not filled',
      'filled',
    ],
  ]
  for (const [given, outcome, summary, counted] of cases) {
    const run = readApplyRun({ id: 7, jobId: 'j', ...given })
    expect(outcomeOf(run).text).toBe(outcome)
    expect(summaryOf(run)).toMatch(summary)
    const counts = Object.entries(countOutcomes([run])).filter(([, count]) => count)
    expect(counts).toEqual([[counted, 1]])
  }
})

it('follows a running batch in the words of the moment', () => {
  const at = (stage: string, message = '', errorKind: ApplyErrorKind | '' = '') =>
    liveLine({ jobId: 'j', stage, message, errorKind }, false)
  expect(liveLine(undefined, true)).toBe("Won't start")
  expect([at('filling'), at('filling', 'Last name'), at('new stage')]).toEqual([
    'Filling in details',
    'Filling in details · Last name',
    'new stage',
  ])
  const uploading = { jobId: 'j', stage: 'uploading', message: 'Résumé', errorKind: '' as const }
  expect(liveLine(uploading, false, 'submit')).toBe('Uploading files · Résumé')
  expect(liveLine(uploading, false, 'dry_run')).toBe('Adding files · Résumé')
  expect(at('opening', 'https://jobs.example/1')).toBe('Opening the form')
  expect(at('error', 'cancelled', 'cancelled')).toBe('Stopped')
  expect(at('error', 'a captcha shows', 'captcha')).toBe('Blocked, not sent')
  expect(at('error', 'net::ERR_TIMED_OUT', 'no_page')).toMatch(/page didn't open/)
})

import { afterEach, describe, expect, it, vi } from 'vitest'
import { errorKinds, fieldErrorKinds } from '../../contract.json'
import { languageStore, messages } from '../messages'
import {
  type ApplyErrorKind,
  assistPhases,
  newExperience,
  newProfile,
  readApplyRun,
  readAssistStep,
  readBankEntry,
  readDroppedDetail,
  readFieldResult,
  readJobView,
  readResumeChange,
} from '../records'
import { assistPhaseText } from './assist'
import { canRestore, experienceLabel, matchesSearch, metricText, restoreDetail } from './bank'
import { checkDevKey, checkServiceAddress, friendlyAccountError } from './accountTexts'
import { readClock, readDay } from './clock'
import { localDay } from './day'
import { dryRunDetail, dryRunState, fieldProblem, needsAttention } from './dryRun'
import { accountProblemOf, applyFailure, Failure, type FailureKind, failureText, problemCategory, worded } from './failures'
import { fieldLabel, gapLabel, groupGaps, importSummary, parsePath, sectionOf } from './gaps'
import { answerLabel, initials, questionLabel, scoreBand, shortenList, sourceLabel, workModeLabel } from './labels'
import { amountTyping, formatCompensation, formatMoney, readAmount, typedAmount } from './money'
import { explainChange, isLongChange } from './resumeChanges'
import { dateRange, dayText, monthYear, readMonth, runDuration, shortDate, timeAgo, timeUntil, typedMonth } from './times'

afterEach(() => void (languageStore.id = 'en'))

const now = Date.parse('2026-06-15T12:00:00Z')
const at = (seconds: number) => new Date(now + seconds * 1_000).toISOString()
const day = 86_400

it.each([
  [-44, 'just now'],
  [-45, '1 min ago'],
  [-3_599, '60 min ago'],
  [-3_600, '1 h ago'],
  [-day, 'yesterday'],
  [-13.4 * day, '13 days ago'],
  [-14 * day, 'Jun 1, 2026'],
])('%d seconds from now was %s', (seconds, text) => expect(timeAgo(at(seconds), now)).toBe(text))

it.each([
  [59, 'in a moment'],
  [60, 'in 1 min'],
  [2 * 3_600, 'in 2 h'],
  [1.4 * day, 'tomorrow'],
  [3 * day, 'in 3 days'],
])('%d seconds from now is %s', (seconds, text) => expect(timeUntil(at(seconds), now)).toBe(text))

it('shows nothing for a time that is none', () => {
  for (const stamp of ['', null, undefined, '0001-01-01T00:00:00Z', 'soon']) expect(timeAgo(stamp)).toBe('')
  expect(runDuration(at(0), '')).toBe('')
  expect(runDuration(at(0), at(89))).toBe('89 s')
  expect(runDuration(at(0), at(90))).toBe('2 min')
  expect(runDuration(at(5), at(0))).toBe('0 s')
})

it('shows the day that a job board names, also west of Greenwich', () => {
  for (const stamp of ['2026-06-14', '2026-06-14T00:00:00Z', '2026-06-14T00:00:00.000Z']) {
    expect(shortDate(stamp)).toBe('Jun 14, 2026')
  }
})

it.each([
  ['0230PM', '14:30'],
  ['2:30 p.m.', '14:30'],
  ['12 am', '00:00'],
  ['14h30', '14:30'],
  ['às 9h', '09:00'],
  ['9', '09:00'],
  ['1430', '14:30'],
  // Nobody meets at night, unless he writes it so.
  ['3:15', '15:15'],
  ['03:15', '03:15'],
  ['25:00', null],
  ['14pm1', null],
  ['soon', null],
])('reads the time “%s”', (text, clock) => expect(readClock(text)).toBe(clock))

it.each([
  ['1/15', '15/1', '2027-01-15'],
  ['1/2/2027', '2/1/2027', '2027-01-02'],
  ['25/12', '12/25', '2026-12-25'],
  ['Jan 15', '15 jan', '2027-01-15'],
  ['November 3rd, 2026', '3 de novembro de 2026', '2026-11-03'],
  ['2027-01-15', '2027-01-15', '2027-01-15'],
  ['1-15-27', '15.01.27', '2027-01-15'],
  ['2/30', '30/2', null],
  ['15', '15', null],
  ['next week', 'semana que vem', null],
  ['1/2/3/4', '1/2/3/4', null],
])('reads the day “%s”, in Portuguese “%s”', (english, portuguese, day) => {
  const today = new Date(2026, 11, 20)
  expect(readDay(english, today)).toBe(day)
  languageStore.id = 'pt-BR'
  expect(readDay(portuguese, today)).toBe(day)
})

it('reads and writes days as the desktop does', () => {
  const today = new Date(2026, 11, 20)
  vi.stubGlobal('quillon', { dayFirst: true })
  expect(['6/1', '14/1', '1/14', '6/1/2027'].map((text) => readDay(text, today))).toEqual([
    '2027-01-06',
    '2027-01-14',
    '2027-01-14',
    '2027-01-06',
  ])
  vi.unstubAllGlobals()
})

it('ends a sentence once, whatever the name in it ends with', () => {
  languageStore.id = 'pt-BR'
  expect(messages.linkedInProfile.changed(['Acme Ltda.'])).not.toContain('..')
})

it('writes months and periods', () => {
  expect(monthYear('2021-04')).toBe('Apr 2021')
  expect(monthYear('2021-13')).toBe('2021-13')
  expect(dateRange('2021-04', '2022', true)).toBe('Apr 2021 – Present')
  expect(dateRange('', '2022')).toBe('2022')
})

it.each([
  ['2021', '2021'],
  [' 2021-4 ', '2021-04'],
  ['03/2019', '2019-03'],
  ['3.2019', '2019-03'],
  ['March 2019', '2019-03'],
  ['13/2019', null],
  ['15/03/2019', null],
  ['21', null],
  ['', null],
])('reads the month “%s”', (text, month) => expect(readMonth(text)).toBe(month))

it('reads and writes months as Brazilians do', () => {
  languageStore.id = 'pt-BR'
  expect(['dez. 2019', 'fevereiro de 2020'].map(readMonth)).toEqual(['2019-12', '2020-02'])
  expect(typedMonth('2019-03')).toBe('03/2019')
})

it('takes today from the user’s own calendar', () => {
  expect(localDay(new Date(2026, 0, 5, 23, 59))).toBe('2026-01-05')
})

it('writes money as the language does', () => {
  const pay = (min: number, max: number, currency: string, interval: string) =>
    formatCompensation({ min, max, currency, interval })
  expect(pay(120_000, 150_000, 'USD', 'year')).toBe('$120K–$150K/yr')
  expect(pay(25.5, 40, 'USD', 'Hourly')).toBe('$25.5–$40/hr')
  expect(pay(0, 9_000, 'EUR', 'sprint')).toBe('€9,000 per sprint')
  expect(pay(0, 0, 'EUR', 'year')).toBe('')
  expect(formatMoney(12_500, 'dollars')).toBe('12,500 dollars')
  languageStore.id = 'pt-BR'
  expect(pay(16_000, 21_000, 'BRL', 'month').replaceAll('\u00a0', ' ')).toBe('R$ 16 mil–R$ 21 mil/mês')
  expect(formatMoney(10_500, 'BRL').replaceAll('\u00a0', ' ')).toBe('R$ 10,5 mil')
})

it('names scores, sources, places and people', () => {
  expect([null, 0, 50, 89.5, 90].map(scoreBand)).toEqual(['none', 'low', 'fair', 'good', 'top'])
  expect(['manual', 'gupy', 'somewhere', 'constructor'].map(sourceLabel)).toEqual([
    'Added by you',
    'Gupy',
    'somewhere',
    'constructor',
  ])
  expect(['onsite', 'flexible', 'unknown', ''].map(workModeLabel)).toEqual(['On-site', 'Flexible', '', ''])
  expect(shortenList('a; b;c ; d')).toBe('a; b;c ; d')
  expect(shortenList('a; b; c; d; e')).toBe('a; b; c +2')
  expect([initials('Ana Maria Ribeiro'), initials('', 'ana.ribeiro@x.example'), initials('ana'), initials('')]).toEqual(
    ['AR', 'A', 'A', '?'],
  )
})

it.each([
  ['90,000', 90_000],
  ['75.000', 75_000],
  ['75 000 €', 75_000],
  [' R$ 1.200.000,60', 1_200_001],
  ['$1,200.4', 1_200],
  ['90.5k', 90_500],
  ['8,5 mil por mês', 102_000],
  ['1,5 milhão', 1_500_000],
  ['8000 mês', 8_000],
  // Which of them is meant, or what, nobody knows.
  ['70-80k', null],
  ['70 80', null],
  ['12.34.56', null],
  ['-5', null],
  ['a lot', null],
  ['', null],
  ['$21 an hour', 43_680],
  ['R$ 45/hora', 93_600],
  ['£600 a week', 31_200],
])('reads the amount “%s”', (text, amount) => expect(readAmount(text)).toBe(amount))

it('takes an amount away only when its box is emptied', () =>
  expect(['70k', '£65-75k', 'much', ' '].map((text) => typedAmount(text, 60_000))).toEqual([70_000, 60_000, 60_000, 0]))

it.each([
  [['6', '60', '60k', '£', '£65', '£65-', '£65-75k'], 60_000],
  [['60k', '6', '65', '65-', '65-75'], 60_000],
  [['£65', '£65-75k'], 50_000],
  [['7', '', 'm', 'much'], 50_000],
])('keeps the last amount that he finished while he types %j', (texts, amount) => {
  const amountOf = amountTyping(50_000)
  expect(texts.map(amountOf).at(-1)).toBe(amount)
})

describe('failures', () => {
  it('become one text', () => {
    expect(['late', new Error('full'), { message: 42 }, '', new Error(''), null, {}].map(failureText)).toEqual([
      'late',
      'full',
      '42',
      ...Array(4).fill('Something went wrong.'),
    ])
  })

  it.each<[FailureKind | '', string | null, string]>([
    ['signed_out', 'signed_out', 'signed_out'],
    ['invalid_key', 'invalid_key', 'invalid_key'],
    ['suspended', 'suspended', 'suspended'],
    ['shutting_down', null, 'shutting_down'],
    ['applying_elsewhere', null, 'busy'],
    ['unreachable', null, 'offline'],
    ['disk_full', null, 'error'],
    ['', null, 'error'],
  ])('“%s” is an account problem %s and counts as %s', (kind, problem, category) => {
    const failure = new Failure('no', kind)
    expect(accountProblemOf(failure)).toBe(problem)
    expect(problemCategory(failure)).toBe(category)
  })

  it.each<[FailureKind | '', string, unknown]>([
    ['', '', 'as the program says'],
    ['applying_elsewhere', '812', expect.stringContaining('(process 812)')],
    ['unreachable', '', "Can't reach Quillon right now. Check your internet connection and try again."],
    ['unreachable', 'https://api.example', expect.stringContaining('internet connection')],
    [
      'unreachable',
      'http://localhost:8080/api',
      expect.stringMatching(/local service isn't running.*http:\/\/localhost:8080$/),
    ],
    ['another_user', 'http://localhost:8080', expect.stringContaining('Another user')],
    ['signed_out', '', 'You are signed out. Sign in again.'],
  ])('of the kind “%s” about “%s” have words for the user', (kind, about, said) => {
    const text = worded('as the program says', kind, about)
    expect(text).toEqual(said)
    if (kind === 'unreachable') expect(friendlyAccountError(new Failure(text, kind, about))).toBe(text)
  })

  it.each<[FailureKind | '', string, string]>([
    ['refused', 'sign in again', 'Sign in again.'],
    ['too_many', 'slow down', 'Too many attempts. Wait a minute and try again.'],
    ['', '', 'Is that you?'],
  ])('of the kind “%s” about “%s” read “%s” in an account form', (kind, about, friendly) =>
    expect(friendlyAccountError(new Failure('is that you?', kind, about))).toBe(friendly),
  )
})

it.each([
  ['', 'The backend URL is needed.'],
  ['api.example', 'Use a full address'],
  ['ftp://api.example', 'Use a full address'],
  ['https://me:pw@api.example', 'Leave the login out'],
  ['https://api.example/?a=1', 'Leave out anything after'],
  ['http://api.example', 'Use https'],
  ['http://localhost:8080', ''],
  ['http://[::1]:8080/v1', ''],
])('the service address “%s” gets “%s”', (address, problem) => {
  const said = checkServiceAddress(address)
  expect(problem ? said.startsWith(problem) : said === '').toBe(true)
})

it('checks development keys', () => {
  const valid = (key: string) => checkDevKey(key) === ''
  expect([``, `ql_live_${'a1'.repeat(16)}`, 'x'.repeat(32)].every(valid)).toBe(true)
  expect([`ql_live_${'a'.repeat(31)}`, `ql_live_${'-'.repeat(32)}`, 'x'.repeat(31)].some(valid)).toBe(false)
})

describe('dry runs', () => {
  const job = (more: object) => readJobView({ id: 'a', ...more })
  const run = (more: object) => readApplyRun({ id: 1, jobId: 'a', mode: 'dry_run', ...more })
  const required = { required: true }

  it.each([
    ['nothing tried', {}, [], 'ok'],
    ['too old', { requiresDryRun: true, lastApplyMode: 'dry_run', lastApplyOk: true }, [], 'required'],
    ['just repeated', { requiresDryRun: true }, [run({})], 'ok'],
    ['repeated, then stopped', { requiresDryRun: true }, [run({}), run({ error: 'cancelled', errorKind: 'cancelled' }), run({ id: 0 })], 'ok'],
    ['repeated with a gap', { requiresDryRun: true }, [run({}), run({ unfilled: [required] })], 'required'],
    ['an answer to check', {}, [run({ fields: [{ label: 'Salary', ...required, needsReview: true }] })], 'confirm'],
    ['the same, told by the program', { toConfirm: ['Salary'], lastApplyOk: true }, [], 'confirm'],
    [
      'answered since',
      { lastApplyOk: true, lastDryRunAt: '2026-01-01T00:00:00Z' },
      [run({ finishedAt: '2026-01-01T00:00:00Z', fields: [{ label: 'Salary', ...required, needsReview: true }] })],
      'ok',
    ],
    ['failed to send', { lastApplyMode: 'submit' }, [], 'send_failed'],
    ['stopped before it was sent', { lastApplyMode: 'submit', lastApplyKind: 'stopped' }, [], 'stopped'],
    ['the profile changed since', { documents: 'outdated', lastApplyOk: true, requiresDryRun: true }, [], 'outdated'],
    ['made anew since', { documents: 'outdated', requiresDryRun: true }, [run({})], 'ok'],
    ['failed dry run after a good one', { lastApplyMode: 'dry_run', lastDryRunAt: '2026-09-01T10:00:00Z' }, [], 'issues'],
    ['no good one, and none asked for', { lastApplyMode: 'dry_run' }, [], 'account'],
  ])('%s', (_, more, runs, state) => expect(dryRunState(job(more), runs)).toBe(state))

  it('explain themselves', () => {
    expect(dryRunDetail(job({}), 'required')).toBe('Not tested yet')
    expect(dryRunDetail(job({ lastApplyMode: 'submit' }), 'required')).toContain('over 7 days old')
    expect(dryRunDetail(job({ lastDryRunAt: '2026-01-01T00:00:00Z' }), 'issues')).toBe(
      'An earlier good one still counts',
    )
  })

  it('don’t bother the user with optional blanks', () => {
    const field = (more: object) => needsAttention(readFieldResult({ needsReview: true, ...more }))
    expect([field({}), field({ err: '“12” is not a date', errKind: 'no_date' })]).toEqual([false, false])
    expect([field({ required: true }), field({ value: 'x' }), field({ err: 'timeout', errKind: 'failed' })]).toEqual([true, true, true])
  })
})

it.each(['en', 'pt-BR'] as const)('has a sentence of its own for each kind of trouble: %s', (language) => {
  languageStore.id = language
  const fields = Object.keys(fieldErrorKinds).map((errKind) => fieldProblem(readFieldResult({ err: 'x', errKind })))
  const attempts = (Object.keys(errorKinds) as ApplyErrorKind[]).map(applyFailure)
  const said = [...fields, ...attempts]
  expect(said.filter((text) => !/^[A-ZÀ-Ú“].+\.$/.test(text))).toEqual([])
  expect(new Set(said).size).toBe(said.length)
})

it('says why a field was left blank, and what was answered, in the user’s language', () => {
  const blank = (errKind: string, errAbout = '') => readFieldResult({ err: 'its text', errKind, errAbout })
  expect([blank('no_date', 'soon'), blank(''), readFieldResult({})].map(fieldProblem)).toEqual([
    "“soon” isn't a date. Name a day.",
    "This field couldn't be filled in. Dry run it again, or fill it in on the site.",
    '',
  ])
  const answers = [
    { key: 'home_country', answer: 'Brazil' },
    { key: 'eeo_gender', answer: 'Prefer not to say' },
    { key: 'current_salary', answer: 'Prefer not to disclose' },
    { key: 'q_1', answer: 'Yes' },
    { key: 'q_2', answer: 'Brazil, mostly' },
  ]
  expect(answers.map(answerLabel)).toEqual(answers.map(({ answer }) => answer))
  languageStore.id = 'pt-BR'
  expect(fieldProblem(blank('no_date', 'soon'))).toBe('“soon” não é uma data. Informe um dia.')
  expect(answers.map(answerLabel)).toEqual([
    'Brasil',
    'Prefiro não informar',
    'Prefiro não informar',
    'Sim',
    'Brazil, mostly',
  ])
  expect(['Authorized to work in Brazil?', 'Need visa sponsorship in Portugal?'].map(questionLabel)).toEqual([
    'Brasil: tem autorização para trabalhar?',
    'Portugal: precisa de patrocínio de visto?',
  ])
  expect(['2027-01-28', '4000'].map(dayText)).toEqual(['28 de jan. de 2027', '4000'])
})

describe('profile paths', () => {
  it('name the same field with brackets and with a dot', () => {
    expect(parsePath('experience[2].highlights')).toEqual({ root: 'experience', index: 2, rest: 'highlights' })
    expect(
      ['experience[2].highlights', 'experience.2.title', 'basics.links[0].url', 'basics.name', 'skills'].map(sectionOf),
    ).toEqual(['experience-2', 'experience-2', 'links', 'basics', 'skills'])
    expect(parsePath('preferences.targetRoles')).toEqual({ root: 'preferences', index: null, rest: 'targetRoles' })
  })

  it('are worded for people', () => {
    const profile = newProfile()
    profile.experience = [{ ...newExperience(), title: 'Engineer', company: 'Mossbank' }, newExperience()]
    expect(gapLabel('experience[0].highlights', profile)).toBe('Highlights in Engineer at Mossbank')
    expect(gapLabel('experience.1', profile)).toBe('Role 2')
    expect(gapLabel('preferences.targetRoles', profile)).toBe('Preferences · Target roles')
    languageStore.id = 'pt-BR'
    expect(fieldLabel('targetRoles')).toBe('Cargos desejados')
  })

  it('are grouped by area', () => {
    const gap = (field: string) => ({ id: field, field, issue: '', suggestion: '' })
    const groups = groupGaps(['experience[0].title', 'basics.name', 'experience[1]'].map(gap))
    expect(groups.map(({ label, gaps }) => [label, gaps.length])).toEqual([
      ['Experience', 2],
      ['Basics', 1],
    ])
  })

  it('sum up an import', () => {
    expect(importSummary({ roles: 1, highlights: 0, skills: 3, education: 0, links: 0 })).toBe(
      'Added 1 role, 3 skills.',
    )
  })
})

describe('the experience bank', () => {
  const entry = readBankEntry({
    title: 'Ledger',
    action: 'Built it.',
    experience: { company: 'Cobalto', project: 'P' },
    skills: ['Go'],
    metrics: [{ value: '40', unit: '%' }],
  })
  const restore = (detail: object) => restoreDetail(entry, readDroppedDetail(detail))

  it('writes numbers with their unit where it belongs', () => {
    const metrics = [
      ['40', '%'],
      ['3', 'X'],
      ['3M', '€'],
      [' 12 ', 'engineers'],
      ['7', ''],
    ]
    expect(metrics.map(([value, unit]) => metricText({ value: value!, unit: unit! }))).toEqual([
      '40%',
      '3X',
      '€3M',
      '12 engineers',
      '7',
    ])
    expect(experienceLabel(entry)).toBe('Cobalto')
  })

  it('finds entries by every word', () => {
    expect(['', 'ledger COBALTO', '40%', 'ledger rust'].map((query) => matchesSearch(entry, query))).toEqual([
      true,
      true,
      true,
      false,
    ])
  })

  it('puts dropped details back where they belong, once', () => {
    expect(restore({ field: 'skill', text: 'go' }).skills).toEqual(['Go'])
    expect(restore({ field: 'action', text: 'Ran it.' }).action).toBe('Built it. Ran it.')
    expect(restore({ field: 'metric', metric: { value: '40', unit: '%', label: 'less time' } }).metrics).toEqual([
      { value: '40', unit: '%', label: 'less time' },
    ])
    expect(restore({ field: 'metric', metric: { value: ' ' } })).toEqual(entry)
    expect(
      [{ field: 'company', text: 'x' }, { text: 'x' }, { field: 'metric' }].map((detail) =>
        canRestore(readDroppedDetail(detail)),
      ),
    ).toEqual([false, false, false])
  })
})

it('says what a LinkedIn step waits for, in every phase', () => {
  const say = (more: object) => assistPhaseText(readAssistStep(more))
  expect(new Set(assistPhases.map((phase) => say({ phase }))).size).toBe(assistPhases.length)
  expect(say({ phase: 'fallback', kind: 'outreach' })).toBe(
    "Quillon couldn't find the box on that page. paste it in the LinkedIn window and click Send yourself, then mark it here.",
  )
  expect(say({ phase: 'waiting', key: 'invite_bare' })).toContain('Send without a note')
  expect(say({ phase: 'error', message: 'no window' })).toBe("Couldn't do it: no window")
})

it('explains every difference between a résumé and the profile', () => {
  const explain = (more: object) => explainChange(readResumeChange(more))
  const kinds = ['added', 'changed', 'removed']
  const change = {
    old: 'Before',
    new: 'After',
    company: 'Mossbank',
    title: 'Lead',
    school: 'Vale',
    language: 'Spanish',
  }
  for (const field of Object.keys(messages.resumeReview.explain)) {
    for (const kind of kinds) expect(explain({ ...change, field, kind }).text).toMatch(/^[^{}]+\.$/)
  }
  expect(explain({ ...change, field: 'location', section: 'experience', kind: 'removed' }).text).toMatch(
    /^Mossbank: the location Before/,
  )
  expect(explain({ ...change, field: 'highlight', kind: 'removed' })).toMatchObject({ quote: 'Before' })
  expect(explain({ ...change, field: 'summary' })).toMatchObject({ quote: 'After', compare: true })
  expect(explain({ ...change, field: 'dates', newDates: { start: '2020-01', current: true } }).text).toContain(
    'Jan 2020 – Present',
  )
  expect(
    [readResumeChange({ field: 'skill', new: 'x'.repeat(61) }), readResumeChange({ field: 'skill' })].map(isLongChange),
  ).toEqual([true, false])
})

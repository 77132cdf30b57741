import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, describe, expect, it, vi } from 'vitest'
import { failureKinds } from '../lib/failures'
import * as page from '../records'
import { appApi } from './app'
import { appEvents } from './events'
import { updatesApi } from './updates'

/** "text", "number", "flag", "any", "nothing", a record's name, [what a list holds] or { '*': what a map holds }. */
type Shape = string | [Shape] | { '*': Shape }

/**
 * What the program really offers, written by its own tests: each bound method with what it takes and gives, the
 * events, the members of all records, and the enumerations.
 */
interface Contract {
  methods: Record<string, { takes: Shape[]; gives: Shape }>
  events: Record<string, Shape>
  records: Record<string, Record<string, Shape>>
  enums: Record<string, Record<string, string>>
}
const { methods, events, records, enums } = JSON.parse(
  readFileSync(join(import.meta.dirname, '../../contract.json'), 'utf8'),
) as Contract

/** How the page makes the records that it sends. */
const sentRecords: Record<string, () => unknown> = {
  'answers::LearnedAnswer': () =>
    ({
      label: 'a',
      fieldType: 'text',
      intent: 'b',
      value: 'c',
      remember: true,
      country: 'd',
      currency: 'e',
      company: 'f',
      jobId: 'g',
      statement: 'h',
      options: ['i'],
    }) satisfies page.LearnedAnswer,
  'assist::FindRecruitersInput': () =>
    ({
      company: 'a',
      slug: 'b',
      companyId: 'c',
      useOpenPage: true,
      keywords: 'd',
      region: 'e',
    }) satisfies page.RecruiterSearch,
  'assist::ProfileItemInput': () =>
    ({ name: 'a', description: 'b' }) satisfies Parameters<typeof appApi.fillLinkedInProfileItem>[1],
  'tasks::Recruiter': () =>
    ({ name: 'a', headline: 'b', company: 'c', profileUrl: 'd' }) satisfies page.Recruiter,
  'auth::AccountInput': () =>
    ({ apiUrl: 'a', apiKey: 'b', clearKey: true }) satisfies Parameters<typeof appApi.saveAccount>[0],
  'crash::FrontendError': () =>
    ({ message: 'a', stack: 'b', source: 'c', kind: 'error' }) satisfies Parameters<
      typeof updatesApi.reportFrontendError
    >[0],
  'pipeline::ManualJobInput': () =>
    ({ title: 'a', company: 'b', url: 'c', location: 'd', description: 'e' }) satisfies page.ManualJobInput,
  'pipeline::DraftRequest': () =>
    ({ jobId: 'a', question: 'b', fieldType: 'text', options: ['c'], maxLength: 1 }) satisfies Parameters<
      typeof appApi.draftAnswer
    >[0],
  'profile::Achievement': () => page.readBankEntry(sample('profile::Achievement')),
  'profile::Decision': () =>
    ({
      id: 'a',
      action: 'edit',
      value: 'b',
      dates: { start: 'c', end: 'd', current: true },
    }) satisfies page.ResumeDecision,
  'profile::Profile': () => page.cleanedProfile(page.readProfile(sample('profile::Profile'))),
  'store::FieldResult': () => page.readFieldResult(sample('store::FieldResult')),
  'store::Interview': () => page.readInterview(sample('store::Interview')),
  'store::JobFilter': () =>
    ({
      view: 'matches',
      statuses: ['new'],
      kind: 'other',
      minScore: 1,
      search: 'a',
      sort: 'newest',
      limit: 2,
      offset: 3,
    }) satisfies page.JobFilter,
  'store::Settings': () => page.readSettings(sample('store::Settings')),
  'tasks::InterviewTurn': () => ({ question: 'a', answer: 'b', skipped: true }) satisfies page.InterviewTurn,
  'tasks::FeedbackRequest': () =>
    ({ submissionId: 'a', kind: 'bug', title: 'b', body: 'c' }) satisfies Parameters<typeof appApi.sendFeedback>[0],
}

/** What the readers asked for and the program doesn't send. */
const wrongReads = new Set<string>()

/** Where a sample value stands: its text, or its number. */
const numbered: string[] = []
const placeOf = (value: unknown) => (typeof value === 'number' ? numbered[value - 1] : String(value))

/** An answer of this shape, with something in every member, that tells when a reader asks for a member it hasn't. */
function sample(shape: Shape, place = ''): unknown {
  if (Array.isArray(shape)) return [sample(shape[0], place)]
  if (typeof shape === 'object')
    return new Proxy({}, { get: (_, key) => sample(shape['*'], `${place}.${String(key)}`) })
  if (shape === 'text') return place
  if (shape === 'number') return numbered.push(place)
  if (shape === 'flag') return true
  const members = records[shape]
  if (!members) return undefined
  const get = (_: object, key: string | symbol) => {
    if (typeof key === 'symbol' || key === 'then') return undefined
    if (members[key]) return sample(members[key], `${shape}.${key}`)
    wrongReads.add(`${shape}.${key}: the program sends no such member`)
    return undefined
  }
  return new Proxy({}, { get })
}

// Every reader looks at one type of value; given another one it falls back, and the page shows nothing.
vi.mock('../records/readers', async (load) => {
  const readers = await load<Record<string, (...args: unknown[]) => unknown>>()
  const types: Record<string, string> = {
    ...Object.fromEntries(['text', 'filled', 'oneOf', 'maybeText', 'stamp'].map((name) => [name, 'string'])),
    ...Object.fromEntries(['num', 'nonZero', 'positive', 'maybeNum'].map((name) => [name, 'number'])),
    ...Object.fromEntries(['flag', 'flagUnlessOff'].map((name) => [name, 'boolean'])),
    ...Object.fromEntries(['list', 'texts', 'maybe', 'fields', 'counts'].map((name) => [name, 'object'])),
  }
  const held =
    (name: string, read: (...args: unknown[]) => unknown) => (value: unknown, rest: unknown, last: unknown) => {
      if (value !== undefined && typeof value !== types[name]) {
        wrongReads.add(`${placeOf(value)}: the program sends a ${typeof value}, the page reads it with ${name}()`)
      }
      return read(value, rest, last)
    }
  return Object.fromEntries(
    Object.entries(readers).map(([name, read]) => [name, types[name] ? held(name, read) : read]),
  )
})

/** Where what the page sends isn't what the program reads. */
function misfits(value: unknown, shape: Shape, place: string): string[] {
  if (value === undefined || shape === 'any') return []
  if (Array.isArray(shape)) {
    return Array.isArray(value) ? value.flatMap((item) => misfits(item, shape[0], place)) : [`${place}: expects a list`]
  }
  const members = records[shape as string]
  if (members && typeof value === 'object') {
    return Object.entries(value as object).flatMap(([key, member]) =>
      members[key]
        ? misfits(member, members[key], `${place}.${key}`)
        : [`${place}.${key}: the program has no such member`],
    )
  }
  const types: Record<string, string> = { text: 'string', number: 'number', flag: 'boolean' }
  return typeof value === types[shape as string] ? [] : [`${place}: expects ${String(shape)}, not a ${typeof value}`]
}

function example(shape: Shape): unknown {
  if (Array.isArray(shape)) return [example(shape[0])]
  const plain: Record<string, unknown> = { text: 'a', number: 1, flag: true }
  if (typeof shape === 'string' && shape in plain) return plain[shape]
  const make = sentRecords[String(shape)]
  if (!make) throw new Error(`say in sentRecords how the page makes a ${JSON.stringify(shape)}`)
  return make()
}

type Entry = (...args: unknown[]) => Promise<unknown>
const entries = Object.entries({ ...appApi, ...updatesApi }) as [string, Entry][]
const methodOf = (entry: string) => entry[0]!.toUpperCase() + entry.slice(1)

afterAll(() => void vi.unstubAllGlobals())

describe('the page and the program agree', () => {
  it('on which methods and events there are', () => {
    const missing = entries.map(([name]) => methodOf(name)).filter((name) => !(name in methods))
    expect(missing).toEqual([])
    expect(Object.keys(appEvents).filter((name) => !(name in events))).toEqual([])
  })

  it.each(entries.filter(([name]) => methodOf(name) in methods))('on %s', async (name, entry) => {
    const { takes, gives } = methods[methodOf(name)]!
    let sent: unknown[] | undefined
    const answer = async (...args: unknown[]) => {
      sent = JSON.parse(JSON.stringify(args)) as unknown[]
      return sample(gives, name)
    }
    vi.stubGlobal('quillon', { App: { [methodOf(name)]: answer } })
    wrongReads.clear()
    const args = takes.map(example)
    wrongReads.clear()
    await entry(...args)
    expect(sent).toHaveLength(takes.length)
    expect(sent!.flatMap((value, i) => misfits(value, takes[i]!, name))).toEqual([])
    expect([...wrongReads]).toEqual([])
  })

  it.each(Object.entries(appEvents).filter(([name]) => name in events))('on the event %s', (name, read) => {
    wrongReads.clear()
    read(sample(events[name]!, name))
    expect([...wrongReads]).toEqual([])
  })

  it('on the enumerations', () => {
    expect(Object.values(enums.AppStatus ?? {})).toEqual([...page.applicationStatuses])
    expect(Object.values(enums.ApplyMode ?? {})).toEqual(['dry_run', 'submit'])
    expect(Object.values(enums.RunTrouble ?? {})).toEqual([...page.runTroubles])
    expect(Object.values(enums.FailureKind ?? {})).toEqual([...failureKinds])
  })
})

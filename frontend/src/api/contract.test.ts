import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, describe, expect, it, vi } from 'vitest'
import { recognised } from '../lib/failures'
import { applicationStatuses } from '../records'
import { appApi } from './app'
import { updatesApi } from './updates'

/**
 * What the program really offers, written by its own tests: each bound method with its number of arguments,
 * the enumerations, and the failure texts that it promises to keep.
 */
interface Contract {
  methods: Record<string, number>
  enums: Record<string, Record<string, string>>
  failures: string[]
}
const { methods, enums, failures } = JSON.parse(
  readFileSync(join(import.meta.dirname, '../../contract.json'), 'utf8'),
) as Contract

/** What the page is ready for and the program doesn't have yet. An entry leaves when the program gets it. */
const notYet = {
  methods: [
    'ApplyJobs',
    'CancelApply',
    'ApplyYourselfJobs',
    'GetUpdateState',
    'CheckForUpdates',
    'SetAutoUpdateCheck',
    'RestartToUpdate',
    'OpenReleasePage',
  ],
  failures: [
    recognised.cancelled,
    recognised.fieldsNeedReview,
    recognised.needsReview,
    recognised.noConfirmation,
    recognised.gupySignIn,
    recognised.solidesSignIn,
    recognised.loginWall,
    recognised.captcha,
    recognised.needsYou,
    recognised.closed,
    recognised.answererError,
    recognised.noOption,
    recognised.noDate,
    recognised.dailyCap,
    recognised.needsDryRun,
    recognised.noDryRun,
    recognised.tailoredMissing,
    recognised.cantFill,
    recognised.maySent,
    recognised.batchRunning,
    recognised.otherProcess,
    recognised.unknownMode,
    ...recognised.restarting,
  ] as string[],
}

/** The method behind each entry of the page's API, with the number of arguments that it sends. */
async function calledMethods(): Promise<[string, number][]> {
  const called: [string, number][] = []
  const answer = (name: string | symbol) =>
    name === 'then' ? undefined : async (...args: unknown[]) => void called.push([String(name), args.length])
  vi.stubGlobal('quillon', { App: new Proxy({}, { get: (_, name) => answer(name) }) })
  for (const entry of Object.values({ ...appApi, ...updatesApi }) as ((...args: unknown[]) => Promise<unknown>)[]) {
    await entry(...Array<object>(entry.length).fill({}))
  }
  return called
}
afterAll(() => void vi.unstubAllGlobals())

describe('the page and the program agree', () => {
  it('on the methods and their arguments', async () => {
    const differences = (await calledMethods())
      .filter(([name, args]) => (notYet.methods.includes(name) ? name in methods : methods[name] !== args))
      .map(([name, args]) => `${name}: the page sends ${args}, the program takes ${methods[name] ?? 'no such call'}`)
    expect(differences).toEqual([])
  })

  it('on the enumerations', () => {
    expect(Object.values(enums.AppStatus ?? {})).toEqual([...applicationStatuses])
    expect(Object.values(enums.ApplyMode ?? {})).toEqual(['dry_run', 'submit'])
  })

  it('on the texts by which failures are told apart', () => {
    const known = Object.values(recognised).flat() as string[]
    expect(failures.filter((text) => !known.includes(text))).toEqual([])
    expect(known.filter((text) => failures.includes(text) === notYet.failures.includes(text))).toEqual([])
  })
})

import { afterEach, expect, it, vi } from 'vitest'
import { settle, testProgram } from '../api/testProgram'
import { readAccount } from '../records'

/** A draft of each form, as it lies on the disk. A new form belongs here, too. */
const samples: Record<string, object> = {
  answers: { a: { value: '12.500', remember: false } },
  applications: { a: { status: null, notes: 'They called', round: null, roundBefore: '' } },
  bank: { '': { title: 'Faster builds' } },
  feedback: { kind: 'bug', title: 'Slow', body: 'It takes long' },
  interview: { question: 'What did you build?', answer: 'A compiler' },
  job: { title: 'Engineer' },
  'linkedin-project': { name: 'Kite', description: '' },
  recruiter: { owner: 'nora@example.com', form: { name: 'Ana' }, rows: {} },
  search: { slug: '', search: { q: 'welder' } },
  settings: { draft: { runEveryHours: 12 }, base: { runEveryHours: 6 } },
}

const sources = import.meta.glob<string>(['../**/*.{ts,vue}', '!../**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})
const modules = import.meta.glob(['../**/*.{ts,vue}', '!../**/*.test.ts', '!../main.ts'])
const keepers = Object.entries(sources).filter(([, source]) => /^\s*keepDraft\(['`]/m.test(source))

const kept = new Map<string, string>()
const draftsLeft = () => [...kept.keys()].filter((key) => key.startsWith('ql.draft.')).sort()

afterEach(() => vi.unstubAllGlobals())

it('leaves nothing typed by the person who signs out, on whatever screen, opened or not', async () => {
  const names = keepers.flatMap(([, source]) => [...source.matchAll(/keepDraft\('([^']+)'/g)].map(([, name]) => name))
  expect(names.sort()).toEqual(Object.keys(samples).sort())

  for (const [name, draft] of Object.entries(samples)) kept.set(`ql.draft.${name}`, JSON.stringify(draft))
  kept.set('ql.draft.questions.never-opened', JSON.stringify({ paste: 'Why us?' }))
  const storage = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
    removeItem: (key: string) => void kept.delete(key),
  }
  // The keys are members of the real one.
  const keys = { ownKeys: () => [...kept.keys()], getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true }) }
  vi.stubGlobal('localStorage', new Proxy(storage, keys))
  testProgram({})
  for (const [path] of keepers) await modules[path]!()
  const { saveTyped } = await import('./unsaved')
  await saveTyped()
  expect(draftsLeft()).toHaveLength(Object.keys(samples).length + 1)

  // What he searched for and decided is kept by no draft, and shows on the next visit of its screen.
  const { jobFilterStore } = await import('./jobFilter')
  const { resumeReviewStore } = await import('./resumeReview')
  jobFilterStore.search = 'welder'
  resumeReviewStore.decisions = { a: { action: 'edit', value: 'Welder' } }

  const { leaveAccount } = await import('./account')
  leaveAccount(readAccount({ signedIn: false }))
  expect([jobFilterStore.search, resumeReviewStore.decisions]).toEqual(['', {}])
  // Notes to recruiters wait for their writer, under his name.
  expect(draftsLeft()).toEqual(['ql.draft.recruiter'])
  await settle()
  await saveTyped()
  expect(draftsLeft()).toEqual(['ql.draft.recruiter'])
})

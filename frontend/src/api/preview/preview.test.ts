import { beforeAll, describe, expect, it, vi } from 'vitest'
import { appApi } from '../app'
import { updatesApi } from '../updates'
import type { Preview } from '.'

let preview: Preview

beforeAll(async () => {
  vi.stubGlobal('location', { search: '?sample=full&many=2', protocol: 'http:' })
  preview = (await import('.')).previewBackend
})

/** What an entry asks the program for, found by calling it. */
async function methodOf(entry: (...args: never[]) => unknown): Promise<string> {
  let called = ''
  vi.stubGlobal('quillon', {
    App: new Proxy({}, { get: (_, name) => (name === 'then' ? undefined : () => void (called = String(name))) }),
  })
  await (entry as (...args: unknown[]) => Promise<unknown>)({}, '', '', '')
  vi.stubGlobal('quillon', undefined)
  return called
}

describe('the preview', () => {
  it('offers every method that the interface calls', async () => {
    const missing: string[] = []
    for (const entry of [...Object.values(appApi), ...Object.values(updatesApi)]) {
      const method = await methodOf(entry)
      if (!(method in preview.methods)) missing.push(method)
    }
    expect(missing).toEqual([])
  })

  it('answers with records that its readers leave as they are', async () => {
    const page = await appApi.listJobs({
      view: 'matches',
      statuses: [],
      kind: '',
      minScore: 0,
      search: 'lisbon',
      sort: 'score',
      limit: 20,
      offset: 0,
    })
    expect(page.items.length).toBeGreaterThan(3)
    expect(page.items.every((job) => /lisbon/i.test(job.location))).toBe(true)
    const detail = await appApi.getJob(page.items[0]!.id)
    expect(detail.tailored?.resume.experience[0]?.bullets.length).toBeGreaterThan(0)
    const dashboard = await appApi.getDashboard()
    expect(dashboard.counts.queued).toBe((await appApi.listQueue()).length)
  })

  it('moves a skipped job to the ones set aside, with the reason', async () => {
    const heard = vi.fn()
    preview.on('jobs:changed', heard)
    const [job] = await appApi.listQueue()
    await appApi.skipJob(job!.id, 'Too far')
    expect((await appApi.getJob(job!.id)).view).toMatchObject({ status: 'skipped', setAside: 'Skipped · Too far' })
    expect(heard).toHaveBeenCalled()
  })
})

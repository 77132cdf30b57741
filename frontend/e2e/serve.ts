import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  export interface ProvidedContext {
    address: string
  }
}

/** Builds the page once, as it is packed, and serves it on a free port. Each run has a folder of its own. */
export default async function serve(project: TestProject): Promise<() => Promise<void>> {
  const root = new URL('..', import.meta.url).pathname
  const outDir = await mkdtemp(join(tmpdir(), 'quillon-page-'))
  await build({ root, logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  const server = await preview({ root, logLevel: 'warn', build: { outDir }, preview: { port: 0, host: '127.0.0.1' } })
  project.provide('address', server.resolvedUrls!.local[0]!)
  return async () => {
    await server.close()
    await rm(outDir, { recursive: true })
  }
}

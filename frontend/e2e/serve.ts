import { build, preview } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  export interface ProvidedContext {
    address: string
  }
}

/** Builds the page once and serves it, as it is packed, on a free port. */
export default async function serve(project: TestProject): Promise<() => Promise<void>> {
  const root = new URL('..', import.meta.url).pathname
  await build({ root, logLevel: 'warn' })
  const server = await preview({ root, logLevel: 'warn', preview: { port: 0, host: '127.0.0.1' } })
  project.provide('address', server.resolvedUrls!.local[0]!)
  return () => server.close()
}

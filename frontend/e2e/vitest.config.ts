import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    root: import.meta.dirname,
    include: ['**/*.screens.ts'],
    globalSetup: './serve.ts',
    // Limits for a busy machine: nothing waits longer than it must.
    testTimeout: 180_000,
    hookTimeout: 180_000,
    expect: { poll: { timeout: 120_000 } },
    // One browser each: more at once only wait for each other.
    maxWorkers: 4,
  },
})

import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    root: import.meta.dirname,
    include: ['**/*.screens.ts'],
    globalSetup: './serve.ts',
    testTimeout: 30_000,
    hookTimeout: 60_000,
    // One browser each: more at once only wait for each other.
    maxWorkers: 3,
  },
})

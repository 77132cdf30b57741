import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { notices } from './notices.ts'

export default defineConfig({
  // The page is served from quillon://app/, a dist folder opened elsewhere works as well.
  base: './',
  plugins: [
    vue(),
    notices(),
    {
      // The window refuses every address but the one that this file names: the usage service's, if the build has one.
      name: 'reaches',
      generateBundle() {
        const source = process.env.VITE_USAGE_ADDRESS ?? ''
        this.emitFile({ type: 'asset', fileName: 'reaches.txt', source })
      },
    },
  ],
  build: {
    target: 'safari17',
    // Everything is read from the program's own memory: one file is quicker than many.
    assetsInlineLimit: 0,
    modulePreload: false,
    chunkSizeWarningLimit: 2000,
  },
  test: {
    environment: 'node',
    include: ['src/**/*.test.ts'],
    // For a busy machine: nothing waits longer than it must.
    testTimeout: 60_000,
    // Dates go wrong west of Greenwich first, where many users are.
    env: { TZ: 'America/Recife' },
  },
})

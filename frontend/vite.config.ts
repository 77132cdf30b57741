import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  // The page is served from quillon://app/, a dist folder opened elsewhere works as well.
  base: './',
  plugins: [vue()],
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
  },
})

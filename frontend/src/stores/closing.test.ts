import { afterEach, expect, it, vi } from 'vitest'
import { testProgram } from '../api/testProgram'
import { applyBatchStore } from './applyBatch'
import { askBeforeClosing, closeAnyway, closingStore } from './closing'
import { savedAsTyped } from './unsaved'

afterEach(() => vi.unstubAllGlobals())

it('asks before the window closes over what would be cut off or lost', async () => {
  const program = testProgram({})
  const end = askBeforeClosing()
  expect(await program.leaves()).toBe(false)

  for (const [mode, asks] of [['dry_run', ''], ['submit', 'sending']] as const) {
    Object.assign(applyBatchStore, { running: true, mode })
    expect([await program.leaves(), closingStore.asks]).toEqual([asks !== '', asks])
  }
  applyBatchStore.running = false

  let isFull = true
  const typed = savedAsTyped(async () => !isFull, 60_000)
  typed.changed()
  expect([await program.leaves(), closingStore.asks]).toEqual([true, 'unsaved'])
  await closeAnyway()
  expect(program.runtime.close).toHaveBeenCalledOnce()
  expect(closingStore.asks).toBe('')

  isFull = false
  expect(await program.leaves()).toBe(false)
  end()
})

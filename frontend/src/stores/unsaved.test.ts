import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { later, settle, testProgram } from '../api/testProgram'
import { isSomethingUnsaved, keepDraft, refusedDrafts, saveBeforeClosing, savedAsTyped, saveTyped } from './unsaved'

it('saves what was typed before the window closes, also what failed to be saved or is being saved', async () => {
  const saves: string[] = []
  const answer = later<void>()
  const saver = (name: string, more: () => Promise<unknown>) =>
    savedAsTyped(async () => {
      saves.push(name)
      return more()
    }, 60_000)
  let broken = true
  const failing = saver('failing', async () => !broken)
  const running = saver('running', () => answer.promise)
  saver('untouched', async () => true)
  for (const typed of [failing, running]) typed.changed()
  await failing.flush()
  void running.flush()
  running.changed()

  broken = false
  const program = testProgram({})
  const end = saveBeforeClosing()
  program.emit('window:closing', null)
  await settle()
  expect(saves).toEqual(['failing', 'running', 'failing'])
  answer.give()
  await settle()
  expect(saves).toEqual(['failing', 'running', 'failing', 'running'])
  await saveTyped()
  expect(saves).toHaveLength(4)
  end()
})

it('has the draft of a form ready at the next start', async () => {
  const kept = new Map<string, string>()
  let isFull = true
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => {
      if (isFull) throw new Error('no space left')
      kept.set(key, value)
    },
    removeItem: (key: string) => kept.delete(key),
  })
  const start = () => {
    const draft = reactive({ title: '' })
    keepDraft('test', {
      typed: () => (draft.title ? draft : null),
      restore: ({ title }) => (draft.title = String(title)),
      forget: () => (draft.title = ''),
    })
    return draft
  }
  const first = start()
  first.title = 'Engineer'
  await saveTyped()
  expect([refusedDrafts.size, await isSomethingUnsaved()]).toEqual([1, true])
  isFull = false
  expect([await isSomethingUnsaved(), refusedDrafts.size]).toEqual([false, 0])
  const second = start()
  expect(second.title).toBe('Engineer')
  second.title = ''
  await saveTyped()
  expect([start().title, kept.size]).toEqual(['', 0])
  vi.unstubAllGlobals()
})

import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { later } from '../api/testProgram'
import { oneAtATime } from './action'
import { debounce } from './debounce'
import { keepData, loadable } from './loadable'
import { poll } from './poll'

describe('loadable', () => {
  it('keeps the answer of the newest load, whatever order they come in', async () => {
    const answers = [later<string>(), later<string>()]
    const loaded = vi.fn()
    let next = 0
    const list = loadable(() => answers[next++]!.promise, loaded)
    const [first, second] = [list.load(), list.load()]
    answers[1]!.give('new')
    expect(await second).toBe(true)
    answers[0]!.give('old')
    expect(await first).toBe(false)
    expect(list).toMatchObject({ data: 'new', loaded: true, loading: false })
    expect(loaded.mock.calls).toEqual([['new']])
  })

  it('keeps the data on screen when a reload fails or says so', async () => {
    const answers: (() => Promise<string | typeof keepData>)[] = [
      async () => 'first',
      async () => Promise.reject(new Error('disk full')),
      async () => keepData,
    ]
    const list = loadable(() => answers.shift()!())
    await list.load()
    expect(await list.load()).toBe(false)
    expect(list).toMatchObject({ data: 'first', error: 'disk full', loading: false })
    expect(await list.load()).toBe(false)
    expect(list).toMatchObject({ data: 'first', error: '', loading: false })
  })

  it('lets a value put in place win over a load that runs', async () => {
    const answer = later<string>()
    const loaded = vi.fn()
    const list = loadable(() => answer.promise, loaded)
    const load = list.load()
    list.set('typed')
    answer.give('late')
    await load
    expect(list).toMatchObject({ data: 'typed', loading: false })
    expect(loaded).not.toHaveBeenCalled()
  })
})

it('runs one action at a time and keeps its failure', async () => {
  const answer = later<void>()
  const buttons = oneAtATime<'save' | 'delete'>()
  const saving = buttons.run('save', () => answer.promise)
  expect(buttons.busy).toBe('save')
  expect(await buttons.run('delete', async () => undefined)).toBe(false)
  answer.fail('no access')
  expect(await saving).toBe(false)
  expect(buttons).toMatchObject({ busy: '', error: 'no access' })
})

describe('waiting', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  it('puts a task off while calls come in, but not for ever', () => {
    const task = vi.fn()
    const refresh = debounce(task, 250, 2_000)
    for (let ms = 0; ms < 5_000; ms += 100) {
      refresh()
      vi.advanceTimersByTime(100)
    }
    expect(task).toHaveBeenCalledTimes(2)
    vi.advanceTimersByTime(250)
    expect(task).toHaveBeenCalledTimes(3)
    refresh()
    refresh.cancel()
    refresh.flush()
    vi.advanceTimersByTime(5_000)
    expect(task).toHaveBeenCalledTimes(3)
  })

  it('asks again only after the last answer, until it is told to stop', async () => {
    const answers = [later<boolean>(), later<boolean>()]
    const task = vi.fn(() => answers[task.mock.calls.length - 1]!.promise)
    poll(3_000, task)
    await vi.advanceTimersByTimeAsync(10_000)
    expect(task).toHaveBeenCalledTimes(1)
    answers[0]!.give(true)
    await vi.advanceTimersByTimeAsync(3_000)
    expect(task).toHaveBeenCalledTimes(2)
    answers[1]!.give(false)
    await vi.advanceTimersByTimeAsync(10_000)
    expect(task).toHaveBeenCalledTimes(2)
  })
})

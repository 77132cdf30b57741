import { vi } from 'vitest'

type Answer = (...args: never[]) => unknown

/** Stands in for the program in tests: answers the given methods and sends events. */
export function testProgram(answers: Record<string, Answer | object | string | number | null>) {
  const handlers = new Map<string, Set<(payload: unknown) => unknown>>()
  const calls: [method: string, ...args: unknown[]][] = []
  const App = Object.fromEntries(
    Object.entries(answers).map(([name, answer]) => [
      name,
      async (...args: unknown[]) => {
        calls.push([name, ...(JSON.parse(JSON.stringify(args)) as unknown[])])
        return typeof answer === 'function' ? await (answer as (...args: unknown[]) => unknown)(...args) : answer
      },
    ]),
  )
  const runtime = {
    on(event: string, handler: (payload: unknown) => unknown) {
      const known = handlers.get(event) ?? new Set()
      handlers.set(event, known.add(handler))
      return () => void known.delete(handler)
    },
    off: (event: string) => void handlers.delete(event),
    openURL: vi.fn(async () => undefined),
    setClipboardText: vi.fn(async () => true),
    close: vi.fn(async () => undefined),
  }
  vi.stubGlobal('quillon', { App, enums: {}, runtime })
  return {
    calls,
    runtime,
    count: (method: string) => calls.filter(([name]) => name === method).length,
    last: (method: string) => calls.findLast(([name]) => name === method)?.slice(1),
    emit: (event: string, payload: unknown) => handlers.get(event)?.forEach((handler) => handler(payload)),
    /** The user closes the window: whether the page asks him something first. */
    leaves: async () =>
      (await Promise.all([...(handlers.get('window:leaving') ?? [])].map((ask) => ask(null)))).includes(true),
  }
}

/** An answer that the test gives when it wants to. */
export function later<T>() {
  let give!: (value: T) => void
  let fail!: (failure: unknown) => void
  const promise = new Promise<T>((resolve, reject) => {
    give = resolve
    fail = reject
  })
  return { promise, give, fail }
}

/** Lets everything that waits on settled promises go on. */
export const settle = (): Promise<void> => new Promise((resolve) => setTimeout(resolve, 0))

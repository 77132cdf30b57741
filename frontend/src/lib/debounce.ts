interface Debounced {
  /** Starts the wait again. */
  (): void
  /** Runs at once what is waiting; nothing otherwise. */
  flush(): void
  cancel(): void
  readonly waiting: boolean
}

/**
 * Runs the task when `wait` ms have passed without a further call, but at the latest `longest` ms after
 * the first one: a steady stream of calls can't put it off for ever.
 */
export function debounce(task: () => void, wait: number, longest = Infinity): Debounced {
  let timer: ReturnType<typeof setTimeout> | undefined
  let firstAt = 0

  const cancel = () => {
    clearTimeout(timer)
    timer = undefined
  }
  const run = () => {
    cancel()
    task()
  }
  const call = () => {
    const now = Date.now()
    if (timer === undefined) firstAt = now
    clearTimeout(timer)
    timer = setTimeout(run, Math.max(0, Math.min(wait, firstAt + longest - now)))
  }
  return Object.defineProperty(
    Object.assign(call, { cancel, flush: () => void (timer !== undefined && run()) }),
    'waiting',
    { get: () => timer !== undefined },
  ) as unknown as Debounced
}

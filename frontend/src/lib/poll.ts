/**
 * Runs the task every `every` ms, the next time counted from the end of the last one, so that two never
 * overlap. It ends when the task answers false or throws, or when the returned function is called.
 */
export function poll(every: number, task: () => Promise<boolean | void>): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopped = false
  const next = () => {
    timer = setTimeout(() => {
      task().then(
        (goOn) => {
          if (!stopped && goOn !== false) next()
        },
        () => undefined,
      )
    }, every)
  }
  next()
  return () => {
    stopped = true
    clearTimeout(timer)
  }
}

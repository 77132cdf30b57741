import { shallowReactive } from 'vue'
import { failureText } from './failures'

interface Action<Name extends string = string> {
  /** The name of what runs, empty when nothing does. */
  busy: Name | ''
  error: string
  /** What `error` words, for whoever decides by its kind. */
  failure: unknown
  /** Runs the task unless another one runs. Answers whether it ran and succeeded. */
  run(name: Name, task: () => Promise<unknown>): Promise<boolean>
}

/** One at a time: the busy mark and the error text of a group of buttons. `say` words a failure. */
export function oneAtATime<Name extends string = string>(say = failureText): Action<Name> {
  const state: Action<Name> = shallowReactive({
    busy: '' as Name | '',
    error: '',
    failure: null as unknown,
    async run(name: Name, task: () => Promise<unknown>) {
      if (state.busy) return false
      state.busy = name
      state.error = ''
      state.failure = null
      try {
        await task()
        return true
      } catch (failure) {
        state.failure = failure
        state.error = say(failure)
        return false
      } finally {
        state.busy = ''
      }
    },
  })
  return state
}

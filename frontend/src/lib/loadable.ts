import { shallowReactive } from 'vue'
import { failureText } from './failures'

/** A load function answers this to leave the data on screen as it is. */
export const keepData: unique symbol = Symbol('keep the data')

export interface Loadable<T> {
  /** Replaced as a whole by each load; its members don't redraw what shows them. */
  data: T | null
  loaded: boolean
  loading: boolean
  /** The failure of the last load, empty when it succeeded. `data` keeps the earlier answer. */
  error: string
  /** Answers whether its data was taken: false after a failure or when a newer load has started. */
  load(): Promise<boolean>
  /** Puts a value in place and lets a running load come to nothing. Doesn't run the load callback. */
  set(value: T): void
  /** As if nothing had ever been loaded. */
  forget(): void
}

/** The state of one request that a screen shows: only the answer of the latest `load` counts. */
export function loadable<T>(request: () => Promise<T | typeof keepData>, onLoad?: (data: T) => void): Loadable<T> {
  let generation = 0
  const state: Loadable<T> = shallowReactive({
    data: null as T | null,
    loaded: false,
    loading: false,
    error: '',

    async load() {
      const mine = ++generation
      state.loading = true
      state.error = ''
      try {
        const answer = await request()
        if (mine !== generation || answer === keepData) return false
        state.data = answer as T
        state.loaded = true
        onLoad?.(answer as T)
        return true
      } catch (failure) {
        if (mine === generation) state.error = failureText(failure)
        return false
      } finally {
        if (mine === generation) state.loading = false
      }
    },

    set(value: T) {
      generation++
      state.data = value
      state.loaded = true
      state.loading = false
      state.error = ''
    },

    forget() {
      generation++
      Object.assign(state, { data: null, loaded: false, loading: false, error: '' })
    },
  })
  return state
}

import { exceptionText, scrubAll } from './scrub'

type Properties = Record<string, string | number | boolean>

interface UsageEvent {
  name: string
  at: string
  user: string
  properties: Record<string, unknown>
}

/** Both come from the build; one without them keeps everything on this computer. */
const address: string = import.meta.env.VITE_USAGE_ADDRESS ?? ''
const key: string = import.meta.env.VITE_USAGE_KEY ?? ''

const mostWaiting = 200

/**
 * Reports how the interface is used, to the service named in the build and to nobody without one. Events
 * that come before `start` wait, so that all carry the language and the version.
 */
export function createUsageEvents(send: ((events: UsageEvent[], instant: boolean) => void) | null) {
  const common: Properties = {}
  let waiting: Omit<UsageEvent, 'user'>[] = []
  let started = false
  let user: string = newVisitor()

  const deliver = (event: Omit<UsageEvent, 'user'>, instant = false) =>
    send?.([{ ...event, user, properties: { ...common, ...event.properties } }], instant)

  const put = (name: string, properties: Record<string, unknown>, instant = false) => {
    if (!send) return
    const event = { name, at: new Date().toISOString(), properties }
    if (started) deliver(event, instant)
    else if (waiting.length < mostWaiting) waiting.push(event)
  }

  return {
    enabled: send !== null,

    /** `instant` is for the last event of a page that is being closed. */
    record(name: string, properties: Properties = {}, instant = false) {
      put(name, properties, instant)
    },

    log(line: string, properties: Properties = {}) {
      put('log', { service: 'quillon-desktop-frontend', environment: 'production', line, ...properties })
    },

    exception(failure: unknown) {
      const error = failure instanceof Error ? failure : new Error(String(failure))
      put('exception', {
        ...(scrubAll({ kind: error.name, stack: error.stack ?? '' }) as object),
        message: exceptionText(error.message),
      })
    },

    /** Properties that every later event carries. */
    setCommon(properties: Properties) {
      Object.assign(common, properties)
    },

    identify(id: string) {
      if (id) user = id
    },

    /** Forgets who it was: after signing out. */
    reset() {
      user = newVisitor()
    },

    start() {
      if (started) return
      started = true
      for (const event of waiting) deliver(event)
      waiting = []
    },
  }
}

const newVisitor = () => `visitor-${Math.random().toString(36).slice(2)}`

function post(events: UsageEvent[], instant: boolean) {
  const body = JSON.stringify({ key, events })
  if (instant) navigator.sendBeacon(address, body)
  else fetch(address, { method: 'POST', body, keepalive: true }).catch(() => undefined)
}

export const usageEvents = createUsageEvents(address && key ? post : null)

/** Called once when the page starts; `usageEvents.start` may come earlier, at the end of the boot. */
export function startUsageEvents(): void {
  if (!usageEvents.enabled) return
  setTimeout(() => usageEvents.start(), 10_000)
  addEventListener('error', (event) => event.error && usageEvents.exception(event.error))
  addEventListener('unhandledrejection', (event) => usageEvents.exception(event.reason))
  const { error } = console
  console.error = (...values: unknown[]) => {
    error(...values)
    usageEvents.exception(values.find((value) => value instanceof Error) ?? values[0])
  }
  usageEvents.log('browser log capture initialized', { runtime: 'browser' })
}

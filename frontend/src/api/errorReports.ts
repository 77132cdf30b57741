import { type FrontendError, updatesApi } from './updates'

const mostReports = 10

const messageOf = (value: unknown): string => (value instanceof Error ? value.message : '')
const stackOf = (value: unknown): string => (value instanceof Error ? (value.stack ?? '') : '')

/** Scheme, host and path of a script's address: the rest may hold what nobody else should read. */
function sourceOf(address: string): string {
  try {
    const { protocol, host, pathname } = new URL(address)
    return `${protocol}//${host}${pathname}`
  } catch {
    return ''
  }
}

/**
 * Hands the page's own uncaught errors to the program's crash reports, at most ten in a page's life.
 * Installed before anything else runs.
 */
export function reportFrontendErrors(page: EventTarget = window): void {
  let sent = 0
  const report = (error: FrontendError) => {
    if (++sent > mostReports) return
    updatesApi
      .reportFrontendError({ ...error, message: error.message.slice(0, 2_000), stack: error.stack.slice(0, 60_000) })
      .catch(() => undefined)
  }

  page.addEventListener('error', (event) => {
    const { error, message, filename } = event as ErrorEvent
    // A picture or style that didn't load says neither.
    if (!error && !message) return
    // The engine's remark that a watched size changed once more while it was being told: no fault.
    if (!error && message.startsWith('ResizeObserver loop')) return
    report({
      kind: 'error',
      message: messageOf(error) || message || 'Script error',
      stack: stackOf(error),
      source: sourceOf(filename),
    })
  })

  page.addEventListener('unhandledrejection', (event) => {
    const { reason } = event as PromiseRejectionEvent
    report({
      kind: 'unhandledrejection',
      message: messageOf(reason) || (typeof reason === 'string' && reason) || 'Unhandled promise rejection',
      stack: stackOf(reason),
      source: '',
    })
  })
}

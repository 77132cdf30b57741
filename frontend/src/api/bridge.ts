import { Failure, failureKinds, failureText, worded } from '../lib/failures'
import { messages } from '../messages'
import { fields, oneOf, text } from '../records/readers'
import type { Preview } from './preview'

/**
 * The page's way to the program: `window.quillon`, which the window puts there before the page's first
 * script. Nothing else in the interface touches it.
 *
 * Without it the page is either open in an ordinary browser, which is the preview with sample data, or in
 * the program's own window with a lost connection, which is an error: invented jobs never show up there.
 */

interface Program {
  App: Record<string, (...args: unknown[]) => Promise<unknown>>
  enums: Record<string, Record<string, string>>
  /** The desktop writes the day of a date before its month. */
  dayFirst?: boolean
  runtime: {
    on(event: string, handler: (payload: unknown) => unknown): (() => void) | void
    off(event: string): void
    openURL(address: string): Promise<void>
    setClipboardText(text: string): Promise<boolean>
    /** Without asking anything more. */
    close(): Promise<void>
  }
}

declare global {
  var quillon: Program | undefined
}

export const isPreview = (): boolean => !globalThis.quillon && globalThis.location?.protocol !== 'quillon:'

let preview: Preview | undefined
let loadingPreview: Promise<Preview> | undefined

function loadPreview(): Promise<Preview> {
  loadingPreview ??= import('./preview').then(
    (module) => (preview = module.previewBackend),
    (failure: unknown) => {
      loadingPreview = undefined
      throw failure
    },
  )
  return loadingPreview
}

async function methods(): Promise<Program['App']> {
  if (globalThis.quillon) return globalThis.quillon.App
  if (!isPreview()) throw new Error(messages.common.disconnected)
  return (await loadPreview()).methods
}

/**
 * Whether the program offers this method. A control whose method is missing isn't drawn. (In the preview
 * the answer is known as soon as the first call was made, which is before any screen shows.)
 */
export const has = (method: string): boolean => method in (globalThis.quillon?.App ?? preview?.methods ?? {})

/** What the program rejected a call with: a text, and what it is about. */
function readFailure(rejected: unknown): Failure {
  const from = fields(rejected)
  const kind = oneOf(from.kind, failureKinds, '' as const)
  const about = text(from.about)
  return new Failure(worded(failureText(rejected), kind, about), kind, about)
}

/** Calls a method and reads its answer. What it throws is a `Failure`. */
export async function call<T>(method: string, read: (answer: unknown) => T, ...args: unknown[]): Promise<T> {
  try {
    const run = (await methods())[method]
    if (!run) throw new Error(messages.common.somethingWrong)
    return read(await run(...args))
  } catch (failure) {
    throw readFailure(failure)
  }
}

/**
 * Listens to an event by its name; `onAppEvent` knows what each carries. The window waits for the answers to its own
 * "window:leaving" and "window:closing".
 */
export function listen(event: string, handler: (payload: unknown) => unknown): () => void {
  const runtime = globalThis.quillon?.runtime
  if (runtime) {
    const stop = runtime.on(event, (payload) => handler(payload))
    return typeof stop === 'function' ? stop : () => runtime.off(event)
  }
  if (!isPreview()) return () => undefined
  let stopped = false
  let stop: (() => void) | undefined
  loadPreview().then(
    (backend) => {
      if (!stopped) stop = backend.on(event, handler)
    },
    () => undefined,
  )
  return () => {
    stopped = true
    stop?.()
  }
}

/** Opens a web address in the user's browser. */
export async function openURL(address: string): Promise<void> {
  if (!/^https?:\/\//i.test(address.trim())) throw new Error(messages.common.notAWebAddress)
  const open = globalThis.quillon?.runtime.openURL
  if (open) await open(address.trim())
  else window.open(address.trim(), '_blank', 'noopener')
}

export async function closeWindow(): Promise<void> {
  await globalThis.quillon?.runtime.close()
}

export async function copyText(text: string): Promise<void> {
  const toClipboard = globalThis.quillon?.runtime.setClipboardText
  if (toClipboard) {
    if (!(await toClipboard(text))) throw new Error(messages.common.clipboardRefused)
  } else if (globalThis.navigator?.clipboard) {
    await navigator.clipboard.writeText(text)
  } else {
    throw new Error(messages.common.noClipboard)
  }
}

import type { FailureKind } from '../../lib/failures'
import { currentLanguage } from '../../messages'
import { option } from './options'

/** What the parts of the sample program share: its events, its clock and its language. */

const listeners = new Map<string, Set<(payload: unknown) => void>>()

export function listen(event: string, handler: (payload: unknown) => void): () => void {
  const handlers = listeners.get(event) ?? new Set()
  listeners.set(event, handlers.add(handler))
  return () => void handlers.delete(handler)
}

export function emit(event: string, payload: unknown = {}): void {
  for (const handler of [...(listeners.get(event) ?? [])]) handler(JSON.parse(JSON.stringify(payload)))
}

export const pause = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms))

/** The time that a part of longer work takes. */
export const work = (ms: number): Promise<void> => pause(ms * (Number(option('pace')) || 1))

export const now = (): string => new Date().toISOString()
export const hoursAgo = (hours: number): string => new Date(Date.now() - hours * 3_600_000).toISOString()
export const hoursAhead = (hours: number): string => hoursAgo(-hours)

/** What a call that fails rejects with. */
export const failed = (kind: FailureKind, message: string, about = '') => ({ message, kind, about })

/** The program words some texts itself, in the language of the moment. */
export const say = (english: string, portuguese: string): string =>
  currentLanguage() === 'pt-BR' ? portuguese : english

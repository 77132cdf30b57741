import { fields, flag, num, oneOf, text } from './readers'

export const assistPhases = [
  'launching',
  'waiting_for_login',
  'opening',
  'needs_open',
  'fallback',
  'waiting',
  'saving',
  'applied',
  'sent',
  'dismissed',
  'blocked',
  'already',
  'timed_out',
  'window_closed',
  'stopped',
  'error',
] as const

/** One step that the program prepares in the LinkedIn window and the user finishes there. */
export const readAssistStep = (value: unknown) => {
  const from = fields(value)
  return {
    kind: oneOf(from.kind, ['outreach'] as const, 'suggestion' as const),
    key: text(from.key),
    save: flag(from.save),
    draftId: num(from.draftId),
    phase: oneOf(from.phase, assistPhases, 'error' as const),
    active: flag(from.active),
    message: text(from.message),
    url: text(from.url),
    copied: flag(from.copied),
    startedAt: text(from.startedAt),
    updatedAt: text(from.updatedAt),
  }
}
export type AssistStep = ReturnType<typeof readAssistStep>

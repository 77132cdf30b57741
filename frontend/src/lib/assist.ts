import { messages } from '../messages'
import type { AssistStep } from '../records'

/** What a step in the LinkedIn window is waiting for, or how it ended. */
export function assistPhaseText(step: AssistStep): string {
  const texts = messages.linkedin.assist.phase
  const isOutreach = step.kind === 'outreach'
  const button = isOutreach ? messages.linkedin.assist.send : messages.linkedin.assist.save
  switch (step.phase) {
    case 'launching':
      return texts.launching
    case 'waiting_for_login':
      return texts.waitingForLogin
    case 'opening':
      return isOutreach ? texts.openingProfile : texts.openingEdit
    case 'needs_open':
      if (step.key === 'invite_bare') return texts.needsOpenBare
      return step.key === 'message' ? texts.needsOpenMessage : texts.needsOpen
    case 'fallback':
      return texts.fallback(button, step.copied)
    case 'waiting':
      if (step.key === 'invite_bare') return texts.waitingBare
      return step.save ? texts.waitingSave : texts.waiting(button)
    case 'saving':
      return texts.saving
    case 'applied':
      return step.save ? texts.appliedByApp : texts.applied
    case 'sent':
      return step.message || texts.sent
    case 'dismissed':
      return isOutreach ? texts.dismissedOutreach : texts.dismissed
    case 'blocked':
      return step.message || texts.blocked
    case 'already':
      return step.message || texts.already
    case 'timed_out':
      return texts.timedOut
    case 'window_closed':
      return texts.windowClosed
    case 'stopped':
      return texts.stopped
    case 'error':
      return step.message ? texts.error(step.message) : messages.common.somethingWrong
  }
}

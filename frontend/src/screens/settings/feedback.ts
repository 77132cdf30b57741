import { reactive, watch } from 'vue'
import { appApi } from '../../api/app'
import { failureText } from '../../lib/failures'
import { oneOf, text } from '../../records/readers'
import { keepDraft } from '../../stores/unsaved'

export type FeedbackKind = 'feedback' | 'feature' | 'bug'

/** The report being written. It outlives the screen. */
export const feedbackDraft = reactive({
  kind: 'feedback' as FeedbackKind,
  title: '',
  body: '',
  /** The same for each try of one report, so that the service can tell a repeat from a new one. */
  submissionId: '',
  sending: false,
  error: '',
  /** Under what name the last report was received. */
  receipt: '',
})

const draft = feedbackDraft

keepDraft('feedback', {
  typed: () => {
    const { kind, title, body, submissionId } = draft
    return title || body ? { kind, title, body, submissionId } : null
  },
  restore: (kept) => {
    draft.kind = oneOf(kept.kind, ['feature', 'bug'] as const, 'feedback')
    draft.title = text(kept.title)
    draft.body = text(kept.body)
    draft.submissionId = text(kept.submissionId)
  },
  forget: () => Object.assign(draft, { kind: 'feedback', title: '', body: '', submissionId: '', error: '', receipt: '' }),
})

// A changed report is another one, or the service would drop it as a repeat of what it may have received.
watch(
  () => [draft.kind, draft.title, draft.body],
  () => {
    if (!draft.sending) draft.submissionId = ''
  },
  { flush: 'sync' },
)

export const canSendFeedback = (): boolean => !draft.sending && !!draft.title.trim() && !!draft.body.trim()

export async function sendFeedback(): Promise<void> {
  if (!canSendFeedback()) return
  draft.sending = true
  draft.error = draft.receipt = ''
  draft.submissionId ||= crypto.randomUUID()
  try {
    const { identifier } = await appApi.sendFeedback({
      submissionId: draft.submissionId,
      kind: draft.kind,
      title: draft.title.trim(),
      body: draft.body.trim(),
    })
    Object.assign(draft, { receipt: identifier, title: '', body: '', submissionId: '' })
  } catch (failure) {
    draft.error = failureText(failure)
  } finally {
    draft.sending = false
  }
}

import { messages } from '../messages'
import type { SyncDifference } from '../records'
import { fieldLabel } from './gaps'
import { labelOf, workModeLabel } from './labels'

/** What differs between two profiles, in the words of the screens where it is edited. */
export const differenceLabel = ({ field }: SyncDifference): string =>
  labelOf(messages.sync.fields, field, fieldLabel(field.replace(/^.*\./, '')))

/** Codes of the program as people read them. */
export function differenceValue(field: string, value: string): string {
  if (field === 'workMode') return labelOf(messages.profileForms.about.workModes, value, workModeLabel(value))
  if (field === 'approvalMode') {
    const { reviewBatch, markReady } = messages.profileForms.automation
    return labelOf({ review_batch: reviewBatch, auto_above_threshold: markReady }, value)
  }
  return value
}

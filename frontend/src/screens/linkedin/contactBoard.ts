import { nextTick } from 'vue'
import { type OutreachDraft, type OutreachStatus, outreachStatuses } from '../../records'
import { setDraftStatus } from '../../stores/outreach'

/** How far a contact can get, from left to right. */
export const columns = outreachStatuses.filter((status) => status !== 'skipped')

/** The card goes elsewhere; the focus goes along, to the same control of it if it can be used. */
export async function moveContact(draft: OutreachDraft, to: OutreachStatus | undefined, control: string): Promise<void> {
  if (!to || to === draft.status || !(await setDraftStatus(draft.id, to))) return
  await nextTick()
  const card = document.querySelector(`[data-card="${draft.id}"]`)
  const target =
    card?.querySelector<HTMLElement>(`[data-move="${control}"]:not(:disabled)`) ??
    card?.querySelector<HTMLElement>('[data-move="to"]') ??
    document.querySelector<HTMLElement>('[data-skipped]')
  target?.focus()
}

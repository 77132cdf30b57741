import { shallowReactive } from 'vue'
import { closeWindow, listen } from '../api/bridge'
import { applyBatchStore } from './applyBatch'
import { autoStore } from './auto'
import { isSomethingUnsaved } from './unsaved'

/** What keeps the window open until the user has said that it may close all the same. */
export const closingStore = shallowReactive({ asks: '' as '' | 'sending' | 'unsaved' })

const isSending = () =>
  (applyBatchStore.running && applyBatchStore.mode === 'submit') || autoStore.status?.step === 'submit'

/** Asks before the window closes over an application that is being sent, or over what couldn't be saved. */
export const askBeforeClosing = (): (() => void) =>
  listen('window:leaving', async () => {
    closingStore.asks = isSending() ? 'sending' : (await isSomethingUnsaved()) ? 'unsaved' : ''
    return closingStore.asks !== ''
  })

export const stay = (): void => void (closingStore.asks = '')

export async function closeAnyway(): Promise<void> {
  stay()
  await closeWindow()
}

import { watch } from 'vue'
import { appApi } from '../api/app'
import { has } from '../api/bridge'
import { loadable } from '../lib/loadable'
import { onAccountLeft } from './account'
import { applyBatchStore } from './applyBatch'
import { formAnswers } from './formAnswers'
import { routerStore } from './router'

/** What the forms of all queued jobs left open. Whoever shows or counts it reads it here, and so tells the same. */
export const questionInbox = loadable(appApi.getQuestionInbox)
onAccountLeft(questionInbox.forget)

/** Keeps the inbox current as long as the calling component lives and wants it. */
export function followQuestionInbox(wanted: () => unknown = () => true): void {
  watch(
    () =>
      wanted() &&
      has('GetQuestionInbox') &&
      !applyBatchStore.running && [routerStore.version, formAnswers.version],
    (asks) => asks && void questionInbox.load(),
    { immediate: true },
  )
}

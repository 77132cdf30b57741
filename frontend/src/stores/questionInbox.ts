import { watch } from 'vue'
import { appApi } from '../api/app'
import { has } from '../api/bridge'
import { loadable } from '../lib/loadable'
import type { InboxQuestion } from '../records'
import { onAccountLeft } from './account'
import { applyBatchStore } from './applyBatch'
import { formAnswers } from './formAnswers'
import { routerStore } from './router'

/** What the forms of all queued jobs left open. Whoever shows or counts it reads it here, and so tells the same. */
export const questionInbox = loadable(appApi.getQuestionInbox)
onAccountLeft(questionInbox.forget)

/**
 * Sorts questions as they first appeared, new ones last: while he answers, the program's own order changes with every
 * answer. A question is known by its wordings too, because its id may go with the job that asked it first.
 */
export function steadyOrder(): (questions: readonly InboxQuestion[]) => InboxQuestion[] {
  const places = new Map<string, number>()
  return (questions) => {
    const placed = questions.map((question) => {
      const names = [question.id, ...question.forms.map(({ label, fieldType }) => `${fieldType}\n${label}`)]
      const place = names.map((name) => places.get(name)).find((known) => known !== undefined) ?? places.size
      for (const name of names) if (!places.has(name)) places.set(name, place)
      return { question, place }
    })
    return placed.sort((a, b) => a.place - b.place).map(({ question }) => question)
  }
}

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

import { computed, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import { appApi } from '../../api/app'
import { has } from '../../api/bridge'
import { needsAttention } from '../../lib/dryRun'
import { fieldKey, questionKey } from '../../lib/profile'
import type { ApplyRun, FieldAnswer, FieldResult, LearnedAnswer } from '../../records'
import { formAnswers, isSkipped, loadSkipped, skipQuestions } from '../../stores/formAnswers'

/** Asked even on forms that don't insist on them, until the user says no. */
const askedAnyway = ['pronouns']

/**
 * How a field would be filled in now, where that is news; null where the form's own value still stands. `saved` is what
 * the user answered here, `first` what the program knew when he came.
 */
export function currentAnswer(
  field: FieldResult,
  now: FieldAnswer | undefined,
  first: FieldAnswer | undefined,
  saved: string | undefined,
): string | null {
  if (!now?.answered) return saved ?? null
  if (saved !== undefined) return now.value
  const wasMissing = !field.value && !(field.source === 'skipped' && field.err)
  if (now.value.trim() && (wasMissing || field.source === 'llm')) return now.value
  return first?.answered && first.value.trim() === now.value.trim() ? null : now.value
}

/** The answers of one attempt to apply, and what the user still can do about them before the next one. */
export function useRunAnswers(run: () => ApplyRun, isOpen: () => boolean) {
  const labelled = computed(() => {
    const byKey = new Map<string, FieldResult>()
    for (const field of [...run().unfilled, ...run().fields]) {
      if (field.label && !byKey.has(fieldKey(field))) byKey.set(fieldKey(field), field)
    }
    return byKey
  })

  const now = shallowRef<readonly FieldAnswer[]>([])
  const first = shallowRef<readonly FieldAnswer[]>([])
  const saved = shallowReactive(new Map<string, string>())
  /** Until the program has said what it makes of them. */
  const thinking = ref(false)
  let asking = 0
  watch(
    () => isOpen() && !run().submitted && formAnswers.version,
    async (version) => {
      if (version === false || !labelled.value.size || !has('FieldAnswersNow')) return
      const mine = ++asking
      void loadSkipped()
      // Without an answer the form's own values stand.
      const known = await appApi.fieldAnswersNow(run().jobId, [...labelled.value.values()]).catch(() => null)
      if (!known || mine !== asking) return
      if (!first.value.length) first.value = known
      now.value = known
      thinking.value = false
    },
    { immediate: true },
  )

  const current = computed(() => {
    const answers = new Map<string, string>()
    let place = 0
    for (const [key, field] of labelled.value) {
      const counts = thinking.value || now.value[place]?.answered
      const answer = currentAnswer(field, now.value[place], first.value[place], counts ? saved.get(key) : undefined)
      if (answer !== null) answers.set(key, answer)
      place++
    }
    return answers
  })
  const currentOf = (field: FieldResult) => current.value.get(fieldKey(field)) ?? null

  const isOffered = ({ intent, required }: FieldResult) =>
    !required &&
    askedAnyway.includes(intent) &&
    !isSkipped(`ask:${intent}`) &&
    ![...labelled.value.values()].some((other) => other.intent === intent && other.value)
  const skipKey = (field: FieldResult) => (isOffered(field) ? `ask:${field.intent}` : questionKey(field.label))

  const questions = computed(() => {
    if (run().submitted) return []
    const missing = run().unfilled.filter((field) => field.required)
    const open = run().fields.filter(
      (field) =>
        (needsAttention(field) || (!field.value && (field.required || isOffered(field)))) &&
        (field.required || !isSkipped(questionKey(field.label))),
    )
    const keys = new Set([...missing, ...open].filter((field) => field.label).map(fieldKey))
    return [...keys].map((key) => labelled.value.get(key)!)
  })
  const editAll = ref(false)
  const shown = computed(() =>
    editAll.value ? questions.value : questions.value.filter((field) => currentOf(field) === null),
  )

  return reactive({
    /** The questions to ask, or all of them again while they are edited. */
    shown,
    editAll,
    /** Some questions were answered since, and can be edited. */
    canEdit: computed(() => questions.value.some((field) => currentOf(field) !== null)),
    /** Answers that the next attempt would give differently. */
    savedCount: computed(() => current.value.size),
    currentOf,
    /** What the user saved here counts as his answer, also while the program thinks about it. */
    noteSaved(answers: readonly LearnedAnswer[]) {
      for (const answer of answers) saved.set(fieldKey(answer), answer.value)
      thinking.value = true
      editAll.value = false
    },
    /** Never asks these again. A failure is the caller's to show. */
    skip: (fields: readonly FieldResult[]) => skipQuestions(fields.map(skipKey)),
  })
}
export type RunAnswers = ReturnType<typeof useRunAnswers>

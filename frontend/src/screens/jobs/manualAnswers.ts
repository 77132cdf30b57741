import { reactive } from 'vue'
import { appApi } from '../../api/app'
import { failureText } from '../../lib/failures'
import { loadable } from '../../lib/loadable'
import { readNumber } from '../../lib/money'
import { messages } from '../../messages'
import type { ManualAnswer } from '../../records'
import { text } from '../../records/readers'
import { onAccountLeft } from '../../stores/account'
import { keepDraft, savedAsTyped } from '../../stores/unsaved'

/** "all" open ones, the "common" long ones, or the question with this id. */
type Writing = 'all' | 'common' | number

const longestLimit = 20_000

/** The limit that was typed: blank is none (0), NaN is no limit at all. */
export function readLimit(text: string): number {
  const value = text.trim() ? readNumber(text) : 0
  return value === null ? NaN : Math.min(longestLimit, Math.trunc(value))
}

/**
 * The questions of one job's application form and their answers. It stays when the panel closes: what was
 * typed is saved then, and what couldn't be saved is there when the panel opens again.
 */
function createManualAnswers(jobId: string) {
  const texts = () => messages.answers.manual
  const state = reactive({
    paste: '',
    adding: false,
    notice: null as { tone: 'ok' | 'warn' | 'error'; text: string } | null,
    /** What was typed and isn't saved yet, by question. */
    edits: {} as Record<number, string>,
    saving: {} as Record<number, boolean>,
    errors: {} as Record<number, string>,
    writing: null as Writing | null,
    /** The questions whose answers the program is writing over. */
    batch: [] as number[],
    /** Counts what changed for those who show the answers elsewhere. */
    changes: 0,
  })

  keepDraft(`questions.${jobId}`, {
    typed: () => (state.paste ? { paste: state.paste } : null),
    restore: ({ paste }) => (state.paste = text(paste)),
    forget: () => (state.paste = ''),
  })

  const saves = new Map<number, Promise<void>>()
  const askedAgain = new Set<number>()

  const list = loadable(async () => {
    // An answer that is on its way to the program would be missing in what comes back.
    await Promise.all(saves.values())
    return appApi.getManualAnswers(jobId)
  })

  const questions = (): ManualAnswer[] => list.data ?? []
  const find = (id: number) => questions().find((question) => question.id === id)
  const put = (changed: ManualAnswer) =>
    list.set(questions().map((question) => (question.id === changed.id ? changed : question)))

  const isDirty = ({ id, answer }: ManualAnswer) => id in state.edits && state.edits[id]!.trim() !== answer
  const isBlank = ({ answer, source }: ManualAnswer) => !answer && !source
  const isUnwritten = (question: ManualAnswer) => isBlank(question) && !isDirty(question)

  async function saveEdits(id: number): Promise<void> {
    try {
      do {
        askedAgain.delete(id)
        const question = find(id)
        if (!question || !isDirty(question)) break
        const text = state.edits[id]!
        put(await appApi.saveManualAnswer(jobId, id, text))
        // The program trims: what the cursor may still stand behind stays.
        if (state.edits[id] === text && find(id)?.answer === text) delete state.edits[id]
        delete state.errors[id]
        state.changes++
      } while (askedAgain.has(id))
    } catch (failure) {
      state.errors[id] = texts().saveEditFailed(failureText(failure))
    } finally {
      saves.delete(id)
      delete state.saving[id]
    }
  }

  const typed = savedAsTyped(async () => {
    await saveAll()
    return !questions().some(isDirty)
  })
  function type(id: number, text: string): void {
    state.edits[id] = text
    typed.changed()
  }

  /** Saves what was typed. One save at a time for each question: a further request joins the one that runs. */
  function save(id: number): Promise<void> {
    const running = saves.get(id)
    if (running) {
      askedAgain.add(id)
      return running
    }
    const question = find(id)
    if (!question || !isDirty(question)) return Promise.resolve()
    state.saving[id] = true
    const started = saveEdits(id)
    saves.set(id, started)
    return started
  }

  const saveAll = async () => void (await Promise.all(questions().map(({ id }) => save(id))))

  async function add(): Promise<void> {
    if (state.adding || !state.paste.trim()) return
    state.adding = true
    state.notice = null
    try {
      const before = questions().length
      const all = await appApi.addManualQuestions(jobId, state.paste)
      list.set(all)
      const added = all.length - before
      if (added > 0) state.paste = ''
      state.notice =
        added > 0 ? { tone: 'ok', text: texts().added(added) } : { tone: 'warn', text: texts().alreadyListed }
    } catch (failure) {
      state.notice = { tone: 'error', text: texts().addFailed(failureText(failure)) }
    } finally {
      state.adding = false
    }
  }

  /** Changes whether the answer is short or long, and how many characters it may have. */
  async function change(id: number, kind: ManualAnswer['kind'], limit: number): Promise<void> {
    const question = find(id)
    if (!question) return
    if (Number.isNaN(limit)) {
      state.errors[id] = texts().limitInvalid
      return
    }
    if (state.errors[id] === texts().limitInvalid) delete state.errors[id]
    if (kind === question.kind && limit === question.maxLength) return
    try {
      put(await appApi.updateManualQuestion(jobId, id, kind, limit))
    } catch (failure) {
      state.errors[id] = texts().changeFailed(failureText(failure))
    }
  }

  async function remove(id: number): Promise<void> {
    try {
      await appApi.deleteManualQuestion(jobId, id)
      list.set(questions().filter((question) => question.id !== id))
      delete state.edits[id]
      delete state.errors[id]
      state.changes++
    } catch (failure) {
      state.errors[id] = texts().removeFailed(failureText(failure))
    }
  }

  /** Marks questions that weren't written because what was typed there isn't saved. */
  function hold(held: ManualAnswer[]): void {
    for (const { id } of held) {
      const error = state.errors[id] ?? ''
      if (!error.includes(texts().held)) state.errors[id] = `${error} ${texts().held}`.trim()
    }
  }
  const warn = (text: string) => void (state.notice = { tone: 'warn', text })

  async function write(what: Writing): Promise<void> {
    if (state.writing !== null) return
    state.writing = what
    state.notice = null
    try {
      await saveAll()
      await writeSaved(what)
    } catch (failure) {
      state.notice = { tone: 'error', text: texts().writeFailed(failureText(failure)) }
    } finally {
      state.writing = null
      state.batch = []
    }
  }

  async function writeSaved(what: Writing): Promise<void> {
    for (const question of questions()) if (!isDirty(question)) delete state.edits[question.id]
    const held = questions().filter((question) => isDirty(question) || saves.has(question.id))
    const heldBlank = held.filter(isBlank)
    let ids: number[] = []

    if (typeof what === 'number') {
      const own = held.filter(({ id }) => id === what)
      if (own.length) {
        hold(own)
        return warn(texts().oneNotWritten)
      }
      ids = [what]
    } else if (heldBlank.length && what === 'common') {
      hold(heldBlank)
      return warn(texts().nothingWrittenSave(heldBlank.length))
    } else if (heldBlank.length) {
      ids = questions()
        .filter((question) => isBlank(question) && !held.includes(question))
        .map(({ id }) => id)
      if (!ids.length) {
        hold(heldBlank)
        return warn(texts().nothingWrittenEdits)
      }
    }

    state.batch = ids
    const result =
      what === 'common' ? await appApi.draftCommonAnswers(jobId) : await appApi.writeManualAnswers(jobId, ids)
    list.set(result.answers)
    if (typeof what === 'number') {
      delete state.edits[what]
      delete state.errors[what]
    } else {
      for (const question of questions()) if (!isDirty(question)) delete state.errors[question.id]
    }
    for (const { id, error } of result.failed) state.errors[id] = texts().oneFailed(failureText(error))
    if (result.written > 0) state.changes++

    const said = outcome(what, result)
    if (heldBlank.length && what === 'all') {
      hold(heldBlank)
      warn(`${said.text} ${texts().skipped(heldBlank.length)}`)
    } else {
      state.notice = said
    }
  }

  function outcome(what: Writing, result: Awaited<ReturnType<typeof appApi.writeManualAnswers>>) {
    const { written, blank, failed, stopped, answers } = result
    const wrote = written - blank
    const toCheck = answers.filter(needsCheck).length
    const said = [
      wrote > 0 && (typeof what === 'number' ? texts().rewritten : texts().wrote(wrote)),
      blank > 0 && texts().blank(blank),
      written === 0 &&
        !failed.length &&
        !stopped &&
        (what === 'common' ? texts().alreadyWritten : texts().nothingToWrite),
      failed.length > 0 && texts().failed(failed.length),
      stopped && texts().stoppedEarly(failureText(stopped), answers.filter((question) => !question.answer).length),
      written > 0 && toCheck > 0 && texts().checkMarked(toCheck),
    ]
    const tone = stopped || failed.length ? ('warn' as const) : ('ok' as const)
    return { tone, text: said.filter(Boolean).join(' ') }
  }

  /** The panel shows: what was said earlier is over, and the program may have more. */
  function open(): void {
    if (state.writing === null && !state.adding) state.notice = null
    void list.load()
  }

  return { state, list, isDirty, isUnwritten, open, add, type, save, saveAll, change, remove, write }
}
export type ManualAnswers = ReturnType<typeof createManualAnswers>

/** The program wasn't sure of this answer. */
export const needsCheck = ({ needsReview, answer }: ManualAnswer): boolean => needsReview && answer !== ''

const known = new Map<string, ManualAnswers>()
onAccountLeft(() => {
  known.clear()
})

export function manualAnswersOf(jobId: string): ManualAnswers {
  const answers = known.get(jobId) ?? createManualAnswers(jobId)
  known.set(jobId, answers)
  return answers
}

import { expect, it } from 'vitest'
import { later, settle, testProgram } from '../../api/testProgram'
import { type ManualAnswers, manualAnswersOf, readLimit } from './manualAnswers'

const question = (id: number, more: object = {}) => ({ id, jobId: 'j', question: `Q${id}`, answer: '', ...more })
const done = (answers: object[], more: object = {}) => ({
  answers,
  written: 0,
  blank: 0,
  failed: [],
  stopped: '',
  ...more,
})

async function opened(jobId: string): Promise<ManualAnswers> {
  const answers = manualAnswersOf(jobId)
  answers.open()
  await settle()
  return answers
}

it('saves what was typed while an earlier save ran, one save at a time', async () => {
  const saves = [later<object>(), later<object>()]
  let next = 0
  const program = testProgram({ GetManualAnswers: [question(1)], SaveManualAnswer: () => saves[next++]!.promise })
  const answers = await opened('typing')
  answers.state.edits[1] = 'first'
  const leaving = answers.save(1)
  answers.state.edits[1] = 'first and second'
  // The panel closes: it joins the save that runs and has the rest saved after it.
  const closing = answers.saveAll()
  await settle()
  expect(program.count('SaveManualAnswer')).toBe(1)
  saves[0]!.give(question(1, { answer: 'first', source: 'user' }))
  await settle()
  expect(program.last('SaveManualAnswer')).toEqual(['typing', 1, 'first and second'])

  // Opened again meanwhile, the panel waits for the answer that is on its way.
  answers.open()
  expect(program.count('GetManualAnswers')).toBe(1)
  saves[1]!.give(question(1, { answer: 'first and second', source: 'user' }))
  await Promise.all([leaving, closing])
  expect(answers.state.edits).toEqual({})
  expect(answers.list.data![0]!.answer).toBe('first and second')
})

it('keeps what could not be saved until the panel opens again', async () => {
  testProgram({ GetManualAnswers: [question(1)], SaveManualAnswer: () => Promise.reject('disk full') })
  const answers = await opened('full disk')
  answers.state.edits[1] = 'typed'
  await answers.saveAll()
  const again = await opened('full disk')
  expect(again.state.edits[1]).toBe('typed')
  expect(again.state.errors[1]).toBe("Couldn't save your edit: disk full")
})

it('never has an answer written over that is not saved', async () => {
  const program = testProgram({
    GetManualAnswers: [question(1), question(2), question(3, { answer: 'mine', source: 'user' })],
    SaveManualAnswer: () => Promise.reject('disk full'),
    WriteManualAnswers: (_job: string, ids: number[]) =>
      done([question(1), question(2, { answer: 'written', source: 'llm', needsReview: true }), question(3)], {
        written: ids.length,
      }),
  })
  const answers = await opened('held')
  answers.state.edits[1] = 'typed'
  await answers.write('all')
  expect(program.last('WriteManualAnswers')).toEqual(['held', [2]])
  expect(answers.state.notice).toEqual({
    tone: 'warn',
    text: "Wrote 1 answer. Check the 1 answer marked “Check”. Skipped 1 question whose edit isn't saved.",
  })
  expect(answers.state.edits[1]).toBe('typed')

  await answers.write(1)
  await answers.write('common')
  expect(program.count('WriteManualAnswers')).toBe(1)
  expect(answers.state.notice!.text).toBe("Nothing written: save your 1 edit first, so the app doesn't write over it.")
})

it('tells what came of the writing', async () => {
  const answers = [question(1, { answer: 'a', source: 'llm' }), question(2, { source: 'llm' })]
  const cases: [object, 'ok' | 'warn', string][] = [
    [
      { written: 2, blank: 1 },
      'ok',
      "Wrote 1 answer. One question couldn't be answered from your profile: type that answer yourself.",
    ],
    [{}, 'ok', 'Nothing to write.'],
    [{ failed: [{ id: 2, question: 'Q2', error: 'too long' }] }, 'warn', '1 question failed: try those again.'],
    [
      { written: 1, stopped: 'out of credit.' },
      'warn',
      'Wrote 1 answer. Stopped early: out of credit. 1 question still without an answer.',
    ],
  ]
  for (const [result, tone, text] of cases) {
    testProgram({ GetManualAnswers: answers, WriteManualAnswers: done(answers, result) })
    const panel = await opened(text)
    await panel.write('all')
    expect(panel.state.notice).toEqual({ tone, text })
  }
})

it('reads a limit as whole characters, blank for none', () => {
  expect(['', ' 12.7 ', '2.000', '-3', 'abc', '99999999'].map(readLimit)).toEqual([0, 12, 2_000, NaN, NaN, 20_000])
})

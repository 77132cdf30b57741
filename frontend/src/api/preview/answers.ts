import { type ManualAnswer, readManualAnswer } from '../../records'
import { defaultAnswers } from './candidate'
import { find } from './jobs'
import { profile } from './profile'
import { emit, now, pause } from './world'

const answers: ManualAnswer[] = []
const of = (jobId: string) => answers.filter((answer) => answer.jobId === jobId)

function get(id: number): ManualAnswer {
  const answer = answers.find((other) => other.id === id)
  if (!answer) throw 'question: not found'
  return answer
}

/** "Why us? (max 500 characters)" carries its own limit. */
function ask(jobId: string, question: string) {
  if (of(jobId).some((answer) => answer.question === question)) return
  const limit = /max(?:imum)?\s+(\d+)\s+char/i.exec(question)?.[1]
  answers.push(
    readManualAnswer({
      id: answers.length + 1,
      jobId,
      question,
      kind: /why|describe|tell|por que|conte/i.test(question) ? 'long' : 'short',
      maxLength: Number(limit ?? 0),
      createdAt: now(),
    }),
  )
}

async function write(jobId: string, chosen: ManualAnswer[]) {
  const job = find(jobId)
  let blank = 0
  for (const answer of chosen) {
    await pause(700)
    const isUnknown = /clearance|driver|licence/i.test(answer.question)
    if (isUnknown) blank++
    Object.assign(answer, {
      answer: isUnknown
        ? ''
        : answer.kind === 'long'
          ? `At Cobalto Pagamentos I built the ledger that reconciles 3.2 million payments a day. ${job.company} works on the same kind of problem, with people who write their decisions down. That is where I do my best work.`
          : 'Through the company website',
      source: 'llm',
      needsReview: answer.kind === 'long' && !isUnknown,
      confidence: 0.8,
      updatedAt: now(),
    })
  }
  emit('answers:changed')
  return { answers: of(jobId), written: chosen.length, blank, failed: [], stopped: '' }
}

export const answerMethods = {
  GetAnswerSheet: (jobId: string) => [
    ...of(jobId)
      .filter((answer) => answer.answer)
      .map(({ question, answer, source, needsReview }) => ({ question, answer, source, needsReview })),
    ...defaultAnswers(profile())
      .filter((answer) => answer.answer && !answer.optional)
      .map(({ question, answer, derived }) => ({
        question,
        answer,
        source: derived ? 'profile' : 'answer_bank',
        needsReview: false,
      })),
  ],
  GetManualAnswers: of,
  AddManualQuestions: (jobId: string, text: string) => {
    for (const line of text.split('\n')) if (line.trim()) ask(jobId, line.trim())
    return of(jobId)
  },
  UpdateManualQuestion: (_jobId: string, id: number, kind: 'short' | 'long', maxLength: number) =>
    Object.assign(get(id), { kind, maxLength }),
  SaveManualAnswer: (_jobId: string, id: number, answer: string) =>
    Object.assign(get(id), { answer, source: 'user', needsReview: false, updatedAt: now() }),
  DeleteManualQuestion: (_jobId: string, id: number) => void answers.splice(answers.indexOf(get(id)), 1),
  WriteManualAnswers: (jobId: string, ids: number[]) =>
    write(
      jobId,
      of(jobId).filter((answer) => (ids.length ? ids.includes(answer.id) : !answer.answer && !answer.source)),
    ),
  DraftCommonAnswers: (jobId: string) => {
    const usual = [
      `Why do you want to work at ${find(jobId).company}?`,
      'Why are you a good fit for this role?',
      'Is there anything else you would like us to know?',
    ]
    for (const question of usual) ask(jobId, question)
    return write(
      jobId,
      of(jobId).filter((answer) => usual.includes(answer.question) && !answer.answer),
    )
  },
}

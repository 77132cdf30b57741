import type { FieldResult, LearnedAnswer } from '../../records'
import { fieldKey, questionKey } from '../../lib/profile'
import { jobMethods } from './jobs'
import { profile, profileMethods } from './profile'
import { emit, say, work } from './world'

/** What forms ask beyond the profile: question, how the form asks it, and which of the queued jobs do. */
const asked: [string, Partial<FieldResult> & { draft?: boolean }, number[]][] = [
  ['How many years have you worked with Kafka?', { fieldType: 'text', required: true }, [0, 1, 4]],
  [
    'Are you allowed to work in Germany without a sponsor?',
    { fieldType: 'radio', options: ['Yes', 'No'], intent: 'work_authorization', country: 'de', required: true },
    [0],
  ],
  [
    'Tell us about something that you built and are proud of.',
    { fieldType: 'textarea', draft: true, required: true },
    [1, 2],
  ],
  [
    'Which of these have you run in production?',
    { fieldType: 'checkbox', options: ['PostgreSQL', 'Kafka', 'Kubernetes', 'None of them'] },
    [2],
  ],
  [
    'I agree that my data is kept for later openings',
    { fieldType: 'checkbox', intent: 'recruitment_data_consent' },
    [1, 3],
  ],
]

const learned = new Map<string, string>()
const skipped = new Set<string>()

const yesNo = { input: 'yesno', options: ['Yes', 'No'] }
const common = (): object[] => {
  const { basics, preferences, languages } = profile()
  const level = (language: string) => ({
    key: `language_level:${language.toLowerCase()}`,
    question: `${language} level`,
    input: 'choice',
    options: ['Basic', 'Intermediate', 'Advanced', 'Fluent', 'Native'],
    bind: 'language',
    language,
    value: { 'Native or bilingual': 'Native', 'Full professional': 'Fluent', 'Limited working': 'Intermediate' }[
      languages.find(({ name }) => name === language)?.level ?? ''
    ],
  })
  return [
    {
      key: 'current_location',
      question: say('City you live in (city, state, country)', 'Cidade onde você mora (cidade, estado, país)'),
      bind: 'location',
      value: basics.location,
    },
    { key: 'home_country', question: 'Country you live in', suggested: 'Brazil' },
    { key: 'work_authorization:br', question: 'Authorized to work in Brazil?', ...yesNo, suggested: 'Yes' },
    { key: 'needs_sponsorship:br', question: 'Need visa sponsorship in Brazil?', ...yesNo, suggested: 'No' },
    { key: 'work_authorization:pt', question: 'Authorized to work in Portugal?', ...yesNo },
    { key: 'needs_sponsorship:pt', question: 'Need visa sponsorship in Portugal?', ...yesNo },
    { key: 'over_18', question: '18 or older?', ...yesNo, suggested: 'Yes' },
    { key: 'desired_salary', question: 'Salary expectation by the year', input: 'amount', bind: 'salary' },
    { key: 'desired_salary:brl_month', question: 'Salary expectation by the month', input: 'amount', currency: 'BRL' },
    { key: 'current_salary', question: 'Current salary' },
    {
      key: 'notice_period',
      question: 'Notice period / earliest start',
      bind: 'noticePeriod',
      value: preferences.noticePeriod,
    },
    { key: 'willing_to_relocate', question: 'Willing to relocate?', ...yesNo },
    {
      key: 'willing_to_travel',
      question: 'Willing to travel?',
      input: 'choice',
      options: ['No', 'Up to 25%', 'Up to 50%', 'Yes'],
    },
    { key: 'ok_remote', question: 'Remote work OK?', ...yesNo, suggested: 'Yes' },
    level('English'),
    level('Portuguese'),
    { key: 'drivers_license', question: "Driver's license?", ...yesNo },
    {
      key: 'referral_source',
      question: 'How did you hear about the job?',
      input: 'choice',
      options: ['Company website', 'LinkedIn', 'Job board', 'Referral', 'Other'],
      suggested: 'Company website',
    },
  ].map((question) => ({ input: 'text', value: 'suggested' in question ? question.suggested : '', ...question }))
}

function inbox() {
  const jobs = jobMethods.ListQueue().filter((job) => job.autoApply)
  const questions = asked.flatMap(([label, field, places]) => {
    const jobIds = places.flatMap((place) => jobs[place]?.id ?? [])
    const known = learned.has(label) || (!field.required && skipped.has(questionKey(label)))
    return jobIds.length && !known
      ? [{ id: questionKey(label), label, ...field, forms: [{ label, fieldType: field.fieldType }], jobIds }]
      : []
  })
  const asking = new Set(questions.flatMap((question) => question.jobIds))
  return { questions, jobs: jobs.filter((job) => asking.has(job.id)) }
}

export const questionMethods = {
  CommonQuestions: () => {
    const questions = common()
    return { questions, left: questions.filter((question) => !('value' in question && question.value)).length }
  },
  SaveFieldAnswers: (answers: LearnedAnswer[]) => {
    for (const { label, value, fieldType } of answers) {
      learned.set(label, value)
      learned.set(fieldKey({ label, fieldType }), value)
      const key = `q_${label.length}${label.charCodeAt(0)}`
      const { answers: saved } = profile()
      const old = saved.find((answer) => answer.key === key)
      if (old) old.answer = value
      else saved.push({ key, question: label, answer: value, optional: false, derived: false })
    }
    emit('answers:changed')
    return profileMethods.GetState()
  },
  GetQuestionInbox: inbox,
  SkipInboxQuestion: (key: string) => void skipped.add(key),
  SkippedQuestions: () => [...skipped],
  FieldAnswersNow: (_jobId: string, fields: FieldResult[]) =>
    fields.map((field) => {
      const value = learned.get(fieldKey(field))
      return { answered: value !== undefined, value: value ?? '' }
    }),
  DraftAnswer: async () => {
    await work(1_600)
    return {
      answer: say(
        'At Cobalto Pagamentos I built the ledger that reconciles 3.2 million payments a day, with no unexplained difference in two years.',
        'Na Cobalto Pagamentos criei o razão que concilia 3,2 milhões de pagamentos por dia, sem nenhuma diferença inexplicada em dois anos.',
      ),
      needsReview: true,
    }
  },
}

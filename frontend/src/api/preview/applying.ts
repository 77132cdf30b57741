import type { ApplicationStatus, ApplyErrorKind, ApplyMode, ApplyRun, Interview } from '../../records'
import { readApplication, readApplyRun, readAutoStatus, readExpiryCheck, readInterview } from '../../records'
import { changed, find, jobs, provideRuns, viewOf } from './jobs'
import { option } from './options'
import { autoSites } from './postings'
import { profile } from './profile'
import { emit, hoursAgo, hoursAhead, now, say, work } from './world'

const field = (label: string, value: string, source: string, more = {}) => ({
  label,
  fieldType: 'text',
  value,
  source,
  ...more,
})

const filledFields = () => {
  const { basics } = profile()
  return [
    field('Full name', basics.name, 'profile', { required: true }),
    field('Email', basics.email, 'profile', { required: true }),
    field('Phone', basics.phone, 'profile'),
    field('Resume/CV', 'resume.pdf', 'profile', { fieldType: 'file', required: true }),
    field('Are you willing to relocate?', 'Yes, within Europe', 'answer_bank'),
    field(
      'Why do you want to work here?',
      'You move money exactly once and write about how. I have done both.',
      'llm',
      {
        fieldType: 'textarea',
        needsReview: true,
      },
    ),
  ]
}

/** What a form can object to. */
function leftOpen() {
  const open = (label: string, errKind: string, errAbout = '') =>
    field(label, '', 'skipped', { required: true, needsReview: true, err: errKind, errKind, errAbout })
  const unfilled = [
    open('Earliest start date', 'no_date', 'in spring'),
    open('Desired salary', 'not_kept', '0'),
    open('Record a short greeting', 'yours'),
  ]
  return { unfilled, fields: [...filledFields(), ...unfilled] }
}

let runId = 40
const runs: ApplyRun[] = []
provideRuns((id) => runs.filter((run) => run.jobId === id).reverse())

function makeRun(jobId: string, mode: ApplyMode, more: object = {}, startedAt = now()): ApplyRun {
  const run = readApplyRun({
    id: ++runId,
    jobId,
    mode,
    startedAt,
    finishedAt: new Date(Date.parse(startedAt) + 42_000).toISOString(),
    fields: filledFields(),
    unfilled: [],
    adapterId: 'firstparty.greenhouse',
    adapterVersion: '1.4.0',
    ...more,
  })
  runs.push(run)
  return run
}

for (const job of jobs) {
  if (job.status === 'queued' && job.lastDryRunAt) makeRun(job.id, 'dry_run', {}, job.lastDryRunAt)
  else if (job.status === 'queued' && job.lastApplyMode) {
    makeRun(job.id, 'dry_run', { unfilled: [field('Notice period in days', '', '', { required: true })] }, hoursAgo(3))
  } else if (job.status === 'failed') {
    makeRun(job.id, 'submit', { clicked: true, error: 'no confirmation detected after the submit click', errorKind: 'unconfirmed' }, hoursAgo(28))
  }
}

const followUp: [ApplicationStatus, string][] = [
  ['interview', 'Second round with the platform team. Ask about on-call.'],
  ['replied', 'Recruiter wants to talk on Tuesday.'],
  ['applied', ''],
  ['offer', 'Offer until Friday: 98,000 EUR and 30 days of holiday.'],
  ['rejected', 'They went with somebody local.'],
  ['ghosted', ''],
]
const applications = jobs
  .filter((job) => job.status === 'applied')
  .map((job, i) => {
    const [status, notes] = followUp[i % followUp.length]!
    return readApplication({
      ...job,
      jobId: job.id,
      appliedAt: hoursAgo(i < 2 ? 0.1 + i / 10 : i * 31),
      updatedAt: hoursAgo(2 + i * 17),
      status,
      notes,
      method: ['engine', 'manual', 'auto'][i % 3],
    })
  })

export const applicationsWith = (status: ApplicationStatus): number =>
  applications.filter((application) => application.status === status).length

export const appliedToday = () =>
  applications.filter((application) => new Date(application.appliedAt).toDateString() === new Date().toDateString())
    .length

let interviews: Interview[] = applications
  .filter((application) => application.status === 'interview')
  .flatMap(({ jobId, company, title }) => [
    readInterview({
      id: 1,
      jobId,
      company,
      title,
      scheduledAt: hoursAgo(70),
      kind: 'phone_screen',
      interviewer: 'Marta Lind, recruiter',
      outcome: 'passed',
      notes: 'Friendly, 25 minutes. They care about writing.',
    }),
    readInterview({
      id: 2,
      jobId,
      company,
      title,
      scheduledAt: hoursAhead(44),
      kind: 'system_design',
      interviewer: 'Jonas Weber, staff engineer',
      notes: 'Prepare the ledger example.',
    }),
  ])

let stopBatch = false
let stopCheck = false
let paused = option('auto') === 'paused'
const autoStep = option('autostep')
let authorized = ['on', 'paused'].includes(option('auto'))

const autoStatus = () =>
  readAutoStatus({
    mode: option('auto') ? 'auto' : profile().automation.mode,
    authorized,
    authorizedAt: authorized ? hoursAgo(200) : null,
    on: authorized,
    paused,
    pauseReason: paused ? 'failures' : '',
    pauseText: paused
      ? say('Paused: three applications in a row failed', 'Pausado: três candidaturas seguidas falharam')
      : '',
    pausedAt: paused ? hoursAgo(1) : null,
    sending: authorized && !paused && autoStep !== '',
    step: autoStep,
    company: ['dry_run', 'submit'].includes(autoStep) ? 'Mossbank' : '',
    nextSendAt: authorized && !paused && autoStep === 'choosing' ? hoursAhead(0.3) : null,
    nextLookAt: authorized && !paused && !autoStep ? hoursAhead(0.7) : null,
    sentToday: authorized ? 2 : 0,
    applyYourself: authorized ? 1 : 0,
    sites: autoSites,
    authorization: {
      version: 'sample',
      title: say('Let Quillon send applications for you?', 'Deixar o Quillon enviar candidaturas por você?'),
      points: [
        say(
          'Quillon may submit job applications in my name, using my saved profile, resume and answers.',
          'O Quillon pode enviar candidaturas a vagas em meu nome, usando meu perfil, currículo e respostas salvos.',
        ),
        say('My profile and saved answers are accurate.', 'Meu perfil e minhas respostas salvas estão corretos.'),
        say("Sent applications can't be undone.", 'Candidaturas enviadas não podem ser desfeitas.'),
      ],
      agree: say('I agree', 'Concordo'),
    },
  })

/** Who signs in meets with it no more. */
let obstacle = option('obstacle')
const walls: Record<string, { error: string; errorKind: ApplyErrorKind }> = {
  account: {
    error: 'apply: application form not found: the site wants an account first',
    errorKind: 'needs_account',
  },
  signin: {
    error:
      "apply: application form not found: the site asks to sign in first: sign in to Gupy once in the app's browser",
    errorKind: 'gupy_signin',
  },
  captcha: {
    error: 'apply: application form not found: a captcha shows instead of the form',
    errorKind: 'captcha',
  },
  requirements: {
    error:
      'apply: application form not found: a step only you can do: the posting asks you to confirm you meet its requirements',
    errorKind: 'requirements',
  },
}
const signIn = async () => {
  await work(900)
  if (obstacle === 'signin') obstacle = ''
}

export const applyingMethods = {
  ApplyJobs: async (ids: string[], mode: ApplyMode) => {
    stopBatch = false
    const done: ApplyRun[] = []
    for (const [i, id] of ids.entries()) {
      const job = find(id)
      const report = (stage: string, message = '', errorKind: ApplyErrorKind | '' = '') =>
        emit('apply:progress', { jobId: id, stage, message, errorKind })
      if (!stopBatch) {
        const stages = [
          'opening',
          'filling',
          'answering',
          'uploading',
          'reviewing',
          ...(mode === 'submit' ? ['submitting'] : []),
          ...(mode === 'submit' && obstacle === 'code' ? ['code', 'code', 'code', 'code'] : []),
        ]
        for (const stage of stages) {
          if (stopBatch) break
          report(stage)
          await work(500)
        }
      }
      if (stopBatch) {
        report('error', 'cancelled', 'cancelled')
        done.push(readApplyRun({ jobId: id, mode, error: 'cancelled', errorKind: 'cancelled' }))
        continue
      }
      const wall = walls[obstacle]
      if (wall) {
        report('error', wall.error, wall.errorKind)
        done.push(makeRun(id, mode, { ...wall, fields: [] }))
        if (obstacle === 'account')
          Object.assign(job, { lastApplyMode: mode, lastApplyOk: false, requiresDryRun: false, lastDryRunAt: null })
        continue
      }
      if (mode === 'submit' && obstacle === 'silent') {
        const error = 'apply: submitted but no confirmation detected'
        const errorKind = 'unconfirmed'
        report('error', error, errorKind)
        done.push(makeRun(id, mode, { error, errorKind, clicked: true }))
        Object.assign(job, { status: 'failed', mayHaveBeenSent: true, failReason: error, failKind: errorKind, lastApplyMode: mode })
        changed()
        continue
      }
      if (obstacle === 'answers') {
        report('done')
        done.push(makeRun(id, mode, leftOpen()))
        continue
      }
      const asksMore = mode === 'dry_run' && i % 3 === 1
      const run = makeRun(id, mode, {
        submitted: mode === 'submit',
        confirmation: mode === 'submit' ? 'Thank you for applying! We will be in touch.' : '',
        unfilled: asksMore ? [field('Notice period in days', '', '', { required: true })] : [],
      })
      done.push(run)
      Object.assign(job, { lastApplyMode: mode, lastApplyOk: !asksMore, requiresDryRun: asksMore })
      if (!asksMore) job.lastDryRunAt = now()
      if (mode === 'submit') {
        job.status = 'applied'
        applications.unshift(readApplication({ ...job, jobId: id, appliedAt: now(), updatedAt: now() }))
      }
      report('done')
      changed()
    }
    return done
  },
  CancelApply: () => void (stopBatch = true),
  SignInGupy: signIn,
  SignInSolides: signIn,
  CheckQueueExpiry: async () => {
    stopCheck = false
    const queue = jobs.filter((job) => job.status === 'queued')
    const check = readExpiryCheck({ running: true, total: queue.length })
    for (const job of queue.slice(0, 40)) {
      if (stopCheck) break
      await work(350)
      check.checked++
      if (job.company === 'Orchard & Pine') {
        check.expired++
        check.expiredIds.push(job.id)
        Object.assign(job, { status: 'filtered', setAsideKind: 'closed', aside: () => say('Expired', 'Expirada') })
      }
      emit('queue:expiry', check)
    }
    changed()
    return { ...check, running: false, cancelled: stopCheck }
  },
  CancelExpiryCheck: () => void (stopCheck = true),
  RestoreExpired: (ids: string[]) => {
    for (const id of ids) Object.assign(find(id), { status: 'queued', setAsideKind: '' })
    changed()
    return ids
  },
  GetAutoStatus: autoStatus,
  AcceptAutoAuthorization: () => {
    authorized = true
    return autoStatus()
  },
  PauseAuto: () => {
    paused = true
    return { ...autoStatus(), pauseReason: 'user', pauseText: say('Paused', 'Pausado') }
  },
  ResumeAuto: () => {
    paused = false
    return autoStatus()
  },
  ApplyYourselfJobs: () =>
    jobs
      .filter((job) => job.status === 'queued' && job.autoApply)
      .slice(3, 4)
      .map((job) => ({ job: viewOf(job), reason: 'login' })),
  WaitingJobs: () =>
    jobs
      .filter((job) => job.status === 'queued' && job.autoApply)
      .slice(0, 2)
      .map(({ id, title, company }, i) => ({
        id,
        title,
        company,
        reason: i ? 'again' : 'questions',
        until: i ? hoursAhead(0.7) : null,
      })),
  MarkApplied: (id: string, day: string) => {
    const job = find(id)
    job.status = 'applied'
    const application = readApplication({
      ...job,
      jobId: id,
      appliedAt: day ? new Date(`${day}T12:00`).toISOString() : now(),
      updatedAt: now(),
      method: 'manual',
    })
    applications.unshift(application)
    changed()
    return application
  },
  ListApplications: () => applications,
  SetApplicationStatus: (id: string, status: ApplicationStatus, notes: string) => {
    const application = applications.find((other) => other.jobId === id)
    if (!application) throw 'application: not found'
    Object.assign(application, { status, notes, updatedAt: now() })
    changed()
  },
  ListInterviews: () => interviews,
  UpcomingInterviews: () =>
    interviews.filter((round) => round.outcome === 'pending' && (round.scheduledAt ?? '') > now()),
  SaveInterview: (round: Partial<Interview>) => {
    const application = applications.find((other) => other.jobId === round.jobId)
    const saved = readInterview({
      ...round,
      id: round.id || Date.now(),
      company: application?.company,
      title: application?.title,
      updatedAt: now(),
    })
    interviews = [...interviews.filter((other) => other.id !== saved.id), saved]
    if (application && ['applied', 'replied'].includes(application.status)) application.status = 'interview'
    changed()
    return saved
  },
  DeleteInterview: (id: number) => void (interviews = interviews.filter((round) => round.id !== id)),
}

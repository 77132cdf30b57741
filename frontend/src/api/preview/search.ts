import { type PipelineRun, readPipelineRun, readSettings } from '../../records'
import { applicationStatuses, jobStatuses } from '../../records'
import { appliedToday, applicationsWith } from './applying'
import { changed, jobs } from './jobs'
import { isOnboarded, option, sample } from './options'
import { sampleJobs } from './postings'
import { profile } from './profile'
import { emit, failed, hoursAgo, hoursAhead, now, pause, work } from './world'

const companies: [string, string, string][] = [
  ['Tidepool Health', 'greenhouse', 'Health'],
  ['Lumen Freight', 'ashby', 'Logistics'],
  ['Mossbank', 'lever', 'Banking'],
  ['Fernweh Travel', 'workable', 'Travel'],
  ['Brightwater Energy', 'smartrecruiters', 'Energy'],
  ['Kestrel Analytics', 'recruitee', 'Data'],
  ['Halden Maritime', 'teamtailor', 'Shipping'],
  ['Farol Seguros', 'gupy', 'Insurance'],
  ['Vereda Educação', 'inhire', 'Education'],
  ['Clearwell', 'ashby', 'Security'],
  ['Paperplane', 'lever', 'Communication'],
  ['Wayfinder Maps', 'lever', 'Maps'],
  ['Glasshouse Media', 'smartrecruiters', 'Media'],
  ['Cinder Robotics', 'ashby', 'Robotics'],
]
const slugOf = (company: string) => company.toLowerCase().replace(/[^a-z]+/g, '-')

const pickState = option('picks')
let settings = readSettings({
  picks: {
    count: pickState === 'none' ? 0 : 128,
    families: ['engineering', 'data'],
    countries: ['br', 'pt'],
    status: pickState,
    updatedAt: hoursAgo(30),
  },
  boards: [
    ...companies.map(([company, source, industry], i) => ({
      source,
      slug: slugOf(company),
      company,
      industry,
      enabled: i !== 6,
      auto: i !== 6,
      picked: pickState !== 'none',
      found: i === 3 ? 'yours' : i === 9 ? 'community' : '',
    })),
    {
      source: 'google_jobs',
      slug: 'pages=2&q=senior+backend+engineer+remote',
      company: 'Search: senior backend engineer remote',
      enabled: true,
      auto: true,
    },
    {
      source: 'google_jobs',
      slug: 'gl=pt&location=Lisbon%2C+Portugal&lrad=50&pages=3&q=platform+engineer',
      company: 'Search: platform engineer',
      enabled: true,
    },
    ...['himalayas', 'jobicy', 'remoteok', 'weworkremotely'].map((source) => ({
      source,
      slug: 'all',
      company: '',
      enabled: true,
      auto: true,
    })),
  ],
  autoRun: true,
})

let lastRun: PipelineRun | null =
  isOnboarded && sample !== 'empty'
    ? readPipelineRun({
        id: 12,
        startedAt: hoursAgo(3.1),
        finishedAt: option('lastrun') === 'interrupted' ? '' : hoursAgo(3),
        interrupted: option('lastrun') === 'interrupted',
        boards: 19,
        boardsDone: 19,
        fetched: 1_284,
        newJobs: 37,
        filtered: 19,
        aiFiltered: 4,
        scored: 14,
        tailored: 5,
        queued: 5,
        aiCalls: 41,
      })
    : null
let running = false
let stop = false

async function runPipeline() {
  if (running) throw failed('searching', 'a run is already in progress')
  running = true
  stop = false
  const findsNothing = option('run') === 'empty'
  const run = readPipelineRun({ id: (lastRun?.id ?? 0) + 1, startedAt: now(), boards: 19 })
  const report = (stage: string, done = 0, total = 0) =>
    emit('pipeline:progress', {
      runId: run.id,
      stage,
      done,
      total,
      message: '',
      boardsDone: run.boardsDone,
      boardsTotal: run.boards,
      found: run.fetched,
      passed: Math.max(0, run.newJobs - run.filtered),
      scored: run.scored,
    })
  const steps = async (stage: string, total: number, ms: number, step: () => void = () => undefined) => {
    for (let done = 0; done < total && !stop; done++) {
      report(stage, done, total)
      await work(ms)
      step()
    }
  }

  await steps('discover', run.boards, 160, () => {
    run.boardsDone++
    run.fetched += 53
    if (!findsNothing && run.boardsDone % 2) run.newJobs++
  })
  run.filtered = Math.floor(run.newJobs / 2)
  if (run.newJobs) {
    await steps('details', 4, 200)
    await steps('score', 5, 350, () => run.scored++)
    await steps('tailor', 2, 900, () => run.tailored++)
    if (!stop) {
      const fresh = sampleJobs(1, 0)
        .filter((job) => job.status === 'queued' || job.status === 'scored')
        .slice(0, 5)
        .map((job, i) => ({
          ...job,
          id: `run-${run.id}-${i}`,
          firstSeenAt: now(),
          status: i < run.tailored ? ('queued' as const) : ('scored' as const),
          hasTailored: i < run.tailored,
          requiresDryRun: i < run.tailored,
          lastApplyMode: '' as const,
          lastApplyOk: false,
          lastDryRunAt: null,
          tailorActivity: '' as const,
        }))
      if (jobs.length > 0) for (const job of fresh) job.title += ` (${run.id})`
      jobs.push(...fresh)
      run.queued = run.tailored
    }
  }
  run.finishedAt = now()
  run.cancelled = stop
  lastRun = run
  running = false
  report(stop ? 'cancelled' : 'done')
  changed()
  return run
}

export const searchMethods = {
  GetDashboard: () => ({
    counts: Object.fromEntries(
      jobStatuses.map((status) => [status, jobs.filter((job) => job.status === status).length]),
    ),
    applicationsByStatus: Object.fromEntries(applicationStatuses.map((status) => [status, applicationsWith(status)])),
    appliedToday: appliedToday(),
    dailyCap: profile().automation.dailyApplyCap,
    approvalMode: profile().automation.approvalMode,
    lastRun,
    running,
    autoThreshold: profile().automation.autoThreshold,
    nextRunAt: settings.autoRun && !running ? hoursAhead(2.9) : null,
    failed: jobs.filter((job) => job.status === 'failed').slice(0, 5),
    sentLately: jobs.filter((job) => job.status === 'applied').slice(0, 3),
  }),
  RunPipeline: runPipeline,
  CancelPipeline: () => void (stop = true),
  GetSettings: () => settings,
  SaveSettings: (next: typeof settings) => void (settings = next),
  SearchBoards: async (search: string) => {
    await pause(400)
    const known = [
      'Harborlight',
      'Maple & Stone',
      'Rio Claro Tech',
      'Bluefinch',
      'Tandem Works',
      'Open Meadow',
      'Silverbirch',
    ]
    return known
      .filter((company) => company.toLowerCase().includes(search.toLowerCase()))
      .map((company, i) => ({
        source: ['greenhouse', 'lever', 'gupy'][i % 3],
        slug: slugOf(company),
        company,
        industry: 'Software',
      }))
  },
}

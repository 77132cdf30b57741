import type { ApplyMode, JobFilter, ManualJobInput, Tailored } from '../../records'
import { readJobView, readTailored } from '../../records'
import { count, isOnboarded, sample } from './options'
import { type SampleJob, descriptionOf, reasonsFor, sampleJobs } from './postings'
import { profile } from './profile'
import { emit, now, work } from './world'

const hasJobs = isOnboarded && sample !== 'empty'
export const jobs: SampleJob[] = hasJobs
  ? sampleJobs(Math.max(1, count('many', 1, 1_000)), count('queued', 0, 5_000))
  : []

/** What they were before. */
const skipped = new Map<string, Partial<SampleJob>>()

const views: Record<string, string[]> = {
  matches: ['new', 'scored', 'tailored', 'queued', 'applying', 'failed', 'tailor_failed'],
  applied: ['applied'],
  set_aside: ['filtered', 'skipped'],
}

/** Whether the user wants strong matches like this one marked in the queue. */
function isReady({ status, score, autoApply }: SampleJob): boolean {
  const { mode, approvalMode, autoThreshold } = profile().automation
  const marks = mode !== 'auto' && approvalMode === 'auto_above_threshold'
  return marks && status === 'queued' && autoApply && (score ?? 0) >= autoThreshold
}

export const viewOf = ({ aside, ...job }: SampleJob) => ({
  ...job,
  ready: isReady(job),
  setAside: job.setAsideKind ? (aside?.() ?? '') : '',
})

export function find(id: string): SampleJob {
  const job = jobs.find((other) => other.id === id)
  if (!job) throw 'job: not found'
  return job
}

export function changed(): void {
  sorted.clear()
  emit('jobs:changed')
}

const tailoredFor = new Map<string, Tailored>()

function tailoredOf(job: SampleJob, untailored = false): Tailored {
  const known = tailoredFor.get(job.id)
  if (known) return known
  const { basics, experience, education, skills, languages, certifications } = profile()
  const isPortuguese = /brasil/i.test(job.location)
  const folder = `/home/ana/.local/share/quillon/documents/${job.id}`
  const made = readTailored({
    resume: {
      name: basics.name,
      headline: isPortuguese ? 'Engenheira de software sênior · backend' : basics.headline,
      contact: basics,
      summary: isPortuguese
        ? 'Engenheira backend com nove anos em pagamentos e logística. Transformo rotinas frágeis em serviços confiáveis, documentados e fáceis de operar.'
        : basics.summary,
      experience: experience.map((entry) => ({ ...entry, bullets: entry.highlights })),
      education,
      skills,
      languages,
      certifications,
      keywords: untailored ? [] : ['PostgreSQL', 'Kafka', 'Kubernetes', 'Go', 'payments', 'API'],
      language: isPortuguese ? 'pt-BR' : 'en',
    },
    coverLetter: untailored
      ? ''
      : isPortuguese
        ? `Olá, time da ${job.company},\n\nHá nove anos construo sistemas em que cada transação precisa acontecer exatamente uma vez. Na Cobalto Pagamentos, o razão que criei concilia 3,2 milhões de pagamentos por dia.\n\nA vaga de ${job.title} pede o que mais gosto de fazer: simplificar o que é crítico. Gostaria de conversar sobre como posso ajudar.\n\nUm abraço,\n${basics.name}`
        : `Dear ${job.company} team,\n\nFor nine years I have built systems in which every transaction has to happen exactly once. At Cobalto Pagamentos, the ledger I designed reconciles 3.2 million payments a day.\n\nYour ${job.title} role asks for what I enjoy most: making something critical simple. I would like to talk about how I can help.\n\nKind regards,\n${basics.name}`,
    pdfPath: `${folder}/resume.pdf`,
    docxPath: `${folder}/resume.docx`,
    coverLetterPdfPath: untailored ? '' : `${folder}/cover-letter.pdf`,
    createdAt: job.firstSeenAt > now() ? now() : job.firstSeenAt,
    untailored,
  })
  tailoredFor.set(job.id, made)
  return made
}

async function tailor(job: SampleJob, untailored = false) {
  job.tailorActivity = 'tailoring'
  changed()
  await work(untailored ? 600 : 3_000)
  tailoredFor.delete(job.id)
  const made = { ...tailoredOf(job, untailored), createdAt: now() }
  tailoredFor.set(job.id, made)
  Object.assign(job, { tailorActivity: '', hasTailored: true, failReason: '' })
  if (['new', 'scored', 'tailor_failed'].includes(job.status)) job.status = 'tailored'
  changed()
  return made
}

const bySort = (sort: string) => (a: SampleJob, b: SampleJob) =>
  sort === 'score' ? (b.score ?? -1) - (a.score ?? -1) : a.postedAt < b.postedAt ? 1 : -1

/** The program has an index; tens of thousands of jobs answer as fast here. */
const sorted = new Map<string, { job: SampleJob; words: string }[]>()

function inOrder(sort: string) {
  let all = sorted.get(sort)
  if (!all) {
    all = [...jobs]
      .sort(bySort(sort))
      .map((job) => ({ job, words: `${job.title}\n${job.company}\n${job.location}`.toLowerCase() }))
    sorted.set(sort, all)
  }
  return all
}

export const jobMethods = {
  ListJobs: (filter: JobFilter) => {
    const words = filter.search.toLowerCase()
    const inView = inOrder(filter.sort)
      .filter(
        ({ job, words: text }) =>
          (views[filter.view]?.includes(job.status) ?? true) &&
          (filter.statuses.length === 0 || filter.statuses.includes(job.status)) &&
          (job.score ?? 0) >= filter.minScore &&
          text.includes(words),
      )
      .map(({ job }) => job)
    const kinds = new Map<string, number>()
    if (filter.view === 'set_aside') {
      for (const job of inView) kinds.set(job.setAsideKind, (kinds.get(job.setAsideKind) ?? 0) + 1)
    }
    const found = inView.filter((job) => !filter.kind || job.setAsideKind === filter.kind)
    return {
      items: found.slice(filter.offset, filter.offset + filter.limit).map(viewOf),
      total: found.length,
      kinds: [...kinds].map(([kind, number]) => ({ kind, count: number })),
    }
  },
  GetJob: (id: string) => {
    const job = find(id)
    return {
      view: viewOf(job),
      descriptionText: job.source === 'manual' ? (described.get(id) ?? descriptionOf(job)) : descriptionOf(job),
      department: job.source === 'greenhouse' ? 'Engineering' : '',
      employmentType: 'Full-time',
      tailored: job.hasTailored ? tailoredOf(job) : null,
      applyRuns: runsOf(id),
      reasonsPending: false,
    }
  },
  AddManualJob: async (input: ManualJobInput) => {
    const same = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase()
    const known = jobs.find((job) => same(job.company, input.company) && same(job.title, input.title))
    if (known) return { job: viewOf(known), existing: true }
    await work(600)
    const job: SampleJob = readJobView({
      ...input,
      id: `manual-${Date.now()}`,
      source: 'manual',
      applyUrl: input.url,
      firstSeenAt: now(),
    })
    described.set(job.id, input.description)
    jobs.push(job)
    changed()
    return { job: viewOf(job), existing: false }
  },
  ScoreJobNow: async (id: string) => {
    const job = find(id)
    await work(1_500)
    const score = job.score ?? 74
    Object.assign(job, { score, ...reasonsFor(score), setAsideKind: '', filteredReason: '' })
    if (['new', 'filtered', 'skipped'].includes(job.status)) job.status = 'scored'
    changed()
    return viewOf(job)
  },
  TailorJob: (id: string) => tailor(find(id)),
  PrepareResume: (id: string, choice: string) => tailor(find(id), choice === 'default'),
  QueueJob: (id: string) => {
    const job = find(id)
    Object.assign(job, { status: 'queued', requiresDryRun: true, setAsideKind: '' })
    if (!job.hasTailored) void tailor(job)
    changed()
  },
  ForceRequeue: (id: string) => {
    Object.assign(find(id), { status: 'queued', mayHaveBeenSent: false, requiresDryRun: true, failReason: '' })
    changed()
  },
  UndoSkip: (id: string) => {
    Object.assign(find(id), skipped.get(id))
    changed()
  },
  SkipJob: (id: string, reason: string) => {
    const { status, skipReason, setAsideKind, aside } = find(id)
    skipped.set(id, { status, skipReason, setAsideKind, aside })
    Object.assign(find(id), {
      status: 'skipped',
      skipReason: reason,
      setAsideKind: 'skipped',
      aside: () => (reason ? `Skipped · ${reason}` : 'Skipped'),
    })
    changed()
  },
  OpenJobPosting: (id: string) => void globalThis.open?.(find(id).applyUrl, '_blank', 'noopener'),
  ListQueue: () =>
    jobs
      .filter((job) => job.status === 'queued')
      .sort(bySort('score'))
      .map(viewOf),
}

const described = new Map<string, string>()

/** The sample attempts live with the applying half. */
let runsOf: (id: string) => { jobId: string; mode: ApplyMode }[] = () => []
export const provideRuns = (provider: typeof runsOf): void => void (runsOf = provider)

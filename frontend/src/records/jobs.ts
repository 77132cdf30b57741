import { fields, flag, list, maybe, maybeNum, maybeText, num, oneOf, text, texts } from './readers'
import { readApplyErrorKind, readApplyRun } from './applyRun'
import { readEducation, readLink, readSpokenLanguage } from './profile'

export const jobStatuses = [
  'new',
  'filtered',
  'scored',
  'tailored',
  'tailor_failed',
  'queued',
  'applying',
  'applied',
  'failed',
  'skipped',
] as const
export type JobStatus = (typeof jobStatuses)[number]

const setAsideKinds = [
  'location',
  'role',
  'work_mode',
  'seniority',
  'language',
  'residence',
  'pcd',
  'company',
  'stale',
  'talent_pool',
  'closed',
  'ai',
  'skipped',
  'other',
] as const
export type SetAsideKind = (typeof setAsideKinds)[number]

export const readCompensation = (value: unknown) => {
  const from = fields(value)
  const pay = {
    min: num(from.min),
    max: num(from.max),
    currency: text(from.currency),
    interval: text(from.interval),
  }
  return pay.min || pay.max ? pay : null
}
export type Compensation = NonNullable<ReturnType<typeof readCompensation>>

export const readJobView = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    source: text(from.source),
    company: text(from.company),
    title: text(from.title),
    location: text(from.location),
    workMode: text(from.workMode),
    url: text(from.url),
    applyUrl: text(from.applyUrl),
    postedAt: text(from.postedAt),
    firstSeenAt: text(from.firstSeenAt),
    compensation: readCompensation(from.compensation),
    status: oneOf(from.status, jobStatuses, 'new' as const),
    score: maybeNum(from.score),
    dealbreaker: flag(from.dealbreaker),
    reasons: texts(from.reasons),
    concerns: texts(from.concerns),
    filteredReason: text(from.filteredReason),
    skipReason: text(from.skipReason),
    failReason: text(from.failReason),
    /** Of the failed application that `failReason` tells of. */
    failKind: readApplyErrorKind(from.failKind),
    /** Set while a résumé is being prepared. */
    tailorActivity: oneOf(from.tailorActivity, ['queued', 'tailoring'] as const, '' as const),
    setAsideKind: text(from.setAsideKind) ? oneOf(from.setAsideKind, setAsideKinds, 'other' as const) : ('' as const),
    setAside: text(from.setAside),
    hasTailored: flag(from.hasTailored),
    lastApplyMode: oneOf(from.lastApplyMode, ['dry_run', 'submit'] as const, '' as const),
    lastApplyOk: flag(from.lastApplyOk),
    /** How that attempt ended, when it met an error. */
    lastApplyKind: readApplyErrorKind(from.lastApplyKind),
    mayHaveBeenSent: flag(from.mayHaveBeenSent),
    lastDryRunAt: maybeText(from.lastDryRunAt),
    requiresDryRun: flag(from.requiresDryRun),
    /** The profile changed since its documents were made, or nobody knows what those were made from. */
    documents: oneOf(from.documents, ['outdated', 'unknown'] as const, '' as const),
    /** Questions whose answers the user has to see before it can be sent. */
    toConfirm: texts(from.toConfirm),
    /** The source through which the same opening was applied to already. */
    appliedThrough: text(from.appliedThrough),
    /** What speaks against it among the wishes that the user has changed since it came into the queue. */
    against: texts(from.against),
    /** The program can fill this site's form; otherwise the user applies himself. */
    autoApply: flag(from.autoApply),
    /** Automatic mode sends on this site, without the user. */
    autoSend: flag(from.autoSend),
    /** A strong match in the queue, which the user wants marked. */
    ready: flag(from.ready),
  }
}
export type JobView = ReturnType<typeof readJobView>
export const readJobViews = (value: unknown) => list(value, readJobView)

export const jobViewNames = ['matches', 'applied', 'set_aside', 'all'] as const
export type JobViewName = (typeof jobViewNames)[number]

/** What `ListJobs` is asked for. */
export interface JobFilter {
  view: JobViewName
  statuses: JobStatus[]
  kind: SetAsideKind | ''
  minScore: number
  search: string
  sort: 'score' | 'newest'
  limit: number
  offset: number
}

export const readJobPage = (value: unknown) => {
  const from = fields(value)
  return {
    items: readJobViews(from.items),
    total: num(from.total),
    kinds: list(from.kinds, (entry) => {
      const has = fields(entry)
      return { kind: oneOf(has.kind, setAsideKinds, 'other' as const), count: num(has.count) }
    }).filter((entry) => entry.count !== 0),
  }
}
export type JobPage = ReturnType<typeof readJobPage>

const readResumeRole = (value: unknown) => {
  const from = fields(value)
  return {
    company: text(from.company),
    title: text(from.title),
    location: text(from.location),
    start: text(from.start),
    end: text(from.end),
    current: flag(from.current),
    bullets: texts(from.bullets),
  }
}

export const readTailoredResume = (value: unknown) => {
  const from = fields(value)
  const contact = fields(from.contact)
  return {
    name: text(from.name),
    headline: text(from.headline),
    contact: {
      email: text(contact.email),
      phone: text(contact.phone),
      location: text(contact.location),
      links: list(contact.links, readLink),
    },
    summary: text(from.summary),
    experience: list(from.experience, readResumeRole),
    education: list(from.education, readEducation),
    skills: texts(from.skills),
    languages: list(from.languages, readSpokenLanguage),
    certifications: texts(from.certifications),
    keywords: texts(from.keywords),
    language: text(from.language),
  }
}
export type TailoredResume = ReturnType<typeof readTailoredResume>

export const readTailored = (value: unknown) => {
  const from = fields(value)
  return {
    resume: readTailoredResume(from.resume),
    coverLetter: text(from.coverLetter),
    pdfPath: text(from.pdfPath),
    docxPath: text(from.docxPath),
    coverLetterPdfPath: text(from.coverLetterPdfPath),
    createdAt: text(from.createdAt),
    /** The résumé comes from the profile as it stands, without changes by the AI. */
    untailored: flag(from.untailored),
  }
}
export type Tailored = ReturnType<typeof readTailored>

export const readJobDetail = (value: unknown) => {
  const from = fields(value)
  return {
    view: readJobView(from.view),
    descriptionText: text(from.descriptionText),
    department: text(from.department),
    employmentType: text(from.employmentType),
    tailored: maybe(from.tailored, readTailored),
    applyRuns: list(from.applyRuns, readApplyRun),
    /** The score is there, its reasons are still being written. */
    reasonsPending: flag(from.reasonsPending),
  }
}
export type JobDetail = ReturnType<typeof readJobDetail>

/** A posting that the user found elsewhere. */
export interface ManualJobInput {
  title: string
  company: string
  url: string
  location: string
  description: string
}

export const readManualJobResult = (value: unknown) => {
  const from = fields(value)
  return { job: readJobView(from.job), existing: flag(from.existing) }
}

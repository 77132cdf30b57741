import { readAssistStep } from './assist'
import { readManualJobResult } from './jobs'
import { readExperience, readProfile } from './profile'
import { fields, flag, list, maybe, maybeNum, num, oneOf, stamp, text, texts } from './readers'

// ——— What the program does in the LinkedIn window

const readAssistBlock = (value: unknown) => {
  const from = fields(value)
  return {
    kind: text(from.kind),
    message: text(from.message),
    at: text(from.at),
    until: stamp(from.until),
    resumeAt: stamp(from.resumeAt),
    acknowledged: flag(from.acknowledged),
  }
}

/** The running or last step, what was sent, and LinkedIn's warning while it pauses something. */
export const readAssistState = (value: unknown) => {
  const from = fields(value)
  return {
    step: maybe(from.step, readAssistStep),
    suggestionSet: text(from.suggestionSet),
    applied: texts(from.applied),
    sentToday: num(from.sentToday),
    dailyCap: num(from.dailyCap, 15),
    sentWeek: num(from.sentWeek),
    weekCap: num(from.weekCap, 80),
    minGapSeconds: num(from.minGapSeconds, 45),
    nextOpenAt: stamp(from.nextOpenAt),
    blocked: maybe(from.blocked, readAssistBlock),
    windowOpen: flag(from.windowOpen),
    saveAllowed: flag(from.saveAllowed),
    notesMonth: num(from.notesMonth),
    noteBudget: num(from.noteBudget, 5),
    notesUsedUp: flag(from.notesUsedUp),
  }
}
export type AssistState = ReturnType<typeof readAssistState>

/** Reading LinkedIn in the background, and what stands in its way. */
export const readLinkedInBackground = (value: unknown) => {
  const from = fields(value)
  return {
    needsSignIn: flag(from.needsSignIn),
    reason: text(from.reason),
    since: stamp(from.since),
    signingIn: flag(from.signingIn),
    showWindow: flag(from.showWindow),
    diagnostics: num(from.diagnostics),
    signInHere: flag(from.signInHere),
  }
}
export type LinkedInBackground = ReturnType<typeof readLinkedInBackground>

// ——— The user's own profile

export const readLinkedInBaseline = (value: unknown) => {
  const from = fields(value)
  return { profile: readProfile(from.profile), readAt: text(from.readAt), hash: text(from.hash) }
}
export type LinkedInBaseline = ReturnType<typeof readLinkedInBaseline>

const readExplanation = (value: unknown) => {
  const from = fields(value)
  return {
    original: text(from.original),
    suggested: text(from.suggested),
    changes: text(from.changes),
    why: text(from.why),
    sources: list(from.sources, (source) => {
      const { field, quote } = fields(source)
      return { field: text(field), quote: text(quote) }
    }),
    needsConfirmation: texts(from.needsConfirmation),
  }
}
export type Explanation = ReturnType<typeof readExplanation>

const readExperienceEdit = (value: unknown) => {
  const from = fields(value)
  return {
    experienceId: text(from.experienceId),
    target: maybe(from.target, readExperience),
    explanation: maybe(from.explanation, readExplanation),
    index: num(from.index, -1),
    company: text(from.company),
    title: text(from.title),
    description: text(from.description),
    sources: texts(from.sources),
  }
}
export type ExperienceEdit = ReturnType<typeof readExperienceEdit>

export const readLinkedInSuggestions = (value: unknown) => {
  const from = fields(value)
  return {
    headline: text(from.headline),
    about: text(from.about),
    headlineExplanation: maybe(from.headlineExplanation, readExplanation),
    aboutExplanation: maybe(from.aboutExplanation, readExplanation),
    skillsToAdd: texts(from.skillsToAdd),
    experienceEdits: list(from.experienceEdits, readExperienceEdit),
    notes: texts(from.notes),
    createdAt: text(from.createdAt),
    baselineHash: text(from.baselineHash),
    baseline: maybe(from.baseline, (summary) => {
      const { headline, about, positions } = fields(summary)
      return { headline: text(headline), about: text(about), positions: texts(positions) }
    }),
    ambiguous: list(from.ambiguous, (role) => {
      const { source, company, title } = fields(role)
      return {
        source: oneOf(source, ['linkedin', 'resume', 'user', 'bank'] as const, 'resume' as const),
        company: text(company),
        title: text(title),
      }
    }),
  }
}
export type LinkedInSuggestions = ReturnType<typeof readLinkedInSuggestions>

// ——— People the user writes to

export const outreachStatuses = ['drafted', 'sent', 'accepted', 'replied', 'interviewing', 'closed', 'skipped'] as const
export type OutreachStatus = (typeof outreachStatuses)[number]

export interface Recruiter {
  name: string
  headline: string
  company: string
  profileUrl: string
}
const readRecruiter = (value: unknown): Recruiter => {
  const from = fields(value)
  return {
    name: text(from.name),
    headline: text(from.headline),
    company: text(from.company),
    profileUrl: text(from.profileUrl),
  }
}

export const readOutreachDraft = (value: unknown) => {
  const from = fields(value)
  const job = fields(from.job)
  return {
    id: num(from.id),
    recruiter: readRecruiter(from.recruiter),
    note: text(from.note),
    status: oneOf(from.status, outreachStatuses, 'drafted' as const),
    createdAt: text(from.createdAt),
    updatedAt: text(from.updatedAt),
    job: { jobId: text(job.jobId), title: text(job.title), company: text(job.company) },
    kind: text(from.kind),
    message: text(from.message),
    withoutNote: flag(from.withoutNote),
    messagedAt: stamp(from.messagedAt),
    /** LinkedIn didn't show that it went out. */
    unconfirmed: flag(from.unconfirmed),
  }
}
export type OutreachDraft = ReturnType<typeof readOutreachDraft>

const readJobPoster = (value: unknown) => {
  const from = fields(value)
  return {
    name: text(from.name),
    headline: text(from.headline),
    profileUrl: text(from.profileUrl),
    capturedAt: text(from.capturedAt),
  }
}
export type JobPoster = ReturnType<typeof readJobPoster>
/** Nobody, when the record names nobody. */
const posterIn = (value: unknown): JobPoster | null => {
  const poster = maybe(value, readJobPoster)
  return poster?.name ? poster : null
}

export const readJobFollowUp = (value: unknown) => {
  const from = fields(value)
  return {
    jobId: text(from.jobId),
    title: text(from.title),
    company: text(from.company),
    applied: flag(from.applied),
    appliedAt: stamp(from.appliedAt),
    poster: posterIn(from.poster),
    drafts: list(from.drafts, readOutreachDraft),
  }
}

export const readFoundRecruiter = (value: unknown) => {
  const from = fields(value)
  return {
    name: text(from.name),
    headline: text(from.headline),
    location: text(from.location),
    degree: text(from.degree),
    mutuals: num(from.mutuals),
    snippet: text(from.snippet),
    profileUrl: text(from.profileUrl),
    score: num(from.score),
    reasons: texts(from.reasons),
    low: flag(from.low),
    uncertain: flag(from.uncertain),
    status: text(from.status),
    companyId: text(from.companyId),
  }
}
export type FoundRecruiter = ReturnType<typeof readFoundRecruiter>

export interface RecruiterSearch {
  company: string
  slug: string
  companyId: string
  useOpenPage: boolean
  keywords: string
  region: string
}
export const readRecruiterSearchResult = (value: unknown) => {
  const from = fields(value)
  return {
    company: maybe(from.company, (company) => {
      const { id, name, url } = fields(company)
      return { id: text(id), name: text(name), url: text(url) }
    }),
    choices: list(from.choices, (choice) => {
      const { name, slug, detail } = fields(choice)
      return { name: text(name), slug: text(slug), detail: text(detail) }
    }),
    several: flag(from.several),
    recruiters: list(from.recruiters, readFoundRecruiter),
  }
}
export type FoundCompany = NonNullable<ReturnType<typeof readRecruiterSearchResult>['company']>
export type CompanyChoice = ReturnType<typeof readRecruiterSearchResult>['choices'][number]

export const readAcceptanceCheck = (value: unknown) => {
  const from = fields(value)
  const ids = (value: unknown) => list(value, (id) => num(id))
  return {
    page: text(from.page),
    seen: num(from.seen),
    accepted: ids(from.accepted),
    pending: num(from.pending),
    messages: ids(from.messages),
  }
}
export type AcceptanceCheck = ReturnType<typeof readAcceptanceCheck>

// ——— Numbers

export const linkedInMetrics = [
  'profileViews',
  'searchAppearances',
  'postImpressions',
  'connections',
  'followers',
] as const

export const readLinkedInStats = (value: unknown) => {
  const from = fields(value)
  return {
    snapshots: list(from.snapshots, (snapshot) => {
      const { takenAt, profileViews, searchAppearances, postImpressions, connections, followers } = fields(snapshot)
      return {
        takenAt: text(takenAt),
        profileViews: maybeNum(profileViews),
        searchAppearances: maybeNum(searchAppearances),
        postImpressions: maybeNum(postImpressions),
        connections: maybeNum(connections),
        followers: maybeNum(followers),
      }
    }),
    lastAt: stamp(from.lastAt),
    missing: texts(from.missing),
    note: text(from.note),
  }
}
export type LinkedInStats = ReturnType<typeof readLinkedInStats>

// ——— Jobs found on LinkedIn

export const readLinkedInJobResult = (value: unknown) => {
  const from = fields(value)
  return {
    result: readManualJobResult(from.result),
    easyApply: flag(from.easyApply),
    applyUrl: text(from.applyUrl),
    ats: text(from.ats),
    poster: posterIn(from.poster),
  }
}
export type LinkedInJobResult = ReturnType<typeof readLinkedInJobResult>

export const readLinkedInJobsImport = (value: unknown) => {
  const from = fields(value)
  return {
    read: num(from.read),
    added: num(from.added),
    known: num(from.known),
    filtered: num(from.filtered),
    waiting: num(from.waiting),
    notLoaded: num(from.notLoaded),
  }
}
export type LinkedInJobsImport = ReturnType<typeof readLinkedInJobsImport>

export const readLinkedInOpenNext = (value: unknown) => {
  const from = fields(value)
  return { job: maybe(from.job, readLinkedInJobResult), filtered: flag(from.filtered), waiting: num(from.waiting) }
}
export type LinkedInOpenNext = ReturnType<typeof readLinkedInOpenNext>

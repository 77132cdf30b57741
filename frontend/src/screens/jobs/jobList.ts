import { workModeLabel } from '../../lib/labels'
import { messages } from '../../messages'
import type { JobFilter, JobStatus, JobView, JobViewName, SetAsideKind } from '../../records'
import { jobFilterStore, viewStatuses } from '../../stores/jobFilter'
import type { ProfileTab } from '../../stores/router'
import { failureOf, isAnswered } from './applyRun'

export const pageSize = 20

/** What the program is asked for. */
export function jobRequest(): JobFilter {
  const { view, statuses, kind, minScore, search, sort, page } = jobFilterStore
  return {
    view,
    statuses: [...statuses],
    kind: view === 'set_aside' ? kind : '',
    minScore,
    search: search.trim(),
    sort,
    limit: pageSize,
    offset: page * pageSize,
  }
}

/** Whether anything narrows the list beyond its view. */
export const isNarrowed = ({ statuses, kind, minScore, search }: JobFilter): boolean =>
  statuses.length > 0 || kind !== '' || minScore > 0 || search !== ''

export const countIn = (view: JobViewName, counts: Record<JobStatus, number>): number =>
  (view === 'all' ? Object.values(counts) : viewStatuses[view].map((status) => counts[status])).reduce(
    (sum, count) => sum + count,
    0,
  )

/** "Remote - Remote - Remote": some boards join a country, a town and an office. */
function saidOnce(place: string): string {
  const [first = '', ...others] = place.split(/\s+[-–|]\s+|[,;|]\s*/).map((part) => part.trim())
  return others.every((part) => part.toLowerCase() === first.toLowerCase()) ? first : place
}

/** "Lisbon · Hybrid". A place called "Remote" says both. */
export function whereText(where: string, workMode: string): string {
  const place = saidOnce(where)
  const mode = workModeLabel(workMode)
  const said = [workMode, mode.toLowerCase()].includes(place.trim().toLowerCase())
  return [place, !said && mode].filter(Boolean).join(' · ')
}

interface RowReason {
  tone: 'danger' | 'warn' | 'muted'
  text: string
}

/** What a row says beside the job itself: the first thing that the user should know. */
export function rowReason(job: JobView): RowReason | null {
  const texts = messages.jobs.screen.reason
  if (job.mayHaveBeenSent && !isAnswered(job)) return { tone: 'danger', text: texts.maySent }
  if (job.dealbreaker) return { tone: 'danger', text: job.concerns[0] || texts.dealbreaker }
  if (job.setAside) return { tone: 'muted', text: job.setAside }
  if (job.status === 'tailor_failed') {
    return { tone: 'warn', text: job.failReason ? texts.tailorFailedWhy(job.failReason) : texts.tailorFailed }
  }
  if (job.status === 'failed') {
    return { tone: 'warn', text: job.failReason ? failureOf(job) : texts.applyFailed }
  }
  return null
}

interface Preference {
  label: keyof typeof messages.jobs.screen.change
  tab: ProfileTab
  /** The path of the field. */
  focus: string
}

/** The preference that sets jobs aside for this reason. */
export const preferenceBehind: Partial<Record<SetAsideKind, Preference>> = {
  location: { label: 'locations', tab: 'about', focus: 'preferences.locations' },
  residence: { label: 'locations', tab: 'about', focus: 'preferences.locations' },
  seniority: { label: 'seniority', tab: 'about', focus: 'preferences.seniority' },
  role: { label: 'roles', tab: 'about', focus: 'preferences.targetRoles' },
  work_mode: { label: 'workMode', tab: 'about', focus: 'preferences.workMode' },
  company: { label: 'companies', tab: 'about', focus: 'preferences.excludedCompanies' },
  language: { label: 'languages', tab: 'experience', focus: 'languages' },
}

/** The statuses in which nothing more is done to a job. */
export const isClosed = (job: JobView): boolean => job.status === 'applied' || job.status === 'applying'

/** Only https, and something behind it. */
export const isSecureLink = (link: string): boolean => /^https:\/\/[^\s/]/i.test(link.trim())

/** There is an https address to apply at. */
export const hasFormLink = (job: JobView): boolean => isSecureLink(job.applyUrl || job.url)

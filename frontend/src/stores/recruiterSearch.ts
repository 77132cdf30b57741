import { reactive } from 'vue'
import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { CompanyChoice, FoundCompany, FoundRecruiter, JobPoster, Recruiter } from '../records'
import { addDraft } from './outreach'
import { closeJob, goTo } from './router'

export type LinkedInTab = 'profile' | 'find' | 'outreach' | 'pipeline' | 'stats'
/** The LinkedIn screen's tab, kept while the user is elsewhere. */
export const linkedInUi = reactive({ tab: 'profile' as LinkedInTab })

interface FollowedJob {
  id: string
  title: string
  company: string
}

const fresh = () => ({
  /** The application that the notes are about. */
  job: null as FollowedJob | null,
  poster: null as JobPoster | null,
  posterAdded: false,
  companyName: '',
  company: null as FoundCompany | null,
  /** LinkedIn has no or several companies of that name. */
  choices: null as CompanyChoice[] | null,
  several: false,
  /** The keywords of the last search that found a company. */
  searched: '',
  results: [] as FoundRecruiter[],
  /** By address. */
  picked: [] as string[],
  error: '',
  progress: '',
  added: 0,
  readAt: '',
})

/** Finding the recruiters of a company, and whom of them to write to. */
export const recruiterSearch = reactive({
  ...fresh(),
  keywords: 'technical recruiter',
  region: '',
  busy: '' as 'find' | 'read' | 'poster' | 'add' | '',
})
const store = recruiterSearch

/** Raised when another application is followed up: what an earlier search brings is no longer wanted. */
let generation = 0
let queued = false

async function act(name: Exclude<typeof store.busy, ''>, task: () => Promise<void>): Promise<void> {
  if (store.busy) return
  const mine = generation
  store.busy = name
  store.error = ''
  try {
    await task()
  } catch (failure) {
    if (mine === generation) store.error = failureText(failure)
  } finally {
    store.busy = ''
    store.progress = ''
  }
  if (queued) {
    queued = false
    await findRecruiters()
  }
}

function take(found: FoundRecruiter[]): void {
  const addresses = new Set<string>()
  store.results = found.filter(({ profileUrl }) => {
    if (!profileUrl || addresses.has(profileUrl)) return false
    addresses.add(profileUrl)
    return true
  })
  store.readAt = new Date().toISOString()
  store.picked = store.results
    .filter(({ low, status, score }) => !low && !status && score > 0)
    .map(({ profileUrl }) => profileUrl)
}

/** `again`: the company found before. `slug`: one that the user chose. `useOpen`: the one that the window shows. */
export const findRecruiters = ({ again = false, slug = '', useOpen = false } = {}): Promise<void> =>
  act('find', async () => {
    const mine = generation
    const known = again ? store.company : null
    Object.assign(store, { company: known, choices: null, results: [], picked: [], readAt: '' })
    const found = await appApi.linkedInFindRecruiters({
      company: useOpen ? '' : known?.name || store.companyName.trim(),
      slug,
      companyId: known?.id ?? '',
      useOpenPage: useOpen,
      keywords: store.keywords.trim(),
      region: store.region.trim(),
    })
    if (mine !== generation) return
    store.company = found.company
    store.searched = found.company ? store.keywords.trim() : ''
    store.choices = found.company ? null : found.choices
    store.several = found.several
    if (!found.company) return
    if (useOpen || !store.companyName.trim()) store.companyName = found.company.name
    take(found.recruiters)
  })

export const readOpenPage = (): Promise<void> =>
  act('read', async () => {
    const mine = generation
    const found = await appApi.linkedInReadRecruiters(store.region.trim())
    if (mine !== generation) return
    take(found)
    store.searched = ''
  })

const draftFor = (recruiter: Recruiter, job: FollowedJob | null) => {
  const named = { ...recruiter, headline: recruiter.headline || 'Recruiter' }
  return job ? appApi.draftJobOutreach(named, job.id) : appApi.draftOutreach(named)
}

export const addPicked = (): Promise<void> =>
  act('add', async () => {
    const { job } = store
    const chosen = store.results.filter(({ status, profileUrl }) => !status && store.picked.includes(profileUrl))
    store.added = 0
    for (const [i, person] of chosen.entries()) {
      store.progress = messages.recruiters.drafting(i + 1, chosen.length)
      const { name, headline, profileUrl, companyId } = person
      // The window may show the people of another company by now.
      const company = (companyId && companyId === store.company?.id && store.company.name) || ''
      const draft = await draftFor({ name, headline, company, profileUrl }, job)
      addDraft(draft)
      person.status = draft.status
      store.picked = store.picked.filter((address) => address !== profileUrl)
      store.added++
    }
  })

export const draftForPoster = (): Promise<void> =>
  act('poster', async () => {
    const { job, poster } = store
    if (!job || !poster) return
    const { name, headline, profileUrl } = poster
    addDraft(await draftFor({ name, headline, company: job.company, profileUrl }, job))
    if (store.job?.id !== job.id) return
    store.posterAdded = true
    store.added = 1
  })

const plain = (address: string) => address.replace(/\/+$/, '').toLowerCase()

/** From a job that the user applied to: looks for the recruiters there, and writes about that application. */
export async function followUpWithRecruiters(job: FollowedJob): Promise<void> {
  usageEvents.record('recruiter_follow_up_started')
  if (store.job?.id !== job.id) {
    generation++
    Object.assign(store, fresh(), { job: { ...job }, companyName: job.company })
  }
  linkedInUi.tab = 'find'
  closeJob()
  goTo('linkedin')
  if (!store.company && !store.results.length) {
    if (store.busy) queued = true
    else void findRecruiters()
  }
  const followUp = await appApi.getJobFollowUp(job.id).catch(() => null)
  if (!followUp || store.job?.id !== job.id) return
  const { poster, drafts } = followUp
  store.poster = poster
  store.posterAdded =
    !!poster && drafts.some(({ recruiter }) => plain(recruiter.profileUrl) === plain(poster.profileUrl))
}

/** For the next person at this computer. */
export function forgetRecruiterSearch(): void {
  generation++
  queued = false
  Object.assign(store, fresh(), { keywords: 'technical recruiter', region: '' })
  linkedInUi.tab = 'profile'
}

export function dropFollowedJob(): void {
  Object.assign(store, { job: null, poster: null, posterAdded: false })
}

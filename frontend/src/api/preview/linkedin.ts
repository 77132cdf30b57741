import {
  type OutreachDraft,
  type OutreachStatus,
  type Recruiter,
  type RecruiterSearch,
  readAssistState,
  readLinkedInBackground,
  readLinkedInSuggestions,
  readOutreachDraft,
} from '../../records'
import { finishedProfile, resumeProfile } from './candidate'
import { jobs, viewOf } from './jobs'
import { isOnboarded, isSet, option, sample } from './options'
import { profile, state as onboarding } from './profile'
import { emit, hoursAgo, now, say, work } from './world'

const hasBaseline = () => onboarding.hasLinkedIn && option('linkedin') !== 'none'
const read = () => {
  const shown = resumeProfile()
  shown.basics.headline = say('Backend engineer at Cobalto Pagamentos', 'Engenheira backend na Cobalto Pagamentos')
  if (option('linkedin') === 'noabout') shown.basics.summary = ''
  shown.skills = shown.skills.slice(0, 5)
  return shown
}
const hash = '5b0c2f9d11e07a34'

// ——— Steps in the window

const assist = readAssistState({
  saveAllowed: false,
  sentToday: sample === 'full' ? 3 : 0,
  sentWeek: sample === 'full' ? 11 : 0,
  notesMonth: sample === 'full' ? 3 : 0,
  blocked: isSet('hold-linkedin') && {
    kind: 'restricted',
    message: say(
      'LinkedIn showed a warning or a restriction on your account. Quillon stopped and opens nothing more until you clear this.',
      'O LinkedIn mostrou um aviso ou uma restrição na sua conta. O Quillon parou e não abre mais nada até você resolver isso.',
    ),
    at: now(),
  },
})
const tell = () => {
  emit('linkedin:assist', assist)
  return assist
}

let stepNumber = 0
/** Goes through a step as the real window does; the user's click comes by itself here. */
function step(kind: 'suggestion' | 'outreach', key: string, more: { save?: boolean; draftId?: number } = {}) {
  const mine = ++stepNumber
  assist.windowOpen = true
  assist.step = readAssistState({
    step: { kind, key, phase: 'opening', active: true, startedAt: now(), updatedAt: now(), ...more },
  }).step
  const go = async () => {
    const phases = kind === 'outreach' ? ['needs_open', 'waiting', 'sent'] : ['waiting', 'applied']
    for (const phase of more.save ? ['waiting', 'saving', 'applied'] : phases) {
      await work(2_400)
      if (mine !== stepNumber || !assist.step) return
      const active = phase !== 'sent' && phase !== 'applied'
      Object.assign(assist.step, { phase, active, updatedAt: now() })
      if (!active) finish(kind, key, more.draftId)
      tell()
    }
  }
  void go()
  return assist
}
function finish(kind: string, key: string, draftId = 0) {
  if (kind === 'suggestion') {
    if (key.startsWith('item:')) itemsDone.push(key.slice(5))
    else assist.applied.push(key)
    return
  }
  const draft = drafts.find(({ id }) => id === draftId)
  if (!draft) return
  if (key === 'message') draft.messagedAt = now()
  else Object.assign(draft, { status: 'sent', updatedAt: now(), withoutNote: key === 'invite_bare' })
  assist.sentToday++
  assist.nextOpenAt = new Date(Date.now() + 45_000).toISOString()
}
const itemsDone: string[] = []

// ——— Suggestions

const suggest = () => {
  const shown = read()
  const headline = say(
    'Senior backend engineer · payments that reconcile to the cent · Go, PostgreSQL, Kafka',
    'Engenheira backend sênior · pagamentos que batem no centavo · Go, PostgreSQL, Kafka',
  )
  const [role] = shown.experience
  return readLinkedInSuggestions({
    headline,
    headlineExplanation: {
      original: shown.basics.headline,
      suggested: headline,
      changes: say(
        'Names what you do best, and the tools for it.',
        'Diz o que você faz melhor e com quais ferramentas.',
      ),
      why: say('Recruiters search for these words.', 'Recrutadores buscam por essas palavras.'),
      sources: [{ field: 'experience', quote: role!.highlights[2] }],
    },
    about: shown.basics.summary || finishedProfile().basics.summary,
    skillsToAdd: ['Kafka', 'Kubernetes', say('Data migration', 'Migração de dados')],
    experienceEdits: [
      {
        experienceId: 'a'.repeat(64),
        target: role,
        index: 0,
        company: role!.company,
        title: role!.title,
        description: role!.highlights.slice(0, 3).join('\n'),
        sources: ['resume', 'bank'],
      },
    ],
    notes: [
      say('Ask two former colleagues for a recommendation.', 'Peça uma recomendação a dois ex-colegas.'),
      say('Add a banner that shows your work.', 'Adicione uma capa que mostre seu trabalho.'),
    ],
    createdAt: now(),
    baselineHash: hash,
  })
}
let suggestions = option('linkedin') === 'suggested' ? suggest() : null

// ——— People

const people: [name: string, headline: string, company: string, status: OutreachStatus][] = [
  ['Eva Stone', 'Technical recruiter at Northstar', 'Northstar', 'drafted'],
  ['Ivo Melo', 'Talent partner · engineering', 'Maré Labs', 'drafted'],
  ['Rita Campos', 'Recruiter for platform teams', 'Acme', 'sent'],
  ['Noah Vale', 'Head of talent at Pinehill', 'Pinehill', 'accepted'],
  ['Lia Torres', 'Tech recruiter', 'Cobalto', 'replied'],
  ['Bruno Reis', 'People partner', 'Mossbank', 'skipped'],
]
const addressOf = (name: string) => `https://www.linkedin.com/in/${name.toLowerCase().replace(/ /g, '-')}`
const noteTo = (name: string) =>
  say(
    `Hi ${name.split(' ')[0]}, I build payment systems that reconcile to the cent and am looking for my next team. I would be glad to connect.`,
    `Oi, ${name.split(' ')[0]}! Construo sistemas de pagamento que batem no centavo e procuro meu próximo time. Seria ótimo nos conectarmos.`,
  )
let drafts: OutreachDraft[] = (sample === 'full' ? people : []).map(([name, headline, company, status], i) =>
  readOutreachDraft({
    id: i + 1,
    recruiter: { name, headline, company, profileUrl: addressOf(name) },
    note: noteTo(name),
    status,
    createdAt: hoursAgo(20 * (i + 1)),
    updatedAt: hoursAgo(9 * (i + 1)),
    ...(status === 'accepted' && {
      job: { jobId: jobs[0]?.id ?? 'job', title: 'Backend engineer', company },
      message: say(
        'Thank you for connecting! I applied last week.',
        'Obrigada por aceitar! Eu me candidatei na semana passada.',
      ),
    }),
  }),
)
async function draft(recruiter: Recruiter, job = { jobId: '', title: '', company: '' }) {
  await work(1_500)
  const made = readOutreachDraft({
    id: Math.max(0, ...drafts.map(({ id }) => id)) + 1,
    recruiter,
    note: noteTo(recruiter.name),
    status: 'drafted',
    createdAt: now(),
    updatedAt: now(),
    job,
    message: job.jobId && say('Thank you for connecting!', 'Obrigada por aceitar!'),
  })
  drafts = [made, ...drafts]
  return made
}
const change = (id: number, changes: Partial<OutreachDraft>) =>
  Object.assign(drafts.find((draft) => draft.id === id) ?? {}, changes, { updatedAt: now() })

const found = () =>
  people.slice(0, 5).map(([name, headline], i) => ({
    name,
    headline,
    location: 'Lisbon, Portugal',
    degree: i ? '2nd' : '3rd',
    mutuals: i,
    profileUrl: addressOf(name),
    score: 9 - 3 * i,
    reasons: i < 3 ? [say('Recruits for technical roles', 'Recruta para vagas técnicas')] : [],
    low: i > 3,
    uncertain: i === 3,
    status: drafts.find(({ recruiter }) => recruiter.profileUrl === addressOf(name))?.status ?? '',
    companyId: '1035',
  }))

// ——— Numbers and jobs

const week = (weeks: number) => hoursAgo(24 * 7 * weeks)
const snapshots = Array.from({ length: sample === 'full' ? 9 : 0 }, (_, i) => ({
  takenAt: week(8 - i),
  profileViews: [31, 28, 36, null, 44, 52, 49, 61, 74][i],
  searchAppearances: 12 + i * 3,
  postImpressions: null,
  connections: 498 + i * 4,
  followers: 512,
}))
const stats = { snapshots, lastAt: snapshots.at(-1)?.takenAt ?? null, missing: [] as string[], note: '' }
const background = readLinkedInBackground({ needsSignIn: isSet('signin-linkedin'), reason: option('signin-linkedin') })
const tellBackground = () => {
  emit('linkedin:background', background)
  return background
}
const job = (existing = false) => ({
  result: { job: jobs[0] && viewOf(jobs[0]), existing },
  easyApply: false,
  applyUrl: '',
  ats: 'greenhouse',
})
let waiting = 0
/** The state before the last import. */
let before = ''

export const linkedInMethods = {
  ConnectLinkedIn: async () => {
    for (const [status, ms] of [
      ['launching', 1_000],
      ['waiting_for_login', 3_000],
      ['reading_profile', 1_500],
      ['extracting', 1_200],
    ] as const) {
      emit('linkedin:status', status)
      await work(ms)
    }
    if (isSet('other-linkedin')) {
      const other = { name: 'Nora Vale', profile: onboarding.profile.basics.name }
      return { state: onboarding, outcome: 'other', added: {}, changes: [], other }
    }
    return linkedInMethods.ResolveLinkedInMember('use')
  },
  ResolveLinkedInMember: (choice: string) => {
    const none = { added: {}, changes: [], other: null }
    if (choice === 'leave') return { state: onboarding, outcome: 'cancelled', ...none }
    before = JSON.stringify(onboarding)
    onboarding.hasLinkedIn = true
    if (!onboarding.hasResume) {
      const { preferences, automation } = onboarding.profile
      onboarding.profile = { ...onboarding.profile, ...resumeProfile(), preferences, automation }
    }
    const added = { roles: 3, highlights: 7, skills: 11 }
    const headline = { id: 'a', section: 'basics', field: 'headline', kind: 'added', new: 'Backend engineer' }
    return { state: onboarding, outcome: 'imported', added, changes: [headline], other: null }
  },
  UndoLinkedInImport: () => Object.assign(onboarding, JSON.parse(before)),
  CancelLinkedIn: () => undefined,
  GetLinkedInBackground: () => background,
  SetLinkedInShowWindow: (show: boolean) => Object.assign(background, { showWindow: show }),
  LinkedInSignInAgain: async () => {
    background.signingIn = true
    tellBackground()
    await work(3_000)
    Object.assign(background, { signingIn: false, needsSignIn: false })
    return tellBackground()
  },
  CopyLinkedInDiagnostics: () => 1,
  GetLinkedInBaseline: () => (hasBaseline() ? { profile: read(), readAt: hoursAgo(30), hash } : null),
  GetLinkedInSuggestions: () => suggestions,
  OptimizeLinkedIn: async () => {
    await work(2_500)
    assist.applied = []
    suggestions = suggest()
    return suggestions
  },
  SetLinkedInSuggestionApplied: (key: string, applied: boolean) => {
    assist.applied = assist.applied.filter((other) => other !== key).concat(applied ? key : [])
    return assist
  },
  ProfileItemsDone: () => itemsDone,
  RefreshLinkedInStats: async () => {
    await work(2_000)
    stats.lastAt = now()
    return stats
  },
  MaybeRefreshLinkedInStats: () => stats,
  GetLinkedInAssist: () => assist,
  StopLinkedInAssist: () => {
    stepNumber++
    if (assist.step) Object.assign(assist.step, { phase: 'stopped', active: false })
    tell()
  },
  ClearLinkedInAssist: () => Object.assign(assist, { step: null, blocked: null }),
  DismissLinkedInStep: () => Object.assign(assist, { step: null }),
  AllowLinkedInSaving: (allowed: boolean) => Object.assign(assist, { saveAllowed: allowed }),
  SetLinkedInNoteBudget: (notes: number) =>
    Object.assign(assist, { noteBudget: notes, notesUsedUp: assist.notesMonth >= notes }),
  FillLinkedInSuggestion: (key: string) => step('suggestion', key === 'skills' ? nextSkill() : key),
  SaveLinkedInSuggestion: (key: string) => step('suggestion', key === 'skills' ? nextSkill() : key, { save: true }),
  FillLinkedInProfileItem: (item: string, { name }: { name: string }) => {
    const language = profile().languages.find(({ name }) => !itemsDone.includes(`language:${name}`))?.name
    const detail = { project: name, language }[item]
    return step('suggestion', `item:${item}${detail ? `:${detail}` : ''}`)
  },
  OpenOutreachAssist: (draftId: number) => step('outreach', '', { draftId }),
  OpenOutreachInviteBare: (draftId: number) => step('outreach', 'invite_bare', { draftId }),
  OpenOutreachMessage: (draftId: number) => step('outreach', 'message', { draftId }),
  LinkedInOpenNetworkPage: () => {
    assist.windowOpen = true
    tell()
  },
  LinkedInFindRecruiters: async ({ company, slug, companyId }: RecruiterSearch) => {
    await work(2_500)
    if (/several/i.test(company) && !slug && !companyId) {
      const choices = ['Northstar', 'Northstar'].map((name, i) => ({
        name,
        slug: `n${i}`,
        detail: 'Software · Lisbon',
      }))
      return { company: null, choices, several: true, recruiters: [] }
    }
    return { company: { id: '1035', name: company, url: '' }, choices: [], recruiters: found() }
  },
  LinkedInReadRecruiters: found,
  ListOutreachDrafts: () => drafts,
  DraftOutreach: (recruiter: Recruiter) => draft(recruiter),
  DraftJobOutreach: (recruiter: Recruiter, jobId: string) => {
    const about = jobs.find(({ id }) => id === jobId)
    return draft(recruiter, { jobId, title: about?.title ?? '', company: about?.company ?? '' })
  },
  UpdateOutreachNote: (id: number, note: string) => void change(id, { note: note.trim() }),
  UpdateOutreachMessage: (id: number, message: string) => void change(id, { message: message.trim() }),
  SetOutreachStatus: (id: number, status: OutreachStatus) => void change(id, { status }),
  SetOutreachMessaged: (id: number, sent: boolean) => void change(id, { messagedAt: sent ? now() : '' }),
  DeleteOutreachDraft: (id: number) => void (drafts = drafts.filter((draft) => draft.id !== id)),
  CheckAcceptances: async () => {
    await work(1_800)
    const accepted = drafts.filter(({ status }) => status === 'sent').map(({ id }) => id)
    for (const id of accepted) change(id, { status: 'accepted' })
    return { page: 'connections', seen: 40, accepted, pending: 0, messages: [] }
  },
  GetJobFollowUp: (jobId: string) => ({
    jobId,
    applied: true,
    poster: { name: 'Eva Stone', headline: 'Technical recruiter', profileUrl: addressOf('Eva Stone') },
    drafts: drafts.filter(({ job }) => job.jobId === jobId),
  }),
  LinkedInWindowPage: () => (assist.windowOpen ? 'search' : ''),
  LinkedInJobsWaiting: () => waiting,
  ImportLinkedInJobs: async () => {
    await work(800)
    waiting = 4
    return { read: 6, added: 4, known: 2, filtered: 0, waiting, notLoaded: 3 }
  },
  LinkedInOpenNextJob: async () => {
    await work(1_200)
    waiting = Math.max(0, waiting - 1)
    return { job: job(), filtered: false, waiting }
  },
  AddLinkedInJob: async () => {
    await work(900)
    return job(true)
  },
}

const nextSkill = () =>
  `skill:${suggestions?.skillsToAdd.find((skill) => !assist.applied.includes(`skill:${skill}`)) ?? ''}`

if (isOnboarded && option('linkedin') !== 'none') onboarding.hasLinkedIn = true

import { type ResumeDecision, type SyncStatus, readResumeChange, readSyncStatus } from '../../records'
import { resumeProjects } from './candidate'
import { isSet, option } from './options'
import { applyResumeChanges, state } from './profile'
import { emit, hoursAgo, say, work } from './world'

/** The copy in the account, and a later résumé. */

const conflict = () => ({
  localUpdatedAt: hoursAgo(0.2),
  serverUpdatedAt: hoursAgo(3),
  serverDevice: 'ana-desktop (Linux)',
  serverVersion: 12,
  whole: false,
  differences: [
    {
      of: '',
      field: 'headline',
      here: 'Staff engineer · payments',
      account: 'Senior backend engineer · payments and data pipelines',
    },
    {
      of: 'Senior backend engineer · Cobalto Pagamentos',
      field: 'dates',
      here: '2021-04 – 2026-11',
      account: '2021-04 – today',
    },
    {
      of: 'Cut the nightly settlement',
      field: 'achievement.result',
      here: 'From 5 hours to 22 minutes',
      account: 'From 5 hours to half an hour',
    },
    { of: '', field: 'workMode', here: 'remote', account: 'hybrid' },
    { of: '', field: 'settings.runEveryHours', here: '3', account: '12' },
  ],
})

let status: SyncStatus = readSyncStatus({ enabled: true, available: true, lastSyncedAt: hoursAgo(1) })
const way = option('sync')
if (way === 'conflict') status = readSyncStatus({ ...status, conflict: conflict() })
if (way === 'whole') status = readSyncStatus({ ...status, conflict: { ...conflict(), whole: true } })
if (way === 'other') status = readSyncStatus({ ...status, other: { name: 'Bruno Lima' } })
if (way === 'deleted') status = { ...status, enabled: false, deletedElsewhere: true, lastSyncedAt: null }
if (way === 'error') status = readSyncStatus({ ...status, error: 'backend unreachable: the connection timed out' })

const outcomes: Record<string, string> = { conflict: 'conflict', whole: 'conflict', other: 'other_account' }
const news = () => ({ outcome: outcomes[way] ?? 'restored', name: 'Ana', status })
// As the program does soon after its start.
if (isSet('sync') && (way in outcomes || way === 'restored')) setTimeout(() => emit('profile:sync', news()), 900)

const settled = (outcome: string) => {
  status = { ...status, conflict: null, other: null, lastSyncedAt: hoursAgo(0) }
  return { outcome, name: 'Ana', status }
}

const changes = () => {
  const { basics, experience } = state.profile
  const [role] = experience
  const at = { company: role?.company ?? '', title: role?.title ?? '' }
  return [
    {
      id: 'c1',
      section: 'basics',
      field: 'phone',
      kind: 'changed',
      old: basics.phone,
      new: '+351 910 555 012',
      editable: true,
    },
    {
      id: 'c2',
      section: 'basics',
      field: 'summary',
      kind: 'changed',
      old: basics.summary,
      new: 'Backend engineer with ten years in payments and logistics, lately leading a team of six.',
      editable: true,
    },
    {
      id: 'c3',
      section: 'experience',
      field: 'role',
      kind: 'added',
      role: {
        company: 'Maré Alta',
        title: 'Engineering manager',
        start: '2026-02',
        current: true,
        highlights: ['Built a team of six from two', 'Halved the time from idea to release'],
        skills: ['Hiring', 'Go'],
      },
    },
    {
      id: 'c4',
      ...at,
      section: 'experience',
      field: 'dates',
      kind: 'changed',
      oldDates: { start: role?.start ?? '', end: '', current: true },
      newDates: { start: role?.start ?? '', end: '2026-01', current: false },
      editable: true,
    },
    {
      id: 'c5',
      ...at,
      section: 'experience',
      field: 'highlight',
      kind: 'removed',
      old: role?.highlights[3] ?? '',
    },
    { id: 'c6', section: 'skills', field: 'skill', kind: 'added', new: 'Hiring' },
    { id: 'c7', section: 'skills', field: 'skill', kind: 'removed', old: 'Java' },
  ].map(readResumeChange)
}
let turnedDown: string[] = []
let before = ''

export const syncMethods = {
  GetSyncStatus: () => status,
  ReconcileProfile: async () => {
    await work(1_200)
    return { outcome: 'in_sync', name: '', status }
  },
  ResolveProfileConflict: async (keep: string) => {
    await work(900)
    return settled(keep === 'local' ? 'uploaded' : 'restored')
  },
  ResolveOtherProfile: async (choice: string) => {
    await work(900)
    return settled(choice === 'use' ? 'uploaded' : 'none')
  },
  SetProfileSync: (on: boolean) =>
    (status = { ...status, enabled: on, deletedElsewhere: !on && status.deletedElsewhere }),
  DeleteSyncedProfile: async () => {
    await work(900)
    return (status = { ...status, enabled: false, lastSyncedAt: null })
  },

  PreviewResumeImport: async () => {
    await work(1_200)
    emit('resume:status', 'reading_file')
    await work(900)
    emit('resume:status', 'extracting')
    await work(2_200)
    const all = option('resume') === 'same' ? [] : changes()
    const left = all.filter(({ id }) => !turnedDown.includes(id))
    return {
      outcome: 'review',
      token: 'sample',
      file: 'ana-ribeiro-2026.pdf',
      changes: left,
      hidden: all.length - left.length,
      leftOut: resumeProjects,
    }
  },
  ApplyResumeImport: async (_token: string, decisions: ResumeDecision[]) => {
    await work(700)
    before = JSON.stringify(state.profile)
    turnedDown = [...turnedDown, ...decisions.filter(({ action }) => action === 'reject').map(({ id }) => id)]
    const accepted = decisions.filter(({ action }) => action !== 'reject')
    applyResumeChanges(changes().filter(({ id }) => accepted.some((decision) => decision.id === id)))
    state.hasResume = true
    return { state, outcome: 'applied', applied: accepted.length, review: null }
  },
  CancelResumeImport: () => undefined,
  UndoResumeImport: () => {
    if (!before) throw say('there is no resume import to undo', 'não há importação de currículo para desfazer')
    state.profile = JSON.parse(before) as typeof state.profile
    before = ''
    return state
  },
}

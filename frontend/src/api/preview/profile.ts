import type { Profile, ResumeChange } from '../../records'
import { newProfile, readOnboardingState } from '../../records'
import { defaultAnswers, finishedProfile, resumeProfile, resumeProjects } from './candidate'
import { isOnboarded, isSet, option } from './options'
import { emit, work } from './world'

export const state = readOnboardingState({
  profile: isOnboarded ? finishedProfile() : newProfile(),
  hasResume: isOnboarded && !isSet('catchup'),
  completed: isOnboarded,
  step: isOnboarded ? 'done' : 'linkedin',
  catchUp: isSet('catchup') ? { linkedIn: false, resume: true } : null,
  furthestStep: isOnboarded ? 'done' : 'linkedin',
})

export const profile = (): Profile => state.profile

/** Of the changes that a later résumé proposes, the simple ones. */
export function applyResumeChanges(changes: ResumeChange[]): void {
  const { profile } = state
  for (const { field, kind, old, new: fresh, role } of changes) {
    if (field === 'phone' || field === 'summary') profile.basics[field] = fresh
    if (field === 'role' && role) profile.experience.unshift(role)
    if (field === 'skill' && kind === 'added') profile.skills.push(fresh)
    if (field === 'skill' && kind === 'removed') profile.skills = profile.skills.filter((skill) => skill !== old)
  }
}

const gaps = (has: Profile) =>
  [
    !has.basics.summary && {
      id: 'summary',
      field: 'basics.summary',
      issue: 'There is no summary.',
      suggestion: 'Two sentences on what you do best help a recruiter place you at once.',
    },
    !has.basics.links.some((link) => /linkedin/i.test(link.label + link.url)) && {
      id: 'links',
      field: 'basics.links[linkedin]',
      issue: 'Your LinkedIn profile isn’t linked.',
      suggestion: 'Nine of ten forms ask for it. Add it under Links.',
    },
    has.experience.length > 2 && {
      id: 'numbers',
      field: 'experience[2].highlights',
      issue: 'This role shows no results with numbers.',
      suggestion: 'How many schools, students or hours saved? One number makes the point.',
    },
    has.experience.length > 1 && {
      id: 'highlights',
      field: 'experience[1].highlights',
      issue: 'Only two achievements for three years.',
      suggestion: 'Add one about working with others: who asked for the planner, and who uses it?',
    },
    has.preferences.targetRoles.length === 0 && {
      id: 'roles',
      field: 'preferences.targetRoles',
      issue: 'No target roles yet.',
      suggestion: 'Name the jobs you want: searches start from them.',
    },
  ].filter((gap) => gap !== false)

export const profileMethods = {
  GetState: () => state,
  SaveProfile: (next: Profile) => {
    next.experience.forEach((entry, i) => (entry.id ||= `exp-new-${Date.now()}-${i}`))
    state.profile = next
    emit('jobs:changed') // they are judged anew
    return state
  },
  PrefillExclusions: () => {
    const { preferences, experience } = state.profile
    if (preferences.excludedCompanies.length === 0) {
      preferences.excludedCompanies = experience.filter((entry) => entry.current).map((entry) => entry.company)
    }
    return state
  },
  SetStep: (step: typeof state.step) => void (state.step = step),
  SkipSource: (source: string) => {
    if (source === 'resume') state.skippedResume = true
    else state.skippedLinkedIn = true
  },
  DismissCatchUp: () => void (state.catchUp = null),
  CompleteOnboarding: () => {
    state.completed = true
    state.step = state.furthestStep = 'done'
  },
  ReopenOnboarding: () => {
    state.completed = false
    state.step = 'linkedin'
  },
  ImportResume: async () => {
    await work(1_200)
    emit('resume:status', 'reading_file')
    await work(900)
    emit('resume:status', 'extracting')
    await work(2_200)
    if (option('resume') === 'same') {
      state.hasResume = true
      return { state, outcome: 'imported', added: {} }
    }
    const imported = resumeProfile()
    state.profile = {
      ...state.profile,
      ...imported,
      preferences: state.profile.preferences,
      automation: state.profile.automation,
    }
    state.hasResume = true
    const added = { roles: 3, highlights: 7, skills: 11, education: 1, links: 2 }
    return { state, outcome: 'imported', added, leftOut: resumeProjects }
  },
  SuggestRoles: () => ['Senior backend engineer', 'Staff engineer', 'Platform engineer', 'Engineering manager'],
  ReviewProfile: async () => {
    await work(2_000)
    return gaps(state.profile)
  },
  DismissGap: (id: string) => void state.dismissedGaps.push(id),
  DefaultAnswers: () => defaultAnswers(state.profile),
}

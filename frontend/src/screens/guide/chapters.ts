import { has } from '../../api/bridge'
import { type ChapterName, chapterNames, guideStore } from '../../stores/guide'
import type { JobTab, ProfileTab, Screen } from '../../stores/router'

/**
 * Where a step takes the user, and which element it points at: the one with that `data-tour`. Its title and text stand
 * in `messages.guide.chapters`, in the same order.
 */
export type Step = {
  target: string
  /** Points at this while the target isn't there. */
  fallback?: string
  /** Something real that the user does here; the target is the button for it. */
  action?: 'search' | 'tailor'
} & ({ screen: Exclude<Screen, 'profile'>; linkedInTab?: string } | { profile: ProfileTab } | { job: JobTab })

interface Chapter {
  /** Without this method of the program there is no such screen, and no chapter about it. */
  needs?: string
  steps: readonly Step[]
}

export const chapters: Record<ChapterName, Chapter> = {
  basics: {
    steps: [
      { screen: 'dashboard', target: 'page-dashboard' },
      { screen: 'dashboard', target: 'find-jobs' },
      { screen: 'dashboard', target: 'dashboard-tiles' },
      { screen: 'dashboard', target: 'navigation' },
    ],
  },
  search: {
    steps: [
      { screen: 'settings', target: 'search-sources' },
      { screen: 'settings', target: 'search-profile' },
      { screen: 'settings', target: 'search-limits' },
      { screen: 'dashboard', target: 'find-jobs', action: 'search' },
    ],
  },
  manual: {
    steps: [
      { screen: 'jobs', target: 'page-jobs' },
      { screen: 'jobs', target: 'add-job' },
      { screen: 'jobs', target: 'page-jobs' },
    ],
  },
  matches: {
    steps: [
      { screen: 'jobs', target: 'job-filters' },
      { job: 'overview', target: 'job-panel' },
      { job: 'overview', target: 'job-content' },
    ],
  },
  cv: {
    steps: [
      { job: 'overview', target: 'job-panel' },
      { job: 'overview', target: 'tailor-cv', action: 'tailor' },
      { job: 'resume', target: 'job-content' },
      { job: 'letter', target: 'job-tabs' },
    ],
  },
  apply: {
    steps: [
      { screen: 'queue', target: 'page-queue' },
      { screen: 'queue', target: 'queue-dry-run', fallback: 'page-queue' },
      { profile: 'automation', target: 'profile-content' },
      { screen: 'jobs', target: 'page-jobs' },
    ],
  },
  track: {
    steps: [
      { screen: 'applications', target: 'page-applications' },
      { screen: 'applications', target: 'application-update', fallback: 'page-applications' },
      { screen: 'dashboard', target: 'page-dashboard' },
    ],
  },
  improve: {
    steps: [
      { profile: 'about', target: 'profile-content' },
      { profile: 'answers', target: 'profile-content' },
      { screen: 'bank', target: 'bank-interview' },
    ],
  },
  // The tabs of this screen carry `data-tour-linkedin-tab`.
  linkedin: {
    needs: 'GetLinkedInAssist',
    steps: [
      { screen: 'linkedin', linkedInTab: 'profile', target: 'linkedin-content' },
      { screen: 'linkedin', linkedInTab: 'outreach', target: 'linkedin-content' },
      { screen: 'linkedin', target: 'linkedin-window' },
    ],
  },
}

/** The chapters that this program has something to show for. */
export const offeredChapters = (): ChapterName[] =>
  chapterNames.filter((name) => !chapters[name].needs || has(chapters[name].needs))

/** Where the user goes on: where he left, at the first chapter that he hasn't seen, or at the beginning. */
export function nextChapter(): ChapterName {
  const { resume, completed } = guideStore.progress
  const offered = offeredChapters()
  if (resume && offered.includes(resume.chapter)) return resume.chapter
  return offered.find((name) => !completed.includes(name)) ?? 'basics'
}

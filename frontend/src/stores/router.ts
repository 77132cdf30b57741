import { reactive, shallowReactive, watch } from 'vue'
import { usageEvents } from '../api/usage'

export type Screen = 'dashboard' | 'jobs' | 'queue' | 'applications' | 'linkedin' | 'bank' | 'profile' | 'settings'
export type JobTab = 'overview' | 'resume' | 'letter' | 'apply' | 'runs'
export type ProfileTab = 'about' | 'experience' | 'answers' | 'automation' | 'sources'
/** The questions that forms left open, or the jobs that automatic mode leaves to the user. */
export type QueueFocus = 'questions' | 'yourself'
export type SettingsTab = 'search' | 'account' | 'app' | 'feedback'

/** Which screen shows, and what of it. The page has no addresses. */
export const routerStore = reactive({
  screen: 'dashboard' as Screen,
  /** The job open in the drawer. */
  jobId: null as string | null,
  jobTab: 'overview' as JobTab,
  /** Raised when lists may have changed: screens load theirs again. */
  version: 0,
  profileTab: 'about' as ProfileTab,
  /** The path of a field of the profile to lead to. */
  profileFocus: '',
  settingsTab: 'search' as SettingsTab,
  settingsFocus: '',
  /** What of the review queue to bring into view. */
  queueFocus: '' as QueueFocus | '',
})

const tabs = shallowReactive(new Map<Screen, () => string>())

/** Lets a screen with tabs tell which one it shows. */
export function registerTab(screen: Screen, current: () => string): void {
  tabs.set(screen, current)
}
registerTab('profile', () => routerStore.profileTab)
registerTab('settings', () => routerStore.settingsTab)

watch(
  () => [routerStore.screen, tabs.get(routerStore.screen)?.() ?? ''] as const,
  ([screen, tab], [lastScreen, lastTab]) => {
    if (screen !== lastScreen || tab !== lastTab)
      usageEvents.record('screen_viewed', tab ? { screen, tab } : { screen })
  },
  { flush: 'sync' },
)

export function goTo(screen: Screen): void {
  routerStore.screen = screen
}

export function openSettings(tab: SettingsTab, focus = ''): void {
  usageEvents.record('settings_opened', { tab, from: focus || routerStore.screen })
  routerStore.settingsTab = tab
  routerStore.settingsFocus = focus
  goTo('settings')
}

export function openProfile(tab: ProfileTab = routerStore.profileTab, focus = ''): void {
  routerStore.profileTab = tab
  routerStore.profileFocus = focus
  goTo('profile')
}

export function openQueue(focus: QueueFocus): void {
  routerStore.queueFocus = focus
  goTo('queue')
}

export function openJob(id: string, tab: JobTab = 'overview'): void {
  usageEvents.record('job_opened', { tab, from: routerStore.screen })
  routerStore.jobId = id
  routerStore.jobTab = tab
}

export function closeJob(): void {
  routerStore.jobId = null
}

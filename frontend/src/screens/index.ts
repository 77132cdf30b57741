import type { Component } from 'vue'
import type { Screen } from '../stores/router'
import type { IconName } from '../ui/icons'
import ApplicationsScreen from './applications/ApplicationsScreen.vue'
import BankScreen from './bank/BankScreen.vue'
import DashboardScreen from './dashboard/DashboardScreen.vue'
import JobsScreen from './jobs/JobsScreen.vue'
import LinkedInScreen from './linkedin/LinkedInScreen.vue'
import ProfileScreen from './profile/ProfileScreen.vue'
import QueueScreen from './queue/QueueScreen.vue'
import SettingsScreen from './settings/SettingsScreen.vue'

/** The app's screens, in the order of the navigation. Their names are `messages.nav.items`. */
export const screens: { id: Screen; icon: IconName; component: Component }[] = [
  { id: 'dashboard', icon: 'dashboard', component: DashboardScreen },
  { id: 'jobs', icon: 'jobs', component: JobsScreen },
  { id: 'queue', icon: 'queue', component: QueueScreen },
  { id: 'applications', icon: 'applications', component: ApplicationsScreen },
  { id: 'linkedin', icon: 'network', component: LinkedInScreen },
  { id: 'bank', icon: 'bank', component: BankScreen },
  { id: 'profile', icon: 'profile', component: ProfileScreen },
  { id: 'settings', icon: 'settings', component: SettingsScreen },
]

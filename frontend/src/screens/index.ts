import type { Component } from 'vue'
import type { Screen } from '../stores/router'
import type { IconName } from '../ui/icons'
import DashboardScreen from './dashboard/DashboardScreen.vue'
import { later } from './later'

/** The app's screens, in the order of the navigation. Their names are `messages.nav.items`. */
export const screens: { id: Screen; icon: IconName; component: Component }[] = [
  { id: 'dashboard', icon: 'dashboard', component: DashboardScreen },
  { id: 'jobs', icon: 'jobs', component: later('JobsScreen') },
  { id: 'queue', icon: 'queue', component: later('QueueScreen') },
  { id: 'applications', icon: 'applications', component: later('ApplicationsScreen') },
  { id: 'linkedin', icon: 'network', component: later('LinkedInScreen') },
  { id: 'bank', icon: 'bank', component: later('BankScreen') },
  { id: 'profile', icon: 'profile', component: later('ProfileScreen') },
  { id: 'settings', icon: 'settings', component: later('SettingsScreen') },
]

import { createApp } from 'vue'
import { reportFrontendErrors } from './api/errorReports'
import { startUsageEvents, usageEvents } from './api/usage'
import { chooseInitialLanguage, loadSavedLanguage } from './stores/language'
import AppRoot from './shell/AppRoot.vue'
import { openApp } from './shell/openings'
import { applyTheme } from './stores/theme'
import { loadUpdateState } from './stores/updates'
import './styles/tokens.css'
import './styles/base.css'

startUsageEvents()
chooseInitialLanguage()
reportFrontendErrors()

// Events carry the language and the version, so they wait for both. The page waits for its language only.
const language = loadSavedLanguage()
void Promise.allSettled([language, loadUpdateState()]).then(() => usageEvents.start())

// What the first screen needs is asked for along with the language. When it comes at once, as it does, nothing else is
// drawn before that screen.
const opened = openApp()
const patience = new Promise((resolve) => setTimeout(resolve, 150))
void Promise.allSettled([language, Promise.race([opened, patience])]).then(() => {
  applyTheme()
  createApp(AppRoot).mount('#app')
})

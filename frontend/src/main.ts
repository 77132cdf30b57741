import { createApp } from 'vue'
import { reportFrontendErrors } from './api/errorReports'
import { startUsageEvents, usageEvents } from './api/usage'
import { chooseInitialLanguage, loadSavedLanguage } from './stores/language'
import AppRoot from './shell/AppRoot.vue'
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

void language.finally(() => {
  applyTheme()
  createApp(AppRoot).mount('#app')
})

import { debounce } from '../lib/debounce'
import { autoStore, loadAutoStatus } from './auto'
import { reloadDashboard } from './dashboard'
import { routerStore } from './router'

/**
 * Makes the screens read their lists again, a quarter of a second after the last change of a burst but
 * every two seconds while one lasts.
 */
export const scheduleRefresh = debounce(
  () => {
    routerStore.version++
    void reloadDashboard()
    if (autoStore.status?.on) void loadAutoStatus() // how many jobs it leaves to the user
  },
  250,
  2_000,
)

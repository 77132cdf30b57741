import { onAppEvent } from '../api/events'
import { usageEvents } from '../api/usage'
import { localDay } from '../lib/day'
import { refreshAccountCheck, reloadAccountAndCheck } from './account'
import { onApplyProgress } from './applyBatch'
import { reloadDashboard } from './dashboard'
import { onAnswersChanged } from './formAnswers'
import { onPipelineProgress } from './runControl'
import { scheduleRefresh } from './refresh'
import { loadUpdateState } from './updates'

/** Keeps the stores current while the app's screens show; answers the function that ends it. */
export function startShellWiring(): () => void {
  const stops = [
    onAppEvent('pipeline:progress', onPipelineProgress),
    onAppEvent('apply:progress', onApplyProgress),
    onAppEvent('jobs:changed', () => scheduleRefresh()),
    onAppEvent('answers:changed', onAnswersChanged),
    onAppEvent('apply:breakage', (breakage) => usageEvents.record('form_breakage', breakage)),
    onAppEvent('apply:adapter-update', ({ adapter, outcome }) => {
      if (adapter && outcome) usageEvents.record('adapter_update_retry', { adapter, outcome })
    }),
  ]

  void loadUpdateState()
  void reloadDashboard()
  void reloadAccountAndCheck()

  const look = () => {
    if (document.visibilityState === 'visible') void refreshAccountCheck(60_000)
  }
  // Yesterday's applications no longer count against the day's limit, also in a window that stays open overnight.
  let today = localDay()
  const calendar = setInterval(() => {
    if (today === localDay()) return
    today = localDay()
    scheduleRefresh()
  }, 30_000)
  window.addEventListener('focus', look)
  document.addEventListener('visibilitychange', look)

  return () => {
    clearInterval(calendar)
    window.removeEventListener('focus', look)
    document.removeEventListener('visibilitychange', look)
    for (const stop of stops) stop()
    scheduleRefresh.cancel()
  }
}

import { onAppEvent } from '../api/bridge'
import { usageEvents } from '../api/usage'
import { fields, oneOf, text } from '../records/readers'
import { refreshAccountCheck, reloadAccountAndCheck } from './account'
import { onApplyProgress } from './applyBatch'
import { reloadDashboard } from './dashboard'
import { onPipelineProgress } from './pipelineRun'
import { scheduleRefresh } from './refresh'
import { loadUpdateState } from './updates'

const updateOutcomes = [
  'updated_and_filled',
  'updated_still_failing',
  'no_update',
  'needs_approval',
  'skipped_side_effects',
  'error',
] as const

/** Keeps the stores current while the app's screens show; answers the function that ends it. */
export function startShellWiring(): () => void {
  const stops = [
    onAppEvent('pipeline:progress', onPipelineProgress),
    onAppEvent('apply:progress', onApplyProgress),
    onAppEvent('jobs:changed', () => scheduleRefresh()),
    onAppEvent('apply:breakage', (payload) => {
      const from = fields(payload)
      usageEvents.record(
        'form_breakage',
        Object.fromEntries(['ats', 'adapter', 'step', 'what', 'fallback'].map((key) => [key, text(from[key])])),
      )
    }),
    onAppEvent('apply:adapter-update', (payload) => {
      const { adapter, outcome } = fields(payload)
      const known = oneOf(outcome, updateOutcomes, null)
      if (typeof adapter === 'string' && known) usageEvents.record('adapter_update_retry', { adapter, outcome: known })
    }),
  ]

  void loadUpdateState()
  void reloadDashboard()
  void reloadAccountAndCheck()

  const look = () => {
    if (document.visibilityState === 'visible') void refreshAccountCheck(60_000)
  }
  window.addEventListener('focus', look)
  document.addEventListener('visibilitychange', look)

  return () => {
    window.removeEventListener('focus', look)
    document.removeEventListener('visibilitychange', look)
    for (const stop of stops) stop()
    scheduleRefresh.cancel()
  }
}

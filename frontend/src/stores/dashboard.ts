import { appApi } from '../api/app'
import { loadable } from '../lib/loadable'
import { adoptRunState } from './pipelineRun'

/** The figures of the home screen; other screens read its counts too. */
export const dashboardLoader = loadable(appApi.getDashboard, (dashboard) => adoptRunState(dashboard))

export const reloadDashboard = (): Promise<boolean> => dashboardLoader.load()

/** Applications that may still be sent today; null until the figures are known. */
export const leftToday = (): number | null =>
  dashboardLoader.data && Math.max(0, dashboardLoader.data.dailyCap - dashboardLoader.data.appliedToday)

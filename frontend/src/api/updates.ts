import { type CrashUpload, readCrashState, readUpdateState } from '../records'
import { call } from './bridge'

/** A script error of the page, as the program's crash reports keep it. */
export interface FrontendError {
  message: string
  stack: string
  source: string
  kind: 'error' | 'unhandledrejection'
}

const nothing = () => undefined

/** The program's own health: updates and crash reports. */
export const updatesApi = {
  getUpdateState: () => call('GetUpdateState', readUpdateState),
  checkForUpdates: () => call('CheckForUpdates', readUpdateState),
  setAutoUpdateCheck: (on: boolean) => call('SetAutoUpdateCheck', readUpdateState, on),
  restartToUpdate: () => call('RestartToUpdate', nothing),
  openReleasePage: () => call('OpenReleasePage', nothing),
  getCrashState: () => call('GetCrashState', readCrashState),
  setCrashUpload: (upload: CrashUpload) => call('SetCrashUpload', readCrashState, upload),
  deleteCrashReports: () => call('DeleteCrashReports', readCrashState),
  reportFrontendError: (error: FrontendError) => call('ReportFrontendError', nothing, error),
}

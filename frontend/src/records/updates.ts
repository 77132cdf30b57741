import { fields, flag, flagUnlessOff, num, oneOf, text } from './readers'

const updateStatuses = [
  'disabled',
  'checking',
  'up_to_date',
  'available',
  'downloading',
  'waiting',
  'ready',
  'error',
] as const

export const readUpdateState = (value: unknown) => {
  const from = fields(value)
  return {
    currentVersion: text(from.currentVersion),
    enabled: flag(from.enabled),
    disabledReason: text(from.disabledReason),
    autoCheck: flagUnlessOff(from.autoCheck),
    status: oneOf(from.status, updateStatuses, 'idle' as const),
    latestVersion: text(from.latestVersion),
    notes: text(from.notes),
    releaseUrl: text(from.releaseUrl),
    install: text(from.install),
    selfUpdate: flag(from.selfUpdate),
    action: text(from.action),
    /** 0 to 1. */
    progress: Math.min(1, Math.max(0, num(from.progress))),
    error: text(from.error),
    note: text(from.note),
    lastChecked: text(from.lastChecked),
  }
}
export type UpdateState = ReturnType<typeof readUpdateState>

export type CrashUpload = 'ask' | 'always' | 'never'

export const readCrashState = (value: unknown) => {
  const from = fields(value)
  return {
    upload: oneOf(from.upload, ['always', 'never'] as const, 'ask' as const) as CrashUpload,
    count: num(from.count),
    pending: num(from.pending),
    askNow: flag(from.askNow),
    lastCrashAt: text(from.lastCrashAt),
    folder: text(from.folder),
    lastError: text(from.lastError),
  }
}
export type CrashState = ReturnType<typeof readCrashState>

import { fields, flag, flagUnlessOff, list, maybe, maybeText, num, text } from './readers'

const readDifference = (value: unknown) => {
  const from = fields(value)
  return { of: text(from.of), field: text(from.field), here: text(from.here), account: text(from.account) }
}
export type SyncDifference = ReturnType<typeof readDifference>

/** Two computers changed the same thing. */
const readSyncConflict = (value: unknown) => {
  const from = fields(value)
  return {
    localUpdatedAt: maybeText(from.localUpdatedAt),
    serverUpdatedAt: text(from.serverUpdatedAt),
    serverDevice: text(from.serverDevice),
    serverVersion: num(from.serverVersion),
    differences: list(from.differences, readDifference),
    /** One profile stays as a whole; otherwise only what differs is replaced. */
    whole: flag(from.whole),
  }
}
export type SyncConflict = ReturnType<typeof readSyncConflict>

export const readSyncStatus = (value: unknown) => {
  const from = fields(value)
  return {
    enabled: flagUnlessOff(from.enabled),
    available: flag(from.available),
    lastSyncedAt: maybeText(from.lastSyncedAt),
    conflict: maybe(from.conflict, readSyncConflict),
    /** Somebody else's profile was found on this computer. */
    other: maybe(from.other, (other) => ({ name: text(fields(other).name) })),
    deletedElsewhere: flag(from.deletedElsewhere),
    error: text(from.error),
  }
}
export type SyncStatus = ReturnType<typeof readSyncStatus>

export const readSyncResult = (value: unknown) => {
  const from = fields(value)
  return { outcome: text(from.outcome), name: text(from.name), status: readSyncStatus(from.status) }
}
export type SyncResult = ReturnType<typeof readSyncResult>

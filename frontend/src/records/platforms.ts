import { fields, filled, flag, list, oneOf, stamp, text, texts } from './readers'

const statuses = [
  'bundled',
  'current',
  'available',
  'waiting',
  'downloading',
  'app_update_required',
  'revoked',
  'not_downloaded',
] as const
const errorCodes = ['expired', 'beta_blocked', 'policy_changed', 'update_failed', 'not_downloaded', 'sign_in'] as const

/** What fills in applications on one job site. */
export const readIntegration = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    name: filled(from.name, text(from.id)),
    installedVersion: text(from.installedVersion),
    availableVersion: text(from.availableVersion),
    /** Exactly what the user is shown, and approves. */
    availableDigest: text(from.availableDigest),
    availablePolicy: text(from.availablePolicy),
    channel: text(from.channel),
    status: oneOf(from.status, statuses, 'error' as const),
    errorCode: oneOf(from.errorCode, errorCodes, '' as const),
    beta: flag(from.beta),
    notes: text(from.notes),
    requiresApproval: flag(from.requiresApproval),
    /** What the available version asks for. */
    hosts: texts(from.hosts),
    /** What the installed one has; empty when nobody knows. */
    installedHosts: texts(from.installedHosts),
    automaticSubmission: flag(from.automaticSubmission),
  }
}
export type Integration = ReturnType<typeof readIntegration>

const orOther = <V extends string>(value: unknown, values: readonly V[]): V | 'other' | '' =>
  text(value) && oneOf(value, values, 'other' as const)

export const readPlatformIntegrations = (value: unknown) => {
  const from = fields(value)
  const recipes = text(from.recipes)
  return {
    /** This build takes updates. */
    enabled: flag(from.enabled),
    autoUpdate: flag(from.autoUpdate),
    betaEnabled: flag(from.betaEnabled),
    checking: flag(from.checking),
    canReset: flag(from.canReset),
    lastChecked: stamp(from.lastChecked),
    /** Why updates pause. */
    notice: oneOf(from.notice, ['reset_needed', 'trust', 'clock', 'offline', 'check_failed'] as const, '' as const),
    /** Why nobody confirms the latest list just now. */
    freshness: orOther(from.freshness, ['pending', 'unreachable', 'stale', 'clock', 'rejected'] as const),
    /** What becomes of the ones that are still missing. */
    recipes: recipes && oneOf(recipes, ['downloading', 'sign_in'] as const, 'unavailable' as const),
    integrations: list(from.integrations, readIntegration),
  }
}
export type PlatformIntegrations = ReturnType<typeof readPlatformIntegrations>

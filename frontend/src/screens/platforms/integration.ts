import { messages } from '../../messages'
import type { Integration, PlatformIntegrations } from '../../records'

const isUpdatable = ({ status, errorCode, availableVersion, installedVersion }: Integration) =>
  (status === 'available' || (status === 'error' && errorCode === 'beta_blocked')) &&
  !!availableVersion &&
  availableVersion !== installedVersion

/** Updates that need no decision. */
export const quickUpdates = ({ integrations }: PlatformIntegrations): Integration[] =>
  integrations.filter((integration) => isUpdatable(integration) && !integration.requiresApproval)

/** What the user can do about an integration. */
export function actionFor(integration: Integration, enabled: boolean): 'update' | 'review' | 'retry' | null {
  if (!enabled) return null
  if (isUpdatable(integration)) return integration.requiresApproval ? 'review' : 'update'
  if (integration.status !== 'error' || integration.errorCode !== 'update_failed') return null
  return integration.requiresApproval && integration.availableVersion ? 'review' : 'retry'
}

export function integrationStatus({ status, errorCode, requiresApproval }: Integration): string {
  const texts = messages.platform.status
  switch (status) {
    case 'available':
      return requiresApproval ? texts.needsApproval : texts.available
    case 'error':
      return texts.error[errorCode]
    case 'app_update_required':
      return texts.appUpdateRequired
    case 'not_downloaded':
      return errorCode === 'sign_in' ? texts.signInToDownload : texts.notDownloaded
    default:
      return texts[status]
  }
}

/** What the available version would touch that the installed one doesn't, in sentences. */
export function accessChanges({ hosts, installedHosts }: Integration): string[] {
  const texts = messages.platform.approval
  const list = (sites: string[]) => sites.join(', ')
  const said = [texts.sites(list(hosts))]
  if (!installedHosts.length) return said
  const added = hosts.filter((host) => !installedHosts.includes(host))
  const removed = installedHosts.filter((host) => !hosts.includes(host))
  if (added.length) said.push(texts.added(list(added)))
  if (removed.length) said.push(texts.removed(list(removed)))
  return added.length || removed.length ? said : [...said, texts.sameSites]
}

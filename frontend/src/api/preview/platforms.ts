import { type Integration, readPlatformIntegrations } from '../../records'
import { option } from './options'
import { hoursAgo, now, say, work } from './world'

const integration = (id: string, name: string, hosts: string[], more: object = {}) => ({
  id: `firstparty.${id}`,
  name,
  installedVersion: '1.4.0',
  channel: 'stable',
  status: 'current',
  hosts,
  installedHosts: hosts,
  automaticSubmission: true,
  ...more,
})

const newer = { status: 'available', availableVersion: '1.5.0', availableDigest: 'f00d', availablePolicy: '1:cafe' }
const notes = say('Fills in the new question about notice periods.', 'Preenche a nova pergunta sobre aviso prévio.')

const sites = () => [
  integration('ashby', 'Ashby', ['ashbyhq.com']),
  integration('greenhouse', 'Greenhouse', ['greenhouse.io']),
  integration('gupy', 'Gupy', ['gupy.io']),
  integration('lever', 'Lever', ['lever.co']),
  integration('smartrecruiters', 'SmartRecruiters', ['smartrecruiters.com']),
  integration('solides', 'Sólides', ['solides.com.br']),
  integration('workday', 'Workday', ['myworkdayjobs.com', 'myworkdaysite.com'], { status: 'bundled' }),
]

/** Changes a named site of the list. */
const withSites = (changes: Record<string, object>) =>
  sites().map((site) => ({ ...site, ...changes[site.id.replace('firstparty.', '')] }))

const starts: Record<string, () => object> = {
  updates: () => ({
    integrations: withSites({
      ashby: { ...newer, notes },
      gupy: { ...newer, notes },
      lever: { ...newer, notes, requiresApproval: true, hosts: ['lever.co', 'lever-forms.example'] },
      smartrecruiters: { status: 'error', errorCode: 'update_failed', availableVersion: '1.5.0' },
    }),
  }),
  beta: () => ({ integrations: withSites({ gupy: { beta: true, status: 'error', errorCode: 'beta_blocked' } }) }),
  signin: () => ({ recipes: 'sign_in', integrations: withMissing('sign_in') }),
  downloading: () => ({ recipes: 'downloading', integrations: withMissing('not_downloaded') }),
  unavailable: () => ({ recipes: 'unavailable', integrations: withMissing('not_downloaded') }),
  disabled: () => ({ enabled: false }),
  reset: () => ({ notice: 'reset_needed', canReset: true, integrations: sites().slice(6) }),
  trust: () => ({ notice: 'trust' }),
  clock: () => ({ notice: 'clock' }),
  offline: () => ({ notice: 'offline' }),
  failed: () => ({ notice: 'check_failed' }),
  unconfirmed: () => ({ freshness: 'unreachable' }),
}
const withMissing = (errorCode: string) =>
  sites().map((site) => ({ ...site, installedVersion: '', status: 'not_downloaded', errorCode }))

let state = readPlatformIntegrations({
  enabled: true,
  autoUpdate: true,
  lastChecked: hoursAgo(3),
  integrations: sites(),
  ...starts[option('integrations')]?.(),
})

const change = (changes: Partial<typeof state>) => (state = { ...state, ...changes })

async function install(chosen: (integration: Integration) => boolean) {
  const each = (status: Integration['status']) =>
    change({
      integrations: state.integrations.map((site) =>
        chosen(site)
          ? {
              ...site,
              status,
              ...(status === 'current' && {
                installedVersion: site.availableVersion || site.installedVersion,
                installedHosts: site.hosts,
                errorCode: '' as const,
                requiresApproval: false,
              }),
            }
          : site,
      ),
    })
  each('downloading')
  await work(1_800)
  return each('current')
}

export const platformMethods = {
  GetPlatformIntegrations: () => state,
  CheckPlatformIntegrationUpdates: async () => {
    await work(1_200)
    return change({ notice: '', freshness: '', lastChecked: now() })
  },
  UpdatePlatformIntegration: (id: string) => install((site) => site.id === id),
  RetryPlatformIntegration: (id: string) => install((site) => site.id === id),
  UpdateAllPlatformIntegrations: () => install((site) => site.status === 'available' && !site.requiresApproval),
  ResetPlatformIntegrationCache: () =>
    change({
      notice: '',
      canReset: false,
      integrations: readPlatformIntegrations({ integrations: sites() }).integrations,
    }),
  SetPlatformIntegrationAutoUpdate: (autoUpdate: boolean) => change({ autoUpdate }),
  SetPlatformIntegrationBeta: (betaEnabled: boolean) => change({ betaEnabled }),
}

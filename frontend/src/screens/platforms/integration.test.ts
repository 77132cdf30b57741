import { beforeEach, expect, it } from 'vitest'
import { later, settle, testProgram } from '../../api/testProgram'
import { readIntegration } from '../../records'
import { checkPlatforms, fillerName, loadPlatforms, platformStore, updatePlatform } from '../../stores/platforms'
import { accessChanges, actionFor, integrationStatus } from './integration'

const newer = { installedVersion: '1', availableVersion: '2' }

beforeEach(() => Object.assign(platformStore, { state: null, busy: '', actionError: '', loadError: '' }))

it.each([
  ['up to date', { status: 'current' }, null, 'Up to date'],
  ['the installed version again', { status: 'available', installedVersion: '2', availableVersion: '2' }, null, ''],
  ['a newer version', { status: 'available', ...newer }, 'update', 'Update available'],
  ['one that wants more', { status: 'available', requiresApproval: true, ...newer }, 'review', 'Asks for site access'],
  ['a failed update', { status: 'error', errorCode: 'update_failed' }, 'retry', "Couldn't update"],
  [
    'a failed update that wants more',
    { status: 'error', errorCode: 'update_failed', requiresApproval: true, ...newer },
    'review',
    '',
  ],
  ['a paused beta', { status: 'error', errorCode: 'beta_blocked', ...newer }, 'update', 'Beta paused'],
  ['something new', { status: 'resting' }, null, 'Not working right now'],
])('%s', (_, sent, action, status) => {
  const integration = readIntegration(sent)
  expect(actionFor(integration, true)).toBe(action)
  expect(actionFor(integration, false)).toBeNull()
  if (status) expect(integrationStatus(integration)).toBe(status)
})

it('says in plain words what an update would touch', () => {
  const say = (hosts: string[], installedHosts: string[]) => accessChanges(readIntegration({ hosts, installedHosts }))
  const asks = (sites: string) => `This version asks to fill applications on ${sites} (and their subdomains).`
  expect(say(['a.com', 'b.com'], ['a.com', 'c.com'])).toEqual([
    asks('a.com, b.com'),
    'New: access to b.com.',
    'It no longer needs c.com.',
  ])
  expect(say(['a.com'], [])).toEqual([asks('a.com')])
  expect(say(['a.com'], ['a.com'])[1]).toContain('what it does there has changed')
})

it('installs exactly what was shown, and shows how it is after a failure', async () => {
  const state = { enabled: true, integrations: [{ id: 'firstparty.lever', name: 'Lever' }] }
  const program = testProgram({
    GetPlatformIntegrations: state,
    UpdatePlatformIntegration: () => Promise.reject('this update changed since it was shown: review it again'),
  })
  await updatePlatform(readIntegration({ id: 'firstparty.lever', availableDigest: 'd', availablePolicy: 'p' }))
  expect(program.last('UpdatePlatformIntegration')).toEqual(['firstparty.lever', 'd', 'p'])
  expect(platformStore.actionError).toContain('review it again')
  expect(program.count('GetPlatformIntegrations')).toBe(1)
  expect([fillerName('firstparty.lever'), fillerName('firstparty.gupy')]).toEqual(['Lever', 'Gupy'])
})

it('lets an action stand against a look that began before it', async () => {
  const early = later<object>()
  testProgram({ GetPlatformIntegrations: () => early.promise, CheckPlatformIntegrationUpdates: { enabled: true } })
  const look = loadPlatforms()
  await checkPlatforms()
  early.give({ enabled: false })
  await look
  await settle()
  expect(platformStore.state?.enabled).toBe(true)
})

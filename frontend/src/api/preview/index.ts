import { guideKey, writeStored } from '../../lib/storage'
import { accountMethods } from './account'
import { answerMethods } from './answers'
import { applyingMethods } from './applying'
import { bankMethods } from './bank'
import { jobMethods } from './jobs'
import { linkedInMethods } from './linkedin'
import { isOnboarded, isSet, names, sample } from './options'
import { platformMethods } from './platforms'
import { profileMethods } from './profile'
import { questionMethods } from './questions'
import { searchMethods } from './search'
import { syncMethods } from './sync'
import { updateMethods } from './updates'
import { failed, listen, pause } from './world'

export interface Preview {
  methods: Record<string, (...args: unknown[]) => Promise<unknown>>
  on(event: string, handler: (payload: unknown) => void): () => void
}

/**
 * A program made of sample data, for the page in an ordinary browser. It changes its data as the real one
 * would and sends the same events; it is never loaded in the program's own window.
 */
const methods: Record<string, (...args: never[]) => unknown> = {
  ...profileMethods,
  ...accountMethods,
  ...searchMethods,
  ...jobMethods,
  ...applyingMethods,
  ...answerMethods,
  ...questionMethods,
  ...bankMethods,
  ...linkedInMethods,
  ...platformMethods,
  ...syncMethods,
  ...updateMethods,
  OpenPath: () => pause(300),
  SendFeedback: async () => {
    await pause(900)
    return { identifier: 'QLN-2048' }
  },
}

/** With `sample=failing` these still work, so that the screens can be reached. */
const steady = new Set(['GetState', 'SetStep', 'GetAccount', 'TestAccount', 'GetSignInOptions', 'ReportFrontendError'])
/** These fail on the way to the service, the others on this computer. */
const remote =
  /^(Run|Score|Tailor|Prepare|Write|Draft|Review|Search|Send|CheckFor|Import|SignIn|GetAccountDetails|InterviewStep|Optimize)/

const failOnce = names('fail')
const broken = names('broken')
const slow = names('slow')
const without = names('without')
let released: (() => void)[] = []

declare global {
  var mockCallsInFlight: number
  var releaseSlowCalls: (() => void) | undefined
  var repairCalls: () => void
}
globalThis.mockCallsInFlight = 0
globalThis.repairCalls = () => broken.clear()
if (isSet('hold')) {
  globalThis.releaseSlowCalls = () => {
    for (const release of released) release()
    released = []
  }
}

const plain = (value: unknown): unknown => (value === undefined ? null : JSON.parse(JSON.stringify(value)))

async function answer(name: string, args: unknown[]): Promise<unknown> {
  globalThis.mockCallsInFlight++
  try {
    const sent = plain(args) as never[]
    // Held from the start: whoever sees that a call runs can let it go.
    const held = slow.has(name) && isSet('hold') && new Promise<void>((release) => released.push(release))
    await pause(slow.has(name) && !held ? 3_060 : 60)
    await held
    if (failOnce.delete(name) || broken.has(name)) throw `${name} failed (simulated by ?fail=${name})`
    if (sample === 'failing' && !steady.has(name)) {
      throw remote.test(name)
        ? failed('unreachable', 'backend unreachable: the connection timed out')
        : 'the database could not be read: disk I/O error'
    }
    return plain(await methods[name]!(...sent))
  } finally {
    globalThis.mockCallsInFlight--
  }
}

// Who has used the app for a while was shown around already.
if (isOnboarded && !isSet('guide')) {
  const { apiUrl, email } = accountMethods.GetAccount()
  writeStored(guideKey(apiUrl, email), '{"welcomed":true}')
}

export const previewBackend: Preview = {
  methods: Object.fromEntries(
    Object.keys(methods)
      .filter((name) => !without.has(name))
      .map((name) => [name, (...args: unknown[]) => answer(name, args)]),
  ),
  on: listen,
}

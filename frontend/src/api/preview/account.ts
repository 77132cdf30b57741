import { type Account, readAccount } from '../../records'
import { option } from './options'
import { failed, hoursAgo, hoursAhead, pause } from './world'

const person = { id: 'user-1', email: 'ana.ribeiro@example.com', name: 'Ana Ribeiro' }
const isDev = option('dev') === '1'

const signedIn = (): Account =>
  readAccount({
    apiUrl: 'https://api.quillon.example',
    signedIn: true,
    source: 'session',
    email: person.email,
    name: person.name,
    deviceName: 'ana-laptop',
    storage: 'keychain',
    devBuild: isDev,
  })
const signedOut = (): Account => readAccount({ apiUrl: account.apiUrl, devBuild: isDev })

let account = signedIn()
if (['signedout', 'none', 'fresh'].includes(option('account'))) account = signedOut()

let hasPassword = option('password') !== 'none'
let pending: { email: string; startedAt: number } | null = null
let waitingInBrowser: (() => void) | null = null
let sessions = [
  { id: 's1', kind: 'app', deviceName: 'ana-laptop', createdAt: hoursAgo(900), lastUsedAt: hoursAgo(0), current: true },
  {
    id: 's2',
    kind: 'app',
    deviceName: 'ana-desktop',
    createdAt: hoursAgo(2_000),
    lastUsedAt: hoursAgo(30),
    current: false,
  },
  { id: 's3', kind: 'web', deviceName: '', createdAt: hoursAgo(3_000), lastUsedAt: hoursAgo(24 * 40), current: false },
]

const details = () => ({
  user: { ...person, email: account.email, name: account.name, emailVerified: true },
  hasPassword,
  methods: hasPassword ? ['password', 'google'] : ['google'],
  recentSignIn: true,
})

const refused = (said: string) => failed('refused', `backend error (400): ${said}`, said)

function needAccount() {
  if (!account.signedIn) throw failed('signed_out', 'not signed in')
}

export const accountMethods = {
  GetAccount: () => account,
  SaveAccount: ({ apiUrl, apiKey, clearKey }: { apiUrl: string; apiKey: string; clearKey: boolean }) => {
    account = { ...account, apiUrl }
    if (apiKey) account = { ...account, signedIn: true, source: 'dev_key', keyPrefix: apiKey.slice(0, 12) }
    if (clearKey) account = { ...signedIn(), apiUrl }
    return account
  },
  GetSignInOptions: () => ({
    providers: option('google') === 'off' ? [] : [{ name: 'google', label: 'Google' }],
    email: true,
  }),
  TestAccount: () => {
    needAccount()
    if (option('account') === 'invalid') throw failed('invalid_key', 'backend error (401): invalid key')
    return {
      user: {
        ...person,
        email: account.email,
        name: account.name,
        status: option('account') === 'suspended' ? 'suspended' : 'active',
        createdAt: hoursAgo(5_000),
        emailVerified: true,
        authMethods: ['password'],
      },
    }
  },
  SignIn: async () => {
    const way = option('signin')
    let cancelled = false
    await Promise.race([
      pause(way === 'cancel' ? 600_000 : 2_500),
      new Promise<void>((resolve) => {
        waitingInBrowser = () => {
          cancelled = true
          resolve()
        }
      }),
    ])
    waitingInBrowser = null
    if (cancelled) throw failed('sign_in_stopped', 'sign-in cancelled')
    if (way === 'timeout') throw 'the sign-in in the browser took too long: try again'
    if (way === 'fail') throw refused('sign in again')
    return (account = signedIn())
  },
  CancelSignIn: () => waitingInBrowser?.(),
  SignInWithPassword: (email: string, password: string) => {
    if (password === 'wrong') throw failed('wrong_password', 'backend error (401): wrong email or password')
    return (account = { ...signedIn(), email })
  },
  SignOut: () => (account = signedOut()),
  SignUpWithEmail: (_name: string, email: string) => {
    pending = { email, startedAt: Date.now() }
    return {
      email,
      expiresAt: hoursAhead(1),
      devLink: isDev ? 'https://api.quillon.example/confirm/sample' : '',
      devCode: isDev ? '123456' : '',
    }
  },
  FinishSignUp: (code: string) => {
    if (!pending) throw 'no sign-up is waiting'
    if (code && code !== '123456') throw refused("that code isn't right")
    const byLink = option('signup') === 'link' && Date.now() - pending.startedAt > 5_000
    if (!code && !byLink) return { signedIn: false, account: null }
    account = { ...signedIn(), email: pending.email }
    pending = null
    return { signedIn: true, account }
  },
  CancelSignUp: () => void (pending = null),
  SendPasswordReset: () => (isDev ? 'https://api.quillon.example/reset/sample' : ''),
  GetAccountDetails: () => {
    needAccount()
    return details()
  },
  SetAccountName: (name: string) => {
    account = { ...account, name }
    return details()
  },
  ChangeEmail: (_email: string, password: string) => {
    if (hasPassword && password === 'wrong') throw refused('wrong password')
    return isDev ? 'https://api.quillon.example/email/sample' : ''
  },
  ChangePassword: (current: string, next: string) => {
    if (hasPassword && current === 'wrong') throw refused('wrong password')
    if (next.length < 10) throw refused('the password needs at least 10 characters')
    hasPassword = true
    sessions = sessions.filter((session) => session.current)
  },
  ListAccountSessions: () => sessions,
  RevokeAccountSession: (id: string) => void (sessions = sessions.filter((session) => session.id !== id)),
  RevokeOtherSessions: () => {
    const others = sessions.length - 1
    sessions = sessions.filter((session) => session.current)
    return others
  },
  DeleteAccount: (password: string) => {
    if (hasPassword && password === 'wrong') throw refused('wrong password')
    return (account = signedOut())
  },
}

import { fields, flag, flagUnlessOff, list, maybe, maybeText, oneOf, text, texts } from './readers'

export const readAccount = (value: unknown) => {
  const from = fields(value)
  return {
    apiUrl: text(from.apiUrl),
    urlFromEnv: flag(from.urlFromEnv),
    signedIn: flag(from.signedIn),
    source: oneOf(from.source, ['session', 'dev_key', 'env'] as const, 'none' as const),
    email: text(from.email),
    name: text(from.name),
    deviceName: text(from.deviceName),
    storage: oneOf(from.storage, ['keychain', 'file'] as const, '' as const),
    devBuild: flag(from.devBuild),
    keyPrefix: text(from.keyPrefix),
    signingIn: flag(from.signingIn),
  }
}
export type Account = ReturnType<typeof readAccount>

/** What the service says about the signed-in user. */
export const readAccountCheck = (value: unknown) => {
  const user = fields(fields(value).user)
  return {
    user: {
      id: text(user.id),
      email: text(user.email),
      name: text(user.name),
      status: text(user.status),
      keyPrefix: text(user.keyPrefix),
      createdAt: text(user.createdAt),
      lastSeenAt: maybeText(user.lastSeenAt),
      emailVerified: flag(user.emailVerified),
      authMethods: list(user.authMethods, String),
    },
  }
}
export type AccountCheck = ReturnType<typeof readAccountCheck>

export const readAccountDetails = (value: unknown) => {
  const from = fields(value)
  const user = fields(from.user)
  return {
    user: {
      id: text(user.id),
      email: text(user.email),
      name: text(user.name),
      emailVerified: flag(user.emailVerified),
    },
    hasPassword: flag(from.hasPassword),
    methods: texts(from.methods),
    recentSignIn: flag(from.recentSignIn),
  }
}
export type AccountDetails = ReturnType<typeof readAccountDetails>

export const readAccountSession = (value: unknown) => {
  const from = fields(value)
  return {
    id: text(from.id),
    kind: text(from.kind),
    deviceName: text(from.deviceName),
    createdAt: text(from.createdAt),
    lastUsedAt: text(from.lastUsedAt),
    current: flag(from.current),
  }
}
export type AccountSession = ReturnType<typeof readAccountSession>

export const readSignInOptions = (value: unknown) => {
  const from = fields(value)
  return {
    providers: list(from.providers, (entry) => {
      const has = fields(entry)
      return { name: text(has.name), label: text(has.label) }
    }),
    email: flagUnlessOff(from.email),
  }
}
export type SignInOptions = ReturnType<typeof readSignInOptions>

/** A sign-up that waits for the code or link sent by e-mail; `dev…` are filled by development services only. */
export const readPendingSignUp = (value: unknown) => {
  const from = fields(value)
  return {
    email: text(from.email),
    expiresAt: text(from.expiresAt),
    devLink: text(from.devLink),
    devCode: text(from.devCode),
  }
}
export type PendingSignUp = ReturnType<typeof readPendingSignUp>

export const readSignUpResult = (value: unknown) => {
  const from = fields(value)
  return { signedIn: flag(from.signedIn), account: maybe(from.account, readAccount) }
}

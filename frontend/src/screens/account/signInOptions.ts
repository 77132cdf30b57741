import { type ShallowRef, shallowRef } from 'vue'
import { appApi } from '../../api/app'
import type { SignInOptions } from '../../records'

/** Signing in with Google, once the service has said that it offers it; by e-mail always works. */
export function googleSignIn(): ShallowRef<SignInOptions['providers'][number] | null> {
  const google = shallowRef<SignInOptions['providers'][number] | null>(null)
  appApi.getSignInOptions().then(
    ({ providers }) => {
      google.value = providers.find(({ name }) => name === 'google') ?? null
    },
    () => undefined,
  )
  return google
}

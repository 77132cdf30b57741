import { shallowRef } from 'vue'
import { appApi } from '../../api/app'
import type { SignInOptions } from '../../records'

/** The ways to sign in that the service offers; by e-mail always works when it doesn't answer. */
export function useSignInOptions() {
  const google = shallowRef<SignInOptions['providers'][number] | null>(null)
  const loaded = appApi.getSignInOptions().then(
    ({ providers }) => {
      google.value = providers.find(({ name }) => name === 'google') ?? null
    },
    () => undefined,
  )
  return { google, loaded }
}

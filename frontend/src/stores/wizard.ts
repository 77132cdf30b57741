import { appApi } from '../api/app'
import { usageEvents } from '../api/usage'
import { failureText } from '../lib/failures'
import { messages } from '../messages'
import type { OnboardingStep, WizardPlace } from '../records'
import { autosaveState, flushAutosave, prefillExclusions } from './autosave'
import { onboardingStore as store, stepIndex } from './onboarding'
import { asProfileAction, profileStore } from './profile'

/** Moving between the steps of the first run. */

let retry: (() => Promise<unknown>) | null = null

/** A step change: its failure shows in the footer, and `retryNav` repeats it. */
async function move(task: () => Promise<unknown>, say: (error: string) => string, again: () => Promise<unknown>) {
  if (profileStore.busy) return false
  store.navError = ''
  retry = null
  try {
    await asProfileAction(task)
    return true
  } catch (failure) {
    store.navError = say(failureText(failure))
    retry = again
    return false
  }
}

export const retryNav = async (): Promise<void> => void (await retry?.())

async function saveAll() {
  if (!(await flushAutosave())) throw new Error(autosaveState.error)
}

/** Saves and moves on. Answers whether it moved. */
export async function goToStep(step: WizardPlace): Promise<boolean> {
  const moved = await move(
    async () => {
      await saveAll()
      if (store.step === 'review' && step !== 'review') await prefillExclusions()
    },
    messages.profile.errors.saveChanges,
    () => goToStep(step),
  )
  if (moved) await showStep(step)
  return moved
}

async function showStep(step: WizardPlace) {
  const index = stepIndex(step)
  if (step !== store.step) usageEvents.record('onboarding_step_viewed', { step, index })
  store.step = step
  store.maxIndex = Math.max(store.maxIndex, index)
  await retrySavePlace()
}

/** Remembers the step for the next start. A failure is a warning only. */
export async function retrySavePlace(): Promise<void> {
  const { step } = store
  store.navWarning = ''
  try {
    await appApi.setStep(step)
  } catch (failure) {
    if (store.step === step) store.navWarning = messages.wizard.errors.savePlace(failureText(failure))
  }
}

export async function skipSourceStep(source: 'linkedin' | 'resume', next: OnboardingStep): Promise<boolean> {
  const skipped = await move(
    () => appApi.skipSource(source),
    messages.wizard.errors.saveSkip,
    () => skipSourceStep(source, next),
  )
  if (!skipped) return false
  usageEvents.record('onboarding_source_skipped', { source })
  if (source === 'linkedin') profileStore.skippedLinkedIn = !profileStore.hasLinkedIn
  else profileStore.skippedResume = !profileStore.hasResume
  return goToStep(next)
}

export async function finishOnboarding(): Promise<boolean> {
  const finished = await move(
    async () => {
      await saveAll()
      await prefillExclusions()
      await appApi.completeOnboarding()
    },
    messages.wizard.errors.finish,
    finishOnboarding,
  )
  if (!finished) return false
  usageEvents.record('onboarding_completed', { linkedin: profileStore.hasLinkedIn, resume: profileStore.hasResume })
  store.completed = true
  store.entered = false
  store.step = 'done'
  return true
}

/** Goes on into the app. The program doesn't offer it again. */
export async function dismissCatchUpFlow(): Promise<void> {
  store.catchUpOpen = false
  await appApi.dismissCatchUp().catch(() => undefined)
}

export function enterApp(): void {
  if (store.completed) store.entered = true
}

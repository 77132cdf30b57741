import { expect, it } from 'vitest'
import { goTo, openApp } from './browser'

it('asks before a filler may reach another site, and installs the rest at once', async () => {
  const page = await openApp({ with: 'integrations=updates&pace=0.2' })
  await goTo(page, 'Settings')
  await page.getByRole('tab', { name: 'App' }).click()
  const card = page.getByRole('region', { name: 'Platform integrations' })
  await card.getByRole('button', { name: 'Install 2 updates' }).click()
  await expect.poll(() => card.getByText('Update available').count()).toBe(0)
  await card.getByRole('button', { name: /^Review.*Lever/ }).click()
  await card.getByText('New: access to lever-forms.example.').waitFor()
  await card.getByRole('button', { name: 'Allow and install' }).click()
  await card.getByText('Asks for site access').waitFor({ state: 'detached' })
  await card.getByText('lever.co, lever-forms.example', { exact: true }).waitFor()
})

it('says on every screen why forms can’t be filled in yet', async () => {
  const page = await openApp({ with: 'integrations=signin' })
  await goTo(page, 'Jobs')
  await page.locator('[data-test=recipes-note]').getByRole('button', { name: 'Sign in' }).click()
  await page.getByRole('dialog', { name: 'Sign in to Quillon' }).waitFor()
})

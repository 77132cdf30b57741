import { expect, it } from 'vitest'
import { goTo, openApp } from './browser'

it('turns on automatic mode with the user’s consent only, and stops it with one click', async () => {
  const page = await openApp({ with: 'sample=full' })
  await goTo(page, 'Profile')
  await page.getByRole('tab', { name: 'Automation' }).click()
  const auto = page.getByRole('radio', { name: /^Auto mode/ })
  const consent = page.getByRole('alertdialog')

  await auto.click()
  await consent.getByRole('button', { name: 'Cancel' }).click()
  await expect.poll(() => page.getByRole('radio', { name: /^You do/ }).isChecked()).toBe(true)
  expect(await auto.isChecked()).toBe(false)

  await auto.click()
  const agree = consent.getByRole('button', { name: 'Turn on auto mode' })
  expect(await agree.isDisabled()).toBe(true)
  await page.keyboard.press('Space')
  await agree.click()
  await page.getByText('Send at a match score of').first().waitFor()
  expect(await auto.isChecked()).toBe(true)

  const banner = page.getByRole('region', { name: 'Auto mode' })
  await banner.getByText('sent 2 by itself today').waitFor()
  await banner.getByRole('button', { name: 'Pause' }).click()
  await banner.getByText('Paused').waitFor()
  await banner.getByRole('button', { name: 'Resume' }).click()
  await banner.getByRole('button', { name: /^Answer \d questions?$/ }).click()
  await page.getByText(/^\d new questions/).waitFor()
  await banner.getByRole('button', { name: '1 left to you' }).click()
  await page.getByText('Needs a sign-in').waitFor()
})

it('asks for the consent where it is missing, and again when it couldn’t be kept', async () => {
  const page = await openApp({ with: 'sample=full&auto=consent&fail=AcceptAutoAuthorization' })
  await page.getByRole('button', { name: 'Review', exact: true }).click()
  const consent = page.getByRole('alertdialog')
  await consent.getByRole('checkbox').check()
  await consent.getByRole('button', { name: 'Turn on auto mode' }).click()
  await consent.getByText('AcceptAutoAuthorization failed').waitFor()
  await consent.getByRole('button', { name: 'Turn on auto mode' }).click()
  await consent.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Pause', exact: true }).waitFor()
})

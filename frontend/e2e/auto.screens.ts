import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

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
  await consent.getByText('match score of 75 or higher').waitFor()
  await consent.getByText('sends only on Ashby, Greenhouse and Lever.').waitFor()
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
  const answer = banner.getByRole('button', { name: /^Answer \d questions?$/ })
  const count = /\d/.exec((await answer.textContent())!)![0]
  await answer.click()
  const questions = page.locator('summary', { hasText: `${count} new questions` })
  await expect.poll(() => hasFocus(questions)).toBe(true)
  await questions.click()
  await page.getByRole('button', { name: 'Save answers' }).waitFor({ state: 'detached' })
  await answer.click()
  await page.getByRole('button', { name: 'Save answers' }).waitFor()

  await banner.getByRole('button', { name: '1 left to you' }).click()
  await page.getByText('Needs a sign-in').waitFor()
  const queue = page.getByRole('region', { name: 'Queued applications' })
  expect(await queue.getByRole('listitem').count()).toBe(1)
  await page.evaluate(() => window.scrollTo(0, 0))
  await banner.getByRole('button', { name: '1 left to you' }).click()
  await expect.poll(() => hasFocus(queue.getByText('1 left to you').locator('..'))).toBe(true)
  await queue.getByRole('button', { name: /^Show all \d+$/ }).click()
  await expect.poll(() => queue.getByRole('listitem').count()).toBeGreaterThan(1)
})

it('tells a dry run from a send, and what it waits for', async () => {
  const tells = async (step: string, text: string | RegExp) => {
    const page = await openApp({ with: `sample=full&auto=on&autostep=${step}` })
    await page.getByRole('region', { name: 'Auto mode' }).getByText(text).waitFor()
    return page
  }
  await tells('dry_run', 'dry run for Mossbank, nothing is sent yet')
  await tells('submit', 'sending to Mossbank…')
  await tells('choosing', /next in \d+ min/)

  const page = await tells('', /looks again in \d/)
  const banner = page.getByRole('region', { name: 'Auto mode' })
  const before = page.getByRole('region', { name: 'What auto mode has before it' })
  await before.getByText('Needs a sign-in').waitFor()
  await before.getByText(/tried again in \d/).waitFor()
  await page.getByRole('button', { name: 'Find jobs now' }).click()
  await banner.getByText('goes on when this search is done').waitFor()
})

it('warns before a job goes into a queue that it sends from', async () => {
  const page = await openApp({ with: 'sample=full&auto=on' })
  await goTo(page, 'Jobs')
  await page.getByRole('button', { name: /Brightwater Energy/ }).first().click()
  const drawer = page.getByRole('dialog')
  await drawer.getByText('it may be sent without asking you again').waitFor()
  await drawer.getByRole('button', { name: 'Queue for review' }).click()
  await drawer.getByText('auto mode may send it any moment').waitFor()
  await drawer.getByRole('button', { name: 'Pause auto mode' }).click()
  await drawer.getByText('auto mode may send it any moment').waitFor({ state: 'detached' })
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

import { expect, it } from 'vitest'
import { goTo, openApp } from './browser'

it('searches and explains the result once', async () => {
  const page = await openApp({ with: 'pace=0.2' })
  const find = page.getByRole('button', { name: 'Find jobs now' })
  await find.click()
  // It goes on while another screen shows.
  await goTo(page, 'Settings')
  await goTo(page, 'Dashboard')
  const help = page.getByRole('dialog', { name: 'What do these numbers mean?' })
  await help.waitFor()
  const found = page.getByText(/^Found 5 new matches, 2 queued for review/)
  await found.waitFor()
  await page.keyboard.press('Escape')
  await help.waitFor({ state: 'detached' })

  await page.reload()
  await find.click()
  await found.waitFor()
  expect(await help.count()).toBe(0)
})

it('says why a search stopped, starts it again with live progress, and cancels it', async () => {
  const page = await openApp({ with: 'fail=RunPipeline,GetDashboard&pace=10' })
  await page.getByText("Couldn't load the dashboard").waitFor()
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.getByText('Waiting for review').waitFor()
  await page.getByRole('button', { name: 'Find jobs now' }).click()
  await page.getByText('The run stopped: RunPipeline failed').waitFor()
  await page.getByRole('button', { name: 'Run again' }).click()
  await page
    .getByRole('status')
    .filter({ hasText: /Checking boards\s*\d+\/19 boards/ })
    .waitFor()
  await page.getByRole('button', { name: 'Cancel the run' }).click()
  await page.getByText('You stopped the search.').waitFor()
})

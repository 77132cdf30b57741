import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

async function openQueue(options: string, width?: number): Promise<Page> {
  const page = await openApp({ with: options, width })
  await goTo(page, 'Review queue')
  await page.getByRole('region', { name: 'Queued applications' }).waitFor()
  return page
}

it('tests an application, then sends it after a confirmation', async () => {
  const page = await openQueue('sample=full&pace=0.2')
  const submit = page.getByRole('button', { name: /^Submit selected/ })
  await page.getByLabel('Select Engenheira de Software Sênior (Backend) at Farol Seguros').check()
  await page.getByText('This one needs a fresh dry run before Submit: Farol Seguros.').waitFor()
  expect(await submit.isDisabled()).toBe(true)

  await page.getByRole('button', { name: 'Dry run selected (1)' }).click()
  await page.getByRole('heading', { name: 'Dry run results' }).waitFor()
  await page.getByRole('button', { name: 'Submit it…' }).click()
  const confirm = page.getByRole('alertdialog', { name: 'Send 1 application?' })
  const cancel = confirm.getByRole('button', { name: 'Cancel' })
  await expect.poll(() => hasFocus(cancel)).toBe(true)
  await confirm.getByText(/^After this: \d of 10 sent today/).waitFor()
  await confirm.getByRole('button', { name: 'Send 1 application' }).click()
  await page.getByText('Confirmation:').waitFor()
  await page.getByText('1 sent', { exact: true }).waitFor()
  expect(await page.getByLabel('Select Engenheira de Software Sênior').count()).toBe(0)
})

it('speaks of no sending where the site wants an account first', async () => {
  const page = await openQueue('sample=full&obstacle=account&pace=0.1')
  await page.getByRole('button', { name: /^Dry run Engenheira de Software/ }).click()
  await page.getByRole('heading', { name: 'Dry run results' }).waitFor()
  await page.getByLabel(/^Select Engenheira de Software .* at Farol Seguros$/).check()
  await page.getByRole('button', { name: 'Submit selected (1)…' }).click()
  const dialog = page.getByRole('alertdialog', { name: 'Prepare 1 application?' })
  await dialog.getByText(/^Nothing is sent yet/).waitFor()
  await dialog.getByRole('button', { name: 'Prepare 1 application' }).waitFor()
  expect(await dialog.innerText()).not.toMatch(/taken back|sent today/)
})

it('marks strong matches when the user wants it', async () => {
  const page = await openApp({ with: 'sample=full' })
  await goTo(page, 'Review queue')
  const queue = page.getByRole('region', { name: 'Queued applications' })
  await queue.waitFor()
  expect(await queue.getByText(/Ready to send|Strong match/).count()).toBe(0)
  await goTo(page, 'Profile')
  await page.getByRole('tab', { name: 'Automation' }).click()
  await page.getByRole('radio', { name: /^Mark strong matches ready to send/ }).click()
  await goTo(page, 'Review queue')
  await queue.getByText('Ready to send').first().waitFor()
  await queue.getByText(/^Strong match · /).first().waitFor()
})

it('keeps the results of several short, what went wrong first, and says why they can’t all be sent', async () => {
  const page = await openQueue('sample=full&queued=60&pace=0.01')
  await page.getByLabel(/^Select all/).check()
  await page.getByRole('button', { name: /^Dry run selected/ }).click()
  await page.getByRole('heading', { name: 'Dry run results' }).waitFor()
  const results = page.getByRole('article')
  await results.first().getByText('1 required field not filled').waitFor()
  expect(await results.locator('details[open]').count()).toBe(0)
  const submit = page.getByRole('button', { name: /^Submit these \d+…/ })
  expect(await submit.isDisabled()).toBe(true)
  await page.locator('#ready-why', { hasText: /^Only \d+ more applications can be sent today/ }).waitFor()
})

it('stops a batch, and says when one could not begin', async () => {
  const page = await openQueue('sample=full&fail=ApplyJobs&pace=6')
  const dryRun = page.getByRole('button', { name: 'Dry run Senior Backend Engineer, Ledger at Mossbank' })
  await dryRun.focus()
  await page.keyboard.press('Enter')
  await page.getByText("The dry run couldn't start: ApplyJobs failed").waitFor()
  await page.getByRole('button', { name: 'Run again' }).click()
  await page.getByRole('heading', { name: 'Dry run: 0 of 1' }).waitFor()
  // Its row says the same, not how it stood before.
  await page
    .getByRole('region', { name: 'Queued applications' })
    .getByText(/^(Opening|Filling|Answering|Adding|Checking)/)
    .waitFor()
  await page.getByRole('button', { name: 'Stop', exact: true }).click()
  await page.getByText('You stopped the batch.').first().waitFor()
  await page.getByRole('button', { name: 'Clear results' }).click()
  await page.getByRole('heading', { name: 'Dry run results' }).waitFor({ state: 'detached' })
})

it('handles thousands of jobs, and finds the way back to the one that was opened', async () => {
  const page = await openQueue('sample=full&queued=3000')
  await page.getByLabel(/^Select all/).check()
  await page.getByText(/^Only \d+ more applications can be sent today/).waitFor()
  const all = page.getByLabel(/ selected$/)
  await page.mouse.move(600, 500)
  const lastPlace = () => page.locator('[aria-posinset="3000"]').count()
  while (!(await lastPlace())) {
    await page.evaluate(() => window.scrollBy(0, 20_000))
    await page.waitForTimeout(30)
  }
  expect(await page.getByRole('listitem').count()).toBeLessThan(200)

  const last = page.locator('[aria-posinset="3000"]')
  await expect.poll(() => last.getByRole('checkbox').isChecked()).toBe(await last.getByRole('checkbox').isEnabled())
  const preview = last.getByRole('button', { name: /^Preview/ })
  await preview.focus()
  await page.keyboard.press('Enter')
  await page.getByRole('dialog').getByRole('tab', { name: 'Tailored resume', selected: true }).waitFor()
  await page.keyboard.press('Escape')
  await expect.poll(() => hasFocus(preview)).toBe(true)
  await all.uncheck()
  await page.getByLabel(/^Select all/).waitFor()
})

it('leads the keyboard on from the row it was at, wherever the list was scrolled', async () => {
  const page = await openQueue('sample=full&queued=3000')
  const place = () =>
    page.evaluate(() => document.activeElement?.closest('[role=listitem]')?.getAttribute('aria-posinset'))
  await page.locator('[aria-posinset="3"]').getByRole('button').last().focus()
  await page.evaluate(() => window.scrollTo(0, 60_000))
  await page.locator('[aria-posinset="6"]').waitFor({ state: 'detached' })
  await page.keyboard.press('Tab')
  expect(await place()).toBe('4')
  // Faster than rows are drawn while scrolling.
  await Promise.all(Array.from({ length: 200 }, () => page.keyboard.press('Tab')))
  expect(Number(await place())).toBeGreaterThan(40)
})

it('holds what is being read in its place while higher rows appear above it', async () => {
  const page = await openQueue('sample=full&queued=300', 640)
  const moved = await page.evaluate(async () => {
    const frame = () => new Promise(requestAnimationFrame)
    window.scrollTo(0, 15_000)
    await frame()
    await frame()
    let worst = 0
    for (let i = 0; i < 60; i++) {
      const rows = [...document.querySelectorAll('[role=listitem]')]
      const read = rows.find((row) => row.getBoundingClientRect().top > 200)!
      const before = read.getBoundingClientRect().top
      window.scrollBy(0, -50)
      await frame()
      await frame()
      worst = Math.max(worst, Math.abs(read.getBoundingClientRect().top - before - 50))
    }
    return worst
  })
  expect(moved).toBeLessThan(2)
})

it('takes expired postings out of the queue and puts them back', async () => {
  const page = await openQueue('sample=full&pace=0.2')
  await page.getByRole('button', { name: 'Check for expired' }).click()
  await page.getByText(/^Checked 8 · 1 expired/).waitFor()
  await page.getByRole('button', { name: 'Undo: put the expired job back in the queue' }).click()
  await page.getByText('Back in the queue.').waitFor()
  await page.getByRole('button', { name: /^Orchard & Pine/ }).waitFor()
})

it('leads to applying by hand where the program can’t fill in the form', async () => {
  const page = await openQueue('sample=full')
  await page
    .getByRole('button', { name: /^Apply yourself to/ })
    .first()
    .click()
  const drawer = page.getByRole('dialog')
  await drawer.getByRole('heading', { name: 'Copy your answers' }).waitFor()
  await drawer.getByRole('button', { name: 'Copy all' }).click()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain('How did you hear about us?\n')
})

it('signs in to a site that asks for it, and fills in its form then', async () => {
  const page = await openQueue('sample=full&obstacle=signin&pace=0.1&fail=SignInGupy')
  await page.getByRole('button', { name: /^Dry run Engenheira de Software/ }).click()
  const signIn = page.getByRole('button', { name: 'Sign in to Gupy' })
  await signIn.click()
  await page.getByText("Couldn't open Gupy's sign-in: SignInGupy failed").waitFor()
  await signIn.click()
  await page.getByText("Gupy opened in the app's browser.").waitFor()
  await page.getByRole('button', { name: 'Dry run again' }).click()
  await page.getByText('1 dry run went through.').waitFor()
})

it('never sends again by itself what may have been sent', async () => {
  const page = await openQueue('sample=full&obstacle=silent&pace=0.1')
  await page.getByLabel(/^Select .* at Tidepool Health$/).check()
  await page.getByRole('button', { name: 'Submit selected (1)…' }).click()
  await page.getByRole('button', { name: 'Send 1 application' }).click()
  await page.getByText('1 may have been sent').waitFor()
  const result = page.getByRole('article').filter({ hasText: 'Tidepool Health' })
  expect(await result.getByRole('button', { name: 'Dry run again' }).count()).toBe(0)
  await result.getByRole('button', { name: 'Details' }).click()
  await page.getByRole('button', { name: 'Requeue anyway…' }).click()
  const confirm = page.getByRole('alertdialog')
  expect(await confirm.getByRole('button', { name: 'Requeue it' }).isDisabled()).toBe(true)
  await confirm.getByRole('checkbox').check()
  await confirm.getByRole('button', { name: 'Requeue it' }).click()
  await page.getByText('Back in the queue. Dry run it before submitting').waitFor()
})

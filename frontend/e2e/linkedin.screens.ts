import { expect, it } from 'vitest'
import { goTo, open, openApp } from './browser'

it('suggests a better profile and saves it on LinkedIn only when told to', async () => {
  const page = await openApp({ with: 'sample=full&pace=0.05' })
  await goTo(page, 'LinkedIn')
  await page.getByRole('button', { name: 'Generate suggestions' }).first().click()
  const headline = page.getByRole('article').filter({ hasText: 'Edit intro → Headline' })
  await headline.getByRole('button', { name: /^Save to LinkedIn/ }).click()
  await headline.getByText("it's your call").waitFor()
  await headline.getByRole('button', { name: 'Save it for me' }).click()
  await headline.getByText('Saved on LinkedIn. Marked as done.').waitFor()
  await page.getByText('1 of 4 suggestions done').waitFor()
  await headline.getByRole('button', { name: /^Undo/ }).click()
  await page.getByText('0 of 4 suggestions done').waitFor()
})

it('finds recruiters, drafts their notes and sends one at a time', async () => {
  const page = await openApp({ with: 'sample=empty&pace=0.05' })
  await goTo(page, 'LinkedIn')
  await page.getByRole('tab', { name: 'Find recruiters' }).click()
  await page.getByLabel('Company').fill('Several')
  await page.getByRole('button', { name: 'Find recruiters' }).click()
  await page.getByText('more than one company by that name').waitFor()
  await page
    .getByRole('button', { name: /^Northstar/ })
    .first()
    .click()
  await page.getByRole('button', { name: /^Add \d to my outreach list/ }).click()
  await page.getByText(/^✓ Added/).waitFor()

  await page.getByRole('tab', { name: /^Recruiter outreach/ }).click()
  const note = page.getByRole('article').filter({ hasText: 'Eva Stone' }).first()
  // What is typed last is what goes out.
  await note.getByLabel('Note').fill('Hello Eva')
  await note.getByRole('button', { name: /^Open & prefill/ }).click()
  await note.getByText('Sent by you on LinkedIn.').waitFor()
  expect(await note.getByLabel('Note').inputValue()).toBe('Hello Eva')
  await page
    .getByText(/Next opening in \d+ s\./)
    .first()
    .waitFor()

  await page.getByRole('tab', { name: 'Pipeline' }).click()
  await page.getByRole('button', { name: 'Check acceptances' }).click()
  await page.getByText('1 recruiter accepted').waitFor()
  await page.getByRole('region', { name: 'Accepted' }).getByText('Eva Stone').waitFor()
  await page.getByRole('button', { name: 'Move Eva Stone on to Replied' }).press('Enter')
  await page.getByRole('region', { name: 'Replied' }).getByText('Eva Stone').waitFor()
})

it('writes to a recruiter about an application', async () => {
  const page = await openApp({ with: 'sample=full&pace=0.05' })
  await goTo(page, 'Applications')
  await page.locator('button.role').first().click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Find a recruiter at / })
    .click()
  await page.getByText('Following up on your application:').waitFor()
  await page.getByText('Eva Stone posted this job').waitFor()
  await page.getByRole('button', { name: 'Draft a note to them' }).click()
  await page.getByText('On your list', { exact: true }).waitFor()
})

it('begins the first run with LinkedIn, and shows warnings for as long as they hold', async () => {
  const page = await open({ with: 'pace=0.05' })
  await page.getByRole('button', { name: 'Get started' }).click()
  await page.getByRole('button', { name: 'Connect LinkedIn' }).click()
  await page.getByText('LinkedIn connected.').waitFor()
  await page.getByRole('button', { name: /^Next: Resume/ }).click()
  await page.getByRole('heading', { name: 'Add your resume' }).waitFor()

  const warned = await openApp({ with: 'sample=full&hold-linkedin' })
  await goTo(warned, 'LinkedIn')
  await warned.getByText('Paused.', { exact: true }).waitFor()
  await warned.getByRole('button', { name: "I've dealt with it on LinkedIn" }).click()
  await warned.getByText('Paused.', { exact: true }).waitFor({ state: 'detached' })
})

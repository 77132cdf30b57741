import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

async function openJobs(options: string): Promise<Page> {
  const page = await openApp({ with: options })
  await goTo(page, 'Jobs')
  await page.getByRole('group', { name: 'List' }).waitFor()
  return page
}

async function openJob(page: Page, company: string) {
  await page.getByLabel('Search jobs').fill(company)
  await page.getByText('Showing 1–1 of 1').waitFor()
  await page.getByRole('button', { name: company }).click()
  const drawer = page.getByRole('dialog').first()
  await drawer.getByRole('tab').first().waitFor()
  return drawer
}

it('finds a job by keyboard and comes back to it', async () => {
  const page = await openJobs('sample=full')
  await page.getByLabel('Search jobs').fill('  halden ')
  await page.getByText('Showing 1–1 of 1').waitFor()
  const row = page.getByRole('button', { name: 'Halden Maritime' })
  await row.focus()
  await page.keyboard.press('Enter')
  const drawer = page.getByRole('dialog', { name: 'Backend Engineer (Go) at Halden Maritime' })
  await drawer.getByRole('tab', { name: 'Overview' }).focus()
  await page.keyboard.press('ArrowRight')
  await drawer.getByRole('heading', { name: 'Matched keywords' }).waitFor()
  await page.keyboard.press('Escape')
  await expect.poll(() => hasFocus(row)).toBe(true)

  await page.getByLabel('Search jobs').fill('nobody')
  await page.getByText('No jobs match these filters').waitFor()
  await page.getByRole('main').getByRole('button', { name: 'Clear filters' }).last().click()
  await page.getByText('Showing 1–20 of 26').waitFor()
  expect(await page.getByLabel('Search jobs').inputValue()).toBe('')
})

it('goes to the new last page when the last job of a page is skipped', async () => {
  const page = await openJobs('sample=full&many=21')
  await page.getByLabel('Search jobs').fill('halden')
  await page.getByText('Showing 1–20 of 21').waitFor()
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByText('Showing 21–21 of 21').waitFor()
  await page.getByRole('button', { name: 'Halden Maritime' }).click()
  await page.getByRole('button', { name: 'Skip…' }).click()
  await page.getByRole('button', { name: 'Salary too low' }).click()
  await page.getByRole('button', { name: 'Skip job' }).click()
  await page.getByText('Skipped · Salary too low').waitFor()
  await page.getByRole('button', { name: 'Undo', exact: true }).click()
  await page.getByText('Skipped · Salary too low').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Skip…' }).click()
  await page.getByRole('button', { name: 'Salary too low' }).click()
  await page.getByRole('button', { name: 'Skip job' }).click()
  await page.keyboard.press('Escape')
  await page.getByText('Showing 1–20 of 20').waitFor()
})

it('keeps a job that is being added, and shows its text as text', async () => {
  const page = await openJobs('sample=full&fail=AddManualJob')
  const add = page.getByRole('button', { name: 'Add a job' })
  await add.click()
  const dialog = page.getByRole('dialog', { name: 'Add a job' })
  const submit = dialog.getByRole('button', { name: 'Add job' })
  await dialog.getByLabel('Job title').fill('<img src=x onerror=alert(1)> Baker')
  await dialog.getByLabel('Company').fill('Crumb & Co')
  await dialog.getByLabel('Job description').fill('x'.repeat(39))
  expect(await submit.isDisabled()).toBe(true)
  await page.keyboard.press('Escape')
  await add.click()
  await dialog.getByLabel('Job description').fill(`Bread <b>every</b> day\n${'x'.repeat(40)}`)
  await dialog.getByLabel('Link to the posting').fill('http://crumb.example')
  await dialog.getByText('Use the full https:// address.').waitFor()
  await dialog.getByLabel('Link to the posting').fill('https://crumb.example')
  await submit.click()
  await dialog.getByText("Couldn't add the job: AddManualJob failed").waitFor()
  await submit.click()
  await page.getByRole('heading', { name: '<img src=x onerror=alert(1)> Baker' }).waitFor()
  await page.getByText('Bread <b>every</b> day').waitFor()
  await page.keyboard.press('Escape')

  await add.click()
  await dialog.getByLabel('Job title').fill('Staff backend engineer')
  await dialog.getByLabel('Company').fill('Tidepool Health')
  await dialog.getByLabel('Job description').fill('x'.repeat(40))
  await submit.click()
  await dialog.getByText('is already in your jobs').waitFor()
  await dialog.getByRole('button', { name: 'Open it' }).click()
  await page.getByRole('dialog', { name: 'Staff Backend Engineer at Tidepool Health' }).waitFor()
})

it('saves an answer typed just before the drawer closes', async () => {
  const page = await openJobs('sample=full&slow=SaveManualAnswer')
  const drawer = await openJob(page, 'Quayside Labs')
  await drawer.getByRole('tab', { name: 'Apply yourself' }).click()
  await drawer.getByLabel('Questions from the application form').fill('Why us? (max 12 characters)')
  await drawer.getByRole('button', { name: 'Add questions' }).click()
  const answer = drawer.getByLabel('Answer to “Why us?')
  await answer.fill('Because of the sea')
  await drawer.getByText('18 / 12 characters · 6 over the limit').waitFor()
  await page.keyboard.press('Escape')
  await drawer.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Quayside Labs' }).click()
  await drawer.getByRole('tab', { name: 'Apply yourself' }).click()
  await drawer.getByText('· Your answer', { exact: true }).first().waitFor()
  expect(await answer.inputValue()).toBe('Because of the sea')
})

it('says what failed, tries again, and marks an application made by hand', async () => {
  const page = await openJobs('sample=full&fail=TailorJob,MarkApplied&pace=0.2')
  const drawer = await openJob(page, 'Hollow Oak Studio')
  const tailor = drawer.getByRole('button', { name: 'Tailor resume' })
  await tailor.click()
  await drawer.getByText("Couldn't tailor the resume: TailorJob failed").waitFor()
  await drawer.getByRole('button', { name: 'Try again' }).click()
  // The finished résumé shows by itself.
  await drawer.getByRole('article', { name: 'Tailored resume preview' }).waitFor()

  await drawer.getByRole('button', { name: 'Mark as applied…' }).click()
  const mark = drawer.getByRole('button', { name: 'Mark as applied', exact: true })
  await expect.poll(() => hasFocus(mark)).toBe(true)
  await page.keyboard.press('Enter')
  await drawer.getByText("Couldn't mark it applied").waitFor()
  await mark.click()
  await drawer.getByText('Applied. Track replies and interviews under Applications.').waitFor()
})

import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { open, openApp } from './browser'

const hasFocus = (element: Locator) => element.evaluate((node) => node === document.activeElement)

/** Goes on with the Tab key until the control has the focus, as somebody without a mouse does. */
async function tabTo(page: Page, target: Locator): Promise<void> {
  await target.waitFor()
  for (let i = 0; i < 80; i++) {
    if (await hasFocus(target)) return
    await page.keyboard.press('Tab')
  }
  throw new Error(`The Tab key never reaches ${String(target)}`)
}

async function press(page: Page, name: string | RegExp): Promise<void> {
  await tabTo(page, page.getByRole('button', { name }))
  await page.keyboard.press('Enter')
}

const atStep = (page: Page, name: string) =>
  expect.poll(() => hasFocus(page.getByRole('heading', { level: 1, name }))).toBe(true)

it('takes a newcomer from the first screen to the dashboard by keyboard alone', async () => {
  const page = await open()
  await press(page, 'Get started')
  await atStep(page, 'Add your resume')
  await press(page, 'Choose resume file')
  await page.getByText('3 roles · 7 achievements · 11 skills').waitFor()
  await press(page, 'Next: About you')

  await atStep(page, 'What are you looking for?')
  await tabTo(page, page.getByLabel('Target roles'))
  await page.keyboard.type('Data engineer,Staff engineer')
  await press(page, /^Senior$/)
  await tabTo(page, page.getByLabel('Minimum yearly salary'))
  await page.keyboard.type('90,000')
  await press(page, 'Next: Review')

  await atStep(page, 'Review your profile')
  await press(page, 'Next: Answers')
  await atStep(page, 'Answers to common questions')
  await press(page, 'Add a question')
  await page.keyboard.type('Do you own a bicycle?')
  await press(page, 'Next: Automation')
  await atStep(page, 'How hands-off should we be?')
  await press(page, 'Finish setup')

  await atStep(page, "You're all set, Ana")
  await tabTo(page, page.getByText("What we'll work from"))
  await page.keyboard.press('Enter')
  await page.getByText('Data engineer, Staff engineer').waitFor()
  await page.getByText('From 90,000 USD').waitFor()
  await press(page, 'Go to dashboard')
  await page.getByRole('heading', { level: 1, name: 'Dashboard' }).waitFor()
}, 60_000)

it('keeps everything when a step can’t be saved, and goes on from there', async () => {
  const page = await open({ with: 'fail=SaveProfile,SetStep' })
  await page.getByRole('button', { name: 'Get started' }).click()
  await page.getByRole('button', { name: 'Fill in manually' }).click()
  await page.getByLabel('Full name').fill('Ana Ribeiro')
  await page.getByLabel('Target roles').fill('Data engineer')
  await page.getByRole('button', { name: 'Next: Review' }).click()
  const failure = page.getByRole('alert').filter({ hasText: "Couldn't save your changes" })
  await failure.waitFor()
  expect(await page.getByLabel('Full name').inputValue()).toBe('Ana Ribeiro')
  await page.getByRole('button', { name: 'Remove role Data engineer' }).waitFor()
  await failure.getByRole('button', { name: 'Try again' }).click()
  await page.getByRole('heading', { name: 'Review your profile' }).waitFor()
  expect(await page.getByLabel('Full name').inputValue()).toBe('Ana Ribeiro')
})

it('reads an amount as the language writes it', async () => {
  const page = await openApp({ language: 'pt-BR' })
  await page.getByTitle('Perfil', { exact: true }).click()
  const salary = page.getByLabel('Salário mínimo por ano')
  await salary.fill('120.000,40')
  await salary.blur()
  expect(await salary.inputValue()).toBe('120.000')
  await salary.fill('muito')
  await salary.blur()
  await page.getByText('Digite um número, como 60.000.').waitFor()
  expect(await salary.inputValue()).toBe('muito')
})

it('leaves a new row alone while it saves by itself', async () => {
  const page = await openApp({ with: 'slow=SaveProfile&hold' })
  await page.getByTitle('Profile', { exact: true }).click()
  await page.getByRole('tab', { name: 'Experience' }).click()
  await page.getByRole('button', { name: 'Add a role' }).click()
  const role = page.getByRole('group', { name: 'New role' })
  await expect.poll(() => hasFocus(role.getByLabel('Job title'))).toBe(true)
  await page.keyboard.type('Tea')
  await page.getByText('Saving…').waitFor()
  await page.keyboard.type('cher')
  await page.evaluate(() => releaseSlowCalls!())
  // Time for the answer to arrive, and for the next save to begin.
  await page.evaluate(() => new Promise((done) => setTimeout(done, 1_000)))
  await page.keyboard.type(' of maths')
  const entry = page.getByRole('group', { name: 'Teacher of maths' })
  expect(await entry.getByLabel('Job title').inputValue()).toBe('Teacher of maths')

  // Saved on the way out, and there on the way back.
  await page.getByRole('tab', { name: 'Answers' }).click()
  const release = setInterval(() => void page.evaluate(() => releaseSlowCalls!()).catch(() => undefined), 200)
  await page.getByText('✓ Saved').waitFor()
  clearInterval(release)
  await page.getByRole('tab', { name: 'Experience' }).click()
  await page.getByText('Teacher of maths').waitFor()
})

it('leads from a gap to its field, also in another tab', async () => {
  const page = await openApp()
  await page.getByTitle('Profile', { exact: true }).click()
  await page.getByRole('button', { name: 'Remove role Staff engineer' }).waitFor()
  for (const role of ['Senior backend engineer', 'Staff engineer', 'Platform engineer']) {
    await page.getByRole('button', { name: `Remove role ${role}` }).click()
  }
  await page.getByRole('tab', { name: 'Experience' }).click()
  await page.getByRole('button', { name: 'Find gaps' }).click()
  await page.getByText('4 things to look at.').first().waitFor()

  await page.locator('summary', { hasText: 'Experience' }).click()
  await page.getByRole('button', { name: 'Go to field: Highlights in Backend engineer at Rota Sul' }).click()
  const role = page.getByRole('group', { name: 'Backend engineer · Rota Sul' })
  await expect.poll(() => hasFocus(role.getByRole('textbox', { name: 'Achievement 1' }))).toBe(true)

  await page.locator('summary', { hasText: 'Preferences' }).click()
  await page.getByRole('button', { name: 'Go to field: Preferences' }).click()
  await expect.poll(() => hasFocus(page.getByLabel('Target roles'))).toBe(true)
})

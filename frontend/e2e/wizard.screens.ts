import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { hasFocus, open } from './browser'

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
  const page = await open({ with: 'pace=0.2' })
  await press(page, 'Get started')
  await atStep(page, 'Start with your LinkedIn profile')
  await press(page, 'Skip for now')
  await atStep(page, 'Add your resume')
  await press(page, 'Choose resume file')
  await page.getByText('3 roles · 7 achievements · 11 skills').waitFor()
  await page.getByText('Built a route planner').waitFor()
  await press(page, 'Next: About you')

  await atStep(page, 'What are you looking for?')
  await tabTo(page, page.getByLabel('Target roles'))
  await page.keyboard.type('Data engineer,Staff engineer')
  await press(page, /^Senior$/)
  // A suggested place stays whole, although a comma separates typed ones.
  await press(page, /^Add .*, /)
  await page.getByRole('button', { name: /^Remove .*, / }).waitFor()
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
  await page.getByRole('button', { name: 'Open the experience bank' }).waitFor()
  await tabTo(page, page.getByText("What we'll work from"))
  await page.keyboard.press('Enter')
  await page.getByText('Data engineer, Staff engineer').waitFor()
  await page.getByText('From $90,000 a year').waitFor()
  await press(page, 'Go to dashboard')
  await press(page, 'Maybe later')
  await page.getByRole('heading', { level: 1, name: 'Dashboard' }).waitFor()
})

it('keeps everything when a step can’t be saved, and goes on from there', async () => {
  const page = await open({ with: 'broken=SaveProfile&fail=SetStep' })
  await page.getByRole('button', { name: 'Get started' }).click()
  await page.getByRole('button', { name: 'Skip for now' }).click()
  await page.getByRole('button', { name: 'Fill in manually' }).click()
  await page.getByLabel('Full name').fill('Ana Ribeiro')
  await page.getByLabel('Target roles').fill('Data engineer')
  await page.getByRole('button', { name: 'Next: Review' }).click()
  const failure = page.getByRole('alert').filter({ hasText: "Couldn't save your changes" })
  await failure.waitFor()
  expect(await page.getByLabel('Full name').inputValue()).toBe('Ana Ribeiro')
  await page.getByRole('button', { name: 'Remove role Data engineer' }).waitFor()
  const again = failure.getByRole('button', { name: 'Try again' })
  await again.click({ trial: true }) // once the way on has failed, not only the saving as one types
  await page.evaluate(() => repairCalls())
  await again.click()
  await page.getByRole('heading', { name: 'Review your profile' }).waitFor()
  expect(await page.getByLabel('Full name').inputValue()).toBe('Ana Ribeiro')
})

it('saves a step while it is filled in, and keeps what is typed on the way to the next one', async () => {
  const page = await open({ with: 'slow=SaveProfile&hold' })
  await page.getByRole('button', { name: 'Get started' }).click()
  await page.getByRole('button', { name: 'Skip for now' }).click()
  await page.getByRole('button', { name: 'Fill in manually' }).click()
  const name = page.getByLabel('Full name')
  await name.fill('Ana')
  await page.getByText('Saving…').waitFor()
  await page.getByRole('button', { name: 'Next: Review' }).click()
  await name.fill('Ana Ribeiro')
  const release = setInterval(() => void page.evaluate(() => releaseSlowCalls!()).catch(() => undefined), 200)
  await page.getByRole('heading', { name: 'Review your profile' }).waitFor()
  expect(await name.inputValue()).toBe('Ana Ribeiro')
  await page.getByText('✓ Saved').waitFor()
  clearInterval(release)
})

it('lets a double click press only what its first click hit', async () => {
  const page = await open({ with: 'slow=SkipSource' })
  await page.getByRole('button', { name: 'Get started' }).dblclick()
  await page.getByRole('heading', { name: 'Start with your LinkedIn profile' }).waitFor()
  expect(await page.getByRole('button', { name: 'Skip for now' }).isEnabled()).toBe(true)
  await page.getByRole('button', { name: 'Skip for now' }).dblclick()
  await page.getByRole('heading', { name: 'Add your resume' }).waitFor()
  expect(await page.getByRole('button', { name: 'Fill in manually' }).isEnabled()).toBe(true)
  await page.getByRole('button', { name: 'Fill in manually' }).click()

  // The suggestion beside it moves under the pointer.
  const offers = page.getByRole('button', { name: /^Add role / })
  await offers.first().waitFor()
  const before = await offers.count()
  await offers.first().dblclick()
  expect(await page.getByRole('button', { name: /^Remove role / }).count()).toBe(1)
  expect(await offers.count()).toBe(before - 1)
})

import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

it('counts the common questions down as they are answered', async () => {
  const page = await openApp()
  const profile = page.getByRole('navigation').getByRole('button', { name: /^Profile/ })
  await page.getByText('5 common questions unanswered').waitFor()
  await page.getByRole('button', { name: 'Answer', exact: true }).click()
  const card = page.getByRole('region', { name: 'Common questions' })
  await card.getByText('5 left').waitFor()
  await card.getByLabel('Authorized to work in Portugal?').selectOption('Yes')
  await card.getByText('4 left').waitFor()
  await profile.getByText('4 common questions left').waitFor({ state: 'attached' })

  // An emptied box stays empty under the cursor; what the profile suggests comes back on leaving it.
  const country = card.getByLabel('Country you live in')
  await country.fill('')
  expect(await country.inputValue()).toBe('')
  await country.blur()
  await expect.poll(() => country.inputValue()).toBe('Brazil')
  await goTo(page, 'Dashboard')
  expect(await page.getByText('common questions unanswered').count()).toBe(0)
})

it('answers the questions of several forms at once, and tests those again', async () => {
  const page = await openApp({ with: 'sample=full&pace=0.2&fail=SaveFieldAnswers' })
  await goTo(page, 'Review queue')
  await page.getByText('5 new questions').click()
  await page.getByLabel('How many years have you worked with Kafka?').fill('6')
  // Agreeing to one form is no word about others.
  const consent = page.getByRole('group', { name: 'I agree that my data is kept' })
  await consent.getByLabel('Tick it').check()
  expect(await consent.getByLabel('Tick this kind of box on future forms').isChecked()).toBe(false)
  await consent.getByLabel('Tick it').uncheck()
  // It is there again after another screen, and after a failure.
  await goTo(page, 'Jobs')
  await goTo(page, 'Review queue')
  await page.getByText('5 new questions').click()
  await page.getByRole('button', { name: /^Draft from my profile/ }).click()
  const proud = page.getByLabel('Tell us about something that you built and are proud of.')
  await expect.poll(() => proud.inputValue()).toContain('ledger')
  await page.getByRole('button', { name: 'Skip “Which of these' }).click()
  await page.getByText('4 new questions').waitFor()
  const save = page.getByRole('button', { name: 'Save answers' })
  await save.click()
  await page.getByText("Couldn't save: SaveFieldAnswers failed").waitFor()
  await save.click()
  await page.getByText('2 new questions').waitFor()
  await page.getByRole('button', { name: 'Dry run these 4 again' }).click()
  await page.getByRole('heading', { name: 'Dry run results' }).waitFor()
})

it('learns from a corrected attempt, and loses nothing that was typed there', async () => {
  const page = await openApp({ with: 'sample=full' })
  await goTo(page, 'Review queue')
  const openRuns = async () => {
    await page.getByRole('button', { name: /^Lumen Freight/ }).click()
    await page.getByRole('tab', { name: /^Apply history/ }).click()
  }
  await openRuns()
  await page.getByLabel('Notice period in days').fill('30')
  await page.getByRole('button', { name: 'Change the answer to “Are you willing to relocate?”' }).click()
  const relocate = page.getByRole('textbox', { name: 'Are you willing to relocate?' })
  await expect.poll(() => hasFocus(relocate)).toBe(true)
  await relocate.fill('Yes, to Lisbon')
  await page.getByRole('button', { name: 'Close', exact: true }).click()

  await openRuns()
  expect(await relocate.inputValue()).toBe('Yes, to Lisbon')
  await relocate.press('Enter')
  const row = page.getByRole('row', { name: /Are you willing to relocate/ })
  await row.getByText('Your answer').waitFor()
  // What the AI wrote beside it isn't the user's until he says so.
  const save = page.getByRole('button', { name: 'Save answers' })
  await save.click()
  await page.getByText('2 answers saved').waitFor()
  await page.getByLabel('Use this answer to').check()
  await save.click()
  await page.getByText('3 answers saved').waitFor()
  await page.getByRole('button', { name: 'Dry run again' }).first().waitFor()
})

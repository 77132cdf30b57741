import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

it('saves the search settings once every number is sound', async () => {
  const page = await openApp()
  await goTo(page, 'Settings')
  const save = page.getByRole('button', { name: 'Save settings' })
  const scoreUpTo = page.getByLabel('Score up to (0 = off)')
  await scoreUpTo.waitFor()
  expect(await save.isDisabled()).toBe(true)

  // An emptied box is no 0: that would switch scoring off.
  await scoreUpTo.fill('')
  await page.getByText('A whole number from 0 (off) to 5,000.').waitFor()
  await save.click()
  await page.getByText('Fix the highlighted fields to save').waitFor()
  await scoreUpTo.fill('5')
  await page.getByText("Tailoring can't exceed the jobs scored, so at most 5 are tailored per run.").waitFor()
  await save.click()
  await page.getByText('✓ Saved').waitFor()

  // The draft survives leaving the screen, and Discard brings back what was saved.
  await scoreUpTo.fill('40')
  await goTo(page, 'Jobs')
  await goTo(page, 'Settings')
  await expect.poll(() => scoreUpTo.inputValue()).toBe('40')
  await page.getByRole('button', { name: 'Discard' }).click()
  expect(await scoreUpTo.inputValue()).toBe('5')
})

it('keeps one Google search from being made twice', async () => {
  const page = await openApp()
  await goTo(page, 'Settings')
  const add = page.getByRole('button', { name: 'Add a Google Jobs search' })
  const form = page.getByRole('form', { name: 'New search' })
  for (const [city, outcome] of [
    ['Berlin', null],
    ['berlin ', 'You already have this search.'],
  ] as const) {
    await add.click()
    await form.getByLabel('What to search for').fill('Pastry cook')
    await form.getByLabel('Location').fill(city)
    await form.getByRole('button', { name: 'Add search' }).click()
    if (outcome) await form.getByText(outcome).waitFor()
    else await form.waitFor({ state: 'detached' })
  }
  await page.getByText('Unsaved changes').waitFor()

  // Whoever uses the keyboard goes on from here.
  await form.getByRole('button', { name: 'Cancel' }).press('Enter')
  await page.getByRole('button', { name: 'Remove search Pastry cook' }).press('Enter')
  await expect.poll(() => hasFocus(add)).toBe(true)
  await page.getByRole('button', { name: 'Edit search platform engineer' }).press('Enter')
  await expect.poll(() => hasFocus(page.getByLabel('What to search for'))).toBe(true)
})

it('holds the focus in a dialog and gives it back', async () => {
  const page = await openApp()
  await goTo(page, 'Settings')
  await page.getByRole('tab', { name: 'App' }).click()
  const opener = page.getByRole('button', { name: 'See the introduction' })
  await opener.focus()
  await page.keyboard.press('Enter')
  const dialog = page.getByRole('dialog', { name: 'How Quillon works' })
  await dialog.waitFor()
  for (let i = 0; i < 7; i++) {
    await page.keyboard.press(i < 4 ? 'Tab' : 'Shift+Tab')
    expect(await dialog.evaluate((frame) => frame.contains(document.activeElement))).toBe(true)
  }
  expect(await page.locator('#app').evaluate((app) => (app as HTMLElement).inert)).toBe(true)
  await page.keyboard.press('Escape')
  await dialog.waitFor({ state: 'detached' })
  await expect.poll(() => hasFocus(opener)).toBe(true)
})

it('keeps what was typed when a report could not be sent', async () => {
  const page = await openApp({ with: 'fail=SendFeedback' })
  await goTo(page, 'Settings')
  await page.getByRole('tab', { name: 'Feedback' }).click()
  await page.getByLabel('Title').fill('Dark theme')
  await page.getByLabel('Description').fill('I like it')
  await page.getByRole('button', { name: 'Send report' }).click()
  await page.getByText("We couldn't confirm delivery.").waitFor()
  expect(await page.getByLabel('Description').inputValue()).toBe('I like it')
  await page.getByRole('button', { name: 'Send report' }).click()
  await page.getByText('Your report was received').waitFor()
  expect(await page.getByLabel('Description').inputValue()).toBe('')
})

it('keeps a search that is being edited when the program makes its own anew', async () => {
  const page = await openApp()
  await goTo(page, 'Settings')
  await page.getByRole('button', { name: 'Edit search platform engineer' }).click()
  const what = page.getByLabel('What to search for')
  await what.fill('Platform lead')
  const places = page.getByLabel('Locations')
  await places.fill('Recife, PE')
  await places.press('Enter')
  await page.getByRole('button', { name: 'Remove location Recife, PE' }).waitFor()
  await goTo(page, 'Jobs')
  await goTo(page, 'Settings')
  expect(await what.inputValue()).toBe('Platform lead')
})

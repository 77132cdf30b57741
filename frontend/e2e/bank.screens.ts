import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

it('turns an interview into an entry, through a failure and a new start of the window', async () => {
  const page = await openApp({ with: 'sample=empty&pace=0.1&fail=InterviewStep' })
  await page.getByText('Your experience bank is empty.').waitFor()
  await page.getByRole('button', { name: 'Grill me' }).click()
  await page.getByText("That didn't get through:").waitFor()
  await page.getByRole('button', { name: 'Try again' }).click()
  const answer = page.getByLabel('Your answer')
  await expect.poll(() => hasFocus(answer)).toBe(true)
  await page.keyboard.type('Settlement ran until noon.')
  await page.keyboard.press('Enter')
  await page.getByText('And what did you do').waitFor()
  await expect.poll(() => hasFocus(answer)).toBe(true)
  await page.keyboard.type('I streamed')
  await expect.poll(() => page.evaluate(() => localStorage.getItem('ql.draft.interview'))).toContain('I streamed')

  await page.reload()
  await goTo(page, 'Experience bank')
  await page.getByText('Settlement ran until noon.').waitFor()
  expect(await answer.inputValue()).toBe('I streamed')
  await page.getByRole('button', { name: 'Finish', exact: true }).click()
  const finish = page.getByRole('alertdialog')
  await finish.getByText('Your unsent answer will be included.').waitFor()
  await finish.getByRole('button', { name: 'Finish interview' }).click()
  // The service fails once after each start.
  await page.getByRole('button', { name: 'Try again' }).click()

  const draft = page.getByRole('dialog', { name: 'Draft for your bank' })
  await draft.getByRole('button', { name: 'Add back: Leadership' }).click()
  await draft.getByRole('button', { name: 'Remove skill Leadership' }).waitFor()
  await draft.getByLabel('Result').fill('Done before the first shop opens')
  await draft.getByRole('button', { name: 'Confirm' }).click()
  await page.getByText('Done for now.').waitFor()
  await page.getByRole('article').getByText('Done before the first shop opens').waitFor()
})

it('finds, edits and deletes entries', async () => {
  const page = await openApp()
  await goTo(page, 'Experience bank')
  const entries = page.getByRole('article')
  await expect.poll(() => entries.count()).toBe(3)
  await page.getByLabel('Search entries').fill('redis FUEL')
  await expect.poll(() => entries.count()).toBe(1)
  await page.getByRole('button', { name: 'Logistics', exact: true }).click()
  await page.getByRole('button', { name: /^Edit “Saved 11%/ }).click()
  const editor = page.getByRole('dialog', { name: 'Edit entry' })
  await editor.getByLabel('Title').fill('Saved fuel')
  // A click beside the dialog loses nothing.
  await page.mouse.click(5, 5)
  await editor.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: /^Edit “Saved 11%/ }).click()
  expect(await editor.getByLabel('Title').inputValue()).toBe('Saved fuel')
  await editor.getByRole('button', { name: 'Remove number 1' }).click()
  await editor.getByRole('button', { name: 'Undo: put back number 1' }).click()
  expect(await editor.getByLabel('Number 1', { exact: true }).inputValue()).toBe('11')
  await editor.getByRole('button', { name: 'Save' }).click()

  await page.getByRole('button', { name: 'Delete “Saved fuel”' }).click()
  await page.getByRole('button', { name: 'Delete', exact: true }).press('Enter')
  // Its tag went with it.
  await page.getByText('Nothing matches.').waitFor()
  // The button is gone, and leaves the focus near it.
  await expect.poll(() => page.evaluate(() => document.activeElement !== document.body)).toBe(true)
  await page.getByRole('button', { name: 'Clear the filters' }).click()
  await expect.poll(() => entries.count()).toBe(2)
})

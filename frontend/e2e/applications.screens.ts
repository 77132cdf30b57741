import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

it('keeps what is typed about an application until it is saved', async () => {
  const page = await openApp({ with: 'fail=SetApplicationStatus' })
  await goTo(page, 'Applications')
  await page.getByRole('button', { name: 'Update Paperplane' }).click()
  const editor = page.getByRole('form', { name: 'Update Paperplane' })
  const save = editor.getByRole('button', { name: 'Save' })
  expect(await save.isDisabled()).toBe(true)
  await editor.getByLabel('Notes').fill('Call on Monday')
  await editor.getByText('Replied').click()

  // Neither Escape nor another screen nor another filter nor a failure loses it.
  await page.keyboard.press('Escape')
  await page
    .getByRole('row', { name: /Paperplane/ })
    .getByText('Unsaved changes')
    .waitFor()
  await page.getByRole('button', { name: 'Update Paperplane' }).click()
  await goTo(page, 'Jobs')
  await goTo(page, 'Applications')
  const filters = page.getByRole('group', { name: 'Show applications' })
  await filters.getByText('Offer').click()
  await save.click()
  await editor.getByText("Couldn't save: SetApplicationStatus failed").waitFor()
  expect(await editor.getByLabel('Notes').inputValue()).toBe('Call on Monday')
  await editor.getByRole('button', { name: 'Try again' }).click()
  await editor.waitFor({ state: 'detached' })

  const row = page.getByRole('row', { name: /Paperplane/ })
  await row.getByRole('status').getByText('Saved').waitFor()
  await filters.getByText('Replied').click()
  await row.getByRole('cell', { name: 'Call on Monday' }).waitFor()
})

it('adds an interview round, which moves the application on', async () => {
  const page = await openApp()
  await goTo(page, 'Applications')
  await page.getByRole('button', { name: 'Update Cinder Robotics' }).click()
  const add = page.getByRole('button', { name: 'Add a round' })
  await add.click()
  const form = page.getByRole('form', { name: 'Add a round' })
  await expect.poll(() => hasFocus(form)).toBe(true)
  await page.keyboard.press('Tab')
  expect(await hasFocus(form.getByLabel('When', { exact: true }))).toBe(true)
  // Escape ends the innermost thing.
  await page.keyboard.press('Escape')
  await expect.poll(() => hasFocus(add)).toBe(true)
  await page.keyboard.press('Enter')
  await form.getByLabel('Interviewer').fill('Ida, team lead')
  await form.getByRole('button', { name: 'Save round' }).click()
  await page.getByText('date not set · Ida, team lead').waitFor()
  const editor = page.getByRole('form', { name: 'Update Cinder Robotics' })
  await expect.poll(() => editor.getByRole('radio', { name: 'Interview' }).isChecked()).toBe(true)

  // A time without a day is today.
  await page.getByRole('button', { name: 'Edit round 1' }).click()
  const edit = page.getByRole('form', { name: 'Edit the round' })
  const time = edit.getByLabel('Time')
  await time.fill('soon')
  await edit.getByRole('button', { name: 'Save round' }).click()
  await edit.getByText('Type a time, such as 2:30 PM.').waitFor()
  await time.fill('0430PM')
  await edit.getByRole('button', { name: 'Save round' }).click()
  await page.getByText(/4:30.PM · Ida, team lead/).waitFor()

  // What is typed takes the place of what stood there.
  await page.getByRole('button', { name: 'Edit round 1' }).click()
  await edit.getByLabel('When', { exact: true }).click()
  await page.keyboard.type('12/31/2031')
  await time.click()
  await page.keyboard.type('2:30 PM')
  await edit.getByRole('button', { name: 'Save round' }).click()
  await page.getByText(/Dec 31.*2:30.PM · Ida, team lead/).waitFor()
})

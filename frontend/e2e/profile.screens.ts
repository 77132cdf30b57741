import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

it('reads an amount as the language writes it', async () => {
  const page = await openApp({ language: 'pt-BR' })
  await goTo(page, 'Perfil')
  const salary = page.getByLabel('Menor salário que você aceita, por ano')
  await salary.fill('120.000,40')
  await salary.blur()
  expect(await salary.inputValue()).toBe('120.000')
  await salary.fill('muito')
  await salary.blur()
  await page.getByText('Digite um número, como 60.000.').waitFor()
  expect(await salary.inputValue()).toBe('muito')
})

it('reads numbers and months as people type them', async () => {
  const page = await openApp({ language: 'pt-BR' })
  await goTo(page, 'Perfil')
  await page.getByRole('tab', { name: 'Automação' }).click()
  const limit = page.getByLabel('Candidaturas por dia', { exact: true })
  // On the way from 10 to 25 the box is empty, and nothing writes into it.
  await limit.fill('')
  await page.waitForFunction(() => document.activeElement?.matches('input'))
  expect(await limit.inputValue()).toBe('')
  await limit.pressSequentially('25')
  await page.getByText('Salvo').first().waitFor()
  expect(await limit.inputValue()).toBe('25')
  await limit.press('ArrowUp')
  expect(await limit.inputValue()).toBe('26')

  await page.getByRole('tab', { name: 'Experiência' }).click()
  await page.locator('main details summary').first().click()
  const start = page.getByLabel('Início').first()
  await start.fill('mar 2019')
  await start.blur()
  expect(await start.inputValue()).toBe('03/2019')
})

it('shows whatever the keyboard reaches, clear of the tabs', async () => {
  const page = await openApp({ width: 900, height: 640 })
  await goTo(page, 'Profile')
  await page.getByRole('tab', { name: 'Experience' }).click()
  await page.getByRole('button', { name: 'Add link' }).focus()
  const tabs = (await page.getByRole('tablist').boundingBox())!
  for (let i = 0; i < 60; i++) {
    await page.keyboard.press('Shift+Tab')
    const at = page.locator(':focus')
    if (await at.evaluate((element) => element.closest('main') === null || element.matches('[role=tab]'))) break
    expect((await at.boundingBox())!.y, await at.evaluate((e) => e.outerHTML)).toBeGreaterThan(tabs.height)
  }
})

it('lets a suggestion complete what was typed', async () => {
  const page = await openApp()
  await goTo(page, 'Profile')
  const roles = page.getByLabel('Target roles')
  await roles.fill('Engin')
  await page.getByRole('button', { name: 'Add role Engineering manager' }).click()
  await roles.fill('Team lead')
  await page.getByLabel('Minimum yearly salary').focus()
  await page.getByRole('button', { name: 'Remove role Team lead' }).waitFor()
  const chosen = await page.getByRole('button', { name: /^Remove role / }).allTextContents()
  expect(chosen).toHaveLength(5)

  // One step back to the words, along them, and one more out of them.
  const removes = page.getByRole('button', { name: /^Remove role / })
  await roles.focus()
  await page.keyboard.press('Shift+Tab')
  await expect.poll(() => hasFocus(removes.first())).toBe(true)
  await page.keyboard.press('ArrowRight')
  await expect.poll(() => hasFocus(removes.nth(1))).toBe(true)
  await page.keyboard.press('Shift+Tab')
  await expect.poll(() => hasFocus(page.getByRole('tab', { name: 'About you' }))).toBe(true)
  await page.keyboard.press('Tab')
  await expect.poll(() => hasFocus(removes.nth(1))).toBe(true)
  await page.keyboard.press('Tab')
  await expect.poll(() => hasFocus(roles)).toBe(true)
})

it('leaves a new row alone while it saves by itself', async () => {
  const page = await openApp({ with: 'slow=SaveProfile&hold' })
  await goTo(page, 'Profile')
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
  const page = await openApp({ with: 'pace=0.2' })
  await goTo(page, 'Profile')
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

it('puts the cursor into what was added, and takes places as they are written', async () => {
  const page = await openApp()
  await goTo(page, 'Profile')
  const places = page.getByLabel('Locations', { exact: true })
  await places.fill('Recife, PE')
  await places.press('Enter')
  await page.getByRole('button', { name: 'Remove location Recife, PE' }).waitFor()

  await page.getByRole('tab', { name: 'Experience' }).click()
  await page.locator('#sec-experience-0 summary').click()
  const role = page.locator('#sec-experience-0')
  const count = await role.getByRole('textbox', { name: /^Achievement/ }).count()
  await role.getByRole('button', { name: 'Add achievement' }).click()
  const added = role.getByRole('textbox', { name: `Achievement ${count + 1}` })
  await expect.poll(() => hasFocus(added)).toBe(true)
})

it('leads on from a gap whose field nobody knows', async () => {
  const page = await openApp({ with: 'pace=0.2' })
  await goTo(page, 'Profile')
  await page.getByRole('tab', { name: 'Experience' }).click()
  await page.getByRole('button', { name: 'Find gaps' }).click()
  await page.getByRole('button', { name: 'Go to field: Links' }).click()
  await expect.poll(() => page.evaluate(() => document.activeElement?.closest('section')?.id)).toBe('sec-links')
})

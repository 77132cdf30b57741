import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { goTo, hasFocus, open, openApp } from './browser'

const focused = (page: Page) => page.evaluate(() => document.activeElement?.id || document.activeElement?.textContent)

it('walks the navigation by keyboard, in both languages', async () => {
  for (const [language, names] of [
    ['en', ['Jobs', 'Review queue', 'Applications', 'Experience bank', 'Profile', 'Settings', 'Dashboard']],
    [
      'pt-BR',
      ['Vagas', 'Fila de revisão', 'Candidaturas', 'Banco de experiências', 'Perfil', 'Configurações', 'Painel'],
    ],
  ] as const) {
    const page = await openApp({ language })
    for (const name of names) {
      await page
        .getByRole('navigation')
        .getByRole('button', { name: new RegExp(`^${name}`) })
        .first()
        .focus()
      await page.keyboard.press('Enter')
      await page.getByRole('heading', { level: 1 }).waitFor()
      await expect.poll(() => focused(page)).toBe('screen-title')
      // Nothing sticks out of the smallest window.
      await page.setViewportSize({ width: 900, height: 640 })
      await expect.poll(() => page.evaluate(() => document.documentElement.scrollWidth)).toBeLessThanOrEqual(900)
      await page.setViewportSize({ width: 1100, height: 780 })
    }
  }
})

it('leads from the last control to the first, and back', async () => {
  const page = await openApp()
  await goTo(page, 'Applications')
  const last = page.getByRole('row').last().getByRole('button').last()
  await last.waitFor()
  const first = page.getByRole('button', { name: 'Switch to the dark theme' })
  await first.focus()
  await page.keyboard.press('Shift+Tab')
  expect(await hasFocus(last)).toBe(true)
  await page.keyboard.press('Tab')
  expect(await hasFocus(first)).toBe(true)
})

it('follows the theme of the computer until one is chosen', async () => {
  const page = await openApp({ theme: 'dark' })
  const theme = () => page.locator('html').getAttribute('data-theme')
  expect(await theme()).toBe('dark')
  await page.emulateMedia({ colorScheme: 'light' })
  await expect.poll(theme).toBe('light')
  await page.getByRole('button', { name: 'Switch to the dark theme' }).click()
  await page.emulateMedia({ colorScheme: 'light' })
  expect(await theme()).toBe('dark')
  await page.reload()
  expect(await theme()).toBe('dark')
})

it('signs up by e-mail, confirms with the code and goes on to the first run', async () => {
  const page = await open({ with: 'account=signedout&dev=1' })
  await page.getByRole('button', { name: 'Sign up with email' }).click()
  await page.getByLabel('Email').fill('ana@example.com')
  await page.getByLabel('Password', { exact: true }).fill('a long password')
  await page.getByLabel('Password again').fill('another password')
  await page.getByRole('button', { name: 'Create account' }).click()
  await page.getByText("The two passwords don't match.").waitFor()
  await page.getByLabel('Password again').fill('a long password')
  await page.getByRole('button', { name: 'Create account' }).click()
  await page.getByText('We sent a code to').waitFor()
  const code = (await page.locator('code').textContent()) ?? ''
  await page.getByLabel('Code').fill(code)
  await page.getByRole('button', { name: 'Confirm' }).click()
  await page.getByRole('heading', { name: 'Almost there' }).waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Get started' }).waitFor()
})

it('notices an address confirmed by link, also after a failure', async () => {
  const page = await open({ with: 'account=signedout&signup=link&fail=FinishSignUp' })
  await page.getByRole('button', { name: 'Sign up with email' }).click()
  await page.getByLabel('Email').fill('ana@example.com')
  await page.getByLabel('Password', { exact: true }).fill('a long password')
  await page.getByLabel('Password again').fill('a long password')
  await page.getByRole('button', { name: 'Create account' }).click()
  await page.getByText('FinishSignUp failed').waitFor()
  expect(await page.getByText('Waiting for you to confirm…').count()).toBe(0)
  await page.getByRole('button', { name: 'Send again' }).click()
  await page.getByText('Waiting for you to confirm…').waitFor()
  await page.getByRole('button', { name: 'Get started' }).waitFor()
})

it('says what failed at the start and tries again', async () => {
  const page = await open({ with: 'fail=GetState' })
  await page.getByRole('heading', { name: "Couldn't open your profile" }).waitFor()
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.getByRole('heading', { name: "Couldn't open your profile" }).waitFor({ state: 'detached' })
})

it('shows the app also when the account file can’t be read', async () => {
  const page = await openApp({ with: 'broken=GetAccount' })
  await goTo(page, 'Settings')
  await page.getByRole('tab', { name: 'Account' }).click()
  await page.getByText("Couldn't read").waitFor()
})

it('offers to bring the résumé to this computer before the app shows', async () => {
  const page = await open({ with: 'sample=full&catchup&pace=0.2' })
  await page.getByRole('heading', { name: 'Welcome back, Ana' }).waitFor()
  await page.getByRole('button', { name: 'Upload resume' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
  await page.getByText("Nothing changed: the new resume wasn't saved.").waitFor()
  await page.getByRole('button', { name: 'Upload resume' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Apply' }).click()
  await page.getByText('✓ Resume imported.').waitFor()
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('heading', { level: 1, name: 'Dashboard' }).waitFor()
})

it('keeps what lies under the mouse or is typed in where it is, whatever happens above it', async () => {
  const page = await openApp({ with: 'sample=full' })
  await goTo(page, 'Profile')
  const grows = (height: number) =>
    page.evaluate((pixels) => {
      const news = document.querySelector<HTMLElement>('#news') ?? document.createElement('div')
      news.id = 'news'
      news.style.height = `${pixels}px`
      document.querySelector('main')!.before(news)
    }, height)
  const placeOf = async (element: Locator) => Math.round((await element.boundingBox())!.y)

  // A screen that was just opened shows its beginning.
  await grows(300)
  expect(await page.evaluate(() => scrollY)).toBe(0)
  await grows(0)

  const field = page.getByRole('main').getByRole('textbox').last()
  await field.scrollIntoViewIfNeeded()
  const button = page.getByRole('main').getByRole('button').last()
  for (const [use, element] of [
    [() => button.hover(), button],
    [() => field.press('End'), field],
  ] as const) {
    await use()
    const before = await placeOf(element)
    for (const height of [300, 120, 0]) {
      await grows(height)
      expect(await placeOf(element)).toBeCloseTo(before, -0.5)
    }
  }
})

it('writes the menu in whole words, however large the letters are', async () => {
  for (const language of ['en', 'pt-BR'] as const) {
    const page = await openApp({ language, with: 'sample=full' })
    // The widest letters that a desktop has by itself.
    await page.addStyleTag({ content: ':root { --font: "DejaVu Sans", Verdana, sans-serif !important }' })
    // Larger letters leave a window fewer pixels: the smallest one, and the usual one, from 100 to 200 %.
    for (const width of [1100, 900, 880, 733, 720, 600, 550, 450]) {
      await page.setViewportSize({ width, height: 640 })
      const broken = () =>
        page.getByRole('navigation').evaluate((menu) =>
          [...menu.querySelectorAll('.word')].flatMap((label) => {
            const text = label.firstChild!
            if (text.nodeType !== Node.TEXT_NODE) return []
            return [...text.textContent!.matchAll(/\S+/g)].flatMap(({ 0: word, index }) => {
              const range = document.createRange()
              range.setStart(text, index)
              range.setEnd(text, index + word.length)
              const inside = range.getBoundingClientRect().width <= label.closest('button')!.clientWidth
              return range.getClientRects().length === 1 && inside ? [] : [word]
            })
          }),
        )
      await expect.poll(broken, { message: `${language} at ${width}` }).toEqual([])
    }
  }
})

import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { goTo, hasFocus, openApp } from './browser'

const note = (page: Page) => page.locator('[data-tour-layer]').getByRole('dialog')

/** Where the tour points, and whether its note leaves that in sight. */
const look = (page: Page) =>
  page.evaluate(async () => {
    const frame = () => new Promise(requestAnimationFrame)
    for (let i = 0; i < 4; i++) await frame()
    const box = (element: Element) => element.getBoundingClientRect()
    const view = box(document.querySelector('.dark')!)
    const shown = box(document.querySelector('[data-tour-layer] [role=dialog]')!)
    const spot = box(document.querySelector('.spot')!)
    const covered =
      Math.max(0, Math.min(spot.right, shown.right) - Math.max(spot.left, shown.left)) *
      Math.max(0, Math.min(spot.bottom, shown.bottom) - Math.max(spot.top, shown.top))
    return {
      title: document.querySelector('[data-tour-layer] h2')!.textContent!,
      inside: shown.left >= 0 && shown.top >= 0 && shown.right <= view.right && shown.bottom <= view.bottom,
      covered: covered / (spot.width * spot.height),
      spot: Math.min(spot.width, spot.height),
      large: spot.height > view.height / 2,
    }
  })

it.each(['en', 'pt-BR'] as const)(
  'shows everything around by keyboard, and keeps it in sight: %s',
  async (language) => {
    const page = await openApp({ with: 'sample=full&guide', language, width: 900, height: 640 })
    await page.getByRole('dialog').waitFor()
    await page.keyboard.press('Enter')
    const next = note(page).locator('[data-next]')
    const wrong: unknown[] = []
    for (let last = false; !last;) {
      await expect.poll(() => hasFocus(next)).toBe(true)
      const { title, inside, covered, spot, large } = await look(page)
      // What fills most of the window can't be left free, but most of it is.
      if (!inside || !(covered < (large ? 0.4 : 0.001)) || spot < 25) wrong.push({ title, inside, covered, spot })
      last = /^(Finish guide|Concluir o guia)$/.test(await next.innerText())
      await page.keyboard.press('Enter')
      await note(page).getByRole('heading', { name: title, exact: true }).waitFor({ state: 'detached' })
    }
    expect(wrong).toEqual([])
    await page.getByText(/^(You’ve reached the end of the guide|Você chegou ao fim do guia)/).waitFor()
  },
)

it('says once that the first search is done, and Enter leads on from there', async () => {
  const page = await openApp({ with: 'sample=empty&guide&pace=0.5' })
  await page.getByRole('button', { name: 'Maybe later' }).click()
  await page.getByText('Explore chapters').click()
  await page.getByRole('button', { name: 'Show me how: Find relevant jobs' }).click()
  const next = note(page).locator('[data-next]')
  for (const step of ['1', '2', '3']) {
    await note(page).getByText(`Step ${step} of`).waitFor()
    await expect.poll(() => hasFocus(next)).toBe(true)
    await page.keyboard.press('Enter')
  }
  await note(page).getByText('to start your first search').waitFor()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await note(page).getByText('Jobs are available.').waitFor()
  await expect.poll(() => hasFocus(next)).toBe(true)
  await page.keyboard.press('Enter')
  await note(page).getByText('Chapter 3 of').waitFor()
  await page.keyboard.press('Escape')
  await page.getByText('Guide paused.').waitFor()
  expect(await page.getByText('Your jobs are ready.').count()).toBe(0)
})

it('starts a newcomer’s first search at once', async () => {
  const page = await openApp({ with: 'sample=empty&guide' })
  await page.getByRole('button', { name: 'Start finding jobs' }).click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: /Searching|Stop search|Find jobs now/ }).first().waitFor()
  expect(await note(page).count()).toBe(0)
})

it('is left with Escape, and goes on where he was', async () => {
  const page = await openApp({ with: 'sample=full&guide' })
  await page.getByRole('dialog').waitFor()
  await page.keyboard.press('Enter')
  const next = note(page).locator('[data-next]')
  await expect.poll(() => hasFocus(next)).toBe(true)
  await page.keyboard.press('Enter')
  await note(page).getByText('Step 2 of').waitFor()
  await page.keyboard.press('Escape')
  await page.getByText('Guide paused. Continue from the dashboard whenever you’re ready.').waitFor()
  expect(await note(page).count()).toBe(0)
  await page.getByRole('button', { name: 'Continue guide' }).first().click()
  await note(page).getByText('Step 2 of').waitFor()
})

it('waits for the résumé that it asks for', async () => {
  const page = await openApp({ with: 'sample=full&pace=0.5' })
  await goTo(page, 'Jobs')
  await page.getByLabel('Search jobs').fill('hollow')
  await page.getByRole('button', { name: 'Hollow Oak Studio' }).click()
  await page.getByRole('button', { name: 'How to tailor this resume' }).click()
  const next = note(page).locator('[data-next]')
  await expect.poll(() => hasFocus(next)).toBe(true)
  await next.click()
  await note(page).getByText('Click “Tailor resume” to make a resume for this job.').waitFor()
  await page.getByRole('button', { name: 'Tailor resume' }).last().click()
  await note(page).getByText('Generating your tailored resume…').waitFor()
  expect(await next.isDisabled()).toBe(true)
  await note(page).getByText('Your tailored resume is ready.').waitFor()
  await next.click()
  await note(page).getByRole('heading', { name: 'Read it before you use it' }).waitFor()
  await note(page).getByRole('button', { name: 'Skip chapter' }).click()
  await note(page)
    .getByText(/^Chapter 6/)
    .waitFor()
  expect(await page.getByRole('dialog', { name: /Hollow Oak/ }).count()).toBe(0)
})

it('doesn’t begin over unsaved work', async () => {
  const page = await openApp({ with: 'sample=full' })
  await goTo(page, 'Settings')
  await page.getByLabel('Run every').fill('12')
  await goTo(page, 'Dashboard')
  await page.getByRole('button', { name: 'Continue guide' }).click()
  await page.getByText('Finish your current action and save any edits before starting the guide.').waitFor()
  expect(await note(page).count()).toBe(0)
})

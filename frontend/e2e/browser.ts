import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium, type Browser, type Locator, type Page } from 'playwright-core'
import { afterAll, afterEach, inject } from 'vitest'

// The interface in a real browser, over its sample data. A test opens a page and uses it like a user:
// by roles and names. Every page is checked for script errors when its test ends.

function findChromium(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of ['chromium', 'chromium-browser', 'google-chrome']) {
      if (existsSync(join(folder, name))) return join(folder, name)
    }
  }
  throw new Error('No Chromium found: install it or name it in CHROMIUM.')
}

let browser: Browser | undefined
const errors: string[] = []

export interface Visit {
  /** Parameters of the preview, such as "onboarded&many=20". */
  with?: string
  language?: 'en' | 'pt-BR'
  theme?: 'light' | 'dark'
  width?: number
  height?: number
}

export async function open(visit: Visit = {}): Promise<Page> {
  browser ??= await chromium.launch({
    executablePath: findChromium(),
    args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
  })
  const context = await browser.newContext({
    viewport: { width: visit.width ?? 1100, height: visit.height ?? 780 },
    colorScheme: visit.theme ?? 'light',
    locale: visit.language ?? 'en-US',
    reducedMotion: 'reduce',
    permissions: ['clipboard-read', 'clipboard-write'],
  })
  const page = await context.newPage()
  page.setDefaultTimeout(120_000)
  page.on('pageerror', (error) => errors.push(error.stack ?? error.message))
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
  await page.goto(`${inject('address')}?${visit.with ?? ''}`)
  return page
}

/** The app after the first run, at its dashboard. */
export async function openApp(visit: Visit = {}): Promise<Page> {
  const page = await open({ ...visit, with: ['onboarded', visit.with].filter(Boolean).join('&') })
  await page.locator('#screen-title').waitFor()
  return page
}

/** Opens a screen by its entry in the side bar. */
export const goTo = (page: Page, screen: string): Promise<void> =>
  page
    .getByRole('navigation')
    .getByRole('button', { name: new RegExp(`^${screen}`) })
    .first()
    .click()

export const hasFocus = (element: Locator): Promise<boolean> =>
  element.evaluate((node) => node === document.activeElement)

afterEach(async () => {
  for (const context of browser?.contexts() ?? []) await context.close()
  const found = errors.splice(0)
  if (found.length) throw new Error(`The page reported errors:\n${found.join('\n')}`)
})
afterAll(() => browser?.close())

import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, inject } from 'vitest'
import { findChromium } from '../scripts/chromium'

declare module 'vitest' {
  interface ProvidedContext {
    appUrl: string
  }
}

/** A browser for the tests of one file; `open` gives a fresh phone with the app at an address. */
export function useBrowser(): { open(address?: string): Promise<Page> } {
  let browser: Browser
  const contexts: BrowserContext[] = []

  beforeAll(async () => {
    browser = await chromium.launch({ executablePath: findChromium() })
  })
  afterEach(() => Promise.all(contexts.splice(0).map((context) => context.close())))
  afterAll(() => browser.close())

  return {
    async open(address = '') {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN', timezoneId: 'Asia/Shanghai' })
      contexts.push(context)
      const page = await context.newPage()
      await page.goto(`${inject('appUrl')}${address && `#/${address}`}`)
      return page
    },
  }
}

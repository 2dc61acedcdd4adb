import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, inject } from 'vitest'
import { takePhone } from './phone'

declare module 'vitest' {
  interface ProvidedContext {
    appUrl: string
    browserUrl: string
  }
}

interface Phone {
  /** A ready account that is logged in from the start, with the privacy agreement given; none: a fresh installation. */
  as?: string
  /** false: a computer with a mouse. */
  hasTouch?: boolean
}

interface TestBrowser {
  /** Gives a fresh phone with the app at an address; it closes with the test. A failed test leaves pictures in look/. */
  open(address?: string, phone?: Phone): Promise<Page>
  /** For tests that make their own phones. */
  readonly browser: Browser
}

/** The browser that all test files share. */
export function useBrowser(): TestBrowser {
  let browser: Browser
  const contexts: BrowserContext[] = []

  beforeAll(async () => {
    browser = await chromium.connect(inject('browserUrl'))
  })
  afterEach(async ({ task }) => {
    const open = contexts.splice(0)
    if (task.result?.state === 'fail') {
      const pages = open.flatMap((context) => context.pages())
      await Promise.all(pages.map((page, index) => page.screenshot({ path: `look/failed-${index + 1}.png` })))
    }
    await Promise.all(open.map((context) => context.close()))
  })
  afterAll(() => browser.close())

  return {
    get browser() {
      return browser
    },
    async open(address = '', { as, hasTouch = true } = {}) {
      const context = await takePhone(browser, { hasTouch })
      contexts.push(context)
      context.setDefaultTimeout(30_000)
      const page = await context.newPage()
      await page.goto(`${inject('appUrl')}${as ? `?as=${as}` : ''}${address && `#/${address}`}`)
      return page
    },
  }
}

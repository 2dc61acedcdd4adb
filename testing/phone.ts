import type { Browser, BrowserContext, BrowserContextOptions } from 'playwright-core'

const permissions = ['camera', 'microphone', 'storage', 'location', 'bluetooth', 'phoneCall', 'notification']
/** What the simulated phone answers by itself, for `sessionStorage`. */
export const choices = JSON.stringify({
  oneKeyLogin: { available: 'no' },
  permission: Object.fromEntries(permissions.map((name) => [name, 'granted'])),
})

/** The time zone of the phones and of the local servers, in tests, pictures and measurements. */
export const homeZone = 'Asia/Shanghai'

/** Playwright calls `URL.parse` for its sockets, and older browsers lack it. */
export const addUrlParse = (): void => {
  URL.parse ??= (url, base) => new URL(url, base)
}

/**
 * Makes a browser behave like a phone whose user has granted every permission. No simulated dialog opens by itself, and
 * changed source files do not reload the page. `css` is added to every page.
 */
export async function takePhone(
  browser: Browser,
  { css = '', ...options }: BrowserContextOptions & { css?: string } = {},
): Promise<BrowserContext> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: homeZone,
    ...options,
  })
  await context.routeWebSocket(
    ({ pathname, searchParams }) => pathname === '/' && searchParams.has('token'),
    () => undefined,
  )
  await context.addInitScript(addUrlParse)
  await context.addInitScript(
    (given) => {
      sessionStorage.setItem('simulated-choices', given.choices)
      const style = `<style>${given.css}</style>`
      addEventListener('DOMContentLoaded', () => document.head.insertAdjacentHTML('beforeend', style))
    },
    { css, choices },
  )
  return context
}

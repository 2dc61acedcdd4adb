import type { Browser, BrowserContext, BrowserContextOptions } from 'playwright-core'

/**
 * A phone in a browser. No simulated sheet comes up on it of its own accord, and no source that changes meanwhile reloads its
 * pages. `css` holds on each of them.
 */
export async function takePhone(
  browser: Browser,
  { css = '', ...options }: BrowserContextOptions & { css?: string } = {},
): Promise<BrowserContext> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    ...options,
  })
  await context.routeWebSocket(
    ({ pathname, searchParams }) => pathname === '/' && searchParams.has('token'),
    () => undefined,
  )
  await context.addInitScript((style) => {
    sessionStorage.setItem('simulated-choices', '{"oneKeyLogin":{"available":"no"}}')
    addEventListener('DOMContentLoaded', () => document.head.insertAdjacentHTML('beforeend', `<style>${style}</style>`))
  }, css)
  return context
}

import type { Browser, BrowserContext, BrowserContextOptions } from 'playwright-core'

const permissions = ['camera', 'microphone', 'storage', 'location', 'bluetooth', 'phoneCall', 'notification']
const choices = {
  oneKeyLogin: { available: 'no' },
  permission: Object.fromEntries(permissions.map((name) => [name, 'granted'])),
}

/** Where the phones are, and so the local servers of tests, pictures and measurements. */
export const homeZone = 'Asia/Shanghai'

/**
 * A phone in a browser, whose user has granted every permission. No simulated sheet comes up on it of its own accord, and no
 * source that changes meanwhile reloads its pages. `css` holds on each of them.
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
  await context.addInitScript(
    (given) => {
      sessionStorage.setItem('simulated-choices', given.choices)
      const style = `<style>${given.css}</style>`
      addEventListener('DOMContentLoaded', () => document.head.insertAdjacentHTML('beforeend', style))
    },
    { css, choices: JSON.stringify(choices) },
  )
  return context
}

import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { createServer } from 'vite'
import { findChromium } from './chromium'

const usage =
  'npm run look -- <route?query> [--as guest|patient|counselor] [--width 390] [--height 844] [--wait 800] [--full] [--out file.png]'

/** Writes a picture of a screen with sample data. */
export default async function look(args: string[]): Promise<void> {
  const {
    values,
    positionals: [route = 'pages/index/index/index'],
  } = parseArgs({
    args,
    allowPositionals: true,
    options: {
      as: { type: 'string', default: 'patient' },
      width: { type: 'string', default: '390' },
      height: { type: 'string', default: '844' },
      wait: { type: 'string', default: '800' },
      full: { type: 'boolean', default: false },
      out: { type: 'string' },
      help: { type: 'boolean', default: false },
    },
  })
  if (values.help) return console.log(usage)

  // A cache of its own: the one of a running `npm start` must not change under it.
  const server = await createServer({
    mode: 'development',
    logLevel: 'error',
    cacheDir: 'node_modules/.vite-look',
    server: { port: 0, host: '127.0.0.1', watch: null, hmr: false },
  })
  await server.listen()
  const browser = await chromium.launch({ executablePath: findChromium() })
  try {
    const page = await browser.newPage({
      viewport: { width: Number(values.width), height: Number(values.height) },
      deviceScaleFactor: 2,
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
    })
    page.on('pageerror', ({ message }) => console.error('page error:', message))
    page.on('console', (message) => {
      if (message.type() === 'error') console.error('console:', message.text())
    })
    await page.addInitScript(() => {
      // no simulated sheet of its own accord, no corner button
      sessionStorage.setItem('simulated-choices', '{"oneKeyLogin":{"available":"no"}}')
      addEventListener('DOMContentLoaded', () =>
        document.head.insertAdjacentHTML('beforeend', '<style>#simulators{display:none}</style>'),
      )
    })
    const app = server.resolvedUrls?.local[0] ?? ''
    await page.goto(`${app}?as=${values.as}#/${route.replace(/^\//, '')}`)
    await page.locator(`[data-route="${route.replace(/^\//, '').split('?')[0]}"] .screen__column`).waitFor()
    await page.waitForLoadState('networkidle')
    await page.waitForTimeout(Number(values.wait))
    if (values.full) {
      // grow the window until nothing of the screen has to be scrolled
      const hidden = await page.evaluate(() =>
        Math.max(
          0,
          ...[...document.querySelectorAll('.screen:not(.screen--hidden) .screen__content')].map(
            ({ scrollHeight, clientHeight }) => scrollHeight - clientHeight,
          ),
        ),
      )
      await page.setViewportSize({ width: Number(values.width), height: Number(values.height) + hidden })
      await page.waitForTimeout(200)
    }
    mkdirSync('look', { recursive: true })
    const out = values.out ?? `look/${route.split('?')[0]?.split('/').at(-1)}-${values.as}.png`
    await page.screenshot({ path: out })
    console.log(out)
  } finally {
    await browser.close()
    await server.close()
  }
}

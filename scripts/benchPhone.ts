import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { type Browser, type BrowserContextOptions, type CDPSession, chromium, type Page } from 'playwright-core'
import { build, preview } from 'vite'
import { homeZone } from '../testing/phone'
import { launchOptions } from './chromium'

export const outDir = 'dist/bench'
/**
 * The time in which the phone for the allowed values lays out a thousand lines. A computer needs a quarter of it or
 * less.
 */
const thousandLinesMs = 27
export const bareText = '.van-cell__value'
export const latestReading = '[data-route="pages/index/index/index"] [data-latest-reading]'

export interface Phone {
  page: Page
  devtools: CDPSession
  close(): Promise<void>
}

export interface Bench {
  app: string
  /** A page with only Vue and two controls: the best that the machine can do. */
  barePage: string
  /** A slow phone on which a patient is logged in and nothing else is stored. */
  takePhone(options?: { processor?: 'slow' | 'full'; args?: string[] }): Promise<Phone>
  close(): Promise<void>
}

/** Builds the app as a phone gets it. A second build, in the folder `sample`, logs the browser in. */
export async function setUpBench(): Promise<Bench> {
  const mode = 'development'
  process.env.TZ = homeZone
  process.env.PLAIN_BUILD = '1'
  await build({ mode, logLevel: 'error', build: { outDir, emptyOutDir: true } })
  delete process.env.PLAIN_BUILD
  await build({ mode, logLevel: 'error', build: { outDir: join(outDir, 'sample'), emptyOutDir: true } })
  await buildBarePage()
  const server = await preview({
    mode,
    logLevel: 'error',
    build: { outDir },
    preview: { port: 0, host: '127.0.0.1' },
  })
  const app = server.resolvedUrls?.local[0] ?? ''
  const storageState = await signIn(app)

  return {
    app,
    barePage: `${app}bare/`,
    takePhone: ({ processor = 'slow', args } = {}) => takePhone({ isSlow: processor === 'slow', args, storageState }),
    close: () => server.close(),
  }
}

interface PhoneOptions {
  isSlow?: boolean
  args?: string[]
  storageState?: BrowserContextOptions['storageState']
}

async function takePhone({ isSlow, args, storageState }: PhoneOptions): Promise<Phone> {
  // A browser of its own for each phone, so that no page uses code that was compiled for an earlier one.
  const browser = await chromium.launch(launchOptions(args))
  const page = await (await newContext(browser, { storageState })).newPage()
  const devtools = await page.context().newCDPSession(page)
  // Nobody reads the console on a phone, so writing to it must not cost time here.
  await page.addInitScript(() => Object.assign(console, { log() {}, info() {}, warn() {} }))
  await page.waitForTimeout(800) // the browser is busy with its own start
  if (isSlow) await devtools.send('Emulation.setCPUThrottlingRate', { rate: await findSlowdown(browser) })
  return { page, devtools, close: () => browser.close() }
}

/**
 * Finds the factor by which this machine has to be slowed down to be like that phone. Its speed changes from moment to
 * moment.
 */
async function findSlowdown(browser: Browser): Promise<number> {
  const page = await browser.newPage() // another process than that of the measured page
  const times = await page.evaluate(() =>
    Array.from({ length: 15 }, () => {
      const from = performance.now()
      const lines = document.createElement('div')
      for (let line = 0; line < 1000; line++)
        lines.append(Object.assign(document.createElement('p'), { textContent: line }))
      document.body.append(lines)
      lines.getBoundingClientRect()
      lines.remove()
      return performance.now() - from
    }),
  )
  await page.close()
  return Math.max(1, thousandLinesMs / Math.min(...times))
}

/** The page's time at the end of the frame in which the element first has a text. */
export const untilSeen = (page: Page, selector: string): Promise<number> =>
  page.evaluate(
    (selector) =>
      new Promise<number>((resolve) => {
        const look = () => {
          if (document.querySelector(selector)?.textContent) setTimeout(() => resolve(performance.now()))
          else requestAnimationFrame(look)
        }
        look()
      }),
    selector,
  )

export const median = (values: number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN

const newContext = (browser: Browser, more: BrowserContextOptions = {}) =>
  browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 3,
    hasTouch: true,
    timezoneId: homeZone,
    ...more,
  })

/** Logs in. Gives the phone's stored login without the answers that the app keeps for its next start. */
async function signIn(app: string) {
  const browser = await chromium.launch(launchOptions())
  const context = await newContext(browser)
  const page = await context.newPage()
  await page.goto(`${app}sample/?as=patient`)
  await page.locator(latestReading).waitFor()
  const { origins } = await context.storageState()
  await browser.close()
  return {
    cookies: [],
    origins: origins.map(({ origin, localStorage }) => ({
      origin,
      localStorage: localStorage.filter(({ name }) => !name.startsWith('app.main_')),
    })),
  }
}

async function buildBarePage(): Promise<void> {
  const source = join(outDir, 'bare-source')
  mkdirSync(source, { recursive: true })
  writeFileSync(
    join(source, 'index.html'),
    `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><div id="app"></div>
     <script type="module" src="./main.js"></script>`,
  )
  writeFileSync(
    join(source, 'main.js'),
    `import { createApp, h } from 'vue'
     import Button from 'vant/es/button'
     import Cell from 'vant/es/cell'
     import 'vant/es/button/style/index'
     import 'vant/es/cell/style/index'
     createApp({ render: () => [h(Cell, { title: '血糖', value: '6.2' }), h(Button, () => '录入血糖')] }).mount('#app')`,
  )
  await build({
    configFile: false,
    root: source,
    base: './',
    logLevel: 'error',
    build: { outDir: '../bare', emptyOutDir: true },
  })
}

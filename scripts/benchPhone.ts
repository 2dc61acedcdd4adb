import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { type Browser, type BrowserContextOptions, type CDPSession, chromium, type Page } from 'playwright-core'
import { build, preview } from 'vite'
import { launchOptions } from './chromium'

export const outDir = 'dist/bench'
/** The phone for which the marks hold shows a bare page of Vue and two controls after this time. */
const barePageMs = 140
export const bareText = '.van-cell__value'
export const latestReading = '[data-route="pages/index/index/index"] [data-latest-reading]'

export interface Phone {
  page: Page
  devtools: CDPSession
  close(): Promise<void>
}

export interface Bench {
  /** How much this machine's processor is slowed to be that phone's. */
  slowdown: number
  app: string
  /** A page of Vue and two controls: what the machine can do at best. */
  barePage: string
  /** A slow phone on which a patient is logged in and nothing else is stored. */
  takePhone(options?: { processor?: 'slow' | 'full'; args?: string[] }): Promise<Phone>
  close(): Promise<void>
}

/** The plain build is what a phone gets; the one in the folder `sample` signs the browser in. */
export async function setUpBench(): Promise<Bench> {
  const mode = 'development'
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
  const barePage = `${app}bare/`
  const slowdown = await findSlowdown(barePage)
  const storageState = await signIn(app)

  return {
    slowdown,
    app,
    barePage,
    takePhone: ({ processor = 'slow', args } = {}) =>
      takePhone({ rate: processor === 'slow' ? slowdown : 1, args, storageState }),
    close: () => server.close(),
  }
}

interface PhoneOptions {
  rate: number
  args?: string[]
  storageState?: BrowserContextOptions['storageState']
}

async function takePhone({ rate, args, storageState }: PhoneOptions): Promise<Phone> {
  // A process of its own: no page finds code there that an earlier one has compiled.
  const browser = await chromium.launch(launchOptions(args))
  const page = await (await newContext(browser, { storageState })).newPage()
  const devtools = await page.context().newCDPSession(page)
  // On a phone nobody reads along, so that what the app writes there costs nothing.
  await page.addInitScript(() => Object.assign(console, { log() {}, info() {}, warn() {} }))
  await page.waitForTimeout(800) // the browser is busy with its own start
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  return { page, devtools, close: () => browser.close() }
}

/** A machine is faster on one day than on another; the time of the bare page grows evenly with the slowdown. */
async function findSlowdown(barePage: string): Promise<number> {
  const [low, high] = [2, 4]
  const timeAt = async (rate: number): Promise<number> => {
    const times: number[] = []
    while (times.length < 7) {
      const phone = await takePhone({ rate })
      await phone.page.goto(barePage, { waitUntil: 'commit' })
      times.push(await untilSeen(phone.page, bareText))
      await phone.close()
    }
    return median(times)
  }
  const [atLow, atHigh] = [await timeAt(low), await timeAt(high)]
  const slowdown = low + ((high - low) * (barePageMs - atLow)) / Math.max(1, atHigh - atLow)
  return Math.min(Math.max(slowdown, 1), 8)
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
    timezoneId: 'Asia/Shanghai',
    ...more,
  })

/** What the phone keeps of the login, without the answers that the app keeps for its next start. */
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

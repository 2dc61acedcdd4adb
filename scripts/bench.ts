import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core'
import { build, preview } from 'vite'
import { findChromium } from './chromium'

const outDir = 'dist/bench'
const slowdown = 4
const runs = 5
const homeValue = '[data-route="pages/index/index/index"] [data-latest-reading]'

/** Prints what the plan promises about speed, measured in one run on a processor slowed four times. */
export default async function bench(): Promise<void> {
  // The plain build is what a phone gets; the one in the folder beside it signs the browser in.
  process.env.PLAIN_BUILD = '1'
  await build({ mode: 'development', logLevel: 'error', build: { outDir, emptyOutDir: true } })
  delete process.env.PLAIN_BUILD
  await build({ mode: 'development', logLevel: 'error', build: { outDir: join(outDir, 'sample'), emptyOutDir: true } })
  const server = await preview({ mode: 'development', logLevel: 'error', build: { outDir }, preview: { port: 0, host: '127.0.0.1' } })
  const app = server.resolvedUrls?.local[0] ?? ''
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--js-flags=--expose-gc', '--enable-precise-memory-info'] })
  try {
    const figures: [string, string, string][] = [
      ['shipped in all', `${kilobytes(folderSize(outDir) - folderSize(join(outDir, 'sample')))} kB`, ''],
      ...await coldStart(browser, app),
      ...await screens(browser, app),
      ...await longList(browser, app),
    ]
    console.log(`\nprocessor slowed ${slowdown} times, median of ${runs}\n`)
    for (const [name, figure, mark] of figures) console.log(`${name.padEnd(44)}${figure.padStart(12)}   ${mark}`)
  } finally {
    await browser.close()
    await server.close()
  }
}

async function phone(browser: Browser, app: string): Promise<{ page: Page; devtools: CDPSession }> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 3, hasTouch: true, timezoneId: 'Asia/Shanghai' })
  const page = await context.newPage()
  await page.goto(`${app}sample/?as=patient`)
  await page.locator(homeValue).waitFor()
  await page.goto('about:blank')
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return { page, devtools }
}

async function coldStart(browser: Browser, app: string): Promise<[string, string, string][]> {
  const times: number[] = []
  let compressed = 0
  for (let run = 0; run < runs; run++) {
    const { page, devtools } = await phone(browser, app)
    await devtools.send('Network.enable')
    await devtools.send('Network.setCacheDisabled', { cacheDisabled: true })
    const files: string[] = []
    devtools.on('Network.responseReceived', ({ type, response: { url } }) => {
      if (['Script', 'Stylesheet', 'Font'].includes(type)) files.push(join(outDir, new URL(url).pathname))
    })
    await page.goto(app, { waitUntil: 'commit' })
    times.push(await page.evaluate((selector) => new Promise<number>((resolve) => {
      const look = () => document.querySelector(selector)?.textContent ? resolve(performance.now()) : requestAnimationFrame(look)
      look()
    }), homeValue))
    compressed = files.reduce((size, file) => size + gzipSync(readFileSync(file)).length, 0)
    await page.context().close()
  }
  return [
    ['home tab: latest reading can be read', `${Math.round(median(times))} ms`, 'mark 700 ms'],
    ['home tab: script, style and font by then', `${kilobytes(compressed)} kB`, 'mark 150 kB'],
  ]
}

async function screens(browser: Browser, app: string): Promise<[string, string, string][]> {
  const { page, devtools } = await phone(browser, app)
  await page.goto(app)
  await page.locator(homeValue).waitFor()
  const open = (route: string) => page.evaluate(async (address) => {
    const from = performance.now()
    location.hash = `#/${address}`
    while (!document.querySelector(`[data-route="${address}"] .screen__column`)) await new Promise(requestAnimationFrame)
    return performance.now() - from
  }, route)
  const close = () => page.evaluate(async () => {
    history.back()
    await new Promise((resolve) => addEventListener('popstate', resolve, { once: true }))
    while (document.querySelectorAll('.screen').length > 1) await new Promise(requestAnimationFrame)
  })
  const heap = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize
  }

  const route = 'pages/my/setting/unbind-device/unbind-device'
  const taps: number[] = []
  for (let run = 0; run < 20; run++) {
    taps.push(await open(route))
    await close()
  }
  const before = await heap()
  for (let run = 0; run < 200; run++) {
    await open(route)
    await close()
  }
  const growth = await heap() - before
  await page.context().close()
  return [
    ['from a tap to the next screen', `${Math.round(median(taps))} ms`, 'mark 100 ms'],
    ['memory after 200 screens opened and closed', `${growth > 0 ? '+' : ''}${kilobytes(growth)} kB`, 'mark: no growth'],
  ]
}

/** Scrolls through 10,000 readings and watches each frame. */
async function longList(browser: Browser, app: string): Promise<[string, string, string][]> {
  const { page } = await phone(browser, app)
  await page.goto(`${app}#/gallery?section=${encodeURIComponent('列表')}&size=10000`)
  await page.getByText('第 1 条').waitFor()
  const frames = await page.evaluate(async () => {
    const scroller = document.querySelector('[data-route=gallery] .screen__content')
    if (!scroller) throw new Error('nothing scrolls')
    const times: number[] = []
    for (let last = await new Promise(requestAnimationFrame), frame = 0; frame < 300; frame++) {
      scroller.scrollTop += 400
      const now = await new Promise(requestAnimationFrame)
      times.push(now - last)
      last = now
    }
    return times
  })
  await page.context().close()
  return [['frame while 10,000 readings scroll, worst', `${Math.round(median(frames))} ms, ${Math.round(Math.max(...frames))} ms`, 'mark 17 ms']]
}

const median = (values: number[]): number => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN
const kilobytes = (bytes: number): number => Math.round(bytes / 1024)

function folderSize(folder: string): number {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => statSync(join(folder, file)))
    .reduce((size, file) => size + (file.isFile() ? file.size : 0), 0)
}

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

type Figure = [name: string, value: string, mark: string]

/** Prints what the plan promises about speed, measured in one run on a processor slowed four times. */
export default async function bench(): Promise<void> {
  // The plain build is what a phone gets; the one in the folder beside it signs the browser in.
  process.env.PLAIN_BUILD = '1'
  await build({ mode: 'development', logLevel: 'error', build: { outDir, emptyOutDir: true } })
  delete process.env.PLAIN_BUILD
  await build({ mode: 'development', logLevel: 'error', build: { outDir: join(outDir, 'sample'), emptyOutDir: true } })
  const server = await preview({
    mode: 'development',
    logLevel: 'error',
    build: { outDir },
    preview: { port: 0, host: '127.0.0.1' },
  })
  const app = server.resolvedUrls?.local[0] ?? ''
  const browser = await chromium.launch({ executablePath: findChromium() })
  try {
    const figures: Figure[] = [
      ['shipped in all', `${kilobytes(folderSize(outDir) - folderSize(join(outDir, 'sample')))} kB`, ''],
      ...(await coldStart(browser, app)),
      ...(await nextScreen(browser, app)),
      ...(await memory(app)),
      ...(await longList(browser, app)),
      ...(await longCurve(browser, app)),
    ]
    console.log(`\nprocessor slowed ${slowdown} times, median of ${runs}\n`)
    for (const [name, figure, mark] of figures) console.log(`${name.padEnd(44)}${figure.padStart(12)}   ${mark}`)
  } finally {
    await browser.close()
    await server.close()
  }
}

async function phone(browser: Browser, app: string): Promise<{ page: Page; devtools: CDPSession }> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 3,
    hasTouch: true,
    timezoneId: 'Asia/Shanghai',
  })
  const page = await context.newPage()
  await page.goto(`${app}sample/?as=patient`)
  await page.locator(homeValue).waitFor()
  await page.goto('about:blank')
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return { page, devtools }
}

async function coldStart(browser: Browser, app: string): Promise<Figure[]> {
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
    times.push(
      await page.evaluate(
        (selector) =>
          new Promise<number>((resolve) => {
            const look = () =>
              document.querySelector(selector)?.textContent ? resolve(performance.now()) : requestAnimationFrame(look)
            look()
          }),
        homeValue,
      ),
    )
    compressed = files.reduce((size, file) => size + gzipSync(readFileSync(file)).length, 0)
    await page.context().close()
  }
  return [
    ['home tab: latest reading can be read', `${Math.round(median(times))} ms`, 'mark 700 ms'],
    ['home tab: script, style and font by then', `${kilobytes(compressed)} kB`, 'mark 150 kB'],
  ]
}

const smallScreen = 'pages/my/setting/unbind-device/unbind-device'

/** Opens a screen and closes it, so often; gives the times until each one stood. */
function openAndClose(page: Page, times: number): Promise<number[]> {
  return page.evaluate(
    async ([address, count]) => {
      const frame = () => new Promise(requestAnimationFrame)
      const opened: number[] = []
      for (let run = 0; run < count; run++) {
        const from = performance.now()
        location.hash = `#/${address}`
        while (!document.querySelector(`[data-route="${address}"] .screen__column`)) await frame()
        opened.push(performance.now() - from)
        history.back()
        while (document.querySelectorAll('.screen').length > 1) await frame()
      }
      return opened
    },
    [smallScreen, times] as const,
  )
}

async function nextScreen(browser: Browser, app: string): Promise<Figure[]> {
  const { page } = await phone(browser, app)
  await page.goto(app)
  await page.locator(homeValue).waitFor()
  const taps = await openAndClose(page, 20)
  await page.context().close()
  return [['from a tap to the next screen', `${Math.round(median(taps))} ms`, 'mark 100 ms']]
}

async function memory(app: string): Promise<Figure[]> {
  // Without compiled code, which the browser keeps as it likes, only what the app holds can grow.
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--js-flags=--jitless'] })
  const { page, devtools } = await phone(browser, app)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto(app)
  await page.locator(homeValue).waitFor()
  const heap = async () => {
    await devtools.send('Runtime.discardConsoleEntries')
    await page.evaluate(() => performance.clearResourceTimings())
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize
  }
  await openAndClose(page, 50)
  const before = await heap()
  await openAndClose(page, 200)
  const growth = (await heap()) - before
  await browser.close()
  return [
    [
      'memory after 200 screens opened and closed',
      `${growth > 0 ? '+' : ''}${kilobytes(growth)} kB`,
      'mark: no growth',
    ],
  ]
}

/** Scrolls through 10,000 readings and watches each frame. */
async function longList(browser: Browser, app: string): Promise<Figure[]> {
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
  return [
    [
      'frame while 10,000 readings scroll, worst',
      `${Math.round(median(frames))} ms, ${Math.round(Math.max(...frames))} ms`,
      'mark 17 ms',
    ],
  ]
}

/** Draws a curve of 5,000 readings and moves it with a finger. */
async function longCurve(browser: Browser, app: string): Promise<Figure[]> {
  const { page, devtools } = await phone(browser, app)
  await page.goto(`${app}#/gallery?section=${encodeURIComponent('图表')}&chart=${encodeURIComponent('血糖曲线')}`)
  const canvas = page.locator('[data-route=gallery] canvas').first()
  await canvas.waitFor()
  const drawings: number[] = []
  for (let run = 0; run < runs; run++) {
    await page.getByRole('button', { name: '外观' }).click()
    drawings.push(
      await page.evaluate(async () => {
        const from = performance.now()
        const button = [...document.querySelectorAll<HTMLElement>('[data-route=gallery] button')].find(
          ({ textContent }) => textContent?.trim() === '图表',
        )
        button?.click()
        while (!document.querySelector('[data-route=gallery] canvas')) await new Promise(requestAnimationFrame)
        return performance.now() - from
      }),
    )
  }
  const box = await canvas.boundingBox()
  if (!box) throw new Error('no curve is seen')
  const frames = page.evaluate(async () => {
    const times: number[] = []
    for (let last = await new Promise(requestAnimationFrame), frame = 0; frame < 100; frame++) {
      const now = await new Promise(requestAnimationFrame)
      times.push(now - last)
      last = now
    }
    return times
  })
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x: number) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: box.x + x, y: box.y + box.height / 2 }],
    })
  await touch('touchStart', 100)
  for (let step = 0; step < 60; step++) await touch('touchMove', 100 + step * 3)
  await touch('touchEnd', 0)
  const moved = await frames
  await page.context().close()
  return [
    ['curve of 5,000 readings drawn', `${Math.round(median(drawings))} ms`, 'mark 100 ms on an ordinary processor'],
    [
      'frame while a finger moves it, worst',
      `${Math.round(median(moved))} ms, ${Math.round(Math.max(...moved))} ms`,
      'mark 17 ms',
    ],
  ]
}

const median = (values: number[]): number => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN
const kilobytes = (bytes: number): number => Math.round(bytes / 1024)

function folderSize(folder: string): number {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => statSync(join(folder, file)))
    .reduce((size, file) => size + (file.isFile() ? file.size : 0), 0)
}

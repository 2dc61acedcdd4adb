/*
 * Runs the built app on simulated phones and turns what happens there into figures, each with its
 * values, optional limits and its own way of writing a number. One bench is set up and handed to
 * the measuring functions in turn, which take phones from it and close them again. First starts
 * and memory repeat their work themselves; the others run three times and are reduced to medians.
 * Most clocks run in code evaluated inside the page, so the traffic between this script and the
 * browser is not timed.
 */
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Page, Response } from 'playwright-core'
import { bareText, type Bench, latestReading, median, outDir, type Phone, setUpBench, untilSeen } from './benchPhone'

/**
 * An odd count has a true middle: the median of 15 sorted starts is the eighth.
 */
const runs = 15

/** Something that was measured. With `marks`, these are the largest allowed values. */
interface Figure {
  name: string
  values: number[]
  /**
   * Matched with the values by position. Without marks a figure is printed but not judged.
   */
  marks?: number[]
  write(value: number): string
}

/** Measures the app's speed on a processor as slow as a phone's, and prints it beside the largest allowed values. */
export default async function bench(): Promise<void> {
  const given = await setUpBench()
  const figures: Figure[] = []
  try {
    figures.push(...(await firstStart(given)))
    // Each measurement is awaited before the next begins, so that they do not compete for the
    // processor.
    for (const measure of [openings, longList, longCurve]) figures.push(...(await threeTimes(() => measure(given))))
    figures.push(...(await memory(given)))
  } finally {
    // Also runs when a measurement throws, so the server does not stay open. The error still
    // reaches the caller.
    await given.close()
  }
  console.log(`\nmedians of ${runs} first starts and of 3 other tries\n`)
  let missed = 0
  for (const { name, values, marks = [], write } of figures) {
    // Compares the written texts first, so a value that rounds to its mark is met: 100.4 ms is
    // written as 100 ms and passes a mark of 100. A missing value becomes NaN, which neither
    // equals nor undercuts the mark, and so is missed.
    const isMet = marks.every(
      (mark, place) => write(values[place] ?? NaN) === write(mark) || (values[place] ?? NaN) < mark,
    )
    if (!isMet) missed++
    const mark = marks.length ? `${isMet ? 'met' : 'MISSED'} (${marks.map(write).join(', ')})` : ''
    console.log(`${name.padEnd(48)}${values.map(write).join(', ').padStart(16)}   ${mark}`)
  }
  console.log(missed ? `\n${missed} marks are missed.` : '\nEvery mark is met.')
}

/** Measures three times. Other work of the machine may slow down one try, but seldom two. */
async function threeTimes(measure: () => Promise<Figure[]>): Promise<Figure[]> {
  const tries = [await measure(), await measure(), await measure()]
  // Figures are matched by index, so a measurement has to return them in the same order on every
  // try. The median is taken place by place: worst openings of 90, 140 and 95 ms give 95.
  return (tries[0] ?? []).map((figure, index) => ({
    ...figure,
    values: figure.values.map((_, place) => median(tries.map((figures) => figures[index]?.values[place] ?? NaN))),
  }))
}

/** Also measures a bare page, for comparison: all times depend on the machine and on its other work. */
async function firstStart({ app, barePage, takePhone }: Bench): Promise<Figure[]> {
  // Takes a new phone for every start, so nothing is cached from an earlier one. Navigation is
  // awaited only until it commits, so that the look for the element begins while the page still
  // loads. The bodies must be read before the phone closes. They are gzipped here one by one, and
  // headers are not counted.
  const start = async (address: string, selector: string) => {
    const phone = await takePhone()
    const responses: Response[] = []
    phone.page.on('response', (response) => responses.push(response))
    await phone.page.goto(address, { waitUntil: 'commit' })
    const seenAt = await untilSeen(phone.page, selector)
    const sizes = await Promise.all([...responses].map(async (response) => gzipSync(await response.body()).length))
    await phone.close()
    return { seenAt, sizes }
  }
  const bare: number[] = []
  const own: number[] = []
  let sizes: number[] = []
  // Bare and own starts alternate, so that a slow spell of the machine hits both and their ratio
  // stays meaningful. The sizes are those of the last run.
  for (let run = 0; run < runs; run++) {
    bare.push((await start(barePage, bareText)).seenAt)
    const started = await start(app, latestReading)
    own.push(started.seenAt)
    sizes = started.sizes
  }
  // Only the ratio of the two times has a mark: a bare page at 200 ms and the app at 300 ms give ×
  // 1.50, within 1.6. The size shipped in all is that of the plain files, so it cannot be compared
  // with the gzipped size above it.
  return [
    { name: 'a bare page of Vue and two controls is seen', values: [median(bare)], write: ms },
    { name: 'the latest reading is seen', values: [median(own)], write: ms },
    { name: 'that is, so many times the bare page', values: [median(own) / median(bare)], marks: [1.6], write: times },
    {
      name: 'loaded by then, answers and pictures included',
      values: [sum(sizes)],
      marks: [105 * 1024],
      write: kilobytes,
    },
    { name: 'requests by then', values: [sizes.length], marks: [12], write: String },
    { name: 'shipped in all', values: [folderSize(join(outDir, 'assets'))], write: kilobytes },
  ]
}

/**
 * Stands last among the screens, so it has been opened once before its later openings are
 * measured.
 */
const smallScreen = 'pages/my/setting/about-us/about-us'
const screens = [
  'pages/my/setting/user-setting/user-setting',
  'pages/my/setting/help-question/help-question',
  'pages/my/setting/notice-setting/notice-setting',
  'pages/patient/patient-base-info-show/patient-base-info-show',
  'pages/patient/patient-glucose-test-remind/patient-glucose-test-remind',
  'pages/my/setting/bind-device/bind-device',
  smallScreen,
]
const glucosePage = 'pages/glucose/glucose-detail/glucose-detail'
const productPage = 'pages/shop/shop-detail/shop-detail?proId=74'
const shopTab = 'pages/shop/shop-main/shop-main'

/**
 * All openings share one phone, and their order matters: a route counts as a first opening only as
 * long as nothing before it has opened it. The first figure holds the median and the slowest of
 * the single openings, each with its own mark.
 */
async function openings({ app, takePhone }: Bench): Promise<Figure[]> {
  const phone = await startedPhone(takePhone, app)
  const first: number[] = []
  for (const route of screens) first.push(...(await openAndClose(phone.page, route, '.screen__column > *')))
  const readings = await openAndClose(phone.page, glucosePage, '.day-list__row')
  const product = await openAndClose(phone.page, productPage, '.product-page__cards')
  const later = await openAndClose(phone.page, smallScreen, '.screen__column > *', 20)
  const shop = await openTab(phone.page, shopTab, '.shop-page > *')
  await phone.close()
  return [
    {
      name: 'first opening of a screen, worst',
      values: [median(first), Math.max(...first)],
      marks: [100, 100],
      write: ms,
    },
    { name: 'first opening of the glucose page', values: readings, marks: [150], write: ms },
    { name: 'first opening of a product', values: product, marks: [150], write: ms },
    { name: 'first opening of the shop tab', values: [shop], marks: [150], write: ms },
    { name: 'later opening of a screen', values: [median(later)], marks: [100], write: ms },
  ]
}

async function memory({ app, takePhone }: Bench): Promise<Figure[]> {
  // Without compiled code, of which the browser keeps as much as it likes, only the app's own memory can grow.
  const { page, devtools, close } = await startedPhone(takePhone, app, {
    processor: 'full',
    args: ['--js-flags=--jitless'],
  })
  await page.emulateMedia({ reducedMotion: 'reduce' })
  // Drops the console entries and resource timings that the browser itself retains, then collects
  // garbage, so that what remains is mostly what the page still holds.
  const heap = async () => {
    await devtools.send('Runtime.discardConsoleEntries')
    await page.evaluate(() => performance.clearResourceTimings())
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize
  }
  const sizes: number[] = []
  for (let round = 0; round < 4; round++) {
    await openAndClose(page, smallScreen, '.screen__column > *', 200)
    sizes.push(await heap())
  }
  await close()
  // Four rounds give three differences, and the smallest one counts. Growths of 400, 0 and 100 kB
  // give 0, while 30, 25 and 28 kB give 25.
  const growths = sizes.slice(1).map((size, round) => size - (sizes[round] ?? 0))
  // A leak grows in every round. Memory that the browser takes only once does not.
  const growth = Math.max(0, Math.min(...growths))
  // 5,000 bytes, which is written as 5 kB. The comparison of texts therefore lets a growth of up
  // to 5,631 bytes pass.
  const leastKept = 200 * 25 // bytes: the smallest thing that each of the screens could leave behind
  return [{ name: 'growth of memory by 200 screens', values: [growth], marks: [leastKept], write: kilobytes }]
}

/** Scrolls through 10,000 readings and watches each frame. */
async function longList({ app, takePhone }: Bench): Promise<Figure[]> {
  const { page, close } = await takePhone()
  await page.goto(`${app}#/gallery?section=${encodeURIComponent('列表')}&size=10000`)
  await page.getByText('第 1 条').waitFor()
  await page.waitForTimeout(2_000) // a user reaches such a list only after the start
  // Not awaited yet, so that it records while the scrolling below runs. Its 300 frames are meant
  // to outlast the 280 steps, which move one per frame and 112,000 px in all. Change both counts
  // together.
  const frames = watchFrames(page, 300)
  await page.evaluate(async () => {
    const scroller = document.querySelector('[data-route=gallery] .screen__content')
    for (let step = 0; step < 280; step++) {
      scroller?.scrollBy(0, 400)
      await new Promise(requestAnimationFrame)
    }
  })
  const figure = frameFigure('frame while 10,000 readings scroll, worst', await frames)
  await close()
  return [figure]
}

/** Draws a curve of 5,000 readings, moves it with a finger and pinches it with two. */
async function longCurve({ app, takePhone }: Bench): Promise<Figure[]> {
  const { page, devtools, close } = await takePhone()
  await page.goto(`${app}#/gallery?section=${encodeURIComponent('外观')}&chart=${encodeURIComponent('血糖曲线')}`)
  const button = page.getByRole('button', { name: '图表' })
  await button.waitFor()
  await page.waitForTimeout(2_000) // the screen before has loaded the chart library by then
  // The time from the click to the first frame check that finds a canvas. Clicking inside the page
  // keeps the button search and the click on the same clock.
  const drawn = await page.evaluate(async () => {
    const from = performance.now()
    const buttons = [...document.querySelectorAll<HTMLElement>('[data-route=gallery] button')]
    buttons.find(({ textContent }) => textContent?.trim() === '图表')?.click()
    while (!document.querySelector('[data-route=gallery] canvas')) await new Promise(requestAnimationFrame)
    return performance.now() - from
  })
  const canvas = await page.locator('[data-route=gallery] canvas').first().boundingBox()
  if (!canvas) throw new Error('no curve is seen')
  const y = canvas.y + canvas.height / 2
  // Positions count from the left edge of the canvas. A finger's index is its id, which lets the
  // browser follow it from event to event. Called without fingers it sends an empty list, as
  // touchEnd requires.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: number[]) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: fingers.map((x, id) => ({ x: canvas.x + x, y, id })),
    })

  // The watch starts before the finger goes down. The finger then moves from 100 to 277 px.
  const moved = watchFrames(page, 100)
  await touch('touchStart', 100)
  for (let step = 0; step < 60; step++) await touch('touchMove', 100 + step * 3)
  await touch('touchEnd')
  const movedFrames = await moved
  const pinched = watchFrames(page, 100)
  await touch('touchStart', 150, 200)
  // The fingers move apart from 150 and 200 to 32 and 318 px, so their distance grows from 50 to
  // 286 px.
  for (let step = 0; step < 60; step++) await touch('touchMove', 150 - step * 2, 200 + step * 2)
  await touch('touchEnd')
  const pinchedFrames = await pinched
  await close()
  return [
    { name: 'first curve of 5,000 readings', values: [drawn], marks: [250], write: ms },
    frameFigure('frame while a finger moves it, worst', movedFrames),
    frameFigure('frame while two fingers pinch it, worst', pinchedFrames),
  ]
}

/**
 * Returns a phone whose start is over, so that loading does not disturb what is measured next. The
 * caller has to close it.
 */
async function startedPhone(takePhone: Bench['takePhone'], app: string, options?: Parameters<Bench['takePhone']>[0]) {
  const phone: Phone = await takePhone(options)
  await phone.page.goto(app)
  await phone.page.locator(latestReading).waitFor()
  // By the time a user has read the first screen, the app has loaded more in the background.
  await phone.page.waitForTimeout(4_000)
  return phone
}

/** Opens and closes a screen this many times. Gives the time until its content was there, for each. */
const openAndClose = (page: Page, route: string, content: string, times = 1): Promise<number[]> =>
  page.evaluate(
    async ([route, content, times]) => {
      // Defined in here because evaluated code runs in the page and cannot reach this file's
      // helpers. It checks once per frame and gives up after 20 seconds, naming the route and the
      // state that was not reached.
      const until = async (isSo: () => boolean, what: string) => {
        const from = performance.now()
        while (!isSo()) {
          if (performance.now() - from > 20_000) throw new Error(`${route} is not ${what}`)
          await new Promise(requestAnimationFrame)
        }
        return performance.now() - from
      }
      const opened: number[] = []
      for (let run = 0; run < times; run++) {
        location.hash = `#/${route}`
        // The query is cut off because screens are looked up by path alone: shop-detail?proId=74
        // is found as shop-detail.
        const path = route?.split('?')[0]
        opened.push(await until(() => !!document.querySelector(`[data-route="${path}"] ${content}`), 'seen'))
        history.back()
        // Waits until a single screen is left, so the next run starts from the same state. The
        // caller must therefore begin with only one screen open.
        await until(() => document.querySelectorAll('.screen').length === 1, 'closed')
      }
      return opened
    },
    [route, content, times] as const,
  )

/** A tab stays open, so it can be measured only once. */
const openTab = (page: Page, route: string, content: string): Promise<number> =>
  page.evaluate(
    async ([route, content]) => {
      // The route goes into the selector unchanged, so it must not have a query here.
      const from = performance.now()
      location.hash = `#/${route}`
      while (!document.querySelector(`[data-route="${route}"] ${content}`)) await new Promise(requestAnimationFrame)
      return performance.now() - from
    },
    [route, content] as const,
  )

/**
 * Gives the intervals between frames, not their times. The first frame only sets the starting
 * point: frames at 0, 17 and 50 ms give 17 and 33.
 */
const watchFrames = (page: Page, count: number): Promise<number[]> =>
  page.evaluate(async (count) => {
    const times: number[] = []
    for (let last = await new Promise(requestAnimationFrame); times.length < count;) {
      const now = await new Promise(requestAnimationFrame)
      times.push(now - last)
      last = now
    }
    return times
  }, count)

/**
 * At 60 frames a second a frame takes 16.7 ms, which is written as 17 and meets the first mark. A
 * single skipped frame takes about 33 ms and misses the second.
 */
const frameFigure = (name: string, frames: number[]): Figure => ({
  name,
  values: [median(frames), Math.max(...frames)],
  marks: [17, 25],
  write: ms,
})

const sum = (values: number[]): number => values.reduce((total, value) => total + value, 0)
/**
 * Two decimals also decide the comparison with a mark: 1.604 is written as 1.60 and still meets
 * 1.6.
 */
const times = (value: number): string => `× ${value.toFixed(2)}`
const ms = (value: number): string => `${Math.round(value)} ms`
const kilobytes = (bytes: number): string => `${Math.round(bytes / 1024)} kB`
/**
 * Adds up the entries directly in the folder and does not descend into subfolders.
 */
const folderSize = (folder: string): number => sum(readdirSync(folder).map((file) => statSync(join(folder, file)).size))

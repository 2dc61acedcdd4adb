import { existsSync, mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { type Browser, chromium, type Page } from 'playwright-core'
import { takePhone } from '../testing/phone'
import { allRoutes, checkScreens, roles, sampleQueries, withSample } from '../testing/screenCheck'
import { type World, worlds } from '../testing/spoiltAnswers'
import { reachLookServer } from './lookServer'
import { refuse } from './refuse'

const usage = `npm run look -- <route?query> … [--as patient] [--width 390] [--height 844] [--text 100] [--date 2022-05-31T23:59] [--tap 文字] … [--wait 300] [--full] [--out file.png]
  route    whole or its last part (glucose-detail); several give a picture each. A query adds to the one that opens the
           screen with sample data: 'doctor-patient-detail?tabIndex=8' shows that tab of the sample patient
  --as     guest, patient, counselor or another ready account; several with commas, or all
  --text   size of the phone's texts in per cent
  --date   what time it is on the phone
  --tap    taps what has this text or label; "请输入手机号=13800000002" types; several go in their order
  --full   the whole screen, also what has to be scrolled
npm run look -- <route?query> … --check [--as all]
  opens the screens with good, failing and odd answers, at 360 px and with large texts, and tells what is wrong;
  without a route all screens
The server that all pictures share ends by itself after ten minutes without use.`

const optionTable = {
  as: { type: 'string' },
  width: { type: 'string', default: '390' },
  height: { type: 'string', default: '844' },
  text: { type: 'string', default: '100' },
  date: { type: 'string' },
  tap: { type: 'string', multiple: true, default: [] as string[] },
  wait: { type: 'string', default: '300' },
  full: { type: 'boolean', default: false },
  check: { type: 'boolean', default: false },
  out: { type: 'string' },
  help: { type: 'boolean', default: false },
} as const

const read = (args: string[]) => parseArgs({ args, allowPositionals: true, options: optionTable })
type Options = ReturnType<typeof read>['values']

interface View {
  address: string
  route: string
  as: string
  out: string
}

/** Writes pictures of screens with sample data. */
export default async function look(args: string[]): Promise<void> {
  let addresses: string[]
  let options: Options
  let views: View[]
  try {
    const { values, positionals } = read(args)
    if (values.help) return console.log(usage)
    options = values
    addresses = positionals.map(findAddress)
    views = plan(addresses, options)
  } catch (error) {
    console.error((error as Error).message)
    process.exitCode = 1
    return
  }

  const server = await reachLookServer().catch((error: Error) => refuse(error.message))
  const browser = await chromium.connect(server.browser)
  try {
    if (options.check) await check(browser, server.app, addresses, accountsIn(options.as ?? 'all'))
    else await sideBySide(views, (view) => take(browser, server.app, view, options))
  } finally {
    await browser.close()
  }
}

const accountsIn = (as: string): readonly string[] => (as === 'all' ? roles : as.split(','))

/** Plans one picture for each screen and each account. */
function plan(addresses: string[], { as = 'patient', out, width, text }: Options): View[] {
  const accounts = accountsIn(as)
  if (out && addresses.length * accounts.length > 1) throw new Error('--out names one picture, but there are several')
  const mark = `${width === '390' ? '' : `-${width}`}${text === '100' ? '' : `-text${text}`}`
  return (addresses.length ? addresses : ['pages/index/index/index']).flatMap((address) =>
    accounts.map((account) => {
      const route = address.split('?')[0] ?? ''
      return { address, route, as: account, out: out ?? `look/${route.split('/').at(-1)}-${account}${mark}.png` }
    }),
  )
}

async function check(browser: Browser, app: string, addresses: string[], accounts: readonly string[]): Promise<void> {
  const windows = accounts.flatMap((as) => (Object.keys(worlds) as World[]).map((world) => ({ as, world })))
  let count = 0
  await sideBySide(windows, async (window) => {
    for (const fault of await checkScreens(browser, app, window, addresses.length ? addresses : allRoutes)) {
      count++
      console.error(`${fault}\n`)
    }
  })
  console.log(count ? `${count} faults` : 'No fault')
  if (count) process.exitCode = 1
}

async function sideBySide<Task>(tasks: Task[], carryOut: (task: Task) => Promise<void>): Promise<void> {
  const waiting = [...tasks]
  const next = async (): Promise<void> => {
    for (let task = waiting.shift(); task; task = waiting.shift()) await carryOut(task)
  }
  await Promise.all([next(), next(), next(), next()])
}

/** Finds the address of a screen by its route or by the end of its route. */
function findAddress(given: string): string {
  const [name = '', ...query] = given
    .replace(/^\//, '')
    .replace(/\.vue$/, '')
    .split('?')
  const routes = [...allRoutes, 'gallery']
  const found = routes.includes(name) ? [name] : routes.filter((route) => `/${route}`.endsWith(`/${name}`))
  const [route] = found
  if (!route || found.length > 1) {
    const similar = found.length ? found : routes.filter((known) => known.includes(name.split('/').at(-1) ?? name))
    throw new Error(
      `${found.length ? 'Several routes end in' : 'There is no route'} "${name}"`
        + (similar.length ? `. Did you mean one of these?\n  ${similar.slice(0, 12).join('\n  ')}` : ''),
    )
  }
  if (route !== 'gallery' && !existsSync(`src/${route}.vue`)) throw new Error(`src/${route}.vue does not exist`)
  return [route, ...query].join('?')
}

async function take(browser: Browser, app: string, view: View, options: Options): Promise<void> {
  mkdirSync('look', { recursive: true })
  const context = await takePhone(browser, {
    viewport: { width: Number(options.width), height: Number(options.height) },
    deviceScaleFactor: 2,
    isMobile: true, // else the text size has no effect
    css: `#simulators{display:none} :root{--text-scale:${Number(options.text) / 100} !important}`,
  })
  context.setDefaultTimeout(30_000)
  const page = await context.newPage()
  const unanswered = tellErrors(page, view)
  try {
    const samples = await sampleQueries(app, view.as)
    if (view.address === view.route && samples[`/${view.route}`] === null)
      console.log(`${view.route} has no sample query for ${view.as}, and may have nothing to show`)
    const date = options.date ? `&date=${options.date}` : ''
    await page.goto(`${app}?as=${view.as}${date}#/${withSample(view.address, samples)}`)
    await page.locator(`[data-route="${view.route}"] .screen__column`).waitFor()
    await page.waitForLoadState('networkidle')
    for (const step of options.tap) await doStep(page, step)
    await page.waitForTimeout(Number(options.wait))
    if (options.full) await showWhole(page)
    await page.screenshot({ path: view.out })
    console.log(view.out)
  } catch (error) {
    await page.screenshot({ path: view.out }).catch(() => undefined)
    const [reason] = (error as Error).message.split('\nCall log')
    console.error(`${view.route} as ${view.as}: ${reason}; what was seen: ${view.out}`)
    for (const address of unanswered) console.error('  without an answer:', address)
    process.exitCode = 1
  } finally {
    await context.close()
  }
}

/** Prints the errors of the page. Gives the addresses that have not answered yet. */
function tellErrors(page: Page, { route, as }: View): ReadonlySet<string> {
  const unanswered = new Set<string>()
  const tell = (...text: unknown[]): void => console.error(`${route} as ${as}:`, ...text)
  page.on('pageerror', ({ message }) => tell('page error:', message))
  page.on('console', (message) => {
    if (message.type() === 'error') tell('console:', message.text())
  })
  page.on('request', (request) => unanswered.add(request.url()))
  page.on('requestfinished', (request) => unanswered.delete(request.url()))
  page.on('response', (response) => {
    if (response.status() === 500) void brokenSource(response).then((text) => text && tell(text))
  })
  return unanswered
}

/** A browser draws no higher window in one piece. Longer lists are cut here. */
const mostHeight = 8_000

/**
 * Makes the window so high that nothing has to be scrolled. It does so in steps, since some parts load only once they
 * are in view.
 */
async function showWhole(page: Page): Promise<void> {
  const { width = 0, height: least = 0 } = page.viewportSize() ?? {}
  let height = least
  for (let hidden = Infinity, before = Infinity; hidden && height < mostHeight; before = hidden) {
    hidden = await page.evaluate(() => {
      const parts = [...document.querySelectorAll('.screen:not(.screen--hidden) *')]
      const scrolled = parts.filter((part) => /auto|scroll/.test(getComputedStyle(part).overflowY))
      return Math.max(0, ...scrolled.map(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight))
    })
    if (hidden === before) break // the rest has a height of its own and does not grow with the window
    height = Math.min(height + hidden, mostHeight)
    await page.setViewportSize({ width, height })
    await page.waitForLoadState('networkidle')
    await page.waitForTimeout(300)
  }
}

/** Vite's error message for a source that it cannot read. */
async function brokenSource(response: { text(): Promise<string> }): Promise<string | undefined> {
  const page = await response.text().catch(() => '')
  const message = /"message":("(?:[^"\\]|\\.)*")/.exec(page)?.[1]
  return message && (JSON.parse(message) as string)
}

async function doStep(page: Page, step: string): Promise<void> {
  const [name = '', text] = step.split(/=(.*)/s)
  if (text !== undefined) {
    await page
      .getByPlaceholder(name)
      .or(page.getByLabel(name))
      .locator('visible=true')
      .last()
      .fill(text, { timeout: 5_000 })
  } else {
    const named = ['button', 'tab', 'checkbox', 'switch', 'link'] as const
    const controls = named.map((role) => page.getByRole(role, { name, exact: true }))
    const control = controls
      .reduce((all, one) => all.or(one))
      .locator('visible=true')
      .last()
    const target = (await control.count())
      ? control
      : page.getByText(name, { exact: true }).locator('visible=true').last()
    await target.click({ timeout: 5_000 })
  }
  await page.waitForTimeout(400) // until movements have ended
  await page.waitForLoadState('networkidle')
}

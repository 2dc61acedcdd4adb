import { mkdirSync } from 'node:fs'
import type { Browser, BrowserContext, Page } from 'playwright-core'
import { pages } from '../src/pages'
import { takePhone } from './phone'
import { setUpWorld, type Watched, type World, worlds } from './spoiltAnswers'

/** Without a leading "/". */
export const allRoutes: readonly string[] = pages.routes.map(({ path }) => path.slice(1))

export const roles = ['guest', 'patient', 'counselor'] as const

interface Window {
  as: string
  world: World
}

/** For each screen the query that opens it with sample data; null if this account has no data for it. */
export const sampleQueries = async (app: string, as: string): Promise<Record<string, string | null>> =>
  (await (await fetch(`${app}local/control/queries?as=${as}`)).json()) as Record<string, string | null>

/** Adds the sample query of the screen to its address. The address's own fields come later, so they win. */
export function withSample(address: string, samples: Readonly<Record<string, string | null>>): string {
  const [route = '', given] = address.split(/\?(.*)/s)
  const query = [samples[`/${route}`], given].filter(Boolean).join('&')
  return query ? `${route}?${query}` : route
}

const limitMs = 20_000

/**
 * Opens one screen after the other in a window of its own and tells what is wrong with them: uncaught errors, an indicator
 * that does not end, an empty page, actions out of sight, sideways scrolling, a screen that can be shifted as a whole, a
 * field that a keyboard leaves no room or an iPhone zooms in on, a control that a screen reader cannot name. Each fault
 * comes with a picture in look/.
 */
export async function checkScreens(
  browser: Browser,
  app: string,
  { as, world }: Window,
  addresses: readonly string[],
): Promise<string[]> {
  const faults: string[] = []
  const samples = await sampleQueries(app, as)
  const context = await takePhone(browser, {
    viewport: { width: 360, height: 740 },
    css: '#simulators{display:none} *,::before,::after{animation:none !important;transition:none !important}',
  })
  context.setDefaultTimeout(60_000)
  await context.addInitScript(setUpWorld, world)
  try {
    let page: Page | undefined
    let startedPage: Page | undefined
    for (const given of addresses) {
      const [route = ''] = given.split('?')
      if (given === route && samples[`/${route}`] === null) continue // this account has no data for the screen
      const address = withSample(given, samples)
      const picture = `look/fault-${route.split('/').at(-1)}-${as}-${world}.png`
      const lookAtScreen = async (): Promise<string[]> => {
        page = await openScreen(page, context, { app, as, address })
        // An app that has just started loads more once the phone is idle.
        const restMs = page === startedPage ? 150 : 1500
        startedPage = page
        const given = { route, limitMs, restMs, hasQuery: address.includes('?'), withLargeTexts: world === 'well' }
        const seen = await within(2 * limitMs, page.evaluate(judgeScreen, given))
        if (seen.length) {
          mkdirSync('look', { recursive: true })
          await page.screenshot({ path: picture, timeout: limitMs })
        }
        return seen
      }
      const leavePage = (): void => {
        void page?.close().catch(() => undefined) // a page that hangs may never close
        page = undefined
      }
      const seen = await lookAtScreen()
        .catch(() => {
          // The page may have reloaded, which it does when a source file changes.
          leavePage()
          return lookAtScreen()
        })
        .catch((error: Error) => [`the page does not answer: ${error.message.split('\n', 1)[0]}`])
      if (seen.length) faults.push([`${route} as ${as}, ${worlds[world]} (${picture}):`, ...seen].join('\n    '))
      // The last back press may have left the app.
      const isClosed = page && (await within(limitMs, closeScreens(page)).catch(() => false))
      if (!isClosed) leavePage()
    }
  } finally {
    await within(limitMs, context.close()).catch(() => undefined)
  }
  return faults
}

/** A running app goes to the next screen, as after a tap; otherwise the app starts with it. */
async function openScreen(
  running: Page | undefined,
  context: BrowserContext,
  { app, as, address }: { app: string; as: string; address: string },
): Promise<Page> {
  if (running) {
    const open = running.evaluate((hash) => {
      location.hash = hash
    }, `#/${address}`)
    await within(limitMs, open)
    return running
  }
  const page = await context.newPage()
  await page.goto(`${app}?as=${as}#/${address}`)
  return page
}

/** Rejects when the work takes too long: a page that hangs never answers. */
async function within<Result>(ms: number, work: Promise<Result>): Promise<Result> {
  let timer: NodeJS.Timeout | undefined
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`nothing for ${ms / 1000} s`)), ms)
  })
  try {
    return await Promise.race([work, end])
  } finally {
    clearTimeout(timer)
  }
}

/** Runs in the page, so it can use nothing of this file. Waits until the screen on top has come to rest, and judges it. */
async function judgeScreen(given: {
  route: string
  limitMs: number
  /** How long nothing may load before the screen counts as finished. */
  restMs: number
  hasQuery: boolean
  withLargeTexts: boolean
}): Promise<string[]> {
  const { watched } = window as unknown as { watched: Watched }
  const { sleep } = watched
  const isSeen = (element: Element) =>
    element.checkVisibility({ visibilityProperty: true }) && element.getBoundingClientRect().width > 0
  const seen = (selector: string, root: ParentNode = document) => [...root.querySelectorAll(selector)].filter(isSeen)
  const describe = (element: Element) =>
    `<${element.tagName.toLowerCase()} class="${element.getAttribute('class') ?? ''}"> ${element.textContent.trim().slice(0, 30)}`
  const top = () => seen('.screen:not(.screen-leave-active)').at(-1)
  /** The loading signs of the top screen. Nobody sees those of the screens below. */
  const indicators = () => [
    ...seen('.notice--loading'),
    ...seen('[role=status][aria-label=加载中], [aria-busy=true], .van-loading, .screen__loading', top() ?? document),
  ]

  const start = performance.now()
  const hasOpened = () =>
    top()?.matches(`[data-route="${given.route}"], :not(.screen--tab)`) || performance.now() - start > 3_000 // some redirect
  const isBlank = (content: HTMLElement) =>
    !content.innerText.trim() && !seen('img, svg, canvas, video, iframe, input', content).length
  /** An empty page may still wait for its code. */
  const hasContent = () => {
    const content = top()?.querySelector<HTMLElement>('.screen__content')
    return content && (!isBlank(content) || performance.now() - start > 3_000)
  }
  let restSince = Infinity
  for (;;) {
    const now = performance.now()
    const isAtRest = !watched.waiting.length && hasOpened() && !indicators().length && hasContent()
    restSince = isAtRest ? Math.min(restSince, now) : Infinity
    if (now - start > given.limitMs || now - restSince > given.restMs) break
    await sleep(30)
  }

  const faults = watched.errors.splice(0).map((error) => `uncaught: ${error}`)
  const content = top()?.querySelector<HTMLElement>('.screen__content')
  if (!content) return [...faults, 'no screen at all']
  const indicator = indicators()[0]
  if (indicator) faults.push(`still loading: ${describe(indicator)}, asked: ${watched.waiting.join(', ') || 'nothing'}`)
  else if (watched.waiting.length && performance.now() - start > given.limitMs)
    faults.push(`without an answer: ${watched.waiting.join(', ')}`)

  const failure = seen('.screen-failure', content)[0]
  if (failure) {
    // Opened without its query, a screen rightly says that there is nothing to open.
    if (given.hasQuery || failure.textContent.includes('重试'))
      faults.push(`cannot be shown: ${failure.textContent.trim()}`)
  } else if (isBlank(content)) faults.push('an empty page')

  const edgeBelow = content.getBoundingClientRect().bottom + 1
  const bar = seen('.action-bar', content).find((element) => element.getBoundingClientRect().bottom > edgeBelow)
  if (bar) faults.push(`its actions are out of sight: ${describe(bar)}`)

  const scrolled = [content, ...seen('*', content)].find(({ scrollTop }) => scrollTop > 0)
  if (scrolled) faults.push(`does not begin at its top: ${describe(scrolled)}`)

  const longer = [document.documentElement, content.parentElement].find(
    (frame) => frame && frame.scrollHeight > frame.clientHeight + 1,
  )
  if (longer) faults.push('can be shifted as a whole, since something lies below its edge')

  const readAloud =
    'button, a[href], [role=button], [role=link], [role=tab], [role=radio], [role=checkbox], [role=switch]'
  const silent = seen(`${readAloud}, input, textarea, iframe, [role=radiogroup], [role=slider]`, top()).find(
    (control) => {
      const { title, placeholder, labels } = control as HTMLInputElement
      const said = [control.getAttribute('aria-label'), control.getAttribute('aria-labelledby'), title, placeholder]
      if (control.matches(readAloud))
        for (const part of [control, ...control.querySelectorAll('[alt], [aria-label]')])
          said.push(part.textContent.trim(), part.getAttribute('alt'), part.getAttribute('aria-label'))
      return !labels?.length && !control.closest('[aria-hidden=true]') && !said.some(Boolean)
    },
  )
  if (silent && given.withLargeTexts) faults.push(`has no name for a screen reader: ${describe(silent)}`)
  const small = seen('input:not([type=radio], [type=checkbox], [type=range]), textarea', top()).find(
    (field) => parseFloat(getComputedStyle(field).fontSize) < 16,
  )
  if (small) faults.push(`an iPhone zooms in on what is typed: ${describe(small)}`)
  const nested = seen(`:is(${readAloud}) :is(${readAloud})`, top())[0]
  if (nested) faults.push(`is a control within another one: ${describe(nested)}`)

  const tooWide = () => {
    for (const animation of document.getAnimations())
      if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish()
    if (content.scrollWidth <= content.clientWidth + 1) return undefined
    const edge = content.getBoundingClientRect().right + 1
    return seen('*', content).findLast((element) => element.getBoundingClientRect().right > edge) ?? content
  }
  const wide = tooWide()
  if (wide) faults.push(`scrolls sideways: ${describe(wide)}`)
  else if (given.withLargeTexts) {
    document.documentElement.style.setProperty('--text-scale', '1.6')
    await sleep(50)
    const wideText = tooWide()
    if (wideText) faults.push(`scrolls sideways with large texts: ${describe(wideText)}`)
    const field = seen('input:not([type=radio]), textarea', content).at(-1)
    if (field) {
      const keyboardPx = 440
      const { style } = document.documentElement
      for (const room of ['--keyboard-height', '--keyboard-pan']) style.setProperty(room, `${keyboardPx}px`)
      field.scrollIntoView({ block: 'nearest' })
      const above = seen('.action-bar', content).find((actions) => !actions.contains(field))
      const edge = Math.min(innerHeight - keyboardPx, above?.getBoundingClientRect().top ?? Infinity)
      if (field.getBoundingClientRect().top > edge - 20)
        faults.push(`what is typed is out of sight above a keyboard: ${describe(field)}`)
      for (const room of ['--keyboard-height', '--keyboard-pan']) style.removeProperty(room)
    }
    if (!wideText) document.documentElement.style.setProperty('--text-scale', '1')
  }
  return faults
}

/** Closes every screen and dialog above the tabs. Gives false if some stay, and the app has to start anew. */
function closeScreens(page: Page): Promise<boolean> {
  return page.evaluate(async () => {
    const { watched } = window as unknown as { watched: Watched }
    document.documentElement.style.setProperty('--text-scale', '1')
    const top = () => [...document.querySelectorAll('dialog[open], .screen:not(.screen--tab)')].at(-1)
    const asked = new Set<string>()
    for (let press = 0; press < 5; press++) {
      const open = top()
      if (!open) return true
      if (open.matches('dialog')) {
        // The first button is the way out. If the same question comes again, the last one is tried.
        const buttons = [...open.querySelectorAll('button')]
        buttons.at(asked.has(open.textContent) ? -1 : 0)?.click()
        asked.add(open.textContent)
      } else history.back()
      for (let wait = 0; wait < 25 && top() === open; wait++) await watched.sleep(20)
    }
    return !top()
  })
}

import type { Locator, Page } from 'playwright-core'

/** Somebody who finds everything on the phone by its text or label. Each action waits until it can be done. */
export interface Person {
  readonly page: Page
  /** Taps what has this text or label. If there are several, the last one lies in front. */
  tap(name: string | RegExp): Promise<void>
  /** Types into the field with this label or placeholder, in place of what stands there. */
  type(name: string, text: string): Promise<void>
  /** Gives a photo, of one pixel, to the button that asks for one. */
  pick(name: string): Promise<void>
  /** Waits until this can be read. */
  sees(text: string | RegExp): Promise<void>
  back(times?: number): Promise<void>
}

const patienceMs = 30_000

export const photo = {
  name: 'photo.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

/** What somebody can do and see on this page. */
export function handOver(page: Page): Person {
  const exact = true
  /** The last match that the user can see. Covered screens and titles of screens do not count. */
  const inFront = (found: Locator) =>
    found.and(page.locator(':not([inert] *, main, h1)')).locator('visible=true').last()
  const named = (name: string | RegExp) =>
    inFront(
      typeof name === 'string'
        ? page.getByText(name, { exact }).or(page.locator(`[aria-label="${name}"]`))
        : page.getByText(name),
    )
  const field = (name: string) =>
    inFront(page.getByPlaceholder(name, { exact }).or(page.getByRole('textbox', { name, exact })))
  const tap: Person['tap'] = async (name) => {
    await soon((timeout) => named(name).click({ trial: true, timeout }))
    // Never repeated: on a busy machine a tap may work although its time runs out.
    await named(name).click({ timeout: patienceMs })
  }

  return {
    page,
    tap,
    type: (name, text) => soon((timeout) => field(name).fill(text, { timeout })),
    async pick(name) {
      const chooser = page.waitForEvent('filechooser', { timeout: patienceMs })
      await tap(name)
      await (await chooser).setFiles(photo)
    },
    sees: (text) => inFront(page.getByText(text)).waitFor({ timeout: patienceMs }),
    async back(times = 1) {
      for (let press = 0; press < times; press++) await page.goBack()
    },
  }
}

/** Tries again every few seconds, since a new screen may have covered what was found first. */
async function soon(act: (timeoutMs: number) => Promise<void>): Promise<void> {
  const end = Date.now() + patienceMs
  for (;;) {
    try {
      return await act(3_000)
    } catch (error) {
      if (Date.now() > end) throw error
    }
  }
}

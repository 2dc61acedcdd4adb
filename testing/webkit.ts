import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { writeFile } from 'node:fs/promises'
import { type AddressInfo, createServer } from 'node:net'
import { onTestFinished, vi } from 'vitest'
import { type Person, photo } from './person'
import { choices, homeZone } from './phone'

/** Somebody with a phone of any engine. Playwright steers only Chromium here, so they can do less than a `Person`. */
export interface OtherPerson extends Pick<Person, 'type' | 'pick'> {
  tap(name: string): Promise<void>
  /** Runs in the page, so it can use nothing of the test. */
  evaluate<Result>(script: () => Result): Promise<Result>
  takePicture(path: string): Promise<unknown>
}

const size = { width: 390, height: 844 }

const soon = <Result>(act: () => Promise<Result>): Promise<Result> => vi.waitFor(act, { timeout: 30_000 })

/** The engine of iPhones, steered by WebDriver on a screen of its own. It closes with the test. */
export async function openWebKit(address: string): Promise<OtherPerson> {
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', `${size.width}x${size.height}x24`], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })
  onTestFinished(() => void screen.kill()) // the browser ends with it
  const [display] = (await once(screen.stdio[3]!, 'data')) as [Buffer]
  const port = await freePort()
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    env: { ...process.env, DISPLAY: `:${String(display).trim()}`, LC_ALL: 'zh_CN.UTF-8', TZ: homeZone },
    stdio: 'ignore',
  })
  onTestFinished(() => void driver.kill())

  async function call<Answer>(method: string, path: string, given?: object): Promise<Answer> {
    const answer = await fetch(`http://127.0.0.1:${port}/session${path}`, { method, body: JSON.stringify(given) })
    const { value } = (await answer.json()) as { value: Answer }
    if (!answer.ok) throw new Error(`${path}: ${JSON.stringify(value)}`)
    return value
  }
  const browser = { 'webkitgtk:browserOptions': { args: ['--automation', '--full-screen'] } }
  const { sessionId } = await soon(() =>
    call<{ sessionId: string }>('POST', '', { capabilities: { alwaysMatch: browser } }),
  )
  const act = <Answer>(name: string, given = {}) => call<Answer>('POST', `/${sessionId}/${name}`, given)
  const evaluate = <Result>(script: (given: string) => Result, given = '') =>
    act<Result>('execute/sync', { script: `return (${script})(...arguments)`, args: [given] })

  /** Finds an element and ends all animations, since a tap would miss what still moves. */
  async function find(path: string): Promise<string> {
    const [id = ''] = Object.values(await act<object>('element', { using: 'xpath', value: path }))
    await evaluate(async () => {
      await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))) // some begin only now
      for (const movement of document.getAnimations())
        if (movement.effect?.getComputedTiming().endTime !== Infinity) movement.finish()
    })
    return id
  }
  const tap = (name: string) =>
    soon(async () => {
      const named = `(//*[normalize-space()="${name}" or @aria-label="${name}"])[last()]`
      const id = await find(`${named}/ancestor-or-self::*[self::button or self::label or @role][1]`)
      await act(`element/${id}/click`)
    })

  await act('window/rect', size)
  // The storage can be filled only on a page of the app's own address. This is the smallest one.
  await act('url', { url: new URL('/local/control', address) })
  await evaluate((given) => sessionStorage.setItem('simulated-choices', given), choices)
  await act('url', { url: address })

  return {
    tap,
    type: (name, text) =>
      soon(async () => {
        const field = `(//*[@placeholder="${name}" or @aria-label="${name}"])[last()]`
        const id = await find(field)
        await evaluate(clear, field)
        await act(`element/${id}/value`, { text })
      }),
    async pick(name) {
      await evaluate((content) => {
        HTMLInputElement.prototype.click = function () {
          const chosen = new DataTransfer()
          const bytes = Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0))
          chosen.items.add(new File([bytes], 'photo.png', { type: 'image/png' }))
          this.files = chosen.files
          this.dispatchEvent(new Event('change'))
        }
      }, photo.buffer.toString('base64'))
      await tap(name)
    },
    evaluate,
    takePicture: async (path) => writeFile(path, await call<string>('GET', `/${sessionId}/screenshot`), 'base64'),
  }
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  await once(server, 'close')
  return port
}

/** Empties a field. The driver's own `clear` leaves some texts as they are. */
function clear(path: string): void {
  const { singleNodeValue: field } = document.evaluate(path, document, null, XPathResult.FIRST_ORDERED_NODE_TYPE)
  Object.assign(field!, { value: '' }).dispatchEvent(new Event('input'))
}

import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { closeSync, mkdirSync, openSync, readFileSync } from 'node:fs'
import { createServer as createHttpServer } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import { chromium } from 'playwright-core'
import { createServer } from 'vite'
import { homeZone } from '../testing/phone'
import { findChromium, launchOptions } from './chromium'

/** The running app and a browser to open it in. */
interface LookServer {
  app: string
  browser: string
}

const idleMs = 10 * 60_000
const startLimitMs = 60_000
const log = 'look/server.log'

/** A server that runs from an older version is replaced. */
const version = createHash('sha256')
  .update(['scripts/lookServer.ts', 'package-lock.json'].map((file) => readFileSync(file, 'utf8')).join())
  .digest('hex')
/** Each checkout has a port of its own. Only one server can hold it. */
const port = 20_000 + (createHash('sha256').update(process.cwd()).digest().readUInt16BE() % 10_000)

/** Gives the server that all pictures of this checkout share. It is started if it does not run. */
export async function reachLookServer(): Promise<LookServer> {
  let limit = Date.now() + startLimitMs
  let isStarted = false
  while (Date.now() < limit) {
    const answer = await fetch(`http://127.0.0.1:${port}/${version}`).catch(() => undefined)
    if (answer?.ok) return (await answer.json()) as LookServer
    if (answer?.status === 500) throw new Error(await answer.text())
    if (!answer && !isStarted) {
      isStarted = true
      process.env.CHROMIUM_PATH = findChromium() // installs a missing one here, where the user sees it
      limit = Date.now() + startLimitMs
      startApart()
    }
    await sleep(100)
  }
  throw new Error(`The server for pictures does not start; see ${log}`)
}

function startApart(): void {
  mkdirSync('look', { recursive: true })
  const output = openSync(log, 'a')
  spawn(process.execPath, ['scripts/run.js', 'lookServer'], {
    detached: true,
    stdio: ['ignore', output, output],
  }).unref()
  closeSync(output)
}

/** Serves the app from its sources as they are at each moment. It ends after some minutes without a request. */
export default async function serve(): Promise<void> {
  let lastUse = Date.now()
  let started: Promise<() => LookServer> | undefined

  const control = createHttpServer((request, response) => {
    lastUse = Date.now()
    if (request.url !== `/${version}`) {
      response.writeHead(410).end(() => process.exit())
      return
    }
    started?.then(
      (places) => response.end(JSON.stringify(places())),
      (error: unknown) => response.writeHead(500).end(String(error), () => process.exit(1)),
    )
  })
  control.once('error', () => process.exit()) // another server was faster
  await new Promise<void>((resolve) => {
    control.listen(port, '127.0.0.1', resolve)
  })
  started = start()
  started.catch(() => undefined) // the next request gets the reason
  setInterval(() => {
    if (Date.now() - lastUse > idleMs) process.exit()
  }, 10_000)
  await new Promise(() => undefined)
}

async function start(): Promise<() => LookServer> {
  process.env.TZ = homeZone
  const browser = await chromium.launchServer(launchOptions())
  process.once('exit', () => browser.process().kill())
  // A cache of its own, so that a running `npm start` does not lose its files.
  const vite = await createServer({
    mode: 'development',
    logLevel: 'error',
    cacheDir: 'node_modules/.vite-look',
    server: { port: 0, host: '127.0.0.1', watch: { ignored: ['**/look/**', '**/dist/**'] } },
  })
  await vite.listen()
  return () => ({ app: vite.resolvedUrls?.local[0] ?? '', browser: browser.wsEndpoint() })
}

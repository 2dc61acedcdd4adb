import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import type { TestProject } from 'vitest/node'
import { launchOptions } from '../scripts/chromium'
import { homeZone } from './phone'

/** Builds the app with sample data once, and serves it and one browser to all browser tests. */
export default async function serveApp(project: TestProject): Promise<() => Promise<void>> {
  const outDir = 'dist/e2e'
  process.env.TZ = homeZone
  const browser = chromium.launchServer(launchOptions())
  // Names in the errors that a test finds stay readable.
  await build({ mode: 'development', logLevel: 'warn', build: { outDir, emptyOutDir: true, minify: false } })
  const server = await preview({
    mode: 'development',
    logLevel: 'warn',
    build: { outDir },
    preview: { port: 0, host: '127.0.0.1' },
  })
  const address = server.httpServer.address()
  if (!address || typeof address === 'string') throw new Error('the preview server gave no port')
  const appUrl = `http://127.0.0.1:${address.port}/`
  await fetch(`${appUrl}local/control`) // the local servers take sockets once they have loaded
  project.provide('appUrl', appUrl)
  project.provide('browserUrl', (await browser).wsEndpoint())
  return async () => {
    await (await browser).close()
    await server.close()
  }
}

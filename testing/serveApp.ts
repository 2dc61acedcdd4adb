import { build, preview } from 'vite'
import type { TestProject } from 'vitest/node'

/** Builds the app with sample data and serves it for the browser tests. */
export default async function serveApp(project: TestProject): Promise<() => Promise<void>> {
  const outDir = 'dist/e2e'
  await build({ mode: 'development', logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  const server = await preview({
    mode: 'development',
    logLevel: 'warn',
    build: { outDir },
    preview: { port: 0, host: '127.0.0.1' },
  })
  const address = server.httpServer.address()
  if (!address || typeof address === 'string') throw new Error('the preview server gave no port')
  project.provide('appUrl', `http://127.0.0.1:${address.port}/`)
  return () => server.close()
}

import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { onTestFinished } from 'vitest'
import { Line } from './line'
import { createPlugins, type Plugins } from './plugins'
import { type Post, post, type System } from './post'
import { type Answer, headersOf, send } from './send'
import { startScript } from './startScript'

interface Call {
  pluginId: string
  methodName: string
  options: never
}

/**
 * Stands in for the native shell, for a page in any browser. It gives out the app's files, and it answers Capacitor's own script
 * as the native sources do. The app's servers have another address, as real ones have, so every request leaves through the shell.
 * It closes with the test.
 */
export async function openShell(system: System, appUrl: string): Promise<{ url: string; line: Line }> {
  const line = new Line()
  const files = new Map<string, Buffer>()
  const plugins: Plugins = {
    ...createPlugins(system, files),
    CapacitorHttp: { request: (request: Post) => post(system, request, line) },
  }

  const server = createServer((request, response) => {
    answer(request).then(
      ({ status, headers, body }) => response.writeHead(status, headers).end(body),
      () => response.destroy(),
    )
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => {
    server.close()
    server.closeAllConnections()
  })
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const names = Object.entries(plugins).map(([name, methods]) => [name, Object.keys(methods)])
  const script = `<script>${startScript(system, url, Object.fromEntries(names))}</script>`

  async function answer(request: IncomingMessage): Promise<Answer> {
    const { pathname, searchParams } = new URL(request.url ?? '', url)
    if (pathname === '/shell') return { status: 200, headers: {}, body: await call(JSON.parse(await text(request))) }
    if (pathname === '/_capacitor_http_interceptor_') {
      await line.reach()
      const address = searchParams.get('u') ?? ''
      if (system === 'ios' && /[^!-~]/.test(address)) throw new Error('no address') // for `URL(string:)` before iOS 17
      return send(address, { headers: headersOf(request) })
    }
    const file = files.get(decodeURIComponent(pathname).replace('/_capacitor_file_', ''))
    return file ? { status: 200, headers: { 'content-type': 'image/png' }, body: file } : appFile(request)
  }

  async function call({ options, ...named }: Call): Promise<string> {
    const method = plugins[named.pluginId]?.[named.methodName]
    if (!method) return '' // `addListener` and `removeListener`: no plug-in has events here
    try {
      return JSON.stringify({ ...named, success: true, data: await method(options) })
    } catch (error) {
      return JSON.stringify({ ...named, success: false, error: { message: String(error) } })
    }
  }

  /** Gives a file of the app. The page gets the shell's script, and the servers an address other than the page's. */
  async function appFile(request: IncomingMessage): Promise<Answer> {
    const file = await send(new URL(request.url ?? '', appUrl).href, { headers: headersOf(request) })
    const type = file.headers['content-type']
    if (type?.includes('html')) file.body = String(file.body).replace('<head>', (head) => head + script)
    if (type?.includes('javascript')) file.body = String(file.body).replace(/(?<=["'`])\/(?=local\/)/g, appUrl)
    return file
  }

  return { url, line }
}

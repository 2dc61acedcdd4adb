import type { Server, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { type Connect, createServer, type Plugin } from 'vite'
import type { LocalServers } from './core/localServers'

const folder = import.meta.dirname

/** Loads a file of this folder together with what it imports. The module stays the same until a source changes. */
type Load = (file: string) => Promise<unknown>

interface ServerModules {
  createLocalServers(): LocalServers
  /** Serves the app's WebSockets. The returned function ends them. */
  attachSockets(httpServer: Server, servers: LocalServers): () => void
}

/**
 * Puts the local servers on the port of `vite` and of `vite preview`. A change of their sources starts them afresh at the
 * next request; POST /local/reset does so at any time.
 */
export function localServers(): Plugin {
  return {
    name: 'local-servers',
    configureServer(server) {
      mount(server.middlewares, server.httpServer as Server | null, (file) => server.ssrLoadModule(join(folder, file)))
    },
    configurePreviewServer({ middlewares, httpServer, config: { root, resolve } }) {
      // A preview serves files only; the sources of the servers need a Vite of their own.
      const loader = createServer({
        configFile: false,
        root,
        resolve: { alias: resolve.alias },
        appType: 'custom',
        optimizeDeps: { noDiscovery: true },
        server: { middlewareMode: true, ws: false, watch: null },
      })
      mount(middlewares, httpServer as Server, async (file) => (await loader).ssrLoadModule(join(folder, file)))
      httpServer.once('close', () => {
        void loader.then((vite) => vite.close())
      })
    },
  }
}

/**
 * Breaks a connection, as a fault has ordered. Browsers repeat a request that gets no answer at all, so an answer
 * begins first.
 */
function cutOff(response: ServerResponse): void {
  response.writeHead(200, { 'content-length': 1 })
  response.flushHeaders()
  setImmediate(() => response.destroy())
}

function mount(middlewares: Connect.Server, httpServer: Server | null, load: Load) {
  let running: { from: unknown; servers: LocalServers; detachSockets?: () => void } | undefined

  async function currentServers(): Promise<LocalServers> {
    const { createLocalServers } = (await load('core/localServers.ts')) as ServerModules
    const { attachSockets } = (await load('hub/sockets.ts')) as ServerModules
    if (running?.from !== createLocalServers) {
      running?.detachSockets?.()
      const servers = createLocalServers()
      const detachSockets = httpServer ? attachSockets(httpServer, servers) : undefined
      running = { from: createLocalServers, servers, detachSockets }
    }
    return running.servers
  }

  const listener = getRequestListener(
    async (request, { outgoing }) => {
      if (new URL(request.url).pathname === '/local/reset') {
        if (running) running.from = undefined
        return new Response(null, { status: 204 })
      }
      const servers = await currentServers()
      try {
        return await servers.fetch(request)
      } catch {
        cutOff(outgoing as ServerResponse)
        return RESPONSE_ALREADY_SENT
      }
    },
    { overrideGlobalObjects: false },
  )

  middlewares.use((request, response, next) => {
    if (request.url?.startsWith('/local/')) void listener(request, response)
    else next()
  })
  // Sockets may come before the first request. Vite has already reported a source that does not load.
  httpServer?.once('listening', () => {
    currentServers().catch(() => undefined)
  })
}

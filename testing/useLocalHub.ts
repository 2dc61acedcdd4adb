import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { LocalServers } from '../server/core/localServers'
import { attachSockets } from '../server/hub/sockets'

/** A browser's socket tells of a failure, but throws nothing where nobody listens. */
class BrowserSocket extends WebSocket {
  constructor(...given: ConstructorParameters<typeof WebSocket>) {
    super(...given)
    this.on('error', () => {})
  }
}

/**
 * The sockets of a test's local servers, at `origin` on a port of their own; sample people reply at once. Comes after
 * `useLocalServers`, whose servers it takes:
 *
 *     const servers = useLocalServers()
 *     const hub = useLocalHub(servers)
 *     beforeEach(() => { Object.assign(envConfig, { chatServerUrl: `${hub.origin}/local/chathub` }) })
 */
export function useLocalHub(servers: LocalServers): { origin: string } {
  const hub = { origin: '' }
  let close: () => void

  beforeEach(async () => {
    vi.stubGlobal('WebSocket', BrowserSocket) // the official client wants to send headers with it
    const httpServer = createServer()
    const detach = attachSockets(httpServer, servers, { replyAfterMs: 5 })
    await new Promise<void>((resolve) => httpServer.listen(0, '127.0.0.1', resolve))
    hub.origin = `http://127.0.0.1:${(httpServer.address() as AddressInfo).port}`
    close = () => {
      detach()
      httpServer.close()
    }
  })
  afterEach(() => {
    close()
    vi.unstubAllGlobals()
  })
  return hub
}

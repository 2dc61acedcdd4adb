import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { LocalServers } from '../server/core/localServers'
import { attachSockets } from '../server/hub/sockets'

/** The test's socket throws if nobody listens to its errors. A browser's does not, so this one listens. */
class BrowserSocket extends WebSocket {
  constructor(...given: ConstructorParameters<typeof WebSocket>) {
    super(...given)
    this.on('error', () => {})
  }
}

/**
 * Adds the chat hub and other sockets to a test's local servers. They run on a port of their own, at `origin`, and sample
 * people reply at once. To be called after `useLocalServers`:
 *
 *     const servers = useLocalServers()
 *     const hub = useLocalHub(servers)
 *     beforeEach(() => { Object.assign(envConfig, { chatServerUrl: `${hub.origin}/local/chathub` }) })
 */
export function useLocalHub(servers: LocalServers): { origin: string } {
  const hub = { origin: '' }
  let close: () => void

  beforeEach(async () => {
    vi.stubGlobal('WebSocket', BrowserSocket) // the hub's client gives its socket headers, which a browser's cannot take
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

import { type IncomingMessage, type Server, STATUS_CODES } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import type { LocalServers } from '../core/localServers'
import { ChatHub } from './chatHub'
import { liveRoomsOf } from './liveRooms'
import { servePushes } from './pushes'

interface Options {
  /** How long people who have never been online take to reply to a chat message. */
  replyAfterMs?: number
}

const hubPath = '/local/chathub'
const livePath = '/local/live'
const pushPath = '/local/push'

/**
 * Serves the app's WebSockets: the chat hub, the live comments and the push messages. The returned function ends them.
 */
export function attachSockets(
  httpServer: Server,
  servers: LocalServers,
  { replyAfterMs = 1500 }: Options = {},
): () => void {
  const sockets = new WebSocketServer({ noServer: true })
  const hub = new ChatHub(servers, replyAfterMs)

  /** Returns the HTTP status of a refusal, or the function that serves the socket. */
  const admit = ({ headers }: IncomingMessage, path: string, query: string): number | ((socket: WebSocket) => void) => {
    const origin = `http://${headers.host}`
    if (path === livePath) return (socket) => liveRoomsOf(servers.world).accept(socket, origin)
    // Browsers cannot set a header on a socket, so they send the token in the address.
    const token = new URLSearchParams(query).get('access_token') ?? headers.authorization?.replace(/^Bearer /, '') ?? ''
    const user = servers.userOf(token)
    if (!user) return 401
    if (path === pushPath) return (socket) => servePushes(socket, user, servers.world)
    return (socket) => hub.accept(socket, user, origin)
  }

  async function upgrade(request: IncomingMessage, connection: Duplex, head: Buffer) {
    const [path = '', query = ''] = (request.url ?? '').split('?')
    if (![hubPath, livePath, pushPath].includes(path)) return // another socket, such as Vite's own
    connection.on('error', () => connection.destroy())

    const { delayMs, offline, status } = servers.faults.take('/connect') ?? {}
    if (delayMs) await new Promise((resolve) => setTimeout(resolve, delayMs))
    if (offline) return connection.destroy()
    const admitted = status ?? admit(request, path, query)
    if (typeof admitted === 'number') {
      connection.end(`HTTP/1.1 ${admitted} ${STATUS_CODES[admitted]}\r\nConnection: close\r\n\r\n`)
      return
    }
    sockets.handleUpgrade(request, connection, head, (socket) => {
      socket.on('error', () => socket.terminate())
      admitted(socket)
    })
  }

  const listener = (...given: Parameters<typeof upgrade>) => void upgrade(...given)
  httpServer.on('upgrade', listener)
  return () => {
    httpServer.off('upgrade', listener)
    hub.close()
    for (const socket of sockets.clients) socket.terminate()
  }
}

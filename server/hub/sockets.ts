import { type IncomingMessage, type Server, STATUS_CODES } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import type { LocalServers } from '../localServers'
import { ChatHub } from './chatHub'
import { liveRoomsOf } from './liveRooms'

interface Options {
  /** How long people who are not online take to reply to a chat message. */
  replyAfterMs?: number
}

/** Answers the WebSockets of the app, the chat hub at /local/chathub and live comments at /local/live, until its result is called. */
export function attachSockets(httpServer: Server, servers: LocalServers, { replyAfterMs = 1500 }: Options = {}): () => void {
  const sockets = new WebSocketServer({ noServer: true })
  const hub = new ChatHub(servers, replyAfterMs)

  /** Gives the status of a refusal, or what serves the socket. */
  const admit = ({ headers }: IncomingMessage, { pathname, searchParams }: URL): number | ((socket: WebSocket) => void) => {
    if (pathname === '/local/live') return (socket) => liveRoomsOf(servers.world).accept(socket)
    // A browser cannot set a header on a socket.
    const token = searchParams.get('access_token') ?? headers.authorization?.replace(/^Bearer /, '') ?? ''
    const user = servers.userOf(token)
    return user ? (socket) => hub.accept(socket, user, `http://${headers.host}`) : 401
  }

  async function upgrade(request: IncomingMessage, connection: Duplex, head: Buffer) {
    const url = new URL(request.url ?? '', 'http://localhost')
    if (url.pathname !== '/local/chathub' && url.pathname !== '/local/live') return // Vite's own, for example
    connection.on('error', () => connection.destroy())

    const { delayMs, offline, status } = servers.faults.take('/connect') ?? {}
    if (delayMs) await new Promise((resolve) => setTimeout(resolve, delayMs))
    if (offline) return connection.destroy()
    const admitted = status ?? admit(request, url)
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

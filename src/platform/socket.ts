import type { Off } from './events'
import { networkTimeout } from './http'

export interface Socket {
  /** Throws when the socket is not open, so that no text is lost unseen. */
  send(text: string): void
  close(): void
  onOpen(listener: () => void): Off
  onMessage(listener: (text: string) => void): Off
  /** Also called after a failed connection and after `close()`. */
  onClose(listener: () => void): Off
  onError(listener: () => void): Off
}

/** Connects at once; a connection that does not stand within the time-out (ms) fails and closes. */
export function openSocket(url: string, { timeout = networkTimeout.connectSocket }: { timeout?: number } = {}): Socket {
  const socket = new WebSocket(new URL(url, location.href).href.replace(/^http/, 'ws'))
  const timer = setTimeout(() => {
    if (socket.readyState === WebSocket.CONNECTING) socket.close()
  }, timeout)
  socket.addEventListener('close', () => clearTimeout(timer))

  const on = (event: 'open' | 'message' | 'close' | 'error', listener: (event: Event) => void): Off => {
    socket.addEventListener(event, listener)
    return () => socket.removeEventListener(event, listener)
  }
  return {
    send(text) {
      if (socket.readyState !== WebSocket.OPEN) throw new Error('socket:fail not open')
      socket.send(text)
    },
    close: () => socket.close(),
    onOpen: (listener) => on('open', () => listener()),
    onMessage: (listener) => on('message', (event) => listener((event as MessageEvent<string>).data)),
    onClose: (listener) => on('close', () => listener()),
    onError: (listener) => on('error', () => listener()),
  }
}

/**
 * A `WebSocket` class for packages that open their sockets themselves. When `signal` aborts, all its sockets close at once.
 * A socket that is still connecting would otherwise keep the browser from connecting to the same server for up to four
 * minutes.
 */
export function socketUntil(signal: AbortSignal): typeof WebSocket {
  return class extends WebSocket {
    constructor(...given: ConstructorParameters<typeof WebSocket>) {
      super(...given)
      signal.addEventListener('abort', () => this.close())
    }
  }
}

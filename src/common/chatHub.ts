import { socketUntil } from '@/platform/socket'
import type { HubCalls, HubEvents } from './chatTypes'
import { startLimitMs } from './keepConnected'

/** One connection to the chat hub, which ends for good when it closes. */
export interface ChatHub {
  /** Ends when the hub has carried the method out. */
  call<Method extends keyof HubCalls>(method: Method, ...given: HubCalls[Method]): Promise<void>
}

export interface ChatHubOptions {
  url: string
  token: string
  /** Closes the connection, however far it has come; nothing more is heard of it. */
  signal: AbortSignal
  onEvent: <Name extends keyof HubEvents>(name: Name, payload: HubEvents[Name]) => void
  onClose: (error?: Error) => void
}

const hubEvents: readonly (keyof HubEvents)[] = ['ResponseEventAsync', 'ReceiveEventAsync', 'ReceiveRobotEventAsync']

export async function openChatHub({ url, token, signal, onEvent, onClose }: ChatHubOptions): Promise<ChatHub> {
  const { HttpTransportType, HubConnectionBuilder, LogLevel } = await import('@microsoft/signalr')
  signal.throwIfAborted()
  const options = {
    accessTokenFactory: () => token,
    transport: HttpTransportType.WebSockets,
    timeout: startLimitMs, // limits the first request, which goes on after `signal` aborts
    WebSocket: socketUntil(signal), // the package's types leave it out
  }
  const connection = new HubConnectionBuilder().withUrl(url, options).configureLogging(LogLevel.Error).build()
  for (const name of hubEvents) connection.on(name, (payload) => signal.aborted || onEvent(name, payload))
  connection.onclose(onClose)
  signal.addEventListener('abort', () => void connection.stop())
  await connection.start()
  return { call: (method, ...given) => connection.invoke(method, ...given) }
}

/** Whether a start has failed because the hub does not take the token; the package tells it in the message alone. */
export function isRefusedToken(error: unknown): boolean {
  return String(error).includes("Status code '401'")
}

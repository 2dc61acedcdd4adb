import type { HubConnection } from '@microsoft/signalr'
import type { HubCalls, HubEvents } from './chatTypes'

/** One connection to the chat hub, which ends for good when it closes. */
export interface ChatHub {
  start(): Promise<void>
  /** Ends when the hub has carried the method out. */
  call<Method extends keyof HubCalls>(method: Method, ...given: HubCalls[Method]): Promise<void>
  /** Ends when the connection is closed; one that is still being made closes as soon as it stands. */
  stop(): Promise<void>
}

export interface ChatHubOptions {
  url: string
  token: string
  onEvent: <Name extends keyof HubEvents>(name: Name, payload: HubEvents[Name]) => void
  onClose: (error?: Error) => void
}

const hubEvents: readonly (keyof HubEvents)[] = ['ResponseEventAsync', 'ReceiveEventAsync', 'ReceiveRobotEventAsync']
/** A server that does not answer would otherwise hold up the next try for minutes. */
const negotiationLimitMs = 20_000

export function createChatHub({ url, token, onEvent, onClose }: ChatHubOptions): ChatHub {
  let connection: HubConnection | undefined
  let isStopped = false

  return {
    async start() {
      const { HttpTransportType, HubConnectionBuilder, LogLevel } = await import('@microsoft/signalr')
      if (isStopped) throw new Error('The connection was stopped before it was made')
      connection = new HubConnectionBuilder()
        .withUrl(url, {
          accessTokenFactory: () => token,
          transport: HttpTransportType.WebSockets,
          timeout: negotiationLimitMs,
        })
        .configureLogging(LogLevel.Error)
        .build()
      for (const name of hubEvents) connection.on(name, (payload) => onEvent(name, payload))
      connection.onclose(onClose)
      await connection.start()
    },
    async call(method, ...given) {
      if (!connection) throw new Error('The connection is not open')
      await connection.invoke(method, ...given)
    },
    async stop() {
      isStopped = true
      await connection?.stop()
    },
  }
}

/** Whether a start has failed because the hub does not take the token; the package tells it in the message alone. */
export function isRefusedToken(error: unknown): boolean {
  return String(error).includes("Status code '401'")
}

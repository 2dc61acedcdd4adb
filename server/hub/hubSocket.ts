import type { WebSocket } from 'ws'

/** Ends every record of the protocol. */
const separator = '\u001e'
const messageType = { invocation: 1, completion: 3, streamInvocation: 4, ping: 6, close: 7 }
const pingEveryMs = 15_000

export interface HubClient {
  /** Raises an event in the client. */
  send(event: string, argument: unknown): void
  /** Breaks the connection without a word, like a lost network. */
  drop(): void
  /** Lets nothing pass any more, while the connection stays open: the phone has changed its network. */
  silence(): void
}

interface HubService {
  /** Runs before the handshake is answered. */
  onHandshake(): Promise<void>
  /** Carries out a method that the client calls; what it throws reaches the client as the call's failure. */
  onCall(method: string, given: unknown[]): Promise<void>
}

/** The first record is the handshake's, with `protocol` and `version`; every later one has a type. */
interface Message {
  protocol?: string
  version?: number
  type?: number
  target?: string
  arguments?: unknown[]
  invocationId?: string
}

/** The server's side of the SignalR hub protocol: JSON, version 1, over one WebSocket. */
export function serveHubClient(socket: WebSocket, { onHandshake, onCall }: HubService): HubClient {
  let isReady = false
  let partialRecord = ''
  let handled = Promise.resolve()
  let pingsUnheard = 0
  let isSilent = false

  const send = (message: object) => {
    if (socket.readyState === socket.OPEN && !isSilent) socket.send(JSON.stringify(message) + separator)
  }
  const ping = setInterval(() => {
    if (++pingsUnheard > 2) socket.terminate()
    else send({ type: messageType.ping })
  }, pingEveryMs)

  socket.on('close', () => clearInterval(ping))
  socket.on('message', (data) => {
    if (isSilent) return
    pingsUnheard = 0
    const records = (partialRecord + String(data)).split(separator)
    partialRecord = records.pop() ?? ''
    for (const record of records) {
      // A client's calls are carried out one after the other.
      handled = handled
        .then(() => handle(record))
        .catch((error: unknown) => {
          send({ type: messageType.close, error: String(error) })
          socket.close()
        })
    }
  })

  async function handle(record: string): Promise<void> {
    if (socket.readyState !== socket.OPEN) return
    const message = JSON.parse(record) as Message
    if (!isReady) return shakeHands(message)
    if (message.type === messageType.close) socket.close()
    if (message.type !== messageType.invocation && message.type !== messageType.streamInvocation) return

    const { target = '', arguments: given = [], invocationId } = message
    let error: string | undefined
    try {
      await onCall(target, given)
    } catch (failure) {
      error = failure instanceof Error ? failure.message : String(failure)
    }
    if (invocationId) send({ type: messageType.completion, invocationId, error })
  }

  async function shakeHands({ protocol, version }: Message): Promise<void> {
    await onHandshake()
    isReady = protocol === 'json' && version === 1
    send(isReady ? {} : { error: `The protocol '${protocol}' ${version} is not supported.` })
    if (!isReady) socket.close()
  }

  return {
    send: (event, argument) => {
      if (isReady) send({ type: messageType.invocation, target: event, arguments: [argument] })
    },
    drop: () => socket.terminate(),
    silence: () => {
      isSilent = true
    },
  }
}

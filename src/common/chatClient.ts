import { type ChatHub, isRefusedToken, openChatHub } from './chatHub'
import {
  type ChatCard,
  type ChatGroupId,
  type ChatMessage,
  chatMessageType,
  type HubCalls,
  type HubEvents,
  readChatMessage,
} from './chatTypes'
import { envConfig } from './envConfig'
import { events } from './events'
import { RequestFailure } from './failure'
import { type BbsuserId, bbsuserId, numeric } from './ids'
import { keepConnected, startLimitMs } from './keepConnected'
import { submitError } from './quorvelLog'
import { getAccount } from './storage'
import { getToken, refreshToken } from './token'

const renewalPauseMs = 60_000
/** How long a send waits for the connection: until a try that hangs has been given up and the next one has had 5 seconds. */
const patienceMs = startLimitMs + 5_000
/** If the hub has not taken a text by then, the connection may be dead and is checked. */
const doubtAfterMs = 5_000
const messagesRemembered = 50
/** Written in place of a receiver when `ToUserList` names several. */
const severalUsers = bbsuserId(-1)

/** The user whose messages the connection brings. */
let account = ''
/**
 * When the token was last renewed because the hub had refused it, by `performance.now()`; -Infinity once the hub is
 * connected.
 */
let renewedAt = -Infinity
/**
 * How many pictures and voice notes are being sent. The hub answers only after them, so its silence means nothing meanwhile.
 */
let filesUnderWay = 0
/** The latest messages as JSON texts, to notice when the hub repeats one. */
const received: string[] = []

const hub = keepConnected<ChatHub>({
  async open(signal, onClose) {
    connect() // somebody else may be logged in by now
    signal.throwIfAborted()
    const url = envConfig.chatServerUrl
    try {
      return await openChatHub({
        url,
        token: getToken(),
        signal,
        onClose,
        onEvent: (name, payload) => hear(name, payload),
      })
    } catch (error) {
      if (isRefusedToken(error) && performance.now() - renewedAt > renewalPauseMs) {
        // A chat that only waits for messages sends no requests, so nothing else may have renewed the token for a day.
        renewedAt = performance.now()
        refreshToken({ success: hub.check })
      }
      throw error
    }
  },
  async ask({ call }) {
    if (!filesUnderWay) await call('HealthCheck')
  },
  onOpen({ call }) {
    renewedAt = -Infinity
    console.log('SignalR connected', envConfig.chatServerUrl)
    call('SetConnectedSourceAsync', 'APP').catch(() => {}) // a lost connection is noticed anyway
    events.emit('hubConnected', {})
  },
})

/** Keeps the logged-in user connected until `closeSignalR`. */
export function connect(): void {
  if (getAccount() !== account) hub.close() // the old connection brings the messages of the user before
  account = getAccount()
  if (account) hub.start()
  else console.log('SignalR needs a logged-in user')
}

/** Whether the hub is connected, or will be within this time. */
export const connectsWithin = (limitMs: number): Promise<boolean> =>
  hub.line(limitMs).then(
    () => true,
    () => false,
  )

export const closeSignalR = (): void => hub.close()

/** Checks whether the connection is still alive, and connects anew at once if it is not. */
export function sendHeart(): void {
  connect()
  hub.check()
}

/*
 * The sends. Each ends when the hub has taken the call; whether it accepts the message comes afterwards as
 * `responseEvent`. A failed one rejects with a `RequestFailure` of which the user knows nothing yet.
 */

export const sendText = (receiver: BbsuserId, text: string, tempId: number) =>
  send('SendTextAsync', { TempId: tempId, ToUserId: numeric(receiver), Content: text })

export const MassText = (receivers: BbsuserId[], text: string) =>
  send('SendTextAsync', { ToUserId: severalUsers, ToUserList: receivers, Content: text })

export const sendImage = (receiver: BbsuserId, picture: string, tempId: number) =>
  send('SendFileAsync', {
    ToUserId: numeric(receiver),
    TempId: tempId,
    FileData: picture,
    Type: chatMessageType.picture,
  })

export const sendSound = (receiver: BbsuserId, voice: string, seconds: number, tempId: number) =>
  send('SendFileAsync', {
    TempId: tempId,
    ToUserId: numeric(receiver),
    FileData: voice,
    FileDescribe: seconds,
    Type: chatMessageType.voice,
  })

export const SendCard = (receivers: BbsuserId[], cards: ChatCard[]) =>
  send('SendCardAsync', { ToUserId: severalUsers, ToUserList: receivers, CardList: cards })

export const sendGroupText = (groups: ChatGroupId[], text: string, tempId: number) =>
  send('SendGroupTextAsync', { TempId: tempId, GroupId: groups, Content: text })

export const sendGroupImage = (groups: ChatGroupId[], picture: string, tempId: number) =>
  send('SendGroupFileAsync', { GroupId: groups, TempId: tempId, FileData: picture, Type: chatMessageType.picture })

export const sendGroupSound = (groups: ChatGroupId[], voice: string, seconds: number, tempId: number) =>
  send('SendGroupFileAsync', {
    TempId: tempId,
    GroupId: groups,
    FileData: voice,
    FileDescribe: seconds,
    Type: chatMessageType.voice,
  })

export const SendGroupCard = (groups: ChatGroupId[], cards: ChatCard[]) =>
  send('SendGroupCardAsync', { GroupId: groups, CardList: cards })

/** Asks the assistant to answer a message. `sourceId` is the message's `Id`, if it has one yet. */
export const sendGroupRobotText = (
  groups: ChatGroupId[],
  question: string,
  sourceId: number | undefined,
  tempId: number,
) => send('SendGroupRobotTextAsync', { TempId: tempId, SourceId: sourceId, GroupId: groups, Content: question })

export const sendChatRobotText = (
  receiver: BbsuserId,
  question: string,
  sourceId: number | undefined,
  tempId: number,
) =>
  send('SendChatRobotTextAsync', { TempId: tempId, SourceId: sourceId, ToUserId: numeric(receiver), Content: question })

type SendMethod = Exclude<keyof HubCalls, 'HealthCheck' | 'SetConnectedSourceAsync'>

const unreported: readonly SendMethod[] = ['SendGroupTextAsync', 'SendGroupRobotTextAsync']
/** The sends that the hub takes at once, so that a long silence means a dead connection. All others may take long. */
const quick: readonly SendMethod[] = ['SendTextAsync', 'SendGroupTextAsync']

async function send<Method extends SendMethod>(method: Method, ...given: HubCalls[Method]): Promise<void> {
  connect()
  const { call } = await hub.line(patienceMs).catch(() => {
    throw new RequestFailure('unsent', 'SignalR  Closed')
  })
  const files = 'FileData' in given[0] ? 1 : 0
  filesUnderWay += files
  const isQuick = quick.includes(method) && 'TempId' in given[0]
  const doubt = isQuick ? setTimeout(hub.check, doubtAfterMs) : undefined
  try {
    await call(method, ...given).finally(() => {
      clearTimeout(doubt)
      filesUnderWay -= files
    })
  } catch (error) {
    console.error(`SignalR ${method}`, error)
    hub.check()
    if (!unreported.includes(method)) void submitError(`${method}: ${errorText(error)}`, 'error_chat')
    throw new RequestFailure('unanswered', `${method} has failed`)
  }
}

/** An `Error` has no JSON text of its own. */
function errorText(error: unknown): string {
  return JSON.stringify(error instanceof Error ? { name: error.name, message: error.message } : error)
}

function hear<Name extends keyof HubEvents>(name: Name, payload: HubEvents[Name]): void {
  console.log(name, JSON.stringify(payload))
  handOn[name](payload)
}

const handOn: { [Name in keyof HubEvents]: (payload: HubEvents[Name]) => void } = {
  ResponseEventAsync: (answer) =>
    events.emit('responseEvent', { ...answer, code: Number(answer.code), data: Number(answer.data) || undefined }),
  ReceiveEventAsync: (given) => {
    const message = readChatMessage(given)
    if (!isRepeated(message)) events.emit('receiveEvent', message)
  },
  ReceiveRobotEventAsync: (piece) =>
    events.emit('receiveRobotEvent', { ...readChatMessage(piece), TempId: Number(piece.TempId) }),
}

/** Whether the hub has delivered this message before. Without the server's number, two equal messages may both be meant. */
function isRepeated(message: ChatMessage): boolean {
  const text = JSON.stringify(message)
  if (message.Id && received.includes(text)) return true
  received.push(text)
  if (received.length > messagesRemembered) received.shift()
  return false
}

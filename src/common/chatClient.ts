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
/** So long a send waits for the connection: a try that hangs has ended by then, and the next one had its time. */
const patienceMs = startLimitMs + 5_000
/** A text to one chat that a hub has not taken by then may have gone into a dead line. */
const doubtAfterMs = 5_000
const messagesRemembered = 50
/** Stands for the receivers that the list names. */
const severalUsers = bbsuserId(-1)

/** Whose messages the connection brings. */
let account = ''
/** When the token was renewed for the hub, which has taken none since, by `performance.now()`. */
let renewedAt = -Infinity
/** Pictures and voice notes under way. What is said behind them is heard late. */
let filesUnderWay = 0
/** The latest messages as JSON text. */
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
        // After a day in the background no request may have renewed it: a chat that waits for messages sends none.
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
    call('SetConnectedSourceAsync', 'APP').catch(() => {}) // a lost connection shows by itself
    events.emit('hubConnected', {})
  },
})

/** Keeps the logged-in user connected until `closeSignalR`. */
export function connect(): void {
  if (getAccount() !== account) hub.close() // the old connection would bring the other one's messages
  account = getAccount()
  if (account) hub.start()
  else console.log('SignalR needs a logged-in user')
}

/** Whether the hub is connected, or is so before this time is over. */
export const connectsWithin = (limitMs: number): Promise<boolean> =>
  hub.line(limitMs).then(
    () => true,
    () => false,
  )

export const closeSignalR = (): void => hub.close()

/** Finds out whether the connection still lives; one that does not is made anew at once. */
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

/** Puts a message to the assistant; one that was sent a moment ago has no source id yet. */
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
/** A hub carries out one call after the other, so behind any other send a living line may be silent for long. */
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

/** The same message of the server delivered once more is no second message; without a number it may well be one. */
function isRepeated(message: ChatMessage): boolean {
  const text = JSON.stringify(message)
  if (message.Id && received.includes(text)) return true
  received.push(text)
  if (received.length > messagesRemembered) received.shift()
  return false
}

import { type ChatHub, createChatHub, isRefusedToken } from './chatHub'
import {
  type ChatCard,
  type ChatGroupId,
  type ChatMessage,
  chatMessageType,
  type HubCalls,
  type HubEvents,
} from './chatTypes'
import { envConfig } from './envConfig'
import { events } from './events'
import { RequestFailure } from './failure'
import { type BbsuserId, bbsuserId, numeric } from './ids'
import { submitError } from './quorvelLog'
import { getAccount } from './storage'
import { getToken, refreshToken } from './token'

/**
 * The held connection. It goes from starting to connected, and to broken when its start or a call fails or when it
 * closes. Only the next connection or `closeSignalR` takes its place.
 */
interface Link {
  status: 'starting' | 'connected' | 'broken'
  hub: ChatHub
  account: string
}

const retryMs = { start: 5000, send: 1000, heartbeat: 300, renewal: 60_000 } as const
const messagesRemembered = 50
/** Stands for the receivers that the list names. */
const severalUsers = bbsuserId(-1)

let link: Link | undefined
/** Ends when every connection but the held one is closed; only then does the held one open. */
let othersClosed: Promise<unknown> = Promise.resolve()
let startRetry: ReturnType<typeof setTimeout> | undefined
/** When the token was renewed for the hub, which has taken none since, by `performance.now()`. */
let renewedAt = -Infinity
/** The latest messages as JSON text. */
const received: string[] = []

/** Connects in the background, and goes on trying while a user is logged in. */
export function connect(): void {
  const account = getAccount()
  // After a change of user the old connection would bring the other one's messages.
  const status = link?.account === account ? link.status : undefined
  if (status === 'connected') console.log('SignalR is connected already')
  else if (!account) console.error('SignalR needs a logged-in user')
  else if (status !== 'starting') void open(account)
}

export function closeSignalR(): void {
  if (!link) return
  const { hub } = link
  link = undefined
  othersClosed = Promise.allSettled([othersClosed, hub.stop()]).then(() => console.log('SignalR is closed'))
}

/** Finds out whether the connection still lives, and connects again when it does not. */
export function sendHeart(): void {
  const held = link
  if (!held) return connect()
  held.hub.call('HealthCheck').then(
    () => console.log('SignalR is alive'),
    (error: unknown) => {
      console.error('SignalR HealthCheck', error)
      lose(held, retryMs.heartbeat)
    },
  )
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

async function open(account: string): Promise<void> {
  closeSignalR()
  clearTimeout(startRetry)
  const opening: Link = {
    status: 'starting',
    account,
    hub: createChatHub({
      url: envConfig.chatServerUrl,
      token: getToken(),
      onEvent: (name, payload) => {
        console.log(name, JSON.stringify(payload))
        handOn[name](payload)
      },
      onClose: (error) => {
        opening.status = 'broken'
        console.error('SignalR connection closed', error)
      },
    }),
  }
  link = opening
  await othersClosed
  try {
    await opening.hub.start()
  } catch (error) {
    console.error('SignalR start', error)
    opening.status = 'broken'
    startRetry = setTimeout(connect, retryMs.start)
    if (isRefusedToken(error) && performance.now() - renewedAt > retryMs.renewal) {
      // After a day in the background no request may have renewed it: a chat that waits for messages sends none.
      renewedAt = performance.now()
      refreshToken({ success: connect })
    }
    return
  }
  renewedAt = -Infinity
  opening.status = 'connected'
  console.log('SignalR connected', envConfig.chatServerUrl)
  opening.hub.call('SetConnectedSourceAsync', 'APP').catch(() => {}) // a lost connection shows with the next call
  events.emit('hubConnected', {})
}

async function send<Method extends SendMethod>(method: Method, ...given: HubCalls[Method]): Promise<void> {
  const held = link
  if (held?.status !== 'connected') throw new RequestFailure('unsent', 'SignalR  Closed')
  try {
    await held.hub.call(method, ...given)
  } catch (error) {
    console.error(`SignalR ${method}`, error)
    lose(held, retryMs.send)
    if (!unreported.includes(method)) void submitError(`${method}: ${errorText(error)}`, 'error_chat')
    throw new RequestFailure('unanswered', `${method} has failed`)
  }
}

/** After a failed call. One that came too early leaves the connection that is being made alone. */
function lose(held: Link, delayMs: number): void {
  if (held.status === 'connected') held.status = 'broken'
  setTimeout(connect, delayMs)
}

/** An `Error` has no JSON text of its own. */
function errorText(error: unknown): string {
  return JSON.stringify(error instanceof Error ? { name: error.name, message: error.message } : error)
}

const handOn: { [Name in keyof HubEvents]: (payload: HubEvents[Name]) => void } = {
  ResponseEventAsync: (answer) => events.emit('responseEvent', answer),
  ReceiveEventAsync: (message) => {
    if (!isRepeated(message)) events.emit('receiveEvent', message)
  },
  ReceiveRobotEventAsync: (piece) => events.emit('receiveRobotEvent', piece),
}

/** The same message of the server delivered once more is no second message; without a number it may well be one. */
function isRepeated(message: ChatMessage): boolean {
  const text = JSON.stringify(message)
  if (message.Id && received.includes(text)) return true
  received.push(text)
  if (received.length > messagesRemembered) received.shift()
  return false
}

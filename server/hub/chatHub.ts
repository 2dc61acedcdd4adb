/*
 * Serves the chat hub's connections and carries out the calls that arrive on them. accept() ties a
 * socket to a user, and carryOut() applies ordered faults before it runs an entry of the methods
 * table. Messages written there reach other phones through tell, which listens to the world's
 * chats, so messages written elsewhere in the world can arrive the same way. Replies, streamed
 * answers and delays all run through later(), which lets close() cancel them together.
 */
import type { WebSocket } from 'ws'
import type { ChatCard, ChatGroupId, ChatMessage, HubCalls, HubEvents, HubResponse } from '@/common/chatTypes'
import { type BbsuserId, type Numeric, numeric, sameId } from '@/common/ids'
import { withOrigin } from '../core/fileStore'
import type { LocalServers } from '../core/localServers'
import { Refusal, refusalCode, refuse } from '../core/refuse'
import type { User } from '../world/users'
import { assistantAnswer, replyOf } from './replies'
import { assistantId, type Chat, chatsOf, listenersOf, say } from './chats'
import { type HubClient, serveHubClient } from './hubSocket'
import { messageType } from './messageType'

declare module '../core/faults' {
  interface Fault {
    /** An event of the chat hub arrives a second time. */
    twice?: boolean
    /** For `/idle`: the connection stays open, but nothing passes any more. */
    silent?: boolean
  }
}

type Content = Partial<ChatMessage> & Pick<ChatMessage, 'Type'>

/**
 * One connection of a user; someone with two phones has two callers.
 */
interface Caller {
  user: User
  send<Name extends keyof HubEvents>(event: Name, payload: HubEvents[Name]): void
}

/**
 * The chat hub. Its steps fail on order like any request: `faults.next('/SendTextAsync', { answerLost: true })`.
 * They are `/negotiate`, `/connect`, `/handshake`, `/idle` (the time after it), and each method and event by its name.
 */
export class ChatHub {
  /**
   * Callers by user id. An entry stays when its last connection closes: a key means the user has
   * been online, a non-empty set that they are online now.
   */
  private readonly online = new Map<number, Set<Caller>>()
  private readonly timers = new Set<ReturnType<typeof setTimeout>>()

  /** People who have never been online reply after `replyAfterMs`; the assistant writes ten pieces in that time. */
  constructor(
    private readonly servers: LocalServers,
    private readonly replyAfterMs: number,
  ) {
    // tell is an arrow function in a field, so it keeps its this, and close() can remove the very
    // same function.
    listenersOf(servers.world).add(this.tell)
  }

  /** Serves a connection of this user; addresses of files are written as seen from `origin`. */
  accept(socket: WebSocket, user: User, origin: string) {
    const { faults } = this.servers
    const callers = this.online.get(user.id) ?? new Set()
    this.online.set(user.id, callers)

    // The handlers use client and caller, which are assigned only further down, so serveHubClient
    // must not run one before it returns.
    const client = serveHubClient(socket, {
      onHandshake: async () => {
        const { delayMs = 0, offline } = faults.take('/handshake') ?? {}
        await this.pause(delayMs)
        if (offline) return client.drop()
        // The socket may have closed during the pause. Its close handler has then run already, and
        // a caller added now would never be removed.
        if (socket.readyState === socket.OPEN) callers.add(caller)
        const idle = faults.take('/idle')
        if (idle) this.later(idle.delayMs ?? 0, idle.silent ? client.silence : client.drop)
      },
      onCall: (method, given) => this.carryOut(method, given, caller, client),
    })
    const caller: Caller = {
      user,
      send: (event, payload) => {
        const { answerLost, delayMs = 0, twice } = faults.take(`/${event}`) ?? {}
        if (answerLost) return
        // Going through JSON gives this receiver a copy with file addresses for its own origin and
        // leaves the shared message unchanged.
        const seen: unknown = JSON.parse(withOrigin(JSON.stringify(payload), origin))
        const send = () => {
          client.send(event, seen)
          if (twice) client.send(event, seen)
        }
        if (delayMs) this.later(delayMs, send)
        else send()
      },
    }
    socket.on('close', () => callers.delete(caller))
  }

  /** Cancels the replies that are still to come. */
  close() {
    listenersOf(this.servers.world).delete(this.tell)
    for (const timer of this.timers) clearTimeout(timer)
  }

  private async carryOut(method: string, given: unknown[], caller: Caller, client: HubClient): Promise<void> {
    const { faults, requests } = this.servers
    // Recorded before the faults apply, so calls that fail on order are listed too.
    requests.push({
      family: 'chathub',
      method: 'CALL',
      path: `/${method}`,
      query: {},
      payload: given[0],
      headers: new Headers(),
    })
    const { delayMs = 0, offline, answerLost, status, code, tips = '' } = faults.take(`/${method}`) ?? {}
    await this.pause(delayMs)
    // Drops the connection before any work is done, unlike answerLost below, which drops it
    // afterwards.
    if (offline) return client.drop()
    if (status) throw new Error(`An unexpected error occurred invoking '${method}' on the server.`)
    if (!isMethod(this.methods, method)) throw new Error(`Unknown hub method '${method}'`)

    const carry = this.methods[method] as (caller: Caller, ...given: unknown[]) => void
    // Send methods report their outcome as an event. A refusal therefore does not reject the call;
    // any other error does, and sends no event.
    if (method.startsWith('Send')) {
      const { TempId: data } = given[0] as { TempId?: number }
      let response: HubResponse = { code: 0, msg: '', data }
      try {
        // Thrown inside the try, so an ordered code takes the same path as a real refusal.
        if (code !== undefined) refuse(code, tips)
        carry(caller, ...given)
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        response = { code: error.code, msg: error.message, data }
      }
      caller.send('ResponseEventAsync', response)
    }
    if (answerLost) client.drop()
  }

  /**
   * The mapped type demands an entry for each method of HubCalls. Arguments are resolved before
   * post or ask runs, so an unknown receiver or a blank text is refused before anything is
   * written.
   */
  private readonly methods: { [Method in keyof HubCalls]: (caller: Caller, ...given: HubCalls[Method]) => void } = {
    SetConnectedSourceAsync: () => {},
    HealthCheck: () => {},
    SendTextAsync: ({ user }, { Content, ...to }) => this.post(user, this.chatsWith(user, to), [textOf(Content)]),
    SendFileAsync: ({ user }, { ToUserId, ...file }) =>
      this.post(user, this.chatsWith(user, { ToUserId }), [this.fileOf(file)]),
    SendCardAsync: ({ user }, { CardList, ...to }) => this.post(user, this.chatsWith(user, to), CardList.map(cardOf)),
    // Needs the whole caller, not just the user, because the pieces go only to the connection that
    // asked.
    SendChatRobotTextAsync: (caller, { ToUserId, ...question }) =>
      this.ask(caller, this.chatsWith(caller.user, { ToUserId }), question),
    SendGroupTextAsync: ({ user }, { GroupId, Content }) =>
      this.post(user, this.groups(user, GroupId), [textOf(Content)]),
    SendGroupFileAsync: ({ user }, { GroupId, ...file }) =>
      this.post(user, this.groups(user, GroupId), [this.fileOf(file)]),
    SendGroupCardAsync: ({ user }, { GroupId, CardList }) =>
      this.post(user, this.groups(user, GroupId), CardList.map(cardOf)),
    SendGroupRobotTextAsync: (caller, { GroupId, ...question }) =>
      this.ask(caller, this.groups(caller.user, GroupId), question),
  }

  private chatsWith(
    user: User,
    { ToUserId, ToUserList = [] }: { ToUserId: Numeric<BbsuserId>; ToUserList?: BbsuserId[] },
  ): Chat[] {
    const { world } = this.servers
    const receivers = ToUserId === -1 ? ToUserList.map(numeric) : [ToUserId]
    const isKnown = (id: Numeric<BbsuserId>) => id === assistantId || (id !== user.id && !!world.users.get(id))
    // One unknown receiver refuses the whole message, as do an empty list and writing to oneself.
    if (!receivers.length || !receivers.every(isKnown)) refuse(refusalCode.refused, '对方不存在')
    return receivers.map((id) => chatsOf(world).between(user.id, id))
  }

  private groups(user: User, ids: ChatGroupId[]): Chat[] {
    return ids.map((id) => chatsOf(this.servers.world).group(Number(id), user.id))
  }

  private fileOf({ FileData, FileDescribe, Type }: { FileData: string; FileDescribe?: number; Type: number }): Content {
    const isVoice = Type === messageType.voice
    return { Type, FileUrl: this.servers.files.keep(FileData, isVoice ? ['mp3'] : undefined), FileDescribe }
  }

  private post(from: User, chats: readonly Chat[], contents: readonly Content[]) {
    const { world } = this.servers
    for (const [index, chat] of chats.entries()) {
      // Has to be read before say(), which clears the sender's unread count.
      const unread = chat.unreadBy.get(from.id)
      for (const content of contents) say(world, chat, from, content)
      if (unread && chats.length > 1) chat.unreadBy.set(from.id, unread) // a message to many answers nobody
      // Only the first other member that is a known user replies, so a group gets one reply, not
      // one from each member.
      const receiver = chat.members.map((id) => world.users.get(id)).find((user) => user && user !== from)
      if (!receiver || this.online.has(receiver.id)) continue // whoever has been online writes their own replies
      // The text is chosen when the timer fires, from the number of messages in the chat at that
      // time.
      const reply = () => say(world, chat, receiver, textOf(replyOf(receiver, chat.messages.length)))
      // Spreads the replies out: with replyAfterMs 1000, the third chat's reply is due after 3000
      // ms.
      this.later(this.replyAfterMs * (index + 1), reply)
    }
  }

  private readonly tell = (chat: Chat, message: ChatMessage): void => {
    for (const id of chat.members) {
      // Skips all connections of the sender, so their other phones are not told either.
      if (sameId(id, message.FromUserId)) continue
      for (const caller of this.online.get(id) ?? []) caller.send('ReceiveEventAsync', message)
    }
  }

  /** The assistant answers in pieces; the history gets the whole answer. */
  private ask(
    { user, send }: Caller,
    chats: readonly Chat[],
    { Content, TempId }: { Content: string; TempId?: number },
  ) {
    const answer = assistantAnswer(Content)
    for (const chat of chats) {
      // Id is taken out so that the pieces do not carry the id of the stored message.
      const { Id, ...message } = chatsOf(this.servers.world).add(chat, user, {
        Type: messageType.assistantAnswer,
        Content: answer,
      })
      // The u flag keeps characters outside the basic plane whole and s lets a piece span line
      // breaks. Twenty characters give pieces of 8, 8 and 4.
      const pieces: string[] = answer.match(/.{1,8}/gsu) ?? []
      // Each piece schedules the next only after it has been sent, which keeps them in order;
      // running out of pieces ends the chain.
      const sendNext = () =>
        this.later(this.replyAfterMs / 10, () => {
          const Content = pieces.shift()
          if (!Content) return
          send('ReceiveRobotEventAsync', { ...message, TempId, Content })
          sendNext()
        })
      sendNext()
    }
  }

  private pause(ms: number): Promise<void> | undefined {
    return ms ? new Promise((resolve) => this.later(ms, resolve)) : undefined
  }

  private later(ms: number, work: () => void) {
    const timer = setTimeout(() => {
      // Removed before the work runs, so the set holds only timers still waiting.
      this.timers.delete(timer)
      work()
    }, ms)
    this.timers.add(timer)
  }
}

function isMethod<Table extends object>(methods: Table, name: string): name is Extract<keyof Table, string> {
  // An own-property check keeps inherited names such as toString from passing as hub methods.
  return Object.hasOwn(methods, name)
}

function textOf(text: string): Content {
  // Only the check trims; the text is stored as it was typed.
  if (!text.trim()) refuse(refusalCode.refused, '消息不能为空')
  return { Type: messageType.text, Content: text }
}

function cardOf({ Type, Title, Describe, ExtraId, CoverImage }: ChatCard): Content {
  // Copies just these five fields, so anything else a client puts on a card stays out of the
  // message.
  return { Type, Title, Describe, ExtraId, CoverImage }
}

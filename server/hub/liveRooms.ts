/*
 * Keeps the live rooms of a world and carries their comments over WebSockets. A connection belongs
 * to no room until a `Login` frame succeeds; from then on its comments go to that room, whatever
 * room they name. Each handled frame yields either a refusal text or nothing, which becomes its
 * `Reply`, sent after any broadcast that the frame caused. Rooms stay once made, so comments and
 * bans outlast the viewers.
 */
import type { WebSocket } from 'ws'
import { liveState } from '@/api/live'
import type { LiveComment } from '@/api/liveFrames'
import { withOrigin } from '../core/fileStore'
import { timeText } from '../world/times'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { perWorld } from '../world/collections'
import { earlierComments, findLiveRoom } from '../live/data'

/** Stands at both ends of every frame that a client sends. */
const mark = '\u00a4'

/**
 * Ids may arrive as numbers or as strings, so they pass through `Number` before use.
 */
interface Frame {
  Type: string
  Data: { LiveId?: number | string; UserId?: number | string; Comment?: string }
}

/**
 * One login of one connection. A user with two connections in a room is two viewers and counts
 * twice.
 */
interface Viewer {
  user: User
  send(type: string, data: object): void
  cut(): void
}

class LiveRoom {
  readonly viewers = new Set<Viewer>()
  readonly banned = new Set<User>()

  constructor(
    private readonly world: World,
    private readonly id: number,
    readonly comments: LiveComment[],
  ) {}

  send(type: string, data: object) {
    for (const viewer of this.viewers) viewer.send(type, data)
  }

  /** Takes a viewer's right to comment, or gives it back. */
  ban(user: User, isBan: boolean) {
    // Holds whether or not the user is connected; somebody banned while away is told at the next
    // login.
    if (isBan) this.banned.add(user)
    else this.banned.delete(user)
    for (const viewer of this.viewers) if (viewer.user === user) viewer.send('BanUser', { IsBan: isBan })
  }

  /**
   * Does not look at the ban itself: the caller has to. The sender gets the comment back too,
   * being one of the viewers.
   */
  say(user: User, text: string) {
    const comment = {
      HeadImage: user.avatar,
      UserName: user.name,
      Comment: text,
      CommentTime: timeText(this.world.now()),
      UserId: user.id,
    }
    this.comments.push(comment)
    this.send('Comment', [comment])
  }

  endBroadcast() {
    // For a room that is not found, the values go into a throwaway object, and the viewers are
    // told all the same.
    Object.assign(findLiveRoom(this.world, this.id) ?? {}, { State: liveState.ended, StateContent: '直播已结束' })
    this.send('CloseStream', {})
  }

  /** The connections break, as when the server starts anew. */
  cut() {
    for (const viewer of this.viewers) viewer.cut()
  }
}

/** The comments of live rooms and the socket that carries them. */
class LiveRooms {
  private readonly rooms = new Map<number, LiveRoom>()

  constructor(private readonly world: World) {}

  /**
   * Keeps the new room at once, so that all who ask for an id share one object, and earlier
   * comments are fetched only for its first use.
   */
  room(id: number): LiveRoom {
    const room = this.rooms.get(id) ?? new LiveRoom(this.world, id, earlierComments(this.world, id))
    this.rooms.set(id, room)
    return room
  }

  /** Addresses of files are written as seen from `origin`. */
  accept(socket: WebSocket, origin: string) {
    const send = (Type: string, Data: object) => {
      // A broadcast can meet a socket that is already closing, since its viewer stays in the room
      // until the `close` event.
      if (socket.readyState === socket.OPEN) socket.send(withOrigin(JSON.stringify({ Type, Data }), origin))
    }
    let entered: { room: LiveRoom; viewer: Viewer } | undefined

    const leave = () => {
      if (!entered) return
      const { room, viewer } = entered
      // Cleared first, so a second call does nothing. The viewer is removed before the count goes
      // out, which thus reaches only those who remain.
      entered = undefined
      room.viewers.delete(viewer)
      room.send('LiveUserCount', { Count: room.viewers.size })
    }
    /** Answers why a frame is refused; undefined if it is not. */
    const handle = ({ Type, Data }: Frame): string | undefined => {
      if (Type === 'Login') {
        // A new login gives up the old room even if it is then refused: after a login with
        // `LiveId` 0, comments are refused until another login succeeds.
        leave()
        const user = this.userOf(Number(Data.UserId))
        if (!user || !Number(Data.LiveId)) return '请先登录'
        const room = this.room(Number(Data.LiveId))
        entered = { room, viewer: { user, send, cut: () => socket.terminate() } }
        room.viewers.add(entered.viewer)
        if (room.banned.has(user)) send('BanUser', { IsBan: true })
        room.send('LiveUserCount', { Count: room.viewers.size })
      } else if (Type === 'Comment') {
        if (!entered) return '请先登录'
        const { room, viewer } = entered
        const { user } = viewer
        if (room.banned.has(user)) return '您已被禁止发言'
        // Trimming serves the check only; the comment is passed on as it was written.
        if (!Data.Comment?.trim()) return '评论不能为空'
        room.say(user, Data.Comment)
      }
      // Other types, such as `Heart`, change nothing and are answered with success.
      return undefined
    }

    socket.on('close', leave)
    socket.on('message', (data) => {
      const frame = readFrame(String(data))
      // Code 1003 means data that the receiver cannot accept. The `close` event then takes the
      // viewer out of the room.
      if (!frame) return socket.close(1003)
      if (frame.Type === 'Disconnect') return socket.close()
      const refusal = handle(frame)
      send('Reply', { RequestType: frame.Type, Status: !refusal, Msg: refusal ?? '' })
    })
  }

  /** A viewer names the community user id, a broadcasting counselor the user number. */
  private userOf(id: number): User | undefined {
    return this.world.users.all.find((user) => user.id === id || user.userNumber === id)
  }
}

function readFrame(text: string): Frame | undefined {
  // A lone mark would count as both start and end, hence the length check.
  if (text.length < 2 || !text.startsWith(mark) || !text.endsWith(mark)) return undefined
  try {
    const { Type, Data } = JSON.parse(text.slice(1, -1)) as Partial<Frame>
    // JSON that is `null` throws at the destructuring above and so ends as no frame as well.
    return Type && Data ? { Type, Data } : undefined
  } catch {
    return undefined
  }
}

export const liveRoomsOf = perWorld((world) => new LiveRooms(world))

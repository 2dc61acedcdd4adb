import { onScopeDispose, shallowReactive } from 'vue'
import { isOnAir, type LiveRoom } from '@/api/live'
import { type LiveComment, readFrame, type ServerFrame, writeFrame } from '@/api/liveFrames'
import { getServerTimeStamp } from '@/common/dateFormat'
import { envConfig } from '@/common/envConfig'
import { onEvent } from '@/common/events'
import { keepConnected } from '@/common/keepConnected'
import * as loading from '@/common/loading'
import { checkLogin } from '@/common/loginUtil'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { hideKeyboard } from '@/platform/keyboard'
import { useScreen } from '@/platform/page'
import { pause } from '@/platform/pause'
import { openSocket, type Socket } from '@/platform/socket'
import { platformName } from '@/platform/system'

/** The app version that the server of live rooms expects. */
const version = '3.5.0'

const pauseMs = 5_000

/** The phone's clock may be ahead of the server's by this much. */
const clockErrorMs = 300_000

/** The longest wait for the line to close. On a dead one some browsers wait minutes for the server's answer. */
const farewellMs = 2_000

interface Hears {
  comments(news: LiveComment[]): void
  /** Called when the line is back or has opened late: loads what was said meanwhile. Gives whether that has worked. */
  again(): Promise<boolean>
}

/** Brings others' comments from a live room and sends the user's, from `enter` until the screen closes. */
export function useLiveLine(hears: Hears) {
  const screen = useScreen()
  const line = shallowReactive({
    /** What is being typed. */
    text: '',
    /** Whether viewers can write comments now. */
    isOffered: false,
    isOpen: false,
    isBanned: false,
    /** Until it is known whether what was sent has arrived. */
    isSending: false,
    enter,
    send,
    settle,
  })
  let room: LiveRoom | undefined
  let socket: Socket | undefined
  let tries = 0
  /** The comment that was sent and whose answer has not come, or was lost. */
  let sent = ''
  let sentAt = 0
  /** The answer to `sent` was lost with the line. The comments loaded afterwards will show whether it has arrived. */
  let isInDoubt = false

  const connection = keepConnected<Socket>({
    open: (signal, lost) =>
      new Promise((resolve, reject) => {
        tries++
        const opened = openSocket(envConfig.websocketUrl)
        signal.addEventListener('abort', () => {
          if (socket === opened) {
            line.isOpen = false
            isInDoubt ||= line.isSending
          }
          socket = undefined
          opened.close()
        })
        opened.onMessage((text) => hear(readFrame(text)))
        opened.onOpen(() => resolve(opened))
        opened.onClose(() => {
          reject(new Error('The live room has closed the connection'))
          lost()
        })
      }),
    onOpen(opened) {
      socket = opened
      line.isOpen = true
      logIn()
      if (tries > 1) void catchUp(opened)
    },
    // The server answers only comments. One under way shows whether the line lives; without one the app connects anew.
    ask: (asked) =>
      new Promise((resolve, reject) => {
        if (!line.isSending || isInDoubt) return reject(new Error('Nothing is on its way'))
        const off = asked.onMessage((text) => {
          const frame = readFrame(text)
          if (frame?.type !== 'Reply' || frame.to !== 'Comment') return
          off()
          resolve(undefined)
        })
      }),
    pausesMs: [pauseMs],
  })

  const roomId = (): LiveRoom['ID'] => room?.ID ?? 0

  /** A closing line throws. Nothing else is to do then: its end is handled where the connection is lost. */
  const say: (...frame: Parameters<typeof writeFrame>) => void = (...frame) => {
    try {
      socket?.send(writeFrame(...frame))
    } catch (error) {
      console.warn('The live room cannot be reached', error)
    }
  }

  function logIn(): void {
    say('Login', { LiveId: roomId(), UserId: getbbsUserId(), Source: envConfig.liveSource, Version: version })
  }

  async function catchUp(opened: Socket): Promise<void> {
    while (!(await hears.again()) && isInDoubt && socket === opened) await pause(pauseMs)
    if (isInDoubt && socket === opened) isInDoubt = line.isSending = false
  }

  function enter(entered: LiveRoom): void {
    room = entered
    line.isOffered = true
    connection.start()
  }

  function send(): void {
    const { text, isOpen, isBanned, isSending } = line
    if (!isOpen) return toast.show('连接异常')
    if (isBanned || isSending || !text.trim()) return
    hideKeyboard()
    checkLogin({ success: () => sendComment(text) })
  }

  function sendComment(Comment: string): void {
    line.isSending = line.isOpen
    sent = Comment
    sentAt = Date.now()
    say('Comment', { LiveId: roomId(), Comment })
    connection.check()
  }

  function hear(frame: ServerFrame | undefined): void {
    if (frame?.type === 'Comment') {
      hears.comments(frame.comments)
      settle(frame.comments)
    } else if (frame?.type === 'BanUser') line.isBanned = frame.isBanned
    else if (frame?.type === 'Reply') hearReply(frame)
    else if (frame?.type === 'CloseStream') end()
  }

  function hearReply({ to, isDone, reason }: ServerFrame & { type: 'Reply' }): void {
    const isGuest = to === 'Login' && !getbbsUserId() // guests may watch; they log in only to write
    if (!isDone && !isGuest && (to === 'Login' || to === 'Comment')) toast.show(reason)
    if (to !== 'Comment') return
    if (isDone) accept()
    sent = ''
    line.isSending = false
  }

  /**
   * A comment that stands in the room has arrived, even if its answer was lost, and must not be sent again. An equal
   * comment from long before does not count.
   */
  function settle(news: readonly LiveComment[]): void {
    const isSent = ({ UserId, Comment, CommentTime }: LiveComment) =>
      Comment === sent
      && String(UserId) === getbbsUserId()
      && !(getServerTimeStamp(CommentTime) < sentAt - clockErrorMs)
    if (news.some(isSent)) accept()
  }

  /** Empties the field, unless the user has typed on meanwhile. */
  function accept(): void {
    if (sent && line.text === sent) line.text = ''
    sent = ''
  }

  function end(): void {
    if (!line.isOffered) return
    line.isOffered = false
    void screen.showModal({ title: '温馨提示', content: '直播结束啦，我们下期再见！', showCancel: false })
  }

  onEvent('LoginSuccess', logIn)
  onScopeDispose(() => {
    if (socket && room && isOnAir(room)) {
      const { onClose } = socket
      const closed = new Promise<void>((resolve) => onClose(resolve))
      void loading.show('正在退出..', Promise.race([closed, pause(farewellMs)]))
      if (platformName() === 'ios') say('Disconnect', { LiveId: roomId() })
    }
    connection.close()
  })

  return line
}

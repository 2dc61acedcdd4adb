import { readFrame, type ServerFrame, withMarks, writeFrame } from '@/api/liveFrames'
import { openSocket, type Socket } from '@/platform/socket'
import { showComments } from './commentList'
import { tellEnd, tellViewerCount } from './nativeView'

/*
 * The page that lies over the camera's picture while a counselor broadcasts. It keeps the counselor connected to the
 * live room and shows what the viewers say. The native view calls the functions at the end.
 */

/** The server's address. The build writes it into a separate file, from the setting that the app uses, too. */
declare const LiveSocketServer: string

const pauseMs = 5_000
/** The server answers each heartbeat. After so long a silence the line is dead. */
const silenceMs = 3 * pauseMs
const noticeMs = 3_000

let LiveId: number | string = ''
let UserId: number | string = ''
let socket: Socket | undefined
let isOpen = false
let heardAt = 0
let hasEnded = false
let reconnection: ReturnType<typeof setTimeout> | undefined
let heartbeat: ReturnType<typeof setInterval> | undefined
let noticeEnd: ReturnType<typeof setTimeout> | undefined

function start(roomId: number | string, userId: number | string): void {
  LiveId = roomId
  UserId = userId
  connect()
}

function connect(): void {
  clearTimeout(reconnection)
  const former = socket
  const opened = (socket = openSocket(LiveSocketServer))
  isOpen = false
  former?.close()
  opened.onOpen(() => {
    isOpen = true
    heardAt = performance.now()
    send(writeFrame('Login', { LiveId, UserId, Version: '1.4.4', UserType: '1' }))
  })
  opened.onMessage((text) => {
    if (opened !== socket) return
    heardAt = performance.now()
    hear(readFrame(text))
  })
  opened.onClose(() => {
    if (opened !== socket) return // another one has taken its place
    isOpen = false
    if (!hasEnded) reconnection = setTimeout(connect, pauseMs)
  })
}

function send(frame: string): void {
  if (isOpen) socket?.send(frame)
}

function hear(frame: ServerFrame | undefined): void {
  if (frame?.type === 'Comment') showComments(frame.comments)
  else if (frame?.type === 'LiveUserCount') tellViewerCount(frame.count)
  else if (frame?.type === 'Reply' && frame.to === 'Login') hearLogin(frame.isDone, frame.reason)
  else if (frame?.type === 'CloseStream') {
    close()
    tellEnd()
  }
}

function hearLogin(isIn: boolean, reason: string): void {
  if (isIn) heartbeat ??= setInterval(beat, pauseMs)
  else showNotice(`登录失败:${reason}`)
}

function beat(): void {
  if (isOpen && performance.now() - heardAt > silenceMs) connect()
  else send(writeFrame('Heart', { LiveId }))
}

function close(): void {
  hasEnded = true
  isOpen = false
  clearTimeout(reconnection)
  clearInterval(heartbeat)
  socket?.close()
}

function showNotice(text: string): void {
  const notice = document.getElementById('notice')
  if (!notice) return
  notice.textContent = text
  clearTimeout(noticeEnd)
  noticeEnd = setTimeout(() => notice.replaceChildren(), noticeMs)
}

Object.assign(globalThis, {
  startLiveingChat: start,
  startChat: start,
  sendMsg: (frame: string) => send(withMarks(frame)),
  closeChat: close,
})

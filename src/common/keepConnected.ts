import type { Off } from '@/platform/events'
import { onAppShow } from '@/platform/runtime'
import { type NetworkType, onNetworkChange } from '@/platform/system'

interface Options<Line> {
  /**
   * Makes one connection; ends when it can be used. It closes whatever it has opened as soon as `signal` aborts, and calls
   * `lost` when the connection has ended by itself.
   */
  open(signal: AbortSignal, lost: () => void): Promise<Line>
  /** Ends when the other side has answered. A line that is silent for too long is given up. */
  ask?(line: Line): Promise<unknown>
  /** The connection stands, at first or again; what the other side had to tell meanwhile is lost. */
  onOpen?(line: Line): void
  /** Before the next try, in ms; the last one stays. Each is lengthened at random, so that not all phones come at once. */
  pausesMs?: readonly number[]
}

const growingPausesMs = [1_000, 2_000, 5_000, 10_000, 20_000, 30_000]
/** For all steps of one try together. */
export const startLimitMs = 20_000
const answerLimitMs = 5_000
/** What broke sooner is tried again with ever longer pauses, as if it had not stood. */
const steadyMs = 30_000

/**
 * A connection that comes back by itself until it is closed: after growing pauses, and at once when the network or the app
 * returns. At any time there is at most one.
 *
 *     const room = keepConnected({ open: (signal, lost) => enterRoom(id, signal, lost), onOpen: (socket) => socket.send(login) })
 *     room.start()
 *     onScopeDispose(room.close)
 */
export function keepConnected<Line>({ open, ask, onOpen, pausesMs = growingPausesMs }: Options<Line>) {
  let status: 'closed' | 'connecting' | 'open' | 'waiting' = 'closed'
  let since = 0
  let line: Line | undefined
  /** Aborts with the present connection or the try to make one. */
  let end = new AbortController()
  /** The limit of a try, or the pause before the next one. */
  let timer: ReturnType<typeof setTimeout> | undefined
  let failures = 0
  let asked: AbortSignal | undefined
  let offs: readonly Off[] = []
  /** Who waits for the next connection; called without one they give up. */
  const waiting = new Set<(line?: Line) => void>()

  function enter(next: typeof status): void {
    clearTimeout(timer)
    status = next
    since = performance.now()
    if (next === 'open') return
    line = undefined
    end.abort()
  }

  function connect(): void {
    enter('connecting')
    end = new AbortController()
    const { signal } = end
    const fail = (error?: unknown) => {
      if (signal.aborted) return
      console.warn('A connection has failed or ended', error)
      lose()
    }
    timer = setTimeout(() => fail('It took too long'), startLimitMs)
    open(signal, fail).then((opened) => {
      if (signal.aborted) return
      enter('open')
      line = opened
      onOpen?.(opened)
      letTalk()
    }, fail)
  }

  /** Whether the line still lives is not known while an answer is awaited: what is said meanwhile would be lost with it. */
  function letTalk(): void {
    if (line && asked !== end.signal) for (const goOn of waiting) goOn(line)
  }

  function lose(): void {
    if (status === 'open' && performance.now() - since > steadyMs) failures = 0
    enter('waiting')
    const pause = pausesMs[waiting.size ? 0 : Math.min(failures, pausesMs.length - 1)] ?? 0
    failures++
    timer = setTimeout(connect, pause * (1 + Math.random() / 2))
  }

  /** Finds out whether the connection still lives. One that does not is made anew at once. */
  function check(): void {
    if (status === 'waiting') connect()
    if (status !== 'open' || !line || !ask || asked === end.signal) return
    const { signal } = end
    const answered = () => {
      clearTimeout(limit)
      if (asked === signal) asked = undefined
    }
    const giveUp = () => {
      answered()
      if (!signal.aborted) connect()
    }
    const limit = setTimeout(giveUp, answerLimitMs)
    asked = signal
    ask(line).then(() => {
      answered()
      letTalk()
    }, giveUp)
  }

  /** A try from before may wait for a network that is gone. */
  const comeBack = (): void => (status === 'connecting' ? connect() : check())

  /** Without a network nothing more can go out on this line. The phone may be wrong, so tries go on. */
  function followNetwork(type: NetworkType): void {
    if (type !== 'none') comeBack()
    else if (status !== 'waiting') lose()
  }

  return {
    check,
    start(): void {
      if (status !== 'closed') return
      offs = [onAppShow(comeBack), onNetworkChange(followNetwork)]
      connect()
    },
    close(): void {
      for (const off of offs) off()
      offs = []
      failures = 0
      enter('closed')
      for (const giveUp of waiting) giveUp()
    },
    /** What one talks through. After a break it is the next connection; rejects when none stands in time. */
    line(patienceMs: number): Promise<Line> {
      return new Promise((resolve, reject) => {
        const settle = (opened?: Line): void => {
          clearTimeout(limit)
          waiting.delete(settle)
          if (opened) resolve(opened)
          else reject(new Error('There is no connection'))
        }
        const limit = setTimeout(settle, patienceMs)
        waiting.add(settle)
        if (status === 'closed') settle()
        else if (line) letTalk()
        else check()
      })
    },
  }
}

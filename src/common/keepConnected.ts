import type { Off } from '@/platform/events'
import { onAppShow } from '@/platform/runtime'
import { type NetworkType, onNetworkChange } from '@/platform/system'

interface Options<Line> {
  /**
   * Opens a connection. The promise resolves when it can be used. When `signal` aborts, it has to close whatever it has
   * opened. When the connection ends by itself, it has to call `lost`.
   */
  open(signal: AbortSignal, lost: () => void): Promise<Line>
  /**
   * Asks the other side whether it is still there, and resolves when it has answered. If no answer comes, the connection is
   * given up.
   */
  ask?(line: Line): Promise<unknown>
  /**
   * Called when the connection is open, for the first time or again. Messages that the other side sent in between are lost.
   */
  onOpen?(line: Line): void
  /**
   * The pauses before the next tries, in ms; the last one is repeated. Each is made longer at random, so that not all phones
   * try at the same time.
   */
  pausesMs?: readonly number[]
}

const growingPausesMs = [1_000, 2_000, 5_000, 10_000, 20_000, 30_000]
/** The time limit of one try to connect. */
export const startLimitMs = 20_000
const answerLimitMs = 5_000
/** If a connection ends sooner than this, the pauses go on growing, as if it had never opened. */
const steadyMs = 30_000

/**
 * Keeps a connection open until it is closed on purpose. When it breaks, it is opened again: after pauses that grow, and at
 * once when the network or the app comes back. There is never more than one.
 *
 *     const room = keepConnected({ open: (signal, lost) => enterRoom(id, signal, lost), onOpen: (socket) => socket.send(login) })
 *     room.start()
 *     onScopeDispose(room.close)
 */
export function keepConnected<Line>({ open, ask, onOpen, pausesMs = growingPausesMs }: Options<Line>) {
  let status: 'closed' | 'connecting' | 'open' | 'waiting' = 'closed'
  let since = 0
  let line: Line | undefined
  /** Aborts when the present connection, or the present try, ends. */
  let end = new AbortController()
  /** The limit of a try, or the pause before the next one. */
  let timer: ReturnType<typeof setTimeout> | undefined
  let failures = 0
  let asked: AbortSignal | undefined
  let offs: readonly Off[] = []
  /** The callers who wait for a connection. Each is called with it, or without one if it has to give up. */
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

  /**
   * Hands the connection to those who wait for it. While it is being checked they go on waiting, since it may be dead, and
   * what they send would be lost.
   */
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

  /** Checks whether the connection is still alive, and connects anew at once if it is not. */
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

  /** Begins a try anew, since the present one may be waiting for a network that is gone. */
  const comeBack = (): void => (status === 'connecting' ? connect() : check())

  /** Gives up the connection when there is no network. The phone may be wrong about that, so the tries go on. */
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
    /** Gives the connection, or the next one if it is broken. Rejects if there is none in time. */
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

/*
 * Runs `keepConnected` on fake timers, with connections that open, fail or break only when a test
 * says so. Each call of `open` adds a `Line` to `lines`, so its length counts the tries and
 * `last()` is the present one. The mocked platform modules hand over their listeners in `returns`,
 * through which the tests let the app or the network come back.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { keepConnected } from './keepConnected'

const returns = { app: () => {}, network: (_: 'wifi' | 'none') => {} }
/**
 * Shared by both listeners, so a complete `close` calls it twice.
 */
const off = vi.fn()
vi.mock('@/platform/runtime', () => ({
  onAppShow: (listener: () => void) => {
    returns.app = listener
    return off
  },
}))
vi.mock('@/platform/system', () => ({
  onNetworkChange: (listener: () => void) => {
    returns.network = listener
    return off
  },
}))

/** A connection, or the try to make one, whose fate the tests decide. */
class Line {
  isOpen = false
  answer = (): Promise<unknown> => Promise.resolve()
  stand = () => {}
  fail = () => {}

  constructor(
    readonly signal: AbortSignal,
    readonly lost: () => void,
  ) {
    lines.push(this)
    signal.addEventListener('abort', () => {
      this.isOpen = false
    })
  }

  break() {
    this.isOpen = false
    this.lost()
  }
}

let lines: Line[]
const last = () => lines[lines.length - 1] ?? expect.fail('nothing was tried')
/**
 * Even with 0 ms this lets pending promise callbacks run, which `keepConnected` needs to notice
 * that a line stands or has failed.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const connection = () =>
  keepConnected<Line>({
    open: (signal, lost) =>
      new Promise((resolve, reject) => {
        const line = new Line(signal, lost)
        line.stand = () => {
          // A try that was given up may still succeed later, but must not count as open.
          line.isOpen = !signal.aborted
          resolve(line)
        }
        line.fail = () => reject(new Error('not connected'))
      }),
    ask: (line) => line.answer(),
  })

async function connected() {
  const kept = connection()
  kept.start()
  last().stand()
  await pass()
  return kept
}

beforeEach(() => {
  lines = []
  off.mockClear()
  vi.useFakeTimers()
  // Without a random share the pauses have exactly their listed length.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  vi.spyOn(console, 'warn').mockReturnValue()
})

it('is tried again after growing pauses, and at once when the network or the app returns', async () => {
  const kept = connection()
  kept.start()
  // A second start must change nothing; another try here would upset the counts below.
  kept.start()
  for (const pauseMs of [1_000, 2_000, 5_000, 10_000, 20_000, 30_000, 30_000]) {
    const before = lines.length
    last().fail()
    await pass(pauseMs - 1)
    expect(lines).toHaveLength(before)
    await pass(1)
    expect(lines).toHaveLength(before + 1)
  }
  for (const comeBack of [returns.app, () => returns.network('wifi'), kept.check]) {
    const before = lines.length
    last().fail()
    await pass()
    // During a pause the loss of the network changes nothing: no try begins and the pause goes on.
    returns.network('none')
    expect(lines).toHaveLength(before)
    comeBack()
    expect(lines).toHaveLength(before + 1)
  }
})

it('takes up to half as long again, so that not all phones come at once', async () => {
  // The upper end of the random share: 1,000 ms × (1 + 1 / 2) = 1,500 ms.
  vi.mocked(Math.random).mockReturnValue(1)
  connection().start()
  last().fail()
  await pass(1_499)
  expect(lines).toHaveLength(1)
  await pass(1)
  expect(lines).toHaveLength(2)
})

it('gives a try up that takes too long, or that began before the network came', async () => {
  connection().start()
  await pass(20_000)
  expect(last().signal.aborted).toBe(true)
  await pass(1_000)
  expect(lines).toHaveLength(2)
  // The second try is still under way, but is replaced at once instead of running into its own
  // time limit.
  returns.network('wifi')
  expect(lines.map(({ signal }) => signal.aborted)).toEqual([true, true, false])
})

it('has short pauses again only after a connection that has held', async () => {
  await connected()
  // The first break leads to the 1,000 ms pause. After only 100 ms of standing the next one grows
  // to 2,000 ms. 40,000 ms exceed the 30,000 that count as steady, so the count of failures starts
  // again.
  for (const [stoodMs, pauseMs] of [
    [0, 1_000],
    [100, 2_000],
    [40_000, 1_000],
  ] as const) {
    last().stand()
    await pass(stoodMs)
    const before = lines.length
    last().break()
    await pass(pauseMs - 1)
    expect(lines).toHaveLength(before)
    await pass(1)
    expect(lines).toHaveLength(before + 1)
  }
})

it.each([
  ['is silent', () => new Promise(() => {}), 5_000],
  ['says no', () => Promise.reject(new Error('closed')), 0],
])('drops a line that %s', async (_, answer, afterMs) => {
  const kept = await connected()
  kept.check()
  await pass(60_000)
  expect(lines).toHaveLength(1)
  last().answer = answer
  returns.app()
  // While the first question is open a second check asks nothing, so both together lead to one new
  // line.
  kept.check()
  await pass(afterMs)
  expect(lines.map(({ signal }) => signal.aborted)).toEqual([true, false])
})

describe('whoever wants to talk', () => {
  it('waits for the next connection, but not for ever', async () => {
    const kept = await connected()
    last().break()
    const line = kept.line(10_000)
    // Asking for a line ends the pause at once, which makes the second try. While somebody waits,
    // each failure is followed by the shortest pause, so the tries come 1,000 ms apart instead of
    // growing.
    for (const tries of [2, 3, 4]) {
      expect(lines).toHaveLength(tries)
      last().fail()
      await pass(1_000)
    }
    last().stand()
    expect(await line).toBe(last())

    last().break()
    // The `catch` is attached before time passes, so that the rejection does not go unhandled.
    const outcome = kept.line(10_000).catch((error: Error) => error.message)
    await pass(10_000)
    expect(await outcome).toBe('There is no connection')
  })

  it('waits while it is not known whether the line still lives', async () => {
    const kept = await connected()
    let answer = () => {}
    last().answer = () => new Promise<void>((resolve) => (answer = resolve))
    for (const isAlive of [true, false]) {
      returns.app()
      const heard = vi.fn()
      void kept.line(10_000).then(heard)
      // Still within the 5,000 ms allowed for an answer. In the second round another 1,000 ms use
      // them up, and the caller gets the new line instead.
      await pass(4_000)
      expect(heard).not.toHaveBeenCalled()
      if (isAlive) answer()
      else await pass(1_000)
      last().stand()
      await pass()
      expect(heard).toHaveBeenCalledWith(last())
    }
    expect(lines).toHaveLength(2)
  })

  it('gets no line that has lost its network', async () => {
    const kept = await connected()
    returns.network('none')
    expect(last().signal.aborted).toBe(true)
    const line = kept.line(10_000)
    // Asking for a line has already begun a try without a network; the return of the network
    // replaces it.
    returns.network('wifi')
    last().stand()
    expect(await line).toBe(last())
  })

  it('is told at once when the connection was closed', async () => {
    const kept = await connected()
    last().break()
    const waiting = kept.line(10_000)
    kept.close()
    await expect(waiting).rejects.toThrow()
    await expect(kept.line(10_000)).rejects.toThrow()
    // The try was aborted by `close`, so its late success must neither open a line nor lead to
    // further tries.
    last().stand()
    await pass(60_000)
    expect([lines.length, last().isOpen, off.mock.calls.length]).toEqual([2, false, 2])
  })
})

it.each([1, 2, 3, 4, 5, 6, 7, 8])('stands once and comes back, whatever happens when (%i)', async (seed) => {
  // A small generator of repeatable numbers: the same seed gives the same course of events, so a
  // failing run can be replayed.
  let state = seed * 7919
  const below = (limit: number) => (state = (state * 48271) % 2147483647) % limit
  vi.mocked(Math.random).mockImplementation(() => below(1000) / 1000)
  const kept = connection()
  // `fail` and `stand` go to every line, including those given up long ago, whose late outcome
  // must not disturb the present one.
  const happenings = [
    kept.start,
    kept.check,
    kept.close,
    () => returns.app(),
    () => void kept.line(1_000).catch(() => {}),
    () => last().break(),
    () => (last().answer = () => new Promise(() => {})),
    () => lines.forEach((line) => line.fail()),
    () => lines.forEach((line) => line.stand()),
  ]
  kept.start()
  for (let step = 0; step < 500; step++) {
    happenings[below(happenings.length)]?.()
    await pass([0, 0, 50, 300, 1000, 20_000][below(6)])
    expect(lines.filter(({ isOpen }) => isOpen).length).toBeLessThanOrEqual(1)
  }
  // Has an effect only if the random steps ended with a closed connection.
  kept.start()
  for (let second = 0; second < 40; second++) {
    last().stand()
    await pass(1000)
  }
  // An open line is handed over within the call, so no patience is needed.
  expect(await kept.line(0)).toBe(last())
})

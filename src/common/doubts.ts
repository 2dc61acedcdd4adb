import { doubtsKey as key, getAccount, getItem, setItem } from './storage'

const dayMs = 86_400_000
const keptForMs = {
  /** An unpaid order is closed long before. */
  payment: dayMs,
  gift: dayMs,
  massSending: dayMs,
  liveReservation: dayMs,
  /** By then the money has come, or never will. */
  withdrawal: 30 * dayMs,
}

interface Kept {
  kind: keyof typeof keptForMs
  account: string
  /** When it was sent. It also serves as the id, so no two are the same. */
  at: number
}

/**
 * Remembers what was sent without an answer, such as a payment: nobody knows whether it has arrived, and sending it again
 * could pay twice. It is kept on the phone over a restart and a logout, and only the same account gets to see it. So it
 * holds only what is needed to find out: time, sum and numbers, but no names and nothing about anybody's health.
 */
export function doubtsOf<What extends object>(kind: Kept['kind']) {
  type Doubt = What & Pick<Kept, 'at'>
  const isOwn = (doubt: Kept): doubt is Kept & Doubt => doubt.kind === kind && doubt.account === getAccount()

  return {
    all: (): Doubt[] => stored().filter(isOwn),
    /** Adds a doubt, or replaces the one with the same `at`. */
    keep(what: What & Partial<Doubt>): Doubt {
      const at = Math.max(Date.now(), ...stored().map((doubt) => doubt.at + 1))
      const doubt = { kind, account: getAccount(), at, ...what }
      setItem(key, [...without([doubt]), doubt])
      return doubt
    },
    drop: (...doubts: readonly Pick<Kept, 'at'>[]): void => setItem(key, without(doubts)),
  }
}

/** Read from the phone each time, since other screens and browser tabs write there, too. */
const stored = (): Kept[] =>
  ((getItem(key) || []) as Kept[]).filter(({ kind, at }) => Date.now() - at < keptForMs[kind])

const without = (doubts: readonly Pick<Kept, 'at'>[]): Kept[] =>
  stored().filter(({ at }) => !doubts.some((doubt) => doubt.at === at))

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
  /** When it was sent; no other has the same. */
  at: number
}

/**
 * What was sent without an answer so far, money above all: nobody knows whether it has arrived, and to send again may double
 * it. The phone keeps that also over a restart and a logout, and tells it to nobody but the account that has sent. It keeps
 * no more than it takes to find out: time, sum and numbers, no names and nothing of anybody's health.
 */
export function doubtsOf<What extends object>(kind: Kept['kind']) {
  type Doubt = What & Pick<Kept, 'at'>
  const isOwn = (doubt: Kept): doubt is Kept & Doubt => doubt.kind === kind && doubt.account === getAccount()

  return {
    all: (): Doubt[] => stored().filter(isOwn),
    /** A new one, or a known one that has changed. */
    keep(what: What & Partial<Doubt>): Doubt {
      const at = Math.max(Date.now(), ...stored().map((doubt) => doubt.at + 1))
      const doubt = { kind, account: getAccount(), at, ...what }
      setItem(key, [...without([doubt]), doubt])
      return doubt
    },
    drop: (...doubts: readonly Pick<Kept, 'at'>[]): void => setItem(key, without(doubts)),
  }
}

/** Read anew each time: other screens and tabs keep theirs in the same place. */
const stored = (): Kept[] =>
  ((getItem(key) || []) as Kept[]).filter(({ kind, at }) => Date.now() - at < keptForMs[kind])

const without = (doubts: readonly Pick<Kept, 'at'>[]): Kept[] =>
  stored().filter(({ at }) => !doubts.some((doubt) => doubt.at === at))

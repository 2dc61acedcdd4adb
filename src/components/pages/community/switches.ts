import { reactive } from 'vue'
import { mayBeDone } from '@/common/failure'
import { getAccount } from '@/common/storage'

type Id = number | string

/** What the user has switched on or off at a server: a praise, a collection, a follow. */
export interface SwitchState {
  isOn: boolean
  /** How many users have it on, this user included. */
  count: number
}

/** The state in a server's answer. Not every answer has the number. */
interface ToldState {
  isOn: boolean
  count?: number | undefined
}

interface Kind<Of> {
  idOf(of: Of): Id
  /** Turns the state over, whatever it is. */
  turn(of: Of): Promise<unknown>
  /** Asks the server for the state. */
  look(of: Of): Promise<ToldState | undefined>
  /** The new state shows before the server's answer, and is undone if the server refuses. */
  atOnce?: boolean
}

interface Kept extends SwitchState {
  isTurning: boolean
  /** False after a lost answer: the server may or may not have turned the state over. */
  isSure: boolean
  /** The account for which the server has told the state. */
  account: string
  /** When the user last turned it, by `performance.now()`. Answers to earlier requests may hold the old state. */
  turnedAt: number
}

/**
 * Switches whose server knows only one request, which turns the state over. Sent twice, or from a stale copy, it undoes
 * what the user wanted. So all screens share one state for each id, and a second tap does nothing while the first is
 * under way. After a lost answer or a login the state is read before anything is sent.
 *
 *     const hear = articlePraises.listen()  // before the request
 *     for (const row of await getNew(…)) hear(row, { isOn: row.isPraise, count: row.praiseNumber })
 *     articlePraises.stateOf(article).isOn  // reactive
 */
export function createSwitches<Of>({ idOf, turn, look, atOnce = false }: Kind<Of>) {
  const all = new Map<string, Kept>()

  function keptOf(of: Of): Kept {
    const key = String(idOf(of))
    const found = all.get(key)
    if (found) return found
    const kept = reactive({ isOn: false, count: 0, isTurning: false, isSure: false, account: '', turnedAt: 0 })
    all.set(key, kept)
    return kept
  }

  const isKnown = (kept: Kept): boolean => kept.isSure && kept.account === getAccount()

  /** `account` is the one that asked for the state: another user may have logged in since then. */
  function take(kept: Kept, { isOn, count = kept.count }: ToldState, account: string): void {
    Object.assign(kept, { isOn, count, isSure: true, account })
  }

  async function lookAgain(of: Of, kept: Kept): Promise<void> {
    const account = getAccount()
    const state = await look(of)
    if (state) take(kept, state, account)
  }

  async function send(of: Of, kept: Kept, wanted: boolean): Promise<void> {
    if (!isKnown(kept)) await lookAgain(of, kept)
    if (kept.isOn === wanted) return
    const { count, account } = kept
    const turned = { isOn: wanted, count: Math.max(0, count + (wanted ? 1 : -1)) }
    const before = { isOn: !wanted, count }
    if (atOnce) Object.assign(kept, turned)
    try {
      await turn(of)
      take(kept, turned, account)
    } catch (failure) {
      Object.assign(kept, before)
      if (!mayBeDone(failure)) throw failure
      kept.isSure = false
      await lookAgain(of, kept).catch(() => {})
      if (kept.isOn !== wanted) throw failure
    }
  }

  return {
    /** Off until a server has told the state. */
    stateOf: (of: Of): Readonly<SwitchState> => keptOf(of),

    /**
     * Call it before a request whose answer holds states, and pass them to the function that it returns. A state that
     * the user turns in the meantime is kept.
     */
    listen() {
      const askedAt = performance.now()
      const account = getAccount()
      return (of: Of, state: ToldState): void => {
        const kept = keptOf(of)
        if (!kept.isTurning && kept.turnedAt <= askedAt) take(kept, state, account)
      }
    },

    /**
     * Ends with the new state, or with undefined if another tap is still under way. A caller that first waits for a
     * login passes `wanted`, since the login may bring another state than the one the user saw.
     */
    async turn(of: Of, wanted = !keptOf(of).isOn): Promise<boolean | undefined> {
      const kept = keptOf(of)
      if (kept.isTurning) return undefined
      kept.isTurning = true
      try {
        await send(of, kept, wanted)
        return wanted
      } finally {
        kept.isTurning = false
        kept.turnedAt = performance.now()
      }
    },
  }
}

export type Switches<Of> = ReturnType<typeof createSwitches<Of>>

import { reactive } from 'vue'
import { mayBeDone } from '@/common/failure'
import { getAccount } from '@/common/storage'

type Id = number | string

/** What the user has switched on or off at a server: a praise, a collection, a follow. */
export interface SwitchState {
  isOn: boolean
  /** How many users have it on, the user himself included. */
  count: number
}

/** What a server tells of it. Not every answer has the number. */
interface ToldState {
  isOn: boolean
  count?: number | undefined
}

interface Kind<Of> {
  idOf(of: Of): Id
  /** Turns the state over, whatever it is. */
  turn(of: Of): Promise<unknown>
  /** Asks the server how it stands. */
  look(of: Of): Promise<ToldState | undefined>
  /** The new state shows before the server's answer, and is undone when that is a no. */
  atOnce?: boolean
}

interface Kept extends SwitchState {
  isTurning: boolean
  /** Whether nothing speaks against the state: no lost answer. */
  isSure: boolean
  /** To whom the server has told the state. */
  account: string
  /** By `performance.now()`; an answer to an earlier question may not know of it. */
  turnedAt: number
}

/**
 * Switches whose server knows one request only, which turns the state over: sent from a stale copy, or twice, it undoes what
 * the user wanted. So all screens share one state by its id, a tap while one runs does nothing, and wherever the state is in
 * doubt (after a lost answer or a login) it is read before anything is sent.
 *
 *     const hear = articlePraises.listen()  // before the question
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

  /** `account` is who has asked: by now another user may be there. */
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
    /** Off until a server has told. */
    stateOf: (of: Of): Readonly<SwitchState> => keptOf(of),

    /** To be called before the question whose answer tells of states; what is turned meanwhile stays as it is. */
    listen() {
      const askedAt = performance.now()
      const account = getAccount()
      return (of: Of, state: ToldState): void => {
        const kept = keptOf(of)
        if (!kept.isTurning && kept.turnedAt <= askedAt) take(kept, state, account)
      }
    },

    /**
     * Ends with the new state; with undefined when another tap is still under way. Whoever has to log in first wants what the
     * button offered when he tapped it, whatever the lists know of him by then.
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

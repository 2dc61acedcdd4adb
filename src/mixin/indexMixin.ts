import { type MaybeRefOrGetter, onScopeDispose, shallowReactive, toValue } from 'vue'
import { events } from '@/common/events'
import { getAccount, getItem, setItem } from '@/common/storage'

/** A card's last good answer as the phone keeps it. */
interface Copy<Answer> {
  /** Whose it is; empty for a guest. */
  account: string
  answeredAt: number
  answer: Answer
}

interface CardOptions {
  /** Storage key of the copy; without one nothing is kept. */
  key?: MaybeRefOrGetter<string>
  /** The card's own `emit`, for the one request with which the card is finished. */
  emit?: (event: 'finish', isLoaded: boolean) => void
}

/** What a card shows, and how it came by it. */
export interface CardData<Answer, Given extends unknown[] = []> {
  readonly data: Answer | undefined
  /** 'failed': what is shown, if anything, is older than the last try. */
  readonly status: 'idle' | 'loading' | 'failed' | 'ready'
  /** When the server gave what is shown. */
  readonly answeredAt: number
  /** Shows the copy and fetches anew; `finish` follows once for each call, whatever comes of it. Never rejects. */
  start(...given: Given): Promise<void>
}

/**
 * A card that loads itself, on the home tab or on a patient's page. Its host calls `start` and waits for `finish`:
 *
 *     const emit = defineEmits<{ finish: [isLoaded: boolean] }>()
 *     const week = useDataCard(() => getNew(homeEndpoints.GetPatientThisWeekSugarPlan), { key: 'main_patientScheme', emit })
 *     defineExpose({ start: week.start })
 *
 * With a `key` the last answer stands on the screen from the first moment on, for nobody but the account it was given to.
 * `load` gets what `start` is given; an undefined answer counts as a failure and leaves what is shown. A card with several
 * requests takes this in once for each.
 */
export function useDataCard<Answer, Given extends unknown[] = []>(
  load: (...given: Given) => Promise<Answer | undefined>,
  { key, emit }: CardOptions = {},
): CardData<Answer, Given> {
  let newest = 0
  let shownTo = getAccount()

  const card = shallowReactive({
    data: undefined as Answer | undefined,
    status: 'idle' as CardData<Answer>['status'],
    answeredAt: 0,
    async start(...given: Given) {
      const mine = ++newest
      let isLoaded = false
      showCopy()
      card.status = 'loading'
      try {
        const answer = await load(...given)
        isLoaded = answer !== undefined
        if (answer !== undefined && mine === newest && shownTo === getAccount()) keep(answer)
      } catch (failure) {
        if (failure instanceof Error) console.error('A card could not be loaded', failure)
      }
      if (mine === newest && card.status === 'loading') card.status = 'failed'
      emit?.('finish', isLoaded)
    },
  })

  function showCopy(): void {
    if (shownTo !== getAccount()) forget()
    const copy = key && getStorage<Copy<Answer>>(toValue(key))
    if (copy && copy.account === shownTo) Object.assign(card, { data: copy.answer, answeredAt: copy.answeredAt })
  }

  function keep(answer: Answer): void {
    const answeredAt = Date.now()
    Object.assign(card, { data: answer, answeredAt, status: 'ready' })
    if (key) setStorage(toValue(key), { account: shownTo, answeredAt, answer } satisfies Copy<Answer>)
  }

  function forget(): void {
    shownTo = getAccount()
    Object.assign(card, { data: undefined, answeredAt: 0, status: 'idle' })
  }

  onScopeDispose(
    events.on('LoginOut', () => {
      newest++
      forget()
    }),
  )
  showCopy()
  return card
}

/** Reads back what `setStorage` has kept; null when there is nothing, or nothing that can be read. */
export function getStorage<Value>(key: string): Value | null {
  try {
    return JSON.parse(String(getItem(key))) as Value
  } catch {
    return null
  }
}

export function setStorage(key: string, value: unknown): void {
  setItem(key, JSON.stringify(value))
}

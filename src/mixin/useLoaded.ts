import { onScopeDispose, reactive, shallowReactive, watch } from 'vue'
import { isExpected, RequestFailure } from '@/common/failure'
import { isSame } from '@/common/plainData'
import { getAccount } from '@/common/storage'
import { Cancelled } from '@/platform/cancelled'
import { reportUncaughtError } from '@/platform/runtime'
import { isClearingFailure } from '@/platform/useDrawFailure'
import { getStorage, setStorage } from './indexMixin'
import { joinLoads } from './useLoadsBelow'
import { useOwner } from './useOwner'
import { useSeenAgain } from './useSeenAgain'

interface Options<Answer> {
  /**
   * Storage key under which the phone keeps the last answer, to show it at once the next time. Another account does not see
   * it.
   */
  key?: string
  /** A form edits the answer: `v-model="data.name"`. */
  editable?: boolean
  /** Whether the answer counts as nothing to see. By default that is an empty list. null always is. */
  isEmpty?: (answer: NonNullable<Answer>) => boolean
  /** false: loads only when `reload` is called, and `useLoadsBelow` leaves it out. */
  auto?: boolean
  /** Others may change it, so it loads again whenever the user comes back to it. */
  renewed?: boolean
}

/** What a screen or a card shows, and how its loading went. */
export interface Loaded<Answer> {
  readonly data: Answer | undefined
  /** The outcome of the latest try. What is shown may still come from an earlier one. */
  readonly status: 'idle' | 'loading' | 'failed' | 'ready'
  /** What `StateView` draws. */
  readonly face: 'loading' | 'failed' | 'empty' | 'ready'
  /** What was thrown if the latest try has failed. */
  readonly failure: unknown
  /** The server's own words for that failure; empty if it gave none. */
  readonly refusal: string
  /** When the server gave the data that are shown; 0 if there are none. */
  readonly answeredAt: number
  /** False after a later try has failed, or when something has changed that the data do not contain yet. */
  readonly isCurrent: boolean
  readonly editable: boolean
  /** Loads again; what is shown stays until the answer comes. Gives whether one has come, and never rejects. */
  reload(): Promise<boolean>
  /** To be called when something has changed that the data do not contain yet. */
  outdate(): void
}

/** The last answer, as the phone stores it. */
interface Copy<Answer> {
  /** The account that it was given to; empty for a guest. */
  account: string
  of: string
  answeredAt: number
  answer: Answer
}

/**
 * Loads what a screen or a card shows. To be called in setup; `StateView` draws loading, failure, nothing or the content:
 *
 *     const order = useLoaded(() => getShop(orderEndpoints.detail, { id }))
 *     <StateView v-slot="{ data }" :loaded="order">{{ data.title }}</StateView>
 *
 * If the request depends on a value that may change, `of` gives that value, and each new one loads anew. While it is
 * undefined, nothing is sent:
 *
 *     const plan = useLoaded((yhbh) => getNew(sugarPlanEndpoints.getSugarPlan, { yhbh }), { of: () => yhbh })
 *
 * The screen above learns from `useLoadsBelow` when all its cards have loaded, and loads them again together.
 *
 * null and an empty list are answers that say "there is nothing"; undefined counts as a failure. An answer is dropped if
 * meanwhile `of` has changed, another user has logged in or the screen has closed.
 */
export function useLoaded<Answer, Of>(
  load: (of: Exclude<Of, undefined>) => Promise<Answer | undefined>,
  options: Omit<Options<Answer>, 'auto'> & { of: () => Of },
): Loaded<Answer>
export function useLoaded<Answer>(load: () => Promise<Answer | undefined>, options?: Options<Answer>): Loaded<Answer>
export function useLoaded<Answer>(
  load: (...given: unknown[]) => Promise<Answer | undefined>,
  {
    key,
    editable = false,
    isEmpty = isEmptyList,
    auto = true,
    renewed = false,
    of,
  }: Options<Answer> & { of?: () => unknown } = {},
): Loaded<Answer> {
  /** The value of `of`, in a list; undefined while it is not known. Without `of` the list is empty. */
  let given: unknown[] | undefined = of ? undefined : []
  let about = textOf([])
  let tries = 0
  let newest = Promise.resolve(false)
  let isOver = false
  /** The user's unsaved form, kept from the end of their login until somebody logs in. */
  let left: (Pick<typeof loaded, 'data' | 'answeredAt' | 'status' | 'isCurrent'> & { account: string }) | undefined
  const owner = useOwner({ leave, enter, hasFailed: () => loaded.status === 'failed' })

  const loaded = shallowReactive({
    data: undefined as Answer | undefined,
    status: 'idle' as Loaded<Answer>['status'],
    failure: undefined as unknown,
    answeredAt: 0,
    isCurrent: false,
    editable,
    get refusal(): string {
      return loaded.failure instanceof RequestFailure ? loaded.failure.text : ''
    },
    get face(): Loaded<Answer>['face'] {
      if (loaded.data !== undefined)
        return loaded.data === null || isEmpty(loaded.data as NonNullable<Answer>) ? 'empty' : 'ready'
      return loaded.status === 'failed' ? 'failed' : 'loading'
    },
    async reload() {
      if (!given) return false
      if (!owner.isPresent()) forget()
      newest = ask(given)
      return outcome()
    },
    outdate() {
      loaded.isCurrent = false
      if (loaded.status === 'loading') void loaded.reload() // the answer that is on its way may not contain the change
    },
  })

  async function ask(asked: unknown[]): Promise<boolean> {
    if (isOver) return false
    const mine = ++tries
    let answer: Answer | undefined
    Object.assign(loaded, { status: 'loading', failure: undefined })
    try {
      answer = await load(...asked)
    } catch (failure) {
      console.warn('Data could not be loaded', failure)
      if (!isExpected(failure)) reportUncaughtError(failure)
      if (mine === tries) loaded.failure = failure
    }
    if (mine !== tries) return false
    if (!owner.isPresent()) {
      const wasGuest = !owner.account
      forget()
      if (wasGuest) return ask(asked) // the user has logged in, perhaps because the request asked them to
      answer = undefined
    }
    if (answer === undefined) Object.assign(loaded, { status: 'failed', isCurrent: false })
    else keep(answer)
    return answer !== undefined
  }

  /** If a newer request has been started meanwhile, its result counts for this one, too. */
  async function outcome(): Promise<boolean> {
    const followed = newest
    const isLoaded = await followed
    return followed === newest ? isLoaded : outcome()
  }

  function keep(answer: Answer): void {
    const answeredAt = Date.now()
    show(answer, answeredAt)
    Object.assign(loaded, { status: 'ready', isCurrent: true })
    if (key) setStorage(key, { account: owner.account, of: about, answeredAt, answer } satisfies Copy<Answer>)
  }

  function show(answer: Answer, answeredAt: number): void {
    const isShown = !editable && isSame(answer, loaded.data) // then nothing is drawn anew
    const data = editable && typeof answer === 'object' && answer ? reactive(answer) : answer
    Object.assign(loaded, { answeredAt }, isShown ? {} : { data })
  }

  function aim(next: unknown[] | undefined): void {
    given = next
    if (textOf(next) === about) return
    about = textOf(next)
    forget()
  }

  /** Drops what is shown. If the phone has stored an answer for the present `of`, that is shown instead. */
  function forget(): void {
    tries++
    owner.change()
    Object.assign(loaded, {
      data: undefined,
      answeredAt: 0,
      isCurrent: false,
      status: 'idle',
      failure: undefined,
    })
    const copy = key && getStorage<Copy<Answer>>(key)
    if (copy && copy.account === owner.account && copy.of === about) show(copy.answer, copy.answeredAt)
  }

  function leave(): void {
    const { data, answeredAt, status, isCurrent } = loaded
    if (editable) left = { account: owner.account, data, answeredAt, status, isCurrent }
    forget()
    if (status !== 'idle') Object.assign(loaded, { status: 'failed', failure: new Cancelled() })
  }

  /**
   * After a login the same user goes on with the form that they were editing; for anybody else the data are loaded
   * anew.
   */
  function enter(): void {
    if (left?.data !== undefined && left.account === getAccount()) {
      const { account: _, ...before } = left
      owner.change()
      Object.assign(loaded, before)
      if (before.status === 'loading') void loaded.reload() // the answer that was on its way has been dropped
    } else if (auto) void loaded.reload()
    left = undefined
  }

  onScopeDispose(() => {
    isOver = true
    tries++
    if (key && isClearingFailure()) setStorage(key, null) // this answer may be what could not be drawn
  })
  forget()
  if (auto) joinLoads(loaded)
  if (renewed) useSeenAgain(loaded)
  if (of) {
    const follow = (next: unknown) => {
      const isKnown = !!given && textOf([next]) === about
      aim(next === undefined ? undefined : [next])
      if (!isKnown) void loaded.reload()
    }
    watch(of, follow, { immediate: true })
  } else if (auto) void loaded.reload()
  return loaded
}

const textOf = (given: unknown[] = []): string => JSON.stringify(given)

const isEmptyList = (answer: unknown): boolean => Array.isArray(answer) && !answer.length

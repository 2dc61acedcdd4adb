import { type MaybeRefOrGetter, onScopeDispose, reactive, shallowReactive, toValue, watch } from 'vue'
import { isExpected, RequestFailure } from '@/common/failure'
import { getAccount } from '@/common/storage'
import { reportUncaughtError } from '@/platform/runtime'
import { isClearingFailure } from '@/platform/useDrawFailure'
import { getStorage, setStorage } from './indexMixin'
import { joinLoads } from './useLoadsBelow'
import { useOwner } from './useOwner'

interface Options<Answer> {
  /** Storage key under which the last answer is kept on the phone, for nobody but the account it was given to. */
  key?: MaybeRefOrGetter<string>
  /** The answer is what a form edits: `v-model="data.name"`. */
  editable?: boolean
  /** Whether there is nothing to see; an empty list is nothing, unless told otherwise. null always is. */
  isEmpty?: (answer: NonNullable<Answer>) => boolean
}

interface StartedOptions<Answer> extends Options<Answer> {
  /** false: nothing is asked for before `start`. */
  auto?: boolean
  /** A card's own `emit`. Its host says when it starts, and hears once for each `start` that this has ended. */
  emit?: (event: 'finish', isLoaded: boolean) => void
}

/** What a screen or a card shows, and how it came by it. */
export interface Loaded<Answer, Given extends unknown[] = []> {
  readonly data: Answer | undefined
  /** How the latest try went; what is shown may be of an earlier one. */
  readonly status: 'idle' | 'loading' | 'failed' | 'ready'
  /** What there is to see. */
  readonly face: 'loading' | 'failed' | 'empty' | 'ready'
  /** Why the server has refused the latest try, in its own words. */
  readonly refusal: string
  /** When the server gave what is shown; 0: nothing is. */
  readonly answeredAt: number
  /** Nothing speaks against what is shown: neither a later try that has failed nor a change elsewhere. */
  readonly isCurrent: boolean
  readonly editable: boolean
  /** Asks, and forgets what was shown of something else. Ends with whether an answer came; never rejects. */
  start(...given: Given): Promise<boolean>
  /** Asks for the same again; what is shown stays until the answer is there. Before the start it does nothing. */
  reload(): Promise<boolean>
  /** Something has changed of which only a new answer will know. */
  outdate(): void
}

/** What draws it need not know with what it was started. */
export type Shown<Answer> = Omit<Loaded<Answer>, 'start'>

/** A last good answer as the phone keeps it. */
interface Copy<Answer> {
  /** Whose it is; empty for a guest. */
  account: string
  of: string
  answeredAt: number
  answer: Answer
}

/**
 * Loads what a screen or a card shows. To be taken in setup; `StateView` draws its faces:
 *
 *     const order = useLoaded(() => getShop(orderEndpoints.detail, { id }))
 *     <StateView v-slot="{ data }" :loaded="order">{{ data.title }}</StateView>
 *
 * What the data are of may change, or be known only later (until then it is undefined):
 *
 *     const plan = useLoaded((yhbh) => getNew(sugarPlanEndpoints.getSugarPlan, { yhbh }), { of: () => yhbh })
 *
 * A card waits until its host starts it, on a patient's page with the patient:
 *
 *     const emit = defineEmits<{ finish: [isLoaded: boolean] }>()
 *     const meals = useLoaded(({ UserId }: TransferPatientInfo) => post(dietEndpoints.latest, { UserId }), { emit })
 *     defineExpose({ start: meals.start })
 *
 * null and an empty list are answers: there is nothing. An undefined one counts as a failure. An answer that comes too
 * late (it is of something else by now, another user is there, the screen has closed) is dropped.
 */
export function useLoaded<Answer, Of>(
  load: (of: Exclude<Of, undefined>) => Promise<Answer | undefined>,
  options: Options<Answer> & { of: () => Of },
): Loaded<Answer>
export function useLoaded<Answer>(
  load: () => Promise<Answer | undefined>,
  options?: StartedOptions<Answer>,
): Loaded<Answer>
export function useLoaded<Answer, Given extends unknown[]>(
  load: (...given: Given) => Promise<Answer | undefined>,
  options: StartedOptions<Answer> & ({ auto: false } | { emit: object }),
): Loaded<Answer, Given>
export function useLoaded<Answer>(
  load: (...given: unknown[]) => Promise<Answer | undefined>,
  {
    key,
    editable = false,
    isEmpty = isEmptyList,
    of,
    emit,
    auto = !emit,
  }: StartedOptions<Answer> & { of?: () => unknown } = {},
): Loaded<Answer, unknown[]> {
  /** What the data are of; undefined before the first start. */
  let given: unknown[] | undefined
  let about = textOf([])
  let tries = 0
  let newest = Promise.resolve(false)
  let isOver = false
  /** What the user was editing when his login ended. */
  let left: (Pick<typeof loaded, 'data' | 'answeredAt' | 'status' | 'isCurrent'> & { account: string }) | undefined
  const owner = useOwner({ leave, enter })

  const loaded = shallowReactive({
    data: undefined as Answer | undefined,
    status: 'idle' as Loaded<Answer>['status'],
    refusal: '',
    answeredAt: 0,
    isCurrent: false,
    editable,
    get face(): Loaded<Answer>['face'] {
      if (loaded.data !== undefined)
        return loaded.data === null || isEmpty(loaded.data as NonNullable<Answer>) ? 'empty' : 'ready'
      return loaded.status === 'failed' ? 'failed' : 'loading'
    },
    async start(...next: unknown[]) {
      aim(next)
      const isLoaded = await loaded.reload()
      if (!isOver) emit?.('finish', isLoaded)
      return isLoaded
    },
    async reload() {
      if (!given) return false
      if (!owner.isPresent()) forget()
      newest = ask(given)
      return outcome()
    },
    outdate() {
      loaded.isCurrent = false
      if (loaded.status === 'loading') void loaded.reload() // the answer under way may not know of the change
    },
  })

  async function ask(asked: unknown[]): Promise<boolean> {
    if (isOver) return false
    const mine = ++tries
    let answer: Answer | undefined
    Object.assign(loaded, { status: 'loading', refusal: '' })
    try {
      answer = await load(...asked)
    } catch (failure) {
      console.warn('Data could not be loaded', failure)
      if (!isExpected(failure)) reportUncaughtError(failure)
      if (mine === tries) loaded.refusal = (failure instanceof RequestFailure && failure.text) || ''
    }
    if (mine !== tries) return false
    if (!owner.isPresent()) {
      const wasGuest = !owner.account
      forget()
      if (wasGuest) return ask(asked) // after a login, for which the request itself may have called
      answer = undefined
    }
    if (answer === undefined) Object.assign(loaded, { status: 'failed', isCurrent: false })
    else keep(answer)
    return answer !== undefined
  }

  /** A try that is overtaken ends with the one that has overtaken it. */
  async function outcome(): Promise<boolean> {
    const followed = newest
    const isLoaded = await followed
    return followed === newest ? isLoaded : outcome()
  }

  function keep(answer: Answer): void {
    const answeredAt = Date.now()
    show(answer, answeredAt)
    Object.assign(loaded, { status: 'ready', isCurrent: true })
    if (key) setStorage(toValue(key), { account: owner.account, of: about, answeredAt, answer } satisfies Copy<Answer>)
  }

  function show(answer: Answer, answeredAt: number): void {
    const data = editable && typeof answer === 'object' && answer ? reactive(answer) : answer
    Object.assign(loaded, { data, answeredAt })
  }

  function aim(next: unknown[] | undefined): void {
    given = next
    if (textOf(next) === about) return
    about = textOf(next)
    forget()
  }

  /** What is shown gives way to the copy of what is wanted now, if there is one. */
  function forget(): void {
    tries++
    owner.change()
    Object.assign(loaded, { data: undefined, answeredAt: 0, isCurrent: false, status: 'idle', refusal: '' })
    const copy = key && getStorage<Copy<Answer>>(toValue(key))
    if (copy && copy.account === owner.account && copy.of === about) show(copy.answer, copy.answeredAt)
  }

  function leave(): void {
    const { data, answeredAt, status, isCurrent } = loaded
    if (editable) left = { account: owner.account, data, answeredAt, status, isCurrent }
    forget()
    if (given) loaded.status = 'failed'
  }

  /** The same user goes on with his form where he was; all else is loaded for whoever it is. */
  function enter(): void {
    if (left?.data !== undefined && left.account === getAccount()) {
      const { account: _, ...before } = left
      owner.change()
      Object.assign(loaded, before)
      if (before.status === 'loading') void loaded.reload() // the answer that was on its way has been dropped
    } else if (auto || emit || of) void loaded.reload()
    left = undefined
  }

  onScopeDispose(() => {
    isOver = true
    tries++
    if (key && isClearingFailure()) setStorage(toValue(key), null) // it may be what could not be drawn
  })
  forget()
  if (of || auto) joinLoads(loaded)
  if (of) {
    const follow = (next: unknown) => {
      if (next === undefined) aim(undefined)
      else if (!given || textOf([next]) !== about) void loaded.start(next)
    }
    watch(of, follow, { immediate: true })
  } else if (auto) void loaded.start()
  return loaded
}

const textOf = (given: unknown[] = []): string => JSON.stringify(given)

const isEmptyList = (answer: unknown): boolean => Array.isArray(answer) && !answer.length

import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { networkProblem, RequestFailure } from '@/common/failure'
import * as toast from '@/common/toast'
import { usePagedRows } from '@/components/common/list/usePagedRows'
import { Cancelled } from '@/platform/cancelled'
import { hideToast, notices, showToast } from '@/platform/dialogs'
import { createEventBus } from '@/platform/events'
import { screenKey } from '@/platform/page'
import type { Screen } from '@/platform/screens'
import { useLoaded } from './useLoaded'

enableAutoUnmount(afterEach)

interface Row {
  id: number
  state: string
}
type Load = () => Promise<Row[]>

const orders = (state: string): Row[] => [
  { id: 1, state: '已完成' },
  { id: 2, state },
]

/** On a screen that the user can leave and come back to. */
async function open(take: () => { readonly data?: Row[]; readonly rows?: readonly Row[] }) {
  const hooks = createEventBus<{ show: undefined; hide: undefined }>()
  let shown: ReturnType<typeof take> = {}
  mount(
    {
      setup() {
        shown = take()
        return () => null
      },
    },
    { global: { provide: { [screenKey as symbol]: { hooks } as unknown as Screen } } },
  )
  await flushPromises()
  return {
    rows: () => shown.data ?? shown.rows,
    leave: () => hooks.emit('hide', undefined),
    comeBack: async () => (hooks.emit('show', undefined), flushPromises()),
  }
}

const kinds = [
  ['a list', (load: Load) => usePagedRows(load, { key: 'id' })],
  ['a card', (load: Load) => useLoaded(load, { renewed: true })],
] as const

it.each(kinds)('%s shows what has changed meanwhile, and draws nothing anew that has not', async (_, take) => {
  const load = vi.fn<Load>(async () => orders('待付款'))
  const { rows, comeBack } = await open(() => take(load))
  const before = rows()
  await comeBack()
  expect(rows()).toBe(before)
  load.mockImplementation(async () => orders('已取消'))
  await comeBack()
  expect(rows()?.[1]?.state).toBe('已取消')
  load.mockRejectedValue(new RequestFailure('unanswered', 'in a tunnel'))
  await comeBack()
  expect([rows()?.[1]?.state, load.mock.calls.length]).toEqual(['已取消', 4])
})

it.each(
  kinds.flatMap(([name, take]) => [
    { name, take, failure: new RequestFailure('unanswered', 'in a tunnel'), times: 2 },
    { name, take, failure: new RequestFailure('refused', 'busy'), times: 2 },
    { name, take, failure: Object.assign(new RequestFailure('refused', 'no phone'), { isDeclined: true }), times: 1 },
    { name, take, failure: new Cancelled(), times: 1 },
  ]),
)('$name that has failed by "$failure" is asked for $times times', async ({ take, failure, times }) => {
  const load = vi.fn<Load>().mockRejectedValue(failure)
  const { comeBack } = await open(() => take(load))
  await comeBack()
  expect(load).toHaveBeenCalledTimes(times)
})

it.each(kinds)('%s without a network says so once, however often the user comes back', async (_, take) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const load = vi.fn<Load>(async () => orders('待付款'))
  const { comeBack } = await open(() => take(load))
  load.mockImplementation(async () => {
    toast.orderShow(networkProblem) // as every request does
    throw new RequestFailure('unanswered', 'in a tunnel', { isTold: true })
  })
  for (const told of [networkProblem, undefined, undefined]) {
    await comeBack()
    expect(notices.toast).toBe(told)
    vi.advanceTimersByTime(10_000)
    expect(notices.toast).toBeUndefined()
  }
  expect(load).toHaveBeenCalledTimes(4)
})

it.each(kinds)('%s tells a refusal once, and takes no other news away with it', async (_, take) => {
  const load = vi.fn<Load>(async () => {
    showToast('系统繁忙') // as requests to the main server do
    throw new RequestFailure('refused', '500', { text: '系统繁忙', isTold: true })
  })
  const { comeBack } = await open(() => take(load))
  expect(notices.toast).toBe('系统繁忙')
  await comeBack()
  expect(notices.toast).toBe('系统繁忙') // of the first time
  toast.show('保存成功')
  await comeBack()
  expect([notices.toast, load.mock.calls.length]).toEqual(['保存成功', 3])
  hideToast()
  await comeBack()
  expect([notices.toast, load.mock.calls.length]).toEqual([undefined, 4])
})

it.each(kinds)('%s that was still loading when the user left is loaded once more after that', async (_, take) => {
  const load = vi.fn<Load>(async () => orders('待付款'))
  const { rows, comeBack, leave } = await open(() => take(load))
  let answer = (_: Row[]): void => {}
  load.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  await comeBack()
  leave()
  load.mockImplementation(async () => orders('已取消')) // on the screen above
  await comeBack()
  expect(load).toHaveBeenCalledTimes(2)
  answer(orders('待付款'))
  await flushPromises()
  expect([rows()?.[1]?.state, load.mock.calls.length]).toEqual(['已取消', 3])
})

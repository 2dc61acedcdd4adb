import { beforeEach, expect, it, vi } from 'vitest'
import { notices } from '@/platform/dialogs'
import * as loading from './loading'
import * as toast from './toast'

beforeEach(() => {
  vi.useFakeTimers()
})

it('shows queued texts in their order, one every 1,500 ms', () => {
  const shownAfter = (ms: number) => {
    vi.advanceTimersByTime(ms)
    return notices.toast
  }
  toast.orderShow('')
  for (const text of ['一', '二', '三']) toast.orderShow(text)
  expect([shownAfter(0), shownAfter(1_499), shownAfter(1), shownAfter(1_500)]).toEqual(['一', '一', '二', '三'])

  toast.orderShow('四')
  expect([shownAfter(1_499), shownAfter(1)]).toEqual(['三', '四'])
  vi.advanceTimersByTime(1_500)
  toast.orderShow('五')
  expect(notices.toast).toBe('五')
})

it('tells of no failure after a success that came later, and of a new one once the success was read', () => {
  for (const text of ['失败', '失败', '失败']) toast.orderShow(text)
  toast.show('保存成功')
  vi.advanceTimersByTime(2_000)
  expect(notices.toast).toBe('保存成功')
  toast.show('保存成功')
  toast.orderShow('加载失败')
  expect(notices.toast).toBe('保存成功')
  vi.advanceTimersByTime(1_500)
  expect(notices.toast).toBe('加载失败')
  vi.advanceTimersByTime(1_500)
})

it('tells of a tunnel no longer than it takes to read', () => {
  for (let request = 0; request < 10; request++) toast.orderShow('网络不稳定')
  vi.advanceTimersByTime(1_500 + 2_000)
  expect(notices.toast).toBeUndefined()
  toast.orderShow('网络不稳定')
  expect(notices.toast).toBe('网络不稳定')
  vi.advanceTimersByTime(1_500)
})

it('lets the user read on their return what was told while they were away', () => {
  const away = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  toast.show('消息可能没有发送成功')
  vi.advanceTimersByTime(60_000)
  away.mockRestore()
  toast.resume()
  toast.orderShow('网络不稳定')
  expect(notices.toast).toBe('消息可能没有发送成功')
  vi.advanceTimersByTime(1_500)
  expect(notices.toast).toBe('网络不稳定')
  vi.advanceTimersByTime(3_000)
})

it('shows a text at once for 3,000 ms', () => {
  toast.show({ title: '保存成功' })
  vi.advanceTimersByTime(2_999)
  expect(notices.toast).toBe('保存成功')
  vi.advanceTimersByTime(1)
  expect(notices.toast).toBeUndefined()
})

it('keeps the loading indicator until its own work has ended, whatever begins or ends beside it', async () => {
  let finish = () => {}
  let fail = () => {}
  const saving = loading.show('保存中', new Promise<void>((resolve) => (finish = resolve)))
  const looking = loading.show('加载中', () => new Promise<void>((_, reject) => (fail = reject)))
  expect(notices.loading).toBe('加载中')
  fail()
  await expect(looking).rejects.toBeUndefined()
  expect(notices.loading).toBe('保存中')
  finish()
  await saving
  expect(notices.loading).toBeUndefined()
})

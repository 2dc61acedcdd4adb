/*
 * Drives the mounted button with pointer events against a fake recorder, and checks what reaches
 * `send`, what is cancelled and which toast appears. The `hold` helper plays one whole gesture: it
 * presses, waits for the label of a running recording, moves, reads the hint and lets go. The
 * tests that must leave or hide the app midway spell these steps out. The recorder object and
 * `send` are shared by all tests, so their state is reset around each one.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as toast from '@/common/toast'
import { pause } from '@/platform/pause'
import HoldToTalk from './HoldToTalk.vue'

/**
 * Vitest lifts `vi.mock` above the imports, so the object that its factory returns has to be
 * hoisted as well.
 */
const recorder = vi.hoisted(() => ({ startRecording: vi.fn(), durationMs: 0, cancelled: 0 }))
const send = vi.fn()
const mountButton = () => mount(HoldToTalk, { props: { send }, global: { stubs: { teleport: true } } })
vi.mock('@/platform/recorder', () => recorder)
vi.mock('@/platform/files', () => ({ lastingPath: (path: string) => Promise.resolve(path) }))
vi.mock('@/common/toast', () => ({ show: vi.fn() }))

beforeEach(() => {
  // The slide is measured in units of a 750 wide screen, so at 375 each pixel counts as 2 units.
  Object.assign(window, { innerWidth: 375, innerHeight: 800 })
  HTMLElement.prototype.setPointerCapture = () => {}
  recorder.cancelled = 0
  recorder.startRecording.mockImplementation(() =>
    Promise.resolve({
      stop: () => Promise.resolve({ tempFilePath: 'voice.mp3', durationMs: recorder.durationMs }),
      cancel: () => recorder.cancelled++,
    }),
  )
})
afterEach(() => vi.clearAllMocks())

/** Holds the button, moves the finger up to each of these heights (px) and lets go. */
async function hold(durationMs: number, ...heights: number[]) {
  recorder.durationMs = durationMs
  const button = mountButton()
  await button.find('button').trigger('pointerdown', { clientY: 700 })
  // The recording starts asynchronously. Letting go before this label shows would test another
  // state.
  await vi.waitFor(() => expect(button.find('button').text()).toBe('松开 结束'))
  for (const height of heights) await button.find('button').trigger('pointermove', { clientY: 700 - height })
  const hint = button.find('strong').text()
  await button.find('button').trigger('pointerup')
  await pause()
  return { hint, notes: send.mock.calls }
}

// 61 px are 122 units, just past the 120 that drop a note. 40 px are 80, between 60 and 120, so
// the hint tells how to drop it. 2500 ms become floor(2.5) + 1 = 3 seconds.
it.each<[string, number, number[], string, number | undefined]>([
  ['is sent', 2500, [], '正在录音...', 3],
  ['is dropped by a finger that has slid up', 2500, [61], '松开手指 取消发送', undefined],
  ['is sent by a finger that has come back', 2500, [90, 40], '手指上滑 取消发送', 3],
  ['is sent by a finger that has come back all the way', 2500, [90, 0], '正在录音...', 3],
])('a note %s', async (_, durationMs, heights, hint, seconds) => {
  const held = await hold(durationMs, ...heights)
  expect(held.hint).toBe(hint)
  expect(held.notes).toEqual(seconds ? [[{ path: 'voice.mp3', seconds }]] : [])
  expect(recorder.cancelled).toBe(seconds ? 0 : 1)
})

it('a note of less than a second is not sent', async () => {
  // 500 ms give floor(0.5) + 1 = 1, the one value that is refused as too short.
  expect((await hold(500)).notes).toEqual([])
  expect(toast.show).toHaveBeenCalledWith('时间过短')
})

it('a note goes out though the user has left before it was written', async () => {
  recorder.durationMs = 2500
  const button = mountButton()
  await button.find('button').trigger('pointerdown', { clientY: 700 })
  await vi.waitFor(() => expect(button.find('button').text()).toBe('松开 结束'))
  // Not awaited, so that the unmount comes while the recording is still being stopped. Letting go
  // has already taken the recording out of the shared variable, so the cleanup finds nothing to
  // cancel.
  void button.find('button').trigger('pointerup')
  button.unmount()
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith({ path: 'voice.mp3', seconds: 3 }))
  expect(recorder.cancelled).toBe(0)
})

it('nothing is recorded of a user who has put the app away, and they are told so', async () => {
  const button = mountButton()
  await button.find('button').trigger('pointerdown', { clientY: 700 })
  await vi.waitFor(() => expect(button.find('button').text()).toBe('松开 结束'))
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(() => expect(recorder.cancelled).toBe(1))
  // The finger lifts after the recording was cancelled, and this late end must not send anything.
  await button.find('button').trigger('pointerup')
  expect(send).not.toHaveBeenCalled()
  expect(toast.show).toHaveBeenCalledWith('录音已中断，没有发送')
})

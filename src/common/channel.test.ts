/*
 * Tests how the push plug-in's answer becomes a pair of failure and channel, of which one is
 * undefined, and how the check for Huawei reads that pair.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { type PluginResult, providePlugin } from '@/platform/plugins'
import { getChannel, getChannelIsHuawei } from './channel'

let remove = () => {}
afterEach(() => remove())

function shellAnswers(answer: () => PluginResult) {
  remove = providePlugin('Orvo-YouMengPush', { getAppChannel: (_, callback) => callback(answer()) })
}

// The third case has "huawei" in its failure text and still gives false, because only the channel
// is searched.
it.each([
  [() => ({ code: 'success', data: 'HUAWEI' }), [undefined, 'HUAWEI'], true],
  [() => ({ code: 'success', data: 'xiaomi' }), [undefined, 'xiaomi'], false],
  [() => ({ code: 'fail', msg: 'no huawei channel' }), ['no huawei channel', undefined], false],
  [
    () => {
      throw new Error('broken')
    },
    ['Error: broken', undefined],
    false,
  ],
])('tells the channel, or why there is none', async (answer, pair, isHuawei) => {
  shellAnswers(answer)
  expect(await getChannel()).toEqual(pair)
  expect(await getChannelIsHuawei()).toBe(isHuawei)
})

it('has an empty channel without the push plug-in', async () => {
  // A missing plug-in is no failure: the channel is known to be empty.
  expect(await getChannel()).toEqual([undefined, ''])
})

it('waits only a moment for a plug-in that says nothing', async () => {
  // Must come before the call, which sets its timer at once.
  vi.useFakeTimers()
  remove = providePlugin('Orvo-YouMengPush', { getAppChannel: () => {} })
  const isHuawei = getChannelIsHuawei()
  await vi.advanceTimersByTimeAsync(2_000)
  expect(await isHuawei).toBe(false)
})

/*
 * Tests what `trigger` and `initEvent` do with the three statistics services, and that
 * `umaAppEvent` brings them to a component. Fake plug-ins stand in for the native ones: each
 * records an event in `sent` and then hands its answer to the callback. The tests share `config`,
 * `sent` and `cleanUp`, which the hooks reset, so a test begins in production with no service
 * provided.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { initEvent, trigger } from '@/nativeplugins/dataEventPlugin'
import { type PluginResult, providePlugin } from '@/platform/plugins'
import * as eventTables from './eventTables'
import { umaAppEvent } from './umaAppEvent'

const { umaAppIndexEvent, umaMyPageEvent, umaSignAndTaskEvent } = eventTables

/**
 * Hoisted because `vi.mock` is moved above the imports, where an ordinary constant would not exist
 * yet. Tests change this one object in place, so the code under test sees the new environment.
 */
const config = vi.hoisted(() => ({ environment: 'production' }))
vi.mock('@/common/envConfig', () => ({ envConfig: config }))

type Service = 'YouMengDataEvent' | 'BaiduDataEvent' | 'TalkingDataEvent'

const sent = vi.fn<(service: Service, event: object) => void>()
let cleanUp: (() => void)[] = []

/**
 * `answer` is a function, so that a test can make the plug-in throw in the middle of a call.
 */
function provide(service: Service, answer: () => PluginResult = () => ({ code: 'success' })) {
  cleanUp.push(
    providePlugin(`Orvo-${service}`, {
      init: (_, callback) => callback(answer()),
      eventTrigWithLabelAndParams: (event, callback) => {
        // Recorded before the answer is made, so an event also counts as sent when `answer` throws
        // or refuses.
        sent(service, event)
        callback(answer())
      },
    }),
  )
}

beforeEach(() => {
  config.environment = 'production'
  sent.mockClear()
  vi.spyOn(console, 'log').mockReturnValue()
})

afterEach(() => {
  // A plug-in left behind would spoil the later test that needs Baidu's to be missing.
  cleanUp.forEach((remove) => remove())
  cleanUp = []
})

it('sends an event of a screen to every service, under the id by which it knows the event', async () => {
  provide('YouMengDataEvent')
  provide('BaiduDataEvent')
  provide('TalkingDataEvent')
  const Screen = defineComponent({
    render() {
      return h('button', {
        onClick: () => this.trigger(this.$umaAppCommonEvent.event_app_start, { appStart: '未登录' }),
      })
    },
  })
  await mount(Screen, { global: { plugins: [umaAppEvent] } }).trigger('click')

  const rest = { eventLabel: 'default', eventParams: { appStart: '未登录' } }
  // The order counts too. Baidu gets `app_start`, its own id, where the others get
  // `event_app_start`.
  expect(sent.mock.calls).toEqual([
    ['YouMengDataEvent', { eventId: 'event_app_start', ...rest }],
    ['BaiduDataEvent', { eventId: 'app_start', ...rest }],
    ['TalkingDataEvent', { eventId: 'event_app_start', ...rest }],
  ])
})

it.each([[undefined], [{}], [{ Title: undefined }]])('fills in the parameters %o', (parameters) => {
  provide('YouMengDataEvent')
  provide('BaiduDataEvent')
  trigger(umaSignAndTaskEvent.clickSign, parameters)
  const rest = { eventLabel: 'default', eventParams: { name: 'default' } }
  // The event for Baidu goes out although it has no id there. `toEqual` treats a key with the
  // value undefined like a missing one.
  expect(sent.mock.calls).toEqual([
    ['YouMengDataEvent', { eventId: 'clickSign', ...rest }],
    ['BaiduDataEvent', rest],
  ])
})

it('sends only in production, and never an event with a "u_" id', () => {
  provide('YouMengDataEvent')
  trigger(umaMyPageEvent.clickSetting)
  // Two services are not provided, and asking for them would be logged. The empty log shows that
  // `trigger` stops before it gets to them.
  expect(console.log).not.toHaveBeenCalled()
  config.environment = 'development'
  trigger(umaAppIndexEvent.event_home)
  expect(console.log).toHaveBeenCalledOnce()
  expect(sent).not.toHaveBeenCalled()
})

it('spares the caller a missing event', () => {
  provide('YouMengDataEvent')
  const table: Partial<typeof umaAppIndexEvent> = {}
  // The cast gets an undefined event past the compiler, as a lookup in an incomplete table would
  // give at run time.
  trigger(table.event_home as never)
  expect(console.log).toHaveBeenCalledOnce()
  expect(sent).not.toHaveBeenCalled()
})

it('reaches the other services when one is missing, throws or refuses', () => {
  provide('YouMengDataEvent', () => {
    throw new Error('broken')
  })
  provide('TalkingDataEvent', () => ({ code: 'fail', msg: 'offline' }))
  trigger(umaAppIndexEvent.event_home)
  expect(sent.mock.calls.map(([service]) => service)).toEqual(['YouMengDataEvent', 'TalkingDataEvent'])
  expect(console.log).toHaveBeenCalledWith('BaiduDataEventPlugin未定义')
  expect(console.log).toHaveBeenCalledWith('TalkingData统计失败offline')
})

it('starts the services in every environment and reports each answer', () => {
  config.environment = 'development'
  const [success, fail] = [vi.fn(), vi.fn()]
  provide('YouMengDataEvent')
  provide('TalkingDataEvent')
  initEvent({ success, fail })
  // Baidu is missing in this first round, which calls neither function for it. The second round
  // adds two successes, which makes four, and the one failure.
  expect(success).toHaveBeenCalledTimes(2)
  provide('BaiduDataEvent', () => ({ code: 'fail', msg: 'no key' }))
  initEvent({ success, fail })
  expect(fail).toHaveBeenCalledExactlyOnceWith('no key')
  expect(success).toHaveBeenCalledTimes(4)
})

it('has no id twice', () => {
  const events = Object.values(eventTables).flatMap((table) => Object.values(table))
  const ids = [events.map(({ id }) => id), events.flatMap(({ baiduId }) => baiduId ?? [])]
  // Keeps each id that already stood earlier in its list: of a, b, a the last has index 2 but
  // `indexOf` 0. Baidu's ids form a list of their own, so one may equal an `id`.
  expect(ids.map((list) => list.filter((id, index) => list.indexOf(id) !== index))).toEqual([[], []])
})

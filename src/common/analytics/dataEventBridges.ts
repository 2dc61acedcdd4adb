import { type Callbacks, createBridge, passOnOutcome } from '@/nativeplugins/bridge'
import type { EventParameters } from './umaEvent'

/** One event as the bridges take it; each service gets the id by which it knows the event. */
export interface AnalyticsEvent extends Callbacks {
  eventId: string
  eventBaiduId?: string
  eventLabel: string
  eventParams: EventParameters
}

export const youMengDataEventPlugin = createDataEventBridge('YouMengDataEvent', '友盟统计', ({ eventId }) => eventId)
export const baiduDataEventPlugin = createDataEventBridge('BaiduDataEvent', '百度统计', ({ eventBaiduId }) => eventBaiduId)
export const talkingDataEventPlugin = createDataEventBridge('TalkingDataEvent', 'TalkingData统计', ({ eventId }) => eventId)

function createDataEventBridge(name: string, service: string, idOf: (event: AnalyticsEvent) => string | undefined) {
  const bridge = createBridge(`Orvo-${name}`, `${name}Plugin未定义`)
  return {
    init(options: Callbacks) {
      bridge.call('init', {}, passOnOutcome(options))
    },
    eventTrigWithLableAndParams(event: AnalyticsEvent) {
      const { eventLabel, eventParams, success, fail } = event
      // The plug-in's own method is spelt differently.
      bridge.call('eventTrigWithLabelAndParams', { eventId: idOf(event), eventLabel, eventParams }, passOnOutcome({
        success,
        fail(message) {
          console.log(`${service}失败${message}`)
          fail?.(message)
        },
      }))
    },
  }
}

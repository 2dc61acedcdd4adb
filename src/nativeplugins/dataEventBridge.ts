import type { EventParameters } from '@/common/analytics/umaEvent'
import { type Callbacks, createBridge, passOnOutcome } from './bridge'

/** One event as the bridges take it; each service gets the id by which it knows the event. */
interface AnalyticsEvent extends Callbacks {
  eventId: string
  eventBaiduId?: string
  eventLabel: string
  eventParams: EventParameters
}

/** The bridge to one analytics service; `title` begins its lines in the log. */
export function createDataEventBridge(
  name: string,
  title: string,
  idOf: (event: AnalyticsEvent) => string | undefined,
) {
  const bridge = createBridge(`Orvo-${name}`, `${name}Plugin未定义`)
  return {
    init(options: Callbacks) {
      bridge.call('init', {}, passOnOutcome(options))
    },
    eventTrigWithLableAndParams(event: AnalyticsEvent) {
      const { eventLabel, eventParams, success, fail } = event
      // The plug-in's own method is spelt differently.
      bridge.call(
        'eventTrigWithLabelAndParams',
        { eventId: idOf(event), eventLabel, eventParams },
        passOnOutcome({
          success,
          fail(message) {
            console.log(`${title}失败${message}`)
            fail?.(message)
          },
        }),
      )
    },
  }
}

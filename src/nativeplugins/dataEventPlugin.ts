import type { EventParameters, UmaEvent } from '@/common/analytics/umaEvent'
import { envConfig } from '@/common/envConfig'
import { baiduDataEventPlugin } from './baiduDataEventPlugin'
import type { Callbacks } from './bridge'
import { talkingDataEventPlugin } from './talkingDataEventPlugin'
import { youMengDataEventPlugin } from './youMengDataEventPlugin'

const services = [youMengDataEventPlugin, baiduDataEventPlugin, talkingDataEventPlugin]

/** Reports a user action to the analytics services, in the shipped build only. No failure ever reaches the caller. */
export function trigger(event: UmaEvent, parameters: EventParameters = {}): void {
  try {
    if (event.id.startsWith('u_')) return
    const property = JSON.stringify(parameters)
    console.log(`umaEvent:${JSON.stringify(event)},property${property}`)
    if (envConfig.environment !== 'production') return
    const record = {
      eventId: event.id,
      eventBaiduId: event.baiduId,
      eventLabel: event.label || 'default',
      eventParams: property === '{}' ? { name: 'default' } : parameters,
      fail: (message: string) => console.log(message),
    }
    forEachService((service) => service.eventTrigWithLableAndParams(record))
  } catch (error) {
    console.log(error)
  }
}

/** Starts the services, once the user has agreed to it. Each that answers calls `success` or `fail`. */
export function initEvent(options: Callbacks = {}): void {
  forEachService((service) => service.init(options))
}

function forEachService(act: (service: (typeof services)[number]) => void): void {
  for (const service of services) {
    try {
      act(service)
    } catch {
      // One broken service must not cost the others the event.
    }
  }
}

import { createMeterLink } from './meterLink'

/** For the glucose meters whose numbers begin with K31Q, K41Q or K41R. */
export const smartLinkPlugin = createMeterLink('Orvo-SmartLink', 'SmartLinkPlugin未定义')

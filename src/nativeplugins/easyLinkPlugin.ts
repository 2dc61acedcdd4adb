import { createMeterLink } from './meterLink'

/** For all other meters. */
export const easyLinkPlugin = createMeterLink('Orvo-EasyLink', 'EasyLinkPlugin未定义')

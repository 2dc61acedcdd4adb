import { createMeterLink } from './meterLink'

/** For all glucose meters that `smartLinkPlugin` does not serve. */
export const easyLinkPlugin = createMeterLink('Orvo-EasyLink', 'EasyLinkPlugin未定义')

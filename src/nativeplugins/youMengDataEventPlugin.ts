import { createDataEventBridge } from './dataEventBridge'

export const youMengDataEventPlugin = createDataEventBridge('YouMengDataEvent', '友盟统计', ({ eventId }) => eventId)

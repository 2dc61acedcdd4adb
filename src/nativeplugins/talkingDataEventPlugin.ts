import { createDataEventBridge } from './dataEventBridge'

export const talkingDataEventPlugin = createDataEventBridge(
  'TalkingDataEvent',
  'TalkingData统计',
  ({ eventId }) => eventId,
)

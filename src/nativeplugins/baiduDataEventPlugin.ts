import { createDataEventBridge } from './dataEventBridge'

export const baiduDataEventPlugin = createDataEventBridge(
  'BaiduDataEvent',
  '百度统计',
  ({ eventBaiduId }) => eventBaiduId,
)

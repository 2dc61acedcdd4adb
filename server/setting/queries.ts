/*
 * Gives both help screens the same sample meter as query, built anew at each call.
 */
import type { SampleQueries } from '../control/screenAnswers'

const meter = () => ({ type: 1, name: '沃岚血糖仪 947' })

const queries: SampleQueries = {
  '/pages/my/setting/explain-device/explain-device': meter,
  '/pages/my/setting/help-video/help-video': meter,
}
export default queries

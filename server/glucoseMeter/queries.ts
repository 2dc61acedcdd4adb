/*
 * Supplies the sample queries of three device settings pages, taking the unbinding page's from a
 * meter that the user owns and the other two from one fixed example.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { metersOf } from './data'

const meter = () => ({ type: 1, name: '沃岚血糖仪 947' })

const queries: SampleQueries = {
  '/pages/my/setting/unbind-device/unbind-device': (user, world) => {
    const meter = metersOf(world).find(({ owner }) => owner && owner === user)
    return meter && { number: meter.number, img: meter.img, name: meter.name, type: meter.type }
  },
  '/pages/my/setting/explain-device/explain-device': meter,
  '/pages/my/setting/help-video/help-video': meter,
}
export default queries

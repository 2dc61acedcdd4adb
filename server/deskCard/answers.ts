/*
 * Takes a counselor's order for a desk card and shows it while it is under review. Both answers
 * share the record of `cardOf`, which starts with null and is filled by the first valid order; no
 * answer here empties it again.
 */
import { type DeskCardApplication, deskCardEndpoints } from '@/api/deskCard'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { perOwner } from '../world/collections'
import { timeText } from '../world/times'
import type { Counselor } from '../world/users'

/**
 * The application sits inside an object, so that an order can be set on the record that `perOwner`
 * keeps.
 */
const cardOf = perOwner((_: Counselor): { application: DeskCardApplication | null } => ({ application: null }))

/** The printed card for a counselor's desk. A counselor can order only one at a time. */
export default function deskCard({ main, world }: LocalServers) {
  main.counselors.on(deskCardEndpoints.getReviewing, (_, counselor) => cardOf(counselor).application)
  main.counselors.on(deskCardEndpoints.create, ({ area, name, mobile, address }, counselor) => {
    const card = cardOf(counselor)
    if (card.application) refuse(refusalCode.refused, '您已申请过桌牌')
    // Eleven digits, the first of them 1.
    if (!/^1\d{10}$/.test(mobile)) refuse(refusalCode.refused, '手机号格式不正确')
    // "广东省,深圳市,南山区" is split into its three levels; a level that is not given stays empty.
    const [sheng = '', shi = '', qu = ''] = area.split(',')
    card.application = {
      receiver_name: name,
      receiver_mobile: mobile,
      sheng,
      shi,
      qu,
      receiver_address: address,
      created_at: timeText(world.now()),
    }
  })
}

/*
 * Adds a counselor whose application was refused over an unclear badge photo, and offers the
 * account by name. The module declaration adds that name, with its type, to SampleAccounts.
 */
import type { Counselor } from '../world/users'
import type { World } from '../world/world'

declare module '../world/sampleAccounts' {
  interface SampleAccounts {
    refusedCounselor: Counselor
  }
}

export default function people({ users }: World) {
  const refused = users.addCounselor({
    name: '蒋晓燕',
    sex: '女',
    birthDate: '1988-03-21',
    phone: '13800000006',
    province: '广东省',
    city: '广州市',
    hospital: '广州市榕江医院',
    review: { state: 3, remark: '胸牌照片不清晰，请重新拍摄', msg: '审核未通过' },
  })
  users.offer('refusedCounselor', refused, 'a counselor whose application was refused')
}

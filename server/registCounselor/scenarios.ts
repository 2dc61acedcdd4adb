import type { LocalServers } from '../core/localServers'
import type { Counselor } from '../world/users'

/** Every application under review is refused; the applicant may correct it. */
export const refusedApplications = (servers: LocalServers) =>
  judge(servers, { state: 3, remark: '工牌照片不清晰，请重新上传', msg: '审核失败' })

/** Every application under review is accepted. */
export const acceptedApplications = (servers: LocalServers) => judge(servers, { state: 2, remark: '', msg: '审核通过' })

function judge({ world }: LocalServers, review: Counselor['review']): void {
  for (const user of world.users.all) if (user.role === '1' && user.review.state === 1) user.review = { ...review }
}

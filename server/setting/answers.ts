/*
 * Answers what the user's own tab shows: profile, counters with red dots, the counselor and the
 * layout of the home page. Counts are worked out afresh at each request, while accountOf keeps how
 * high each counter stood when the user last looked. A dot shows while the count is above that
 * height, so reading the counters and marking one as seen work on the same map.
 */
import * as setting from '@/api/setting'
import type { LocalServers } from '../core/localServers'
import { markSeen, unreadReadings } from '../glucose/unread'
import { chatsOf } from '../hub/chats'
import { medalsOf } from '../medal/data'
import { pointsOf } from '../shopPoints/data'
import { teamChoiceOf, teamOf } from '../team/data'
import type { User } from '../world/users'
import { accountOf, tagsOf } from './data'
import { meterOf } from './meters'

/** What the 我的 tab and the settings behind it show. */
export default function account({ newApi, world }: LocalServers) {
  const recordOf = (user: User): setting.UserInfo => ({
    name: user.name,
    headimg: user.avatar,
    integral: pointsOf(user),
    usertag: tagsOf(user),
  })

  // Counselors get workload and chats, everybody else readings and chats. The ids are also the
  // keys of the seen map, so they must stay distinct. The chat counter counts chats, not messages:
  // ten unread messages in one chat add 1.
  function countersOf(user: User): Omit<setting.IconState, 'remind'>[] {
    const unreadChats = {
      id: 2,
      key: 'notreadchat',
      count: chatsOf(world).all.filter(({ unreadBy }) => unreadBy.has(user.id)).length,
    }
    if (user.role === '1') {
      const { workload } = accountOf(user)
      // Without a workload the counter is left out, not sent as 0.
      return [...(workload === undefined ? [] : [{ id: 1, key: 'workloadCount', count: workload }]), unreadChats]
    }
    return [{ id: 3, key: 'notreadsugar', count: unreadReadings(user, user) }, unreadChats]
  }

  newApi.patients.onGet(setting.getUserInfo, (_, patient) => {
    const meter = meterOf(patient)
    return {
      ...recordOf(patient),
      ...(meter && { device: { number: meter.number, img: meter.img, name: meter.name, type: meter.type } }),
    }
  })
  newApi.counselors.onGet(setting.getConsultantAccountInfo, (_, counselor) => recordOf(counselor))

  newApi.onGet(setting.getIconState, (_, user) => {
    const { seen } = accountOf(user)
    return countersOf(user).map((counter) => {
      // Lowers the seen height when the count has dropped. With 5 seen and 2 left it becomes 2, so
      // a rise to 3 shows the dot again; with 5 kept, it would stay hidden until 6.
      const known = Math.min(seen.get(counter.id) ?? 0, counter.count)
      seen.set(counter.id, known)
      return { ...counter, remind: counter.count > known }
    })
  })
  newApi.on(setting.setIconState, ({ id }, user) => {
    const counter = countersOf(user).find((candidate) => candidate.id === id)
    // A patient's readings are marked as seen themselves; for other counters the present count is
    // stored as the seen height. An unknown id changes nothing.
    if (counter?.key === 'notreadsugar' && user.role === '3') markSeen(user, user)
    else if (counter) accountOf(user).seen.set(id, counter.count)
  })

  newApi.onGet(setting.getCommunityCount, (_, user) => accountOf(user).community)

  // Null without a counselor. A counselor without a team gives teamid 0 and empty team texts, and
  // show_team also needs the patient's own choice of the team.
  newApi.patients.onGet(setting.getConsultantInfo, (_, patient) => {
    const counselor = world.users.counselorOf(patient)
    if (!counselor) return null
    const team = teamOf(counselor)
    return {
      id: counselor.userNumber,
      bbsId: counselor.id,
      doc_bbsid: counselor.id,
      doc_name: counselor.name,
      doc_img: counselor.avatar,
      headimg: team?.teamImg ?? '',
      hospital: counselor.hospital,
      userMedal: medalsOf(counselor),
      teamid: team?.teamId ?? 0,
      team_name: team?.teamName ?? '',
      show_team: !!team && teamChoiceOf(patient).isTeam,
    }
  })

  newApi.onGet(setting.getMainReportDisplayScheme, (_, user) => accountOf(user).homeScheme)
  newApi.counselors.on(setting.setMainReportDisplayScheme, ({ option }, counselor) => {
    accountOf(counselor).homeScheme = option
  })
}

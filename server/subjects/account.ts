/*
 * Answers for the account page: profile, icon counters, shop orders, points, medals, membership,
 * the counselor's card, the home scheme and the identity number. Most handlers read or change the
 * record that world.account keeps for the user, so a setter shows in the next answer of its
 * getter. The red marks need two calls to work together: getIconState compares each count with the
 * one last seen, and setIconState stores the present count as seen.
 */
import { limitPromotionEndpoints } from '@/api/limitPromotion'
import { medal } from '@/api/medal'
import { membershipEndpoints } from '@/api/membership'
import { patientInfo } from '@/api/patientInfo'
import * as setting from '@/api/setting'
import { teamEndpoints } from '@/api/team'
import { chatsOf } from '../hub/chats'
import type { LocalServers } from '../localServers'
import { pictureAddress } from '../pictures'
import { refusalCode, refuse } from '../refuse'
import { teamOf } from '../world/account'
import { daysBefore, timeText } from '../world/times'
import type { User } from '../world/users'

/**
 * The picture is derived from the title, so a new title also changes the picture's address.
 */
const rushProducts = [
  { ID: 4201, Title: '沃岚血糖试纸 50片', Cash: '39.90', OriginalPrice: '68.00' },
  { ID: 4202, Title: '低GI荞麦面 6包', Cash: '29.90', OriginalPrice: '45.00' },
  { ID: 4203, Title: '糖尿病专用护足霜', Cash: '25.00', OriginalPrice: '39.00' },
  { ID: 4204, Title: '便携控糖药盒', Cash: '9.90', OriginalPrice: '19.90' },
].map((product) => ({ ...product, ProBigImg: pictureAddress(product.Title, 400, 400) }))

/** What the 我的 tab and the settings behind it show. */
export function account({ newApi, shop, world }: LocalServers) {
  // Shared by both roles; a patient's answer adds the meter to it.
  const recordOf = (user: User): setting.UserInfo => {
    const { points, tags } = world.account(user)
    return { name: user.name, headimg: user.avatar, integral: points, usertag: tags }
  }

  // The ids are also the keys under which seen counts are stored, so changing one forgets what
  // users have already looked at.
  function countersOf(user: User): Omit<setting.IconState, 'remind'>[] {
    const unreadChats = {
      id: 2,
      key: 'notreadchat',
      count: chatsOf(world).all.filter(({ unreadBy }) => unreadBy.has(user.id)).length,
    }
    if (user.role === '1') {
      // A counselor whose workload is undefined gets no such counter, while a workload of 0 is
      // sent.
      const { workload } = world.account(user)
      return [...(workload === undefined ? [] : [{ id: 1, key: 'workloadCount', count: workload }]), unreadChats]
    }
    // The limit is this time yesterday and not midnight. It is compared with xtsjm as text, which
    // sorts by time because the texts run from year to smaller units.
    const yesterday = timeText(daysBefore(world.now(), 1))
    return [
      { id: 3, key: 'notreadsugar', count: world.readings(user).filter(({ xtsjm }) => xtsjm > yesterday).length },
      unreadChats,
    ]
  }

  newApi.patients.onGet(setting.getUserInfo, (_, patient) => {
    // Without a meter the spread adds nothing, so the answer has no device key at all.
    const meter = world.meters.of(patient)
    return {
      ...recordOf(patient),
      ...(meter && { device: { number: meter.number, img: meter.img, name: meter.name, type: meter.type } }),
    }
  })
  newApi.counselors.onGet(setting.getConsultantAccountInfo, (_, counselor) => recordOf(counselor))

  // A counter never looked at counts as seen at 0, so any number above 0 is marked. After 3 were
  // seen, 3 is not marked and 4 is.
  newApi.onGet(setting.getIconState, (_, user) =>
    countersOf(user).map((counter) => ({
      ...counter,
      remind: counter.count > (world.account(user).seen.get(counter.id) ?? 0),
    })),
  )
  newApi.on(setting.setIconState, ({ id }, user) => {
    // The count is worked out again here, so the client sends only the id. An id that this role
    // does not have changes nothing.
    const counter = countersOf(user).find((candidate) => candidate.id === id)
    if (counter) world.account(user).seen.set(id, counter.count)
  })

  shop.onGet(setting.CountOrderAll, (_, user) => {
    const { toDo, coupons, groupBuys } = world.account(user).orders
    // The flag is sent as text, not as a boolean.
    const state = (key: string, count: number, isNews: boolean): setting.ShopIconState => ({
      key,
      count,
      read: isNews ? 'true' : 'false',
    })
    // Coupons are counted but never flagged as news, whatever their number.
    return [
      state('toDoCount', toDo, toDo > 0),
      state('counponCount', coupons, false),
      state('waitShareCount', groupBuys, groupBuys > 0),
    ]
  })
  shop.anyone.on(limitPromotionEndpoints.GetLimitPro, () => rushProducts)

  newApi.onGet(setting.getCommunityCount, (_, user) => world.account(user).community)
  newApi.onGet(setting.getUserScoreExpire, (_, user) => {
    // With no points about to end, Show is false but the number and the rule are still sent.
    const { pointsToEnd } = world.account(user)
    return { Integral: pointsToEnd, Show: pointsToEnd > 0, RuleContent: '禾点自获得之日起一年内有效。' }
  })
  newApi.onGet(medal.getYearMedal, (_, user) => world.account(user).medals)
  newApi.onGet(membershipEndpoints.getUserPlusMembership, (_, user) => world.account(user).membership)
  newApi.onGet(membershipEndpoints.canOpenActivity, (_, user) => world.account(user).mayBuyMembership)

  newApi.patients.onGet(setting.getConsultantInfo, (_, patient) => {
    const counselor = world.users.counselorOf(patient)
    // A patient without a counselor gets null, and the code below can rely on having one.
    if (!counselor) return null
    // A counselor may have no team; the answer then carries 0 and an empty name, so its shape
    // stays the same.
    const team = teamOf(counselor, world)
    return {
      id: counselor.userNumber,
      bbsId: counselor.id,
      doc_bbsid: counselor.id,
      doc_name: counselor.name,
      doc_img: counselor.avatar,
      headimg: counselor.avatar,
      hospital: counselor.hospital,
      userMedal: world.account(counselor).medals,
      teamid: team?.teamId ?? 0,
      team_name: team?.teamName ?? '',
      show_team: false,
    }
  })
  newApi.counselors.onGet(teamEndpoints.getUserTeam, (_, counselor) => teamOf(counselor, world))

  newApi.onGet(setting.getMainReportDisplayScheme, (_, user) => world.account(user).homeScheme)
  newApi.counselors.on(setting.setMainReportDisplayScheme, ({ option }, counselor) => {
    world.account(counselor).homeScheme = option
  })

  newApi.patients.onGet(patientInfo.getIDCard, (_, patient) => world.account(patient).idCard)
  newApi.patients.on(patientInfo.setIDCard, ({ idcard }, patient) => {
    // Seventeen digits, then a digit or an X in either case. refuse has to end the call here, or
    // the bad number would be stored by the next line.
    if (!/^\d{17}[\dXx]$/.test(idcard)) refuse(refusalCode.refused, '身份证号不正确')
    world.account(patient).idCard = idcard
  })
}

import { liveEndpoints } from '@/api/live'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { perOwner } from '../world/collections'
import type { Counselor } from '../world/users'

const liveRooms = [{ ID: 8101, Name: '夏季控糖饮食课堂' }]

/** The lessons for which counselors have asked. */
export const reservationsOf = perOwner((_: Counselor): { title: string; liveat: string }[] => [])

export default function live({ main, newApi }: LocalServers) {
  newApi.counselors.on(liveEndpoints.createLiveReservation, ({ title, liveat }, counselor) => {
    if (!title.trim()) refuse(refusalCode.refused, '请输入直播主题')
    if (!/^\d{4}-\d{1,2}-\d{1,2}$/.test(liveat)) refuse(refusalCode.refused, '请选择直播时间')
    reservationsOf(counselor).push({ title, liveat })
  })

  main.anyone.on(
    liveEndpoints.RoomDetail,
    ({ id }) => liveRooms.find(({ ID }) => ID === Number(id)) ?? refuse(refusalCode.refused, '直播间不存在'),
  )
}

import { liveEndpoints } from '@/api/live'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'

const liveRooms = [{ ID: 8101, Name: '夏季控糖饮食课堂' }]

export default function live({ main }: LocalServers) {
  main.anyone.on(
    liveEndpoints.RoomDetail,
    ({ id }) => liveRooms.find(({ ID }) => ID === Number(id)) ?? refuse(refusalCode.refused, '直播间不存在'),
  )
}

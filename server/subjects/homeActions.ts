import { homeEndpoints } from '@/api/home'
import { hospitalData } from '@/api/hospitalData'
import { liveEndpoints } from '@/api/live'
import type { LocalServers } from '../localServers'
import { refusalCode, refuse } from '../refuse'

const liveRooms = [{ ID: 8101, Name: '夏季控糖饮食课堂' }]

/** What the app asks before it carries out an action of a tile or an advert. */
export function homeActions({ main, world }: LocalServers) {
  main.patients.on(homeEndpoints.Info, (_, patient) => [{ dlm0: world.meters.of(patient)?.number ?? '' }])
  main.anyone.on(
    liveEndpoints.RoomDetail,
    ({ id }) => liveRooms.find(({ ID }) => ID === Number(id)) ?? refuse(refusalCode.refused, '直播间不存在'),
  )
  main.patients.onGet(hospitalData.GetInHospitalSettingInfo, () => ({ RelationWay: 1 }))
}

import { chatEndpoints } from '@/api/chat'
import { bbsuserId, userId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'

export default function chat({ newApi, world }: LocalServers) {
  newApi.patients.onGet(chatEndpoints.getBindConsultantInfo, (_, patient) => {
    const counselor = world.users.counselorOf(patient)
    return counselor
      ? { id: counselor.userNumber, bbsId: counselor.id, name: counselor.name, hospitalName: counselor.hospital }
      : { id: userId(0), bbsId: bbsuserId(0), name: '', hospitalName: '' }
  })
}

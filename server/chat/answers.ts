import { chatEndpoints } from '@/api/chat'
import type { LocalServers } from '../core/localServers'

export default function chat({ newApi, world }: LocalServers) {
  newApi.patients.onGet(chatEndpoints.getBindConsultantInfo, (_, patient) => {
    const counselor = world.users.counselorOf(patient)
    return counselor
      ? { id: counselor.userNumber, bbsId: counselor.id, name: counselor.name, hospitalName: counselor.hospital }
      : { id: 0, bbsId: 0, name: '', hospitalName: '' }
  })
}

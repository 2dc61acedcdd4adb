import type { LocalServers } from '../core/localServers'
import { freeOrderOf, giveFreeOrder, holdsFreeOrder } from './data'

/** The patient has bought a meter with the free order. */
export function freeMeterIsBought({ world }: LocalServers) {
  const [counselor, patient] = [world.users.sample('counselor'), world.users.sample('patient')]
  if (holdsFreeOrder(counselor)) giveFreeOrder(counselor, patient.ssoId)
  const { piece } = freeOrderOf(counselor)
  if (piece) piece.orderId ||= 'D20261201'
}

/*
 * Lets a patient look up, bind and unbind a blood-pressure meter, with world.bpMeters holding who
 * owns which.
 */
import { bpDeviceEndpoints } from '@/api/bpDevice'
import type { LocalServers } from '../localServers'
import { refusalCode, refuse } from '../refuse'

/** A blood-pressure meter belongs to one patient at a time, and a patient has one. */
export function bpMeters({ newApi: { patients }, world }: LocalServers) {
  patients.onGet(bpDeviceEndpoints.getUserBPDeviceInfo, (_, patient) => world.bpMeters.of(patient) ?? null)

  patients.on(bpDeviceEndpoints.bindUserBPDevice, ({ imei }, patient) => {
    if (!/^\d{15}$/.test(imei)) refuse(refusalCode.refused, 'IMEI编号不正确')
    // Undefined when nobody holds this number.
    const owner = world.bpMeters.get(imei)?.UserId
    // Binding one's own meter again succeeds without a change. This must come before the checks
    // below, which would otherwise refuse it as a second meter.
    if (owner === patient.id) return
    if (owner !== undefined) refuse(refusalCode.refused, '该血压计已被其他用户绑定')
    if (world.bpMeters.of(patient)) refuse(refusalCode.refused, '您已绑定血压计，请先解除绑定')
    world.bpMeters.bind(imei, patient, world.nextId())
  })

  patients.on(bpDeviceEndpoints.unbindUserBPDevice, (_, patient) => {
    // refuse does not return, so unbind only ever gets a real meter.
    world.bpMeters.unbind(world.bpMeters.of(patient) ?? refuse(refusalCode.refused, '您还没有绑定血压计'))
  })
}

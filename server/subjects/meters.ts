/*
 * Binds a glucose meter to a patient and releases it again; the link is the meter's ownerId.
 */
import * as setting from '@/api/setting'
import type { LocalServers } from '../localServers'
import { refusalCode, refuse } from '../refuse'

/** A meter belongs to one patient at a time, and a patient has one meter. */
export function meters({ newApi, world }: LocalServers) {
  newApi.patients.on(setting.bindSugarDevice, ({ number }, patient) => {
    // Only a number that the world already knows can be bound.
    const meter = world.meters.get(number) ?? refuse(refusalCode.refused, '血糖仪编号不正确')
    const own = world.meters.of(patient)
    // Binding one's own meter again does nothing, and has to be settled before the next two checks
    // refuse it.
    if (meter === own) return
    if (meter.ownerId !== undefined) refuse(refusalCode.refused, '该血糖仪已被其他用户绑定')
    if (own) refuse(refusalCode.refused, '您已绑定血糖仪，请先解除绑定')
    meter.ownerId = patient.id
  })

  newApi.patients.on(setting.unbindSugarDevice, (_, patient) => {
    const meter = world.meters.of(patient) ?? refuse(refusalCode.refused, '您还没有绑定血糖仪')
    // A missing ownerId is what marks a meter as free for the next patient.
    delete meter.ownerId
  })
}

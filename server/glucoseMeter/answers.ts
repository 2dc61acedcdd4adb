/*
 * Binds and releases glucose meters for the signed-in patient by setting or deleting the owner of
 * the shared meter record, which meterOf then searches.
 */
import { glucoseMeterEndpoints } from '@/api/glucoseMeter'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { meterOf, metersOf } from './data'

/** A meter belongs to one patient at a time, and a patient has one meter. */
export default function glucoseMeter({ main, newApi, world }: LocalServers) {
  newApi.patients.on(glucoseMeterEndpoints.bindSugarDevice, ({ number }, patient) => {
    const meter =
      metersOf(world).find((known) => known.number === number) ?? refuse(refusalCode.refused, '血糖仪编号不正确')
    // Must come before the two refusals, which would otherwise reject a repeated request for the
    // patient's own meter.
    if (meter.owner === patient) return
    if (meter.owner) refuse(refusalCode.refused, '该血糖仪已被其他用户绑定')
    if (meterOf(patient)) refuse(refusalCode.refused, '您已绑定血糖仪，请先解除绑定')
    meter.owner = patient
  })

  newApi.patients.on(glucoseMeterEndpoints.unbindSugarDevice, (_, patient) => {
    const meter = meterOf(patient) ?? refuse(refusalCode.refused, '您还没有绑定血糖仪')
    // Without an owner the meter can be bound by another patient.
    delete meter.owner
  })

  main.patients.on(glucoseMeterEndpoints.GetMiniProgramQRCode, () => '/local/files/app/img/my/mini_program_code.png')
}

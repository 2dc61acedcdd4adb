/*
 * Answers requests to show, bind and unbind a patient's blood pressure meter. Bindings of the
 * whole world share one array, matched to patients by user number, and the checks before each push
 * keep the pairing one to one.
 */
import { bpDeviceEndpoints } from '@/api/bpDevice'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { bpMeterOf, bpMetersOf } from './data'

/** A blood-pressure meter belongs to one patient at a time, and a patient has one. */
export default function bpDevice({ newApi: { patients }, world }: LocalServers) {
  patients.onGet(bpDeviceEndpoints.getUserBPDeviceInfo, (_, patient) => bpMeterOf(patient) ?? null)

  patients.on(bpDeviceEndpoints.bindUserBPDevice, ({ imei }, patient) => {
    if (!/^\d{15}$/.test(imei)) refuse(refusalCode.refused, 'IMEI编号不正确')
    const owner = bpMetersOf(world).find(({ IMEI }) => IMEI === imei)?.UserId
    // Binding one's own meter again succeeds without a second entry. This has to precede the next
    // check, which would refuse it as taken.
    if (sameId(owner, patient.userNumber)) return
    if (owner !== undefined) refuse(refusalCode.refused, '该血压计已被其他用户绑定')
    if (bpMeterOf(patient)) refuse(refusalCode.refused, '您已绑定血压计，请先解除绑定')
    bpMetersOf(world).push({ Id: world.nextId(), UserId: patient.userNumber, IMEI: imei, IsDelete: 0 })
  })

  patients.on(bpDeviceEndpoints.unbindUserBPDevice, (_, patient) => {
    // The refusal ends the call, so below this line a binding exists and indexOf finds it.
    const bound = bpMeterOf(patient) ?? refuse(refusalCode.refused, '您还没有绑定血压计')
    bpMetersOf(world).splice(bpMetersOf(world).indexOf(bound), 1)
  })
}

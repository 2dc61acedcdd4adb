/*
 * Answers requests to list, add and delete laboratory values. Both roles read through patientFor,
 * but adding and deleting are registered for patients alone and touch only the caller's own list.
 * That list is changed in place and sorted again after an addition, so pages start with the latest
 * value.
 */
import { bodyMonitorEndpoints } from '@/api/bodyMonitor'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { monitorDataOf, monitorItems } from './data'

/** The laboratory values that patients enter. Their counselors read them, too. */
export default function bodyMonitor({ newApi: { counselors, patients }, world }: LocalServers) {
  patients.onGet(bodyMonitorEndpoints.getBodyMonitorData, ({ patbbsid, page, size }, patient) =>
    pageOf(monitorDataOf(patientFor(patient, { BbsuserId: patbbsid })), page, size),
  )
  counselors.onGet(bodyMonitorEndpoints.consultantGetBodyMonitorData, ({ patbbsid, page, size }, counselor) =>
    pageOf(monitorDataOf(patientFor(counselor, { BbsuserId: patbbsid })), page, size),
  )
  patients.on(bodyMonitorEndpoints.createBodyMonitorData, ({ monitorItemId, monitorVal, monitorDate }, patient) => {
    // Has to come before the lookup below, which copies the item's name and unit into the record.
    if (!(monitorItemId in monitorItems)) refuse(refusalCode.refused, '数据类型不存在')
    // Numbers sent as text, such as '6.8', are refused; zero is accepted.
    if (typeof monitorVal !== 'number') refuse(refusalCode.refused, '检验值不正确')
    // Seconds are required, because the sort below compares dates as text and needs them in one
    // form.
    if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(monitorDate)) refuse(refusalCode.refused, '时间不正确')
    const records = monitorDataOf(patient)
    records.push({ nid: world.nextId(), monitorItemId, ...monitorItems[monitorItemId], monitorVal, monitorDate })
    records.sort((one, other) => other.monitorDate.localeCompare(one.monitorDate))
  })
  patients.on(bodyMonitorEndpoints.delBodyMonitorData, ({ nid }, patient) => {
    const records = monitorDataOf(patient)
    // Both ids are compared as text, so 12 and '12' match.
    const index = records.findIndex((record) => String(record.nid) === String(nid))
    if (index < 0) refuse(refusalCode.refused, '检验数据不存在')
    records.splice(index, 1)
  })
}

import { bodyMonitorEndpoints } from '@/api/bodyMonitor'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { monitorDataOf } from './data'

/** Laboratory values that patients have entered. */
export default function bodyMonitor({ newApi }: LocalServers) {
  newApi.counselors.onGet(bodyMonitorEndpoints.consultantGetBodyMonitorData, ({ patbbsid, page, size }, counselor) =>
    monitorDataOf(patientFor(counselor, { BbsuserId: patbbsid })).slice(
      (Number(page) - 1) * Number(size),
      Number(page) * Number(size),
    ),
  )
}

import { workloadEndpoints } from '@/api/workload'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor, patientsFor } from '../core/patientFor'
import { meterOf } from '../glucoseMeter/data'
import { workloadOf } from './data'

/** What patients bring in for their counselor. */
export default function workload({ newApi: { counselors }, store }: LocalServers) {
  counselors.onGet(workloadEndpoints.patientWorkloadCount, ({ pat_bbs }, counselor) =>
    workloadOf(patientFor(counselor, { BbsuserId: pat_bbs })).reduce((sum, entry) => sum + entry.count_workload, 0),
  )
  counselors.onGet(workloadEndpoints.patientWorkloadSerials, ({ pat_bbs, page, size }, counselor) =>
    pageOf(workloadOf(patientFor(counselor, { BbsuserId: pat_bbs })), page, size),
  )
  store.onGet(workloadEndpoints.GetMachineCount, ({ ssoUserId }, user) => {
    const patient = patientsFor(user).find(({ ssoId }) => sameId(ssoId, ssoUserId))
    return [{ MachineCount: patient && meterOf(patient) ? 1 : 0 }]
  })
}

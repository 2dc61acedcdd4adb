import { endpoint } from '@/common/endpoint'
import type { BbsuserId, SsoId } from '@/common/ids'
import { recordsOf } from './answers'

export interface WorkloadEntry {
  title: string
  created_at: string
  count_workload: number
}

/** One kind of workload with all that it has brought in. */
export interface WorkloadCategory {
  categoryid: number
  img: string
  title: string
  /** May hold simple markup. */
  content: string
  count_workload: number
}

/** What a counselor's patients bring in. */
export const workloadEndpoints = {
  patientWorkloadCount: endpoint.getNew<{ pat_bbs: BbsuserId }, number>('/ConsultantWorkload/patient/count'),
  /** `page` counts from 1. */
  patientWorkloadSerials: endpoint.getNew<{ pat_bbs: BbsuserId; page: number; size: number }, WorkloadEntry[]>(
    '/ConsultantWorkload/patient/serials',
    recordsOf,
  ),
  /** How many meters a patient has bought; in the first row. */
  GetMachineCount: endpoint.getStore<{ ssoUserId: SsoId }, { MachineCount: number }[]>(
    '/Order/GetMachineCount',
    recordsOf,
  ),
}

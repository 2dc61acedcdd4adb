import { recordsOf } from '@/api/answers'
import { type PatientGroup, patientGroupEndpoints, type PatientSummary } from '@/api/patientGroup'
import type { BbsuserId } from '@/common/ids'
import { getNew } from '@/common/request'

/** So many patients of a group get what is sent to it. */
const mostOfGroup = 1_000

/** Everybody in these groups who can be written to, each once. */
export async function gatherReceivers(groups: readonly PatientGroup[]): Promise<BbsuserId[]> {
  const receivers = new Map<string, BbsuserId>()
  await Promise.all(
    groups.map(async ({ WayId, DataId }) => {
      const query = { wayId: WayId, dataId: DataId, page: 1, pageSize: mostOfGroup, search: '' }
      const patients = await getNew(patientGroupEndpoints.getGroupPatients, query, { hideLoading: false })
      for (const { BbsuserId } of recordsOf<PatientSummary>(patients)) {
        const key = String(BbsuserId)
        if (Number(key) && !receivers.has(key)) receivers.set(key, BbsuserId)
      }
    }),
  )
  return [...receivers.values()]
}

import { recordsOf } from '@/api/answers'
import { type PatientGroup, patientGroupEndpoints, type PatientSummary } from '@/api/patientGroup'
import { getNew } from '@/common/request'
import type { Receiver } from '@/components/pages/doctor/patient/useNextStep'

/** At most this many patients of one group get what is sent to it. */
export const mostOfGroup = 1_000

/**
 * All patients of these groups who can be written to, each once. `tooLarge` are the groups that have more patients than
 * can be written to.
 */
export async function gatherReceivers(groups: readonly PatientGroup[]) {
  const receivers = new Map<string, Receiver>()
  const tooLarge: PatientGroup[] = []
  await Promise.all(
    groups.map(async (group) => {
      const { WayId, DataId, PatientsCount } = group
      const query = { wayId: WayId, dataId: DataId, page: 1, pageSize: mostOfGroup, search: '' }
      const answer = await getNew(patientGroupEndpoints.getGroupPatients, query)
      const patients = recordsOf<PatientSummary>(answer)
      if (PatientsCount && PatientsCount > mostOfGroup && patients.length < PatientsCount) tooLarge.push(group)
      for (const patient of patients) {
        const key = String(patient.BbsuserId)
        if (Number(key) && !receivers.has(key)) receivers.set(key, patient)
      }
    }),
  )
  return { receivers: [...receivers.values()], tooLarge }
}

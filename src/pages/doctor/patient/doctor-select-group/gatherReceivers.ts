import { recordsOf } from '@/api/answers'
import { type PatientGroup, patientGroupEndpoints, type PatientSummary } from '@/api/patientGroup'
import { getNew } from '@/common/request'
import type { Receiver } from '@/components/pages/doctor/patient/useNextStep'

/** So many patients of a group get what is sent to it. */
export const mostOfGroup = 1_000

/** Everybody in these groups who can be written to, each once, and the groups that are too large to be written to whole. */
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

import { patientGroupEndpoints } from '@/api/patientGroup'
import { getNew } from '@/common/request'

/** Whether the counselor may show groups to the other members of the team; undefined when no answer comes. */
export async function mayOpenGroups(): Promise<boolean | undefined> {
  const asked = getNew(patientGroupEndpoints.getPatientGroupCreateOptions, undefined, { hideLoading: false })
  return asked.then(
    (answer) => !!answer?.opengroup,
    () => undefined,
  )
}

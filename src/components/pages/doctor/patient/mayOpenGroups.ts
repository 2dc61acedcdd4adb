import { patientGroupEndpoints } from '@/api/patientGroup'
import { getNew } from '@/common/request'

/** Whether the counselor may show groups to the other members of the team; undefined when no answer comes. */
export const mayOpenGroups = (): Promise<boolean | undefined> =>
  getNew(patientGroupEndpoints.getPatientGroupCreateOptions).then(
    (answer) => !!answer?.opengroup,
    () => undefined,
  )

import { type PatientGroup, patientGroupEndpoints } from '@/api/patientGroup'
import { makeSure } from '@/common/makeSure'
import { getNew, postNew } from '@/common/request'

/** After a lost answer, a group of this name that is not among the `presentGroups` proves that it was created. */
export function createGroup(
  group: { name: string; openGroup: boolean },
  presentGroups: readonly PatientGroup[],
): Promise<unknown> {
  const isNew = ({ Way, DataId }: PatientGroup) =>
    Way === group.name && !presentGroups.some((one) => one.DataId === DataId)
  return makeSure(
    () => postNew(patientGroupEndpoints.createGroup, group),
    async () => (await getNew(patientGroupEndpoints.getPatientGroups)).some(isNew),
  )
}

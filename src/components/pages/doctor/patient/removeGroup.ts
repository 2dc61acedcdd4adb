import { type GroupReference, type PatientGroup, patientGroupEndpoints } from '@/api/patientGroup'
import { makeSure } from '@/common/makeSure'
import { getNew, postNew } from '@/common/request'

export function removeGroup({ wayId, dataId }: GroupReference): Promise<void> {
  const isIt = ({ WayId, DataId }: PatientGroup) => Number(WayId) === Number(wayId) && String(DataId) === String(dataId)
  return makeSure(
    () => postNew(patientGroupEndpoints.delGroup, { wayId, dataId }),
    async () => !(await getNew(patientGroupEndpoints.getPatientGroups)).some(isIt),
  )
}

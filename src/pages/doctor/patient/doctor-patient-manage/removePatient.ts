import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientGroupEndpoints } from '@/api/patientGroup'
import { type BbsuserId, numeric, sameId } from '@/common/ids'
import { makeSure } from '@/common/makeSure'
import { getNew, postNew } from '@/common/request'

const allPatients = { wayId: 5, dataId: null }

/** Ends the counselor's care for a patient. */
export const removePatient = (id: BbsuserId): Promise<void> =>
  makeSure(
    () => postNew(patientDetailEndpoints.unBind, { pat_bbsid: numeric(id) }),
    async () => {
      const patients = await getNew(patientGroupEndpoints.getMassMessagePatients, allPatients)
      return !patients.some(({ BbsuserId }) => sameId(BbsuserId, id))
    },
  )

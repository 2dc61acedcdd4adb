/*
 * Ends the care for a patient and tells the rest of the app through an event. The request goes out
 * together with a check that looks for the patient in the counselor's full list, so a missing
 * answer can still be settled.
 */
import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientGroupEndpoints } from '@/api/patientGroup'
import { events } from '@/common/events'
import { type BbsuserId, numeric, sameId } from '@/common/ids'
import { makeSure } from '@/common/makeSure'
import { getNew, postNew } from '@/common/request'

declare module '@/common/events' {
  interface AppEvents {
    /** A counselor has ended the care for a patient. */
    patientRemoved: { BbsuserId: BbsuserId }
  }
}

const allPatients = { wayId: 5, dataId: 'null' }

/** Ends the counselor's care for a patient. */
export async function removePatient(id: BbsuserId): Promise<void> {
  await makeSure(
    () => postNew(patientDetailEndpoints.unBind, { pat_bbsid: numeric(id) }),
    async () => {
      const patients = await getNew(patientGroupEndpoints.getMassMessagePatients, allPatients)
      return !patients.some(({ BbsuserId }) => sameId(BbsuserId, id))
    },
  )
  // Reached only if makeSure has not thrown, so listeners never hear of a failed removal.
  events.emit('patientRemoved', { BbsuserId: id })
}

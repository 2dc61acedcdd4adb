import { doctorBloodPressureEndpoints } from '@/api/doctorBloodPressure'
import { pressuresOf } from '../bloodPressure/data'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'

/** The blood pressure of a counselor's patient. */
export default function doctorBloodPressure({ newApi: { counselors } }: LocalServers) {
  counselors.onGet(
    doctorBloodPressureEndpoints.listPatientBloodPressures,
    ({ page, pagesize, bbsuserid }, counselor) => {
      const end = Number(page) * Number(pagesize)
      return pressuresOf(patientFor(counselor, { BbsuserId: bbsuserid })).slice(end - Number(pagesize), end)
    },
  )
}

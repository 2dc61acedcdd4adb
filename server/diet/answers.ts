import { dietEndpoints } from '@/api/diet'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { dietOf } from './data'

/** The food diaries of patients. */
export default function diet({ newApi }: LocalServers) {
  newApi.counselors.onGet(dietEndpoints.getEveryDietRecord, ({ page, size, patuser }, counselor) =>
    dietOf(patientFor(counselor, { BbsuserId: patuser })).slice(
      (Number(page) - 1) * Number(size),
      Number(page) * Number(size),
    ),
  )
}

import { sportEndpoints } from '@/api/sport'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { sportOf } from './data'

/** The exercise diaries of patients. */
export default function sport({ newApi }: LocalServers) {
  newApi.counselors.onGet(sportEndpoints.getEverySportRecord, ({ page, size, patuser }, counselor) =>
    sportOf(patientFor(counselor, { BbsuserId: patuser })).slice(
      (Number(page) - 1) * Number(size),
      Number(page) * Number(size),
    ),
  )
}

import { endpoint } from '@/common/endpoint'
import { recordsOf } from './answers'

export interface Medal {
  id: number
  title: string
  img: string
}

/** Medals of a user; `appversion` is the version of the resources. */
export const medal = {
  getYearMedal: endpoint.getNew<{ appversion: string }, Medal[]>('/UserMedal/getYearMedal', recordsOf),
}

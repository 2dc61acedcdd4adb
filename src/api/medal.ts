import { endpoint } from '@/common/endpoint'

export interface Medal {
  id: number
  title: string
  img: string
}

/** Medals of a user (new API). `getNew`; `appversion` is the version of the resources. */
export const medal = {
  getYearMedal: endpoint<{ appversion: string }, Medal[]>('/UserMedal/getYearMedal'),
}

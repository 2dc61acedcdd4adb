import { endpoint } from '@/common/endpoint'

/** A common drug: its id, that of its class, its name and the unit of a dose. */
export interface DrugListItem {
  YPBH: string | number
  LBBH: string | number
  YPMC: string
  YPDW: string
}

export const drugEndpoints = {
  /** The common drugs in the order in which they are offered. */
  DrugInfor: endpoint.post<void, DrugListItem[]>('/DoctorInfo/DrugInfor/2.9.4/'),
}

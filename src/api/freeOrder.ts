import { endpoint } from '@/common/endpoint'
import { recordOrNull } from './answers'

/** The free orders that new counselors may give to a patient. */
export const freeOrderEndpoints = {
  /** An `ID` above 0: the counselor holds a free order. */
  GetAdminUserFreeOrder: endpoint.getStore<void, { ID: number } | null>(
    '/AdminUserFreeOrder/GetAdminUserFreeOrder',
    recordOrNull,
  ),
}

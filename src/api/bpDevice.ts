import { endpoint } from '@/common/endpoint'
import type { UserId } from '@/common/ids'
import { idOf, isRow, numbers, textOf } from './answers'

/** The patient's networked blood-pressure meter. */
export interface BpMeterBinding {
  Id: number
  UserId: UserId
  /** The meter's device number. */
  IMEI: string
  IsDelete: number
}

/** Without a meter some servers send an empty text or object, or nothing at all, in place of null. */
const readBinding = (answer: unknown): BpMeterBinding | null =>
  isRow(answer) && 'IMEI' in answer
    ? { ...answer, ...numbers(answer, 'Id', 'IsDelete'), UserId: idOf(answer.UserId), IMEI: textOf(answer.IMEI) }
    : null

/** The binding of a blood-pressure meter. The token does not contain it, so it need not be refreshed. */
export const bpDeviceEndpoints = {
  /** null while no meter is bound. */
  getUserBPDeviceInfo: endpoint.getNew<void, BpMeterBinding | null>('/BloodpRessure/getUserBPDeviceInfo', readBinding),
  bindUserBPDevice: endpoint.postNew<{ imei: string }, void>('/BloodpRessure/bindUserBPDevice'),
  unbindUserBPDevice: endpoint.postNew('/BloodpRessure/unbindUserBPDevice'),
}

declare module '@/common/events' {
  interface AppEvents {
    BindSphygmomanometerDeviceSuccess: NoPayload
    UnBindSphygmomanometerDeviceSuccess: NoPayload
  }
}

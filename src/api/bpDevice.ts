import { endpoint } from '@/common/endpoint'
import type { UserId } from '@/common/ids'

/** The patient's networked blood-pressure meter. */
export interface BpMeterBinding {
  Id: number
  UserId: UserId
  /** The meter's device number. */
  IMEI: string
  IsDelete: number
}

/** Binding a blood-pressure meter (new API); no token tells of it. */
export const bpDeviceEndpoints = {
  /** Empty while no meter is bound. */
  getUserBPDeviceInfo: endpoint.getNew<void, BpMeterBinding | null>('/BloodpRessure/getUserBPDeviceInfo'),
  bindUserBPDevice: endpoint.postNew<{ imei: string }, void>('/BloodpRessure/bindUserBPDevice'),
  unbindUserBPDevice: endpoint.postNew('/BloodpRessure/unbindUserBPDevice'),
}

declare module '@/common/events' {
  interface AppEvents {
    BindSphygmomanometerDeviceSuccess: Record<string, never>
    UnBindSphygmomanometerDeviceSuccess: Record<string, never>
  }
}

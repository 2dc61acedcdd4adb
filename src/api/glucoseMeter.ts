import { endpoint } from '@/common/endpoint'
import type { MeterNumber } from '@/common/ids'
import { addressOf } from './answers'

/** The models of glucose meters for which the app has a guide; the server may name others. */
export type GlucoseMeterModel = '947' | 'RT-3' | 'RT-3 NET' | 'RT-2'

/** The patient's own glucose meter. */
export interface GlucoseMeterBinding {
  /** The device number, which the meter's QR code holds. */
  number: MeterNumber
  /** Address of a picture of the model. */
  img: string
  /** Name of the model, for the user. */
  name: string
  type: GlucoseMeterModel | (string & {})
}

/** The patient's meter. The token says whether one is bound, so refresh it after binding and unbinding. */
export const glucoseMeterEndpoints = {
  bindSugarDevice: endpoint.postNew<{ number: MeterNumber }, void>('/MyHome/bindSugarDevice'),
  unbindSugarDevice: endpoint.postNew('/MyHome/unbindSugarDevice'),
  /** The address of a picture: the code with which the family can follow the readings. */
  GetMiniProgramQRCode: endpoint.post<void, string>('/WechatMiniProgram/GetMiniProgramQRCode', addressOf),
}

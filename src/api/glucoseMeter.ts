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

/** The patient's meter. The token says whether one is bound, so refresh it after the first two. */
export const glucoseMeterEndpoints = {
  bindSugarDevice: endpoint.postNew<{ number: MeterNumber }, void>('/MyHome/bindSugarDevice'),
  unbindSugarDevice: endpoint.postNew('/MyHome/unbindSugarDevice'),
  /** The code with which the family follows the readings: the address of its picture. */
  GetMiniProgramQRCode: endpoint.post<void, string>('/WechatMiniProgram/GetMiniProgramQRCode', addressOf),
}

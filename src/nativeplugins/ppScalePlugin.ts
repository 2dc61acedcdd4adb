import type { PluginResult } from '@/platform/plugins'
import { type Callbacks, createBridge } from './bridge'

/** A scale that the plug-in has found and that can be bound to the user. */
export interface ScaleBinding {
  bleAddress: string
  bleName: string
  /** The model's name, under which the user knows the scale. */
  bleType: string
}

/** Whom the scale measures; what is left out has a default. */
export interface MeasuredUser {
  /** Whole years. */
  age?: string | undefined
  /** cm */
  height?: string | undefined
  /** "男" or "女"; a counselor's may also be "保密". */
  sex?: string | undefined
}

/** What the scale tells when the weight has settled: the user it has measured with, and the body. */
export interface LockedMeasurement {
  weightStr: string
  userModel?: { age?: number | string | undefined }
  /** kg */
  ppWeightKg: number | string
  [field: string]: unknown
}

/** The weight moves for a while, then it is locked. */
export type MeasuringReply =
  { type: 'processData'; data: { weightStr: string } } | { type: 'lockData'; data: LockedMeasurement }

const missing = 'PpScalePlugin未定义'
const scale = createBridge('Orvo-PpScale', missing)

function call<Data>(method: string, { success, fail }: Callbacks<Data>, argumentRecord: object = {}): void {
  if (!scale.plugin()) fail?.(missing)
  scale.call(method, argumentRecord, (answer: PluginResult) => {
    if (answer.code === 'success') return success?.(answer.data as Data)
    console.log(JSON.stringify(answer))
    fail?.(answer.msg ?? '')
  })
}

/** Calls to the body-fat scale. */
export const ppScalePlugin = {
  /** `fail` means that the phone's Bluetooth is off. */
  isBlueToothOpen: (callbacks: Callbacks<unknown> = {}) => call('isBlueToothOpen', callbacks),
  enableBlueTooth: (callbacks: Callbacks<unknown> = {}) => call('enableBlueTooth', callbacks),
  /** Finds a scale that stands near. */
  bindDevice: (callbacks: Callbacks<ScaleBinding> = {}) => call('bindDevice', callbacks),
  cancelBindDevice: (callbacks: Callbacks<unknown> = {}) => call('cancelBindDevice', callbacks),
  /** `success` comes many times in one measurement. */
  measureBodyFat: ({
    bleName = '',
    bleAddress = '',
    age = '18',
    height = '180',
    sex = '男',
    ...callbacks
  }: Partial<Pick<ScaleBinding, 'bleName' | 'bleAddress'>> & MeasuredUser & Callbacks<MeasuringReply> = {}) =>
    call('measureBodyFat', callbacks, { bleName, bleAddress, age, height, sex }),
  cancelMeasureBodyFat: (callbacks: Callbacks<unknown> = {}) => call('cancelMeasureBodyFat', callbacks),
  release: ({ success, fail }: Callbacks = {}) => call('release', { success: () => success?.(), fail }),
}

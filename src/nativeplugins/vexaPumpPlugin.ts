import type { PumpFrame } from '@/common/pumpFrames'
import type { PluginResult } from '@/platform/plugins'
import { type Callbacks, createBridge } from './bridge'

export interface PumpAddress {
  bleName?: string
  bleAddress?: string
}

/** A pump that a scan has found. */
export interface FoundPump {
  bleName: string
  bleAddress: string
  bleAlias?: string
  connectionState?: number
  deviceType?: number
}

const uuids = {
  UUID_SERVICE: '0000ffe0-0000-1000-8000-00805f9b34fb',
  UUID_WRITE: '0000ffe1-0000-1000-8000-00805f9b34fb',
  UUID_READ: '0000ffe1-0000-1000-8000-00805f9b34fb',
  UUID_NOTIFY_D: '00002902-0000-1000-8000-00805f9b34fb',
}

const missing = 'VexaPumpPlugin未定义'
const pump = createBridge('Orvo-VexaPump', missing)

function call<Data>(method: string, { success, fail }: Callbacks<Data>, argumentRecord: object = {}) {
  if (!pump.plugin()?.[method]) return fail?.(missing)
  pump.call(method, argumentRecord, (answer: PluginResult) => {
    if (answer.code === 'success') return success?.(answer.data as Data)
    console.log(`${method}:${JSON.stringify(answer)}`)
    fail?.(answer.msg ?? '')
  })
}

/** Calls to the patient's insulin pump. `common/pumpFrames.ts` describes the data that they carry. */
export const vexaPumpPlugin = {
  /** `fail` means that the phone's Bluetooth is off. */
  isBlueToothOpen: (callbacks: Callbacks<unknown> = {}) => call('isBlueToothOpen', callbacks),
  enableBlueTooth: (callbacks: Callbacks<unknown> = {}) => call('enableBlueTooth', callbacks),
  init: ({ success, fail }: Callbacks = {}) => call('init', { success: () => success?.(), fail }, uuids),
  release: ({ success, fail }: Callbacks = {}) => call('release', { success: () => success?.(), fail }),

  /** `success` comes for every pump that is seen, again and again for the same one, and with 0 when the time is over. */
  startBleScan: ({
    filter = '',
    scanPeriod = '',
    ...callbacks
  }: { filter?: string; scanPeriod?: number | '' } & Callbacks<FoundPump | 0> = {}) =>
    call('startBleScan', callbacks, { filter, scanPeriod }),
  stopBleScan: (callbacks: Callbacks<unknown> = {}) => call('stopBleScan', callbacks),

  /** Connects and asks. `success` comes for every packet of the answer, which `common/pumpFrames.ts` puts together. */
  getData({
    bleName = '',
    bleAddress = '',
    command = [],
    success,
    fail,
  }: PumpAddress & { command?: PumpFrame } & Callbacks<PumpFrame>) {
    const pass = (data: unknown) => {
      if (Array.isArray(data)) success?.(data as PumpFrame)
      else console.log(`getData:${JSON.stringify(data)}`) // tells of the connection, such as "connected"
    }
    call('getData', { success: pass, fail }, { ...uuids, bleName, bleAddress, command })
  },
  disConnect: ({ bleName = '', bleAddress = '', ...callbacks }: PumpAddress & Callbacks<unknown> = {}) =>
    call('disConnect', callbacks, { bleName, bleAddress }),
}

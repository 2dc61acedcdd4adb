import { onScopeDispose } from 'vue'
import { onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { PumpFrame } from '@/common/pumpFrames'
import * as toast from '@/common/toast'
import { isBluetoothOn } from '@/mixin/bluetooth'
import { type PumpAddress, vexaPumpPlugin } from '@/nativeplugins/vexaPumpPlugin'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { pause } from '@/platform/pause'
import { readPump } from './readPump'

/** The first reading does not wait longer for a plug-in that begins without an answer. */
const beginMs = 5_000

/** Undefined as long as the plug-in cannot read, since it begins only while Bluetooth is on. */
let beginning: Promise<void> | undefined

/** Makes the plug-in ready for the pages of the pump; rejects with its reason. */
export function beginPumpLink(): Promise<void> {
  const mine = new Promise<void>((success, fail) =>
    vexaPumpPlugin.init({ success, fail: (message) => fail(new DeviceFailure('failed', message)) }),
  )
  beginning = mine
  mine.catch(() => {
    if (beginning === mine) beginning = undefined
  })
  return mine
}

export function endPumpLink(): void {
  beginning = undefined
  vexaPumpPlugin.release()
}

/** Whether Bluetooth is on; if not, the user is told. */
export async function hasBluetooth(): Promise<boolean> {
  if (!(await isBluetoothOn(vexaPumpPlugin))) {
    toast.show('手机蓝牙已关闭,请开启蓝牙')
    return false
  }
  // Without success, the reading tells the user why.
  if (!beginning) await Promise.race([beginPumpLink().catch(console.warn), pause(beginMs)])
  return true
}

/** "同步失败", and why where somebody has said so. */
export function tellOutcome(failed: string, failure: unknown): void {
  const reason =
    failure instanceof RequestFailure ? failure.text : failure instanceof DeviceFailure ? failure.message : ''
  toast.show(reason ? `${failed}：${reason}` : failed)
}

/** A screen's way to the pump. What it reads ends with the screen and with the user's login. */
export function usePumpLink() {
  let present = new AbortController()
  onScopeDispose(() => present.abort())
  onEvent('LoginOut', () => {
    present.abort()
    present = new AbortController()
  })

  return {
    /** Whether a pump can be read now; if not, the user is told why. */
    async isReady(pump: PumpAddress | null): Promise<boolean> {
      if (present.signal.aborted) return false // the screen has closed, and with it the link
      if (pump?.bleAddress) return hasBluetooth()
      toast.show('请先绑定设备,然后同步')
      return false
    },
    /** For all that belongs together: after a change of the user none of it goes on. */
    open(pump: PumpAddress) {
      const { signal } = present
      return (command: PumpFrame) => readPump(pump, command, signal)
    },
  }
}

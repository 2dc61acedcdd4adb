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

/** The longest wait for the plug-in to get ready. It may never answer. */
const beginMs = 5_000

/** Undefined until the plug-in gets ready, and again after a failure: it can only start while Bluetooth is on. */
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
  // If this fails, the reading that follows tells the user why.
  if (!beginning) await Promise.race([beginPumpLink().catch(console.warn), pause(beginMs)])
  return true
}

/** Shows the failure's text, such as "同步失败", with the reason if there is one. */
export function tellOutcome(failed: string, failure: unknown): void {
  const reason =
    failure instanceof RequestFailure ? failure.text : failure instanceof DeviceFailure ? failure.message : ''
  toast.show(reason ? `${failed}：${reason}` : failed)
}

/** A screen's way to the pump. Readings end when the screen closes or the user logs out. */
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
    /**
     * Gives a function that sends commands to the pump. Use one such function for all commands that belong together:
     * after a change of the user none of them is sent.
     */
    open(pump: PumpAddress) {
      const { signal } = present
      return (command: PumpFrame) => readPump(pump, command, signal)
    },
  }
}

import { onScopeDispose } from 'vue'
import { onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { PumpFrame } from '@/common/pumpFrames'
import * as toast from '@/common/toast'
import { type PumpAddress, vexaPumpPlugin } from '@/nativeplugins/vexaPumpPlugin'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { readPump } from './readPump'

export const isBluetoothOpen = (): Promise<boolean> =>
  new Promise((resolve) => vexaPumpPlugin.isBlueToothOpen({ success: () => resolve(true), fail: () => resolve(false) }))

/** Tells whoever wants to use Bluetooth that it is off. */
export async function needsBluetooth(): Promise<boolean> {
  const isOpen = await isBluetoothOpen()
  if (!isOpen) toast.show('手机蓝牙已关闭,请开启蓝牙')
  return isOpen
}

/** "同步失败", and why where somebody has said so. */
export function tellOutcome(failed: string, failure: unknown): void {
  const reason =
    failure instanceof RequestFailure ? failure.text : failure instanceof DeviceFailure ? failure.message : ''
  toast.show(reason ? `${failed}: ${reason}` : failed)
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
      if (pump?.bleAddress) return needsBluetooth()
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

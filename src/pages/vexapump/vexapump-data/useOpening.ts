import { onEvent } from '@/common/events'
import * as toast from '@/common/toast'
import { updateNative } from '@/common/updateNative'
import { compare, getAPPAllVersion } from '@/common/version'
import { beginPumpLink, endPumpLink } from '@/components/pages/vexapump/usePumpLink'
import { askForBluetooth, offerBluetooth } from '@/mixin/bluetooth'
import { vexaPumpPlugin } from '@/nativeplugins/vexaPumpPlugin'
import { onShow, onUnload, useScreen } from '@/platform/page'
import type { PumpRecords } from './usePumpRecords'

/** What has to be in order before a pump can be read: the app's version, Bluetooth and a bound pump. */
export function useOpening(pump: PumpRecords) {
  const screen = useScreen()
  let isSupported = false

  async function start(): Promise<void> {
    const { appVersion } = await getAPPAllVersion()
    isSupported = compare('3.5.3', appVersion) === -1
    if (!isSupported) return offerUpdate()
    void askForBluetooth()
    await pump.load()
    if (!screen.isOpen()) return // the user may even have logged out
    const [isConnectable, hasPump] = await Promise.all([startBluetooth(), hasBoundPump()])
    if (isConnectable && !hasPump) screen.open('/pages/vexapump/vexapump-device-list/vexapump-device-list')
  }

  async function offerUpdate(): Promise<void> {
    const content = '您好,该版本不支持使用胰岛素泵相关功能,请您更新到最新版使用该功能'
    if (await screen.showModal({ title: '提示', content, confirmText: '更新' })) await updateNative()
    else screen.close()
  }

  async function startBluetooth(): Promise<boolean> {
    if ((await offerBluetooth(vexaPumpPlugin, screen)) !== 'on' || !screen.isOpen()) return false
    try {
      await beginPumpLink()
      return true
    } catch (failure) {
      toast.show(`初始化失败: ${(failure as Error).message}`)
      return false
    }
  }

  /** True also if the server cannot be asked: a user who may have a pump is not sent to bind one. */
  async function hasBoundPump(): Promise<boolean> {
    return !!pump.device.value || pump.findDevice().catch(() => true)
  }

  const loadAgain = () => {
    if (isSupported) void pump.load()
  }
  onShow(loadAgain) // screens above may have read more from the pump
  onEvent(['LoginOut', 'refreshIndexPage', 'VEXAPUMP_DEVICE_REMOVE'], loadAgain)
  onUnload(endPumpLink)
  start().catch((error: unknown) => console.error('The pump could not be opened', error))
}

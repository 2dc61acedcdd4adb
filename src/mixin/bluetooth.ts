import * as toast from '@/common/toast'
import type { Callbacks } from '@/nativeplugins/bridge'
import * as android from '@/nativeplugins/permissionAndroidPlugin'
import * as ios from '@/nativeplugins/permissionIosPlugin'
import { onAppShow } from '@/platform/runtime'
import type { ScreenHandle } from '@/platform/screenHandle'
import { platformName, systemInfo } from '@/platform/system'

type Check = (callbacks: { success: () => void; fail: (message: string) => void }) => void

const checkLocation = () => (platformName() === 'ios' ? ios.checkLocationPermission : android.checkLocationPermission)

/** The plug-in of a device that is reached by Bluetooth. */
type BluetoothPlugin = Readonly<Record<'isBlueToothOpen' | 'enableBlueTooth', (callbacks: Callbacks<unknown>) => void>>

const succeeds = (ask: (callbacks: Callbacks<unknown>) => void): Promise<boolean> =>
  new Promise((resolve) => ask({ success: () => resolve(true), fail: () => resolve(false) }))

export const isBluetoothOn = (plugin: BluetoothPlugin): Promise<boolean> => succeeds(plugin.isBlueToothOpen)

/** Offers to switch Bluetooth on where it is off. */
export async function offerBluetooth(
  plugin: BluetoothPlugin,
  screen: Pick<ScreenHandle, 'showModal'>,
): Promise<'on' | 'declined' | 'failed'> {
  if (await isBluetoothOn(plugin)) return 'on'
  const question = { title: '提示', content: '您的蓝牙未打开,是否现在开启？', confirmText: '是', cancelText: '否' }
  if (!(await screen.showModal(question))) return 'declined'
  if (await succeeds(plugin.enableBlueTooth)) return 'on'
  toast.show('打开蓝牙失败')
  return 'failed'
}

/** Asks for the permission without which a phone finds no pump. Ends whatever the user decides. */
export const askForLocation = (): Promise<void> => ended(checkLocation())

/** Asks for the permission without which a phone finds no Bluetooth device. Before Android 12 that is the location. */
export async function askForBluetooth(): Promise<void> {
  const { androidApiLevel = 0 } = await systemInfo()
  await ended(androidApiLevel >= 31 ? android.checkBluetoothpermission : checkLocation())
}

/** A check that opens the phone's settings gives no answer. It ends when the user comes back to the app. */
function ended(check: Check): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      stopListening()
      resolve()
    }
    const stopListening = onAppShow(end)
    check({ success: end, fail: end })
  })
}

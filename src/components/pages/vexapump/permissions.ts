import * as android from '@/nativeplugins/permissionAndroidPlugin'
import * as ios from '@/nativeplugins/permissionIosPlugin'
import { onAppShow } from '@/platform/runtime'
import { platformName, systemInfo } from '@/platform/system'

type Check = (callbacks: { success: () => void; fail: (message: string) => void }) => void

const checkLocation = () => (platformName() === 'ios' ? ios.checkLocationPermission : android.checkLocationPermission)

/** What a phone wants to allow before it finds a pump. Ends whatever the user decides. */
export const askForLocation = (): Promise<void> => ended(checkLocation())

/** What the phone's system wants for Bluetooth devices: Android has asked for the location until version 12. */
export async function askForBluetooth(): Promise<void> {
  const { androidApiLevel = 0 } = await systemInfo()
  await ended(androidApiLevel >= 31 ? android.checkBluetoothpermission : checkLocation())
}

/** A check that leads to the phone's settings has no answer but the user's return. */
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

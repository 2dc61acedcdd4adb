import { onScopeDispose, ref } from 'vue'
import type { MeterLink } from '@/nativeplugins/meterLink'
import * as android from '@/nativeplugins/permissionAndroidPlugin'
import * as ios from '@/nativeplugins/permissionIosPlugin'
import { onAppShow } from '@/platform/runtime'
import { platformName } from '@/platform/system'
import { getConfigHistory } from './knownNetworks'

/** What Android answers as long as the phone's location is switched off. No network has this name. */
const unknownName = '<unknown ssid>'

/** The Wi-Fi network in which the phone is, and the password if a meter has joined it before. */
export function usePhoneNetwork({ getWifiName }: Pick<MeterLink, 'getWifiName'>) {
  const wifiName = ref('')
  const wifiPassword = ref('')

  function read(): void {
    getWifiName({
      success(name) {
        if (name === wifiName.value || name === unknownName) return
        if (wifiName.value) wifiPassword.value = '' // it belonged to the other network
        wifiName.value = name
        getConfigHistory(name).then((password) => {
          if (password && name === wifiName.value) wifiPassword.value ||= password
        }, console.warn)
      },
      fail: console.warn,
    })
  }

  const { checkLocationPermission } = platformName() === 'android' ? android : ios
  checkLocationPermission({ success: read, fail: console.warn })
  onScopeDispose(onAppShow(read)) // the user may come from the phone's settings

  return { wifiName, wifiPassword }
}

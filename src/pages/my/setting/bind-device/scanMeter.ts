import { compare, getAPPAllVersion } from '@/common/version'
import { checkCameraPermission } from '@/nativeplugins/permissionAndroidPlugin'
import { scanCode as scanWithPlugin } from '@/nativeplugins/qrcodePlugin'
import { nativePlugin } from '@/platform/plugins'
import { scanCode } from '@/platform/scanner'
import { platformName } from '@/platform/system'

/**
 * Reads the QR code of a meter. Android shells above 3.5.0 bring a scanner of their own, which also tells the user what the
 * camera is for. A scan that fails or is given up calls nothing.
 */
export async function scanMeter(onNumber: (number: string) => void): Promise<void> {
  const { appVersion } = await getAPPAllVersion()
  const hasOwnScanner =
    platformName() === 'android' && !!nativePlugin('Orvo-QRcode') && compare('3.5.0', appVersion) === -1
  if (hasOwnScanner) checkCameraPermission({ success: () => scanWithPlugin({ success: onNumber }) })
  else onNumber(await scanCode({ kinds: ['qr'], album: false }))
}

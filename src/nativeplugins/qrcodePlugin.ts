import { type Callbacks, createBridge, passOn } from './bridge'

const qrcode = createBridge('Orvo-QRcode', 'QRcodePlugin未定义', 'android')

/** Reads one QR code with the camera. */
export function scanCode({ success, fail }: Callbacks<string> = {}) {
  qrcode.call('scanCode', {}, passOn({ success, fail }))
}

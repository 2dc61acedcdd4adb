import type { CapacitorBarcodeScannerOptions, CapacitorBarcodeScannerScanResult } from '@capacitor/barcode-scanner'
import { Cancelled } from '../cancelled'
import { nativeShell } from '../shell'
import type { CodeKind } from './codeReader'
import { DeviceFailure, pluginErrorCode } from './deviceFailure'

const hints = { qr: 0, all: 17 } as const

/**
 * Scans with the phone's own scanner. The plug-in's script would bring a whole scanner for browsers along, so the
 * shell is asked directly.
 */
export async function scanInShell(
  kinds: readonly CodeKind[],
  instructions: string,
  signal: AbortSignal,
): Promise<string> {
  const options: CapacitorBarcodeScannerOptions = {
    hint: kinds.includes('bar') ? hints.all : hints.qr,
    scanInstructions: instructions,
    scanButton: false,
    scanText: ' ',
    cameraDirection: 1,
    scanOrientation: 1,
    cancelButtonAccessibilityLabel: '关闭',
    torchButtonOnAccessibilityLabel: '关闭手电筒',
    torchButtonOffAccessibilityLabel: '打开手电筒',
  }
  try {
    // The scanner would ask for the permission itself, but reports a refusal in English.
    const { Camera } = await import('@capacitor/camera')
    const { camera } = await Camera.requestPermissions({ permissions: ['camera'] })
    signal.throwIfAborted()
    if (camera !== 'granted') throw refusal()
    const answer = await nativeShell()?.nativePromise('CapacitorBarcodeScanner', 'scanBarcode', options)
    return (answer as CapacitorBarcodeScannerScanResult).ScanResult
  } catch (error) {
    if (error instanceof DeviceFailure) throw error
    const code = pluginErrorCode(error)
    if (code === 'OS-PLUG-BARC-0006') throw new Cancelled()
    throw code === 'OS-PLUG-BARC-0007'
      ? refusal(error)
      : new DeviceFailure('failed', '扫码功能暂时无法使用', { cause: error })
  }
}

const refusal = (cause?: unknown) =>
  new DeviceFailure('refused', '没有摄像头权限，请在系统设置中允许使用摄像头', { cause })

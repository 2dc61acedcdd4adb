import type { CodeKind } from './media/codeReader'
import { openOverlay } from './overlay'

interface ScanOptions {
  /** What may be read: QR codes, bar codes or both. */
  kinds?: readonly CodeKind[]
  /** Whether a picture from the album may take the place of the camera. */
  album?: boolean
}

/** Scans one code and gives its text. The user can type it instead; leaving rejects with `Cancelled`. */
export async function scanCode({ kinds = ['qr', 'bar'], album = true }: ScanOptions = {}): Promise<string> {
  const { default: CodeScanner } = await import('./media/CodeScanner.vue')
  return openOverlay<string>(CodeScanner, { kinds, album })
}

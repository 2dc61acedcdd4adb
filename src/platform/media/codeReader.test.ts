/*
 * Checks that a reader names only the kinds of codes it can read, whether it uses a stubbed native
 * detector or falls back to jsQR.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { createCodeReader } from './codeReader'

vi.mock('jsqr', () => ({ default: () => null }))
afterEach(() => vi.unstubAllGlobals())

it.each([
  ['no detector', undefined, ['qr']],
  ['a detector whose phone part is missing', [], ['qr']],
  ['a detector of QR codes', ['qr_code', 'aztec'], ['qr']],
  ['a full detector', ['qr_code', 'code_128', 'ean_13'], ['qr', 'bar']],
])('a browser with %s says what it can read', async (_, supported, kinds) => {
  if (supported) {
    vi.stubGlobal(
      'BarcodeDetector',
      class {
        static getSupportedFormats = async () => supported
        detect = async () => [{ rawValue: 'SF123456789' }]
      },
    )
  }
  const reader = await createCodeReader(['qr', 'bar'])
  expect(reader.kinds).toEqual(kinds)
  // Without usable formats the fallback reads, and the mocked jsQR never finds a code, so those
  // cases check the kinds alone.
  if (supported?.length) expect(await reader.readFrame(document.createElement('video'))).toBe('SF123456789')
})

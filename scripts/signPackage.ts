import { type KeyObject, sign } from 'node:crypto'

/**
 * The signatures that phones expect beside a package: one of the package, and one that binds it to its version. Both
 * are PKCS #1 with SHA-256, in base64.
 */
export function signPackage(content: Uint8Array, version: string, key: KeyObject): string {
  const signatureOf = (data: Uint8Array) => sign('sha256', data, key).toString('base64')
  const signature = signatureOf(content)
  return `${signature}\n${signatureOf(Buffer.from(`${version} ${signature}`))}`
}

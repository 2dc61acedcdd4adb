import { type KeyObject, sign } from 'node:crypto'

/** What phones expect beside a package: its signature, and one that binds it to its version (PKCS #1, SHA-256), in base64. */
export function signPackage(content: Uint8Array, version: string, key: KeyObject): string {
  const signatureOf = (data: Uint8Array) => sign('sha256', data, key).toString('base64')
  const signature = signatureOf(content)
  return `${signature}\n${signatureOf(Buffer.from(`${version} ${signature}`))}`
}

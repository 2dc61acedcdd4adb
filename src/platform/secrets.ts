import { keychain } from './keychain'
import { nativeShell } from './shell'

/*
 * Secrets that are read when they are needed, such as the passwords of Wi-Fi networks: a phone keeps them in its Keychain or
 * Keystore and nowhere else. A browser has no such place, so there they last until the app ends.
 */
const ofBrowser = new Map<string, string>()

export async function readSecret(name: string): Promise<string | undefined> {
  if (!nativeShell()) return ofBrowser.get(name)
  const { SecureStorage } = await keychain()
  return (await SecureStorage.getItem(name)) ?? undefined
}

export async function writeSecret(name: string, secret: string): Promise<void> {
  if (nativeShell()) await (await keychain()).SecureStorage.setItem(name, secret)
  else ofBrowser.set(name, secret)
}

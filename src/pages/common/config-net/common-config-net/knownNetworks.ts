import { getItem, setUserItem } from '@/common/storage'
import { readSecret, writeSecret } from '@/platform/secrets'

/**
 * The names of the networks to which the user's meters were joined, the latest last. Their passwords lie among the
 * phone's secrets. The names are deleted at logout, and without them the next user is not offered the passwords.
 */
const storageKey = 'quorvel_config_net'
const secretOf = (wifiName: string) => `wifi ${wifiName}`

interface WifiConfigEntry {
  wifiName: string
}

const known = (): WifiConfigEntry[] => {
  const list = getItem(storageKey)
  return Array.isArray(list) ? (list as WifiConfigEntry[]) : []
}

/** The password with which a meter was last joined to this network. */
export async function getConfigHistory(wifiName: string): Promise<string | undefined> {
  return known().some((entry) => entry.wifiName === wifiName) ? readSecret(secretOf(wifiName)) : undefined
}

export async function setConfigHistory(wifiName: string, password: string): Promise<void> {
  await writeSecret(secretOf(wifiName), password)
  setUserItem(storageKey, [...known().filter((entry) => entry.wifiName !== wifiName), { wifiName }])
}

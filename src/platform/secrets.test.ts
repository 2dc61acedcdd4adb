/*
 * Checks the phone's branch of `readSecret` and `writeSecret` with a plugin kept in memory: a
 * missing secret reads as undefined, a written one comes back unchanged.
 */
import { registerPlugin } from '@capacitor/core'
import { expect, it, vi } from 'vitest'
import { readSecret, writeSecret } from './secrets'

vi.mock('./shell', () => ({ nativeShell: () => ({ getPlatform: () => 'android' }) }))

const kept = new Map<string, string>()
/** As the package makes it: every name reads as a method, `then` too. */
vi.mock('@aparajita/capacitor-secure-storage', () => ({
  KeychainAccess: {},
  SecureStorage: registerPlugin('SecureStorage', {
    web: {
      setDefaultKeychainAccess: async () => {},
      // Null stands for a missing entry, which `readSecret` must turn into undefined.
      getItem: async (key: string) => kept.get(key) ?? null,
      setItem: async (key: string, value: string) => void kept.set(key, value),
    },
  }),
}))

it("keeps a secret in the phone's own store", async () => {
  expect(await readSecret('wifi Home')).toBeUndefined()
  await writeSecret('wifi Home', '12345678')
  expect(await readSecret('wifi Home')).toBe('12345678')
  // One entry, holding the secret exactly as given.
  expect([...kept.values()]).toEqual(['12345678'])
})

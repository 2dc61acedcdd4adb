let opening: Promise<typeof import('@aparajita/capacitor-secure-storage')> | undefined

/**
 * Where a phone keeps secrets: its Keychain or Keystore. It comes as the whole module, since a promise of the plug-in itself
 * never ends: all names read as methods of it, `then` too.
 */
export const keychain = () =>
  (opening ??= import('@aparajita/capacitor-secure-storage').then(async (module) => {
    // A message may start the app while the phone is locked.
    await module.SecureStorage.setDefaultKeychainAccess(module.KeychainAccess.afterFirstUnlockThisDeviceOnly)
    return module
  }))

let opening: Promise<typeof import('@aparajita/capacitor-secure-storage')> | undefined

/**
 * Where a phone keeps secrets: its Keychain or Keystore. This gives the whole module, since a promise of the plug-in
 * itself would never resolve: the plug-in has a method for every name, `then` too.
 */
export const keychain = () =>
  (opening ??= import('@aparajita/capacitor-secure-storage').then(async (module) => {
    // A push message may start the app while the phone is locked.
    await module.SecureStorage.setDefaultKeychainAccess(module.KeychainAccess.afterFirstUnlockThisDeviceOnly)
    return module
  }))

/** The identifier under which the phones' stores know the app; `capacitor.config.ts` gives the shell the same. */
export const appId = 'com.quorvel.tangxiaofan'

/** The version of this bundle. */
export const appVersion = { name: '3.5.14.1', code: 40 } as const

/*
 * Imitates the phone's plug-ins in memory. `openShell` finds a method by plug-in and method name,
 * awaits its result and sends it to the page as JSON. Values and secrets last as long as the
 * result of one `createPlugins` call, while `files` belongs to the caller, which also serves
 * pictures from it.
 */
import { photo } from '../person'
import type { System } from './post'

/** For each plug-in its methods, by their names. */
export type Plugins = Readonly<Record<string, Readonly<Record<string, (given: never) => unknown>>>>

interface File {
  path: string
  directory?: string
  data: string
}

interface Secret {
  prefixedKey: string
  data: string
}

/**
 * JSON drops `undefined`, so the page gets a success without data.
 */
const done = () => undefined

const devices = {
  android: {
    model: 'Pixel 8',
    manufacturer: 'Google',
    operatingSystem: 'android',
    osVersion: '14',
    androidSDKVersion: 34,
  },
  ios: { model: 'iPhone14,5', manufacturer: 'Apple', operatingSystem: 'ios', osVersion: '16.7' },
}

/** Those methods of Capacitor's plug-ins that the tests need. `files` holds what the phone has stored, by path. */
export function createPlugins(system: System, files: Map<string, Buffer>): Plugins {
  const values = new Map<string, string>()
  const secrets = new Map<string, string>()
  const place = ({ path, directory }: Pick<File, 'path' | 'directory'>) =>
    directory ? `/${directory}/${path}` : decodeURIComponent(path.replace('file://', ''))

  return {
    App: { getInfo: () => ({ id: 'com.quorvel.tangxiaofan', version: '3.5.14' }) },
    Camera: {
      getPhoto() {
        files.set('/camera/上午.png', photo.buffer)
        return { path: 'file:///camera/上午.png' }
      },
    },
    Device: { getInfo: () => devices[system] },
    Filesystem: {
      writeFile(file: File) {
        files.set(place(file), Buffer.from(file.data, 'base64'))
        return { uri: `file://${place(file)}` }
      },
      getUri: (file: File) => ({ uri: `file://${place(file)}` }),
      deleteFile: (file: File) => void files.delete(place(file)),
      readdir: () => ({ files: [] }),
    },
    Keyboard: {},
    LiveUpdate: { ready: () => ({ currentBundleId: null, previousBundleId: null, rollback: false }) },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    Preferences: {
      keys: () => ({ keys: [...values.keys()] }),
      // An unknown key gives null, since JSON would leave out `undefined`.
      get: ({ key }: { key: string }) => ({ value: values.get(key) ?? null }),
      set: ({ key, value }: { key: string; value: string }) => void values.set(key, value),
    },
    ScreenOrientation: { lock: done },
    SecureStorage: {
      // Clears every secret, whatever prefix is given.
      internalClearItemsWithPrefix: () => secrets.clear(),
      internalGetItem: ({ prefixedKey }: Secret) => ({ data: secrets.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }: Secret) => void secrets.set(prefixedKey, data),
    },
    SplashScreen: { hide: done, show: done },
    SystemBars: { setStyle: done },
    TextZoom: { getPreferred: () => ({ value: 1 }), set: done },
  }
}

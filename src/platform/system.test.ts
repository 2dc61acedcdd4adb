/*
 * Checks what the app learns about its device and network, first from a browser's `navigator`,
 * then from mocked Capacitor plugins. What the mocked `nativeShell` returns chooses the branch:
 * nothing in the first group, an Android shell in the second. The stubbed globals are taken back
 * after each test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { pause } from './pause'
import { nativeShell } from './shell'
import { networkType, onNetworkChange, platformName, systemInfo } from './system'

vi.mock('./shell', () => ({ nativeShell: vi.fn() }))

/**
 * The state behind the mocked plugin: `addListener` puts the app's listener here, so a test can
 * call it as the phone would.
 */
const network = { status: 'wifi', listener: (_: { connectionType: string }) => {}, remove: vi.fn() }
vi.mock('@capacitor/network', () => ({
  Network: {
    getStatus: async () => ({ connectionType: network.status }),
    async addListener(_: string, listener: typeof network.listener) {
      network.listener = listener
      return { remove: network.remove }
    },
  },
}))
vi.mock('@capacitor/device', () => ({
  Device: {
    getInfo: async () => ({
      model: 'ALN-AL00',
      manufacturer: 'HUAWEI',
      operatingSystem: 'android',
      osVersion: '12',
      androidSDKVersion: 31,
    }),
  },
}))

afterEach(() => vi.unstubAllGlobals())

describe('in a browser', () => {
  const browsers = {
    iPhone:
      'Mozilla/5.0 (iPhone; CPU iPhone OS 17_2_1 like Mac OS X) AppleWebKit/605.1.15 Version/17.2 Mobile/15E148 Safari/604.1',
    mac: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.2 Safari/605.1.15',
    android:
      'Mozilla/5.0 (Linux; Android 13; ALN-AL00 Build/HUAWEI) AppleWebKit/537.36 Chrome/120.0.0.0 Mobile Safari/537.36',
    desktop: 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 Chrome/120.0.0.0 Safari/537.36',
  }
  // The same Mac text stands for two devices: with 5 touch points it is an iPad, with 0 a desktop
  // computer, which counts as Android. `OS 17_2_1` becomes `17.2.1`.
  it.each([
    ['iPhone', 5, { platform: 'ios', model: 'iPhone', deviceType: 'phone', system: 'iOS 17.2.1', version: '17.2.1' }],
    ['mac', 5, { platform: 'ios', model: 'iPad', deviceType: 'pad' }],
    ['mac', 0, { platform: 'android', deviceType: 'pc', system: '' }],
    [
      'android',
      5,
      { platform: 'android', model: 'ALN-AL00', deviceType: 'phone', system: 'Android 13', version: '13' },
    ],
    ['desktop', 0, { platform: 'android', deviceType: 'pc', model: '' }],
  ] as const)('knows the device of %s with %i touch points', async (browser, maxTouchPoints, info) => {
    vi.stubGlobal('navigator', { userAgent: browsers[browser], maxTouchPoints })
    expect(await systemInfo()).toMatchObject(info)
    expect(platformName()).toBe(info.platform)
  })

  it('tells each change of the network once', async () => {
    const connection = Object.assign(new EventTarget(), { type: 'wifi' })
    const navigator = { userAgent: browsers.android, onLine: true, connection }
    vi.stubGlobal('navigator', navigator)
    const listener = vi.fn()
    const off = onNetworkChange(listener)
    // Sends two events for one change, as browsers do. Both lead to the same type, so the second
    // must stay untold.
    const change = async (type: string, onLine: boolean) => {
      Object.assign(connection, { type })
      Object.assign(navigator, { onLine })
      connection.dispatchEvent(new Event('change'))
      dispatchEvent(new Event(onLine ? 'online' : 'offline'))
      // The listener is called only after an `await`, so the next change must not come sooner.
      await pause()
    }
    // Not told, because `onNetworkChange` has noted `wifi` as the starting type.
    await change('wifi', true)
    await change('none', false)
    expect(await networkType()).toBe('none')
    await change('cellular', true)
    off()
    // Differs from the last type, `cellular`, so only `off()` can keep it from being told.
    await change('wifi', true)
    expect(listener.mock.calls).toEqual([['none'], ['cellular']])
  })
})

describe('in a native shell', () => {
  beforeEach(() => {
    vi.mocked(nativeShell).mockReturnValue({ getPlatform: () => 'android' } as never)
  })

  it('asks the phone', async () => {
    document.documentElement.style.setProperty('--safe-top', '32px')
    expect(await systemInfo()).toMatchObject({
      platform: 'android',
      brand: 'huawei',
      system: 'Android 12',
      androidApiLevel: 31,
      statusBarHeight: 32,
    })
    expect(await networkType()).toBe('wifi')
  })

  it('listens to its network until told to stop', async () => {
    const listener = vi.fn()
    const off = onNetworkChange(listener)
    // The plugin is imported on demand, so the listener is not there at once. The event is sent
    // again with each try until it arrives.
    await vi.waitFor(() => {
      network.listener({ connectionType: 'none' })
      expect(listener).toHaveBeenCalledWith('none')
    })
    off()
    // Removal waits for the promise of the plugin's handle, so it comes some time after `off()`.
    await vi.waitFor(() => expect(network.remove).toHaveBeenCalledOnce())
  })
})

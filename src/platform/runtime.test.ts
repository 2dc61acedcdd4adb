/*
 * Checks `runtime.ts` as a browser, an Android phone and an iPhone would run it, with the shell,
 * the HTTP client and the Capacitor plugins mocked. A test first awaits `startOn`, which picks the
 * system and loads a fresh `runtime`, since that module keeps state in its variables. Listeners
 * that the runtime registers with the phone land in `phone`, and the tests play the phone by
 * calling them. `startOn` leaves session and local storage alone, so what was stored before it is
 * still found.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { sendHttp } from './http'
import { nativeShell } from './shell'
import type * as Runtime from './runtime'

vi.mock('./shell', () => ({ nativeShell: vi.fn() }))
vi.mock('./http', () => ({ sendHttp: vi.fn() }))

/**
 * Holds one listener for each event name, so a later registration for the same event replaces the
 * earlier one.
 */
const phone = new Map<string, (state: unknown) => void>()
vi.mock('@capacitor/app', () => ({
  App: {
    getInfo: async () => ({ id: 'com.example', version: '3.5.10', name: '', build: '' }),
    async addListener(event: string, listener: (state: unknown) => void) {
      phone.set(event, listener)
      return { remove: () => phone.delete(event) }
    },
  },
}))

const splash = { show: vi.fn(async () => undefined), hide: vi.fn(async () => undefined) }
// The factory runs when the runtime first imports the plugin, after `splash` is set. A static
// import of the plugin in this file would run it too early.
vi.mock('@capacitor/splash-screen', () => ({ SplashScreen: splash }))
const reload = vi.fn(async () => undefined)
vi.mock('@capawesome/capacitor-live-update', () => ({ LiveUpdate: { reload } }))

let runtime: typeof Runtime
const startOn = async (system?: 'android' | 'ios') => {
  vi.mocked(nativeShell).mockReturnValue(system && ({ getPlatform: () => system } as never))
  // Without this the import would return the module already loaded, with its old `isVisible` and
  // `isWatching`.
  vi.resetModules()
  runtime = await import('./runtime')
}
afterEach(() => phone.clear())

describe('show and hide', () => {
  const followed = () => {
    const seen: string[] = []
    const offs = [runtime.onAppShow(() => seen.push('show')), runtime.onAppHide(() => seen.push('hide'))]
    return { seen, off: () => offs.forEach((off) => off()) }
  }

  it('follow the page in a browser, once for each change', async () => {
    await startOn()
    const { seen, off } = followed()
    // The page counts as visible at the load, so the first state changes nothing, `hidden` gives
    // one hide, its repetition nothing, and the last `visible` a show.
    for (const state of ['visible', 'hidden', 'hidden', 'visible'] as const) {
      vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
      document.dispatchEvent(new Event('visibilitychange'))
    }
    expect(seen).toEqual(['hide', 'show'])
    off()
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
    document.dispatchEvent(new Event('visibilitychange'))
    expect(seen).toEqual(['hide', 'show'])
  })

  it.each([
    [
      'android',
      [
        ['appStateChange', { isActive: true }],
        ['appStateChange', { isActive: false }],
        ['appStateChange', { isActive: true }],
      ],
    ],
    ['ios', [['pause'], ['resume'], ['resume']]],
  ] as const)('follow the phone on %s', async (system, events) => {
    await startOn(system)
    const { seen } = followed()
    // The listeners come only after a dynamic import. On an iPhone `resume` is registered after
    // `pause`, so once it is there both are.
    await vi.waitFor(() => expect(phone.has(events[2][0])).toBe(true))
    for (const [event, state] of events) phone.get(event)?.(state)
    document.dispatchEvent(new Event('visibilitychange'))
    expect(seen).toEqual(['hide', 'show'])
  })
})

describe('the opening picture', () => {
  it('alone lets the app restart by itself, until it is closed or an Android phone takes it away', async () => {
    await startOn('android')
    const mayRestart = [runtime.mayRestart()]
    // The order matters: closing stores the mark that forbids a restart, reopening removes it and
    // registers the `pause` listener, and only then can the last step find that listener and set
    // the mark again.
    for (const change of [runtime.closeSplash, runtime.reopenSplash, () => phone.get('pause')?.(null)]) {
      await change()
      mayRestart.push(runtime.mayRestart())
    }
    expect(mayRestart).toEqual([true, false, true, false])
  })

  it('is shown by the app where the shell shows none, but not after a restart in sight of the user', async () => {
    await startOn('android')
    // A mark left by an earlier closing would make `mayRestart` false, and the picture would stay
    // away even with `hasNoSplash`.
    sessionStorage.clear()
    await runtime.openMissingSplash()
    expect(splash.show).not.toHaveBeenCalled()
    localStorage.hasNoSplash = true
    await runtime.openMissingSplash()
    expect(splash.show).toHaveBeenCalledOnce()
    runtime.closeSplash()
    await runtime.openMissingSplash()
    expect(splash.show).toHaveBeenCalledOnce()
  })

  it('does not come back for good when it comes too late for the one who closes it', async () => {
    await startOn('android')
    vi.useFakeTimers()
    splash.show.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 1_500)))
    const opened = runtime.reopenSplash()
    await vi.advanceTimersByTimeAsync(1_000)
    await opened
    runtime.closeSplash()
    await vi.advanceTimersByTimeAsync(400)
    // 1,400 ms have passed and the picture appears at 1,500. Dropping the call made by
    // `closeSplash` above leaves only the second hide, made when the late picture finds `isLate`
    // set.
    splash.hide.mockClear()
    await vi.advanceTimersByTimeAsync(100)
    await vi.dynamicImportSettled()
    expect(splash.hide).toHaveBeenCalled()
    expect(runtime.mayRestart()).toBe(false)
  })
})

it('says on an iPhone, which lets no app end itself, how to start anew, and does so at the return', async () => {
  await startOn('ios')
  runtime.quitApp()
  expect(document.body.textContent).toBe('应用已退出。返回桌面后再次打开，即可重新开始。')
  await vi.waitFor(() => expect(phone.has('resume')).toBe(true))
  // Without a hide first, `resume` would be no change of visibility and would start nothing.
  phone.get('pause')?.(null)
  expect(reload).not.toHaveBeenCalled()
  phone.get('resume')?.(null)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
})

it('hands on what nobody caught, wherever it was thrown', async () => {
  await startOn()
  // Imported after `startOn`, so that it is the same class that the fresh runtime tests with
  // `instanceof`.
  const { Cancelled } = await import('./cancelled')
  const heard: unknown[] = []
  const off = runtime.onUncaughtError((thrown) => heard.push(thrown))
  const rejectedWith = (reason: unknown) => Object.assign(new Event('unhandledrejection'), { reason })
  runtime.reportUncaughtError(new Error('in a component'))
  dispatchEvent(new ErrorEvent('error', { message: 'Script error.' }))
  dispatchEvent(rejectedWith(new TypeError('in a promise')))
  dispatchEvent(rejectedWith('验证失败,请重新打开APP'))
  dispatchEvent(rejectedWith({ code: 'fail' }))
  dispatchEvent(rejectedWith(new Cancelled()))
  const message = 'ResizeObserver loop completed with undelivered notifications.'
  dispatchEvent(new ErrorEvent('error', { message }))
  off()
  dispatchEvent(rejectedWith('unheard'))
  expect(heard).toEqual([
    new Error('in a component'),
    'Script error.',
    new TypeError('in a promise'),
    '验证失败,请重新打开APP',
    { code: 'fail' },
  ])
})

describe('installPackage', () => {
  const install = (path = 'file:///cache/new.apk', force = false) => runtime.installPackage(path, { force })

  it('in a browser needs a newer page on the server, or force', async () => {
    await startOn()
    const own = document.createElement('script')
    own.type = 'module'
    own.setAttribute('src', './assets/index-1.js')
    // Replaces the query on this page only. The served page is parsed into a document of its own
    // and is really searched.
    vi.spyOn(document, 'querySelector').mockReturnValue(own)
    const serve = (script: string) => {
      const data = `<!doctype html><script type="module" src="${script}"></script>`
      vi.mocked(sendHttp).mockResolvedValue({ statusCode: 200, header: {}, data })
    }

    // Refused in turn: the script that runs already, one whose folder differs from `./assets`, as
    // on a network's login page, and none at all.
    for (const script of ['./assets/index-1.js', 'https://hotel.example/login.js', '']) {
      serve(script)
      await expect(install()).rejects.toThrow('no newer version')
    }
    await install('', true)
    serve('./assets/index-2.js')
    await install()
  })

  it('on Android hands the package over and fails when the user comes back without it', async () => {
    await startOn('android')
    const opened = vi.fn()
    const { providePlugin } = await import('./plugins')
    providePlugin('FileOpener', {
      open: (record, callback) => {
        opened(record)
        // No result counts as success, so the installation goes on to wait for the user's return.
        callback(undefined as never)
      },
    })
    const installing = install()
    // Attached before the return is played, since a rejection that nobody handles yet would be
    // reported as an error.
    const failed = expect(installing).rejects.toMatchObject({ name: 'Cancelled' })
    await vi.waitFor(() => expect(phone.has('resume')).toBe(true))
    phone.get('resume')?.(null)
    await failed
    expect(opened).toHaveBeenCalledWith({
      filePath: 'file:///cache/new.apk',
      contentType: 'application/vnd.android.package-archive',
    })
    await vi.waitFor(() => expect(phone.has('resume')).toBe(false))
  })

  it.each([
    ['android', 'file:///cache/new.wgt'],
    ['ios', 'file:///cache/new.apk'],
  ] as const)('refuses on %s %s', async (system, path) => {
    await startOn(system)
    await expect(install(path)).rejects.toThrow('not a package for this device')
  })
})

it('gives the versions of the shell and of the bundle', async () => {
  await startOn()
  expect(await runtime.appVersions()).toMatchObject({ appVersion: '3.5.14.1', wgtVersion: '3.5.14.1' })
  await startOn('android')
  expect(await runtime.appVersions()).toEqual({ appid: 'com.example', appVersion: '3.5.10', wgtVersion: '3.5.14.1' })
})

it('remembers the privacy agreement until it is withdrawn', async () => {
  await startOn()
  expect(runtime.isPrivacyAgreed()).toBe(false)
  runtime.recordPrivacyAgreement()
  await startOn()
  expect(runtime.isPrivacyAgreed()).toBe(true)
  runtime.withdrawPrivacyAgreement()
  expect(runtime.isPrivacyAgreed()).toBe(false)
})

it('opens web pages beside the app and runs no script', async () => {
  await startOn()
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  runtime.openExternally('https://example.com/a')
  expect(open).toHaveBeenCalledWith('https://example.com/a', '_blank', 'noopener')
  // The URL parser drops the leading space and the line break, so the check sees `javascript:`; a
  // search in the raw text would miss it.
  expect(() => runtime.openExternally(' java\nscript:alert(1)')).toThrow()
})

/*
 * Checks both ways to an update, the one at the start and the one that a user asks for, up to the
 * point where a package would be installed. The local servers give the answers of the update
 * centre, and a test spoils one of them or chooses the kind of update. Installing, restarting and
 * closing the opening picture are only recorded. What the user would see is read from the page
 * stack, the notices and the value stored for the prompt.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { updateOf } from '../../server/updateCentre/data'
import { pages } from '@/pages'
import { notices } from '@/platform/dialogs'
import { readValue } from '@/platform/keyValue'
import { canInstall } from '@/platform/resourcePackage'
import { closeSplash, installPackage, restartApp } from '@/platform/runtime'
import { pageStack, setUpScreens } from '@/platform/screens'
import type { UpdateResult } from '@/platform/updateCentre'
import { useLocalServers } from '../../testing/localServers'
import { installUpdate, isSafeAddress, packageInfoKey, update } from './update'
import { updateNative } from './updateNative'

// The rest of the module stays real, `mayRestart` among it, which decides whether a silent update
// may restart the app.
vi.mock('@/platform/runtime', async (original) => ({
  ...(await original<object>()),
  closeSplash: vi.fn(),
  installPackage: vi.fn(),
  restartApp: vi.fn(),
}))

vi.mock('@/platform/resourcePackage', async (original) => ({ ...(await original<object>()), canInstall: vi.fn() }))

const servers = useLocalServers()
const packagePath = '/packages/tangxiaofan-3.6.0.wgt'
/**
 * Without a result the body is `{}`, since JSON leaves out undefined: an answer that lacks the
 * field altogether.
 */
const answers = (path: string, result?: Partial<UpdateResult>) =>
  servers.faults.next(path, { body: JSON.stringify({ result }) })
const top = () => pageStack().at(-1)
const prompt = { route: 'pages/update/upgrade-popup', query: { local_storage_key: '__package_info__' } }

beforeEach(() => {
  setUpScreens(pages, () => undefined)
  // The reset also takes away what the mocks return, so `canInstall` gets its answer only
  // afterwards.
  vi.resetAllMocks()
  vi.mocked(canInstall).mockResolvedValue(true)
})

describe('at the start', () => {
  it('offers a new version by the temporary address of its package', async () => {
    updateOf(servers.world).kind = 'prompt'
    const answer = await update()
    expect(answer.result).toMatchObject({ code: 101, url: expect.stringMatching(/^http.*tangxiaofan-3\.6\.0\.wgt$/) })
    expect(readValue(packageInfoKey)).toEqual(answer.result)
    expect(top()).toMatchObject(prompt)
    expect(closeSplash).toHaveBeenCalled()
  })

  it.each<[string, Partial<UpdateResult> | undefined]>([
    ['no update', { code: 0 }],
    ['a failed check', { code: -1, message: '检查失败' }],
    ['an answer without a result', undefined],
  ])('ends with the answer of the centre for %s', async (_, result) => {
    const error = vi.spyOn(console, 'error').mockReturnValue()
    answers('/start', result)
    // The rejection is the answer itself and no Error, so that the caller can still read the
    // result.
    await expect(update()).rejects.toEqual({ result })
    expect([top(), readValue(packageInfoKey)]).toEqual([undefined, undefined])
    expect(closeSplash).toHaveBeenCalled()
    // Only a code other than 0 is logged: 0 means that there is nothing to do, which is no
    // failure.
    expect(error.mock.calls.flat().includes('检查失败')).toBe(result?.code === -1)
  })

  it('installs a silent update and restarts', async () => {
    // Keeps the resolver of the installation, so that the test decides when it ends.
    let installed = () => {}
    vi.mocked(installPackage).mockReturnValue(
      new Promise((resolve) => {
        installed = resolve
      }),
    )
    updateOf(servers.world).kind = 'silent'
    const settled = vi.fn()
    update().then(settled, settled)
    await vi.waitFor(() =>
      expect(installPackage).toHaveBeenCalledWith(expect.stringContaining('tangxiaofan-3.6.0.wgt'), { force: false }),
    )
    // The clock has to be faked before the installation ends, because the timer for the restart is
    // set right after that.
    vi.useFakeTimers()
    installed()
    // The restart comes 300 ms after the installation: at 299 nothing has happened yet, and one
    // more sets it off.
    await vi.advanceTimersByTimeAsync(299)
    expect(restartApp).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(restartApp).toHaveBeenCalledOnce()
    // `update` neither resolves nor rejects after a silent installation. A caller that went on
    // would open screens just before the restart.
    expect([settled.mock.calls.length, top()]).toEqual([0, undefined])
  })

  it('leaves the new version to the next start for who uses the page already', async () => {
    vi.stubGlobal('navigator', { ...navigator, userActivation: { hasBeenActive: true } })
    vi.spyOn(console, 'error').mockReturnValue()
    updateOf(servers.world).kind = 'silent'
    await expect(update()).rejects.toThrow('next start')
    vi.unstubAllGlobals()
  })

  // Each case breaks another step: the download twice, the address before it and the installation
  // after it.
  it.each([
    ['is missing', () => servers.faults.next(packagePath, { status: 404 })],
    ['cannot be fetched', () => servers.faults.next(packagePath, { offline: true })],
    ['has no address', () => servers.faults.next('/files', { body: '{"fileList":[]}' })],
    ['does not install', () => vi.mocked(installPackage).mockRejectedValue(new Error('install:fail'))],
  ])('goes on with the present version when the package %s', async (_, spoil) => {
    vi.spyOn(console, 'error').mockReturnValue()
    vi.useFakeTimers()
    updateOf(servers.world).kind = 'silent'
    spoil()
    await expect(update()).rejects.toThrow()
    // Runs whatever timer is left, so that a restart planned in spite of the failure would show.
    await vi.runAllTimersAsync()
    expect(closeSplash).toHaveBeenCalled()
    expect(restartApp).not.toHaveBeenCalled()
  })
})

it('neither fetches nor offers what the device cannot install; a page in a store it can always open', async () => {
  // The package kinds fail on this answer: `update` rejects with the centre's answer, and
  // `updateNative` says that the app is up to date. A store address is no package, so both offer
  // it regardless.
  vi.mocked(canInstall).mockResolvedValue(false)
  for (const kind of ['silent', 'prompt'] as const) {
    updateOf(servers.world).kind = kind
    await expect(update()).rejects.toMatchObject({ result: { code: 101 } })
  }
  updateOf(servers.world).kind = 'native'
  await updateNative()
  expect([top(), notices.toast]).toEqual([undefined, '已经是最新版本'])
  expect(installPackage).not.toHaveBeenCalled()

  const offered = { code: 102, url: 'itms-apps://store.example/app/id1' }
  for (const [path, check] of [
    ['/native', updateNative],
    ['/start', update],
  ] as const) {
    setUpScreens(pages, () => undefined)
    answers(path, offered)
    await check()
    expect(readValue(packageInfoKey)).toEqual(offered)
    expect(top()).toMatchObject(prompt)
  }
})

describe('on request', () => {
  it('hands over the answer as it came', async () => {
    // Unlike the check at the start, this one neither exchanges the cloud address for a temporary
    // one nor heeds `is_silently`: the user has asked, so the prompt opens.
    const result = { code: 102, url: 'cloud://new.apk', is_silently: true, version: '3.6.0' }
    answers('/native', result)
    await updateNative()
    expect(readValue(packageInfoKey)).toEqual(result)
    expect(top()).toMatchObject(prompt)
  })

  it('takes the answer back when the prompt cannot open', async () => {
    setUpScreens({ ...pages, routes: [] }, () => undefined)
    vi.spyOn(console, 'error').mockReturnValue()
    updateOf(servers.world).kind = 'native'
    await updateNative()
    // `offerUpdate` does not wait for the page to open, so the value may still be there when
    // `updateNative` ends.
    await vi.waitFor(() => expect(readValue(packageInfoKey)).toBeUndefined())
  })

  it.each([
    ['already up to date', () => answers('/native', { code: 101 }), '已经是最新版本'],
    ['a failed check', () => answers('/native', { code: -1, message: '版本服务不可用' }), '版本服务不可用'],
    ['no connection', () => servers.faults.next('/native', { offline: true }), 'request:fail network error'],
  ])('tells of %s', async (_, spoil, text) => {
    vi.spyOn(console, 'error').mockReturnValue()
    spoil()
    const done = updateNative()
    // Read before the first await: the loading notice has to stand from the moment of the call.
    expect(notices.loading).toBe('检查更新...')
    await done
    expect([notices.loading, notices.toast, top()]).toEqual([undefined, text, undefined])
  })
})

it('installs nothing that came over an unencrypted line', async () => {
  vi.stubEnv('MODE', 'production')
  vi.resetModules()
  // A fresh copy of the module reads the changed mode. The one imported above keeps the
  // development mode, so the two can be compared side by side.
  const shipped = await import('./update')
  const addresses = ['https://host/a.apk', 'http://host/a.apk', '/local/a.apk', 'file:///a.apk']
  expect(addresses.map(shipped.isSafeAddress)).toEqual([true, false, false, false])
  expect(addresses.map(isSafeAddress)).toEqual([true, true, true, false])
  // The address is refused before anything is downloaded, in development too.
  await expect(installUpdate('file:///a.apk', { force: true, timeout: 1 })).rejects.toThrow('https')
  expect(installPackage).not.toHaveBeenCalled()
})

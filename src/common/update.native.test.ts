/*
 * Plays the update at the start through on a simulated iPhone shell: the real `update` runs
 * against local servers, while the native plugins are replaced. A test queues answers for the
 * package and its signature, calls `start`, waits until the download has begun and lets time run
 * with `pass`. Then it reads which version the shell runs, or the list of versions that it has
 * started. Timeouts are faked before each test, so that minutes pass at once while the servers
 * still answer in real time.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { updateOf } from '../../server/updateCentre/data'
import { useLocalServers } from '../../testing/localServers'
import { Line } from '../../testing/shell/line'
import { type Post, post } from '../../testing/shell/post'
import { createShellPackages, foreignKey, packageKey, signed } from '../../testing/shellPackages'
import { pages } from '@/pages'
import { readValue } from '@/platform/keyValue'
import { closeSplash, confirmStart, mayRestart, started } from '@/platform/runtime'
import { setUpScreens } from '@/platform/screens'
import type { UpdateResult } from '@/platform/updateCentre'
import { installUpdate, packageInfoKey, update } from './update'

/**
 * Hoisted, because the `vi.mock` factories below run before the other statements of this module.
 * The object starts empty; `beforeEach` puts a new shell into it.
 */
const native = vi.hoisted(() => ({}) as { shell: ReturnType<typeof createShellPackages> })
vi.mock('@capawesome/capacitor-live-update', () => ({
  // A getter, so that the plugin is looked up at each access: a test that replaces `native.shell`
  // would otherwise go on with the plugin of the old shell.
  get LiveUpdate() {
    return native.shell.plugin
  },
}))
vi.mock('@/platform/shell', () => ({
  nativeShell: () => ({
    getPlatform: () => 'ios',
    nativePromise: (_plugin: string, _method: string, request: Post) => post('ios', request, new Line()),
  }),
}))
vi.mock('@/platform/appVersion', () => ({
  appId: '',
  // Follows the running package, so after a restart into 3.6.0 the app also takes 3.6.0 for its
  // version.
  get appVersion() {
    return { name: native.shell.running }
  },
}))
/**
 * The listeners of the app by event name. A later registration for the same event replaces the
 * earlier one, as only the page that runs last may hear `leave` and `comeBack`.
 */
const phone = vi.hoisted(() => new Map<string, (state: { isActive: boolean }) => void>())
vi.mock('@capacitor/app', () => ({
  App: {
    getInfo: async () => ({ id: '', version: own }),
    getState: async () => ({ isActive: true }),
    addListener: async (event: string, listener: () => void) => phone.set(event, listener),
  },
}))
vi.mock('@capacitor/splash-screen', () => ({ SplashScreen: { hide: async () => undefined } }))
vi.mock('@capacitor/preferences', () => ({ Preferences: { set: async () => undefined } }))

const own = '3.5.14.1'
const packagePath = '/packages/tangxiaofan-3.6.0.wgt'
const servers = useLocalServers()
const offer = (result: Partial<UpdateResult>) =>
  servers.faults.next('/start', { body: JSON.stringify({ result: { code: 101, is_silently: true, ...result } }) })
/** What lies in the file store. */
function store(content = 'new files', signatures = signed('new files', '3.6.0'), delayMs?: number): void {
  servers.faults.next(packagePath, { body: content, delayMs })
  servers.faults.next(`${packagePath}.sig`, { body: signatures })
}
/**
 * Turns a rejection into the resolved value. Tests can look at the failure whenever they like, and
 * those that don't wait for the end cause no unhandled rejection.
 */
const start = () => {
  confirmStart()
  return update().catch((failure: unknown) => failure)
}
/** The user opens the app after it was ended. */
const startAnew = () => {
  sessionStorage.clear()
  void native.shell.plugin.reload()
  void start()
}
/** The app ends, also by a crash, and the user opens it again. */
const endApp = () => {
  // Timers and listeners end with the app. Left in place, those of the ended run would still act
  // on the next one.
  vi.clearAllTimers()
  phone.clear()
  sessionStorage.clear()
  void native.shell.plugin.reload()
}
const downloadBegins = (times = 1) => vi.waitFor(() => expect(servers.sentTo(packagePath)).toHaveLength(times))
/** Lets answers come between the timers. */
async function pass(ms: number): Promise<void> {
  // Goes in steps of at most 100 ms, so 250 becomes 100, 100 and 50. Before each step
  // `setImmediate`, which stays real, gives the servers' answers a turn; one big jump would fire a
  // timeout before an answer that should have come first.
  for (let left = ms; left > 0; left -= 100) {
    await new Promise(setImmediate)
    await vi.advanceTimersByTimeAsync(Math.min(left, 100))
  }
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.stubEnv('VITE_UPDATE_PUBLIC_KEY', packageKey)
  vi.spyOn(console, 'error').mockReturnValue()
  setUpScreens(pages, () => undefined)
  native.shell = createShellPackages(own)
  updateOf(servers.world).kind = 'silent'
  return () => vi.unstubAllEnvs()
})

it.each([
  ['runs a new version after a restart, which is the only one', true, ['3.6.0']],
  ['goes back from a version that does not start, and asks for it no more', false, ['3.6.0', own]],
])('%s', async (_, doesStart, expected) => {
  const starts: string[] = []
  native.shell = createShellPackages(own, (version) => {
    starts.push(version)
    // A version that does not start is one that never calls `start` and so never confirms itself.
    // The shell's own version always does.
    if (doesStart || version === own) void start()
  })
  store()
  void start()
  await downloadBegins()
  // Far longer than the update needs, so that a second attempt or another restart would show in
  // `starts`.
  await pass(10 * 60_000)
  expect(starts).toEqual(expected)
  // The address of the package was asked for once, so the version that came back did not fetch the
  // failed one again.
  expect(servers.sentTo('/files')).toHaveLength(1)
})

it.each<[string, () => unknown, string]>([
  ['there is no signature', () => servers.faults.next(packagePath, { body: 'new files' }), 'no signature'],
  ['somebody else has signed it', () => store('new files', signed('new files', '3.6.0', foreignKey)), 'no signature'],
  ['it was changed on its way', () => store('changed files'), 'Signature verification failed'],
  ['it is an old one under a new name', () => store('old files', signed('old files', '3.5.13')), 'no signature'],
  ['it is missing', () => (servers.faults.next(packagePath, { status: 404 }), store()), 'could not be downloaded'],
  ['it is older', () => offer({ url: 'cloud://tangxiaofan-3.5.14.wgt' }), 'no newer version'],
])('keeps its version when %s', async (_, spoil, message) => {
  spoil()
  expect(await start()).toMatchObject({ message: expect.stringContaining(message) })
  await pass(1_000)
  expect(native.shell.running).toBe(own)
})

it.each<[string, () => unknown]>([
  ['phones have no key to check it', () => vi.stubEnv('VITE_UPDATE_PUBLIC_KEY', '')],
  ['its name has no version', () => offer({ url: 'cloud://tangxiaofan.wgt', is_silently: false })],
])('neither fetches nor offers a package when %s', async (_, spoil) => {
  store()
  spoil()
  // Here `update` rejects with the answer of the centre itself, not with an Error: the package
  // cannot be installed, and its address is no store page either.
  expect(await start()).toMatchObject({ result: { code: 101 } })
  expect([readValue(packageInfoKey), servers.sentTo('/files')]).toEqual([undefined, []])
})

// Two ways to miss the restart: 95 s are more than the 90 s that a silent update allows, and after
// `closeSplash` the app may no longer restart by itself, though the package comes in time.
it.each<[string, number, () => void]>([
  ['comes after 90 s', 95_000, () => {}],
  ['comes once the opening picture has gone', 10_000, closeSplash],
])('runs a version from the next start on that %s', async (_, delayMs, meanwhile) => {
  store('new files', undefined, delayMs)
  const ended = start()
  await downloadBegins()
  meanwhile()
  await pass(150_000)
  expect(await ended).toBeInstanceOf(Error)
  expect(native.shell.running).toBe(own)

  startAnew()
  await pass(1_000)
  // Still one request for the package: the next start runs what the first one has fetched.
  expect([native.shell.running, servers.sentTo(packagePath).length]).toEqual(['3.6.0', 1])
})

it('waits behind the opening picture only once for the same version', async () => {
  const isCovered: boolean[] = []
  for (const downloads of [1, 2]) {
    sessionStorage.clear()
    // Files that do not match their signature are never installed, so both rounds meet the same
    // version as a new one.
    store('changed files', undefined, 60_000)
    void start()
    await downloadBegins(downloads)
    // The second time the picture closes after 3 s. A look at 4 s falls after that and long before
    // the answer at 60 s, so `mayRestart` tells whether the picture still covers the app.
    await pass(4_000)
    isCovered.push(mayRestart())
    await pass(60_000)
  }
  expect(isCovered).toEqual([true, false])
})

it('returns to the version before when the new one does not start, and keeps no older ones', async () => {
  // Only 3.6.0 fails to confirm its start. The versions before it are made to run first, so that
  // there is an older one to return to and a still older one to drop.
  native.shell = createShellPackages(own, (version) => version !== '3.6.0' && confirmStart())
  for (const version of ['3.5.15', '3.5.16']) {
    native.shell.kept.add(version)
    await native.shell.plugin.setNextBundle({ bundleId: version })
    await native.shell.plugin.reload()
  }
  store()
  void start()
  await downloadBegins()
  await pass(31_000)
  // 3.5.15 is gone, while 3.5.16 is kept as the version to return to.
  expect([native.shell.running, [...native.shell.kept]]).toEqual([own, ['3.5.16', '3.6.0']])

  // With the picture closed, the newest package is stored without a restart, and the shell's state
  // can be checked in between.
  closeSplash()
  offer({ url: 'cloud://tangxiaofan-3.6.1.wgt' })
  servers.faults.next('/packages/tangxiaofan-3.6.1.wgt', { body: 'newest files' })
  servers.faults.next('/packages/tangxiaofan-3.6.1.wgt.sig', { body: signed('newest files', '3.6.1') })
  await start()
  expect([...native.shell.kept]).toEqual(['3.5.16', '3.6.1']) // an iPhone whose next version is missing never starts again
  await native.shell.plugin.reload()
  expect(native.shell.running).toBe('3.5.16')
})

const leave = () => phone.get('pause')?.({ isActive: false })
const comeBack = () => phone.get('appStateChange')?.({ isActive: true })
// The flag says whether the new version confirms its start; the function is what its user does 2 s
// later, just before the app ends.
it.each<[string, boolean, () => unknown]>([
  ['at once', false, () => {}],
  ['soon after its first screen', true, () => {}],
  ['when its user comes back to it', true, () => (leave(), comeBack())],
  ['when its user comes back and an iPhone has to load the page again', true, () => (leave(), confirmStart(), started)],
])('gives up a version that ends the app %s, and runs the one before meanwhile', async (_, confirms, use) => {
  const starts: string[] = []
  native.shell = createShellPackages(own, (version) => {
    starts.push(version)
    if (version === own || confirms) void start()
    if (version === own) return
    setTimeout(async () => {
      await use()
      endApp()
    }, 2_000)
  })
  store()
  void start()
  await downloadBegins()
  await pass(60_000)
  // Three attempts, each followed by a start of the own version. A fourth would have had time
  // within the 60 s.
  expect(starts).toEqual(['3.6.0', own, '3.6.0', own, '3.6.0', own])
})

it('keeps a version only once its user has stayed for a moment, however often they have left it at once', async () => {
  const starts: string[] = []
  native.shell = createShellPackages(own, (version) => {
    starts.push(version)
    void start()
    // The user leaves 2 s after each start of 3.6.0 until the ninth start, in which they stay.
    if (version !== own && starts.length < 9) setTimeout(leave, 2_000)
  })
  store()
  void start()
  await downloadBegins()
  await pass(20_000)
  for (let visit = 0; visit < 5; visit++) {
    endApp()
    await pass(20_000)
  }
  const left = ['3.6.0', own]
  // The first run and three visits give four pairs, eight starts in all. Leaving does not count as
  // a crash, which would have ended the attempts after three. In the ninth start the user stays,
  // so the tenth runs 3.6.0 again without falling back.
  expect(starts).toEqual([...left, ...left, ...left, ...left, '3.6.0', '3.6.0'])
})

it('does not restart for ever when an iPhone has no room to remember the next version', async () => {
  const starts: string[] = []
  native.shell = createShellPackages(own, (version) => {
    starts.push(version)
    void start()
  })
  vi.spyOn(native.shell.plugin, 'setNextBundle').mockResolvedValue() // the app hears of a success, but nothing is kept
  store()
  void start()
  await downloadBegins()
  await pass(60_000)
  expect([starts.length, mayRestart()]).toEqual([3, false])
})

it('offers a package with its signature: who leaves gets nothing, and who wants it gets it, even if it is not newer', async () => {
  updateOf(servers.world).kind = 'prompt'
  await start()
  const { url = '', signatureUrl } = readValue(packageInfoKey) as UpdateResult
  expect([url, signatureUrl]).toEqual([expect.stringMatching(/^http.*3\.6\.0\.wgt$/), `${url}.sig`])

  const leaving = new AbortController()
  store('new files', undefined, 1_000)
  const ended = installUpdate(url, { force: true, signatureUrl, timeout: 60_000, signal: leaving.signal })
  // The expectation is attached before the abort; otherwise the rejection could come while nobody
  // handles it.
  const failed = expect(ended).rejects.toThrow('abort')
  await downloadBegins()
  leaving.abort()
  await failed
  // Long enough for the 1 s answer to arrive after the abort. The reload then shows that it did
  // not become the next version.
  await pass(10_000)
  await native.shell.plugin.reload()
  expect(native.shell.running).toBe(own)

  // A shell newer than the package: without `force`, 3.6.0 would be refused as no newer version
  // than 3.7.0.
  native.shell = createShellPackages('3.7.0')
  store()
  await installUpdate(url, { force: true, signatureUrl, timeout: 60_000 })
  // `installUpdate` restarts the app 300 ms after it has resolved.
  await pass(300)
  expect(native.shell.running).toBe('3.6.0')
})

it('goes on with the same download for who has left the prompt and wants the update after all', async () => {
  const leaving = new AbortController()
  const install = (signal?: AbortSignal) =>
    installUpdate(`${location.origin}/local/update${packagePath}`, { force: true, timeout: 60_000, signal })
  store('new files', undefined, 10_000)
  servers.faults.next(`${packagePath}.sig`, { body: signed('new files', '3.6.0') })
  const left = expect(install(leaving.signal)).rejects.toThrow('abort')
  await downloadBegins()
  leaving.abort()
  await left
  const wanted = install()
  await pass(11_000)
  await wanted
  // The abort ends only the waiting of the first caller; the second call joins the download that
  // still runs.
  expect(servers.sentTo(packagePath)).toHaveLength(1)
})
